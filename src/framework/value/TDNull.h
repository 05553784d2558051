#pragma once

#include <new>

#include "engine/base/ReleasePool.h"

namespace tandrel2d {

// Stands for a JSON null inside arrays and dictionaries.
class TDNull final : public engine::Ref {
public:
    static TDNull* create() { return engine::pooled(new (std::nothrow) TDNull); }
};

}  // namespace tandrel2d

#pragma once

#include "engine/base/Create.h"

namespace tandrel2d {

// Stands for a JSON null inside arrays and dictionaries.
class TDNull final : public engine::Ref {
public:
    static TDNull* create() { return engine::makePooled<TDNull>(); }
};

}  // namespace tandrel2d

#pragma once

#include <type_traits>
#include <typeinfo>

#include "engine/base/Ref.h"

namespace tandrel2d {

// The object as a T, or null when it is null or of another class. For the value classes, which nothing
// derives from, this is much quicker than a dynamic_cast, and trees of values ask it at every step.
template <class T>
T* valueCast(engine::Ref* object) {
    static_assert(std::is_final_v<T>);
    return object && typeid(*object) == typeid(T) ? static_cast<T*>(object) : nullptr;
}

}  // namespace tandrel2d

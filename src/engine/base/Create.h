#pragma once

#include <new>
#include <utility>

#include "engine/base/Ptr.h"
#include "engine/base/ReleasePool.h"

namespace engine {

// Makes an object that is ready when its constructor is done.
template <class T, class... Arguments>
Ptr<T> make(Arguments&&... arguments) {
    return Ptr<T>::adopt(new T(std::forward<Arguments>(arguments)...));
}

// Makes an object, runs its init step and answers it, or null when allocation or init failed:
//     return newWith<Card>([&](Card& card) { return card.init(order); });
// The lambda stands in the class's own function, so init can be private.
template <class T, class Init>
Ptr<T> newWith(Init&& init) {
    Ptr<T> object = Ptr<T>::adopt(new (std::nothrow) T);
    if (!object || !std::forward<Init>(init)(*object)) return nullptr;
    return object;
}

// Leaves an object to the release pool, beside those who hold it. A raw pointer won't do: it doesn't say
// whose reference the pool would get.
template <class T>
T* pooled(Ptr<T> object) {
    T* const answer = object;
    ReleasePool::shared().add(std::move(object));
    return answer;
}

// The same as make, with the object handed to the release pool; null when memory runs out:
//     return makePooled<Price>(amount, currency);
template <class T, class... Arguments>
T* makePooled(Arguments&&... arguments) {
    return pooled(Ptr<T>::adopt(new (std::nothrow) T(std::forward<Arguments>(arguments)...)));
}

// The same as newWith, with the finished object handed to the release pool.
template <class T, class Init>
T* createWith(Init&& init) {
    return pooled(newWith<T>(std::forward<Init>(init)));
}

// For the common case of a public init: `return create<Card>(order);`
template <class T, class... Arguments>
T* create(Arguments&&... arguments) {
    return createWith<T>([&](T& object) { return object.init(std::forward<Arguments>(arguments)...); });
}

}  // namespace engine

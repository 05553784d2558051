#pragma once

#include <cstddef>
#include <functional>
#include <utility>

namespace engine {

// The one way to keep an object: retains what it is given, releases it when it goes.
template <class T>
class Ptr {
public:
    Ptr() noexcept = default;
    Ptr(std::nullptr_t) noexcept {}
    Ptr(T* object) noexcept : object_(object) {
        if (object_) object_->retain();
    }
    Ptr(const Ptr& other) noexcept : Ptr(other.object_) {}
    Ptr(Ptr&& other) noexcept : object_(std::exchange(other.object_, nullptr)) {}
    template <class U>
    Ptr(const Ptr<U>& other) noexcept : Ptr(other.get()) {}
    template <class U>
    Ptr(Ptr<U>&& other) noexcept : object_(std::exchange(other.object_, nullptr)) {}
    ~Ptr() {
        if (object_) object_->release();
    }

    // The new object is in place before the old one goes: its destructor may look at this pointer.
    Ptr& operator=(Ptr other) noexcept {
        std::swap(object_, other.object_);
        return *this;
    }

    // Takes over the one reference that a new object has, without another retain.
    static Ptr adopt(T* object) noexcept {
        Ptr pointer;
        pointer.object_ = object;
        return pointer;
    }

    T* get() const noexcept { return object_; }
    T* operator->() const noexcept { return object_; }
    T& operator*() const noexcept { return *object_; }
    operator T*() const noexcept { return object_; }

private:
    template <class U>
    friend class Ptr;

    T* object_ = nullptr;
};

}  // namespace engine

template <class T>
struct std::hash<engine::Ptr<T>> {
    std::size_t operator()(const engine::Ptr<T>& pointer) const noexcept {
        return std::hash<T*>()(pointer.get());
    }
};

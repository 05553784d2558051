#pragma once

namespace engine {

// The counted base of everything that is shared: nodes, records, textures. A new object has one reference.
// Objects may also live by value: a copy counts for itself, and destroying one that was never released is
// fine. Counts are not atomic; other threads may look at an object only while the game thread holds it.
class Ref {
public:
    Ref() noexcept = default;
    Ref(const Ref&) noexcept {}
    Ref& operator=(const Ref&) noexcept { return *this; }
    virtual ~Ref() = default;

    void retain() const noexcept { ++references_; }
    void release() const noexcept {
        if (--references_ == 0) delete this;
    }
    int referenceCount() const noexcept { return references_; }

private:
    mutable int references_ = 1;
};

}  // namespace engine

#pragma once

#include <optional>
#include <utility>

namespace tandrel2d {

// How often anything has changed since the start: a record, or by the time what records answer. Whoever shows
// them compares it.
unsigned changes();
void didChange();
// How often a record has changed in a way that only a save keeps. Whoever saves compares it.
unsigned lastingChanges();

// Something that the records say together: worked out when it is first asked for after a change.
template <class T>
class WorkedOut {
public:
    template <class Work>
    const T& get(const Work& work) {
        if (at_ == changes()) return value_;
        value_ = T(work());
        at_ = changes();  // what is brought up to date on the way is in it
        return value_;
    }

private:
    T value_;
    std::optional<unsigned> at_;
};

}  // namespace tandrel2d

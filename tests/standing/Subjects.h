#pragma once

#include <ostream>
#include <vector>

#include "ui/LayerBoard.h"

// A screen or window that can stand open, with somebody for whom everything is open.
struct Subject {
    const char* name;
    LayerBoard* (*open)();      // afresh, and again when it is open already
    void (*prepare)() = [] {};  // before it is opened for the first time
};

std::vector<Subject> screens();
std::vector<Subject> windows();

inline std::ostream& operator<<(std::ostream& stream, const Subject& subject) {
    return stream << subject.name;
}

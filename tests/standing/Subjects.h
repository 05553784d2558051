#pragma once

#include <map>
#include <ostream>
#include <string>
#include <vector>

#include "ui/LayerBoard.h"

using Boards = std::map<std::string, engine::Ptr<LayerBoard>>;  // by their names

// Screens or windows that can stand open together, with somebody for whom everything is open.
struct Subject {
    const char* name;
    Boards (*open)();           // afresh, and again when they are open already
    void (*prepare)() = [] {};  // before it is opened for the first time
};

std::vector<Subject> screens();
std::vector<Subject> windows();

inline std::ostream& operator<<(std::ostream& stream, const Subject& subject) {
    return stream << subject.name;
}

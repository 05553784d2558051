#include "standing/Subjects.h"

std::vector<Subject> windows() { return {}; }

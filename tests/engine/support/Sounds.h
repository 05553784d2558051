#pragma once

#include <string>

// A tone of the given length, as the pack has its effects and its music.
std::string makeOgg(double seconds);
std::string makeMp3(double seconds);

#pragma once

#include <string>

namespace host {

// Saves what has just been drawn as PNG; a failure is a line in the log.
void savePicture(const std::string& file);

}  // namespace host

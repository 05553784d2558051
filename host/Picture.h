#pragma once

#include <string>

namespace host {

// Saves what has just been drawn as PNG. False, with a line in the log, when the file cannot be written.
bool savePicture(const std::string& file);

}  // namespace host

#pragma once

#include <string>

#include "compiler/sound/Sound.h"

namespace pack {

// The bytes of a file; empty when the encoder refuses.
std::string encodeOgg(const Sound& sound);
std::string encodeMp3(const Sound& sound);

}  // namespace pack

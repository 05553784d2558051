#pragma once

#include "compiler/sound/Sound.h"

namespace pack {

bool isVoice(const std::string& name);

// Adds the note to the sound, which grows as it needs. The same note always sounds the same.
void play(const Note& note, Sound& into);

}  // namespace pack

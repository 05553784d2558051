#pragma once

#include "compiler/sound/Sound.h"

namespace pack {

// Puts the sound into a room: `wet` is the part that comes back from the walls, `echo` the part of it that
// comes back again.
void addRoom(Sound& sound, double wet, double echo);

// The loudness as an ear takes it, in LUFS: of the whole, or of the loudest 0.2 s, the time in which an ear
// adds up.
double wholeLoudness(const Sound& sound);
double loudestMoment(const Sound& sound);

// Turns the sound up or down by decibels; peaks near the limit are rounded off, never cut.
void setGain(Sound& sound, double decibels);

// Cuts the silence at the end.
void trim(Sound& sound);

// Folds what rings on after `seconds` into the beginning, so that the piece can start again without a seam.
void closeLoop(Sound& sound, double seconds);

}  // namespace pack

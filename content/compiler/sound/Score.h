#pragma once

#include <map>

#include "compiler/Record.h"
#include "compiler/sound/Sound.h"

namespace pack {

// A piece of music that starts again at its end.
struct Piece {
    std::vector<Note> notes;
    double length = 0;    // seconds
    double loudness = 0;  // decibels against other pieces
};

// Effects by their names: each a list of phrases, see README.md.
std::map<std::string, std::vector<Note>> readEffects(const std::string& json, Problems& problems);
// Decibels against the loudest for each of these effects that isn't among the loudest; names may have braces.
std::map<std::string, double> readLoudness(const std::string& json,
                                           const std::map<std::string, std::vector<Note>>& effects,
                                           Problems& problems);
Piece readPiece(const std::string& json, const std::string& name, Problems& problems);

}  // namespace pack

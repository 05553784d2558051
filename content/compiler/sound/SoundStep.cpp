/*
 * Registers the sounds of the pack with the build, effects as Ogg files and music as MP3. The
 * notes are read at once, while rendering sits in a function handed over with the output's name
 * and a recipe, a text that changes when the sound would. Rendering mixes the notes, adds the
 * room, brings the result to its target loudness and encodes it.
 */
#include "compiler/Steps.h"
#include "compiler/sound/Encoders.h"
#include "compiler/sound/Mix.h"
#include "compiler/sound/Score.h"
#include "compiler/sound/Voices.h"
#include "engine/base/ReleasePool.h"

namespace pack {
namespace {

constexpr const char* kVersion = "sound 1 ";  // raise it when the same notes would sound different

// In LUFS: the loudest effects, and the music well below them.
constexpr double kEffectLoudness = -18;
constexpr double kMusicLoudness = -23;

Sound render(const std::vector<Note>& notes, double wet, double echo) {
    Sound sound;
    for (const Note& note : notes) play(note, sound);
    addRoom(sound, wet, echo);
    return sound;
}

// Lists what play uses of a note. std::to_string writes six decimals, so a smaller change leaves
// the recipe as it was.
std::string recipeOf(const std::vector<Note>& notes) {
    std::string recipe = kVersion;
    for (const Note& note : notes) {
        recipe += note.voice;
        for (const double value :
             {note.at, note.length, note.frequency, note.toFrequency, note.level, note.pan})
            recipe += ' ' + std::to_string(value);
    }
    return recipe;
}

std::string makeEffect(const std::vector<Note>& notes, double level) {
    Sound sound = render(notes, 0.08, 0.6);
    // The gain is what is missing to the target: with a level of -6 and a loudest moment of -12 it
    // is -18 - 6 + 12 = -12 dB.
    setGain(sound, kEffectLoudness + level - loudestMoment(sound));
    trim(sound);
    return encodeOgg(sound);
}

std::string makePiece(const Piece& piece) {
    Sound sound = render(piece.notes, 0.16, 0.8);
    // The loop is closed before measuring, so that the loudness is that of the sound as it will be
    // encoded.
    closeLoop(sound, piece.length);
    setGain(sound, kMusicLoudness + piece.loudness - wholeLoudness(sound));
    return encodeMp3(sound);
}

}  // namespace

void addSounds(Build& build) {
    const auto sources = build.folders().source / "sounds";
    Problems problems;
    const auto add = [&](const std::string& output, const std::string& recipe,
                         const std::function<std::string()>& make) {
        // Output and maker are captured by copy, since they are gone once this function returns.
        // The build is captured by reference and has to outlive its steps.
        build.add({output, recipe, {output}, [&build, output, make] { return build.write(output, make()); }});
    };
    const auto effects = readEffects(readFile(sources / "effects.json"), problems);
    // Not const, because looking up an effect without an entry below adds it with 0 dB.
    auto levels = readLoudness(readFile(sources / "loudness.json"), effects, problems);
    for (const auto& [name, notes] : effects)
        add("Sounds_Android/" + name + ".ogg", recipeOf(notes) + std::to_string(levels[name]),
            [notes, level = levels[name]] { return makeEffect(notes, level); });
    for (const char* name : {"music_game", "music_map"}) {
        const Piece piece = readPiece(readFile(sources / (std::string(name) + ".json")), name, problems);
        add("Music/" + std::string(name) + ".mp3",
            recipeOf(piece.notes) + std::to_string(piece.length) + ' ' + std::to_string(piece.loudness),
            [piece] { return makePiece(piece); });
    }
    for (const std::string& problem : problems) build.fail(problem);
    engine::ReleasePool::shared().drain();
}

}  // namespace pack

#include <gtest/gtest.h>

#include <cmath>
#include <numbers>

#include "compiler/sound/Mix.h"
#include "compiler/sound/Score.h"
#include "compiler/sound/Voices.h"

namespace pack {
namespace {

Sound sine(double frequency, double level, double seconds) {
    Sound sound;
    sound.resize(static_cast<std::size_t>(seconds * kSampleRate));
    for (std::size_t i = 0; i < sound.size(); ++i) {
        const double angle = 2 * std::numbers::pi * frequency * static_cast<double>(i) / kSampleRate;
        sound.left[i] = sound.right[i] = static_cast<float>(level * std::sin(angle));
    }
    return sound;
}

// The standard's own example, and what an ear makes of a bass of the same strength.
TEST(Mix, MeasuresLoudnessAsAnEarDoes) {
    EXPECT_NEAR(wholeLoudness(sine(997, 0.1, 2)), -20, 0.1);
    EXPECT_NEAR(loudestMoment(sine(997, 0.1, 2)), -20, 0.1);
    EXPECT_LT(wholeLoudness(sine(40, 0.1, 2)), -24);
}

TEST(Mix, RoundsPeaksOffBelowTheLimit) {
    Sound sound = sine(440, 0.2, 0.1);
    setGain(sound, 30);
    EXPECT_LT(std::ranges::max(sound.left), 0.9f);
    EXPECT_GT(std::ranges::max(sound.left), 0.8f);
}

TEST(Mix, HearsTheEndOfALoopAtItsBeginning) {
    Sound sound = sine(440, 0.1, 1.5);
    const float ringing = sound.left[kSampleRate + 100];
    const float beginning = sound.left[100];
    closeLoop(sound, 1);
    EXPECT_EQ(sound.size(), static_cast<std::size_t>(kSampleRate));
    EXPECT_FLOAT_EQ(sound.left[100], beginning + ringing);
}

// A string's tone comes from the length of a delay, which is not a whole number of samples.
TEST(Voices, AreInTune) {
    for (const char* voice : {"guitar", "harp", "marimba", "bass"})
        for (const double frequency : {98.0, 440.0, 987.8}) {
            Note note;
            note.voice = voice;
            note.frequency = note.toFrequency = frequency;
            note.length = 0.6;
            Sound sound;
            play(note, sound);
            const auto matchAt = [&](double pitch) {  // with itself, eight waves later
                const double shift = 8 * kSampleRate / pitch;
                const auto whole = static_cast<std::size_t>(shift);
                const auto rest = static_cast<float>(shift - static_cast<double>(whole));
                double match = 0;
                for (std::size_t i = 1000; i < 12000; ++i)
                    match +=
                        sound.left[i] * std::lerp(sound.left[i + whole], sound.left[i + whole + 1], rest);
                return match;
            };
            EXPECT_GT(matchAt(frequency), matchAt(frequency * 1.006)) << voice << ' ' << frequency;
            EXPECT_GT(matchAt(frequency), matchAt(frequency / 1.006)) << voice << ' ' << frequency;
        }
}

TEST(Score, NamesItsFaults) {
    struct Case {
        const char* json;
        const char* expected;
    };
    constexpr Case kEffects[] = {
        {R"({"a": [{"voice": "tuba", "notes": "C5"}]})", "there is no voice \"tuba\""},
        {R"({"a": [{"voice": "bell", "notes": "C5 H5"}]})", "\"H5\" is no note"},
        {R"({"a": [{"voice": "bell", "notes": "C5", "volume": 1}]})", "nothing reads \"volume\""},
    };
    for (const Case& effect : kEffects) {
        Problems problems;
        readEffects(effect.json, problems);
        ASSERT_EQ(problems.size(), 1u) << effect.json;
        EXPECT_NE(problems[0].find(effect.expected), std::string::npos) << problems[0];
    }
    constexpr Case kPieces[] = {
        {R"({"order": "A", "harmony": {"A": "C"}, "chords": {"C": "C3 E3"},
             "tracks": [{"voice": "bell", "pattern": "1 3"}]})",
         "chord C has no note 3"},
        {R"({"order": "A", "harmony": {"A": "C"}, "chords": {"C": "C3 E3"},
             "tracks": [{"voice": "bell", "melody": {"A": "C5:7"}}]})",
         "the melody of A has"},
    };
    for (const Case& piece : kPieces) {
        Problems problems;
        readPiece(piece.json, "piece", problems);
        ASSERT_EQ(problems.size(), 1u) << piece.json;
        EXPECT_NE(problems[0].find(piece.expected), std::string::npos) << problems[0];
    }
}

}  // namespace
}  // namespace pack

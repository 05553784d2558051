#pragma once

#include <cstddef>
#include <string>
#include <vector>

namespace pack {

inline constexpr int kSampleRate = 44100;

// Two channels of samples, about -1 to 1.
struct Sound {
    std::vector<float> left;
    std::vector<float> right;

    std::size_t size() const { return left.size(); }
    void resize(std::size_t samples) {
        left.resize(samples);
        right.resize(samples);
    }
};

// One tone or noise of a voice.
struct Note {
    std::string voice;
    double at = 0;        // seconds
    double length = 0.3;  // seconds that it is held; struck and plucked voices fade by themselves
    double frequency = 440;
    double toFrequency = 440;  // where it has glided to at its end
    double level = 1;
    double pan = 0;  // -1 left, 1 right
};

}  // namespace pack

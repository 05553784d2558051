#pragma once

#include <algorithm>
#include <cstdint>
#include <random>
#include <string>

// Hands a few hundred damaged forms of a file's bytes to a reader: cut short, with bytes changed, removed,
// doubled, and with fields of four bytes set to extremes. The reader passes when the sanitisers stay silent.
// The forms are the same in every run.
template <class Read>
void readMutated(const std::string& intact, Read&& read, int rounds = 400) {
    std::mt19937 random(1);
    const auto below = [&](std::size_t limit) { return limit ? random() % limit : 0; };
    for (int round = 0; round < rounds; ++round) {
        std::string bytes = intact;
        for (std::size_t faults = 1 + below(4); faults > 0 && !bytes.empty(); --faults) {
            const std::size_t at = below(bytes.size());
            switch (below(6)) {
                case 0: bytes.resize(at); break;
                case 1: bytes[at] = static_cast<char>(random()); break;
                case 2: bytes[at] = static_cast<char>(bytes[at] ^ 1 << below(8)); break;
                case 3: bytes.erase(at, 1 + below(16)); break;
                case 4: bytes.insert(at, bytes.substr(below(bytes.size()), 1 + below(64))); break;
                case 5: {
                    const char extreme = below(2) ? '\xFF' : '\0';
                    for (std::size_t i = at; i < std::min(at + 4, bytes.size()); ++i) bytes[i] = extreme;
                    bytes[at] = static_cast<char>(random());
                    break;
                }
            }
        }
        read(bytes);
    }
}

#pragma once

#include <cstdint>
#include <random>

namespace engine {

// The game's one source of chance, seeded once from the system. Game thread only.
class Random {
public:
    static Random& shared();

    uint32_t next() { return generator_(); }  // the raw 32-bit output
    uint32_t below(uint32_t count);           // 0 to count - 1, each as likely; 0 for a count of 0 or 1
    int between(int low, int high);           // both ends included; the bounds may be swapped
    double unit() { return generator_() / 4294967296.0; }  // [0, 1)
    // [0, 1) too: 24 bits, so it never rounds to 1.
    float unitFloat() { return (generator_() >> 8) / 16777216.0f; }
    std::mt19937& generator() { return generator_; }       // for the standard library's distributions
    void seed(uint32_t value) { generator_.seed(value); }  // for runs that must repeat

private:
    Random();

    std::mt19937 generator_;
};

}  // namespace engine

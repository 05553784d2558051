#pragma once

#include <random>

// The generator that shuffles bags of drops.
class VectorUtil {
public:
    static std::mt19937& getRandomEngine();
};

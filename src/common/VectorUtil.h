#pragma once

#include <random>

// The shared generator as the standard library's distributions take it: it shuffles bags of drops.
class VectorUtil {
public:
    static std::mt19937& getRandomEngine();
};

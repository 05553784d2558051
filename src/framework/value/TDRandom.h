#pragma once

namespace tandrel2d {

// Random choices from the engine's one generator. Bounds may be given in either order; whole
// numbers include both.
class TDRandom {
public:
    static bool randomBool() { return random0_1() >= 0.5f; }
    static float random0_1();  // 1 included
    static float randomPercent() { return 100 * random0_1(); }

    static int randomIntBetween(int a, int b);
    static int randomIntRange(int centre, int radius) {
        return randomIntBetween(centre - radius, centre + radius);
    }
    static int randomInt(int bound) { return randomIntBetween(0, bound); }

    static float randomFloatBetween(float a, float b);
    static float randomFloatRange(float centre, float radius) {
        return randomFloatBetween(centre - radius, centre + radius);
    }
    static float randomFloat(float bound) { return randomFloatBetween(0, bound); }
};

}  // namespace tandrel2d

#include "common/VectorUtil.h"

#include "engine/base/Random.h"

std::mt19937& VectorUtil::getRandomEngine() {
    // From the shared generator, so that a seeded run repeats.
    static std::mt19937 generator(engine::Random::shared().next());
    return generator;
}

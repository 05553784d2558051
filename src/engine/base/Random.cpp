#include "engine/base/Random.h"

#include <bit>
#include <utility>

namespace engine {

Random::Random() : generator_(std::random_device{}()) {}

Random& Random::shared() {
    static Random random;
    return random;
}

uint32_t Random::below(uint32_t count) {
    if (count <= 1) return 0;
    const uint32_t mask = static_cast<uint32_t>((uint64_t{1} << std::bit_width(count - 1)) - 1);
    for (;;) {
        const uint32_t value = generator_() & mask;
        if (value < count) return value;
    }
}

int Random::between(int low, int high) {
    if (low > high) std::swap(low, high);
    const uint32_t span = static_cast<uint32_t>(high) - static_cast<uint32_t>(low);
    const uint32_t offset = span == UINT32_MAX ? generator_() : below(span + 1);
    return static_cast<int>(static_cast<uint32_t>(low) + offset);
}

}  // namespace engine

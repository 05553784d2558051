#include "framework/coding/TDEncryptRC4.h"

#include <array>
#include <numeric>
#include <utility>

namespace tandrel2d {

void TDEncryptRC4::encrypt(TDData* data, const std::string& key) {
    if (!data || key.empty()) return;

    std::array<uint8_t, 256> state;
    std::iota(state.begin(), state.end(), uint8_t{0});
    uint8_t j = 0;
    for (std::size_t i = 0; i < state.size(); ++i) {
        j = static_cast<uint8_t>(j + state[i] + static_cast<uint8_t>(key[i % key.size()]));
        std::swap(state[i], state[j]);
    }

    uint8_t i = 0;
    j = 0;
    uint8_t* const bytes = data->bytes();
    for (uint64_t at = 0; at < data->size(); ++at) {
        const uint8_t a = state[++i];
        const uint8_t b = state[j = static_cast<uint8_t>(j + a)];
        state[i] = b;
        state[j] = a;
        bytes[at] ^= state[static_cast<uint8_t>(a + b)];
    }
}

}  // namespace tandrel2d

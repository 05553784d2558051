#include "support/Loudness.h"

#include <SDL_mixer.h>

#include <algorithm>
#include <atomic>
#include <chrono>
#include <cstdint>
#include <cstdlib>
#include <thread>

namespace {

constexpr int kLoud = 300;       // of 32767
constexpr int kPatience = 5000;  // milliseconds

std::atomic<int> peak, loudest;  // of the last piece, and of all since it listens

bool becomes(bool loud, const std::function<void()>& act = {}) {
    const auto measure = [](void*, Uint8* bytes, int size) {
        int highest = 0;
        for (int i = 0; i + 1 < size; i += 2)
            highest = std::max(highest, std::abs(static_cast<int16_t>(bytes[i] | bytes[i + 1] << 8)));
        peak = highest;
        loudest = std::max<int>(loudest, highest);
    };
    const auto isReached = [loud] { return loud ? loudest > kLoud : peak == 0; };
    peak = 1;
    loudest = 0;
    Mix_SetPostMix(measure, nullptr);
    if (act) act();
    for (int waited = 0; waited < kPatience && !isReached(); ++waited)
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    Mix_SetPostMix(nullptr, nullptr);
    return isReached();
}

}  // namespace

bool becomesLoud(const std::function<void()>& act) { return becomes(true, act); }
bool becomesSilent() { return becomes(false); }

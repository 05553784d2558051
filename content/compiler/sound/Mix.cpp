/*
 * Shapes and measures stereo sounds in place: adds reverberation, measures loudness, sets gain,
 * trims the end and closes loops. Both measurements share heardPowers, which filters each channel
 * and adds up its power in short blocks; they differ only in how they average these. The
 * reverberation sends each sample through eight delay lines that feed one another.
 */
#include "compiler/sound/Mix.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace pack {
namespace {

// Two poles and two zeros, as the loudness standard gives them for 48 kHz, moved to our rate by their
// frequencies.
struct Biquad {
    // The coefficients are already divided by a0. The four remembered values belong to one signal,
    // so each channel needs a filter of its own.
    double b0, b1, b2, a1, a2;
    double x1 = 0, x2 = 0, y1 = 0, y2 = 0;
    double operator()(double x) {
        const double y = b0 * x + b1 * x1 + b2 * x2 - a1 * y1 - a2 * y2;
        // The older values move first; the other way round, x2 would get the new sample.
        x2 = x1, x1 = x, y2 = y1, y1 = y;
        return y;
    }
};

// Low tones pass unchanged, and the highest are multiplied by `high`: 4 dB make about 1.58.
Biquad highShelf(double frequency, double decibels, double q) {
    const double k = std::tan(M_PI * frequency / kSampleRate);
    const double high = std::pow(10, decibels / 20);
    const double middle = std::pow(high, 0.4996667741545416);
    const double a0 = 1 + k / q + k * k;
    return {(high + middle * k / q + k * k) / a0, 2 * (k * k - high) / a0,
            (high - middle * k / q + k * k) / a0, 2 * (k * k - 1) / a0, (1 - k / q + k * k) / a0};
}

// The factors 1, -2, 1 add up to 0, so a constant offset is removed entirely.
Biquad highPass(double frequency, double q) {
    const double k = std::tan(M_PI * frequency / kSampleRate);
    const double a0 = 1 + k / q + k * k;
    return {1, -2, 1, 2 * (k * k - 1) / a0, (1 - k / q + k * k) / a0};
}

// The power of each 0.05 s, heard with an ear's preference for the middle and high tones.
std::vector<double> heardPowers(const Sound& sound) {
    constexpr std::size_t kBlock = kSampleRate / 20;
    // Rounded up, so that a last incomplete block has its place. It is still divided by the full
    // length, as if silence followed.
    std::vector<double> powers((sound.size() + kBlock - 1) / kBlock);
    for (const auto* channel : {&sound.left, &sound.right}) {
        Biquad shelf = highShelf(1681.974450955533, 3.999843853973347, 0.7071752369554196);
        Biquad pass = highPass(38.13547087602444, 0.5003270373238773);
        for (std::size_t i = 0; i < channel->size(); ++i) {
            const double heard = pass(shelf((*channel)[i]));
            powers[i / kBlock] += heard * heard / kBlock;
        }
    }
    return powers;
}

// The floor keeps the logarithm finite: complete silence gives about -120.7.
double inLufs(double power) { return -0.691 + 10 * std::log10(std::max(power, 1e-12)); }

// One wall of the room: sound that comes back late, weaker and duller.
class Wall {
public:
    explicit Wall(std::size_t delay) : line_(delay) {}
    // Gives the sample stored one full round ago. in() overwrites that very place and moves on, so
    // out() has to be read first.
    double out() const { return line_[at_]; }
    void in(double sample) {
        // Moves only 45 % of the way to each new sample, which dampens high tones: after a jump
        // from 0 to 1 it stands at 0.45, then at about 0.70.
        dull_ += 0.45 * (sample - dull_);
        line_[at_] = dull_;
        at_ = (at_ + 1) % line_.size();
    }

private:
    std::vector<double> line_;
    std::size_t at_ = 0;
    double dull_ = 0;
};

}  // namespace

void addRoom(Sound& sound, double wet, double echo) {
    constexpr double kTail = 1.2;
    // Lengthened by 1.2 s, so that the echoes can ring on after the sound has ended.
    sound.resize(sound.size() + static_cast<std::size_t>(kTail * kSampleRate));
    // The lengths are different primes, so the echoes of different walls rarely fall together.
    std::array<Wall, 8> walls = {Wall(1153), Wall(1327), Wall(1559), Wall(1801),
                                 Wall(2053), Wall(2311), Wall(2617), Wall(2879)};
    for (std::size_t i = 0; i < sound.size(); ++i) {
        // The sum is taken before any wall moves on. Subtracting a quarter of it keeps the energy
        // of eight walls: if one gives 1 and the rest 0, it gets 0.75 back and the others -0.25
        // each, and the squares add up to 1 again. What fades the sound is `echo`, which has to
        // stay below 1, and the dulling.
        double sum = 0;
        for (const Wall& wall : walls) sum += wall.out();
        double left = 0, right = 0;
        for (std::size_t wall = 0; wall < walls.size(); ++wall) {
            const double back = walls[wall].out();
            (wall % 2 ? right : left) += back;
            // Each wall hands its sound to all others without adding any.
            walls[wall].in((wall % 2 ? sound.right[i] : sound.left[i]) + echo * (back - sum / 4));
        }
        // Added only after the walls have taken the dry sample, or the echo would enter them
        // twice.
        sound.left[i] += static_cast<float>(wet * left);
        sound.right[i] += static_cast<float>(wet * right);
    }
}

double wholeLoudness(const Sound& sound) {
    const std::vector<double> powers = heardPowers(sound);
    double sum = 0;
    for (const double power : powers) sum += power;
    // At least 1 as the divisor, so that an empty sound counts as silence instead of 0 / 0.
    return inLufs(sum / static_cast<double>(std::max<std::size_t>(powers.size(), 1)));
}

double loudestMoment(const Sound& sound) {
    const std::vector<double> powers = heardPowers(sound);
    double loudest = 0;
    for (std::size_t i = 0; i < powers.size(); ++i) {
        double sum = 0;
        // Four blocks of 0.05 s from each start. Near the end fewer are left but the divisor stays
        // 4, so a 0.05 s click counts with a quarter of its power.
        for (std::size_t k = i; k < std::min(i + 4, powers.size()); ++k) sum += powers[k] / 4;
        loudest = std::max(loudest, sum);
    }
    return inLufs(loudest);
}

void setGain(Sound& sound, double decibels) {
    constexpr float kStraight = 0.6f;  // below it nothing changes
    constexpr float kLimit = 0.89f;    // -1 dB
    const auto gain = static_cast<float>(std::pow(10, decibels / 20));
    for (auto* channel : {&sound.left, &sound.right})
        for (float& sample : *channel) {
            const float wanted = sample * gain;
            // The curve leaves the straight part with the same slope, so there is no kink, and
            // nears 0.89 without passing it: a wanted 1.0 becomes about 0.855. copysign gives
            // negative samples their sign back.
            const float over = std::abs(wanted) - kStraight;
            constexpr float kRoom = kLimit - kStraight;
            sample = over <= 0 ? wanted : std::copysign(kStraight + kRoom * std::tanh(over / kRoom), wanted);
        }
}

void trim(Sound& sound) {
    constexpr float kSilent = 0.0008f;
    std::size_t end = sound.size();
    // Both channels must be quiet for a sample to go.
    while (end > 0 && std::abs(sound.left[end - 1]) < kSilent && std::abs(sound.right[end - 1]) < kSilent)
        --end;
    sound.resize(end);
    const std::size_t fade = std::min<std::size_t>(end, 400);
    for (std::size_t i = 0; i < fade; ++i) {
        // Counted from the end: the last sample becomes 0 and the 201st from the end is halved, so
        // the cut doesn't click. Sounds under 400 samples are faded over their whole length.
        const float level = static_cast<float>(i) / fade;
        sound.left[end - 1 - i] *= level;
        sound.right[end - 1 - i] *= level;
    }
}

void closeLoop(Sound& sound, double seconds) {
    const auto length = static_cast<std::size_t>(seconds * kSampleRate);
    for (auto* channel : {&sound.left, &sound.right}) {
        if (channel->size() < length) channel->resize(length);
        // With a length of 100, sample 250 is added to sample 50, so even a tail longer than the
        // piece folds in. `seconds` must give at least one sample, as the length is the divisor. A
        // shorter channel was filled up before and has nothing to fold.
        for (std::size_t i = length; i < channel->size(); ++i) (*channel)[i % length] += (*channel)[i];
        channel->resize(length);
    }
}

}  // namespace pack

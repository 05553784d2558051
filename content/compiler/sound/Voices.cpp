/*
 * Renders notes into stereo sound by calculation alone, without recordings. The voice's name picks
 * one of four methods: struck bodies add up fading sines, held voices add overtones, rushes filter
 * noise, and strings run a noise round a delay. Each method returns the wave of one note in one
 * channel, starting at the note's own beginning, and play pans it and adds it to what is already
 * there. Noise is seeded from the note, which makes the result repeatable.
 */
#include "compiler/sound/Voices.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <map>
#include <numbers>
#include <utility>

namespace pack {
namespace {

constexpr double kTurn = 2 * std::numbers::pi;
constexpr double kSilence = 6.9;  // time constants until a tone has faded by 60 dB

// A noise that repeats with the note, so that a pack made twice is the same.
class Noise {
public:
    // Time and pitch both go into the seed, so notes of a chord differ. Xorshift never leaves
    // zero, and the added 1 avoids that start for a note at 0 seconds with next to no frequency.
    explicit Noise(const Note& note)
        : state_(static_cast<uint32_t>(note.at * 44100) * 2654435761u +
                 static_cast<uint32_t>(note.frequency * 16) + 1) {}
    float next() {
        state_ ^= state_ << 13;
        state_ ^= state_ >> 17;
        state_ ^= state_ << 5;
        return static_cast<float>(state_) / 2147483648.0f - 1;
    }

private:
    uint32_t state_;
};

// A state-variable filter: gentle, and steady while its frequency moves.
class Filter {
public:
    void step(double input, double frequency, double resonance) {
        // The limit keeps the tangent well away from half the sample rate, 22050 Hz, where it has
        // its pole. Callers pass multiples of a note's frequency and rely on it.
        const double g = std::tan(std::numbers::pi * std::min(frequency, 18000.0) / kSampleRate);
        const double k = 1 / resonance;
        // Solves for the high output with this sample's feedback already in it, not the last
        // one's, which is why the filter stays steady when its frequency moves.
        const double high = (input - (k + g) * band_ - low_) / (1 + g * (g + k));
        const double band = g * high + band_;
        bandOut = band;
        lowOut = g * band + low_;
        highOut = high;
        band_ = g * high + band;
        low_ = g * band + lowOut;
    }
    double bandOut = 0;
    double lowOut = 0;
    double highOut = 0;

private:
    // What the two integrators carry to the next sample. They differ from the outputs and must be
    // updated after them.
    double band_ = 0;
    double low_ = 0;
};

struct Partial {
    double ratio;
    double level;
    double fade;  // seconds to silence at 440 Hz; higher tones fade faster
};

// Struck bars, bells and glasses ring in a few tones of their own.
struct Struck {
    std::vector<Partial> partials;
    double knock;  // noise of the mallet
};

// A new row is all a struck voice needs, as isVoice and waveOf both look here. Its name must be in
// none of the other tables, because waveOf takes the first match.
const std::map<std::string, Struck, std::less<>> kStruck = {
    {"marimba", {{{1, 1, 1.1}, {3.98, 0.22, 0.35}, {9.9, 0.06, 0.12}}, 0.10}},
    {"celesta", {{{1, 1, 2.2}, {2.0, 0.12, 1.2}, {4.0, 0.16, 0.7}, {7.1, 0.04, 0.25}}, 0.03}},
    {"kalimba", {{{1, 1, 1.5}, {2.0, 0.10, 0.9}, {5.9, 0.10, 0.16}}, 0.07}},
    {"bell", {{{1, 1, 2.6}, {2.76, 0.45, 1.6}, {5.4, 0.22, 0.8}, {8.93, 0.08, 0.4}}, 0.02}},
    {"glass", {{{1, 1, 1.3}, {2.32, 0.5, 0.8}, {4.25, 0.3, 0.5}, {6.63, 0.12, 0.3}}, 0.04}},
    {"coin", {{{1, 0.8, 0.55}, {1.51, 0.7, 0.5}, {2.63, 0.45, 0.35}, {3.9, 0.2, 0.2}}, 0.05}},
    {"metal", {{{1, 1, 0.5}, {1.58, 0.6, 0.4}, {2.24, 0.5, 0.3}, {3.17, 0.35, 0.2}, {4.6, 0.2, 0.1}}, 0.25}},
    {"wood", {{{1, 1, 0.14}, {2.57, 0.4, 0.07}, {4.9, 0.15, 0.04}}, 0.35}},
    {"drum", {{{1, 1, 0.30}, {1.59, 0.3, 0.15}, {2.3, 0.12, 0.08}}, 0.12}},
};

// The note's place in time and pitch, one sample after the other.
class Walk {
public:
    explicit Walk(const Note& note) : note_(note), bend_(note.toFrequency / note.frequency) {}
    double seconds(std::size_t sample) const { return static_cast<double>(sample) / kSampleRate; }
    // Glides by equal ratios, as the ear hears pitch: from 440 to 880 Hz it is at 622 Hz after
    // half the length, and it stays at 880 after the end.
    double frequency(std::size_t sample) const {
        if (bend_ == 1) return note_.frequency;
        return note_.frequency * std::pow(bend_, std::min(1.0, seconds(sample) / note_.length));
    }

private:
    // A reference, so the note must outlive the walk.
    const Note& note_;
    double bend_;
};

std::size_t samplesOf(double seconds) {
    // A negative number has no defined conversion to an unsigned type, hence the limit at 0.
    return static_cast<std::size_t>(std::max(0.0, seconds) * kSampleRate);
}

// Fades a held tone in and out without a click.
double hold(double time, double length, double attack, double release) {
    if (time < attack) return 0.5 - 0.5 * std::cos(std::numbers::pi * time / attack);
    return time < length ? 1 : std::exp(-(time - length) * kSilence / release);
}

std::vector<double> strike(const Note& note, const Struck& body) {
    // Fades get shorter as the pitch rises: 1 at 440 Hz, 0.73 an octave above, 1.37 an octave
    // below. The clamp bounds the length of very low and very high notes.
    const double pitch = std::pow(440 / std::clamp(note.frequency, 60.0, 8000.0), 0.45);
    // The slowest partial decides how long the wave is. The note's length matters here just for
    // its glide.
    double longest = 0;
    for (const Partial& partial : body.partials) longest = std::max(longest, partial.fade * pitch);
    std::vector<double> wave(samplesOf(longest));
    const Walk walk(note);
    for (const Partial& partial : body.partials) {
        // Partials near half the sample rate are left out, as they would fold back to wrong
        // pitches: the marimba's third, at 9.9 times the pitch, is gone for a note of 2000 Hz.
        if (note.frequency * partial.ratio > 17000) continue;
        // The factor for one sample that leaves a thousandth of the level after the partial's
        // fade.
        const double keep = std::exp(-kSilence / (partial.fade * pitch * kSampleRate));
        double phase = 0, level = partial.level;
        for (std::size_t i = 0; i < wave.size(); ++i, level *= keep) {
            // The phase is summed up instead of calculated from the time, so a glide makes no
            // jumps.
            phase += kTurn * walk.frequency(i) * partial.ratio / kSampleRate;
            wave[i] += level * std::sin(phase);
        }
    }
    Noise noise(note);
    Filter filter;
    // The mallet's knock: 20 ms of noise around 2.5 times the pitch, down to a twentieth after 10
    // ms.
    for (std::size_t i = 0; i < std::min(wave.size(), samplesOf(0.02)); ++i) {
        filter.step(noise.next(), note.frequency * 2.5, 1);
        wave[i] += body.knock * filter.bandOut * std::exp(-walk.seconds(i) * 300);
    }
    // Raises the first 40 samples, about 1 ms, from zero to avoid a click.
    for (std::size_t i = 0; i < std::min<std::size_t>(wave.size(), 40); ++i) wave[i] *= i / 40.0;
    return wave;
}

// A string: a short noise that runs round a delay as long as its wave and loses its brightness there.
std::vector<double> pluck(const Note& note, double brightness, double fade) {
    // At 440 Hz a wave takes 100.23 samples. The averaging in the loop delays by half a sample,
    // the string holds 99, and the all-pass makes up the remaining 0.73.
    const double period = kSampleRate / note.frequency;
    const auto length = static_cast<std::size_t>(period - 0.5);
    const double rest = period - 0.5 - length;
    const double tune = (1 - rest) / (1 + rest);  // an all-pass for the part of a sample
    // The string goes round `frequency` times a second, so this loss for each round leaves a
    // thousandth after `fade` seconds.
    const double keep = std::pow(0.001, 1 / (note.frequency * fade));
    std::vector<double> string(std::max<std::size_t>(length, 2));
    Noise noise(note);
    double soft = 0;
    for (double& sample : string) sample = soft += brightness * (noise.next() - soft);
    const std::size_t pick = std::max<std::size_t>(1, string.size() / 5);
    // Subtracting the noise from a fifth of the string earlier thins out some overtones, as
    // plucking at that point does. It runs backwards so that the samples it subtracts are still
    // unchanged.
    for (std::size_t i = string.size(); i-- > pick;) string[i] -= 0.8 * string[i - pick];
    double mean = 0;
    for (const double sample : string) mean += sample / string.size();
    // Averaging neighbours does not weaken a constant offset, so it is taken out before the string
    // starts to ring.
    for (double& sample : string) sample -= mean;

    std::vector<double> wave(samplesOf(note.length + 0.25));
    double before = 0, tunedIn = 0, tunedOut = 0;
    for (std::size_t i = 0, at = 0; i < wave.size(); ++i, at = (at + 1) % string.size()) {
        const double out = string[at];
        const double mean2 = keep * 0.5 * (out + before);
        before = out;
        // tunedIn still holds the input of the sample before, so it must be replaced after this
        // line.
        tunedOut = tune * (mean2 - tunedOut) + tunedIn;
        tunedIn = mean2;
        string[at] = tunedOut;
        const double time = static_cast<double>(i) / kSampleRate;
        wave[i] = out * hold(time, note.length, 0.0008, 0.2);
    }
    // Scales the wave to a peak of 1. The tiny start value prevents a division by zero when the
    // wave is silent.
    double peak = 1e-9;
    for (const double sample : wave) peak = std::max(peak, std::abs(sample));
    for (double& sample : wave) sample /= peak;
    return wave;
}

struct Held {
    double attack;
    double release;
    double slope;  // how quickly the overtones get weaker
    int overtones;
    double detune;  // of three voices side by side
    double vibrato;
    double breath;
};

const std::map<std::string, Held, std::less<>> kHeld = {
    {"pad", {0.6, 1.2, 1.9, 9, 0.004, 0, 0}},        {"strings", {0.18, 0.5, 1.35, 14, 0.005, 0.003, 0}},
    {"flute", {0.05, 0.14, 2.4, 5, 0, 0.005, 0.03}}, {"horn", {0.03, 0.18, 1.45, 12, 0.002, 0.002, 0}},
    {"bass", {0.008, 0.12, 2.2, 6, 0, 0, 0}},        {"tone", {0.004, 0.05, 9, 1, 0, 0, 0}},
};

std::vector<double> sustain(const Note& note, const Held& voice) {
    std::vector<double> wave(samplesOf(note.length + voice.release));
    const Walk walk(note);
    Noise noise(note);
    Filter breath;
    // Different starting phases keep the three voices from beginning as one loud wave.
    double phases[3] = {0, 2.1, 4.4};
    const int players = voice.detune > 0 ? 3 : 1;
    std::vector<double> levels;  // of the overtones
    for (int tone = 1; tone <= voice.overtones; ++tone)
        levels.push_back(1 / std::pow(tone, voice.slope) / players);
    for (std::size_t i = 0; i < wave.size(); ++i) {
        const double time = walk.seconds(i);
        // The vibrato swings 5.2 times a second and grows over the first third of a second.
        const double wobble = 1 + voice.vibrato * std::sin(kTurn * 5.2 * time) * std::min(1.0, time * 3);
        const double frequency = walk.frequency(i) * wobble;
        double sum = 0;
        for (int player = 0; player < players; ++player) {
            phases[player] += kTurn * frequency * (1 + voice.detune * (player - 1)) / kSampleRate;
            // Each overtone's sine follows from the two before it.
            const double turn = 2 * std::cos(phases[player]);
            double sine = std::sin(phases[player]), last = 0;
            // Overtones from 9000 Hz up are left out, so a note of 1000 Hz has eight at most.
            for (int tone = 1; tone <= voice.overtones && frequency * tone < 9000; ++tone) {
                sum += levels[tone - 1] * sine;
                // Uses sin((n + 1)x) = 2 cos(x) sin(nx) - sin((n - 1)x), which saves a sine for
                // each overtone. The new value is worked out before `last` is overwritten.
                last = std::exchange(sine, turn * sine - last);
            }
        }
        if (voice.breath > 0) {
            breath.step(noise.next(), frequency * 2, 3);
            sum += voice.breath * breath.bandOut;
        }
        wave[i] = sum * hold(time, note.length, voice.attack, voice.release);
    }
    return wave;
}

struct Rush {
    double resonance;
    double attack;  // part of the length
    double grain;   // 0 steady, above 0 so many crackles a second
};

const std::map<std::string, Rush, std::less<>> kRushes = {
    {"brush", {1.2, 0.25, 0}}, {"air", {2.5, 0.5, 0}},      {"shaker", {1.0, 0.2, 0}},
    {"tick", {2.0, 0.02, 0}},  {"sizzle", {0.9, 0.1, 900}}, {"crackle", {3.0, 0.05, 45}},
    {"water", {7.0, 0.2, 70}},
};

std::vector<double> rush(const Note& note, const Rush& voice) {
    std::vector<double> wave(samplesOf(note.length));
    const Walk walk(note);
    // The second generator gets another time and pitch, so that the crackles don't follow the
    // noise they shape.
    Noise noise(note), chance(Note{"", note.at + 7, note.length, note.frequency + 99});
    Filter filter;
    double grain = voice.grain > 0 ? 0 : 1;
    double pitch = 1;
    for (std::size_t i = 0; i < wave.size(); ++i) {
        if (voice.grain > 0) {
            // A crackle dies away in about 6 ms, or 1.4 ms for voices with more than 500 a second.
            grain *= 1 - 60.0 / kSampleRate * (voice.grain > 500 ? 12 : 3);
            // The absolute value is spread evenly from 0 to 1, so this happens about `grain` times
            // a second.
            if (std::abs(chance.next()) < voice.grain / kSampleRate) {
                grain = 0.4 + 0.6 * std::abs(chance.next());
                // Above a resonance of 5, each crackle gets its own pitch, up to 0.8 octaves
                // higher or lower.
                pitch = voice.resonance > 5 ? std::exp2(chance.next() * 0.8) : 1;
            }
        }
        filter.step(noise.next() * grain, walk.frequency(i) * pitch, voice.resonance);
        const double place = static_cast<double>(i) / wave.size();
        const double rise = place < voice.attack ? place / voice.attack : 1;
        // Falls as a square from the end of the attack to zero at the note's end, so no tail is
        // needed. The attack has to stay below 1, or this divides by zero.
        const double fall = std::pow(1 - std::max(0.0, (place - voice.attack) / (1 - voice.attack)), 2);
        wave[i] = filter.bandOut * rise * fall;
    }
    return wave;
}

std::vector<double> waveOf(const Note& note) {
    if (const auto found = kStruck.find(note.voice); found != kStruck.end())
        return strike(note, found->second);
    if (const auto found = kHeld.find(note.voice); found != kHeld.end()) return sustain(note, found->second);
    if (const auto found = kRushes.find(note.voice); found != kRushes.end()) return rush(note, found->second);
    // Whatever is in no table is plucked. Names are checked with isVoice while reading, so a
    // string added there needs its case here too.
    return note.voice == "harp" ? pluck(note, 0.35, 4) : pluck(note, 0.5, 2.2);  // or a guitar
}

}  // namespace

bool isVoice(const std::string& name) {
    return kStruck.contains(name) || kHeld.contains(name) || kRushes.contains(name) || name == "harp" ||
           name == "guitar";
}

void play(const Note& note, Sound& into) {
    const std::vector<double> wave = waveOf(note);
    const std::size_t begin = samplesOf(note.at);
    if (into.size() < begin + wave.size()) into.resize(begin + wave.size());
    // Keeps the power equal across the stereo field: the middle gives both sides a factor of 1,
    // and full left gives 1.41 and 0.
    const double angle = (note.pan + 1) * std::numbers::pi / 4;
    const auto left = static_cast<float>(note.level * std::cos(angle) * std::numbers::sqrt2);
    const auto right = static_cast<float>(note.level * std::sin(angle) * std::numbers::sqrt2);
    for (std::size_t i = 0; i < wave.size(); ++i) {
        into.left[begin + i] += left * static_cast<float>(wave[i]);
        into.right[begin + i] += right * static_cast<float>(wave[i]);
    }
}

}  // namespace pack

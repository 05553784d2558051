#include "engine/audio/Mixer.h"

#include <SDL.h>
#include <SDL_mixer.h>
#include <dlfcn.h>

#include <cmath>
#include <cstdint>
#include <vector>

#include "engine/base/Log.h"

namespace engine {
namespace {

constexpr int kRate = 44100;
constexpr int kChannels = 2;
constexpr int kSamplesAtOnce = 512;  // 12 ms: an effect is heard within its frame

void ignoreDriverError(const char*, int, const char*, int, const char*, ...) {}

// Without a device the driver writes several lines of its own, where one of ours is enough. Phones have
// another driver.
void silenceDriver() {
    using SetHandler = int (*)(decltype(&ignoreDriverError));
    const auto setHandler = reinterpret_cast<SetHandler>(dlsym(RTLD_DEFAULT, "snd_lib_error_set_handler"));
    if (setHandler) setHandler(ignoreDriverError);
}

bool openDevice() {
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return false;
    // SDL converts for a device that wants another form: effects are always in this one.
    constexpr int kNoChanges = 0;
    if (Mix_OpenAudioDevice(kRate, AUDIO_S16SYS, kChannels, kSamplesAtOnce, nullptr, kNoChanges) == 0) {
        // Left to the first file of each kind, two threads could change the mixer's lists at once.
        Mix_Init(MIX_INIT_OGG | MIX_INIT_MP3);
        return true;
    }
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    return false;
}

}  // namespace

std::shared_ptr<Mixer> Mixer::open() {
    static std::weak_ptr<Mixer> current;
    if (std::shared_ptr<Mixer> mixer = current.lock()) return mixer;

    silenceDriver();
    const bool silent = !openDevice();
    if (silent) {
        log("No sound device: playing silently");
        // Not by the environment, which other threads read meanwhile.
        SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, "dummy", SDL_HINT_OVERRIDE);
        const bool opened = openDevice();
        SDL_ResetHint(SDL_HINT_AUDIODRIVER);  // the next time there may be one
        if (!opened) return nullptr;
    }
    const std::shared_ptr<Mixer> mixer(new Mixer(silent));
    current = mixer;
    return mixer;
}

Mixer::~Mixer() {
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

std::shared_ptr<Mix_Chunk> decodeEffect(const std::string& bytes) {
    // The mixer knows many formats; only the one of the pack is let in.
    if (!bytes.starts_with("OggS")) return nullptr;
    SDL_RWops* const source = SDL_RWFromConstMem(bytes.data(), bytes.size());
    if (!source) return nullptr;
    Mix_Chunk* const chunk = Mix_LoadWAV_RW(source, 0);
    SDL_RWclose(source);  // left to the mixer, it would leak after some failures
    return chunk ? std::shared_ptr<Mix_Chunk>(chunk, Mix_FreeChunk) : nullptr;
}

std::shared_ptr<Mix_Chunk> retuned(const Mix_Chunk& effect, double speed) {
    const auto* const from = reinterpret_cast<const int16_t*>(effect.abuf);
    const auto last = static_cast<int>(effect.alen / (kChannels * sizeof(int16_t))) - 1;
    auto samples = std::make_shared<std::vector<int16_t>>();
    samples->reserve(static_cast<std::size_t>(kChannels * (last / speed + 1)));
    for (double at = 0; at < last; at += speed) {
        const int before = static_cast<int>(at);
        for (int channel = 0; channel < kChannels; ++channel) {
            const int16_t* const sample = from + before * kChannels + channel;
            samples->push_back(static_cast<int16_t>(std::lerp(sample[0], sample[kChannels], at - before)));
        }
    }
    const auto size = static_cast<Uint32>(samples->size() * sizeof(int16_t));
    Mix_Chunk* const chunk = Mix_QuickLoad_RAW(reinterpret_cast<Uint8*>(samples->data()), size);
    return {chunk, [samples](Mix_Chunk* used) { Mix_FreeChunk(used); }};
}

double secondsOf(const Mix_Chunk& effect) {
    return static_cast<double>(effect.alen) / (kRate * kChannels * sizeof(int16_t));
}

}  // namespace engine

#include "engine/audio/Mixer.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include "engine/base/Log.h"

namespace engine {
namespace {

constexpr int kRate = 44100;
constexpr int kSamplesAtOnce = 512;  // 12 ms: an effect is heard within its frame

bool openDevice() {
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return false;
    if (Mix_OpenAudio(kRate, MIX_DEFAULT_FORMAT, 2, kSamplesAtOnce) == 0) return true;
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    return false;
}

}  // namespace

std::shared_ptr<Mixer> Mixer::open() {
    static std::weak_ptr<Mixer> current;
    if (std::shared_ptr<Mixer> mixer = current.lock()) return mixer;

    if (!openDevice()) {
        log("No sound device: playing silently");
        // Not by the environment, which other threads read meanwhile.
        SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, "dummy", SDL_HINT_OVERRIDE);
        if (!openDevice()) return nullptr;
    }
    const std::shared_ptr<Mixer> mixer(new Mixer);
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

}  // namespace engine

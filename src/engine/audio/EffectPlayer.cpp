/*
 * Plays sound effects on the mixer's channels and decodes their files on a second thread. A play
 * looks up or queues the effect; a decoded one starts at once, while others wait in unstarted_
 * until decodeAll has their sound. The mutex guards this shared state, and effectOf, start and
 * applyPauses expect their caller to hold it: it is not recursive, so locking again inside them
 * would hang.
 */
#include "engine/audio/EffectPlayer.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <cmath>
#include <iterator>

#include "engine/audio/Mixer.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"

namespace engine {
namespace {

constexpr double kShort = 1.05;  // seconds
constexpr double kSpeeds[] = {1, 1.014, 0.99, 1.006, 0.984};

std::shared_ptr<Mix_Chunk> varied(const std::shared_ptr<Mix_Chunk>& sound, int turn) {
    // Ids count up from 1, so the index is never negative and successive plays walk through the
    // table; id 5 gives 5 % 5 = 0, the plain speed.
    const double speed = kSpeeds[turn % std::size(kSpeeds)];
    return speed == 1 || secondsOf(*sound) > kShort ? sound : retuned(*sound, speed);
}

}  // namespace

EffectPlayer& EffectPlayer::shared() {
    static EffectPlayer player;
    return player;
}

int EffectPlayer::play(std::string_view name, bool loop, float volume) {
    const std::lock_guard lock(mutex_);
    const std::shared_ptr<Effect> effect = active_ ? effectOf(name) : nullptr;
    if (!effect || effect->state == Effect::State::Unusable) return none;

    // Goes back to 1 before it would overflow, so an id is never 0 or none.
    lastId_ = lastId_ == INT32_MAX ? 1 : lastId_ + 1;
    Voice voice{lastId_, effect, loop, false, volume};
    if (effect->state == Effect::State::Ready) {
        start(std::move(voice));
        return lastId_;
    }
    // It overtakes what is only being preloaded.
    const auto queued = std::ranges::find(undecoded_, effect);
    // Brings the effect to the front and keeps the order of the rest: a, b, c becomes c, a, b. If
    // it is not in the queue, the decoder already has it in hand.
    if (queued != undecoded_.end()) std::rotate(undecoded_.begin(), queued, queued + 1);
    unstarted_.push_back(std::move(voice));
    return lastId_;
}

std::shared_ptr<EffectPlayer::Effect> EffectPlayer::effectOf(std::string_view name) {
    if (const auto known = effects_.find(name); known != effects_.end()) return known->second;

    // The entry is made before the file is looked for, so a missing one stays as null and is not
    // looked up or logged again.
    std::shared_ptr<Effect>& effect = effects_[std::string(name)];
    const std::string path = Files::shared().fullPath(name);
    if (!Files::shared().exists(path)) {
        log(std::string("Missing sound: ").append(name));
        return nullptr;
    }
    // The device is opened at the first need. The number of channels must match voices_, which is
    // indexed by channel.
    if (!mixer_ && (mixer_ = Mixer::open())) Mix_AllocateChannels(kVoices);
    if (!mixer_) return nullptr;
    effect = std::make_shared<Effect>();
    effect->path = path;
    undecoded_.push_back(effect);
    // One thread serves all effects; after end has joined it, the next new effect starts another.
    if (!decoder_.joinable()) decoder_ = std::thread([this] { decodeAll(); });
    wake_.notify_one();
    return effect;
}

void EffectPlayer::decodeAll() {
    std::unique_lock lock(mutex_);
    for (;;) {
        wake_.wait(lock, [this] { return ending_ || !undecoded_.empty(); });
        if (ending_) break;
        // This reference keeps the effect alive even if unload drops it from the map during
        // decoding.
        const std::shared_ptr<Effect> effect = std::move(undecoded_.front());
        undecoded_.pop_front();

        // Reading and decoding are slow, so play and stop must not wait for them. The path can be
        // read without the lock because it is set before queueing and not changed later.
        lock.unlock();
        const std::shared_ptr<Mix_Chunk> sound =
            decodeEffect(Files::shared().read(effect->path).value_or(std::string()));
        if (!sound) log("Damaged sound: " + effect->path);
        lock.lock();

        effect->sound = sound;
        effect->state = sound ? Effect::State::Ready : Effect::State::Unusable;
        // Moves the voices that waited for this effect to the back, in the order of their plays.
        // They are started if there is a sound and then erased in either case.
        const auto ready = std::stable_partition(unstarted_.begin(), unstarted_.end(),
                                                 [&](const Voice& voice) { return voice.effect != effect; });
        for (auto voice = ready; voice != unstarted_.end(); ++voice)
            if (sound && !ending_) start(std::move(*voice));
        unstarted_.erase(ready, unstarted_.end());
    }
    SDL_TLSCleanup();  // what SDL keeps for a thread that it did not start
}

void EffectPlayer::start(Voice voice) {
    for (int channel = 0; channel < kVoices; ++channel) {
        // A paused channel still counts as playing and is not taken. If all are busy, the sound is
        // dropped and its id matches no voice.
        if (Mix_Playing(channel)) continue;
        Voice& place = voices_[channel];
        place = std::move(voice);
        // The voice holds the chunk because the mixer plays from it without a copy. Loops keep the
        // plain speed.
        place.sound = place.loop ? place.effect->sound : varied(place.effect->sound, place.id);
        const float volume = std::clamp(place.volume, 0.0f, 1.0f);
        // A volume of 0.5 becomes 64 of 128.
        Mix_Volume(channel, std::lround(volume * MIX_MAX_VOLUME));
        Mix_PlayChannel(channel, place.sound.get(), place.loop ? -1 : 0);
        // Covers voices that were paused while they waited, or whose file became ready in the
        // background.
        if (!active_ || place.paused) Mix_Pause(channel);
        return;
    }
}

void EffectPlayer::stop(int id) {
    const std::lock_guard lock(mutex_);
    // Unused slots carry the id none, so it would match all of them.
    if (id == none) return;
    std::erase_if(unstarted_, [id](const Voice& voice) { return voice.id == id; });
    for (int channel = 0; channel < kVoices; ++channel) {
        Voice& voice = voices_[channel];
        if (voice.id != id) continue;
        // Halt first: clearing the voice may free the chunk that the channel is playing.
        Mix_HaltChannel(channel);
        voice = {};
    }
}

void EffectPlayer::setPaused(int id, bool paused) {
    const std::lock_guard lock(mutex_);
    if (id == none) return;
    // Waiting voices only take the mark; start obeys it later.
    for (Voice& voice : unstarted_)
        if (voice.id == id) voice.paused = paused;
    for (Voice& voice : voices_)
        if (voice.id == id) voice.paused = paused;
    applyPauses();
}

void EffectPlayer::setActive(bool active) {
    const std::lock_guard lock(mutex_);
    active_ = active;
    applyPauses();
}

void EffectPlayer::applyPauses() {
    if (!mixer_) return;
    for (int channel = 0; channel < kVoices; ++channel) {
        // Each voice keeps its own mark, so coming to the foreground does not wake one that was
        // paused by id.
        const bool rests = !active_ || voices_[channel].paused;
        rests ? Mix_Pause(channel) : Mix_Resume(channel);
    }
}

bool EffectPlayer::isActive() const {
    const std::lock_guard lock(mutex_);
    return active_;
}

void EffectPlayer::preload(std::string_view name) {
    const std::lock_guard lock(mutex_);
    // Works in the background too, as only play asks whether the player is active.
    effectOf(name);
}

void EffectPlayer::unload(std::string_view name) {
    const std::lock_guard lock(mutex_);
    // Voices hold the effect themselves. A null entry goes as well, so the file is looked for
    // again next time.
    if (const auto known = effects_.find(name); known != effects_.end()) effects_.erase(known);
}

void EffectPlayer::end() {
    {
        const std::lock_guard lock(mutex_);
        // Set under the lock so that the decoder cannot miss it between its test and its wait.
        ending_ = true;
    }
    wake_.notify_one();
    // The lock is released by now, since the decoder needs it to finish.
    if (decoder_.joinable()) decoder_.join();

    const std::lock_guard lock(mutex_);
    // Channels fall silent before their chunks are released, and the chunks go before the mixer
    // does.
    if (mixer_) Mix_HaltChannel(-1);
    undecoded_.clear();
    unstarted_.clear();
    voices_.fill({});
    effects_.clear();
    mixer_ = nullptr;
    // Cleared last, or the decoder of a later play would end at once.
    ending_ = false;
}

}  // namespace engine

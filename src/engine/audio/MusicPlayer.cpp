#include "engine/audio/MusicPlayer.h"

#include <SDL_mixer.h>

#include <algorithm>
#include <cmath>

#include "engine/audio/Mixer.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"

namespace engine {

MusicPlayer& MusicPlayer::shared() {
    static MusicPlayer player;
    return player;
}

MusicPlayer::Track MusicPlayer::load(std::string_view name) {
    if (const auto known = tracks_.find(name); known != tracks_.end()) return known->second;
    if (!mixer_) mixer_ = Mixer::open();
    if (!mixer_) return nullptr;

    const std::string path = Files::shared().fullPath(name);
    SDL_RWops* const file = path.empty() ? nullptr : SDL_RWFromFile(path.c_str(), "rb");
    Mix_Music* const music = file ? Mix_LoadMUSType_RW(file, MUS_MP3, 1) : nullptr;
    const Track track = music ? Track(music, Mix_FreeMusic) : nullptr;
    if (!track) log(std::string(file ? "Damaged music: " : "Missing music: ").append(name));
    tracks_.emplace(name, track);
    return track;
}

bool MusicPlayer::play(std::string_view name, bool loop) {
    stop();
    const Track track = load(name);
    if (!track) return false;
    setVolume(volume_);
    if (Mix_PlayMusic(static_cast<Mix_Music*>(track.get()), loop ? -1 : 0) != 0) return false;
    playing_ = track;
    name_ = name;
    loop_ = loop;
    return true;
}

void MusicPlayer::pause() {
    if (!playing_) return;
    Mix_PauseMusic();
    paused_ = true;
}

void MusicPlayer::resume() {
    if (!playing_) return;
    Mix_ResumeMusic();
    paused_ = false;
}

void MusicPlayer::stop() {
    if (playing_) Mix_HaltMusic();
    playing_ = nullptr;
    paused_ = false;
}

bool MusicPlayer::isPlaying() const { return playing_ && !paused_ && Mix_PlayingMusic(); }

void MusicPlayer::setVolume(float volume) {
    volume_ = std::clamp(volume, 0.0f, 1.0f);
    if (mixer_) Mix_VolumeMusic(std::lround(volume_ * MIX_MAX_VOLUME));
}

void MusicPlayer::preload(std::string_view name) { load(name); }

void MusicPlayer::end() {
    stop();
    tracks_.clear();
    mixer_ = nullptr;
}

bool MusicPlayer::reopen() {
    const bool plays = playing_ != nullptr, paused = paused_;
    end();
    mixer_ = Mixer::open();
    if (plays) play(std::string(name_), loop_);
    if (paused) pause();
    return mixer_ && !mixer_->isSilent();
}

}  // namespace engine

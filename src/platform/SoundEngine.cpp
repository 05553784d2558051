/*
 * Plays one piece of background music at a time along with effects, and pauses music and looping
 * effects when the app turns inactive or a video ad shows. requestedBackground_ is the piece asked
 * for, currentBackground_ the one last handed to the music player; resumeBackground compares them
 * to choose between going on and starting anew. A fade is a scheduled step that lowers the old
 * piece to silence, starts the new one and brings it to fadeVolume_. Looping effects are
 * remembered by id, so that they can be paused and resumed.
 */
#include "platform/SoundEngine.h"

#include <algorithm>
#include <utility>

#include "engine/audio/EffectPlayer.h"
#include "engine/audio/MusicPlayer.h"
#include "engine/base/Create.h"
#include "engine/java/JavaBridge.h"
#include "engine/scene/Application.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scheduler.h"
#include "platform/AppData.h"
#include "platform/SoundManager.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr const char* kFadeSchedule = "fade";

MusicPlayer& music() { return MusicPlayer::shared(); }
EffectPlayer& effects() { return EffectPlayer::shared(); }
const AppSettings& settings() { return *AppData::shared()->getAppSettings(); }

bool isAppActive() {
    const Application* const app = Application::current();
    // Without an application object the app counts as active.
    return !app || app->isActive();
}

}  // namespace

Ptr<SoundEngine> SoundEngine::instance_;

SoundEngine* SoundEngine::sharedInstance() {
    if (!instance_) instance_ = make<SoundEngine>();
    return instance_;
}

// Perhaps during a call.
SoundEngine::SoundEngine() : isActive_(isAppActive()) {
    isActive_ ? AudioEngineExt::resumeActvie() : AudioEngineExt::resignActive();
}

void SoundEngine::end() {
    // The scheduled step holds a bare pointer to the engine, so it has to be taken off before the
    // instance is let go.
    if (instance_) instance_->stopFadingSound();
    instance_ = nullptr;
    effects().end();
    music().end();
}

bool SoundEngine::isHeldBack() const {
    return !isActive_ || isDisplayingVideoAds_ || SoundEngine_Android::isOtherAudioPlaying();
}

// --- Music

void SoundEngine::playBackground(SoundBackground background, bool loop, float volume) {
    if (background == kBackgroundNone) return stopBackground();
    if (!settings().getIsBackgroundSoundOn()) return;
    // Noted before the checks below, so that a piece asked for during an ad or in the background
    // is started by resumeBackground later.
    requestedBackground_ = background;
    if (!isActive_ || isDisplayingVideoAds_) return;
    // Sound from another app only keeps music from starting out of silence. If our own is playing
    // already, the change goes ahead.
    if (SoundEngine_Android::isOtherAudioPlaying() && !music().isPlaying()) return;
    if (background == currentBackground_ && isBackgroundStarted_) return;
    if (SoundManager::fileWithSoundBackground(background).empty()) return;
    // A fade left running would go on changing the volume and could bring back its own piece.
    stopFadingSound();
    music().setVolume(volume);
    startBackground(background, loop);
}

// Leaves the volume alone: playBackground sets it beforehand, and a fade relies on the new piece
// starting at the silence it has reached.
void SoundEngine::startBackground(SoundBackground background, bool loop) {
    currentBackground_ = background;
    isBackgroundStarted_ = true;
    music().play(SoundManager::fileWithSoundBackground(background), loop);
}

// Forgets the request too, unlike pauseBackground, which keeps everything for resumeBackground.
void SoundEngine::stopBackground() {
    stopFadingSound();
    requestedBackground_ = currentBackground_ = kBackgroundNone;
    isBackgroundStarted_ = false;
    music().stop();
}

void SoundEngine::pauseBackground() {
    if (isBackgroundStarted_) music().pause();
}

void SoundEngine::resumeBackground() {
    if (!settings().getIsBackgroundSoundOn()) {
        // The setting may have been switched off since the music started, so this is also where it
        // takes effect.
        if (isBackgroundStarted_) stopBackground();
        return;
    }
    if (isHeldBack()) return pauseBackground();
    if (isBackgroundStarted_ && requestedBackground_ == currentBackground_) {
        music().resume();
        // If the player does not play after resume, the piece is started from its beginning below.
        if (music().isPlaying()) return;
    }
    if (SoundManager::fileWithSoundBackground(requestedBackground_).empty()) return;
    stopFadingSound();
    startBackground(requestedBackground_, true);
}

bool SoundEngine::isPlayingBackground() const { return music().isPlaying(); }
void SoundEngine::setBackgroundVolume(float volume) { music().setVolume(volume); }
float SoundEngine::getBackgroundVolume() const { return music().getVolume(); }

void SoundEngine::preloadBackground(SoundBackground background) {
    music().preload(SoundManager::fileWithSoundBackground(background));
}

// --- Fading

void SoundEngine::fadeToBackground(SoundBackground background, float volume) {
    // Piece and volume are already as wanted, so a fade still under way has nothing left to do.
    if (background == currentBackground_ && TDNumber::isFloatEqual(music().getVolume(), volume))
        return stopFadingSound();
    requestedBackground_ = background;
    // Fading to kBackgroundNone is let through in any case, because it only brings silence.
    if (background != kBackgroundNone &&
        (!settings().getIsBackgroundSoundOn() || SoundEngine_Android::isOtherAudioPlaying()))
        return;
    fadeBackground_ = background;
    fadeVolume_ = volume;
    // If a fade is already running, it simply turns to the new target, since each step reads
    // fadeBackground_ and fadeVolume_ afresh.
    startFadingSound();
}

void SoundEngine::startFadingSound() {
    // The flag keeps the step from being scheduled twice.
    if (std::exchange(isFading_, true)) return;
    Director::shared().scheduler().schedule(this, kFadeSchedule, {}, [this](float dt) { doFadingSound(dt); });
}

void SoundEngine::stopFadingSound() {
    if (std::exchange(isFading_, false)) Director::shared().scheduler().unschedule(this, kFadeSchedule);
}

void SoundEngine::doFadingSound(float dt) {
    // The fade stays scheduled and goes on from the same volume once nothing holds the sound back.
    if (isHeldBack()) return;
    const bool isOldMusic = fadeBackground_ != currentBackground_;
    const float volume = music().getVolume(), wanted = isOldMusic ? 0 : fadeVolume_;
    // The volume moves by at most dt in a step and does not overshoot. From 0.25 towards 0 with a
    // dt of 0.1 it goes to 0.15, 0.05 and 0.
    music().setVolume(volume + std::clamp(wanted - volume, -dt, dt));
    if (isOldMusic) {
        // Once the new piece has started, it equals currentBackground_, and the following steps
        // raise the volume instead.
        if (music().getVolume() <= 0) playFadingSound(fadeBackground_);
        return;
    }
    if (TDNumber::isFloatEqual(music().getVolume(), fadeVolume_)) stopFadingSound();
}

void SoundEngine::playFadingSound(SoundBackground background) {
    // Checked again here because setting and other audio may have changed while the old piece
    // faded. If the new one can't play, stopBackground also ends the fade.
    const bool canPlay = settings().getIsBackgroundSoundOn() && !SoundEngine_Android::isOtherAudioPlaying() &&
                         !SoundManager::fileWithSoundBackground(background).empty();
    if (canPlay) startBackground(background, true);
    else stopBackground();
}

// --- Effects

int SoundEngine::playEffect(SoundEffect effect, bool loop, float volume) {
    return playEffectFile(SoundManager::fileWithSoundEffect(effect), loop, volume);
}

int SoundEngine::playEffectFile(const std::string& file, bool loop, float volume) {
    // INVALID_AUDIO_ID may be passed to stopEffect, which ignores it.
    if (!settings().getIsEffectSoundOn() || file.empty()) return INVALID_AUDIO_ID;
    const int id = effects().play(file, loop, volume);
    // Only loops are remembered. Other effects are left out of pauseLoopEffects and resumeEffects.
    if (loop && id != INVALID_AUDIO_ID) loopEffects_.push_back(id);
    return id;
}

void SoundEngine::stopEffect(int id) {
    if (id == INVALID_AUDIO_ID) return;
    effects().stop(id);
    std::erase(loopEffects_, id);
}

void SoundEngine::pauseLoopEffects() {
    for (const int id : loopEffects_) effects().pause(id);
}

void SoundEngine::resumeEffects() {
    if (!settings().getIsEffectSoundOn()) return;
    // Paused rather than merely left alone, as a loop may have been started in the meantime.
    if (isHeldBack()) return pauseLoopEffects();
    for (const int id : loopEffects_) effects().resume(id);
}

void SoundEngine::preloadEffect(SoundEffect effect) {
    preloadEffectFile(SoundManager::fileWithSoundEffect(effect));
}
void SoundEngine::preloadEffectFile(const std::string& file) {
    if (!file.empty()) effects().preload(file);
}
void SoundEngine::unloadEffect(SoundEffect effect) {
    const std::string file = SoundManager::fileWithSoundEffect(effect);
    if (!file.empty()) effects().unload(file);
}

// --- Background and foreground

void SoundEngine::appResignActive() {
    // No engine is made just to be silenced. One made later reads the app's state in its
    // constructor.
    if (instance_) instance_->resignActive();
}
void SoundEngine::appResumeActvie() {
    if (instance_) instance_->resumeActvie();
}

void SoundEngine::resignActive() {
    // Music and loops are paused only on the change to inactive, but the effect player is told
    // each time.
    if (std::exchange(isActive_, false)) {
        pauseBackground();
        pauseLoopEffects();
    }
    AudioEngineExt::resignActive();
}

void SoundEngine::resumeActvie() {
    // The app's state is asked first, so that isActive_ stays false while the app is still
    // inactive. An engine that is active already has nothing to resume.
    if (!isAppActive() || std::exchange(isActive_, true)) return;
    // The effect player has to be back in the foreground before its loops are resumed.
    AudioEngineExt::resumeActvie();
    resumeBackground();
    resumeEffects();
}

void SoundEngine::adDidShow(TDEvent*) {
    isDisplayingVideoAds_ = true;
    pauseBackground();
    pauseLoopEffects();
}

void SoundEngine::adDidDismiss(TDEvent*) {
    // Cleared first, because both calls below ask isHeldBack. If the app is inactive by now, they
    // keep the sound paused.
    isDisplayingVideoAds_ = false;
    resumeBackground();
    resumeEffects();
}

// These reach the effect player alone; the music is paused and resumed by SoundEngine itself.
void AudioEngineExt::resignActive() { effects().enterBackground(); }
void AudioEngineExt::resumeActvie() { effects().enterForeground(); }
bool AudioEngineExt::isActive() { return effects().isActive(); }

extern "C" {

// Java's report goes to the application object rather than straight to the engine, and is dropped
// when there is none.
JNIEXPORT void JNICALL Java_Sound_SoundEngine_jniResignActive(JNIEnv*, jclass) {
    if (Application* const app = Application::current()) app->loseSound();
}
JNIEXPORT void JNICALL Java_Sound_SoundEngine_jniResumeActvie(JNIEnv*, jclass) {
    if (Application* const app = Application::current()) app->gainSound();
}
}

#pragma once

#include <string>
#include <vector>

#include "config/SoundEffects.h"
#include "engine/base/Ptr.h"
#include "framework/event/TDEventCenter.h"

enum SoundBackground : int {
    kBackgroundNone = 0,
    kBackgroundMap = 1,
    kBackgroundGame = 2,
};

// Plays the game's music and effects as the player's switches say, and rests while the app does.
class SoundEngine : public engine::Ref {
public:
    static constexpr int INVALID_AUDIO_ID = -1;

    static SoundEngine* sharedInstance();
    SoundEngine();
    static void end();  // at the end of the process

    // --- Music
    void playBackground(SoundBackground background, bool loop, float volume);
    void stopBackground();
    void pauseBackground();
    void resumeBackground();
    bool isPlayingBackground() const;
    SoundBackground getCurrentBackground() const { return currentBackground_; }
    void setBackgroundVolume(float volume);
    float getBackgroundVolume() const;
    void preloadBackground(SoundBackground background);
    void unloadBackground(SoundBackground background) {}  // it stays for the next change of the scene

    // Fades to other music, or to another volume, by one full volume a second.
    void fadeToBackground(SoundBackground background, float volume);

    // --- Effects. Answer an id for each, INVALID_AUDIO_ID when nothing plays.
    int playEffect(SoundEffect effect, bool loop, float volume);
    int playEffectFile(const std::string& file, bool loop, float volume);
    void stopEffect(int id);
    void pauseEffects() { pauseLoopEffects(); }
    void pauseLoopEffects();
    void resumeEffects();
    void preloadEffect(SoundEffect effect);
    void preloadEffectFile(const std::string& file);
    void unloadEffect(SoundEffect effect);

    // --- The app leaves, or comes back in part; nothing happens before the first sound
    static void appResignActive();
    static void appResumeActvie();
    void resignActive();
    void resumeActvie();

    // --- A video brings its own sound
    void adDidShow(tandrel2d::TDEvent*);
    void adDidDismiss(tandrel2d::TDEvent*);
    bool isDisplayingVideoAds() const { return isDisplayingVideoAds_; }

private:
    bool isHeldBack() const;
    void startBackground(SoundBackground background, bool loop);
    void startFadingSound();
    void stopFadingSound();
    void doFadingSound(float dt);
    void playFadingSound(SoundBackground background);

    static engine::Ptr<SoundEngine> instance_;

    bool isActive_;
    bool isDisplayingVideoAds_ = false;
    SoundBackground requestedBackground_ = kBackgroundNone;  // what should play
    SoundBackground currentBackground_ = kBackgroundNone;    // what was started last
    bool isBackgroundStarted_ = false;
    bool isFading_ = false;
    SoundBackground fadeBackground_ = kBackgroundNone;
    float fadeVolume_ = 0;
    std::vector<int> loopEffects_;
};

class SoundEngine_Android {
public:
    static bool isOtherAudioPlaying() { return false; }
};

// Tells the engine's effect player that the app leaves or comes back.
class AudioEngineExt {
public:
    static void resignActive();
    static void resumeActvie();
    static bool isActive();
};

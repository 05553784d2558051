#pragma once

#include <map>

#include "platform/SoundEngine.h"

// The game's sounds by number, and the taps of the vibration motor.
class SoundManager {
public:
    static constexpr const char* SOUNDS_FOLDER = "Sounds_Android/";
    static constexpr const char* SOUNDS_SUFFIX = ".ogg";

    static void playMapBackground(bool);
    static void playGameBackground(bool);
    static void preloadBackgrounds();

    // An effect that comes again too soon is left out. One cookware is heard at a time. Answers the sound's
    // id.
    static int playEffect(SoundEffect effect, bool loop);
    static int playEffect(SoundEffect effect, bool loop, float repeatInterval);
    static void playMergeSoundEffect(int level);
    static void preloadEffect(SoundEffect effect);
    static void preloadSoundEffects();

    static void playMatchVibration(bool force);

    static std::string fileWithSoundEffect(SoundEffect effect);  // empty without a file
    static std::string fileWithSoundBackground(SoundBackground background);
    static SoundEffect soundEffectWithFileName(const std::string& fileName);  // of a restaurant's build sound

private:
    static std::map<SoundEffect, double> m_soundEffectTime;
    static double m_vibrationEffectTime;
    static int m_cookwareSoundEffectID;
};

#include "platform/SoundManager.h"

#include "common/Times.h"
#include "framework/system/TDHapticFeedback.h"
#include "platform/AppData.h"

using namespace tandrel2d;

namespace {

constexpr float kRepeatInterval = 0.2f;
constexpr float kQuickRepeatInterval = 0.05f;
constexpr double kVibrationInterval = 0.08;
constexpr int kMergeSounds = kSoundMergeLast - kSoundMergeFirst + 1;

// These are meant to come in quick rows.
bool isQuick(SoundEffect effect) {
    return effect == kSoundCoins || effect == kSoundProduceItem || effect == kSoundSmashPinata ||
           effect == kSoundCount;
}

bool isCookware(SoundEffect effect) { return effect >= kSoundCut && effect <= kSoundPot; }

// A moment ahead comes from a clock that was set back.
bool isWithin(double interval, double last, double now) { return last <= now && now - last < interval; }

void vibrate(TDHapticStyle style) {
    if (AppData::shared()->getAppSettings()->getIsVibrationOn()) TDHapticFeedback::hapticOccurred(style);
}

}  // namespace

std::map<SoundEffect, double> SoundManager::m_soundEffectTime;
double SoundManager::m_vibrationEffectTime = 0;
int SoundManager::m_cookwareSoundEffectID = SoundEngine::INVALID_AUDIO_ID;

void SoundManager::playMapBackground(bool) {
    SoundEngine::sharedInstance()->playBackground(kBackgroundMap, true, 1);
}
void SoundManager::playGameBackground(bool) {
    SoundEngine::sharedInstance()->playBackground(kBackgroundGame, true, 1);
}
void SoundManager::preloadBackgrounds() {
    for (const SoundBackground background : {kBackgroundGame, kBackgroundMap})
        SoundEngine::sharedInstance()->preloadBackground(background);
}

int SoundManager::playEffect(SoundEffect effect, bool loop) {
    return playEffect(effect, loop, isQuick(effect) ? kQuickRepeatInterval : kRepeatInterval);
}

int SoundManager::playEffect(SoundEffect effect, bool loop, float repeatInterval) {
    const double now = deviceTime();
    if (isCookware(effect)) {
        SoundEngine::sharedInstance()->stopEffect(m_cookwareSoundEffectID);
        m_cookwareSoundEffectID = SoundEngine::INVALID_AUDIO_ID;
    } else if (const auto last = m_soundEffectTime.find(effect);
               last != m_soundEffectTime.end() && isWithin(repeatInterval, last->second, now)) {
        return SoundEngine::INVALID_AUDIO_ID;
    }
    m_soundEffectTime[effect] = now;
    if (effect == kSoundButtonClick) vibrate(kHapticClick);

    const int id = SoundEngine::sharedInstance()->playEffect(effect, loop, 1);
    if (isCookware(effect)) m_cookwareSoundEffectID = id;
    return id;
}

void SoundManager::playMergeSoundEffect(int level) {
    if (level == 0) return;
    const int sound = level >= 1 && level < kMergeSounds ? level : kMergeSounds;
    playEffect(static_cast<SoundEffect>(kSoundMergeFirst + sound - 1), false, kRepeatInterval);
}

void SoundManager::preloadEffect(SoundEffect effect) { SoundEngine::sharedInstance()->preloadEffect(effect); }

void SoundManager::preloadSoundEffects() {
    constexpr int kEffects[] = {1,  2,  3,  5,  6,  7,  8,  9,  11, 12, 13, 14, 15, 16,
                                21, 22, 23, 24, 25, 26, 30, 31, 32, 33, 34, 37, 35, 36,
                                50, 51, 52, 53, 54, 71, 72, 80, 81, 83, 90, 91};
    for (const int effect : kEffects) preloadEffect(static_cast<SoundEffect>(effect));
}

void SoundManager::playMatchVibration(bool force) {
    const double now = deviceTime();
    if (!AppData::shared()->getAppSettings()->getIsVibrationOn()) return;
    if (!force && isWithin(kVibrationInterval, m_vibrationEffectTime, now)) return;
    m_vibrationEffectTime = now;
    TDHapticFeedback::hapticOccurred(kHapticMerge);
}

std::string SoundManager::fileWithSoundEffect(SoundEffect effect) {
    const std::string name = soundEffectFileName(effect);
    return name.empty() ? name : SOUNDS_FOLDER + name + SOUNDS_SUFFIX;
}

std::string SoundManager::fileWithSoundBackground(SoundBackground background) {
    if (background == kBackgroundMap) return "Music/music_map.mp3";
    if (background == kBackgroundGame) return "Music/music_game.mp3";
    return {};
}

SoundEffect SoundManager::soundEffectWithFileName(const std::string& fileName) {
    return restaurantSoundEffect(fileName);
}

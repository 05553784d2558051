#include "platform/AppSettings.h"

#include "common/Records.h"

using namespace tandrel2d;

namespace {

constexpr const char* kCoderKey_BackgroundSound = "1";
constexpr const char* kCoderKey_EffectSound = "2";
constexpr const char* kCoderKey_Notificaion = "3";
constexpr const char* kCoderKey_Hint = "4";
constexpr const char* kCoderKey_Vibration = "5";
constexpr const char* kCoderKey_Language = "6";

}  // namespace

void AppSettings::setIsBackgroundSoundOn(bool on) { changeValue(*this, isBackgroundSoundOn_, on); }
void AppSettings::setIsEffectSoundOn(bool on) { changeValue(*this, isEffectSoundOn_, on); }
void AppSettings::setIsNotificaionOn(bool on) { changeValue(*this, isNotificationOn_, on); }
void AppSettings::setIsHintOn(bool on) { changeValue(*this, isHintOn_, on); }
void AppSettings::setIsVibrationOn(bool on) { changeValue(*this, isVibrationOn_, on); }
void AppSettings::setLanguageSetting(TDLanguageType language) { changeValue(*this, language_, language); }

void AppSettings::encodeWithCoder(TDCoder* coder) {
    coder->encodeBoolForKey(isBackgroundSoundOn_, kCoderKey_BackgroundSound);
    coder->encodeBoolForKey(isEffectSoundOn_, kCoderKey_EffectSound);
    coder->encodeBoolForKey(isNotificationOn_, kCoderKey_Notificaion);
    coder->encodeBoolForKey(isHintOn_, kCoderKey_Hint);
    coder->encodeBoolForKey(isVibrationOn_, kCoderKey_Vibration);
    coder->encodeIntForKey(language_, kCoderKey_Language);
}

void AppSettings::initWithCoder(TDCoder* coder) {
    isBackgroundSoundOn_ = coder->decodeBoolForKey(kCoderKey_BackgroundSound, true);
    isEffectSoundOn_ = coder->decodeBoolForKey(kCoderKey_EffectSound, true);
    isNotificationOn_ = coder->decodeBoolForKey(kCoderKey_Notificaion, true);
    isHintOn_ = coder->decodeBoolForKey(kCoderKey_Hint, true);
    isVibrationOn_ = coder->decodeBoolForKey(kCoderKey_Vibration, true);
    language_ = static_cast<TDLanguageType>(
        decodeWithin(coder, kCoderKey_Language, kLanguageNone, kLanguageCount - 1, kLanguageNone));
}

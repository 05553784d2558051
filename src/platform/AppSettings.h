#pragma once

#include "framework/coding/TDCoding.h"
#include "framework/localization/TDLanguageManager.h"

// The player's switches, and the language that was chosen (none at first: the device's).
class AppSettings : public tandrel2d::TDCoding {
public:
    using TDCoding::TDCoding;

    bool getIsBackgroundSoundOn() const { return isBackgroundSoundOn_; }
    void setIsBackgroundSoundOn(bool on);
    bool getIsEffectSoundOn() const { return isEffectSoundOn_; }
    void setIsEffectSoundOn(bool on);
    bool getIsNotificaionOn() const { return isNotificationOn_; }
    void setIsNotificaionOn(bool on);
    bool getIsHintOn() const { return isHintOn_; }
    void setIsHintOn(bool on);
    bool getIsVibrationOn() const { return isVibrationOn_; }
    void setIsVibrationOn(bool on);
    tandrel2d::TDLanguageType getLanguageSetting() const { return language_; }
    void setLanguageSetting(tandrel2d::TDLanguageType language);

    void encodeWithCoder(tandrel2d::TDCoder* coder) override;
    void initWithCoder(tandrel2d::TDCoder* coder) override;

private:
    bool isBackgroundSoundOn_ = true, isEffectSoundOn_ = true, isNotificationOn_ = true;
    bool isHintOn_ = true, isVibrationOn_ = true;
    tandrel2d::TDLanguageType language_ = tandrel2d::kLanguageNone;
};

/*
 * Switches the game language while an object of this class lives and returns to the earlier one
 * when it goes, clearing the cached localized strings at both switches.
 */
#pragma once

#include "framework/localization/TDLanguageManager.h"
#include "framework/localization/TDLocalizedString.h"

// Another language for one test or a part of it.
class InLanguage {
public:
    explicit InLanguage(tandrel2d::TDLanguageType language)
        : before_(tandrel2d::TDLanguageManager::currentGameLanguage()) {
        set(language);
    }
    ~InLanguage() { set(before_); }
    InLanguage(const InLanguage&) = delete;

private:
    static void set(tandrel2d::TDLanguageType language) {
        tandrel2d::TDLanguageManager::sharedInstance()->setCurrentGameLanguage(language);
        tandrel2d::TDLocalizedString::clearCache();
    }

    tandrel2d::TDLanguageType before_;
};

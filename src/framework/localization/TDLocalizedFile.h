#pragma once

#include <mutex>
#include <string>

#include "engine/base/Map.h"
#include "framework/localization/TDLanguageManager.h"
#include "framework/value/TDString.h"

namespace tandrel2d {

// Names the variants of files and sprite frames for a language: "Hud.png" is "Hud-Ja.png" in Japanese.
// Any thread may ask.
class TDLocalizedFile : public engine::Ref {
public:
    static TDLocalizedFile* sharedInstance();

    TDString* getSuffix(TDLanguageType language);
    void setSuffixForLanguage(const std::string& suffix, TDLanguageType language);

    // The current language's variant. With `checkExist` the first that exists of: the current language, the
    // other Chinese, English; else the name itself.
    std::string getLocalizedFile(const std::string& name, bool checkExist);

private:
    std::mutex mutex_;
    engine::Map<int, TDString*> suffixes_;
};

}  // namespace tandrel2d

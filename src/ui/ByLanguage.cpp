#include "ui/ByLanguage.h"

using namespace tandrel2d;

ByLanguage::operator float() const {
    const TDLanguageType language = TDLanguageManager::currentGameLanguage();
    for (int i = 0; i < count_; ++i)
        if (others_[i].first == language) return others_[i].second;
    return usual_;
}

#include "common/Texts.h"

#include "framework/localization/TDLocalizedString.h"

std::string text(const std::string& key, const char* table) {
    return tandrel2d::TDLocalizedString::getLocalizedString(key, table)->getString();
}

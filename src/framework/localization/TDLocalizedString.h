#pragma once

#include <mutex>
#include <string>

#include "engine/base/Ref.h"
#include "framework/value/TDDictionary.h"
#include "framework/value/TDString.h"

namespace tandrel2d {

inline constexpr const char* kTDLocalizedDefaultPlist = "Text/TDLocalizedText/TDLocalizedText.plist";

// The game's texts by key, from property lists in the current language. A table is read at its first use and
// kept until the language changes. A missing text is empty, never null.
class TDLocalizedString : public engine::Ref {
public:
    static TDLocalizedString* sharedInstance();

    // An empty table name means the default table. The text lives until the cache is cleared; who keeps it
    // retains it.
    static TDString* getLocalizedString(const std::string& key,
                                        const std::string& table = kTDLocalizedDefaultPlist);
    // From any thread.
    std::string getLocalizedStringThreadSafe(const std::string& key, const std::string& table);

    static void clearCache();
    void clearCacheData();

private:
    // Both with the lock held.
    TDString* find(const std::string& key, const std::string& table);
    TDDictionary* loadLocalizedStringFile(const std::string& table);

    std::mutex mutex_;
    engine::Ptr<TDDictionary> cache_;  // table name to table
};

}  // namespace tandrel2d

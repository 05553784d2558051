/*
 * Looks up texts by table and key and keeps the tables that it has read. The public getters take
 * the lock and call find(), which loads a missing table through loadLocalizedStringFile(); that
 * one asks TDLocalizedFile for the variant in the current language. The cache knows a table by its
 * plain name, so it must be cleared when the language changes, or the old texts stay.
 */
#include "framework/localization/TDLocalizedString.h"

#include "engine/base/Create.h"
#include "engine/files/Files.h"
#include "engine/files/PropertyList.h"
#include "engine/java/JavaBridge.h"
#include "framework/localization/TDLocalizedFile.h"

namespace tandrel2d {

TDLocalizedString* TDLocalizedString::sharedInstance() {
    static TDLocalizedString* store = new TDLocalizedString;
    return store;
}

TDString* TDLocalizedString::getLocalizedString(const std::string& key, const std::string& table) {
    TDLocalizedString* store = sharedInstance();
    const std::lock_guard lock(store->mutex_);
    TDString* text = store->find(key, table);
    return text ? text : TDString::create("");
}

std::string TDLocalizedString::getLocalizedStringThreadSafe(const std::string& key,
                                                            const std::string& table) {
    const std::lock_guard lock(mutex_);
    const TDString* text = find(key, table);
    // The copy is made before the lock is released, so clearing the cache on another thread cannot
    // disturb it.
    return text ? text->getString() : std::string();
}

void TDLocalizedString::clearCache() { sharedInstance()->clearCacheData(); }

void TDLocalizedString::clearCacheData() {
    const std::lock_guard lock(mutex_);
    cache_ = nullptr;
}

TDString* TDLocalizedString::find(const std::string& key, const std::string& table) {
    if (key.empty()) return nullptr;
    // Calls itself once at most, as the default name is not empty. It takes no lock, since the
    // caller holds the mutex, which can't be locked twice.
    if (table.empty()) return find(key, kTDLocalizedDefaultPlist);
    auto* texts = cache_ ? valueCast<TDDictionary>(cache_->objectForKey(table)) : nullptr;
    if (!texts) texts = loadLocalizedStringFile(table);
    return texts ? valueCast<TDString>(texts->objectForKey(key)) : nullptr;
}

TDDictionary* TDLocalizedString::loadLocalizedStringFile(const std::string& table) {
    // A table that is not there is looked for again each time: it may come with another search folder.
    const std::string file = TDLocalizedFile::sharedInstance()->getLocalizedFile(table, true);
    // getLocalizedFile() falls back to the plain name even when that doesn't exist either, hence
    // this check.
    if (!engine::Files::shared().exists(file)) return nullptr;

    // Without the release pool: other threads load tables too.
    const auto texts = engine::make<TDDictionary>();
    for (const auto& [key, value] : engine::readPropertyMap(file)) {
        const std::string text = value.asText();
        if (!key.empty() && !text.empty()) texts->set(engine::make<TDString>(text), key);
    }
    if (!cache_) cache_ = engine::make<TDDictionary>();
    // A table without usable texts is kept too, so it is not read again. It has to be in the cache
    // before the plain pointer is returned, because the local reference ends here.
    cache_->set(texts, table);
    return texts;
}

}  // namespace tandrel2d

// Java finds this function by its name, which spells out the package, class and method there.
extern "C" JNIEXPORT jstring JNICALL Java_Tandrel2D_Localization_TDLocalizedString_jniGetLocalizedString(
    JNIEnv* env, jclass, jstring key, jstring table) {
    using namespace engine::java;
    return toJava(env, tandrel2d::TDLocalizedString::sharedInstance()->getLocalizedStringThreadSafe(
                           toText(env, key), toText(env, table)));
}

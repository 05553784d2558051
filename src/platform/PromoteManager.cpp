/*
 * Builds the list of recommended apps from a JSON file, once, when the shared manager is first
 * asked for. Each entry that is a dictionary becomes a PromoteItem, except the one that bears this
 * app's own id. If the file yields no array, the list stays empty.
 */
#include "platform/PromoteManager.h"

#include "common/BuildSettings.h"
#include "engine/base/Create.h"
#include "framework/json/TDJson.h"
#include "framework/value/TDArray.h"

using namespace tandrel2d;

namespace {

constexpr const char* kListFile = "Promotion-GooglePlay.json";

// A missing value becomes empty text, so an item can lack fields and is still listed.
std::string text(const TDDictionary* values, const char* key) {
    const TDString* text = TDDictionary::tryToGetStringValue(values, key);
    return text ? text->getString() : "";
}

// The name of a picture in its folder, and nothing outside it.
std::string plainName(const std::string& name) { return name.find('/') == std::string::npos ? name : ""; }

}  // namespace

// A picture called "a.png" is kept, while "../a.png" holds a slash and leaves image_ empty.
PromoteItem::PromoteItem(const TDDictionary* values)
    : appID_(text(values, "AppID")),
      urlScheme_(text(values, "UrlScheme")),
      marketID_(text(values, "MarketID")),
      image_(plainName(text(values, "image"))) {}

PromoteManager* PromoteManager::sharedInstance() {
    static const engine::Ptr<PromoteManager> instance = engine::make<PromoteManager>();
    return instance;
}

PromoteManager::PromoteManager() {
    const TDJsonObject* file = TDJson::parseFile(kListFile);
    const engine::Ptr<TDArray> entries = file ? file->newArrayValue() : nullptr;
    if (!entries) return;
    for (engine::Ref* entry : *entries) {
        const auto* values = valueCast<TDDictionary>(entry);
        if (!values) continue;
        const engine::Ptr<PromoteItem> item = engine::make<PromoteItem>(values);
        if (item->getAppID() != kAppID) items_.append(item);
    }
}

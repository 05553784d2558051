#pragma once

#include <string>

#include "engine/base/Vector.h"
#include "framework/value/TDDictionary.h"

// Another app of ours, as the list in the pack names it.
class PromoteItem : public engine::Ref {
public:
    explicit PromoteItem(const tandrel2d::TDDictionary* values);

    const std::string& getAppID() const { return appID_; }
    const std::string& getUrlScheme() const { return urlScheme_; }
    const std::string& getMarketID() const { return marketID_; }
    const std::string& getImage() const { return image_; }

private:
    std::string appID_, urlScheme_, marketID_, image_;
};

// The other apps that this one recommends.
class PromoteManager : public engine::Ref {
public:
    static PromoteManager* sharedInstance();

    PromoteManager();  // reads the list
    const engine::Vector<PromoteItem*>& getItems() const { return items_; }

private:
    engine::Vector<PromoteItem*> items_;
};

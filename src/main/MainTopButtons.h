#pragma once

#include "main/ProfileNode.h"
#include "ui/AnimateLabel.h"
#include "ui/MenuItemSpriteExt.h"

// The other buttons of the top bars.

// Leads to the store, with a badge when it has something new.
class MainShopMenuItem : public MenuItemSpriteExt {
public:
    static MainShopMenuItem* create() { return engine::create<MainShopMenuItem>(); }
    bool init() override;

    void updateReminder();
    void didReminder();  // the player opens the store

    engine::Vec2 getReminderPosition() override;
    float getReminderScale() override { return 0.8f; }
};

// Shows the level of the orders on a chef's hat.
class MainChefHatMenuItem : public MenuItemSpriteExt {
public:
    static MainChefHatMenuItem* create() { return engine::create<MainChefHatMenuItem>(); }
    bool init() override;

    void updateOrderLevel(bool animated);
    void runCollectAction();  // a hat has arrived: the new level shines

private:
    engine::Ptr<AnimateLabel> level_;
};

// The player's picture, with a dot when there are new ones to choose from.
class MainProfileMenuItem : public MenuItemSpriteExt {
public:
    static MainProfileMenuItem* create(bool withCookLevel) {
        return engine::create<MainProfileMenuItem>(withCookLevel);
    }
    bool init(bool withCookLevel);

    void updateCookLevel(bool animated);
    void checkNewProfile();

    void onEnter() override;
    void onExit() override;
    engine::Vec2 getReminderPosition() override;
    float getReminderScale() override { return 0.8f; }

private:
    engine::Ptr<MainChefHatMenuItem> chefHat_;  // null without the level
};

class MainSettingsMenuItem : public MenuItemSpriteExt {
public:
    static MainSettingsMenuItem* create() { return engine::create<MainSettingsMenuItem>(); }
    bool init() override;

    engine::Vec2 getReminderPosition() override;
    float getReminderScale() override { return 0.8f; }
};

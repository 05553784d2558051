#pragma once

#include "data/merge/PinataPartyData.h"
#include "engine/menu/Menu.h"
#include "framework/sprite/TDLabelSpriteFrame.h"
#include "framework/sprite/TDSpriteFrameManager.h"
#include "main/MainMenuItem.h"
#include "merge/orders/MergeLiveOpsPanel.h"
#include "ui/AnimateLabel.h"
#include "ui/SpriteExt.h"

// The small views of the pinata party. Those of its window show frames of the window's sheet.

class PinataRes {
public:
    static int getResID(int index);  // the picture of the party's pinata with this number
    static std::string getSkinName(int index);
};

// How many bats the player has, and how many he swings at once.
class PinataPartyBatPanel : public engine::Node {
public:
    static PinataPartyBatPanel* create() { return engine::create<PinataPartyBatPanel>(); }
    PinataPartyBatPanel();
    bool init() override;

    std::function<void()> switchBoostCallback;

    void updatePanel();

private:
    struct Switch {
        engine::Ptr<MenuItemSpriteExt> button;
        engine::Ptr<tandrel2d::TDLabelSpriteFrame> boost;
    };
    Switch addSwitch(MenuItemSpriteExt* button, const std::string& digits);
    void onSwitchBoost();

    const engine::Ptr<PinataPartyData> party_;
    engine::Ptr<engine::Menu> menu_;
    Switch switch_, shortSwitch_;  // one of them is shown: the other one while the bats don't suffice
    engine::Ptr<tandrel2d::TDLabelSpriteFrame> count_;
};

// One pinata of the party's row: to come, the present one, or broken.
class PinataStateMenuItem : public engine::MenuItem {
public:
    static PinataStateMenuItem* create(int index, const Callback& callback) {
        return engine::create<PinataStateMenuItem>(index, callback);
    }
    PinataStateMenuItem();
    bool init(int index, const Callback& callback);

    int getIndex() const { return index_; }
    void updateMenuItem();

private:
    using MenuItem::init;

    const engine::Ptr<PinataPartyData> party_;
    int index_ = 0;
    engine::Ptr<SpriteExt> background_, mark_;
};

// The party's button on the home screen, with the present pinata.
class PinataPartyMainItem : public MainMenuItem {
public:
    static PinataPartyMainItem* create() { return engine::create<PinataPartyMainItem>(); }
    PinataPartyMainItem();
    bool init() override;

    void updateMenuItem() override;

private:
    void updatePinata();

    const engine::Ptr<PinataPartyData> party_;
    engine::Ptr<SpriteExt> pinata_;
};

// The party's panel beside the customers: bats that they pay land here.
class PinataPartyPanel : public MergeLiveOpsPanel {
public:
    static PinataPartyPanel* create(const Callback& callback);
    PinataPartyPanel();

    void updatePanel(bool animated) override;
    engine::Vec2 getCollectPosition() const override;
    int getRemainSeconds() override { return party_->getRemainSeconds(); }

protected:
    void createTimer() override;

private:
    bool initPanel(const Callback& callback);
    void createPinata();
    void createBats();

    const engine::Ptr<PinataPartyData> party_;
    tandrel2d::TDSpriteFrameLoader sheet_;
    engine::Ptr<SpriteExt> pinata_, bat_;
    engine::Ptr<AnimateLabel> count_;
};

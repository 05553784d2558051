#pragma once

#include "data/player/EnergyData.h"
#include "ui/AnimateLabel.h"
#include "ui/MenuItemSpriteExt.h"

enum MainPanelType : int {
    kMainPanelEnergy = 1,
    kMainPanelCoins = 2,
    kMainPanelDiamonds = 3,
    kMainPanelCookingBoost = 4,
};

// A counter of the top bar: a button with the picture of a currency and how much of it the player has. While
// rewards fly towards it, it shows the old amount. Widths are points.
class MainBasePanel : public MenuItemSpriteExt {
public:
    explicit MainBasePanel(MainPanelType type) : type_(type) {}
    virtual bool init(float width);

    MainPanelType getPanelType() const { return type_; }
    virtual void updatePanel(bool animated);
    void runCollectAction();  // bounces: something has arrived

    engine::Vec2 getIconPosition() const;  // in the world
    float getIconScale() const { return icon_->getScale() * getOriginalScale(); }
    void showAddSprite();  // a plus on what can be bought
    void hiddenAddSprite() { add_->setVisible(false); }

    engine::Vec2 getReminderPosition() override;
    float getReminderScale() override { return 0.8f; }

    void onEnter() override;
    void onExit() override;

protected:
    engine::Ptr<AnimateLabel> count_;

private:
    const MainPanelType type_;
    engine::Ptr<SpriteExt> icon_, add_;
};

class MainCoinPanel : public MainBasePanel {
public:
    static MainCoinPanel* create(float width) { return engine::create<MainCoinPanel>(width); }
    MainCoinPanel() : MainBasePanel(kMainPanelCoins) {}
};

class MainDiamondPanel : public MainBasePanel {
public:
    static MainDiamondPanel* create(float width) { return engine::create<MainDiamondPanel>(width); }
    MainDiamondPanel() : MainBasePanel(kMainPanelDiamonds) {}
};

class MainCookingBoostPanel : public MainBasePanel {
public:
    static MainCookingBoostPanel* create(float width) { return engine::create<MainCookingBoostPanel>(width); }
    MainCookingBoostPanel() : MainBasePanel(kMainPanelCookingBoost) {}
};

// Shows below the amount when the next point of energy comes back.
class MainEnergyPanel : public MainBasePanel {
public:
    static MainEnergyPanel* create(float width) { return engine::create<MainEnergyPanel>(width); }
    MainEnergyPanel();

    void updatePanel(bool animated) override;

    void onEnter() override;

private:
    void showTime();
    void hiddenTime();
    void updateTime(float seconds);
    void updateEnergy(bool animated);

    const engine::Ptr<EnergyData> energy_;
    int shownEnergy_ = -1;
    engine::Ptr<SpriteExt> timeBackground_;  // null until there is something to wait for
    engine::Ptr<tandrel2d::TDLabelSpriteFrame> time_;
};

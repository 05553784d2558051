#pragma once

#include "engine/menu/Menu.h"
#include "main/MainBasePanel.h"
#include "main/MainTopButtons.h"

// The bar at the top of both main screens: counters of energy, coins and diamonds, and the way to the store.
// Cooking boosts take the place of the diamonds while they are of use, but not in the store nor while
// diamonds arrive. Each screen adds buttons of its own.
class MainTopCommonPanel : public engine::Node {
public:
    using Callback = MenuItemSpriteExt::Callback;

    static MainTopCommonPanel* create(float fitScale) { return engine::create<MainTopCommonPanel>(fitScale); }
    virtual bool init(float fitScale);

    virtual float getPanelHeight() const;  // in points
    void addMenuItem(engine::MenuItem* item);

    // --- Counters; null where the bar has none
    MainBasePanel* getMainPanel(MainPanelType type) const;
    void setPanelCallback(MainPanelType type, const Callback& callback);
    void updatePanel(MainPanelType type, bool animated);
    void updatePanels(bool animated);  // all of them
    void runCollectAction(MainPanelType type);
    engine::Vec2 getPanelPosition(MainPanelType type, bool world) const;
    engine::Vec2 getPanelIconPosition(MainPanelType type) const;  // in the world

    std::function<bool()> needsCookingBoosts;  // asked in every frame
    void update(float seconds) override;       // lets them and the diamonds change places

    // --- The store's button: there once the store is open to the player and the screen leads there
    MainShopMenuItem* getShopMenuItem() const { return shop_; }
    void setShopCallback(const Callback& callback);
    virtual bool updateShopMenuItem();  // answers whether it is seen
    static bool canShowShopMenuItem();

    // While the store is open the bar stands above it and takes no touches.
    virtual void setInStore(bool inStore);
    bool letsTouch(const engine::Node& control) const override {
        return !isInStore_ && Node::letsTouch(control);
    }

protected:
    float scale_ = 1;

private:
    MainBasePanel* addPanel(MainBasePanel* panel, float x);

    engine::Ptr<engine::Menu> menu_;
    engine::Vector<MainBasePanel*> panels_;
    engine::Ptr<MainShopMenuItem> shop_;
    Callback shopCallback_;
    bool isInStore_ = false;
    float boostsShown_ = 0;     // how much of the way cooking boosts have come
    float diamondsArrive_ = 0;  // for so many seconds yet
};

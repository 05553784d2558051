#pragma once

#include "framework/sprite/TDSpriteFrameManager.h"
#include "ui/LocalizedLabel.h"
#include "ui/MenuItemSpriteExt.h"
#include "ui/ProgressNode.h"

class RestaurantBuildData;

// The buttons of the home scene. Each keeps one thing about the game on display.

// On the map, where the next part will stand: how much of its price the player has.
class RestaurantBuildItem : public MenuItemSpriteExt {
public:
    static RestaurantBuildItem* create(RestaurantBuildData* buildData, const Callback& callback);

    void updateItem();
    void showAction();
    void hiddenAction(float seconds);
    RestaurantBuildData* getBuildData() const { return buildData_; }

private:
    bool initItem(RestaurantBuildData* buildData, const Callback& callback);
    int paidPercent() const;

    engine::Ptr<RestaurantBuildData> buildData_;
    engine::Ptr<engine::ProgressTimer> fill_;
    engine::Ptr<tandrel2d::TDLabelSpriteFrame> percent_;
};

struct HomeTitledItemLook {
    const char *normal, *selected;  // frames
    const char* titleKey;
    uint32_t titleOutline;
    engine::Vec2 titleAt;  // from the middle
};

// One of the two wide buttons; its title follows the language.
class HomeTitledItem : public MenuItemSpriteExt {
public:
    void onEnter() override;
    void onExit() override;

protected:
    explicit HomeTitledItem(const HomeTitledItemLook& look) : look_(look) {}
    bool initItem();

private:
    void createTitle();

    const HomeTitledItemLook& look_;
    engine::Ptr<LocalizedLabel> title_;
};

// To the next step: how far the present chest is.
class RestaurantTaskMenuItem : public HomeTitledItem {
public:
    static RestaurantTaskMenuItem* create();
    RestaurantTaskMenuItem();

    // Both answer how many seconds the bar moves.
    float updateStatus(bool animated);
    float updateProgressToFull(bool animated);
    void updateReminder();  // a dot: the next step can be paid
    engine::Vec2 getChestWorldPosition() const;
    engine::Vec2 getReminderPosition() override;

private:
    bool initTask();

    engine::Ptr<engine::Node> chest_;
    engine::Ptr<ProgressNode> progress_;
};

// To the merge scene. An arrow points at it while the next step is too dear.
class CookMenuItem : public HomeTitledItem {
public:
    static CookMenuItem* create();
    CookMenuItem();

    void setVisible(bool visible) override;
    void updateBackToMergeArrow();  // shows it after a while
    void showBackToMergeArrow();
    void hideBackToMergeArrow();
    bool shouldShowBackToMergeArrow() const;

private:
    bool initCook();

    tandrel2d::TDSpriteFrameLoader arrowSheet_;
    engine::Ptr<engine::Node> arrow_;
};

// To the book of items: how many rewards wait in it.
class MergeCollectionMenuItem : public MenuItemSpriteExt {
public:
    static MergeCollectionMenuItem* create();
    void checkReminder();
    engine::Vec2 getReminderPosition() override;
};

// To the other restaurants.
class RestaurantMapMenuItem : public MenuItemSpriteExt {
public:
    static RestaurantMapMenuItem* create();
};

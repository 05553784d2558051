#pragma once

#include <algorithm>

#include "liveops/LiveEvents.h"
#include "liveops/sales/EndlessSaleEntry.h"
#include "liveops/sales/SaleButtons.h"
#include "liveops/videospin/VideoSpinEntry.h"
#include "restaurant/RestaurantLayerBoard.h"

enum MergeGuideID : int;
class CookMenuItem;
class MergeCollectionMenuItem;
class MergeGuideStepCfg;
class RestaurantTaskAlert;
class RestaurantTaskMenuItem;

// The home scene: the restaurant that the player builds, with its chef and its guests. Coins turn one part
// after the other from old to new; full chests and finished restaurants are celebrated, and the next one
// opens.
//
// The sources: _Build (a step, its rewards and what follows), _Popups (what opens by itself, guides).
class RestaurantLayer : public RestaurantLayerBoard {
public:
    // `showTaskAlert`: the player comes to build.
    static engine::Scene* scene(LayerType fromType, bool showTaskAlert);
    RestaurantLayer(LayerType fromType, bool showTaskAlert);

    int getRestaurantID() const { return restaurantID_; }

    bool createView() override;
    void onEnterTransitionDidFinish() override;

    engine::Vec2 getInventoryPosition() const override;
    engine::Vec2 getCollectMergeItemPosition() const override { return getInventoryPosition(); }
    Use getUse() const override {
        return std::max(isUpgrading_ ? Use::Building : Use::None, RestaurantLayerBoard::getUse());
    }

protected:
    void createTopUIItems() override;
    void createBottomUIItems() override;
    void createRightUIItems() override { sales_.create(); }
    void refresh() override;
    bool isAtRest() const override;

    void alertWillOpen() override;
    void alertDidClose() override;
    bool openEndlessSale() override { return endlessSale_.open(); }
    bool showFirstPopup() override;
    bool showLaterPopup() override;
    void didFinishAutoPopup() override;
    void didFinishLaterPopup() override { checkShopButtonGuide(); }
    void onShopAlertDidDismiss() override;

    bool isBehindButtons(engine::Vec2 place) const override;

private:
    // --- Buttons
    void updateHint();
    void restaurantTaskAction();
    void cookAction();
    void createCollectionItem();
    void updateMergeCollectionMenuItem();  // there once the player has built a little
    engine::Vec2 restingPlace(const engine::Node* button, const UIPanel* panel) const;

    // --- A build step
    bool isFinished() const;  // nothing is left to build here
    bool showRestaurantTaskAlert();
    bool startRestaurantTask();
    void followBuildingLayer();
    void slideBlackBars(bool in);
    void playRestaurantBuildSounds(const RestaurantStepCfg* step);
    void playBuildShine(float renovation);
    void showRestaurantHelpAlert();

    // --- Its rewards
    void runCollectUpgradeRewards(engine::Vec2 from);
    void onCollectItemAction(Reward* reward, engine::Vec2 from, float delay);
    void onCollectItemReward(Reward* reward, engine::Vec2 from, float delay);
    void runCollectChestCoinAction(engine::Vec2 from, float delay);
    void updateRestaurantTaskMenuItem();

    // --- What follows
    bool checkTask();
    bool checkMainChestOpen();
    bool checkRestaurantComplete();
    void showNextRestaurantUnlockAlert();
    bool checkRate();

    // --- Guides
    bool checkTaskButtonGuide();
    bool checkShopButtonGuide();
    bool checkGuide(MergeGuideID guideID);
    bool isGuideTargetSeen(const MergeGuideStepCfg* first) const;

    int restaurantID_ = 0;
    bool showTaskAlert_;
    bool isUpgrading_ = false;                // from the payment of a step until the chest's coin has landed
    bool hasBuilt_ = false;                   // since the pop-ups came to an end
    bool isTooDear_ = false;                  // the step that the player wants
    bool isLedToShop_ = false;                // by its guide
    engine::Vector<Reward*> upgradeRewards_;  // paid, and about to fly

    LiveEvents events_{*this};
    VideoSpinEntry spin_{*this};
    SaleButtons sales_{*this};
    EndlessSaleEntry endlessSale_{*this};

    engine::Ptr<RestaurantTaskMenuItem> taskMenuItem_;
    engine::Ptr<CookMenuItem> cookMenuItem_;
    engine::Ptr<MergeCollectionMenuItem> collectionMenuItem_;
    engine::Ptr<RestaurantTaskAlert> taskAlert_;                    // while it is open
    engine::Ptr<engine::ColorLayer> topBlackBar_, bottomBlackBar_;  // of the first build
};

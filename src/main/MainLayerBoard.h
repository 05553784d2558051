#pragma once

#include <functional>
#include <vector>

#include "config/Reward.h"
#include "main/MainMenuItem.h"
#include "main/MainTopCommonPanel.h"
#include "main/RewardFlights.h"
#include "main/UIPanel.h"
#include "ui/AlertBoard.h"

class IAPAlert;
enum MergeGuideID : int;
class MergeEnergyStoreAlert;
class MergeGuideData;
class MergeGuideLayer;
enum MergeSaleType : int;
class MergeStoreAlert;
class MissionTask;
enum TAPayScene : int;

// What the restaurant and the merge screen have in common: panels at the four edges with counters and
// buttons, and windows that open by themselves, one after another. These hold it from the building of its
// view until nothing is left to show.
//
// The sources: _Popups (what shows by itself, purchases, guides), _Stores. What flies is for RewardFlights.
class MainLayerBoard : public LayerBoard {
public:
    explicit MainLayerBoard(LayerType type, LayerType fromType = kLayerTypeNone);
    ~MainLayerBoard() override;

    LayerType getLayerType() const override { return type_; }
    LayerType getFromLayerType() const { return fromType_; }  // the screen that the player came from
    float getFitScale() const { return fitScale_; }           // below 1 on a low screen

    void load() override;
    bool createView() override;
    bool isLayerEnabled() const { return !isHeld(); }
    void onEnter() override;
    void onEnterTransitionDidFinish() override;
    void onExit() override;

    // --- Panels at the edges
    virtual void showUILayer(bool topAndBottom, bool leftAndRight);
    void showUILayerWithCallback(bool topAndBottom, bool leftAndRight, std::function<void()> done);
    virtual void hiddenUILayer(bool topAndBottom, bool leftAndRight);
    void hiddenUILayerImmediately(bool topAndBottom, bool leftAndRight);

    // --- Buttons at the sides, stacked from the top in the order of `SideButton`. Hidden ones take no place.
    void addMenuItem(MainMenuItem* item, const std::function<void()>& click);
    void removeMenuItem(MainMenuItem* item);
    void alignMenuItems();
    engine::Vec2 getMenuItemPosition(int index, DirectionType side) const;  // in its panel

    // --- Counters
    MainTopCommonPanel* getTopBar() const { return topBar_; }
    void updateCoinsCount() { updateCount(kMainPanelCoins); }
    void updateEnergyCount() { updateCount(kMainPanelEnergy); }
    void updateDiamondCount() { updateCount(kMainPanelDiamonds); }
    void updateCookingBoostCount() { updateCount(kMainPanelCookingBoost); }

    // --- Rewards that fly to where the player keeps them
    virtual RewardFlights& flights() { return flights_; }  // the kitchen has more
    // Where they land, in the layer.
    engine::Vec2 getCollectIconPosition(MainPanelType type) const;
    engine::Vec2 getCollectCoinPosition() const { return getCollectIconPosition(kMainPanelCoins); }
    engine::Vec2 getCollectEnergyPosition() const { return getCollectIconPosition(kMainPanelEnergy); }
    engine::Vec2 getCollectDiamondPosition() const { return getCollectIconPosition(kMainPanelDiamonds); }
    virtual engine::Vec2 getInventoryPosition() const { return {}; }  // of cooking boosts
    virtual engine::Vec2 getCollectMergeItemPosition() const { return {}; }

    // --- What has the screen, from the least to the most. All who open something, or wait, go by this one
    // answer.
    enum class Use { None, Flight, Serving, Building, Guide, Window, Leaving };
    virtual Use getUse() const;
    bool isFree() const { return getUse() == Use::None; }  // for what opens by itself
    bool isQuiet() const { return isNextPassDue() && !isHeld() && !isAutoPopupRunning(); }  // nothing will
    // For what the player opens: it may lie below what flies. No live event while a customer is served.
    bool canShowAlert() const { return getUse() < Use::Building; }
    bool canShowEventAlert() const { return getUse() < Use::Serving; }

    // --- Windows. An opener fills the call-backs before it shows one. A tap needs no further question: it
    // only comes through where nobody holds the screen, or from the control that a guide shows.
    void showAlertInLayer(AlertBoard* alert, bool topAndBottom = false, bool leftAndRight = false);
    // At once, for a tap; where that can't be, when the screen is free. `closed` runs in the frame after the
    // window has gone, once no other one is open. No control answers while either waits. What can't be shown
    // counts as closed. Answers whether it is shown, now or then.
    bool show(AlertBoard* alert, std::function<void()> closed = {});
    // For what opens by itself: always waits until the screen is free.
    bool showWhenFree(AlertBoard* alert, std::function<void()> closed = {});
    bool isAlertShowedInLayer() const;

    // --- Stores: false when they can't be shown
    bool showShopAlert(TAPayScene scene, bool showsDiamonds = false);
    // The same over a window, for who lacks diamonds there.
    static void openShop(AlertBoard& window, TAPayScene scene, std::function<void()> closed = {});
    // `closed` runs when the screen is free again; with null when there is no store.
    bool showEnergyStoreAlert(const std::function<void(MergeEnergyStoreAlert*)>& closed = {});

    // --- Sales: false when there is nothing to show
    bool showMergeSaleAlert(MergeSaleType type, std::function<void()> closed);
    bool showEnergySaleAlert(std::function<void()> closed);

    // --- What shows by itself, in passes. A pass waits until the screen is free and shows the next thing;
    // another one follows, until one finds nothing.
    void delayCheckAutoPopup(float seconds = 0.5f);
    void checkAutoPopup();
    bool isAutoPopupFinished() const { return autoPopupFinished_; }
    bool isAutoPopupRunning() const;  // a pass is due
    // The next pass is a first one again.
    void restartAutoPopup() { autoPopupFinished_ = false; }

    // --- Purchases that wait for the player
    bool hasPendingTransaction() const;
    bool checkPendingTransaction();  // hands the next one over; answers whether it is shown
    void delayCheckPendingTransaction(float seconds);
    void onPurchaseCompleted(IAPTransaction* transaction);  // shows one that was handed over

    // --- Guides: one at a time, over the screen or over a window on it
    MergeGuideLayer* getGuideLayer() const { return guideLayer_; }
    bool isGuideShowing() const { return guideLayer_ != nullptr; }
    // Adds the overlay of a guide, which holds the screen's controls, in a window only the back key. The
    // caller names its targets and starts it. When the guide ends, it counts as seen; then, or when it steps
    // back, `ended` runs. Null while another one runs, and on a window that is leaving.
    MergeGuideLayer* addGuideLayer(MergeGuideData* guide, int zOrder, AlertBoard* window = nullptr,
                                   std::function<void()> ended = {});
    // Takes a guide away that goes on elsewhere.
    void removeGuideLayer();

    static constexpr int kZBanner = 10000;
    // A banner from above; one at a time. It comes last, when nothing else will open, and makes way for what
    // the player opens.
    void showCompletedMission(MissionTask* task);

    // --- The banner of the advertisers, in the restaurant only
    void showBanner();
    void dismissBanner();

protected:
    static engine::Scene* sceneOf(const engine::Ptr<MainLayerBoard>& layer);

    void refresh() override;  // the counters

    // --- What a screen fills in
    virtual float getPerfectLayerHeight() const;  // all of these in points
    virtual float getTopUIPanelHeight() const;
    virtual float getBottomUIPanelHeight() const;
    virtual float getLeftUIPanelWidth() const;
    virtual float getRightUIPanelWidht() const;
    virtual void createTopUIItems() {}
    virtual void createBottomUIItems() {}
    virtual void createLeftUIItems() {}
    virtual void createRightUIItems() {}
    void setTopBar(MainTopCommonPanel* bar);  // into the top panel; it starts with the true amounts
    virtual bool needsCookingBoosts() const { return false; }  // the bar shows them in place of diamonds

    // The steps of a pass, in their order: `return checkPendingTransaction() || checkMainChest() || …`. Each
    // answers true only when something is shown, or the scene changes.
    virtual bool showFirstPopup() { return checkPendingTransaction(); }
    virtual bool showLaterPopup() { return false; }  // in passes after the first complete one
    bool checkNewVersion();                          // thanks for an update, or tells of one
    bool checkPersonalizedAds();                     // asks again for consent
    void holdForPopups() { popupHold_ = hold(); }    // until a pass finds nothing
    virtual void didFinishAutoPopup() {}             // the first time that nothing was left: guides, hints
    virtual void didFinishLaterPopup() {}            // and each time after it
    // In the next frame in which `isDue`; no pop-up comes first. Never on a screen that is being left.
    void runWhen(bool (MainLayerBoard::*isDue)() const, std::function<void()> call, int tag = kWaitingTag);

    virtual AlertBoard* createPurchaseAlert(IAPTransaction* transaction);  // null: there is nothing to show
    virtual bool openEndlessSale() { return false; }                       // whose next step has been bought
    virtual void alertWillOpen() {}                                        // the restaurant hides its arrow
    virtual void alertDidClose() {}
    virtual void onShopAlertDidDismiss() {}

    engine::Ptr<UIPanel> topPanel_, bottomPanel_, leftPanel_, rightPanel_;
    engine::Ptr<MainTopCommonPanel> topBar_;

private:
    // --- Panels
    std::vector<UIPanel*> panels(bool topAndBottom = true, bool leftAndRight = true) const;
    void createPanels();
    void updateCount(MainPanelType type);
    void followTime(float);

    // --- Windows
    bool showWithoutPanels(AlertBoard* alert);  // the next thing follows
    bool showSale(IAPAlert* alert, std::function<void()> closed);
    static constexpr int kWaitingTag = 8886;  // of what comes before the next pass
    bool isNextPassDue() const { return isFree() && !getActionByTag(kWaitingTag); }
    bool hasNoWindow() const { return getUse() < Use::Window; }
    void listenToPurchases();
    bool handOver(IAPTransaction* transaction);
    bool showPurchase(IAPTransaction* transaction);
    bool announceWaitingPass(IAPTransaction* transaction);
    bool openPurchasedStep();  // of the endless sale
    void purchaseCompleted(IAPTransaction* transaction);

    // --- Stores
    void leadToStores();
    MergeStoreAlert* createShop(TAPayScene scene, bool showsDiamonds);
    void lendCounters(AlertBoard* store);
    void moveTopPanel(engine::Node* layer, bool isInStore);
    void showStoreGuide(MergeGuideID guideID, MergeStoreAlert* store);

    const LayerType type_, fromType_;
    RewardFlights flights_{*this};
    float fitScale_ = 1;
    engine::Vector<MainMenuItem*> sideItems_;
    bool autoPopupFinished_ = false, hasTimeTurned_ = false;
    Hold popupHold_, guideHold_;
    engine::Ptr<MergeGuideLayer> guideLayer_;
    engine::Ptr<AlertBoard> guideWindow_;  // below the guide; null when that stands on the screen itself
};

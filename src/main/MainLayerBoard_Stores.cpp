// The two stores, which open from the counters, and the guides that explain them.

#include "common/Scenes.h"
#include "config/MergeConstant.h"
#include "data/Current.h"
#include "main/MainLayerBoard.h"
#include "merge/energy/MergeEnergyStoreAlert.h"
#include "merge/game/MergeGuideLayer.h"
#include "merge/store/MergeStoreAlert.h"

using namespace engine;

namespace {

// Opens the energy store and the shop from the counters of the top bar and lays the guides over
// them. A store gets its callbacks while it is built, before it is shown, so guides and counters
// follow the store's own steps of showing and dismissing. The shop comes from createShop, whether
// this screen shows it or another window opens it. While the shop is up, the one top panel is a
// child of it and goes back to this screen as it closes.
constexpr int kEnergyGuideZOrder = 20, kStoreGuideZOrder = 21;

MergeGuideData* dueGuide(MergeGuideID guideID) { return current::guides().checkGuide(guideID); }

}  // namespace

// The diamond counter and the shop button share one handler; coins and cooking boost get an empty
// one, so a tap on them opens nothing.
void MainLayerBoard::leadToStores() {
    topBar_->setPanelCallback(kMainPanelEnergy, onClick([this] { showEnergyStoreAlert(); }));
    for (const MainPanelType type : {kMainPanelCoins, kMainPanelCookingBoost})
        topBar_->setPanelCallback(type, onClick([] {}));
    const auto shop = onClick([this] {
        if (guideLayer_) guideLayer_->didClickShopItem();
        showShopAlert(kPaySceneShop);
    });
    topBar_->setPanelCallback(kMainPanelDiamonds, shop);
    topBar_->setShopCallback(shop);
}

// --- Energy ---

bool MainLayerBoard::showEnergyStoreAlert(const std::function<void(MergeEnergyStoreAlert*)>& closed) {
    MergeEnergyStoreAlert* const store = MergeEnergyStoreAlert::create();
    // `closed` is not called at once but handed to runWhen with canShowAlert as its condition. The
    // Ptr keeps the dismissed store alive until then.
    const auto tell = [this, closed](MergeEnergyStoreAlert* gone) {
        if (closed)
            runWhen(&MainLayerBoard::canShowAlert, holdUntil([closed, held = Ptr(gone)] { closed(held); }));
    };
    // Without a store the caller gets false and `closed` is still handed on, with null, so it has
    // to cope with a null store.
    if (!store) {
        tell(nullptr);
        return false;
    }
    store->onDidRefillFreeEnergy = [this] {
        if (guideLayer_) guideLayer_->didClickFreeEnergy();
    };
    // Whether the guide is due is asked when the store has been shown, not when it is built. The
    // store is captured as a plain pointer because it holds this callback itself; a Ptr would be a
    // circle that keeps it alive.
    store->didShowCallback = [this, store](AlertBoard*) {
        MergeGuideLayer* const guide = addGuideLayer(dueGuide(kGuideFreeEnergy), kEnergyGuideZOrder, store);
        if (!guide) return;
        // Asked through a callback, so the target follows the item: once the free item is hidden,
        // the target is null.
        guide->maskFreeEnergyItemCallback = [store] {
            CommonTitleItem* const free = store->getFreeEnergyItem();
            return GuideTarget{free->isVisible() ? free : nullptr};
        };
        guide->startGuide();
    };
    store->didDismissCallback = [this, tell](AlertBoard* gone) {
        showBanner();
        tell(static_cast<MergeEnergyStoreAlert*>(gone));
    };
    // Pairs with showBanner() in the dismiss callback; a way out that skips that callback would
    // leave the screen without its banner.
    dismissBanner();
    showAlertInLayer(store, true, true);
    return true;
}

// --- Everything else ---

bool MainLayerBoard::showShopAlert(TAPayScene scene, bool showsDiamonds) {
    MergeStoreAlert* const store = createShop(scene, showsDiamonds);
    return store && show(store, [this] { onShopAlertDidDismiss(); });
}

// Climbs from the window through its parents to the first MainLayerBoard. With none, the shop
// still opens but has none of the callbacks createShop sets: no guides and no lent counters.
void MainLayerBoard::openShop(AlertBoard& window, TAPayScene scene, std::function<void()> closed) {
    Node* below = &window;
    while (below && !dynamic_cast<MainLayerBoard*>(below)) below = below->getParent();
    auto* const screen = static_cast<MainLayerBoard*>(below);  // none in tests and the gallery
    window.open(screen ? screen->createShop(scene, true) : MergeStoreAlert::create(scene, true),
                std::move(closed));
}

// Only builds and connects the shop; showing it is left to the caller. The badge on the shop
// button is cleared here already, before the shop is seen.
MergeStoreAlert* MainLayerBoard::createShop(TAPayScene scene, bool showsDiamonds) {
    MergeStoreAlert* const store = MergeStoreAlert::create(scene, showsDiamonds);
    if (!store) return nullptr;
    if (MainShopMenuItem* const button = topBar_->getShopMenuItem()) button->didReminder();
    // Who comes for diamonds would not see it.
    const bool leadsToDailyBox = !showsDiamonds && dueGuide(kGuideDailyBox);
    store->setDailyBoxGuideFree(leadsToDailyBox);
    // Only a purchase in the very cell the guide points at moves the guide on; other special items
    // leave it where it is.
    store->onDidPurchaseSpecialItem = [this](MergeStoreItemCell* cell) {
        if (guideLayer_ && guideLayer_->getMaskStoreDailyBoxCell() == cell)
            guideLayer_->didClickStoreDailyBox();
    };
    store->onDidClaimRewardItem = [this, store](ItemID itemID, int) {
        if (itemID == kItemDailyBox) showStoreGuide(kGuideNextDailyBox, store);
    };
    if (leadsToDailyBox)
        store->didShowCallback = [this, store](AlertBoard*) { showStoreGuide(kGuideDailyBox, store); };
    store->willShowCallback = [this](AlertBoard* opening) { lendCounters(opening); };
    return store;
}

// They stand above the open store, also when a window below it had sent them away.
void MainLayerBoard::lendCounters(AlertBoard* store) {
    // Read before showImmediately(), so that the dismissal knows whether to hide the panel again.
    const bool wereHidden = topPanel_->getUIStatus() == UIPanel::Hidden;
    // moveTopPanel carries over the place the panel has at that moment, so the panel is shown
    // first.
    topPanel_->showImmediately();
    moveTopPanel(store, true);
    store->willDismissCallback = [this, wereHidden](AlertBoard*) {
        moveTopPanel(this, false);
        if (wereHidden) topPanel_->hiddenAction();
    };
}

// Changes the parent of the panel without moving it on the screen. With unscaled parents, a panel
// at (50, 900) in a parent at (0, 100) is at (50, 1000) in the world, and becomes (50, 960) in a
// layer at (0, 40).
void MainLayerBoard::moveTopPanel(Node* layer, bool isInStore) {
    // Holds the panel while it has no parent. Its world place must be read before the removal, as
    // it needs the old parent.
    const Ptr<UIPanel> panel = topPanel_;
    const Vec2 place = panel->getParent()->convertToWorldSpace(panel->getPosition());
    const int zOrder = panel->getLocalZOrder();
    panel->removeFromParent(false);
    panel->setPosition(layer->convertToNodeSpace(place));
    auto* const store = dynamic_cast<AlertBoard*>(layer);
    store ? store->addChildInLayer(panel, zOrder) : layer->addChild(panel, zOrder);
    topBar_->setInStore(isInStore);
    if (topBar_->getShopMenuItem()) topBar_->getShopMenuItem()->updateReminder();
}

void MainLayerBoard::showStoreGuide(MergeGuideID guideID, MergeStoreAlert* store) {
    // The function passed last ends the free state that createShop may have set for the daily box.
    MergeGuideLayer* const guide = addGuideLayer(dueGuide(guideID), kStoreGuideZOrder, store,
                                                 [store] { store->setDailyBoxGuideFree(false); });
    if (!guide) return;
    guide->setGuideInfoPositionX(guide->getContentSize().width / 2);
    guide->setGuideInfoPositionY(guide->getContentSize().height / 2);
    // Looks the cell up anew at each call and gives an empty target when there is no panel or
    // cell, when the cell holds another item, or when the box is sold out.
    guide->maskStoreDailyBoxCallback = [store]() -> GuideTarget {
        MergeStoreItemCell* const box =
            store->getSpecialsPanel() ? store->getSpecialsPanel()->getDailyBoxCell() : nullptr;
        const MergeStoreItem* const item = box ? box->getStoreItem() : nullptr;
        if (!item || item->getItemID() != kItemDailyBox || item->isSoldOut()) return {};
        return {box, box->getPurchaseItem()};
    };
    guide->startGuide();
}

#pragma once

#include "framework/view/TDScrollLayer.h"
#include "merge/store/MergeStorePanels.h"
#include "platform/VideoAdDelegate.h"
#include "ui/IAPAlert.h"

enum TAPayScene : int;

// The store: today's specials, offers of items, and packs of diamonds. It stays open after a purchase.
class MergeStoreAlert : public IAPAlert {
public:
    // `showsDiamonds`: scrolled to the packs of diamonds, for who lacks some.
    static MergeStoreAlert* create(TAPayScene scene, bool showsDiamonds) {
        return createAlert<MergeStoreAlert>(scene, showsDiamonds);
    }
    MergeStoreAlert(TAPayScene scene, bool showsDiamonds);
    ~MergeStoreAlert() override;

    bool createView() override;
    void onEnter() override;

    // --- For guides
    std::function<void(MergeStoreItemCell*)> onDidPurchaseSpecialItem;
    std::function<void(ItemID, int)> onDidClaimRewardItem;  // its reward was shown
    MergeStoreSpecialsPanel* getSpecialsPanel() const {
        return specials_;
    }  // null before the store has opened
    void setDailyBoxGuideFree(bool isFree);

protected:
    engine::Node* createBackgroundNode() override;
    void refresh() override;
    bool isCanHandleProduct(IAPProductCfg* product) override;
    void updateProductPrice() override { diamonds_->updatePriceLabel(); }
    void didPurchaseCompleted() override;

private:
    void createPanels();
    void createShelves(float view);  // so high is what is seen of them
    void addPanel(MergeStorePanel* panel);
    void scrollToDiamondsPanel();
    void onDidClickBuyMenuItem(IAPProduct* product);
    void onShowClaimReward(Reward* reward);
    void watchVideo(VideoAdDelegate::Pay pay);

    const TAPayScene scene_;
    const bool showsDiamonds_;
    engine::Ptr<VideoAdDelegate> video_;
    engine::Ptr<tandrel2d::TDScrollLayer> shelves_;
    engine::Vector<MergeStorePanel*> panels_;
    engine::Ptr<MergeStoreSpecialsPanel> specials_;  // null before the store has opened
    engine::Ptr<MergeStoreDiamondsPanel> diamonds_;
};

#pragma once

#include "merge/store/MergeStoreCells.h"
#include "platform/VideoAdDelegate.h"
#include "ui/TimerLabel.h"
#include "ui/VideoAdStatus.h"

// A shelf of the store under its title. What it can't do itself it leaves to the store, which sets all
// call-backs.
class MergeStorePanel : public engine::Node {
public:
    std::function<void()> onDiamondsNotEnough;
    std::function<void(Reward*)> onClaimReward;  // the player has it
    std::function<void(VideoAdDelegate::Pay)> onWatchVideo;
    std::function<void()> onPrepareAdVideo;

    virtual void updateVideoStatus() = 0;
    virtual void refresh() {}  // shows the offers as they are now

protected:
    MergeStorePanel(float height, const char* title);
    void placeCell(engine::Node* cell, int index);  // in rows of three

    MergeStoreData& data_;
    engine::Ptr<tandrel2d::TDScrollMenu> menu_;
};

// Offers of items; they change by themselves, for diamonds and for a video.
class MergeStoreItemPanel : public MergeStorePanel {
public:
    static MergeStoreItemPanel* create() { return engine::makePooled<MergeStoreItemPanel>(); }
    MergeStoreItemPanel();

    std::function<void(ItemID, int)> onItemInfo;
    std::function<void(MergeStoreItemCell*)> onDidPurchaseItem;

    void updateVideoStatus() override;
    void refresh() override;
    void refreshItems(bool force);

protected:
    MergeStoreItemPanel(float height, const char* title) : MergeStorePanel(height, title) {}
    void createCells(int count);
    virtual MergeStoreItem* getStoreItem(int index) const { return data_.getStoreItem(index); }
    void giveItem(MergeStoreItemCell* cell);  // it has been paid

    engine::Vector<MergeStoreItemCell*> cells_;

private:
    void createRefreshBar();
    void purchaseStoreItem(MergeStoreItemCell* cell);
    void refreshAction();
    void refreshForVideo();
    void updateTime(float seconds);

    engine::Ptr<TimerLabel> time_;
    engine::Ptr<MergeStoreAdRefreshItem> refreshForVideo_;
    engine::Ptr<VideoAdStatus> video_;
};

// What every day brings. The last one is a box for a video.
class MergeStoreSpecialsPanel : public MergeStoreItemPanel {
public:
    static MergeStoreSpecialsPanel* create() { return engine::makePooled<MergeStoreSpecialsPanel>(); }
    MergeStoreSpecialsPanel();

    void updateVideoStatus() override;
    void watchVideo();                        // for the box
    void refreshSpecials(float seconds = 0);  // when the next day has come

    // --- For guides
    MergeStoreItemCell* getDailyBoxCell() const { return cells_.last(); }
    void setDailyBoxGuideFree(bool isFree);

protected:
    MergeStoreItem* getStoreItem(int index) const override { return data_.getSpecialItem(index); }
};

// Packs of diamonds.
class MergeStoreDiamondsPanel : public MergeStorePanel {
public:
    static MergeStoreDiamondsPanel* create(const std::function<void(IAPProduct*)>& buy) {
        return engine::makePooled<MergeStoreDiamondsPanel>(buy);
    }
    explicit MergeStoreDiamondsPanel(const std::function<void(IAPProduct*)>& buy);

    void updateVideoStatus() override;
    void watchVideo();  // for some diamonds
    void updatePriceLabel();

private:
    engine::Vector<MergeStoreDiamondsCell*> cells_;
    engine::Ptr<VideoAdStatus> video_;  // null when no diamonds are given for videos
};

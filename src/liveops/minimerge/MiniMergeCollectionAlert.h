#pragma once

#include "data/merge/MiniMergeData.h"
#include "engine/menu/MenuItem.h"
#include "ui/AlertBoard.h"
#include "ui/GridNode.h"
#include "ui/ProgressNode.h"
#include "ui/SpriteExt.h"

namespace tandrel2d {
class TDScrollLayer;
class TDScrollMenu;
}  // namespace tandrel2d

// One level in the book. It can be tapped while its reward waits.
class MiniMergeCollectionNode : public engine::MenuItem {
public:
    static MiniMergeCollectionNode* create(ItemID itemID, int itemLevel, const Callback& callback) {
        return engine::create<MiniMergeCollectionNode>(itemID, itemLevel, callback);
    }
    MiniMergeCollectionNode();
    bool init(ItemID itemID, int itemLevel, const Callback& callback);

    int getItemLevel() const { return itemLevel_; }
    void updateNode();

private:
    using MenuItem::init;

    const engine::Ptr<MiniMergeData> event_;
    ItemID itemID_ = 0;
    int itemLevel_ = 0;
    CollectionStatus status_ = kCollectionUnknown;  // as shown
    engine::Ptr<SpriteExt> item_;
    engine::Ptr<engine::Node> reward_;  // over the item
};

// All levels of one item, and what they pay together.
class MiniMergeCollectionCell : public engine::Node {
public:
    static MiniMergeCollectionCell* create(ItemID itemID) {
        return engine::create<MiniMergeCollectionCell>(itemID);
    }
    MiniMergeCollectionCell();
    bool init(ItemID itemID);

    std::function<void(ItemID, int, engine::Vec2)> claimRewardCallback;

    ItemID getItemID() const { return itemID_; }
    void refresh();

private:
    using Node::init;
    void createLevels();
    void updateTitle();
    void updateRewards();

    const engine::Ptr<MiniMergeData> event_;
    ItemID itemID_ = 0;
    engine::Ptr<tandrel2d::TDScrollMenu> menu_;
    engine::Ptr<LocalizedLabel> title_;
    engine::Ptr<GridNode> rewards_;
};

// The book of the mini-merge event: each level that was reached pays, each full chain, and the full book.
class MiniMergeCollectionAlert : public AlertBoard {
public:
    static MiniMergeCollectionAlert* create() { return createAlert<MiniMergeCollectionAlert>(); }
    MiniMergeCollectionAlert();

    bool createView() override;

protected:
    void refresh() override;
    void showActionDone() override;

private:
    void createProgress();
    void createCells();
    void updateReward();

    void claimLevel(ItemID itemID, int itemLevel, engine::Vec2 from);
    void claimFullReward(ItemID itemID);
    // Those that have been paid.
    void showFullRewards(const engine::Vector<Reward*>& rewards, std::function<void()> closed = {});
    void showCount(int count, engine::Vec2 at);

    void scrollToReward(bool animated);
    void scrollToRewardLater();

    const engine::Ptr<MiniMergeData> event_;
    engine::Ptr<ProgressNode> progress_;
    engine::Ptr<engine::Node> reward_;  // of the full book
    engine::Ptr<tandrel2d::TDScrollLayer> list_;
    engine::Vector<MiniMergeCollectionCell*> cells_;
};

#pragma once

#include "liveops/minimerge/MiniMergeItems.h"
#include "merge/board/MergeTilePageLayer.h"
#include "ui/AlertBoard.h"

class AlertMenuItem;

namespace tandrel2d {
class TDScrollLayer;
}

// The mini-merge event: a small board of its own. Above it the levels that its plant has reached, below it
// the items that wait for a tile, or the way to win more.
class MiniMergeMainAlert : public AlertBoard, public MergeBoardHost {
public:
    static MiniMergeMainAlert* create() { return createAlert<MiniMergeMainAlert>(); }
    MiniMergeMainAlert();
    ~MiniMergeMainAlert() override;

    // What is collected on the board: to its counter, and to the player's own board.
    std::function<void(Reward*, engine::Vec2, float)> collectCurrencyCallback;
    std::function<void(engine::Vec2, Reward*)> collectMergeItemCallback;

    bool isDidClickPlay() const { return didClickPlay_; }  // the player leaves to win more items

    bool createView() override;
    void dismiss(bool animated) override;  // asks before, when items would be lost

    bool onTouchBegan(engine::Touch* touch, engine::Event* event) override;
    void onTouchMoved(engine::Touch* touch, engine::Event* event) override;
    void onTouchEnded(engine::Touch* touch, engine::Event* event) override;
    void onTouchCancelled(engine::Touch* touch, engine::Event* event) override;

    // --- What the board asks and tells
    bool canShowHint() override { return isEnabled(); }
    void showTip(TipType type, engine::Vec2 at) override;
    void onCollectItemAction(Reward* reward, engine::Vec2 from, float delay) override;
    void onCollectLiveOpsItemAction(Reward* reward, engine::Vec2 from) override;
    bool onDidUnlockNewItem(MergeItemNode* node, float delay) override;
    void onRunUnlockAnimation(int row, int col, ItemLockedLevel lockedLevel) override;

protected:
    void refresh() override;
    void showActionDone() override;

private:
    // --- The levels
    void createLevels();
    void updateProgress(int level, bool animated);
    void showLevel(int level, bool animated);
    void flyToLevel(int level, engine::Vec2 from, float delay);

    // --- The buttons
    void showHelp();
    void showBook();
    void updateItemBelow();
    void placeItem();

    const engine::Ptr<MiniMergeData> event_;
    int shownLevel_;
    bool didClickPlay_ = false, mayQuit_ = false;
    engine::Ptr<MergeTilePageLayer> board_;
    engine::Ptr<MiniMergeCollectionItem> book_;
    engine::Ptr<MiniMergeInventoryItem> waiting_;
    engine::Ptr<AlertMenuItem> play_;
    engine::Ptr<tandrel2d::TDScrollLayer> levels_;
    engine::Ptr<ProgressNode> progress_;
    engine::Vector<SpriteExt*> icons_;  // one a level
};

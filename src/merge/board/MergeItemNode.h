#pragma once

#include <array>
#include <functional>
#include <string>
#include <vector>

#include "data/merge/MergeItemData.h"
#include "engine/scene/Node.h"
#include "framework/sprite/TDLabelSpriteFrame.h"
#include "merge/board/MergeItemTimer.h"
#include "ui/ProgressNode.h"
#include "ui/UISpineAnimation.h"

// Something that covers tiles of the board.
class MergeTileNode : public engine::Node {
public:
    virtual int getRow() const { return row_; }
    virtual int getCol() const { return col_; }
    virtual void setRow(int row) { row_ = row; }
    virtual void setCol(int col) { col_ = col; }
    virtual void setPos(int row, int col);
    virtual int getWidth() const { return width_; }
    virtual int getHeight() const { return height_; }
    int getTilePosKey() const;

private:
    int row_ = 0, col_ = 0, width_ = 1, height_ = 1;
};

// An item on the board: its picture and every mark that tells the player its state. It decides no rule: the
// board changes the item's data and then lets the node show the change, by `updateNode` or by one of the
// actions. The item layer owns it.
//
// The sources: _Marks (what hangs around the picture), _Timers (clocks, bubbles, cooking and what moves by
// itself), _Actions (what the board does with an item), _Appearance (how items arrive, and hints).
class MergeItemNode : public MergeTileNode {
public:
    static MergeItemNode* createWithData(MergeItemData* item);  // null without an item
    ~MergeItemNode() override;

    // --- The item
    MergeItemData* getItemData() const { return itemData_; }
    void setItemData(MergeItemData* item) { itemData_ = item; }  // shown after the next `updateNode`
    ItemID getItemID() const { return itemData_ ? itemData_->getItemID() : 0; }
    int getItemLevel() const { return itemData_ ? itemData_->getItemLevel() : 0; }
    std::string getIconSpriteFrameName() const;

    int getRow() const override { return itemData_ ? itemData_->getRow() : 0; }
    int getCol() const override { return itemData_ ? itemData_->getCol() : 0; }
    void setRow(int row) override;
    void setCol(int col) override;
    void setPos(int row, int col) override;
    int getWidth() const override { return itemData_ ? itemData_->getWidth() : 0; }
    int getHeight() const override { return itemData_ ? itemData_->getHeight() : 0; }

    ItemStatus getStatus() const { return itemData_ ? itemData_->getStatus() : kItemStatusIdle; }
    void setStatus(ItemStatus status);
    bool isStatusExchangeable() const;  // may be picked up
    bool isStatusCleared() const { return getStatus() == kItemStatusCleared; }
    bool isLocked() const { return itemData_ && itemData_->isLocked(); }
    bool isAreaLocked() const { return itemData_ && itemData_->getAreaUnlockLevel() > 0; }
    bool isItemBubble() const { return itemData_ && itemData_->isItemBubble(); }

    bool canMerge(const MergeItemNode* other) const;
    void merge(const MergeItemNode* other);
    void exchange(const MergeItemNode* other);
    void change();
    bool addIngredient(const MergeItemNode* other);

    // --- What it shows
    void updateNode();  // after any change of the item
    bool isShownInBubble() const { return marks_[kMarkBubble]; }
    void setChecked(bool isChecked);
    void checkCapacity();  // of a generator: what a bubble added, or the clock when nothing is left
    void stopClockUpdate() { timer_.hold(); }  // until the clock is sped up
    void hiddenTag();
    void didCollectItemTag();
    void enableNode();
    void disableNode();  // dim, because the tool in the player's hand can't be used on it

    // --- What it does by itself
    void startBubbleIdleAction();
    void stopBubbleIdleAction();
    void checkBubbleIdle() { startBubbleIdleAction(); }
    void playCookwareSound();  // while it cooks
    void playCookwareCookBeginAnimation();
    void playCookwareSandglassSpeedUpAnimation();
    bool isCookwareSandglassSpeedUpAnimating() const { return isSandglassSpeedUpAnimating_; }
    void runAfterCookwareSandglassSpeedUpFinished(std::function<void()> call);  // at once when none runs
    // The clock of a generator runs from one share that is left to another, in percent. Answers the seconds
    // that it takes.
    float runClockSpeedUpProgressAction(float from, float to, bool isCompleted, std::function<void()> done);
    // A charge of flambe mode in two steps: first the fires go out, then they are lit anew.
    void prepareFlambeModeCharge();
    bool playFlambeModeCharge();  // false when there is nothing to wait for
    void finishFlambeModeCharge();

    // --- What the board does with it. Points are places on the item layer. Most answer the seconds until the
    // item can be used again. The item's data has changed before.
    void runTapAction();
    float runMoveAction(engine::Vec2 target);
    float runUpgradeAction(float delay);
    float runChargeAction();
    float runChangeAction();
    void runDismissAction(engine::Vec2 target);  // and leaves
    float runDestoryAction(bool isBouncing);     // the board removes it afterwards
    float runRollbackAction();
    float runCancelAction();
    float runSubmitOrderAction(engine::Vec2 target, float scale);  // and leaves
    void runBubbleDisappearAction(engine::Vec2 position);          // and leaves
    float runUnlockBubbleAction();
    void runUnlockAction(float delay);  // one step of its lock is gone
    void runAreaUnlockAction(float delay);
    float runAccelerateAction();
    float runAddBoostCapacityAction(int capacity, int bubbleLevel, float delay);

    // --- How it comes
    float runProduceAction(const MergeTilePos* source, engine::Vec2 from, engine::Vec2 to, float delay);
    float runProduceAction(float delay);  // grows in its place
    float runPopAction(engine::Vec2 from, engine::Vec2 to);
    float runRewardAction(engine::Vec2 from, engine::Vec2 to, float delay);
    void runCreateAction(float delay, bool isSuper);

    // --- Hints
    void showHintAnimation();  // a glow: what is dragged over it can be used with it
    void hiddenHintAnimation();
    void runHintAction(const MergeTilePos* partner, engine::Vec2 direction);
    void runMergeHintAction(const MergeTilePos* partner, engine::Vec2 direction);
    void runLockedHintAction();
    void runInventoryHintAction();
    void stopHintAction();

    void onEnter() override;
    void onExit() override;
    void update(float seconds) override;

private:
    // What hangs around the picture. A mark exists while it is shown.
    enum Mark : int {
        kMarkFire,
        kMarkProduce,
        kMarkCookShine,
        kMarkShine,
        kMarkEnergy,
        kMarkClock,
        kMarkSandglass,
        kMarkMax,
        kMarkUses,
        kMarkCapacity,
        kMarkExclamation,
        kMarkTag,
        kMarkBubble,
        kMarkBubbleTime,
        kMarkLock,
        kMarkHint,
        kMarkChecked,
        kMarkOccupied,
        kMarkCookDone,
        kMarkCooking,
        kMarkCount,
    };
    struct Spot;     // where a mark hangs
    struct Cooking;  // how a kind of cookware works
    using Timer = MergeItemTimer::Kind;
    struct Burst {
        int zOrder = 6;
        float wait = 0;  // after its end, until it goes
        float scale = 1;
        std::string skin{};
    };

    bool initWithData(MergeItemData* item);

    // --- The picture: a still one, or an animation in its place
    void updatePicture();
    void updatePictureLook();
    engine::Node* getPicture() const;
    void tintPicture(engine::Color3 color) const { getPicture()->setColor(color); }

    // --- Marks. An empty name, the file 0 and a number below 1 hide them.
    static const Spot& spotOf(Mark mark);
    void add(Mark mark, engine::Node* node);
    void hide(Mark mark);
    void hideMarks();  // all that hang around the picture; its timer stops
    void showFrame(Mark mark, const std::string& name);
    void showBeckoning(Mark mark, const std::string& name);
    void showNumber(Mark mark, int number, const std::string& ground, const std::string& digits);
    UISpineAnimation* showAnimation(Mark mark, int fileID, const std::string& name = "Idle",
                                    bool loops = true);
    void setDimmed(bool isDimmed);

    void updateLocks();
    void updateMarks();
    void updateProduce();
    void showEnergy();
    void updateEnergy();
    void updateCookware();
    void updateFire();

    // --- The timer that the player sees
    void updateTimer();
    void forgetCharge();
    void startTimer();
    void createBubbleTime();
    void createClock();
    void createCookingProgress();
    void showTime();
    void finishTimer();

    const Cooking& getCooking() const;
    const char* getCookingAnimation() const;
    void finishSandglassSpeedUp();

    // --- What the actions share
    void runLater(float delay, std::function<void()> call);
    void runWay(engine::Action* way);  // to another place: in place of the last one, beside all that it shows
    void runIconAction(float scale, engine::Action* action);  // from this scale, in place of all others
    float runNewLookAction(engine::Action* away, engine::Action* back);
    void restIcon();
    void restContent();
    float playBurst(int fileID, const std::string& animation, const Burst& burst);  // answers its seconds
    void playCreation(bool isSuper);
    void floatCapacity(int capacity);
    void dropLock();
    void runHintLoop(engine::Action* loop);

    engine::Ptr<MergeItemData> itemData_;
    // The picture and its marks lean and swing together; within, the picture and its bubble bounce.
    engine::Ptr<engine::Node> contentNode_, iconNode_;
    engine::Ptr<engine::Sprite> iconSprite_;
    engine::Ptr<UISpineAnimation> iconAnimation_;  // in its place
    std::array<engine::Ptr<engine::Node>, kMarkCount> marks_;
    engine::Ptr<engine::ProgressTimer> clockProgress_;
    engine::Ptr<tandrel2d::TDLabelSpriteFrame> bubbleTime_;
    engine::Ptr<ProgressNode> cookingProgress_;

    MergeItemTimer timer_;
    bool isAccelerating_ = false;
    bool isHintShown_ = false;
    bool isFlambeChargePending_ = false;
    bool isSandglassSpeedUpAnimating_ = false;
    std::vector<std::function<void()>> sandglassFinishedCallbacks_;
};

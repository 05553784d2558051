#pragma once

#include <functional>

#include "engine/input/Listener.h"
#include "engine/menu/Menu.h"
#include "merge/board/MergeItemNode.h"
#include "ui/CommonItems.h"
#include "ui/CommonVideoItem.h"
#include "ui/TimerLabel.h"
#include "ui/TipNode.h"

// A bubble above an item with what the player can do with it. Its host fills the call-backs, adds it above
// the board and shows it with `showAction`; a touch beside it reaches what lies there.
class MergeItemPanel : public TipNode {
public:
    std::function<void()> onTouchOutside;

    MergeItemNode* getItemNode() const { return itemNode_; }

    void showAction(engine::Vec2 position) override;
    void hiddenAction() override;  // and leaves

protected:
    using TipNode::TipNode;
    bool initPanel(MergeItemNode* node);                  // false without one
    void placeButton(engine::MenuItem* button, float y);  // in the middle, above the lower edge

    engine::Ptr<MergeItemNode> itemNode_;
    engine::Ptr<engine::Menu> menu_;

private:
    void enableTouch();
    void disableTouch();
    bool onTouchBegan(const engine::Touch* touch) const;

    engine::Ptr<engine::TouchListener> touchListener_;
};

// Offers to end the wait for a box, to free an item from its bubble, or to collect one that can't grow.
class MergeItemTipPanel : public MergeItemPanel {
public:
    static MergeItemTipPanel* create(MergeItemNode* node);  // null without one

    std::function<bool(MergeItemNode*)> onVideoAction;  // answers whether the video starts
    std::function<void(MergeItemNode*)> onCoinsAction, onCollectAction;

    void onUpdateVideoAdStatus();  // for the video's owner: there may be one now

    MergeItemTipPanel();

private:
    bool initPanel(MergeItemNode* node);
    void build(const char* titleKey, float height);
    void showTime();
    void showVideo();
    void showCoins();
    void showCollect();
    int getCoins() const;  // in diamonds
    void updateCoins();

    engine::Ptr<CommonVideoItem> video_;  // null when none is offered
    engine::Ptr<CommonDiamondsItem> coins_;
    int shownPrice_ = -1;
};

// Shows what cookware is going to cook, and starts it.
class MergeItemCookPanel : public MergeItemPanel {
public:
    static MergeItemCookPanel* create(MergeItemNode* node);  // null without one

    std::function<void(MergeItemNode*)> onCookAction;

    CommonTitleItem* getCookItem() const { return cookItem_; }

    MergeItemCookPanel();

private:
    bool initPanel(MergeItemNode* node);
    void createDish();
    void createCookButton();

    engine::Ptr<CommonTitleItem> cookItem_;
};

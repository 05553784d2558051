#pragma once

#include "data/merge/MiniMergeData.h"
#include "framework/sprite/TDLabelSpriteFrame.h"
#include "framework/sprite/TDSpriteFrameManager.h"
#include "main/MainMenuItem.h"
#include "merge/orders/MergeLiveOpsPanel.h"
#include "ui/ProgressNode.h"
#include "ui/SpriteExt.h"

// The small views of the mini-merge event. The buttons of its window show frames of the window's sheet.

// The button on the home screen; its badge counts the items that wait.
class MiniMergeMainItem {
public:
    static MainMenuItem* create();
};

// Under the event's board: the next of the items that wait.
class MiniMergeInventoryItem : public MenuItemSpriteExt {
public:
    static MiniMergeInventoryItem* create(const Callback& callback) {
        return engine::create<MiniMergeInventoryItem>(callback);
    }
    MiniMergeInventoryItem();
    bool init(const Callback& callback);

    void updateItem(bool animated);
    engine::Vec2 getReminderPosition() override { return design(engine::Vec2{220, 220}); }

private:
    using MenuItemSpriteExt::init;

    const engine::Ptr<MiniMergeData> event_;
    engine::Ptr<SpriteExt> item_;  // null until there is one
};

// To the book: how many levels are in it, and how many rewards wait.
class MiniMergeCollectionItem : public MenuItemSpriteExt {
public:
    static MiniMergeCollectionItem* create(const Callback& callback) {
        return engine::create<MiniMergeCollectionItem>(callback);
    }
    MiniMergeCollectionItem();
    bool init(const Callback& callback);

    void updateItem();
    engine::Vec2 getReminderPosition() override { return design(engine::Vec2{180, 155}); }

private:
    using MenuItemSpriteExt::init;

    const engine::Ptr<MiniMergeData> event_;
    engine::Ptr<tandrel2d::TDLabelSpriteFrame> count_;
};

// Beside the customers, where the items that they pay land.
class MiniMergePanel : public MergeLiveOpsPanel {
public:
    static MiniMergePanel* create(const Callback& callback);
    MiniMergePanel();

    void updatePanel(bool animated) override;
    // An item that flies here is counted when it lands.
    void beginCollect() { ++itemsInFlight_; }
    void finishCollect();
    engine::Vec2 getCollectPosition() const override;
    int getRemainSeconds() override { return event_->getRemainSeconds(); }
    engine::Vec2 getReminderPosition() override { return design(engine::Vec2{415, 158}); }

protected:
    void createTimer() override;

private:
    bool initPanel(const Callback& callback);

    const engine::Ptr<MiniMergeData> event_;
    tandrel2d::TDSpriteFrameLoader sheet_;
    engine::Ptr<ProgressNode> progress_;
    int itemsInFlight_ = 0;
};

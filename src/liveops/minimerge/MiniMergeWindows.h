#pragma once

#include "common/Types.h"
#include "liveops/EventWindows.h"
#include "ui/StagedAlert.h"

// The windows around that of the mini-merge event.

// The event begins, its book is full, or its time is over.
class MiniMergeStateAlert : public EventStateAlert {
public:
    enum Status : int { Start = 1, Finish, Timeout };

    static MiniMergeStateAlert* createStartAlert() { return createAlert<MiniMergeStateAlert>(Start); }
    static MiniMergeStateAlert* createFinishAlert() { return createAlert<MiniMergeStateAlert>(Finish); }
    static MiniMergeStateAlert* createTimeoutAlert() { return createAlert<MiniMergeStateAlert>(Timeout); }
    explicit MiniMergeStateAlert(Status status);

    bool createView() override;

private:
    const Status status_;
};

class MiniMergeHelpAlert : public StagedAlert {
public:
    static MiniMergeHelpAlert* create() { return createAlert<MiniMergeHelpAlert>(); }
    MiniMergeHelpAlert() : StagedAlert(3000) {}

    bool createView() override;
};

// Asks whoever leaves an event that is over while items still wait.
class MiniMergeFinalAlert : public AlertBoard {
public:
    static MiniMergeFinalAlert* create() { return createAlert<MiniMergeFinalAlert>(); }
    MiniMergeFinalAlert();

    std::function<void()> quitCallback;

    bool createView() override;

private:
    engine::Node* createRemainItemNode(ItemID itemID, int itemLevel, int count) const;
    void createList();
};

#pragma once

#include "ui/AlertBoard.h"

// A newer version waits in the store.
class UpdateReminderAlert : public AlertBoard {
public:
    static UpdateReminderAlert* create() { return createAlert<UpdateReminderAlert>(); }
    UpdateReminderAlert();

    bool createView() override;

private:
    void updateMenuItemAction();
};

// The thanks for an update. Only its claim button closes it.
class UpdateRewardAlert : public AlertBoard {
public:
    static UpdateRewardAlert* create() { return createAlert<UpdateRewardAlert>(); }
    UpdateRewardAlert();

    bool createView() override;
    void onKeyBackClicked() override {}

private:
    void claimMenuItemAction();

    engine::Ptr<engine::Node> energyIcon_;  // the reward flies from it
};

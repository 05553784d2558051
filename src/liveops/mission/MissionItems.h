#pragma once

#include "framework/sprite/TDSpriteFrameManager.h"
#include "main/MainMenuItem.h"
#include "merge/orders/MergeLiveOpsPanel.h"
#include "ui/CommonItems.h"
#include "ui/HelpAlert.h"
#include "ui/ProgressNode.h"

class MissionTask;

int secondsOfMissions();  // until the week ends; below 0 while the time isn't known

// The button on the home screen.
class MissionItem : public MainMenuItem {
public:
    static MissionItem* create();
    void onEnter() override;
};

// The panel beside the customers.
class MissionPanel : public MergeLiveOpsPanel {
public:
    static MissionPanel* create(const Callback& callback);

    void updatePanel(bool animated) override;
    void onEnter() override;
    void onExit() override;
    engine::Vec2 getReminderPosition() override;

private:
    bool initPanel(const Callback& callback);

    tandrel2d::TDSpriteFrameLoader sheet_;
    engine::Ptr<CommonTitleItem> claim_;  // a sign, no button
};

class MissionHelpAlert : public HelpAlert {
public:
    static MissionHelpAlert* create() { return createAlert<MissionHelpAlert>(); }
    MissionHelpAlert();
};

// Drops in from above when a task is done, fills its bar and leaves.
class MissionCompletedPanel : public engine::Node {
public:
    static constexpr int kTag = 56789;  // one at a time

    static MissionCompletedPanel* create(MissionTask* task, float scale) {
        return engine::create<MissionCompletedPanel>(task, scale);
    }
    bool init(MissionTask* task, float scale);
    ~MissionCompletedPanel() override;

    void showAction();

private:
    using engine::Node::init;
    void showBackground(const char* file);
    void showActionDone();
    void showCompleted();
    void leave();

    tandrel2d::TDSpriteFrameLoader sheets_;
    engine::Ptr<MissionTask> task_;
    engine::Ptr<engine::Node> background_;
    engine::Ptr<ProgressNode> bar_;
    engine::Ptr<LocalizedLabel> title_;
};

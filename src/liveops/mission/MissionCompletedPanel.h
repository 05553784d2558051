#pragma once

#include "data/events/MissionTask.h"
#include "framework/sprite/TDSpriteFrameManager.h"
#include "ui/LocalizedLabel.h"
#include "ui/ProgressNode.h"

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
    void leave();  // by itself, or before its time

private:
    using engine::Node::init;
    void showBackground(const char* file);
    void showActionDone();
    void showCompleted();

    tandrel2d::TDSpriteFrameLoader sheets_;
    engine::Ptr<MissionTask> task_;
    engine::Ptr<engine::Node> background_;
    engine::Ptr<ProgressNode> bar_;
    engine::Ptr<LocalizedLabel> title_;
};

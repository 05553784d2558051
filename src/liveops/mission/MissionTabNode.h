#pragma once

#include "data/events/MissionTask.h"
#include "ui/RadioMenuItem.h"
#include "ui/SpriteExt.h"

// The tab of one day.
class MissionTabNode : public RadioMenuItem {
public:
    static MissionTabNode* create(MissionGroup* group, const Callback& callback);

    int getDay() const { return group_->getDay(); }
    void refresh();
    void switchMenuItem(bool isOn) override;

    engine::Vec2 getReminderPosition() override;
    float getReminderScale() override { return 0.85f; }

private:
    engine::Ptr<MissionGroup> group_;
    engine::Ptr<SpriteExt> locks_[2];  // while off and on
};

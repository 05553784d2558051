#pragma once

#include <tuple>

#include "data/events/MissionTask.h"
#include "engine/menu/Menu.h"
#include "ui/MenuItemSpriteExt.h"
#include "ui/ProgressNode.h"

// What the views of a mission have in common. They show frames of the sheets "MissionTask" and "RewardNode".
namespace mission {
std::string title(const MissionTask* task);
engine::Node* medals(int count);
engine::Node* reward(Reward* reward);
ProgressNode* progressBar();
}  // namespace mission

// One task in the list of a day: to do, done, or paid. All of it is a button.
class MissionCell : public engine::Node {
public:
    static constexpr engine::Size kSize{1362, 264};

    static MissionCell* create(MissionTask* task) { return engine::create<MissionCell>(task); }
    bool init(MissionTask* task);

    std::function<void(MissionCell*)> clickCallback;

    MissionTask* getMissionTask() const { return task_; }
    void refresh();

    // Middles of the pictures, in points of this node.
    engine::Vec2 getMedalPosition() const;
    engine::Vec2 getRewardPosition() const;

private:
    using engine::Node::init;
    struct Look;

    void addPrizes();
    void addLock();

    engine::Ptr<MissionTask> task_;
    engine::Ptr<engine::Menu> menu_;
    engine::Ptr<MenuItemSpriteExt> item_;
    engine::Ptr<engine::Node> paper_;
    std::tuple<MissionID, int, bool, bool> shown_;
};

// The tasks of one day: what can be claimed first, what has been claimed last.
class MissionTaskPanel : public engine::Node {
public:
    static MissionTaskPanel* create(MissionGroup* group) { return engine::create<MissionTaskPanel>(group); }
    bool init(MissionGroup* group);

    std::function<void(MissionCell*, int)> clickCellCallback;  // with the day

    void runShowCellsAction();  // one pops in after another
    void refresh();             // what was claimed glides to the end

private:
    using engine::Node::init;
    void sortCells();
    void runSortAction();

    engine::Vector<MissionCell*> cells_;
};

#include "liveops/mission/MissionCell.h"

#include <tuple>

#include "config/MissionCfg.h"
#include "engine/action/Composite.h"
#include "engine/action/Easing.h"
#include "engine/action/InstantActions.h"
#include "framework/action/TDActions.h"
#include "framework/sprite/TDLabelSpriteFrame.h"
#include "framework/view/Tell.h"
#include "ui/Format.h"
#include "ui/Look.h"
#include "ui/RewardNode.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr Size kPrize{155, 164};
constexpr float kMedalX = -310, kRewardX = -120, kPrizeY = 8;  // from the middle of the right edge
constexpr Color3 kDimmed{170, 170, 255};

constexpr TextLook kClaim{.size = 100, .outline = 0x0e8000ff, .shadow = 0x0e8000ff};

// The list
constexpr Size kList{1390, 1340};
constexpr float kFirstY = 1200, kPitch = 265;
constexpr int kTopZOrder = 99;
constexpr float kInterval = 0.08f, kAppear = 0.2f;  // one cell after the other
constexpr float kUntilSort = 0.3f, kSort = 0.5f;

int rank(const MissionTask* task) { return task->isCanClaim() ? 0 : task->isClaimed() ? 2 : 1; }

float slotY(int index) { return design(kFirstY - kPitch * index); }

Node* prize(Node* picture, int count) {
    Node* const node = group(kPrize);
    node->setCascadeColorEnabled(true);
    put(node, picture, anchor::middle, {0, 18});
    put(node, TDLabelSpriteFrame::create(std::to_string(count), "MissionTask/RewardNumber/"), anchor::bottom,
        {0, 10});
    return node;
}

}  // namespace

// --- Pieces ---

std::string mission::title(const MissionTask* task) {
    const std::string key = "Mission_" + std::to_string(task->getMissionID()) + ".title";
    const char* const form = task->getMissionID() != kMissionLogin ? "" : task->getTarget() == 1 ? "1" : "2";
    return util::Format(text(key + form), task->getTarget());
}

Node* mission::medals(int count) { return prize(frame("MissionTask/icon_medal.png"), count); }

Node* mission::reward(Reward* reward) {
    RewardNode* const picture = RewardNode::create(reward, false);
    if (!picture) return group(kPrize);
    picture->setScale(0.7f);
    picture->enlargeSmallIcon();
    return prize(picture, reward->getCount());
}

ProgressNode* mission::progressBar() {
    ProgressNode* const bar = ProgressNode::create({.backgroundFrame = "MissionTask/progressBg_1.png",
                                                    .barFrame = "MissionTask/progressBg_2.png",
                                                    .labelPrefix = "MissionTask/ProgressNumber/",
                                                    .backgroundWidth = 590,
                                                    .barWidth = 590,
                                                    .minBarWidth = 60});
    bar->setCascadeColorEnabled(true);
    return bar;
}

// --- A task ---

struct MissionCell::Look {
    const char* background;
    float iconX, titleSize, titleY;
    uint32_t titleColor;
};

bool MissionCell::init(MissionTask* task) {
    task_ = task;
    setContentSize(design(kSize));
    setCascadeColorEnabled(true);
    menu_ = Menu::create();
    menu_->setContentSize(getContentSize());
    put(this, menu_.get(), anchor::bottomLeft)->setAnchorPoint(anchor::bottomLeft);
    item_ =
        MenuItemSpriteExt::create(group(kSize), onClick([this] { tell(clickCallback, this); }), Size::zero);
    item_->setSelectedScaleOffset(0.02f);
    put(menu_.get(), item_.get(), anchor::middle);
    refresh();
    return true;
}

void MissionCell::refresh() {
    const std::tuple now{task_->getMissionID(), task_->getCount(), task_->isClaimed(), task_->isLocked()};
    if (now == std::exchange(shown_, now) && paper_) return;
    static constexpr Look kToDo{"LiveOps/Mission/MissionCellBg_1.webp", 120, 70, 190, 0x0b6497ff};
    static constexpr Look kDone{"LiveOps/Mission/MissionCellBg_2.webp", 140, 60, 75, 0x0b6900ff};
    static constexpr Look kPaid{"LiveOps/Mission/MissionCellBg_2.webp", 120, 70, 140, 0x0b6900ff};
    const Look& look = task_->isClaimed() ? kPaid : task_->isCanClaim() ? kDone : kToDo;

    if (paper_) paper_->removeFromParent();
    paper_ = put(item_.get(), picture(look.background), anchor::middle);
    paper_->setCascadeColorEnabled(true);
    put(paper_.get(), frame("MissionTask/Icon/" + std::to_string(task_->getMissionID()) + ".png"),
        anchor::bottomLeft, {look.iconX, 140});
    put(paper_.get(), label(mission::title(task_), {.size = look.titleSize, .color = look.titleColor}, {640}),
        anchor::bottomLeft, {550, look.titleY});

    if (task_->isClaimed()) {
        put(paper_.get(), frame("MissionTask/icon_mark.png"), anchor::bottomRight, {-215, 140});
        paper_->setColor(kDimmed);
        return;
    }
    if (task_->isCanClaim()) {
        put(paper_.get(), label(text("Common.Claim"), kClaim, {500}), anchor::bottomLeft, {550, 175});
    } else {
        ProgressNode* const bar = put(paper_.get(), mission::progressBar(), anchor::bottomLeft, {550, 90});
        bar->updateProgress(task_->getCount(), task_->getTarget(), false);
    }
    addPrizes();
    if (task_->isLocked()) addLock();
}

void MissionCell::addPrizes() {
    put(paper_.get(), mission::medals(task_->getMedals()), anchor::right, {kMedalX, kPrizeY});
    put(paper_.get(), mission::reward(task_->getReward()), anchor::right, {kRewardX, kPrizeY});
}

void MissionCell::addLock() {
    put(paper_.get(), frame("MissionTask/icon_lock.png"), anchor::bottomRight, {-25, 210});
    paper_->setColor(kDimmed);
}

Vec2 MissionCell::getMedalPosition() const { return design(Vec2{kSize.width + kMedalX, 140}); }
Vec2 MissionCell::getRewardPosition() const { return design(Vec2{kSize.width + kRewardX, 140}); }

// --- The tasks of a day ---

bool MissionTaskPanel::init(MissionGroup* group) {
    setContentSize(design(kList));
    for (MissionTask* const task : group->getMissions()) {
        MissionCell* const cell = MissionCell::create(task);
        cell->clickCallback = [this, day = group->getDay()](MissionCell* clicked) {
            if (clickCellCallback) clickCellCallback(clicked, day);
        };
        cells_.append(cell);
    }
    sortCells();
    for (int i = 0; i < cells_.size(); ++i) {
        put(this, cells_[i], anchor::bottom, {}, kTopZOrder - i)->setPositionY(slotY(i));
    }
    return true;
}

void MissionTaskPanel::sortCells() {
    const auto place = [](const MissionCell* cell) {
        const MissionTask* const task = cell->getMissionTask();
        return std::tuple(rank(task), task->getMissionID());
    };
    cells_.sort([&](const MissionCell* a, const MissionCell* b) { return place(a) < place(b); });
}

void MissionTaskPanel::runShowCellsAction() {
    for (int i = 0; i < cells_.size(); ++i) {
        MissionCell* const cell = cells_[i];
        cell->stopAllActions();
        cell->setPositionY(slotY(i));
        cell->setVisible(false);
        cell->setOpacity(0);
        cell->setScale(0.7f);
        cell->runAction(
            Sequence::create(Delay::create(kInterval * i), Show::create(),
                             Together::create(Ease::create(FadeTo::in(kAppear), ease::sineOut),
                                              Ease::create(ScaleTo::create(kAppear, 1), ease::backOut))));
    }
}

void MissionTaskPanel::refresh() {
    for (MissionCell* const cell : cells_) cell->refresh();
    runSortAction();
}

void MissionTaskPanel::runSortAction() {
    const Vector<MissionCell*> before = cells_;
    sortCells();
    for (int i = 0; i < cells_.size(); ++i) {
        if (cells_[i] == before[i]) continue;
        cells_[i]->setLocalZOrder(kTopZOrder - i);
        cells_[i]->runAction(Sequence::create(Delay::create(kUntilSort),
                                              Ease::create(TDMoveY::create(kSort, slotY(i)), ease::sineOut)));
    }
}

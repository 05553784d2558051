#include "liveops/mission/MissionProgressPanel.h"

#include <algorithm>

#include "data/Current.h"
#include "framework/view/Tell.h"
#include "liveops/mission/MissionCell.h"
#include "ui/Look.h"
#include "ui/NodeUtil.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr const char* kDigits = "MissionAlert/RewardNumber/";
constexpr int kSteps = MissionConstant::kRewardTotalCount;
constexpr float kBarX = -30, kBarY = 145, kMedalX = -560, kBoxX = 530, kTargetY = 35;
constexpr float kFirstRewardX = -325, kRewardPitch = 195;

bool isPlainCount(RewardType type) {
    return type == kRewardCoin || type == kRewardEnergy || type == kRewardDiamond;
}

}  // namespace

// --- A reward ---

bool MissionRewardNode::init(Reward* reward) {
    setContentSize(design(Size{180, 200}));
    reward_ = put(this, RewardNode::create(reward, false), anchor::middle, {0, 20});
    reward_->setScale(0.7f);
    reward_->enlargeSmallIcon();
    const std::string count =
        (isPlainCount(reward->getType()) ? "" : "x") + std::to_string(reward->getCount());
    count_ = put(this, TDLabelSpriteFrame::create(count, kDigits), anchor::middle, {0, -70});
    return true;
}

void MissionRewardNode::updateNode(bool isClaimed) {
    reward_->setOpacity(isClaimed ? 200 : 255);
    count_->setVisible(!isClaimed);
    mark(mark_, isClaimed, this, "MissionAlert/icon_mark.png", anchor::middle, {0, -50});
    if (mark_) mark_->setScale(0.8f);
}

// --- The bar ---

MissionProgressPanel::MissionProgressPanel() : missions_(&current::missions()) {}

bool MissionProgressPanel::init() {
    setContentSize(design(Size{1300, 420}));
    bar_ = put(this,
               ProgressNode::create({.backgroundFrame = "MissionAlert/progressBg_1.png",
                                     .barFrame = "MissionAlert/progressBg_2.png",
                                     .backgroundWidth = 980,
                                     .barWidth = 980}),
               anchor::bottom, {kBarX, kBarY});
    bar_->didUpdateCallback = [this] { tell(updateProgressCallback); };
    put(this, frame("MissionAlert/progressBg_3.png"), anchor::bottom, {kBarX, kBarY});
    medal_ = put(this, frame("MissionAlert/icon_medal.png"), anchor::bottom, {kMedalX, 155});
    total_ = put(this, TDLabelSpriteFrame::create("0", kDigits), anchor::bottom, {kMedalX, kTargetY});

    menu_ = Menu::create();
    menu_->setContentSize(getContentSize());
    put(this, menu_.get(), anchor::bottomLeft, {}, 99)->setAnchorPoint(anchor::bottomLeft);
    box_ = MenuItemSpriteExt::create("MissionAlert/icon_box_1.png", "MissionAlert/icon_box_1.png",
                                     "MissionAlert/icon_box_2.png", onClick([this] { tell(boxCallback); }));
    put(menu_.get(), box_.get(), anchor::bottom, {kBoxX, 175});
    addTarget(kSteps, kBoxX);

    for (int step = 1; step < kSteps; ++step) {
        const float x = kFirstRewardX + kRewardPitch * (step - 1);
        addTarget(step, x);
        const Vector<Reward*> rewards = missions_->getRewards(step);
        if (rewards.empty()) continue;
        rewards_[step] = put(this, MissionRewardNode::create(rewards.first()), anchor::bottom, {x, 310});
    }
    refresh();
    return true;
}

void MissionProgressPanel::addTarget(int step, float x) {
    put(this, TDLabelSpriteFrame::create(std::to_string(missions_->getTargetMedals(step)), kDigits),
        anchor::bottom, {x, kTargetY});
}

float MissionProgressPanel::fractionOf(int medals) const {
    int previous = 0;
    for (int step = 1; step <= kSteps; ++step) {
        const int target = missions_->getTargetMedals(step);
        if (medals < target) {
            const float part = static_cast<float>(medals - previous) / std::max(1, target - previous);
            return (step - 1 + part) / kSteps;
        }
        previous = target;
    }
    return 1;
}

void MissionProgressPanel::updateProgress(bool animated) {
    total_->setString(std::to_string(missions_->getMedals()));
    bar_->updateProgress(fractionOf(missions_->getMedals()), animated);
}

void MissionProgressPanel::refresh() {
    box_->setEnabled(!missions_->isClaimedReward(kSteps));
    for (const auto& [step, reward] : rewards_) reward->updateNode(missions_->isClaimedReward(step));
    updateProgress(false);
}

Vec2 MissionProgressPanel::getMedalPosition() const { return NodeUtil::convertToWorldSpace(medal_); }
Vec2 MissionProgressPanel::getBoxPosition() const { return NodeUtil::convertToWorldSpace(box_); }

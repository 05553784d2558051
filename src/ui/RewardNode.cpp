/*
 * Builds the picture of a reward and, when wanted, a count label under it. Creation loads the
 * sheet, picks the icon by the reward's type and then adds the label. The amount lives in the
 * reward, not in the node: the label only shows what it was when createCount last ran, so a change
 * means building it anew. The label may be absent, so the methods that touch it check for it or
 * make it.
 */
#include "ui/RewardNode.h"

#include "framework/sprite/TDLabelSpriteFrame.h"
#include "ui/Look.h"
#include "ui/MergeItemRes.h"
#include "ui/SeasonPassTheme.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr Size kSize{240, 240};
constexpr float kItemScale = 1.1f;
constexpr float kPointSize = 210;
constexpr float kCountY = -15, kCountGap = 8;
constexpr ByLanguage kCountWidth{300,
                                 {{kLanguageSimplifiedChinese, 270},
                                  {kLanguageTraditionalChinese, 270},
                                  {kLanguageKorean, 270},
                                  {kLanguageJapanese, 270},
                                  {kLanguageThai, 270},
                                  {kLanguageVietnamese, 270}}};

}  // namespace

RewardNode* RewardNode::create(Reward* reward, bool showsCount) {
    return createWith<RewardNode>([&](RewardNode& node) { return node.init(reward, showsCount); });
}

bool RewardNode::init(Reward* reward, bool showsCount) {
    // Creation fails without a reward, so the other methods read reward_ without a check.
    if (!reward) return false;
    reward_ = reward;
    sheet_.load("Common/RewardNode", kTextureWebp);
    setContentSize(design(kSize));
    setCascadeColorEnabled(true);
    icon_ = put(this, createIcon(), anchor::middle);
    if (showsCount) createCount();
    return true;
}

Node* RewardNode::createIcon() const {
    switch (reward_->getType()) {
        case kRewardCoin: return frame("RewardNode/coins.png");
        case kRewardDiamond: return frame("RewardNode/diamond.png");
        case kRewardEnergy: return frame("RewardNode/energy.png");
        case kRewardItem: return itemPicture(reward_->getItemID(), reward_->getItemLevel(), kItemScale);
        case kRewardCookingBoost: return frame("Common/icon_accelerate.png");
        case kRewardSeasonPassExp: return seasonPassPoint(kPointSize);
        // Other types get an empty sprite, so that icon_ is still a node the scale methods can
        // work on.
        default: return SpriteExt::create();
    }
}

void RewardNode::enlargeSmallIcon() {
    switch (getType()) {
        case kRewardEnergy:
        // The factor multiplies the present scale, so calling this twice enlarges by 1.44.
        case kRewardDiamond: return scaleRewardIcon(1.2f);
        case kRewardCookingBoost: return scaleRewardIcon(1.32f);
        default: return;
    }
}

// --- Count ---

void RewardNode::createCount() {
    // 50 coins read "50", 50 diamonds "x50".
    const std::string amount = (getType() == kRewardCoin ? "" : "x") + std::to_string(getCount());
    if (count_) count_->removeFromParent();
    count_ = put(
        this,
        GridNode::create(design(kCountGap), TDLabelSpriteFrame::create(amount, "RewardNode/RewardNumber/")),
        anchor::bottom, {0, kCountY});
    count_->setVAlignment(GridNode::Bottom);
    // Each rebuild returns to this width, so one given to setCountPerfectWidth lasts only until
    // the next updateRewardCount.
    count_->setPerfectWidth(design(kCountWidth));
}

void RewardNode::updateRewardCount(int count) {
    // The reward must change first, as createCount reads the amount from it.
    reward_->setCount(count);
    createCount();
}

void RewardNode::showCount() {
    if (!count_) createCount();
    count_->setVisible(true);
}

void RewardNode::hiddenCount() {
    if (count_) count_->setVisible(false);
}

void RewardNode::setCountPerfectWidth(float width) {
    if (count_) count_->setPerfectWidth(width);
}

#include "merge/orders/MergeOrderRewardNode.h"

#include <algorithm>

#include "ui/Look.h"
#include "ui/MergeItemRes.h"
#include "ui/NodeUtil.h"
#include "ui/SeasonPassTheme.h"

using namespace engine;
using namespace tandrel2d;

namespace {

// Without a frame the icon is the item's, or made otherwise.
struct Icon {
    OrderRewardType type;
    const char* frame;
    float scale;
    const char* sheet;  // "": always loaded
};
constexpr const char* kLeaderboardSheet = "LiveOps/Leaderboard/LeaderboardEntry";
constexpr Icon kIcons[] = {
    {kOrderRewardCoins, "MergeGameLayer/Order/icon_coin.png", 1, ""},
    {kOrderRewardItem, "", 0.3f, ""},
    {kOrderRewardChefMedals, "LeaderboardEntry/medal.png", 0.54f, kLeaderboardSheet},
    {kOrderRewardLeaderboard, "LeaderboardEntry/star.png", 1, kLeaderboardSheet},
    {kOrderRewardSmile, "MergeGameLayer/Order/icon_smile.png", 0.7f, ""},
    {kOrderRewardPinataParty, "PinataPartyPanel/icon_bat.png", 0.65f, "LiveOps/PinataParty/PinataPartyPanel"},
    {kOrderRewardMiniMerge, "", 0.55f, "MergeLayer/MergeItem/MergeItemMiniMerge"},
};
constexpr float kCapacityBubbleScale = 0.33f;
constexpr float kPointSize = 65 * 1.2f;

constexpr Size kStarSize{84, 100}, kEventSize{80, 80};
constexpr float kRowHeight = 80, kSmileRowHeight = 100, kIconX = 40, kCountX = 80, kCountWidth = 130;
constexpr const char* kDigits = "MergeGameLayer/Order/RewardNumber/";
constexpr const char* kSmileDigits = "MergeGameLayer/Order/Number/";

}  // namespace

MergeOrderRewardNode* MergeOrderRewardNode::create(MergeOrderReward* reward) {
    return createWith<MergeOrderRewardNode>(
        [reward](MergeOrderRewardNode& node) { return node.initNode(reward); });
}

bool MergeOrderRewardNode::initNode(MergeOrderReward* reward) {
    if (!reward) return false;
    reward_ = reward;
    switch (reward->getRewardType()) {
        case kOrderRewardLeaderboard: createStar(); break;
        case kOrderRewardPinataParty:
        case kOrderRewardMiniMerge:
        case kOrderRewardSeasonPass: createEventReward(); break;
        default: createReward();
    }
    return true;
}

// Null for a reward that has none.
Node* MergeOrderRewardNode::createIcon() {
    const OrderRewardType type = reward_->getRewardType();
    if (type == kOrderRewardSeasonPass) return seasonPassPoint(kPointSize);
    const Icon* const icon = std::ranges::find(kIcons, type, &Icon::type);
    if (icon == std::end(kIcons)) return nullptr;
    if (*icon->sheet) sheet_.load(icon->sheet, kTextureWebp);
    const bool isBubble = type == kOrderRewardItem && reward_->getItemID() == kItemCapacityBubble;
    const float scale = isBubble ? kCapacityBubbleScale : icon->scale;
    if (!*icon->frame) return itemPicture(reward_->getItemID(), reward_->getItemLevel(), scale);
    Node* const made = frame(icon->frame);
    made->setScale(scale);
    return made;
}

void MergeOrderRewardNode::createStar() {
    setContentSize(design(kStarSize));
    icon_ = createIcon();
    put(this, frame("LeaderboardEntry/star_bg.png"), anchor::middle);
    put(this, icon_.get(), anchor::bottomLeft, {42, 55});
}

void MergeOrderRewardNode::createEventReward() {
    setContentSize(design(kEventSize));
    icon_ = put(this, createIcon(), anchor::middle);
    count_ = put(this, TDLabelSpriteFrame::create(std::to_string(reward_->getCount()), kDigits),
                 anchor::bottom, {0, 10});
    count_->setScale(0.75f);
}

void MergeOrderRewardNode::createReward() {
    const bool isSmile = reward_->getRewardType() == kOrderRewardSmile;
    const float height = isSmile ? kSmileRowHeight : kRowHeight;
    icon_ = put(this, createIcon(), anchor::bottomLeft, {kIconX, height / 2});
    count_ = put(this,
                 TDLabelSpriteFrame::create("+" + std::to_string(reward_->getCount()),
                                            isSmile ? kSmileDigits : kDigits),
                 anchor::bottomLeft, {kCountX, height / 2});
    count_->setAnchorPoint(anchor::left);
    count_->setPerfectWidth(design(kCountWidth));
    setContentSize({design(kCountX) + count_->getContentSize().width * count_->getScale(), design(height)});
}

void MergeOrderRewardNode::createRewardBg(Size size) {
    put(this, stretched("MergeGameLayer/Order/numberBg.png", size), anchor::left, {size.width / 2 - 10, 0},
        -1);
}

Vec2 MergeOrderRewardNode::getIconPosition() const { return NodeUtil::convertToWorldSpace(icon_); }

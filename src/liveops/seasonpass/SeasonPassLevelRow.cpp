#include "liveops/seasonpass/SeasonPassLevelRow.h"

#include "engine/action/Composite.h"
#include "engine/action/Easing.h"
#include "engine/action/IntervalActions.h"
#include "framework/sprite/TDLabelSpriteFrame.h"
#include "framework/view/Tell.h"
#include "liveops/seasonpass/SeasonPassUI.h"
#include "ui/UISpineLoader.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr Vec2 kRewardAt{268, 175};
constexpr Color3 kClaimed{153, 153, 153};
constexpr float kSwell = 0.2f;

void shineBehind(Node* node, const char* name, bool loops) {
    UISpineAnimation* const light = UISpineLoader::sharedInstance()->getAnimation(kSpineSeasonPassMain);
    if (!light) return;
    put(node, light, anchor::middle, {}, -1);
    light->setAnimation(name, loops, !loops);
}

void addRewards(Node* card, const Vector<Reward*>& rewards) {
    if (rewards.size() != 1) {
        put(card, season::rewardGroup(rewards, {420, 220}), anchor::bottomLeft, kRewardAt);
        return;
    }
    RewardNode* const reward =
        put(card, RewardNode::create(rewards.first(), false), anchor::bottomLeft, kRewardAt);
    season::scaleIcon(reward);
    TDLabelSpriteFrame* const count = TDLabelSpriteFrame::create(
        "x" + std::to_string(rewards.first()->getCount()), "SeasonPassNumbers/RewardNumber/");
    count->setPerfectWidth(design(220));
    put(card, count, anchor::bottomLeft, {460, 105})->setAnchorPoint(anchor::right);
}

}  // namespace

SeasonPassLevelRow::SeasonPassLevelRow(Node* list, Menu* menu, float y, int level, bool isReached)
    : free_{false, {kFreeX, y}}, premium_{true, {kPremiumX, y}} {
    addPrize(free_, menu, level, isReached);
    addPrize(premium_, menu, level, isReached);
    number_ =
        put(list, season::frame(isReached ? "level" : "level_locked"), anchor::bottomLeft, {kNumberX, y}, 1);
    TDLabelSpriteFrame* const digits =
        TDLabelSpriteFrame::create(std::to_string(level), isReached ? "SeasonPassNumbers/LevelNumber1/"
                                                                    : "SeasonPassNumbers/LevelNumber2/");
    digits->setPerfectWidth(design(80));
    put(number_.get(), digits, anchor::middle);
}

void SeasonPassLevelRow::addPrize(Prize& prize, Menu* menu, int level, bool isReached) {
    const bool isPremium = prize.isPremium;
    const SeasonPassLevel* const data = current::seasonPass().getLevel(level);
    const bool isClaimed = isPremium ? data->isPremiumRewardsClaimed() : data->isFreeRewardsClaimed();
    const bool needsPass = isPremium && !current::seasonPass().isVipPassUnlocked();
    const char* const tip = !isReached  ? (needsPass ? "Tip_2" : "Tip_1")
                            : isClaimed ? "Tip_4"
                            : needsPass ? "Tip_3"
                                        : nullptr;

    MenuItemSpriteExt* const card = MenuItemSpriteExt::create(
        season::frame(isPremium ? "premium_card" : "free_card"), nullptr, Size::zero);
    card->setSelectedScaleOffset(0.02f);
    card->setCascadeColorEnabled(true);
    prize.card = put(menu, card, anchor::bottomLeft, prize.at);
    if (isPremium && !isClaimed) shineBehind(card, "PremiumRewards", true);
    addRewards(card, isPremium ? data->getPremiumRewards() : data->getFreeRewards());
    if (isClaimed) {
        card->setColor(kClaimed);
        put(card, season::frame("reward_claimed"), anchor::middle, {163, -93});
    } else if (needsPass) {
        put(card, season::frame("lock"), anchor::middle, {205, 125});
    }
    if (tip) card->setCallback(onClick([this, tip, card] { tell(tipCallback, season::text(tip), card); }));
    else addClaimButton(prize, menu);
}

void SeasonPassLevelRow::addClaimButton(Prize& prize, Menu* menu) {
    const auto claim = [this, isPremium = prize.isPremium] { tell(claimCallback, isPremium); };
    prize.card->setEnabled(false);
    prize.claim = put(
        menu,
        CommonTitleItem::create(onClick(claim), {.normalFrame = "MergeInventoryAlert/button_green_1.png",
                                                 .selectedFrame = "MergeInventoryAlert/button_green_2.png",
                                                 .title = season::text("Claim"),
                                                 .fontSize = 65,
                                                 .width = 271,
                                                 .titleWidth = 217}),
        anchor::bottomLeft, prize.at - Vec2{0, 140}, 1);
}

void SeasonPassLevelRow::setVisible(bool visible) {
    number_->setVisible(visible);
    for (const Prize* const prize : {&free_, &premium_}) {
        prize->card->setVisible(visible);
        if (prize->claim) prize->claim->setVisible(visible);
    }
}

void SeasonPassLevelRow::playLevelUp() {
    shineBehind(number_, "LevelUp", false);
    number_->runAction(Sequence::create(Ease::create(ScaleTo::create(kSwell, 1.2f), ease::sineOut),
                                        Ease::create(ScaleTo::create(kSwell, 1), ease::sineOut)));
    for (const Prize* const prize : {&free_, &premium_}) {
        if (!prize->claim) continue;
        shineBehind(prize->card, "LevelUpReward", false);
        prize->claim->showAction(0);
    }
}

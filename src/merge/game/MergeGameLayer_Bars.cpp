// The bars of buttons, and the rewards that fly to them.

#include <algorithm>
#include <string>

#include "data/Current.h"
#include "data/merge/MergeTempInventoryData.h"
#include "engine/action/Composite.h"
#include "engine/action/Easing.h"
#include "engine/action/InstantActions.h"
#include "engine/action/IntervalActions.h"
#include "engine/base/Random.h"
#include "framework/sprite/TDLabelSpriteFrame.h"
#include "framework/value/TDRandom.h"
#include "merge/game/MergeGameLayer.h"
#include "merge/game/MergeGuideLayer.h"
#include "merge/game/MergeTopPanel.h"
#include "merge/inventory/MergeInventoryAlert.h"
#include "merge/inventory/MergeInventoryItem.h"
#include "merge/orders/MergeOrderLayer.h"
#include "merge/orders/MergeTargetAlert.h"
#include "platform/SoundManager.h"
#include "ui/BezierUtil.h"
#include "ui/MergeItemRes.h"
#include "ui/NodeUtil.h"
#include "ui/RewardNode.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr float kButtonX = 135, kFarthestButtonX = 200, kButtonRise = 20;

// --- Items on their way to the reward queue
constexpr float kQueueScale = 0.9f, kBurst = 0.75f;
constexpr float kIconSpeed = 700, kShortestIcon = 0.4f, kLongestIcon = 0.6f;  // points a second
constexpr int kSlowItem = 700, kFastItem = 800;
constexpr float kShortestItem = 0.3f, kLongestItem = 0.5f;
constexpr float kJump = 0.25f, kFirstWait = 0.01f, kInterval = 0.04f;

// --- The chef's hat. It grows out of a picture of 0.38 its size.
constexpr float kHatScale = 1 / 0.38f, kAreaScale = 0.35f / 0.38f;
constexpr Vec2 kAreaJump{245, 400}, kButtonJump{-16, -490};
constexpr float kAreaJumpTime = 0.334f, kAreaFlight = 0.5f, kUntilAreaSound = 0.1f;
constexpr float kButtonJumpTime = 0.267f, kButtonFlight = 0.533f;
constexpr float kDigitsWidth = 60, kDigitsRise = 7;  // less than the hat's width

}  // namespace

// --- Bars ---

void MergeGameLayer::createTopUIItems() {
    MergeTopPanel* const bar = MergeTopPanel::create(getFitScale());
    setTopBar(bar);
    bar->setChefHatCallback(onClick([this, bar] {
        bar->getChefHatMenuItem()->hiddenReminder();
        show(MergeTargetAlert::create());
    }));
    menu_->addChild(energyBoost_.createEnergyBoostItem());
}

void MergeGameLayer::createBottomUIItems() {
    const Size size = bottomPanel_->getContentSize();
    const float x = design(std::min(kButtonX / getFitScale(), kFarthestButtonX));
    const float y = size.height / 2 + design(kButtonRise) / getFitScale();
    MenuItemSpriteExt* const back = MenuItemSpriteExt::create(
        "MergeGameLayer/button_map.png", onClick([this] { leaveForRestaurant(false); }), {});
    back->setAnchorPoint(anchor::middle);
    back->setPosition(size.width - x, y);
    bottomPanel_->addMenuItem(back);

    inventory_ = MergeInventoryItem::create(onClick([this] { inventoryAction(); }));
    inventory_->setAnchorPoint(anchor::middle);
    inventory_->setPosition(x, y);
    bottomPanel_->addMenuItem(inventory_);
}

// --- The inventory's button ---

void MergeGameLayer::inventoryAction() {
    MergeGuideID nextGuide = kGuideNone;
    if (MergeGuideLayer* const guide = getGuideLayer()) {
        if (!guide->getMaskInventoryItem()) return;
        if (guide->getGuideData()->getGuideID() == kGuideInventory) nextGuide = kGuideInventoryWindow;
        guide->didClickInventoryItem();
    }
    show(MergeInventoryAlert::create(nextGuide), [this] { board_->popItemFromInventory(); });
}

Rect MergeGameLayer::onGetInventoryRect() {
    return {inventory_->convertToWorldSpace({}), inventory_->getContentSize() * bottomPanel_->getFitScale()};
}

void MergeGameLayer::onPushItemToInventory() {
    if (getGuideLayer()) getGuideLayer()->didPushItemToInventory();
    inventory_->playStoreAnimtion();
}

void MergeGameLayer::onShowInventoryHint() { inventory_->showHintAnimation(); }
void MergeGameLayer::onHiddenInventoryHint() { inventory_->hiddenHintAnimation(); }

Vec2 MergeGameLayer::getInventoryPosition() const {
    return convertToNodeSpace(NodeUtil::convertToWorldSpace(inventory_));
}

// --- Items fly to the reward queue ---

Vec2 MergeGameLayer::getCollectMergeItemPosition() const {
    return convertToNodeSpace(strip_->getLiveOpsPanelsPostion(kPanelTempInventory));
}

void MergeGameLayer::runCollectMergeItemAction(Vec2 from, Reward* reward) {
    if (!reward || reward->getType() != kRewardItem) return;
    strip_->updateTempInventoryPanel(false);
    const Vec2 start = convertToNodeSpace(from), target = getCollectMergeItemPosition();
    RewardNode* const icon = RewardNode::create(reward, false);
    icon->setAnchorPoint(anchor::middle);
    icon->setPosition(start);
    icon->setScale(getFitScale());
    addChild(icon, kZFlight);
    const float seconds = std::clamp(start.distance(target) / kIconSpeed, kShortestIcon, kLongestIcon);
    icon->runAction(
        Sequence::create(Ease::create(Together::create(ScaleTo::create(seconds, kQueueScale * getFitScale()),
                                                       MoveTo::create(seconds, target)),
                                      ease::in(1.2f)),
                         Call::create([this, target, held = Ptr<Reward>(reward)] {
                             SoundManager::playMatchVibration(false);
                             runCollectAnimation(target, kBurst * getFitScale());
                             current::queue().clearTempReward(held);
                         }),
                         RemoveSelf::create()));
}

// A picture for each piece; the queue takes all when the first one lands.
void MergeGameLayer::onCollectItemReward(Reward* reward, Vec2 from, float delay) {
    const Vec2 start = convertToNodeSpace(from), target = getCollectMergeItemPosition();
    const float scale = getFitScale();
    for (int i = 0; i < reward->getCount(); ++i) {
        SpriteExt* const picture = itemPicture(reward->getItemID(), reward->getItemLevel(), scale);
        picture->setAnchorPoint(anchor::middle);
        picture->setPosition(start);
        picture->setVisible(false);
        addChild(picture, kZFlight);
        const Vec2 beside =
            start + Vec2{TDRandom::randomFloatBetween(10, 80), TDRandom::randomFloatBetween(-80, 80)} * scale;
        const float wait = kFirstWait + kInterval * i;
        const auto speed = static_cast<float>(Random::shared().between(kSlowItem, kFastItem));
        const float seconds = std::clamp(beside.distance(target) / speed, kShortestItem, kLongestItem);
        picture->runAction(
            Sequence::create(Delay::create(delay), Show::create(),
                             Ease::create(MoveTo::create(kJump, beside), ease::sineOut), Delay::create(wait),
                             Together::create(ScaleTo::create(seconds, kQueueScale * picture->getScale()),
                                              Ease::create(MoveTo::create(seconds, target), ease::sineInOut)),
                             Call::create([=, this, held = Ptr<Reward>(reward)] {
                                 runCollectAnimation(target, kBurst * scale);
                                 if (i == 0) current::queue().clearTempReward(held);
                             }),
                             RemoveSelf::create()));
    }
}

// --- The chef's hat of a new order level ---

// To the area that it opens, else to its button.
void MergeGameLayer::runCollectChefHatAction(Vec2 from) {
    const int level = current::merge().getOrderLevel();
    Node* const hat = createHat(level);
    hat->setPosition(convertToNodeSpace(from));
    addChild(hat, kZFlight + 1);
    Vec2 area;
    if (board_->getAreaLockTagWorldPosition(level, area)) flyHatToArea(hat, area);
    else flyHatToButton(hat);
}

Node* MergeGameLayer::createHat(int level) const {
    SpriteExt* const hat = frame("MergeGameLayer/chef_hat_orange.png");
    TDLabelSpriteFrame* const digits =
        TDLabelSpriteFrame::create(std::to_string(level), "MergeGameLayer/ChefHatNumber/");
    put(hat, digits, anchor::middle, {0, kDigitsRise});
    digits->setPerfectWidth(hat->getContentSize().width - design(kDigitsWidth));
    hat->setAnchorPoint(anchor::middle);
    hat->setScale(kHatScale);
    return hat;
}

MainChefHatMenuItem* MergeGameLayer::getChefHatMenuItem() const {
    return static_cast<MergeTopPanel*>(topBar_.get())->getChefHatMenuItem();
}

void MergeGameLayer::flyHatToArea(Node* hat, Vec2 area) {
    const Vec2 jump = design(kAreaJump), above = hat->getPosition() + jump, target = convertToNodeSpace(area);
    const Vec2 beside{target.x, (target.y + above.y) / 2};
    delayPlayEffect(kSoundAreaUnlock, kUntilAreaSound);
    hat->runAction(Sequence::create(
        Ease::create(MoveTo::create(kAreaJumpTime, above), ease::sineOut),
        Together::create(
            Ease::create(BezierUtil::createBezierToAction(above + jump / 2, beside, target, kAreaFlight),
                         ease::sineIn),
            Ease::create(ScaleTo::create(kAreaFlight, kAreaScale), ease::sineIn)),
        Call::create([this, area] {
            getChefHatMenuItem()->updateOrderLevel(false);
            board_->runAreaUnlockShineAction(area);
        }),
        RemoveSelf::create()));
}

void MergeGameLayer::flyHatToButton(Node* hat) {
    const Vec2 target = convertToNodeSpace(NodeUtil::convertToWorldSpace(getChefHatMenuItem()));
    hat->runAction(Sequence::create(
        Ease::create(MoveTo::create(kButtonJumpTime, hat->getPosition() + design(kButtonJump)),
                     ease::sineOut),
        Together::create(Ease::create(MoveTo::create(kButtonFlight, target), ease::sineIn),
                         Ease::create(ScaleTo::create(kButtonFlight, 1), ease::sineIn)),
        Call::create([this] {
            playEffect(kSoundCoins);
            getChefHatMenuItem()->runCollectAction();
        }),
        RemoveSelf::create()));
}

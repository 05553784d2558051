#include "merge/orders/MergeOrderPanel.h"

#include <algorithm>

#include "config/MergeConfig.h"
#include "config/MergeConstant.h"
#include "data/Current.h"
#include "data/merge/LeaderboardData.h"
#include "data/merge/MergeInventoryData.h"
#include "data/merge/MergeOrderManager.h"
#include "data/merge/MergeTilePageData.h"
#include "engine/action/Composite.h"
#include "engine/action/Easing.h"
#include "framework/action/TDActions.h"
#include "platform/SoundManager.h"
#include "ui/Look.h"
#include "ui/NodeUtil.h"
#include "ui/UISpineLoader.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr Size kSize{476, 250};
constexpr float kCustomerY = 20, kCustomerHiddenY = -200;
constexpr float kItemY = 108, kItemGap = 210, kSmallItemGap = 125;
constexpr int kSmallItemsFrom = 3;
constexpr float kMissingRewardY = 160;  // where rewards start that have no picture

constexpr float kColumnX = 370, kColumnY = 218, kColumnMargin = 20, kColumnWidth = 180;
constexpr const char* kRewardBackground = "MergeGameLayer/Order/rewardBg.png";
constexpr float kEventRowY = -13, kEventRowX = 20, kEventRowXBesideStar = 125;
constexpr float kEventRowWidth = 470, kEventRowWidthBesideStar = 365;

constexpr Vec2 kCompleteItem{130, 275};
constexpr Size kCompleteSize{255, 135};
constexpr float kGlowY = 260;
constexpr int kCompleteTag = 100, kMoveTag = 101;

constexpr float kMove = 0.3f, kVanish = 0.2f, kCustomerRise = 0.45f, kCustomerFade = 0.25f;
constexpr float kCardGrow = 0.22f, kCardFade = 0.15f;
constexpr float kUntilItems = 0.1f, kItemGrow = 0.18f, kItemFade = 0.12f;

// The "serve" buttons of all cards that show one: they beat as one.
Vector<UISpineAnimation*>& submitAnimations() {
    static auto* const shown = new Vector<UISpineAnimation*>;
    return *shown;
}

int getRoleSpineFileID(RoleID role) { return kSpineOrderRole + (role >= 2 && role <= 8 ? role - 1 : 0); }

UISpineAnimation* skeleton(int fileID) { return UISpineLoader::sharedInstance()->getAnimation(fileID); }

// Appears in its place: first nothing is to be seen of it.
void grow(Node* node, float fromX, float delay, float seconds, float fadeIn) {
    node->setScale(fromX, 0);
    node->setOpacity(0);
    node->runAction(Sequence::create(
        Delay::create(delay),
        Together::create(Ease::create(ScaleTo::create(seconds, 1), ease::backOut), FadeTo::in(fadeIn))));
}

}  // namespace

// --- Building ---

MergeOrderPanel* MergeOrderPanel::create(MergeOrderData* order, MergeTilePageData* page,
                                         MergeInventoryData* inventory) {
    return createWith<MergeOrderPanel>(
        [&](MergeOrderPanel& card) { return card.initPanel(order, page, inventory); });
}

MergeOrderPanel::~MergeOrderPanel() { submitAnimations().remove(submit_); }

bool MergeOrderPanel::initPanel(MergeOrderData* order, MergeTilePageData* page,
                                MergeInventoryData* inventory) {
    if (!order || !page || !inventory) return false;
    order_ = order;
    setContentSize(design(kSize));
    createCustomer();

    const bool isSpecial = order->getOrderType() == kOrderLeaderboardSpecial;
    if (isSpecial) sheets_.load("LiveOps/Leaderboard/LeaderboardEntry", kTextureWebp);
    background_ =
        put(this, frame(isSpecial ? "LeaderboardEntry/order_bg.png" : "MergeGameLayer/Order/bg.png"),
            anchor::bottom, {}, 1);
    background_->setAnchorPoint(anchor::bottom);
    fire_.emplace(*this, getOrderID(), background_->getContentSize().height / 2 * kDesignScale);
    menu_ = TDScrollMenu::create();
    menu_->setPosition(Vec2());
    background_->addChild(menu_, 1);
    createItems();
    updateOrderRewards();
    return true;
}

void MergeOrderPanel::createCustomer() {
    if (order_->getOrderRoleID() == 0) {
        order_->setOrderRoleID(current::orders().getRandomRoleID());
        current::orders().dataChanged();
    }
    customer_ =
        put(this, skeleton(getRoleSpineFileID(order_->getOrderRoleID())), anchor::bottom, {0, kCustomerY});
    if (!customer_) return;
    customer_->setAnimation("Show", false);
    customer_->addAnimation("Idle", true);
}

void MergeOrderPanel::createItems() {
    const int count = getOrderItems().size();
    const bool isSmall = count >= kSmallItemsFrom;
    const float gap = isSmall ? kSmallItemGap : kItemGap;
    const float scale = kMergeOrderItemScale * (isSmall ? kMergeOrderItemScaleExt : 1);
    for (int i = 0; i < count; ++i) {
        MergeOrderItemNode* const node = MergeOrderItemNode::create(getOrderItems()[i], scale);
        node->setCallback([this](Ref* sender) { orderItemAction(sender); });
        const float x = (i - static_cast<float>(count - 1) / 2) * gap;
        put(menu_.get(), node, anchor::bottomLeft, {kSize.width / 2 + x, kItemY}, count - i);
        itemNodes_.append(node);
    }
}

// --- How far the player is ---

bool MergeOrderPanel::canSubmitOrder() const {
    return getOrderStatus() == kOrderReady && current::leaderboard().mayServe(order_);
}

bool MergeOrderPanel::updateOrderStatus() {
    if (order_->isServed()) return false;
    const bool isReady = canSubmitOrder();
    bool hasChanged = false;
    for (MergeOrderItemNode* const node : itemNodes_) hasChanged |= node->updateStatus(isReady);
    if (isReady && !isCompleteShown_ && isRunning()) SoundManager::playEffect(kSoundOrderChecked, false);
    isReady ? showComplete() : hiddenComplete(true, false);
    return hasChanged;
}

// --- Rewards ---

void MergeOrderPanel::updateOrderRewards() {
    std::vector<std::array<int, 4>> rewards;
    for (const MergeOrderReward* const reward : getOrderRewards())
        rewards.push_back(
            {reward->getRewardType(), reward->getCount(), reward->getItemID(), reward->getItemLevel()});
    if (rewardColumn_ && rewards == shownRewards_) return;
    shownRewards_ = std::move(rewards);
    clearRewards();
    Vector<MergeOrderRewardNode*> eventRewards;
    for (MergeOrderReward* const reward : getOrderRewards()) {
        MergeOrderRewardNode* const node = MergeOrderRewardNode::create(reward);
        switch (reward->getRewardType()) {
            case kOrderRewardLeaderboard: star_ = put(this, node, anchor::bottomLeft, {50, -30}, 2); break;
            case kOrderRewardSeasonPass: seasonPass_ = node; [[fallthrough]];
            case kOrderRewardPinataParty:
            case kOrderRewardMiniMerge: eventRewards.append(node); break;
            default: columnRewards_.append(node);
        }
    }
    layOutRewardColumn();
    // An order holds them as their events began.
    eventRewards.sort([](const auto* a, const auto* b) {
        return a->getOrderReward()->getRewardType() < b->getOrderReward()->getRewardType();
    });
    createEventRewards(eventRewards);
}

void MergeOrderPanel::clearRewards() {
    for (MergeOrderRewardNode* const node : columnRewards_) node->removeFromParent();
    columnRewards_.clear();
    for (Node* const node : {static_cast<Node*>(star_), static_cast<Node*>(eventRewards_)})
        if (node) node->removeFromParent();
    star_ = seasonPass_ = nullptr;
    eventRewards_ = nullptr;
}

// One above the other, from the lowest up.
void MergeOrderPanel::layOutRewardColumn() {
    if (!rewardColumn_) {
        rewardColumn_ = put(this, group({}), anchor::bottomLeft, {kColumnX, kColumnY});
        rewardColumn_->setAnchorPoint(anchor::bottom);
        rewardColumnBackground_ = put(rewardColumn_.get(), stretched(kRewardBackground, {}), anchor::bottom);
        rewardColumnBackground_->setAnchorPoint(anchor::bottom);
        rewardColumnBackground_->setLocalZOrder(-1);
    }
    rewardColumn_->setVisible(!columnRewards_.empty());

    float width = 0, height = 2, backgroundHeight = 4;
    for (MergeOrderRewardNode* const node : columnRewards_) {
        const Size size = node->getContentSize();
        rewardColumn_->addChild(node);
        node->setAnchorPoint(anchor::left);
        node->setPosition(design(10), height + size.height / 2);
        width = std::max(width, size.width);
        height += size.height;
        if (node->getOrderReward()->getRewardType() != kOrderRewardSmile) backgroundHeight += size.height;
    }
    width = std::max(width + design(kColumnMargin), design(kColumnWidth));
    rewardColumn_->setContentSize({width, height});
    rewardColumnBackground_->setPreferredSize({width, backgroundHeight});
    rewardColumnBackground_->setPosition(width / 2, 0);
    for (MergeOrderRewardNode* const node : columnRewards_)
        if (node->getOrderReward()->getRewardType() == kOrderRewardSmile)
            node->createRewardBg({width * kDesignScale, 92});
}

void MergeOrderPanel::createEventRewards(const Vector<MergeOrderRewardNode*>& rewards) {
    if (rewards.empty()) return;
    eventRewards_ = put(this, GridNode::createWithNodes(design(25), rewards), anchor::bottomLeft,
                        {star_ ? kEventRowXBesideStar : kEventRowX, kEventRowY}, 2);
    eventRewards_->setAnchorPoint(anchor::left);
    eventRewards_->setOriginalScale(0.9f);
    eventRewards_->setPerfectWidth(design(star_ ? kEventRowWidthBesideStar : kEventRowWidth));

    const float width = eventRewards_->getContentSize().width * kDesignScale;
    put(eventRewards_.get(), stretched(kRewardBackground, {width + 40, 88}), anchor::middle, {}, -1);
}

// --- Complete ---

void MergeOrderPanel::showComplete() {
    if (std::exchange(isCompleteShown_, true)) return;
    if (customer_) {
        customer_->setAnimation("Complete", false);
        customer_->addAnimation("CompleteIdle", true);
    }
    if (!completeItem_) createCompleteItem();
    completeItem_->stopActionByTag(kCompleteTag);
    completeItem_->setVisible(true);
    completeItem_->setEnabled(true);
    if (submit_) {
        submit_->setSkin(TDLanguageManager::getLanguageCode(TDLanguageManager::currentGameLanguage()));
        if (UISpineAnimation* const first = submitAnimations().first())
            submit_->setCurrentTrackProgress(first->getCurrentTrackProgress());
        submitAnimations().append(submit_);
    }
    showGlow();
}

void MergeOrderPanel::createCompleteItem() {
    completeItem_ = MenuItemSpriteExt::create(group(kCompleteSize), [this](Ref*) { completeAction(); }, {});
    put(menu_.get(), completeItem_.get(), anchor::bottomLeft, kCompleteItem, 20);
    submit_ = put(completeItem_.get(), skeleton(kSpineOrderSubmit), anchor::middle);
    if (submit_) submit_->setAnimation("Submit", true);
}

// A steady one behind the customer, and a burst.
void MergeOrderPanel::showGlow() {
    if (!glow_) {
        glow_ = put(this, skeleton(kSpineOrderShine), anchor::bottom, {0, kGlowY}, -2);
        if (glow_) glow_->setAnimation("Idle", true);
    }
    if (glow_) glow_->setVisible(true);
    if (UISpineAnimation* const burst =
            put(this, skeleton(kSpineOrderShine), anchor::bottom, {0, kGlowY}, -1))
        burst->setAnimation("Show", false, true);
}

void MergeOrderPanel::hiddenComplete(bool playsIdle, bool keepsGlow) {
    if (!std::exchange(isCompleteShown_, false)) return;
    if (playsIdle && customer_) customer_->setAnimation("Idle", true);
    completeItem_->stopActionByTag(kCompleteTag);
    completeItem_->setVisible(false);
    completeItem_->setEnabled(false);
    submitAnimations().remove(submit_);
    if (glow_ && !keepsGlow) glow_->setVisible(false);
}

// --- Touches ---

void MergeOrderPanel::orderItemAction(Ref* sender) {
    SoundManager::playEffect(kSoundButtonClick, false);
    const auto* const node = dynamic_cast<MergeOrderItemNode*>(sender);
    if (node && onClickOrderItem) onClickOrderItem(node->getOrderItem());
}

void MergeOrderPanel::completeAction() {
    SoundManager::playEffect(kSoundButtonClick, false);
    if (onClickComplete) onClickComplete(this);
}

void MergeOrderPanel::checkReminder(int itemIndex, const std::vector<int>& itemIndexes,
                                    ItemReminderType type) {
    for (MergeOrderItemNode* const node : itemNodes_) {
        const int own = MergeConfig::getItemIndex(node->getItemID(), node->getItemLevel());
        if (node->getOrderItem()->isNeedMore() && std::ranges::count(itemIndexes, own) > 0)
            node->showReminder(itemIndex, type);
    }
}

// --- Places ---

Vec2 MergeOrderPanel::getOrderItemPosition(int index) const {
    const MergeOrderItemNode* const node = getOrderItemNode(index);
    return node ? menu_->convertToWorldSpace(node->getPosition()) : Vec2();
}

Vec2 MergeOrderPanel::getOrderItemPosition(ItemID itemID, int itemLevel) const {
    for (const MergeOrderItemNode* const node : itemNodes_)
        if (node->getItemID() == itemID && node->getItemLevel() == itemLevel)
            return menu_->convertToWorldSpace(node->getPosition());
    return {};
}

Vec2 MergeOrderPanel::getCompleteMenuItemPosition() const {
    return NodeUtil::convertToWorldSpace(completeItem_);
}

Vec2 MergeOrderPanel::getRewardPosition(const MergeOrderRewardNode* reward) const {
    return reward ? reward->getIconPosition()
                  : convertToWorldSpace(design(Vec2{kSize.width / 2, kMissingRewardY}));
}

Vec2 MergeOrderPanel::getSeasonPassRewardPosition() const { return getRewardPosition(seasonPass_); }

Vec2 MergeOrderPanel::getChefMedalRewardPosition() const {
    for (const MergeOrderRewardNode* const node : columnRewards_)
        if (node->getOrderReward()->getRewardType() == kOrderRewardChefMedals) return getRewardPosition(node);
    return getRewardPosition(nullptr);
}

// --- Coming, moving, leaving ---

void MergeOrderPanel::runCreateAction() {
    for (Node* const node : {static_cast<Node*>(background_), rewardColumn_.get()})
        grow(node, 1, 0, kCardGrow, kCardFade);
    for (MergeOrderItemNode* const node : itemNodes_) grow(node, 0, kUntilItems, kItemGrow, kItemFade);
    if (customer_) {
        customer_->setPositionY(design(kCustomerHiddenY));
        customer_->setOpacity(0);  // there is no floor behind the counter
        customer_->runAction(FadeTo::in(kCustomerFade));
        customer_->runAction(Ease::create(TDMoveY::create(kCustomerRise, design(kCustomerY)), ease::backOut));
    }
    if (canSubmitOrder() && completeItem_) delayCompleteItem();
}

// It is seen when the customer stands.
void MergeOrderPanel::delayCompleteItem() {
    completeItem_->setVisible(false);
    completeItem_->setEnabled(false);
    Action* const show = after(kCustomerRise, [this] {
        completeItem_->setVisible(canSubmitOrder());
        completeItem_->setEnabled(true);
    });
    completeItem_->runAction(show, kCompleteTag);
}

void MergeOrderPanel::runMoveAction(float x) {
    stopActionByTag(kMoveTag);  // also of who stands there only on his way elsewhere
    if (getPositionX() == x) return;
    runAction(Ease::create(TDMoveX::create(kMove, x), ease::sineOut), kMoveTag);
}

void MergeOrderPanel::standAt(float x) {
    stopActionByTag(kMoveTag);
    setPositionX(x);
}

float MergeOrderPanel::runDisappearAction(float delay) {
    menu_->setEnabled(false);
    NodeUtil::updateNodeAnchorPoint(this, anchor::middle);
    runAction(Sequence::create(
        Delay::create(delay),
        Together::create(Ease::create(ScaleTo::create(kVanish, 0), ease::sineOut), FadeTo::out(kVanish))));
    return delay + kVanish;
}

#include "liveops/minimerge/MiniMergeCollectionAlert.h"

#include "data/Current.h"
#include "engine/action/Composite.h"
#include "framework/sprite/TDLabelSpriteFrame.h"
#include "framework/view/TDScrollLayer.h"
#include "framework/view/TDScrollMenu.h"
#include "framework/view/Tell.h"
#include "ui/ClaimRewardsLayer.h"
#include "ui/MergeItemRes.h"
#include "ui/MotionActions.h"
#include "ui/NodeUtil.h"
#include "ui/RewardNode.h"
#include "ui/UISpineLoader.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr TextLook kTitle{.size = 120, .outline = 0xa23f1cff, .outlineWidth = 8};
constexpr TextLook kCellTitle{.size = 72, .outline = 0x1f6a12ff};
constexpr TextLook kCount{.size = 110, .color = 0x00fcffff, .outline = 0x1865c4ff};

constexpr Size kPaper{1430, 2110}, kList{1350, 1655};
constexpr float kCellGap = 20;
constexpr float kCellHead = 500, kRow = 280, kColumn = 332;
constexpr int kColumns = 4;
constexpr Vec2 kFirstLevel{175, -315};  // from the cell's upper left corner

constexpr int kScrollTag = 3212;
constexpr float kUntilScroll = 0.8f, kUntilFullReward = 0.5f;
constexpr float kCountRise = 50;

std::string art(const char* name) { return std::string("SummerGardenCollectionAlert/") + name; }

// A reward with its amount, or a tick once it has been paid.
Node* rewardTile(Reward* reward, bool isClaimed, float scale) {
    Node* const tile = group({240 * scale, 240 * scale});
    RewardNode* const icon = put(tile, RewardNode::create(reward, false), anchor::middle);
    icon->setScale(scale);
    if (reward->getType() == kRewardEnergy) icon->scaleRewardIcon(1.2f);
    if (isClaimed) {
        put(tile, frame(art("claimed.png")), anchor::bottom, {0, 50 * scale})->setScale(1.3f * scale);
    } else if (reward->getType() == kRewardEnergy) {
        put(tile, TDLabelSpriteFrame::create(std::to_string(reward->getCount()), art("RewardNumber/")),
            anchor::bottom, {0, 50 * scale})
            ->setScale(1.5f * scale);
    }
    return tile;
}

}  // namespace

// --- A level ---

MiniMergeCollectionNode::MiniMergeCollectionNode() : event_(&current::miniMerge()) {}

bool MiniMergeCollectionNode::init(ItemID itemID, int itemLevel, const Callback& callback) {
    if (!initWithCallback(callback)) return false;
    itemID_ = itemID;
    itemLevel_ = itemLevel;
    SpriteExt* const background = frame(art("item_bg_1.png"));
    setContentSize(background->getContentSize());
    put(this, background, anchor::middle);
    updateNode();
    return true;
}

void MiniMergeCollectionNode::updateNode() {
    const CollectionStatus status = event_->getItemCollection(itemID_, itemLevel_);
    if (status == std::exchange(status_, status) && item_) return;
    if (item_) item_->removeFromParent();
    item_ = status == kCollectionUnknown ? frame(art("icon_unknow.png")) : itemPicture(itemID_, itemLevel_);
    put(this, item_.get(), anchor::middle, {}, 1)->setOpacity(status == kCollectionSeen ? 128 : 255);

    const bool isWaiting = status == kCollectionCollected;
    setEnabled(isWaiting);
    if (reward_) reward_->removeFromParent();
    reward_ = isWaiting ? put(this, frame(art("item_bg_2.png")), anchor::middle, {}, 2) : nullptr;
    if (!isWaiting) return;
    if (auto* const glow = put(
            reward_.get(), UISpineLoader::sharedInstance()->getAnimation(kSpineCategoryBox), anchor::middle))
        glow->setAnimation("Idle", true);
}

// --- An item ---

MiniMergeCollectionCell::MiniMergeCollectionCell() : event_(&current::miniMerge()) {}

bool MiniMergeCollectionCell::init(ItemID itemID) {
    itemID_ = itemID;
    const int rows = (MiniMergeData::getItemMaxLevel(itemID) - 1) / kColumns;
    Scale9SpriteExt* const panel = stretched(art("panelBg_2.png"), {0, kCellHead + kRow * rows});
    setContentSize(panel->getContentSize());
    put(this, panel, anchor::middle);
    title_ = put(this, label("", kCellTitle, {600}), anchor::topLeft,
                 {100, ByLanguage(-85, {{kLanguageHindi, -95}})});
    title_->setAnchorPoint(anchor::left);
    createLevels();
    refresh();
    return true;
}

void MiniMergeCollectionCell::createLevels() {
    menu_ = TDScrollMenu::create();
    menu_->setContentSize(getContentSize());
    menu_->setPosition(Vec2());
    addChild(menu_);
    const int levels = MiniMergeData::getItemMaxLevel(itemID_);
    for (int i = 0; i < levels; ++i) {
        const Vec2 at = kFirstLevel + Vec2{kColumn * (i % kColumns), -kRow * (i / kColumns)};
        put(menu_.get(),
            MiniMergeCollectionNode::create(itemID_, i + 1, onClick([this, i] {
                                                tell(claimRewardCallback, itemID_, i + 1,
                                                     NodeUtil::convertToWorldSpace(menu_->getChildren()[i]));
                                            })),
            anchor::topLeft, at);
        if (i % kColumns < kColumns - 1 && i < levels - 1)
            put(this, frame(art("icon_arrow.png")), anchor::topLeft, at + Vec2{kColumn / 2, 0});
    }
}

void MiniMergeCollectionCell::refresh() {
    for (Node* const level : menu_->getChildren()) static_cast<MiniMergeCollectionNode*>(level)->updateNode();
    updateTitle();
    updateRewards();
}

void MiniMergeCollectionCell::updateTitle() {
    int claimed = 0, total = 0;
    event_->getItemCollectionProgress(itemID_, claimed, total);
    title_->setString(MergeItemRes::getItemName(itemID_) + " (" + std::to_string(claimed) + "/" +
                      std::to_string(total) + ")");
}

void MiniMergeCollectionCell::updateRewards() {
    if (rewards_) rewards_->removeFromParent();
    Vector<Node*> tiles;
    for (Reward* const reward : event_->getCollectionItemRewards(itemID_))
        tiles.append(rewardTile(reward, event_->hasClaimedItemFullReward(itemID_), 0.65f));
    rewards_ = put(this, GridNode::createWithNodes(design(50), tiles), anchor::topLeft, {1040, -80});
    rewards_->setPerfectWidth(design(500));
}

// --- The book ---

MiniMergeCollectionAlert::MiniMergeCollectionAlert()
    : AlertBoard({.background = "LiveOps/SummerGarden/SummerGardenCollectionAlertBg.webp",
                  .close = "SummerGardenCollectionAlert/button_close.png",
                  .closeAt = {1417, 2190},
                  .sheets = {"LiveOps/SummerGarden/SummerGardenCollectionAlert"}}),
      event_(&current::miniMerge()) {}

bool MiniMergeCollectionAlert::createView() {
    if (!AlertBoard::createView()) return false;
    put(this, stretched(art("alertBg.png"), kPaper), anchor::middle, {0, -35}, -2);
    put(this, label(text("SummerGarden.title"), kTitle, {1060}), anchor::bottom,
        {0, ByLanguage(2300, {{kLanguageHindi, 2285}})}, 1);
    createProgress();
    createCells();
    scrollToReward(false);
    return true;
}

void MiniMergeCollectionAlert::createProgress() {
    Node* const panel = put(this, stretched(art("panelBg_1.png"), {1345, 290}), anchor::bottom, {0, 1900}, 1);
    progress_ = put(panel,
                    ProgressNode::create({.backgroundFrame = art("progressBg_1.png"),
                                          .barFrame = art("progressBg_2.png"),
                                          .labelPrefix = art("ProgressNumber/"),
                                          .backgroundWidth = 980,
                                          .barWidth = 970}),
                    anchor::middle);
    put(progress_.get(), frame(art("icon_collection.png")), anchor::left, {-15, 0});
}

void MiniMergeCollectionAlert::createCells() {
    float height = kCellGap;
    for (const ItemID id : MiniMergeData::getCollectionItemIDs()) {
        MiniMergeCollectionCell* const cell = MiniMergeCollectionCell::create(id);
        cell->claimRewardCallback = [this](ItemID itemID, int itemLevel, Vec2 from) {
            claimLevel(itemID, itemLevel, from);
        };
        cells_.append(cell);
        height += cell->getContentSize().height * kDesignScale + kCellGap;
    }
    list_ = TDScrollLayer::create(design(kList), design(Size{kList.width, height}));
    list_->setDirection(TDScrollLayer::kDirectionVertical);
    list_->beginDragCallback = [this](TDScrollLayer*) { stopActionByTag(kScrollTag); };
    put(this, list_.get(), anchor::bottom, {0, 900}, -1);
    float top = height - kCellGap;
    for (MiniMergeCollectionCell* const cell : cells_) {
        cell->setAnchorPoint(anchor::top);
        cell->setPosition(design(Vec2{kList.width / 2, top}));
        list_->addChild(cell);
        top -= cell->getContentSize().height * kDesignScale + kCellGap;
    }
    list_->setContentOffset({0, list_->minOffsetY()}, false);
}

// What an earlier visit has left.
void MiniMergeCollectionAlert::showActionDone() {
    AlertBoard::showActionDone();
    if (isDidDismiss()) return;
    Vector<Reward*> rewards;
    for (const ItemID id : MiniMergeData::getCollectionItemIDs())
        Reward::addUpRewards(rewards, event_->claimItemFullReward(id));
    Reward::addUpRewards(rewards, event_->claimAllCollectionReward());
    showFullRewards(rewards);
}

void MiniMergeCollectionAlert::refresh() {
    for (MiniMergeCollectionCell* const cell : cells_) cell->refresh();
    int claimed = 0, total = 0;
    event_->getAllCollectionProgress(claimed, total);
    progress_->updateProgress(claimed, total, isRunning());
    updateReward();
}

void MiniMergeCollectionAlert::updateReward() {
    if (reward_) reward_->removeFromParent();
    Reward* const reward = event_->getAllCollectionItemRewards().first();
    reward_ = reward ? put(progress_.get(), rewardTile(reward, event_->hasClaimedAllCollectionReward(), 1),
                           anchor::right, {-5, 0})
                     : nullptr;
}

// --- Rewards ---

void MiniMergeCollectionAlert::claimLevel(ItemID itemID, int itemLevel, Vec2 from) {
    const Vector<Reward*> rewards = event_->claimCollectionItem(itemID, itemLevel);
    if (rewards.empty()) return;
    stopActionByTag(kScrollTag);
    if (collectRewardCallback) playEffect(kSoundReward);
    for (Reward* const reward : rewards) tell(collectRewardCallback, from, reward);
    showCount(rewards.first()->getCount(), from);
    if (event_->getUnclaimedItemCount(itemID) > 0) return;
    if (!event_->canClaimItemFullReward(itemID)) return scrollToRewardLater();
    runAction(after(kUntilFullReward, [this, itemID, held = hold()] { claimFullReward(itemID); }));
}

void MiniMergeCollectionAlert::showCount(int count, Vec2 at) {
    LocalizedLabel* const number =
        put(this, label("+" + std::to_string(count), kCount), anchor::bottomLeft, {}, 2);
    number->setPosition(layerContainer_->convertToNodeSpace(at));
    floatAmount(number, design(kCountRise));
}

// That of the whole book has a moment of its own.
void MiniMergeCollectionAlert::claimFullReward(ItemID itemID) {
    showFullRewards(event_->claimItemFullReward(itemID), [this] {
        scrollToRewardLater();
        showFullRewards(event_->claimAllCollectionReward());
    });
}

void MiniMergeCollectionAlert::showFullRewards(const Vector<Reward*>& rewards, std::function<void()> closed) {
    open(rewards.empty() ? nullptr : ClaimRewardsLayer::create(rewards), std::move(closed));
}

// --- The next reward ---

void MiniMergeCollectionAlert::scrollToRewardLater() {
    stopActionByTag(kScrollTag);
    runAction(after(kUntilScroll, [this] { scrollToReward(true); }), kScrollTag);
}

void MiniMergeCollectionAlert::scrollToReward(bool animated) {
    for (const MiniMergeCollectionCell* const cell : cells_) {
        if (event_->getUnclaimedItemCount(cell->getItemID()) < 1) continue;
        const float middle = cell->getPositionY() + design(kCellGap - kList.height / 2);
        return list_->scrollContainerPositionToCenter({cell->getPositionX(), middle}, animated);
    }
}

/*
 * Draws the rows and tabs of the collection book. MergeItemCollectionCell::reload reads the status
 * of each level of an item and hands it to one tile per level; the status decides how the tile
 * looks and whether it can be tapped. A tap leads to claim, which asks the collection first, then
 * pays, redraws that one tile and reports to onClaim. Cells are reused for other items, so surplus
 * tiles are hidden and kept. The tabs work apart from the cells and ask the collection themselves
 * whether to show a dot.
 */
#include "merge/iteminfo/MergeItemCollectionCell.h"

#include "common/Constants.h"
#include "config/MergeConfig.h"
#include "data/Current.h"
#include "ui/Look.h"
#include "ui/MergeItemRes.h"
#include "ui/NodeUtil.h"
#include "ui/UISpineLoader.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr int kColumns = 4;
constexpr float kWidth = 1391, kPitchX = 330, kPitchY = 318, kTitleHeight = 224,
                kGap = 542 - kPitchY - kTitleHeight;
constexpr uint8_t kFaint = 128;

// Rounds up: 4 levels need 1 line, 5 need 2.
int rowsOf(const MergeItemGroupCfg* group) { return (group->getMaxLevel() + kColumns - 1) / kColumns; }

}  // namespace

// --- Tile ---

bool MergeItemCollectionMenuItem::initNode(const Callback& callback) {
    if (!initWithCallback(callback)) return false;
    SpriteExt* const ground = frame("MergeItemInfoAlert/MergeItemBg_1.png");
    setContentSize(ground->getContentSize());
    put(this, ground, anchor::middle);
    arrow_ = put(this, frame("MergeItemInfoAlert/icon_arrow_light.png"), anchor::right, {35, 0});
    picture_ = put(this, SpriteExt::create(), anchor::middle);
    return true;
}

void MergeItemCollectionMenuItem::reload(ItemID itemID, int itemLevel, CollectionStatus status) {
    itemLevel_ = itemLevel;
    picture_->setSpriteFrame(status == kCollectionUnknown
                                 ? "MergeItemInfoAlert/icon_question.png"
                                 : MergeItemRes::getItemSpriteFrameName(itemID, itemLevel));
    // A level that was seen but not collected shows its picture at about half opacity, 128 of 255.
    picture_->setOpacity(status == kCollectionSeen ? kFaint : 255);

    const bool hasReward = status == kCollectionCollected;
    mark(cover_, hasReward, this, "MergeItemCollectionAlert/item_bg_2.png", anchor::middle);
    // The animation is fetched when a reward first waits here, then kept and only shown or hidden.
    // If the loader returns null, the tile goes on without it and the next reload with a reward
    // asks again.
    if (hasReward && !reward_) {
        reward_ = UISpineLoader::sharedInstance()->getAnimation(kSpineCategoryPlate);
        if (reward_) {
            reward_->setAnimation(kAwardAnimation_Idle, true);
            put<Node>(this, reward_, anchor::middle);
        }
    }
    if (reward_) reward_->setVisible(hasReward);
    // Taps count only while a reward waits, so the reload with kCollectionClaimed in claim also
    // disables the tile.
    setEnabled(hasReward);
}

// --- Row ---

float MergeItemCollectionCell::heightOf(ItemID itemID) {
    const MergeItemGroupCfg* const group = MergeConfig::shareInstance()->getItemGroupCfg(itemID);
    // An item without a group takes no height in the table.
    return group ? design(rowsOf(group) * kPitchY + kTitleHeight + kGap) : 0;
}

bool MergeItemCollectionCell::initCell(const std::string& reuseIdentifier) {
    if (!init(reuseIdentifier)) return false;
    menu_ = TDScrollMenu::create();
    addChild(menu_, 1);
    title_ = label("", style::info.sized(78), {790});
    titleGrid_ = GridNode::create(design(45), frame("MergeItemInfoAlert/title_left.png"), title_.get(),
                                  frame("MergeItemInfoAlert/title_right.png"));
    titleRow_ = group({1400, 180});
    put<Node>(titleRow_, titleGrid_, anchor::middle);
    addChild(titleRow_, 2);
    return true;
}

void MergeItemCollectionCell::reload(ItemID itemID) {
    itemID_ = itemID;
    const MergeItemGroupCfg* const group = MergeConfig::shareInstance()->getItemGroupCfg(itemID);
    if (!group) return;
    const float tilesHeight = rowsOf(group) * kPitchY;
    // The size is set first, because the menu takes it over and the title row is placed by it
    // further down.
    setContentSize(design(Size{kWidth, tilesHeight + kTitleHeight}));
    menu_->setContentSize(getContentSize());

    int count = 0, collected = 0;
    const int levels = group->getMaxLevel();
    for (int level = 1; level <= levels; ++level) {
        const CollectionStatus status = current::itemCollection().getItemCollection(itemID, level);
        // Adds 1 or 0. A claimed level counts as well, provided that kCollectionClaimed ranks
        // above kCollectionCollected in the enumeration.
        collected += status >= kCollectionCollected;
        // Makes a tile only when the cell has none left from the items it showed before.
        if (count == tiles_.size()) {
            tiles_.append(MergeItemCollectionMenuItem::create(
                [this](Ref* sender) { claim(static_cast<MergeItemCollectionMenuItem*>(sender)); }));
            menu_->addChild(tiles_.last());
        }
        MergeItemCollectionMenuItem* const tile = tiles_[count];
        tile->setVisible(true);
        tile->reload(itemID, level, status);
        // Lines fill from the top, while y counts from the bottom. Level 6 of 6 has count 5, so
        // column 1 and row 1; tilesHeight is 636, which gives x = 530 and y = 636 - 318 - 110 =
        // 208.
        const auto column = static_cast<float>(count % kColumns), row = static_cast<float>(count / kColumns);
        tile->setAnchorPoint(anchor::middle);
        tile->setPosition(design(Vec2{column * kPitchX + 200, tilesHeight - row * kPitchY - 110}));
        ++count;
        // count is already raised here. With 6 levels the arrows follow tiles 1, 2, 3 and 5: none
        // at the end of a line and none after the last level.
        tile->setArrowVisible(count % kColumns != 0 && count < levels);
    }
    for (int i = count; i < tiles_.size(); ++i) tiles_[i]->setVisible(false);

    title_->setString(MergeItemRes::getItemName(itemID) + " (" + std::to_string(collected) + "/" +
                      std::to_string(levels) + ")");
    // The new string can change the title's width, so the grid is laid out again before it is
    // centred.
    titleGrid_->updateGridNode();
    titleGrid_->setPosition(titleRow_->getContentSize().corner() / 2);
    titleRow_->setAnchorPoint(anchor::middle);
    titleRow_->setPosition(getContentSize().width / 2, getContentSize().height - design(110));
}

void MergeItemCollectionCell::claim(MergeItemCollectionMenuItem* tile) {
    const int level = tile->getItemLevel();
    // Everything below depends on this answer: on false no reward is made and the tile stays as it
    // is.
    if (!current::itemCollection().checkItemCollection(itemID_, level, kCollectionClaimed)) return;
    const bool isDish = MergeConfig::shareInstance()->getItemCategoryID(itemID_, level) == kCategoryDish;
    Reward* const reward = isDish ? Reward::create(kRewardCookingBoost, kMergeItemCollectionCookingBoost)
                                  : Reward::create(kRewardEnergy, kMergeItemCollectionEnergy);
    current::user().addReward(reward, {.display = true});
    // Redrawing the one tile is enough, because the number in the title counts collected and
    // claimed levels alike.
    tile->reload(itemID_, level, kCollectionClaimed);
    if (onClaim) onClaim(NodeUtil::convertToWorldSpace(tile), reward, itemID_);
}

// --- Tab ---

MergeItemCategoryNode* MergeItemCategoryNode::create(ItemCategoryID category, const Callback& callback) {
    const auto look = [category](const char* ground, float y) {
        // Makes a new picture for each call, since the off and the on look both need one and a
        // node has a single parent.
        const auto icon = [category]() -> SpriteExt* {
            switch (category) {
                case kCategoryCookware: return itemPicture(501, 4, 0.75f);
                case kCategoryProduce: return itemPicture(602, 4, 0.75f);
                case kCategoryDish: return itemPicture(2003, 1, 0.75f);
                default: return frame("MergeItemCollectionAlert/category_3.png");
            }
        };
        SpriteExt* const tab = frame(ground);
        const bool isItem = category != kCategoryCurrency;
        put(tab, icon(), anchor::bottom, {isItem ? 0.0f : 10.0f, y + (isItem ? 5 : 0)});
        return tab;
    };
    Node* const off = look("MergeItemCollectionAlert/tab_bg_2.png", 75);
    Node* const on = look("MergeItemCollectionAlert/tab_bg_1.png", 115);
    MergeItemCategoryNode* const tab = createWith<MergeItemCategoryNode>([&](MergeItemCategoryNode& node) {
        node.category_ = category;
        return node.init(off, on, callback);
    });
    // Moved after init, so the shift is relative to where init left the two looks: off goes 2
    // down, on goes 2 up.
    off->setPositionY(off->getPositionY() - design(2));
    on->setPositionY(on->getPositionY() + design(2));
    tab->updateReminder();
    return tab;
}

void MergeItemCategoryNode::updateReminder() {
    current::itemCollection().checkUnclaimedReward(category_) ? showDotReminder() : hiddenReminder();
}

Vec2 MergeItemCategoryNode::getReminderPosition() { return design(Vec2{280, isOn() ? 177.0f : 148.0f}); }

void MergeItemCategoryNode::switchMenuItem(bool isOn) {
    // The base goes first and the dot last, because the dot's position depends on isOn(): 177 high
    // when chosen, 148 otherwise.
    RadioMenuItem::switchMenuItem(isOn);
    setLocalZOrder(isOn ? 1 : 0);
    updateReminder();
}

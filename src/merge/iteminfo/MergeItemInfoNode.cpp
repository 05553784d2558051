/*
 * Draws a tile with an item and, on request, a button that buys the item. At creation the tile
 * settles from the configuration, the collection and the store whether the item may be seen; later
 * calls change its ground, marks and selection. The node around it holds tile and button in one
 * menu, passes taps on with ID and level, and carries out the purchase. Store offers and
 * collection status are looked up at each use and not kept, so changes made elsewhere count.
 */
#include "merge/iteminfo/MergeItemInfoNode.h"

#include "common/EventManager.h"
#include "common/Scenes.h"
#include "config/MergeConfig.h"
#include "data/Current.h"
#include "data/merge/MergeItemCollection.h"
#include "data/merge/MergeStoreData.h"
#include "data/player/ValueData.h"
#include "engine/action/IntervalActions.h"
#include "engine/draw/ProgressTimer.h"
#include "framework/sprite/TDLabelSpriteFrame.h"
#include "ui/DiamondsLabel.h"
#include "ui/MergeItemRes.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr Size kNode{278, 286};
// On a scale up to 255: the first is an opacity, the other two are brightnesses.
constexpr uint8_t kFaint = 128, kPressed = 180, kCharging = 200;
constexpr uint8_t kPressedAtOnce = 220;  // an action is seen only two frames after the finger
constexpr float kTintTime = 0.07f;
constexpr int kTintTag = 6793;

SpriteExt* ground(int background) {
    return frame("MergeItemInfoAlert/MergeItemBg_" + std::to_string(background) + ".png");
}

bool isSold(ItemID itemID, int itemLevel) { return current::store().isStoreItem(itemID, itemLevel); }

CollectionStatus statusOf(ItemID itemID, int itemLevel) {
    return current::itemCollection().getItemCollection(itemID, itemLevel);
}

}  // namespace

// --- Tile ---

MergeItemInfoMenuItem* MergeItemInfoMenuItem::create(ItemID itemID, int itemLevel, bool isCollection,
                                                     BackgroundColor background, const Callback& callback) {
    // Boxes also give "an ingredient": which one, the orders decide.
    const bool isItem = MergeConfig::shareInstance()->getItemCfg(itemID, itemLevel);
    // Outside the collection it is enough that the item is configured. Inside it, an item the
    // player has not met stays a question mark, unless the store sells it and so shows it anyway.
    // An unknown tile can't be tapped.
    const bool isKnown = isItem && (!isCollection || statusOf(itemID, itemLevel) != kCollectionUnknown ||
                                    isSold(itemID, itemLevel));
    return createWith<MergeItemInfoMenuItem>([&](MergeItemInfoMenuItem& tile) {
        tile.itemID_ = itemID;
        tile.itemLevel_ = itemLevel;
        tile.isCollection_ = isCollection;
        tile.background_ = background;
        if (!tile.initWithImages(ground(tile.background_), nullptr, nullptr, callback)) return false;
        // Lets the colour set on the tile reach its picture too; without it, pressing would not
        // darken the item.
        tile.setCascadeColorEnabled(true);
        tile.picture_ = put(
            &tile, isKnown ? itemPicture(itemID, itemLevel) : frame("MergeItemInfoAlert/icon_question.png"),
            anchor::middle);
        if (isCollection && isKnown && tile.isSeenOnly()) tile.picture_->setOpacity(kFaint);
        tile.setEnabled(isKnown);
        tile.showInfoIcon(isItem && !isCollection);
        return true;
    });
}

// Relies on the order of the statuses: whatever does not come after kCollectionSeen counts as
// never owned.
bool MergeItemInfoMenuItem::isSeenOnly() const { return statusOf(itemID_, itemLevel_) <= kCollectionSeen; }

// Leaves background_ alone, so hiddenCurrentSelected can return to the ground given at creation.
void MergeItemInfoMenuItem::updateNodeBg(BackgroundColor background) { setNormalImage(ground(background)); }

// Whoever looks at a level sees what it is.
void MergeItemInfoMenuItem::showCurrentSelected(bool changesBackground) {
    // Replaces a question mark or a faint picture by the full one. At the end the tile is
    // disabled, so the level already chosen can't be tapped again.
    picture_->setSpriteFrame(MergeItemRes::getItemSpriteFrameName(itemID_, itemLevel_));
    picture_->setScale(MergeItemRes::getItemResScale(itemID_));
    picture_->setOpacity(255);
    mark(frame_, true, this, "MergeItemInfoAlert/selected.png", anchor::middle);
    if (changesBackground) updateNodeBg(kSelected);
    setEnabled(false);
}

// Makes the picture faint again if the item was never owned, but doesn't bring back a question
// mark: once looked at, the item stays visible and can be tapped.
void MergeItemInfoMenuItem::hiddenCurrentSelected() {
    if (isSeenOnly()) picture_->setOpacity(kFaint);
    mark(frame_, false, this, {}, {});
    updateNodeBg(background_);
    setEnabled(true);
}

// --- Marks ---

void MergeItemInfoMenuItem::showInfoIcon(bool isShown) {
    mark(info_, isShown, this, "MergeItemInfoAlert/button_help.png", anchor::topRight, {-40, -40});
}

// Unlike the info icon, this mark is not kept in a field and can't be taken away again, so call it
// once for a tile. The same holds for the done icon and the inventory bubble.
void MergeItemInfoMenuItem::showSandglass() {
    put(this, frame("MergeGameLayer/icon_sandglass.png"), anchor::topLeft, {40, -47});
}

void MergeItemInfoMenuItem::showDoneIcon() {
    put(this, frame("MergeGameLayer/icon_exclamation_green.png"), anchor::topLeft, {40, -40});
}

void MergeItemInfoMenuItem::showInventoryBubble() {
    SpriteExt* const bubble =
        put(this, frame("MergeItemInfoAlert/inventoryBubble.png"), anchor::topLeft, {10, -20});
    put(bubble, frame("MergeItemInfoAlert/icon_inventory.png"), anchor::middle);
}

// Darkens only the picture, so the ground and the clock keep their brightness. The percentage runs
// from 0 to 100 and sets how much of the upper clock picture is drawn over the lower one.
void MergeItemInfoMenuItem::showCountDown(float percentage) {
    picture_->setColor({kCharging, kCharging, kCharging});
    put(this, frame("MergeItem/clock_1.png"), anchor::topRight, {-40, -40});
    ProgressTimer* const time = ProgressTimer::create(frame("MergeItem/clock_2.png"));
    time->setReverseDirection(true);
    time->setPercentage(percentage);
    put(this, time, anchor::topRight, {-40, -40});
}

void MergeItemInfoMenuItem::showBoostCapcity(int capacity) {
    // Removes the former number first, so repeated calls replace it and don't stack.
    if (capacity_) capacity_->removeFromParent();
    capacity_ = put(this, frame("MergeItem/boostCapacityBg.png"), anchor::topRight, {-40, -40});
    put(capacity_, TDLabelSpriteFrame::create(std::to_string(capacity), "MergeItem/BoostCapacityNumber/"),
        anchor::middle)
        ->setPerfectWidth(design(55));
}

// --- Pressing darkens it ---

void MergeItemInfoMenuItem::selected() {
    SpriteItem::selected();
    // Jumps to 220 so that even a short tap is seen, then fades on to 180.
    setColor({kPressedAtOnce, kPressedAtOnce, kPressedAtOnce});
    tint(kPressed);
}

void MergeItemInfoMenuItem::unselected() {
    SpriteItem::unselected();
    tint(255);
}

void MergeItemInfoMenuItem::tint(uint8_t brightness) {
    // Releasing within 0.07 seconds meets the darkening still under way. Without this stop both
    // tints would run at once and the tile could stay dark.
    stopActionByTag(kTintTag);
    runAction(TintTo::create(kTintTime, {brightness, brightness, brightness}), kTintTag);
}

// --- Tile with its button ---

MergeItemInfoNode::MergeItemInfoNode(ItemID itemID, int itemLevel, bool isCollection,
                                     MergeItemInfoMenuItem::BackgroundColor background)
    : menu_(Menu::create()) {
    setContentSize(design(kNode));
    menu_->setContentSize(getContentSize());
    put<Menu>(this, menu_, anchor::middle);
    // Reads tapCallback at the tap and not now, so it may be set after construction or stay empty.
    const auto tap = onClick([this] {
        if (tapCallback) tapCallback(tile_->getItemID(), tile_->getItemLevel());
    });
    tile_ = put(menu_, MergeItemInfoMenuItem::create(itemID, itemLevel, isCollection, background, tap),
                anchor::middle);
}

MergeStoreItem* MergeItemInfoNode::storeItem() const {
    return current::store().getStoreItem(tile_->getItemID(), tile_->getItemLevel());
}

void MergeItemInfoNode::showBuyMenuItem() {
    // Without an offer no button is made and buy_ stays null; buy() can use it unchecked because
    // only the button calls it.
    const MergeStoreItem* const offer = storeItem();
    if (!offer) return;
    buy_ = MenuItemSpriteExt::create(frame("MergeItemInfoAlert/button_buy.png"), nullptr,
                                     onPrice([this] { buy(); }));
    DiamondsLabel* const price = DiamondsLabel::createWithIcon(
        offer->getDiamonds(), 300, "Common/DiamondsNumber1/", "Common/DiamondsNumber2/", 10);
    put(buy_, price, anchor::middle)->setOriginalScale(0.7f);
    put<Node>(menu_, buy_, anchor::bottom, {0, 20}, 1);
}

void MergeItemInfoNode::buy() {
    MergeStoreItem* const offer = storeItem();
    if (!offer) return buy_->setVisible(false);  // the last one was bought in the store meanwhile
    // Payment comes before the item is given. If it fails, the player is led to the store and
    // neither the offer nor the player's items change.
    if (!current::diamonds().pay(offer->getDiamonds(), kGemConsumeStoreItem)) {
        if (showStoreCallback) showStoreCallback();
        return;
    }
    Reward* const reward = Reward::create(kRewardItem, 1, offer->getItemID(), offer->getItemLevel());
    current::user().addReward(reward);
    offer->didPurchase();
    // An offer with pieces left keeps its button for the next purchase. The event goes out only
    // when the last piece is gone.
    if (offer->isSoldOut()) {
        buy_->setVisible(false);
        EventManager::postEventUpdatedStoreItems();
    }
    // Comes last, so the receiver finds the payment, the item and the offer already settled.
    if (purchaseCallback) purchaseCallback(reward);
}

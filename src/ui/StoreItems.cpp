/*
 * Builds two green buttons, one with a free title and one with a price, which can carry a lock at
 * the right edge. Both share initItem for the button, addLock for the lock and placeBesideLock to
 * fit the text into the room left. The free button switches between locked and unlocked, while the
 * price button has its lock from the start and places its text again at each new price.
 */
#include "ui/StoreItems.h"

#include "ui/CommonItems.h"
#include "ui/Look.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr float kTextY = 5;
constexpr float kMargin = 100;  // of a button's width that its title leaves free
constexpr float kLockX = -70;   // from the right edge
constexpr TextLook kTitle{.size = 86, .outline = 0x1aa206ff, .shadow = 0x199800ff};

bool initItem(MenuItemSpriteExt& item, float width, const MenuItem::Callback& callback) {
    return item.initWithScale9Sprite("Common/buttonGreen_S_1.png", "Common/buttonGreen_S_2.png",
                                     "Common/buttonDisable_S.png", design(width), callback);
}

SpriteExt* addLock(MenuItemSpriteExt* item) {
    return put(item, frame("Common/icon_lock.png"), anchor::right, {kLockX, 0});
}

// In the middle if the lock leaves it free, else beside the lock.
void placeBesideLock(LabelExt* text, float scale) {
    // The text must already be on its button, whose width is read here.
    const float width = text->getParent()->getContentSize().width;
    const float length = text->getContentSize().width * scale;
    text->setOriginalScale(scale);
    text->setPerfectWidth(width - design(170));
    // For a button 500 design units wide: a text up to 260 is centred at 250, one up to 330 ends
    // at 380, and a longer one is fitted to 330 and centred at 215, so it ends at 380 too.
    const bool isShort = length <= width - design(240), isLong = length > width - design(170);
    text->setAnchorPoint(isShort || isLong ? anchor::middle : anchor::right);
    text->setPositionX(isShort ? width / 2 : isLong ? width / 2 - design(35) : width - design(120));
}

}  // namespace

// --- Free ---

StoreFreeItem* StoreFreeItem::create(const Callback& callback, float width) {
    return createWith<StoreFreeItem>([&](StoreFreeItem& item) {
        if (!initItem(item, width, callback)) return false;
        LabelExt* const title = LabelExt::createWithLocalizationTTF(text("Common.Free"), design(kTitle.size));
        applyLook(title, kTitle);
        item.title_ = put(&item, title, anchor::middle, {0, kTextY});
        // Must come after title_ is set, which it moves.
        item.setUnlocked();
        return true;
    });
}

void StoreFreeItem::setLocked() {
    // Made once and then only shown or hidden, so repeated locking doesn't pile up locks.
    if (!lock_) lock_ = addLock(this);
    lock_->setVisible(true);
    placeBesideLock(title_, 1);
}

void StoreFreeItem::setUnlocked() {
    if (lock_) lock_->setVisible(false);
    // placeBesideLock may have changed anchor, position and width, so all three are set again.
    title_->setAnchorPoint(anchor::middle);
    title_->setPositionX(getContentSize().width / 2);
    title_->setPerfectWidth(getContentSize().width - design(kMargin));
}

void StoreFreeItem::setLabelPerfectWidth(float width) { title_->setPerfectWidth(design(width)); }

// --- Locked ---

StoreLockedIAPItem* StoreLockedIAPItem::create(const Callback& callback, float width) {
    return createWith<StoreLockedIAPItem>([&](StoreLockedIAPItem& item) {
        if (!initItem(item, width, callback)) return false;
        addLock(&item);
        item.price_ = put(&item, priceLabel(""), anchor::middle, {0, kTextY}, 1);
        item.updatePrice("$0.99");
        return true;
    });
}

void StoreLockedIAPItem::updatePrice(const std::string& price) {
    // The new string goes in first, because the placing measures it.
    price_->setString(price);
    placeBesideLock(price_, priceScale());
}

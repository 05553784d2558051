#include "merge/inventory/MergeInventoryItem.h"

#include "common/Constants.h"
#include "data/Current.h"
#include "data/merge/MergeInventoryData.h"
#include "engine/action/Composite.h"
#include "engine/action/Easing.h"
#include "engine/action/InstantActions.h"
#include "engine/action/IntervalActions.h"
#include "ui/Look.h"
#include "ui/UISpineLoader.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr float kGlowTime = 0.2f;
constexpr float kPulse = 1.2f, kPulseTime = 0.5f, kPulseGap = 2;
constexpr int kPulseTag = 1000, kRestTag = 1001;

IntervalAction* scaleTo(float scale) {
    return Ease::create(ScaleTo::create(kPulseTime, scale), ease::sineOut);
}

}  // namespace

MergeInventoryItem* MergeInventoryItem::create(const Callback& callback) {
    return engine::createWith<MergeInventoryItem>([&](MergeInventoryItem& item) {
        if (!item.initWithTitle(group({250, 270}), nullptr, nullptr, nullptr, nullptr, nullptr, callback))
            return false;
        put(&item, frame("MergeGameLayer/button_inventory_close.png"), anchor::middle);
        item.counter_ = TDLabelSpriteFrame::create("", "MergeGameLayer/InventoryNumber/");
        item.counter_->setCharacterOffset(design(Vec2{-4, 0}));
        put<TDLabelSpriteFrame>(&item, item.counter_, anchor::bottomLeft, {125, 30});
        item.counter_->setPerfectWidth(design(200));
        item.updateCapacity();
        return true;
    });
}

void MergeInventoryItem::updateCapacity() {
    counter_->setString(std::to_string(current::inventory().getItemDatas().size()) + "|" +
                        std::to_string(current::inventory().getCapacity()));
}

void MergeInventoryItem::showHintAnimation() {
    if (std::exchange(isGlowing_, true)) return;
    if (!glow_) {
        glow_ = UISpineLoader::sharedInstance()->getAnimation(kSpineInventoryShine);
        if (!glow_) return;
        glow_->setAnimation(kAwardAnimation_Idle, true);
        put<UISpineAnimation>(this, glow_, anchor::middle);
    }
    glow_->setVisible(true);
    glow_->stopAllActions();
    glow_->setOpacity(0);
    glow_->runAction(Ease::create(FadeTo::in(kGlowTime), ease::sineOut));
}

void MergeInventoryItem::hiddenHintAnimation() {
    if (!std::exchange(isGlowing_, false) || !glow_) return;
    glow_->stopAllActions();
    glow_->runAction(Sequence::create(Ease::create(FadeTo::out(kGlowTime), ease::sineIn), Show::hide()));
}

void MergeInventoryItem::showItemHintAnimation() {
    const float scale = getOriginalScale();
    stopAllActions();
    setScale(scale);
    IntervalAction* const pulse = Sequence::create(scaleTo(kPulse * scale), scaleTo(scale));
    Action* const pulses =
        Repeat::create(Sequence::create(Repeat::create(pulse, 3), Delay::create(kPulseGap)));
    pulses->setTag(kPulseTag);
    runAction(pulses);
}

void MergeInventoryItem::hiddenItemHintAnimation() {
    const float scale = getOriginalScale();
    if (getActionByTag(kPulseTag)) {
        stopAllActions();
        Action* const rest = scaleTo(scale);
        rest->setTag(kRestTag);
        runAction(rest);
    } else if (getActionByTag(kRestTag)) {
        stopAllActions();
        setScale(scale);
    }
}

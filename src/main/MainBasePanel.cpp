#include "main/MainBasePanel.h"

#include "common/CommonUtil.h"
#include "common/EventManager.h"
#include "data/Current.h"
#include "engine/action/Composite.h"
#include "engine/action/IntervalActions.h"
#include "framework/event/TDEventCenter.h"
#include "ui/Look.h"
#include "ui/NodeUtil.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr float kHeight = 150, kIconSlot = 120;
constexpr float kCountGap = 10, kCountMargin = 30;
constexpr int kBounceTag = 999;
constexpr float kBounceStep = 0.05f;
constexpr float kBounce[] = {1.125f, 0.9f, 1};

struct Currency {
    const char* icon;
    const char* changed;  // the event
    bool canBuy;
    int (*amount)();
};

const Currency& currencyOf(MainPanelType type) {
    static constexpr Currency kCurrencies[] = {
        {"Common/icon_energy.png", EventManager::kEventUpdatedEnergy, true,
         [] { return current::energy().getDisplayEnergys(); }},
        {"Common/icon_coins_1.png", EventManager::kEventUpdatedCoin, false,
         [] { return current::coins().getDisplayCoins(); }},
        {"Common/icon_diamond.png", EventManager::kEventUpdatedDiamond, true,
         [] { return current::diamonds().getDisplayDiamonds(); }},
        {"Common/icon_accelerate.png", EventManager::kEventUpdatedCookingBoost, false,
         [] { return current::cookingBoost().getPoints(); }}};
    return kCurrencies[type - kMainPanelEnergy];
}

}  // namespace

// --- The look ---

bool MainBasePanel::init(float width) {
    Node* const box = Node::create();
    box->setContentSize({width, design(kHeight)});
    if (!initWithImages(box, nullptr, nullptr, nullptr)) return false;

    const float backgroundWidth = width - design(kIconSlot / 2 - 20);
    Scale9SpriteExt* const background = stretched("Common/panelBg.png", {backgroundWidth * kDesignScale, 0});
    put(this, background, anchor::right)->setAnchorPoint(anchor::right);

    const Currency& currency = currencyOf(type_);
    icon_ = put(this, frame(currency.icon), anchor::left, {kIconSlot / 2, 0});
    add_ = put(this, frame("Common/add.png"), anchor::bottomLeft, {100, 28});
    hiddenAddSprite();

    const float countWidth = width - design(kIconSlot + kCountGap + kCountMargin);
    count_ = AnimateLabel::createWithSpriteFrame("100", "Common/Number/");
    count_->setNumberFormatting(false);
    count_->getLabelSpriteFrame()->setCharacterOffset(design(Vec2{-3, 0}));
    count_->getLabelSpriteFrame()->setSpaceCharacterWidth(design(10));
    put(this, count_.get(), anchor::left)->setPositionX(design(kIconSlot + kCountGap) + countWidth / 2);
    count_->setPerfectWidth(countWidth);
    updatePanel(false);
    return true;
}

void MainBasePanel::showAddSprite() { add_->setVisible(currencyOf(type_).canBuy); }

Vec2 MainBasePanel::getIconPosition() const { return NodeUtil::convertToWorldSpace(icon_); }

Vec2 MainBasePanel::getReminderPosition() { return getContentSize().corner() - design(Vec2{30, 20}); }

// --- The amount ---

void MainBasePanel::updatePanel(bool animated) {
    count_->updateLabelNumber(currencyOf(type_).amount(), animated);
}

void MainBasePanel::runCollectAction() {
    if (getActionByTag(kBounceTag)) return;
    resetScale();
    Vector<Action*> steps;
    for (const float scale : kBounce) steps.append(ScaleTo::create(kBounceStep, scale * getOriginalScale()));
    runAction(Sequence::create(steps))->setTag(kBounceTag);
}

void MainBasePanel::onEnter() {
    MenuItemSpriteExt::onEnter();
    TDEventCenter::sharedInstance()->addListener(currencyOf(type_).changed, this,
                                                 [this](TDEvent*) { updatePanel(true); });
}

void MainBasePanel::onExit() {
    TDEventCenter::sharedInstance()->removeListener(this);
    MenuItemSpriteExt::onExit();
}

// --- Energy ---

MainEnergyPanel::MainEnergyPanel() : MainBasePanel(kMainPanelEnergy), energy_(&current::energy()) {}

void MainEnergyPanel::updatePanel(bool animated) {
    energy_->updateEnergy();
    updateEnergy(animated);
    energy_->isDisplayFull() ? hiddenTime() : showTime();
}

void MainEnergyPanel::updateEnergy(bool animated) {
    if (shownEnergy_ == energy_->getDisplayEnergys()) return;
    shownEnergy_ = energy_->getDisplayEnergys();
    count_->updateLabelNumber(shownEnergy_, animated);
}

void MainEnergyPanel::showTime() {
    if (!timeBackground_) {
        timeBackground_ = put(this, frame("Common/timeBg.png"), anchor::bottomLeft, {0, 20}, -1);
        timeBackground_->setAnchorPoint(anchor::top);
        timeBackground_->setPositionX(count_->getPositionX());
        time_ = put(timeBackground_.get(), TDLabelSpriteFrame::create("00:00", "Common/EnergyTime/"),
                    anchor::bottom, {0, 24});
        time_->setCharacterOffset(design(Vec2{-2, 0}));
    }
    timeBackground_->setVisible(true);
    schedule(&MainEnergyPanel::updateTime, 1);
    updateTime(0);
}

void MainEnergyPanel::hiddenTime() {
    unschedule(&MainEnergyPanel::updateTime);
    if (timeBackground_) timeBackground_->setVisible(false);
}

void MainEnergyPanel::updateTime(float) {
    energy_->updateEnergy();
    const double seconds = energy_->getDisplayNextEnergyTime();
    if (seconds < 0) return time_->setString("--:--");
    time_->setString(CommonUtil::secondsFormatting(static_cast<int>(seconds), true));
    updateEnergy(false);
    if (energy_->isDisplayFull()) hiddenTime();
}

void MainEnergyPanel::onEnter() {
    MainBasePanel::onEnter();
    if (!energy_->isDisplayFull()) showTime();
}

#include "liveops/pinata/PinataPartyAlert.h"

#include <algorithm>

#include "data/Current.h"
#include "engine/action/Composite.h"
#include "engine/action/Easing.h"
#include "engine/action/InstantActions.h"
#include "engine/action/IntervalActions.h"
#include "framework/value/TDRandom.h"
#include "framework/view/TDScrollLayer.h"
#include "framework/view/TDScrollMenu.h"
#include "framework/view/Tell.h"
#include "liveops/pinata/PinataPartyWindows.h"
#include "platform/SoundManager.h"
#include "ui/ClaimRewardsLayer.h"
#include "ui/NodeUtil.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr TextLook kSmashTitle{
    .size = 130, .outline = 0x1aa206ff, .outlineWidth = 8, .shadow = 0x199800ff, .shadowOffset = {0, -4}};
constexpr ByLanguage kSmashTitleLift{10, {{kLanguageHindi, -15}}};
constexpr float kSmashWidth = 720, kSmashTitleWidth = 540;
constexpr Size kTapArea{1200, 950};

constexpr Size kStrip{1270, 210};
constexpr float kStripLength = 2020;
constexpr float kFirstItem = 135, kItemStep = 250;
constexpr float kFirstOffset = 750, kNextOffset = 755, kLastOffset = -750;
constexpr Vec2 kRewardTipAt{-5, 60};  // from the middle of its pinata
constexpr float kRewardTipWidth = 500;
constexpr float kDragged = 5;  // points, which close it

constexpr int kBurstZOrder = 2001, kExplosionZOrder = 2002;
constexpr float kBurstScatter = 100, kHitsScatter = 200;
constexpr float kHitsRise = 250, kHitsRiseTime = 0.8f;
constexpr float kHitsFadeIn = 0.15f, kHitsPop = 0.25f, kHitsSettle = 0.25f, kHitsFadeOut = 0.3f;
constexpr float kUntilExplosion = 0.1f, kUntilRewards = 0.3f;

Vec2 scattered(float scatter) {
    const float x = TDRandom::randomFloatBetween(-scatter, scatter);
    return design(Vec2{x, TDRandom::randomFloatBetween(-scatter, scatter)});
}

}  // namespace

PinataPartyAlert::PinataPartyAlert()
    : AlertBoard({.background = "LiveOps/PinataParty/PinataPartyAlertBg_2.webp",
                  .close = "PinataPartyAlert/button_close.png",
                  .closeAt = {1520, 2050},
                  .perfectHeight = 3200,
                  .sheets = {"LiveOps/PinataParty/PinataPartyAlert"}}),
      party_(&current::pinataParty()) {}

bool PinataPartyAlert::createView() {
    if (!AlertBoard::createView()) return false;
    put(this, picture("LiveOps/PinataParty/PinataPartyAlertBg_1.webp"), anchor::middle, {0, 120}, -2);
    addEventHeader(this, kPinataPartyHeader, [party = party_] { return party->getRemainSeconds(); });
    put(menu_.get(),
        MenuItemSpriteExt::create(frame("PinataPartyAlert/button_help.png"), onClick([this] { showHelp(); }),
                                  design(look_.closeBox)),
        anchor::bottomLeft, {110, 2050});
    bats_ = put(this, PinataPartyBatPanel::create(), anchor::bottom, {0, 790});
    bats_->switchBoostCallback = [this] { hiddenRewardTip(); };
    createBars();
    createStrip();
    createSmashMenuItem();
    return true;
}

void PinataPartyAlert::refresh() {
    createPinataAnimation();
    hits_->updateProgress(party_->getRemainTargetCount(), party_->getPinataTargetCount(), false);
    sequence_->updateProgress(getSequenceProgress(), isRunning());
    for (PinataStateMenuItem* const item : items_) item->updateMenuItem();
    bats_->updatePanel();
}

void PinataPartyAlert::createPinataAnimation() {
    if (pinata_ || party_->isClaimAllRewards()) return;
    pinata_ = put(this, skeleton(kSpinePartyPinata), anchor::middle, {0, -50}, -1);
    if (!pinata_) return;
    pinata_->setSkin(PinataRes::getSkinName(party_->getIndex()));
    pinata_->setAnimation("Show", false);
    pinata_->addAnimation("Idle", true);
}

void PinataPartyAlert::createBars() {
    hits_ = put(this,
                ProgressNode::create({.backgroundFrame = "PinataPartyAlert/progress_4.png",
                                      .barFrame = "PinataPartyAlert/progress_3.png",
                                      .labelPrefix = "PinataPartyAlert/ProgressNumber/",
                                      .backgroundWidth = 990,
                                      .barWidth = 944,
                                      .labelWidth = 580,
                                      .minBarWidth = 35}),
                anchor::bottom, {0, 1770});
    sequence_ = ProgressNode::create({.backgroundFrame = "PinataPartyAlert/progress_2.png",
                                      .barFrame = "PinataPartyAlert/progress_1.png",
                                      .backgroundWidth = 1750,
                                      .barWidth = 1726});
}

void PinataPartyAlert::createStrip() {
    strip_ = TDScrollLayer::create(design(kStrip), design(Size{kStripLength, kStrip.height}));
    strip_->setDirection(TDScrollLayer::kDirectionHorizontal);
    strip_->beginDragCallback = [this](TDScrollLayer* strip) { dragStart_ = strip->getContentOffset(); };
    strip_->didScrollCallback = [this](TDScrollLayer* strip) {
        if (strip->getContentOffset().distance(dragStart_) > kDragged) hiddenRewardTip();
    };
    put(this, strip_.get(), anchor::bottom, {0, 525});
    put(strip_.get(), sequence_.get(), anchor::left, {130, 0})->setAnchorPoint(anchor::left);

    stripMenu_ = TDScrollMenu::create();
    stripMenu_->setPosition(Vec2());
    strip_->addChild(stripMenu_);
    for (int i = 1; i <= party_->getPinataMaxCount(); ++i) {
        auto* const item =
            PinataStateMenuItem::create(i, onClick([this, i] { showRewardTip(items_[i - 1]); }));
        item->setPosition(design(Vec2{kFirstItem + kItemStep * (i - 1), kStrip.height / 2}));
        item->setAnchorPoint(anchor::middle);
        stripMenu_->addChild(item);
        items_.append(item);
    }
    scrollToPinata(kFirstOffset, false);
}

void PinataPartyAlert::createSmashMenuItem() {
    const auto smashes = [this](Ref*) { onSmashMenuItemAction(); };
    MenuItem* const area = MenuItem::create(smashes);
    area->setContentSize(design(kTapArea));
    put(menu_.get(), area, anchor::bottom, {0, 1370});
    auto* const button =
        MenuItemSpriteExt::createWithScale9Sprite("Common/buttonGreen_L_1.png", "Common/buttonGreen_L_2.png",
                                                  "Common/buttonDisable_L.png", design(kSmashWidth), smashes);
    put(menu_.get(), button, anchor::bottom, {0, 150});
    put(button, label(text("PinataParty.smash"), kSmashTitle, {kSmashTitleWidth}), anchor::middle,
        {0, kSmashTitleLift});
}

void PinataPartyAlert::showHelp() {
    hiddenRewardTip();
    open(PinataPartyHelpAlert::create());
}

void PinataPartyAlert::onTouchEnded(Touch* touch, Event* event) {
    AlertBoard::onTouchEnded(touch, event);
    hiddenRewardTip();
}

// --- Smashing ---

void PinataPartyAlert::onSmashMenuItemAction() {
    hiddenRewardTip();
    if (claimHold_ || isDidDismiss()) return;
    if (!party_->isActive()) return dismissAlert();
    if (party_->isClaimAllRewards() || !pinata_) return;
    if (party_->canClaimReward()) return claimPinataReward();
    if (party_->getPointCount() >= party_->getSmashBoost()) return smash();
    playEffect(kSoundButtonClick);
    showTipInfo(text(party_->getPointCount() < 1 ? "PinataParty.tip_2" : "PinataParty.tip_1"));
}

void PinataPartyAlert::smash() {
    const auto [hits, isCritical] = party_->smashPinata();
    if (hits < 1) return;
    tell(smashCallback);
    hits_->updateProgress(party_->getRemainTargetCount(), party_->getPinataTargetCount(), true);
    pinata_->setAnimation("Smash", false);
    pinata_->addAnimation("Idle", true);
    runSmashAnimation(isCritical);
    runSmashLabelAction(hits, isCritical);
    playEffect(kSoundSmashPinata);
    party_->checkSmashBoost();
    bats_->updatePanel();  // also when the pinata breaks
    claimPinataReward();
}

Vec2 PinataPartyAlert::nearPinata(float scatter) const {
    const Vec2 place = getContentSize().corner() / 2 + scattered(scatter);
    return convertToNodeSpace(layerContainer_->convertToWorldSpace(place));
}

void PinataPartyAlert::runSmashAnimation(bool isCritical) {
    const int kind = isCritical ? TDRandom::randomIntBetween(4, 5) : TDRandom::randomIntBetween(1, 3);
    UISpineAnimation* const burst = skeleton(kSpineSmashPinata);
    if (!burst) return;
    burst->setPosition(nearPinata(kBurstScatter));
    burst->setScale(alertContainerScale());
    burst->setSkin(PinataRes::getSkinName(party_->getIndex()));
    addChildInLayer(burst, kBurstZOrder);
    burst->setAnimation("Smash_" + std::to_string(kind), false, true);
}

void PinataPartyAlert::runSmashLabelAction(int hits, bool isCritical) {
    auto* const number = TDLabelSpriteFrame::create(
        std::to_string(hits), isCritical ? "PinataPartyAlert/HitNumber2/" : "PinataPartyAlert/HitNumber1/");
    const float scale = alertContainerScale();
    number->setAnchorPoint(anchor::middle);
    number->setPosition(nearPinata(kHitsScatter));
    number->setOpacity(0);
    number->setScale(scale * (isCritical ? 2 : 0.3f));
    addChildInLayer(number, kBurstZOrder);
    number->runAction(Together::create(
        MoveBy::create(kHitsRiseTime, {0, design(kHitsRise) * scale}), FadeTo::in(kHitsFadeIn),
        Sequence::create(
            Ease::create(ScaleTo::create(kHitsPop, scale * (isCritical ? 0.7f : 0.8f)), ease::sineOut),
            Ease::create(ScaleTo::create(kHitsSettle, scale * (isCritical ? 0.8f : 0.6f)), ease::sineIn),
            Ease::create(FadeTo::out(kHitsFadeOut), ease::sineIn), RemoveSelf::create())));
    SoundManager::playMatchVibration(true);
}

void PinataPartyAlert::showTipInfo(const std::string& info) {
    if (!hint_) {
        hint_ = label("", style::hint, {1400, 200});
        hint_->setLineKerning(design(-15));
        put(this, hint_.get(), anchor::middle, {}, 20);
    }
    hint_->setString(info);
    floatAway(hint_, {0, -300});
}

// --- A broken pinata ---

void PinataPartyAlert::claimPinataReward() {
    if (claimHold_ || !party_->canClaimReward()) return;
    const Vector<Reward*> rewards = party_->getPinataRewards(party_->getIndex());
    if (!party_->didClaimReward()) return;
    claimHold_ = hold();
    for (Reward* const reward : rewards)
        current::user().addReward(reward, {.display = reward->getType() != kRewardItem});
    runAction(after(kUntilExplosion, [this] { explodePinata(); }));
    runAction(after(kUntilRewards, [this, rewards] {
        open(ClaimRewardsLayer::create(rewards), [this] { showNextPinata(); });
    }));
    tell(claimCallback);
}

// Before the window, where its pieces may fly anywhere.
void PinataPartyAlert::explodePinata() {
    const Ptr<UISpineAnimation> pinata = std::exchange(pinata_, nullptr);
    if (!pinata) return;
    const Vec2 place = convertToNodeSpace(NodeUtil::convertToWorldSpace(pinata));
    pinata->removeFromParent();
    pinata->setPosition(place);
    pinata->setScale(alertContainerScale());
    addChildInLayer(pinata, kExplosionZOrder);
    pinata->setAnimation("Explode", false, true);
}

void PinataPartyAlert::showNextPinata() {
    if (party_->isClaimAllRewards()) return dismissAlert();
    refresh();  // before the next one breaks, too
    tell(nextPinataCallback);
    scrollToPinata(kNextOffset, true);
    claimHold_ = nullptr;
    claimPinataReward();
}

// --- The row of pinatas ---

float PinataPartyAlert::getSequenceProgress() const {
    const int steps = std::max(party_->getPinataMaxCount() - 1, 1);
    return std::min(static_cast<float>(party_->getIndex() - 1) / steps, 1.0f);
}

void PinataPartyAlert::scrollToPinata(float first, bool animated) {
    const float offset = first - kItemStep * party_->getIndex();
    strip_->setContentOffset(design(Vec2{std::clamp(offset, kLastOffset, 0.0f), 0}), animated);
}

void PinataPartyAlert::showRewardTip(PinataStateMenuItem* item) {
    const bool wasOpen = rewardTip_ && rewardTip_->getTag() == item->getIndex();
    hiddenRewardTip();
    const Vector<Reward*> rewards = party_->getPinataRewards(item->getIndex());
    if (wasOpen || rewards.empty()) return;
    rewardTip_ = TipNode::createWithRewards(rewards, "", kDirectionBottom, kRewardTipWidth);
    addChild(rewardTip_, 1000, item->getIndex());
    const Vec2 place = strip_->convertContainerToWorldSpace(item->getPosition() + design(kRewardTipAt));
    rewardTip_->showAction(layerContainer_->convertToNodeSpace(place));
}

void PinataPartyAlert::hiddenRewardTip() {
    if (const Ptr<TipNode> tip = std::exchange(rewardTip_, nullptr)) tip->hiddenAction();
}

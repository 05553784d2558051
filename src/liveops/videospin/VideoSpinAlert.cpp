#include "liveops/videospin/VideoSpinAlert.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "common/CommonUtil.h"
#include "common/Times.h"
#include "data/Current.h"
#include "engine/action/Composite.h"
#include "engine/action/InstantActions.h"
#include "engine/action/IntervalActions.h"
#include "engine/scene/Director.h"
#include "framework/AppConstants.h"
#include "framework/event/TDEventCenter.h"
#include "framework/value/TDRandom.h"
#include "platform/AdCallbacks.h"
#include "platform/AdManager.h"
#include "settings/PersonalizedAdsAlert.h"
#include "ui/ClaimRewardsLayer.h"
#include "ui/CommonItems.h"
#include "ui/NodeUtil.h"
#include "ui/UISpineAnimation.h"
#include "ui/VideoAdStatus.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr float kPerfectHeight = 3100;
constexpr ItemID kSmallIcon = 302;

constexpr TextLook kTitle{
    .color = 0xfffc00ff, .outline = 0xc20000ff, .shadow = 0xc20000ff, .shadowOffset = {0, -6}};
constexpr ByLanguage kTitleSize{140, {{kLanguageSimplifiedChinese, 130}, {kLanguageTraditionalChinese, 130}}};
constexpr ByLanguage kTitleY{270,
                             {{kLanguageRussian, 260},
                              {kLanguageSimplifiedChinese, 260},
                              {kLanguageTraditionalChinese, 260},
                              {kLanguageKorean, 260},
                              {kLanguageGerman, 260},
                              {kLanguageTurkish, 260},
                              {kLanguagePortuguese, 250},
                              {kLanguageSpanish, 250},
                              {kLanguageItalian, 250},
                              {kLanguageFrench, 250},
                              {kLanguageJapanese, 250},
                              {kLanguageVietnamese, 250},
                              {kLanguageThai, 250},
                              {kLanguageIndonesian, 250},
                              {kLanguageHindi, 245}}};
constexpr TextLook kInfo{.color = 0xfff2e9ff, .shadow = 0xa32e00ff, .shadowOffset = {0, -6}};
constexpr ByLanguage kInfoSize{85,
                               {{kLanguageRussian, 80},
                                {kLanguageSpanish, 80},
                                {kLanguageGerman, 80},
                                {kLanguageVietnamese, 80},
                                {kLanguageSimplifiedChinese, 78},
                                {kLanguageTraditionalChinese, 78},
                                {kLanguageJapanese, 78},
                                {kLanguageKorean, 78},
                                {kLanguageTurkish, 82},
                                {kLanguageThai, 100}}};

// --- Wheel: degrees and seconds ---

constexpr float kSegment = 360.0f / VideoSpinAlert::kSegments;
constexpr float kWheelY = 926, kRewardRadius = 475, kLightRadius = 720;
constexpr float kTurns = 7 * 360;
constexpr float kFastest = 520, kFaster = 800, kSlower = 150;
constexpr float kStart = kFastest / kFaster, kStop = kFastest / kSlower;
constexpr float kStartTurn = kFastest * kStart / 2, kStopTurn = kFastest * kStop / 2;
constexpr float kBlink = 0.7f;

constexpr float kJackpotBar[] = {0, 0.19f, 0.38f, 0.58f, 0.78f, 1};
constexpr int kJackpotBarWidth = 980;
constexpr float kPause = 0.5f;
constexpr float kReport = 0.1f;  // after the platform has told something

Vec2 onCircle(float radius, float degrees) {
    const float angle = degrees * std::numbers::pi_v<float> / 180;
    return {radius * std::sin(angle), radius * std::cos(angle)};
}

float cruiseTime(float whole) { return (whole - kStartTurn - kStopTurn) / kFastest; }

}  // namespace

float VideoSpinAlert::getSpinTime(float whole) { return kStart + cruiseTime(whole) + kStop; }

float VideoSpinAlert::getTurn(float seconds, float whole) {
    if (seconds < kStart) return kFaster * seconds * seconds / 2;
    const float left = std::max(getSpinTime(whole) - seconds, 0.0f);
    if (left < kStop) return whole - kSlower * left * left / 2;
    return kStartTurn + kFastest * (seconds - kStart);
}

// --- The window ---

VideoSpinAlert::VideoSpinAlert()
    : AlertBoard({.size = Director::shared().getWinSize() * kDesignScale,
                  .perfectHeight = kPerfectHeight,
                  .sheets = {"Alert/VideoSpinAlert/VideoSpinAlert"}},
                 FromTop),
      spin_(current::ads().getSpinVideoAdData()) {}

bool VideoSpinAlert::createView() {
    if (!AlertBoard::createView()) return false;
    spin_->clearJackpotVideoAd();  // of a video whose end was never reported
    createTitle();
    if (!createWheel()) return false;
    createLights();
    createJackpot();
    createWatchItem();
    schedule(&VideoSpinAlert::updateResetTime, 1);
    return true;
}

void VideoSpinAlert::createTitle() {
    Node* const plate = put(this, frame("VideoSpinAlert/titleBg.png"), anchor::middle, {0, 1070});
    put(plate, label(text("VideoSpin.title"), kTitle.sized(kTitleSize), {900}), anchor::bottom, {0, kTitleY});
    resetTime_ = LabelExt::createWithTTF("00:00:00", kDefaultFontName, design(75));
    resetTime_->setLabelColor(0xb95031ff);
    resetTime_->setLabelShadow(0xfff4e2bf, 0, -2);
    put(plate, resetTime_.get(), anchor::bottomLeft, {672, 95});
    updateResetTime(0);

    closeMenuItem_ = MenuItemSpriteExt::create(
        frame("VideoSpinAlert/button_close.png"), [this](Ref* sender) { closeMenuItemAction(sender); },
        design(Size{120, 120}));
    put(menu_.get(), closeMenuItem_.get(), anchor::right, {-100, 1010});
}

bool VideoSpinAlert::createWheel() {
    board_ = put(this, picture("Alert/VideoSpinAlert/VideoSpinBoard.webp"), anchor::middle, {0, 80});
    wheel_ =
        put(board_.get(), picture("Alert/VideoSpinAlert/VideoSpinBg.webp"), anchor::bottom, {0, kWheelY});
    for (int i = 0; i < kSegments; ++i) {
        RewardNode* const reward = RewardNode::create(spin_->getSpinReward(i + 1), true);
        if (!reward) return false;
        const float angle = kSegment * i;
        reward->scaleRewardIcon(1.1f);
        reward->setScale(1.15f);
        reward->setRotation(angle);
        put(wheel_.get(), reward, anchor::middle, onCircle(kRewardRadius, angle));
    }
    put(board_.get(), frame("VideoSpinAlert/pointer.png"), anchor::bottom, {0, kWheelY})
        ->setAnchorPoint({0.5f, 0.415f});
    return true;
}

void VideoSpinAlert::createLights() {
    const auto blink = [](SpriteExt* light, int other) {
        return Call::create([light, other] {
            light->setSpriteFrame("VideoSpinAlert/light-" + std::to_string(other) + ".png");
        });
    };
    for (int i = 0; i < kSegments; ++i) {
        const float angle = kSegment * (i + 0.5f);
        const int own = 1 + i % 2, other = 3 - own;
        SpriteExt* const light = frame("VideoSpinAlert/light-" + std::to_string(own) + ".png");
        light->setRotation(angle);
        put(board_.get(), light, anchor::bottom, Vec2{0, kWheelY} + onCircle(kLightRadius, angle))
            ->setAnchorPoint({0.5f, 0.21f});
        light->runAction(Repeat::create(Sequence::create(blink(light, other), Delay::create(kBlink),
                                                         blink(light, own), Delay::create(kBlink))));
    }
}

void VideoSpinAlert::createJackpot() {
    constexpr Vec2 kBarAt{750, 85};
    put(board_.get(), frame("VideoSpinAlert/progress-3.png"), anchor::bottomLeft, kBarAt);
    progress_ = put(
        board_.get(),
        ProgressNode::create({.timerFrame = "VideoSpinAlert/progress-2.png", .barWidth = kJackpotBarWidth}),
        anchor::bottomLeft, kBarAt);
    put(board_.get(), frame("VideoSpinAlert/progress-1.png"), anchor::bottomLeft, kBarAt);

    jackpotItem_ = MenuItemSpriteExt::create(frame("VideoSpinAlert/icon_jackpot2.png"),
                                             onClick([this] { toggleJackpotInfo(); }), Size::zero);
    const Vec2 corner = board_->getPosition() - board_->getContentSize().corner() / 2;
    menu_->addChild(jackpotItem_);
    jackpotItem_->setPosition(corner + design(Vec2{1240, 110}));
}

void VideoSpinAlert::createWatchItem() {
    info_ = put(this, label("", kInfo.sized(kInfoSize), {1500, 200}), anchor::middle, {0, -1290});
    watchItem_ = SpinMenuItem::create(text("Common.Watch"), onPrice([this] { watchMenuItemAction(); }));
    put(menu_.get(), watchItem_.get(), anchor::middle, {0, -1010});

    status_ = VideoAdStatus::create(spin_->getVideoAdType());
    status_->setButton(watchItem_);
    status_->showWaiting = [this, wait = status_->showWaiting](int seconds) {
        spin_->getRemainCount() < 1 ? watchItem_->showVideoStatus(false) : wait(seconds);
    };
    status_->waitIsOver = [this] { awaitVideo(); };
    addChild(status_);

    video_ = VideoAdDelegate::create();
    holdDuring(*video_);
    video_->updateStatusCallback = [this] { updateVideoStatus(); };
    addChild(video_);
    video_->addVideoAdListener();
}

void VideoSpinAlert::watchMenuItemAction() {
    hiddenJackpotInfo();
    hideConsentBubble();
    if (isBusy()) return;
    spin_->clearJackpotVideoAd();
    if (AdManager::isOnlyATTConsentRequired()) {
        open(ATTPersonalizedAdsAlert::create(ATTPersonalizedAdsAlert::kVideoSpin), [this] {
            startShowAdVideo();
            runSpinAction();
        });
        return;
    }
    const auto turn = [this](bool isScreenThere) {
        isScreenThere && !isBusy() ? runSpinAction() : void(payTurn(false));
    };
    if (video_->showVideoAd(turn)) startShowAdVideo();
}

// The fifth video counts for the day on which it began, so that midnight takes no jackpot away. In the day's
// first second the wheel still shows the day before.
void VideoSpinAlert::startShowAdVideo() {
    const double now = deviceTime();
    spin_->setVideoAdStartTime(isSameDay(now - 1, now) ? now : now - 1);
    checkJackpotVideo();
}

void VideoSpinAlert::checkJackpotVideo() {
    SpinVideoAdData& spin = *current::ads().getSpinVideoAdData();
    if (spin.getJackpotProgress() + 1 == kVideoSpinJackpotCount) spin.markJackpotVideoAd();
}

// --- What it shows ---

// A turn shows by itself what it has changed, and the button when it has ended.
bool VideoSpinAlert::isAtRest() const {
    return !isBusy() && !spin_->isJackpotVideoAd() && AlertBoard::isAtRest();
}

void VideoSpinAlert::refresh() {
    spin_->checkResetVideoAdsCount();
    updateJackpotProgress(spin_->getJackpotProgress(), false);
    awaitVideo();
}

void VideoSpinAlert::updateVideoStatus() {
    if (isBusy() || spin_->isJackpotVideoAd()) return;
    const char* const key = spin_->getRemainCount() < 1         ? "VideoSpin.info_3"
                            : spin_->getRemainSeconds() > 0     ? "VideoSpin.info_4"
                            : !AdManager::isAdVideoCached(true) ? "VideoSpin.info_2"
                                                                : "VideoSpin.info_1";
    info_->setString(text(key));
    status_->update();
    if (spin_->canWatchVideoAd() && AdManager::isAdVideoCached(true)) hideConsentBubble();
}

// Asks for a video, too, and hears when it has come.
void VideoSpinAlert::awaitVideo() { video_->updateVideoAdStatus(spin_->canWatchVideoAd()); }

void VideoSpinAlert::updateResetTime(float) {
    resetTime_->setString(CommonUtil::secondsFormatting(spin_->getResetRemainSeconds(), false));
}

void VideoSpinAlert::updateJackpotProgress(int progress, bool animated) {
    progress_->updateProgress(kJackpotBar[std::clamp(progress, 0, kVideoSpinJackpotCount)], animated);
}

// --- A turn ---

// The fifth one pays the jackpot, too.
VideoSpinAlert::Turn VideoSpinAlert::payTurn(bool isSeen) {
    SpinVideoAdData& spin = *current::ads().getSpinVideoAdData();
    checkJackpotVideo();  // also when the video was reported closed before it was reported complete
    Turn turn;
    turn.segment = TDRandom::randomIntBetween(0, kSegments - 1);
    turn.reward = spin.getSpinReward(turn.segment + 1);
    current::ads().videoAdDidCompleted(spin.getVideoAdType());
    if (spin.getJackpotProgress() >= kVideoSpinJackpotCount) {
        turn.jackpot = spin.getJackpotRewards();
        spin.didClaimJackpotReward();
    }
    Vector<Reward*> won{turn.reward};
    won.append(turn.jackpot);
    current::user().addRewards(won, {.display = isSeen});
    spin.clearJackpotVideoAd();
    return turn;
}

void VideoSpinAlert::runSpinAction() {
    if (isBusy()) return;
    if (isDidDismiss()) return void(payTurn(false));
    turn_ = payTurn(true);
    turnHold_ = hold();
    info_->setString(text("VideoSpin.info_1"));
    watchItem_->showVideoStatus(false);
    const float from = wheel_->getRotation();
    const float whole = std::ceil(from / 360) * 360 + kTurns - kSegment * turn_.segment - from;
    const float seconds = getSpinTime(whole);
    wheel_->runAction(Sequence::create(
        FloatAction::create(
            seconds, 0, seconds,
            [this, from, whole](float elapsed) { wheel_->setRotation(from + getTurn(elapsed, whole)); }),
        Call::create([this] { spinActionDone(); })));
}

void VideoSpinAlert::spinActionDone() {
    wheel_->setRotation(std::fmod(wheel_->getRotation(), 360.0f));
    open(ClaimRewardsLayer::create(turn_.reward), [this] {
        const bool hasJackpot = !turn_.jackpot.empty();
        const int progress = hasJackpot ? kVideoSpinJackpotCount : spin_->getJackpotProgress();
        runAction(Sequence::create(
            Delay::create(kPause), Call::create([this, progress] { updateJackpotProgress(progress, true); }),
            Delay::create(hasJackpot ? kPause : 0),
            Call::create([this, hasJackpot] { hasJackpot ? showJackpotRewardAction() : finishTurn(); })));
    });
}

void VideoSpinAlert::finishTurn() {
    turn_ = {};
    turnHold_ = nullptr;
}

void VideoSpinAlert::showJackpotRewardAction() {
    UISpineAnimation* const box = skeleton(kSpineMonthlyBonus);
    if (box) {
        box->setSkin("Box_3");
        box->setScale(alertContainerScale() * 1.35f);
        box->setPosition(NodeUtil::convertToWorldSpace(jackpotItem_) + design(Vec2{0, 100}));
    }
    open(ClaimRewardsLayer::create(turn_.jackpot, box),
         [this] { runAction(after(kPause, [this] { finishTurn(); })); });
}

// --- Bubbles ---

void VideoSpinAlert::toggleJackpotInfo() {
    if (jackpotTip_) return hiddenJackpotInfo();
    jackpotTip_ = TipNode::createWithRewards(spin_->getJackpotRewards(), "", kDirectionBottom, 0);
    jackpotTip_->scaleRewardIcons(1.2f);
    jackpotTip_->scaleRewardIcon(kRewardItem, kSmallIcon, 0.9f);
    board_->addChild(jackpotTip_, 1);
    jackpotTip_->showAction(design(Vec2{1240, 210}));
}

void VideoSpinAlert::hiddenJackpotInfo() {
    if (const Ptr<TipNode> tip = std::exchange(jackpotTip_, nullptr)) tip->hiddenAction();
}

bool VideoSpinAlert::onTouchBegan(Touch* touch, Event* event) {
    hiddenJackpotInfo();
    return AlertBoard::onTouchBegan(touch, event);
}

void VideoSpinAlert::showActionDone() {
    AlertBoard::showActionDone();
    if (spin_->getJackpotProgress() == 0 && AdManager::isAdVideoCached(true)) toggleJackpotInfo();
    TDEventCenter* const events = TDEventCenter::sharedInstance();
    runAction(after(1, [this] { checkDisplayUMPConsent(); }));
    for (const char* const event : {kAdVideoCallbackEventDidShowFailed, kAdVideoCallbackEventDidDismiss})
        events->addListener(event, this, [this](TDEvent*) {
            if (!isBusy() && !video_->isVideoAdCompleted()) spin_->clearJackpotVideoAd();
        });
    events->addListener(kAdConsentCallbackEventUMPUpdateAlertDidCache, this,
                        [this](TDEvent*) { runAction(after(1, [this] { checkDisplayUMPConsent(); })); });
    events->addListener(kAdConsentCallbackEventUMPDidObtain, this,
                        [this](TDEvent*) { runAction(after(kReport, [this] { consentUMPDidObtain(); })); });
}

void VideoSpinAlert::consentUMPDidObtain() {
    if (!AdManager::isUMPConsentObtainedAndAccepted()) return;
    hideConsentBubble();
    awaitVideo();
}

// Without consent there may be no videos.
void VideoSpinAlert::checkDisplayUMPConsent() {
    if (isBusy() || consentBubble_ || !spin_->canWatchVideoAd() || AdManager::isAdVideoCached(true) ||
        !AdManager::isUMPConsentRejectedAndReadyAgain())
        return;
    hiddenJackpotInfo();
    consentBubble_ = TipNode::create({1050, 500}, kDirectionBottom);
    put(consentBubble_.get(), label(text("VideoSpin.updateConsentsTip"), style::info.sized(65), {980, 250}),
        anchor::bottom, {0, 365}, 1);
    Menu* const menu = Menu::create();
    menu->setContentSize(consentBubble_->getContentSize());
    put(consentBubble_.get(), menu, anchor::bottomLeft, {}, 1)->setAnchorPoint(anchor::bottomLeft);
    put(menu,
        CommonTitleItem::createSmall(text("AboutUs.UpdateConsents2"),
                                     onClick([] { AdManager::showUMPConsentOptionsAlert(); }), 600),
        anchor::bottom, {0, 145});
    addChild(consentBubble_, 20);
    consentBubble_->showAction(getContentSize().corner() / 2 - design(Vec2{0, 880}));
}

void VideoSpinAlert::hideConsentBubble() {
    if (const Ptr<TipNode> bubble = std::exchange(consentBubble_, nullptr)) bubble->hiddenAction();
}

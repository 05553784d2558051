#include "liveops/flambe/FlambeChefAlert.h"

#include <algorithm>

#include "engine/action/Composite.h"
#include "engine/action/IntervalActions.h"
#include "ui/Look.h"
#include "ui/NodeUtil.h"
#include "ui/UISpineAnimation.h"

using namespace engine;

namespace {

// Heights from the middle.
struct ModeLook {
    const char *title, *banner;
    int chef;
    uint32_t titleOutline;
    float chefY, titleY, clockY;
};
constexpr ModeLook kFiveFires{.title = "FireModeHelpAlert.Title2",
                              .banner = "MergeLayer/Webp/FlambeModeBg_1.webp",
                              .chef = kSpineFlambeChefIllustration,
                              .titleOutline = 0xb22408ff,
                              .chefY = 15,
                              .titleY = -495,
                              .clockY = -678};
constexpr ModeLook kRelay{.title = "FireModeHelpAlert.Title1",
                          .banner = "MergeLayer/Webp/FlambeModeBg_2.webp",
                          .chef = kSpineFlambeChefIllustration + 1,
                          .titleOutline = 0x2d56bdff,
                          .chefY = -99,
                          .titleY = -609,
                          .clockY = -811};
constexpr float kBannerLift = 30;
constexpr ByLanguage kClockDrop{0, {{tandrel2d::kLanguageThai, 35}}};  // the title reaches further down
constexpr float kLowestPage = 2160;  // also on a tablet the banners reach from edge to edge

constexpr float kUntilVoice = 0.2f, kUntilTitle = 0.4f, kUntilClock = 0.5f, kUntilShown = 0.9f;
constexpr float kUntilFade = 3, kFade = 1 / 3.0f, kLongest = 3.4333f;

}  // namespace

FlambeChefAlert::FlambeChefAlert(bool isRelay, int seconds)
    : AlertBoard({.size = {1620, 2880}, .perfectHeight = kLowestPage, .sheets = {FlambeClock::kSheet}}, None),
      isRelay_(isRelay),
      secondsLeft_(seconds) {}

bool FlambeChefAlert::createView() {
    if (!AlertBoard::createView()) return false;
    const ModeLook& look = isRelay_ ? kRelay : kFiveFires;
    const TextLook title{.size = 200, .color = 0xfff045ff, .outline = look.titleOutline, .outlineWidth = 8};
    chef_ = put(this, skeleton(look.chef), anchor::middle, {0, look.chefY});
    banner_ = put(this, picture(look.banner), anchor::middle, {0, look.titleY + kBannerLift}, 1);
    title_ = put(this, label(text(look.title, kMergeTextFile), title, {1500}), anchor::middle,
                 {0, look.titleY}, 2);
    clock_ = FlambeClock::create(isRelay_, 80, 4);
    clock_->showSeconds(secondsLeft_);
    put(this, clock_.get(), anchor::middle, {0, look.clockY - kClockDrop}, 2);
    schedule(&FlambeChefAlert::updateCountdown, 1);
    return true;
}

void FlambeChefAlert::updateCountdown(float) {
    secondsLeft_ = std::max(secondsLeft_ - 1, 0);
    clock_->showSeconds(secondsLeft_);
}

void FlambeChefAlert::runShowAlertAction(Animation) {
    showShadowLayer(false);
    float length = kLongest;
    if (chef_) {
        delayPlayEffect(kSoundFlambeChef, kUntilVoice);
        chef_->setAnimation("Show", false);
        length = std::min(length, chef_->getAnimationDuration("Show"));
    }
    pop(banner_, kUntilTitle);
    pop(title_, kUntilTitle);
    pop(clock_, kUntilClock);
    runAction(after(kUntilShown, [this] { showActionDone(); }));
    runAction(after(length, [this] { dismissAlert(); }));
}

void FlambeChefAlert::pop(Node* node, float delay) {
    NodeUtil::runShowAction(node, delay);
    node->runAction(Sequence::create(Delay::create(kUntilFade), FadeTo::out(kFade)));
}

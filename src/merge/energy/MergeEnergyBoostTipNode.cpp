#include "merge/energy/MergeEnergyBoostTipNode.h"

#include <algorithm>

#include "engine/action/Composite.h"
#include "engine/action/Easing.h"
#include "engine/action/InstantActions.h"
#include "engine/action/IntervalActions.h"
#include "engine/scene/Director.h"
#include "ui/Format.h"
#include "ui/Look.h"
#include "ui/NodeUtil.h"
#include "ui/ResourceManager.h"

using namespace engine;
using namespace tandrel2d;

namespace {

// It rises past its place, drops onto it, stays and bursts.
constexpr float kStartDrop = 100, kOvershoot = 50;
constexpr float kRise = 0.25f, kFadeIn = 0.15f, kDrop = 0.25f, kNarrow = 0.15f;
constexpr float kHold = 0.5f, kBurst = 0.25f;

}  // namespace

MergeEnergyBoostTipNode* MergeEnergyBoostTipNode::create(EnergyBoost boost, int minutes, int extraMinutes,
                                                         float scale) {
    struct Look {
        const char* factor;
        TextLook text, extra;
    };
    static constexpr Look kTwice{
        "2", {.size = 70, .outline = 0xa23b2bff}, {.size = 70, .color = 0x71f8f3ff, .outline = 0x4261a8ff}};
    static constexpr Look kFourTimes{
        "4", {.size = 70, .outline = 0xae10a8ff}, {.size = 70, .color = 0xfff012ff, .outline = 0xac1b1bff}};
    if (minutes < 1) return nullptr;
    const Look& look = boost == kEnergyBoostX4 ? kFourTimes : kTwice;
    const auto told = [](const char* key, int value) {
        return util::Format(text(key, kMergeTextFile), value);
    };

    auto* const banner = makePooled<MergeEnergyBoostTipNode>();
    banner->sheets_.load("MergeLayer/Alert/MergeEnergyBoostAlert", kTextureWebp);
    banner->setContentSize(design(Size{1620, 359}));
    banner->setAnchorPoint(anchor::middle);
    banner->setScale(scale);
    banner->picture_ = std::string("MergeLayer/Alert/EnergyBanner_") + look.factor + "x.webp";
    const float stretch = Director::shared().getWinSize().width / (banner->getContentSize().width * scale);
    put(banner, picture(banner->picture_), anchor::middle, {0, -51})->setScaleX(std::max(stretch, 1.0f));
    banner->icon_ = put(banner, frame(std::string("MergeEnergyBoostAlert/icon_x") + look.factor + ".png"),
                        anchor::middle, {0, 196});
    const bool hasExtra = extraMinutes > 0;
    put(banner, label(told("EnergyBoost.Activated", minutes), look.text, {1300, 120}), anchor::middle,
        {0, hasExtra ? -7.0f : -53.0f});
    if (hasExtra)
        put(banner, label(told("EnergyBoost.Extra", extraMinutes), look.extra, {1000, 120}), anchor::middle,
            {0, -99});
    return banner;
}

MergeEnergyBoostTipNode::~MergeEnergyBoostTipNode() { ResourceManager::removeTextureForKey(picture_); }

void MergeEnergyBoostTipNode::runShowAction() {
    const float scale = getScale();
    const Vec2 place = getPosition();
    const auto at = [place](float y) { return place + design(Vec2{0, y}); };
    setPosition(at(-kStartDrop));
    setOpacity(0);
    const auto collect = [this] {
        if (!onCollect) return;
        icon_->setVisible(false);
        onCollect(NodeUtil::convertToWorldSpace(icon_));
    };
    runAction(
        Sequence::create(Together::create(Ease::create(MoveTo::create(kRise, at(kOvershoot)), ease::sineOut),
                                          Ease::create(FadeTo::in(kFadeIn), ease::sineOut),
                                          ScaleTo::create(kRise, scale, 1.1f * scale)),
                         Together::create(Ease::create(MoveTo::create(kDrop, place), ease::backOut),
                                          ScaleTo::create(kNarrow, scale)),
                         Delay::create(kHold), Call::create(collect),
                         Together::create(Ease::create(ScaleTo::create(kBurst, 1.5f * scale), ease::sineOut),
                                          Ease::create(FadeTo::out(kBurst), ease::sineOut)),
                         RemoveSelf::create()));
}

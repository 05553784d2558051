#include "ui/ProgressNode.h"

#include <algorithm>
#include <cmath>

#include "engine/action/Composite.h"
#include "engine/action/Easing.h"
#include "engine/action/InstantActions.h"
#include "engine/action/IntervalActions.h"
#include "framework/view/Tell.h"
#include "ui/Look.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr int kMovementTag = 100;
constexpr float kShortest = 0.2f, kWholeWay = 0.6f;  // seconds
constexpr float kRounding = 0.001f;                  // 0.3 of 10 are 3

// A bar with round ends keeps them at every length.
Scale9SpriteExt* barOf(const std::string& name) {
    Scale9SpriteExt* const bar = stretched(name, {});
    const Size own = bar->getContentSize();
    const float end = own.height / 2;
    if (own.width > own.height) bar->setCentre({end, 0, own.width - own.height, own.height});
    return bar;
}

}  // namespace

bool ProgressNode::init(const _ProgressOptions& options) {
    options_ = options;
    if (!options.backgroundFrame.empty()) {
        Scale9SpriteExt* const background =
            stretched(options.backgroundFrame, {static_cast<float>(options.backgroundWidth), 0});
        setContentSize(background->getContentSize());
        put(this, background, anchor::middle);
    } else {
        setContentSize(design(options.contentSize));
    }

    const float width = options.barWidth, half = options.barWidth / 2;
    const auto addBar = [this, half](auto* bar) {
        put(this, bar, anchor::middle, {-half, 0})->setAnchorPoint(anchor::left);
        return bar;
    };
    if (!options.previewFrame.empty()) preview_ = addBar(barOf(options.previewFrame));
    if (!options.barFrame.empty()) bar_ = addBar(barOf(options.barFrame));
    if (!options.timerFrame.empty()) {
        timer_ = addBar(ProgressTimer::create(frame(options.timerFrame)));
        const float own = timer_->getContentSize().width;
        if (own > 0 && width > 0) timer_->setScaleX(design(width) / own);
        timer_->setType(ProgressTimer::Type::Bar);
        timer_->setMidpoint({0, 0});
        timer_->setBarChangeRate({1, 0});
    }
    if (!options.labelPrefix.empty()) {
        label_ = put(this, TDLabelSpriteFrame::create("", options.labelPrefix), anchor::middle);
        label_->setCharacterOffset(options.labelOffset.corner());
        if (options.labelWidth > 0) label_->setPerfectWidth(design(options.labelWidth));
    }
    return true;
}

// --- Pieces ---

void ProgressNode::showCount(int count) {
    if (label_) label_->setString(std::to_string(count) + "/" + std::to_string(target_));
}

void ProgressNode::showFraction(float fraction) {
    if (timer_) timer_->setPercentage(fraction * 100);
    if (!bar_) return;
    float width = options_.barWidth * fraction;
    if (fraction > 0) width = std::max(width, static_cast<float>(options_.minBarWidth));
    bar_->setPreferredSize({design(width), bar_->getContentSize().height});
}

void ProgressNode::onProgressChanged(float fraction) {
    showCount(static_cast<int>(target_ * fraction + kRounding));
    showFraction(fraction);
}

void ProgressNode::updatePreviewProgress(float fraction) {
    if (!preview_) return;
    const float width = options_.barWidth * std::clamp(fraction, 0.0f, 1.0f);
    preview_->setPreferredSize({design(width), preview_->getContentSize().height});
}

// --- Changes ---

float ProgressNode::updateProgress(int count, int target, bool animated) {
    count_ = count;
    target_ = target;
    const float fraction = target < 1 ? 1 : std::clamp(count / static_cast<float>(target), 0.0f, 1.0f);
    if (isMovingTo(fraction)) return 0;
    if (animated) return moveTo(fraction, [this] { showCount(std::min(count_, target_)); });
    stopActionByTag(kMovementTag);
    progress_ = fraction;
    showFraction(fraction);
    showCount(count);
    return 0;
}

float ProgressNode::updateProgress(float fraction, bool animated) {
    if (isMovingTo(fraction)) return 0;
    if (animated) return moveTo(fraction, [] {});
    stopActionByTag(kMovementTag);
    progress_ = fraction;
    onProgressChanged(fraction);
    return 0;
}

bool ProgressNode::isMovingTo(float fraction) const {
    return fraction == progress_ && getActionByTag(kMovementTag);
}

float ProgressNode::moveTo(float fraction, std::function<void()> done) {
    stopActionByTag(kMovementTag);
    const float from = std::exchange(progress_, fraction);
    const float seconds = std::max(kShortest, kWholeWay * std::abs(fraction - from));
    Action* const movement = Sequence::create(
        Ease::create(FloatAction::create(seconds, from, fraction, [this](float x) { onProgressChanged(x); }),
                     ease::sineInOut),
        Call::create([this, done] {
            done();
            didUpdateProgress();
        }));
    runAction(movement, kMovementTag);
    return seconds;
}

void ProgressNode::didUpdateProgress() { tell(didUpdateCallback); }

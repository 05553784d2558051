// How a window comes and goes: the movements of its container.
#include <algorithm>

#include "engine/action/Composite.h"
#include "engine/action/Easing.h"
#include "engine/action/InstantActions.h"
#include "engine/action/IntervalActions.h"
#include "engine/scene/Director.h"
#include "ui/AlertBoard.h"
#include "ui/Look.h"

using namespace engine;

namespace {

// Coming and going share this tag, so that moveContainer can stop whichever runs and leave other
// actions of the container alone.
constexpr int kMovementTag = 8887;
constexpr float kSwing = design(100), kSideSwing = design(60);

// --- Coming: past the size or the place at rest, and back
constexpr float kPopUp = 0.2f, kPopBack = 0.2f;
constexpr float kSideStart = 0.1f, kSideWay = 0.25f, kSideBack = 0.15f;
constexpr float kWay = 0.2f, kRebound = 0.15f, kBack = 0.15f;

// --- Going: a little the other way first
constexpr float kRunUp = 0.1f, kLeave = 0.2f;

// Where a window that comes from a side stands before.
Vec2 sideOf(AlertBoard::Animation animation) {
    // The y axis points up. Pop and None have no side and give a zero vector.
    switch (animation) {
        case AlertBoard::FromTop: return {0, 1};
        case AlertBoard::FromBottom: return {0, -1};
        case AlertBoard::FromLeft: return {-1, 0};
        case AlertBoard::FromRight: return {1, 0};
        default: return {};
    }
}

bool isSideways(AlertBoard::Animation animation) { return sideOf(animation).x != 0; }

Action* move(float seconds, Vec2 place, ease::Curve curve) {
    return Ease::create(MoveTo::create(seconds, place), std::move(curve));
}

Action* zoom(float seconds, float scale, uint8_t opacity, ease::Curve curve) {
    return Ease::create(Together::create(ScaleTo::create(seconds, scale), FadeTo::create(seconds, opacity)),
                        std::move(curve));
}

}  // namespace

Vec2 AlertBoard::restingPlace() const { return getContentSize().corner() / 2 + design(look_.offset); }

// On the axis of the movement it lies a whole window length from the middle, whatever the look's
// offset; on the other axis the resting place is kept. With layer and window both 1920 high,
// FromTop gives y = 960 + 1920 = 2880.
Vec2 AlertBoard::placeOutside(Animation animation) const {
    const Vec2 side = sideOf(animation), place = restingPlace(), middle = getContentSize().corner() / 2;
    const Size window = Director::shared().getWinSize();
    if (!isSideways(animation)) return {place.x, middle.y + side.y * window.height};
    return {middle.x + side.x * std::max(getContentSize().width, window.width), place.y};
}

// A window that goes while it is still coming follows the newer movement alone.
void AlertBoard::moveContainer(Action* movement, std::function<void()> done) {
    // The call to `done` is the last step of the same sequence, so stopping the movement drops
    // that call too: a window dismissed on its way in doesn't reach showActionDone through it.
    layerContainer_->stopActionByTag(kMovementTag);
    Action* const whole = Sequence::create(movement, Call::create(std::move(done)));
    layerContainer_->runAction(whole, kMovementTag);
}

void AlertBoard::runShowAlertAction(Animation animation) {
    const auto done = [this] { showActionDone(); };
    // Without a movement `done` runs inside this very call, not in a later frame.
    if (!layerContainer_ || animation == None) return done();

    const float scale = alertContainerScale();
    if (animation == Pop) {
        // The steps name only their ends, so the start is set here. With a container scale of 0.8
        // the window grows from 0 to 0.88 and settles at 0.8.
        layerContainer_->setScale(0);
        layerContainer_->setOpacity(0);
        return moveContainer(Sequence::create(zoom(kPopUp, 1.1f * scale, 255, ease::sineOut),
                                              Ease::create(ScaleTo::create(kPopBack, scale), ease::sineIn)),
                             done);
    }

    // Past its place and back.
    const Vec2 start = placeOutside(animation), place = restingPlace(), side = sideOf(animation);
    layerContainer_->setPosition(start);
    // From the right: 60 units further out, then to 60 left of its place, then home.
    if (isSideways(animation))
        return moveContainer(Sequence::create(MoveTo::create(kSideStart, start + side * kSideSwing),
                                              move(kSideWay, place - side * kSideSwing, ease::sineInOut),
                                              MoveTo::create(kSideBack, place)),
                             done);
    // From the top: to 100 units below its place, up to 25 above it, then to rest.
    moveContainer(Sequence::create(move(kWay, place - side * kSwing, ease::sineIn),
                                   move(kRebound, place + side * (kSwing / 4), ease::sineInOut),
                                   move(kBack, place, ease::sineOut)),
                  done);
}

void AlertBoard::runDismissAlertAction(Animation animation, bool withDone) {
    // The movement is the same either way; `withDone` only decides whether dismissActionDone
    // follows it.
    const auto done = [this, withDone] {
        if (withDone) dismissActionDone();
    };
    if (!layerContainer_ || animation == None) return done();

    const float scale = alertContainerScale();
    // It need not shrink to nothing, for the fading hides it: at a container scale of 0.8 it
    // swells to 0.88, then ends at 0.4 with opacity 0.
    if (animation == Pop)
        return moveContainer(
            Sequence::create(Ease::create(ScaleTo::create(kRunUp, 1.1f * scale), ease::sineOut),
                             zoom(kLeave, 0.5f * scale, 0, ease::sineIn)),
            done);

    // A step back for the run.
    const Vec2 start = layerContainer_->getPosition(), end = placeOutside(animation),
               side = sideOf(animation);
    // Both steps start from where the container stands now. That may be short of its resting place
    // if it was still coming, and counting from there avoids a jump.
    if (isSideways(animation))
        return moveContainer(Sequence::create(MoveTo::create(kRunUp, start - side * kSideSwing),
                                              move(kLeave, end, ease::sineInOut)),
                             done);
    moveContainer(
        Sequence::create(move(kRunUp, start - side * kSwing, ease::sineOut), move(kLeave, end, ease::sineIn)),
        done);
}

#include "ui/LabelAnimated.h"

#include <cmath>

#include "engine/action/Composite.h"
#include "engine/action/Easing.h"
#include "engine/action/InstantActions.h"
#include "engine/base/Random.h"
#include "engine/scene/Director.h"

using namespace engine;

namespace {

constexpr Color3 kRainbow[] = {{255, 0, 0}, {255, 153, 51}, {255, 255, 0},  {0, 255, 0},
                               {0, 0, 255}, {102, 0, 204},  {255, 51, 255}, {255, 255, 255}};
constexpr float kFlight = 1;  // of one letter
constexpr int kGhosts = 3;
constexpr float kSwell = 0.2f, kTint = 0.2f;

// A line that flies past: in, slowly through the middle, and out, one letter after the other.
constexpr float kRush = 0.5f, kLinger = 0.9f, kSpread = 0.7f;

Action* flight(Vec2 way) { return Ease::create(MoveBy::create(kFlight, way), ease::exponentialOut); }
Action* drop(Vec2 way) { return Ease::create(MoveBy::create(kFlight, way), ease::bounceOut); }

Action* swell() { return Sequence::create(ScaleTo::create(kSwell, 1.5f), ScaleTo::create(kSwell, 1)); }

Action* moveBack(float seconds, Vec2 place) {
    return Ease::create(MoveTo::create(seconds, place), ease::exponentialOut);
}

// A quarter of a circle: straight on, while it swings out and back.
Action* quarter(float seconds, Vec2 way, Vec2 swing) {
    return Together::create(
        MoveBy::create(seconds, way),
        Sequence::create(Ease::create(MoveBy::create(seconds / 2, swing), ease::sineOut),
                         Ease::create(MoveBy::create(seconds / 2, -swing), ease::sineIn)));
}

}  // namespace

LabelAnimated* LabelAnimated::createWithTTF(const std::string& text, const std::string& fontFile,
                                            float fontSize, const Size& dimensions, HAlignment horizontal,
                                            VAlignment vertical) {
    return createWith<LabelAnimated>([&](LabelAnimated& label) {
        label.setAlignment(horizontal, vertical);
        return label.initWithTTF(text, fontFile, fontSize, dimensions);
    });
}

LabelAnimated* LabelAnimated::createWithTTF(const TTFConfig& config, const std::string& text,
                                            HAlignment horizontal, int maxLineWidth) {
    return createWith<LabelAnimated>([&](LabelAnimated& label) {
        label.setAlignment(horizontal, VAlignment::Top);
        return label.initWithTTF(config, text, maxLineWidth);
    });
}

LabelAnimated* LabelAnimated::createWithLocalizationTTF(const std::string& text, float fontSize,
                                                        float maxLineWidth, HAlignment horizontal,
                                                        VAlignment vertical) {
    return createWith<LabelAnimated>([&](LabelAnimated& label) {
        label.setAlignment(horizontal, vertical);
        return label.initWithLocalizationTTF(text, fontSize, maxLineWidth);
    });
}

void LabelAnimated::setString(const std::string& text) {
    removeAllChildren();
    LabelExt::setString(text);
    for (int i = 0; i < getStringLength(); ++i) getLetter(i);
}

// --- Letters ---

void LabelAnimated::setCharScale(int index, float scale) {
    if (Node* const letter = getChildren().at(index)) letter->setScale(scale);
}

void LabelAnimated::setCharOpacity(int index, float opacity) {
    if (Node* const letter = getChildren().at(index)) letter->setOpacity(static_cast<uint8_t>(opacity));
}

void LabelAnimated::setCharRotation(int index, float degrees) {
    if (Node* const letter = getChildren().at(index)) letter->setRotation(degrees);
}

void LabelAnimated::setAllCharsScale(float scale) {
    for (Node* const letter : getChildren()) letter->setScale(scale);
}

void LabelAnimated::setAllCharsOpacity(float opacity) {
    for (Node* const letter : getChildren()) letter->setOpacity(static_cast<uint8_t>(opacity));
}

void LabelAnimated::setAllCharsRotation(float degrees) {
    for (Node* const letter : getChildren()) letter->setRotation(degrees);
}

void LabelAnimated::offsetAllCharsPositionBy(Vec2 offset) {
    for (Node* const letter : getChildren()) letter->setPosition(letter->getPosition() + offset);
}

void LabelAnimated::runActionOnSpriteAtIndex(int index, Action* action) {
    if (Node* const letter = getChildren().at(index)) letter->runAction(action);
}

void LabelAnimated::runActionOnAllSprites(Action* action, bool removes, const Done& done) {
    runActionOnAllSpritesSequentially(action, 0, removes, done);
}

void LabelAnimated::runActionOnAllSpritesSequentially(Action* action, float duration, bool removes,
                                                      const Done& done) {
    runInTurn(action, duration, false, removes, done);
}

void LabelAnimated::runActionOnAllSpritesSequentiallyReverse(Action* action, float duration, bool removes,
                                                             const Done& done) {
    runInTurn(action, duration, true, removes, done);
}

void LabelAnimated::runInTurn(const Action* action, float duration, bool isReversed, bool removes,
                              const Done& done) {
    const int count = getChildrenCount();
    for (int i = 0; i < count; ++i) {
        const int turn = isReversed ? count - 1 - i : i;
        const float delay = duration * turn / std::max(count - 1, 1);
        Vector<Action*> steps{Delay::create(delay), action->clone()};
        if (turn == count - 1 && done) steps.append(Call::create(done));
        if (turn == count - 1 && removes) steps.append(RemoveSelf::create());
        getChildren()[i]->runAction(Sequence::create(steps));
    }
}

void LabelAnimated::stopActionsOnAllSprites() {
    for (Node* const letter : getChildren()) letter->stopAllActions();
}

// --- Ready-made ---

void LabelAnimated::animateInTypeWriter(float duration, bool removes, const Done& done) {
    setAllCharsScale(0);
    runActionOnAllSpritesSequentially(ScaleTo::create(0, 1), duration, removes, done);
}

// From so many screens away.
void LabelAnimated::flyIn(Vec2 from, Action* (*move)(Vec2), float duration, bool isReversed) {
    const Size screen = Director::shared().getWinSize();
    const Vec2 distance = Vec2{from.x * screen.width, from.y * screen.height} / getScale();
    offsetAllCharsPositionBy(distance);
    runInTurn(move(-distance), duration, isReversed, false, {});
}

void LabelAnimated::animateInFlyInFromLeft(float duration) { flyIn({-1, 0}, flight, duration, false); }
void LabelAnimated::animateInFlyInFromRight(float duration) { flyIn({1, 0}, flight, duration, true); }
void LabelAnimated::animateInFlyInFromTop(float duration) { flyIn({0, 1}, flight, duration, false); }
void LabelAnimated::animateInFlyInFromBottom(float duration) { flyIn({0, -1}, flight, duration, false); }
void LabelAnimated::animateInDropFromTop(float duration) { flyIn({0, 1}, drop, duration, false); }

void LabelAnimated::animateInSwell(float duration) {
    setAllCharsScale(0);
    animateSwell(duration);
}

void LabelAnimated::animateSwell(float duration) { runActionOnAllSpritesSequentially(swell(), duration); }

void LabelAnimated::animateRainbow(float duration) {
    Vector<Action*> tints;
    for (const Color3 color : kRainbow) tints.append(TintTo::create(kTint, color));
    runActionOnAllSpritesSequentially(Sequence::create(tints), duration);
}

void LabelAnimated::animateInRevealFromLeft(float duration) {
    Node* const first = getChildren().first();
    if (!first) return;
    setAllCharsOpacity(0);
    first->setOpacity(255);
    first->setLocalZOrder(first->getLocalZOrder() + 10);
    for (Node* const letter : getChildren()) {
        if (letter == first) continue;
        const Vec2 place = letter->getPosition();
        letter->setPositionX(first->getPositionX());
        letter->runAction(Together::create(moveBack(duration, place),
                                           Ease::create(FadeTo::in(duration), ease::exponentialOut)));
    }
}

void LabelAnimated::animateInSpin(float duration, int turns) {
    const float angle = 360 * static_cast<float>(turns);
    setAllCharsOpacity(0);
    for (Node* const letter : getChildren()) {
        const Vec2 place = letter->getPosition();
        letter->setPositionX(getContentSize().width / 2);
        letter->runAction(Together::create(moveBack(duration, place),
                                           Ease::create(RotateBy::create(duration, -angle), ease::sineOut),
                                           FadeTo::in(duration)));
    }
    runAction(Ease::create(RotateBy::create(duration, angle), ease::sineOut));
}

void LabelAnimated::animateJump(float spread, float height, float jumpDuration) {
    const int last = std::max(getChildrenCount() - 1, 1);
    int index = 0;
    for (Node* const letter : getChildren())
        letter->runAction(Sequence::create(Delay::create(spread * index++ / last),
                                           JumpTo::create(jumpDuration, letter->getPosition(), height, 1)));
}

void LabelAnimated::animateStretchElastic(float moveDuration, float returnDuration, float factor) {
    for (Node* const letter : getChildren()) {
        const Vec2 place = letter->getPosition();
        const Vec2 stretched{(place.x - getContentSize().width / 4) * factor, place.y};
        letter->runAction(
            Sequence::create(MoveTo::create(moveDuration, stretched),
                             Ease::create(MoveTo::create(returnDuration, place), ease::elasticOut())));
    }
}

void LabelAnimated::flyPastAndRemove() {
    const float width = Director::shared().getWinSize().width / getScale(), slow = width / 20;
    const auto rush = [&] {
        return Ease::create(MoveBy::create(kRush, {width - slow / 2, 0}), ease::exponentialInOut);
    };
    offsetAllCharsPositionBy({-width, 0});
    Action* const pause = Together::create(
        MoveBy::create(kLinger, {slow, 0}),
        Sequence::create(ScaleTo::create(kLinger / 2, 1.5f), ScaleTo::create(kLinger / 2, 1)));
    runActionOnAllSpritesSequentiallyReverse(Sequence::create(rush(), pause, rush()), kSpread, true);
}

// --- Vortex ---

void LabelAnimated::animateInVortex(bool removesWhenDone, bool hasGhosts, float duration, int turns) {
    const uint8_t opacity = getOpacity();
    setOpacity(0);
    runAction(FadeTo::create(duration / 4, opacity));
    if (hasGhosts) addGhosts(duration, turns);

    const float middle = getContentSize().width / 2;
    int index = -1;
    for (Node* const letter : getChildren()) {
        ++index;
        const int circles = index % 2 == 0 ? turns - 1 : index % 3 == 0 ? turns + 1 : turns;
        const float wait = static_cast<float>(Random::shared().below(10)) / 10 + duration;
        if (circles <= 0) continue;
        const float way = std::abs(middle - letter->getPositionX());
        const float swing = way - way * std::sqrt(0.5f);
        const float step = wait / circles / 4;
        const Vec2 ways[] = {{-1, -1}, {-1, 1}, {1, 1}, {1, -1}};
        const Vec2 swings[] = {{1, -1}, {-1, -1}, {-1, 1}, {1, 1}};
        const int first = letter->getPositionX() > middle ? 0 : 2;
        Vector<Action*> circle;
        for (int i = 0; i < 4; ++i) {
            const int side = (first + i) % 4;
            circle.append(quarter(step, ways[side] * way, swings[side] * swing));
        }
        letter->runAction(Ease::create(Repeat::create(Sequence::create(circle), circles), ease::sineOut));
    }
    if (removesWhenDone) runAction(Sequence::create(Delay::create(3 * duration), RemoveSelf::create()));
}

void LabelAnimated::addGhosts(float duration, int turns) {
    for (int i = 1; i <= kGhosts; ++i) {
        LabelAnimated* const ghost = createWithTTF(getTTFConfig(), getString(), HAlignment::Center);
        ghost->setOpacity(static_cast<uint8_t>(100 / i));
        ghost->setPosition(getPosition());
        getParent()->addChild(ghost);
        ghost->animateInVortex(true, false, duration, turns);
    }
}

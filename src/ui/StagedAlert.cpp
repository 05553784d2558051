/*
 * Runs an alert whose pieces appear in turn and which a touch then closes. The stage methods fill
 * pieces_ in the order of appearance; runShowAlertAction walks that list with a growing delay and
 * ends in showActionDone, which makes the alert ready for the touch. The touch starts the
 * dismissal, a fade that ends in dismissActionDone.
 */
#include "ui/StagedAlert.h"

#include "engine/action/Composite.h"
#include "engine/action/InstantActions.h"
#include "engine/action/IntervalActions.h"
#include "ui/NodeUtil.h"

using namespace engine;

namespace {

constexpr float kWidth = 1620;
constexpr float kFadeOut = 0.25f;

// --- Steps
constexpr Size kRow{kWidth, 540}, kWords{700, 520};
constexpr float kRowPitch = 780, kPictureX = 390, kPictureScale = 1.2f, kWordsX = 400;
constexpr TextLook kStepWords = style::helpTip.sized(92);

}  // namespace

StagedAlert::StagedAlert(float height, std::vector<std::string> sheets)
    : AlertBoard({.size = {kWidth, height}, .perfectHeight = height, .sheets = std::move(sheets)}) {}

void StagedAlert::stageTitle(const std::string& title, float y) {
    stage(label(title, style::helpTitle, {1300}), {0, y}, 0.1f);
}

void StagedAlert::stageTapToContinue(const TextLook& look, float y) {
    stage(label(text("TapToContinue"), look, {1300}), {0, y}, 0.3f);
}

Node* StagedAlert::tip(const std::string& file, Vec2 pictureAt, LocalizedLabel* text, Vec2 textAt) {
    Node* const both = group({600, 600});
    put(both, picture(file), anchor::middle, pictureAt);
    put(both, text, anchor::middle, textAt);
    return both;
}

void StagedAlert::stageSteps(const std::array<Step, 3>& steps, float y) {
    // `y` is the middle row's. With 0 the rows lie at 780, 0 and -780, and the arrows at 390 and
    // -390.
    y += kRowPitch;
    float side = -1;  // of the picture
    for (const Step& step : steps) {
        // Staged before its row, so the arrow appears between the two steps. `side` is already the
        // coming row's: the first arrow is not flipped, the second is.
        if (&step != steps.begin())
            stage(frame("RestaurantHelpAlert/arrow.png"), {0, y + kRowPitch / 2})->setFlippedX(side < 0);
        Node* const row = group(kRow);
        put(row, step.picture, anchor::middle, {side * kPictureX, 0})->setScale(kPictureScale);
        put(row, label(step.words, kStepWords, kWords), anchor::middle, {-side * kWordsX, 0});
        stage(row, {0, y});
        side = -side;
        y -= kRowPitch;
    }
}

void StagedAlert::runShowAlertAction(Animation) {
    showShadowLayer(false);
    float delay = 0;
    for (const Piece& piece : pieces_) {
        NodeUtil::runShowAction(piece.node, delay);
        // A gap delays what follows, not its own piece: gaps of 0.1, 0.05 and 0.3 start the pieces
        // at 0, 0.1 and 0.15, and the end comes at 0.45.
        delay += piece.gap;
    }
    runAction(after(delay, [this] { showActionDone(); }));
}

void StagedAlert::runDismissAlertAction(Animation, bool) {
    runAction(Sequence::create(FadeTo::out(kFadeOut), Call::create([this] { dismissActionDone(); })));
}

void StagedAlert::showActionDone() {
    AlertBoard::showActionDone();
    closesOnTouch_ = true;
}

void StagedAlert::onTouchEnded(Touch*, Event*) {
    // Takes the permission back at once, so a second tap during the fade does nothing.
    if (!std::exchange(closesOnTouch_, false)) return;
    playEffect(kSoundButtonClick);
    dismissAlert();
}

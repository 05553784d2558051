// Windows over the kitchen, and what opens by itself.

#include "engine/action/InstantActions.h"
#include "merge/game/MergeGameLayer.h"

using namespace engine;

void MergeGameLayer::alertWillOpen() { board_->stopHint(); }

// In the next frame, when the window has gone.
void MergeGameLayer::alertDidClose() {
    runAction(Call::create([this] { board_->restartHint(); }));
}

void MergeGameLayer::didFinishAutoPopup() {
    board_->startHint();
    checkGuide();
}

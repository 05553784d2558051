/*
 * Taps through a dialogue of three lines and checks that a tap which comes too early changes
 * nothing, while a later one leads on and the last one closes it.
 */
#include "merge/game/DialogueGuideAlert.h"

#include "player/Find.h"
#include "support/GameFixture.h"

using namespace engine;

namespace {

using DialogueGuideTest = GameFixture;

TEST_F(DialogueGuideTest, ATapCompletesALineAndTheNextOneGoesOn) {
    Layer* const stage = Layer::create();
    show(stage);
    const Ptr<DialogueGuideAlert> dialogue = DialogueGuideAlert::create();
    dialogue->showInNode(stage, true);
    const auto line = [&] { return find<LabelAnimated>(dialogue).first()->getString(); };
    const auto tapAnywhere = [] { tap(Vec2{100, 100}); };
    const std::string first = line();
    tapAnywhere();  // too early
    wait(0.5f);
    tapAnywhere();  // it is still being typed
    tapAnywhere();  // too soon after the last one
    EXPECT_EQ(line(), first);
    // Two rounds lead from the first line to the third; the tap after them finds no further line
    // and dismisses the dialogue.
    for (int lines = 1; lines < 3; ++lines) {
        const std::string before = line();
        wait(1.5f);
        tapAnywhere();
        EXPECT_NE(line(), before);
    }
    EXPECT_FALSE(dialogue->isDidDismiss());
    wait(1.5f);
    tapAnywhere();
    EXPECT_TRUE(dialogue->isDidDismiss());
}

}  // namespace

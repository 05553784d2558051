#pragma once

#include "ui/AlertBoard.h"
#include "ui/LabelAnimated.h"

// Two people talk, three lines long, over the whole screen. A tap completes a line that is still being typed,
// or goes on to the next one.
class DialogueGuideAlert : public AlertBoard {
public:
    static DialogueGuideAlert* create() { return createAlert<DialogueGuideAlert>(); }
    DialogueGuideAlert();

    bool createView() override;
    void onTouchEnded(engine::Touch* touch, engine::Event* event) override;

protected:
    void runShowAlertAction(Animation animation) override;
    void showActionDone() override;

private:
    float dialogueBubbleWidth();  // design units, as the next one
    float dialogueBubbleSideOffsetX() { return (dialogueBubbleWidth() - kBubbleWidth) / 2; }
    void createDialogue();
    void updateDialogue();
    void finishTyping();
    void enableTapAfterDelay();
    static void runRoleMoveIn(engine::Node* role, engine::Vec2 from);
    static void runRoleMoveOut(engine::Node* role, engine::Vec2 to);

    static constexpr float kBubbleWidth = 1460;

    engine::Ptr<engine::Node> role1_, role2_, dialogue_, nameTag_;
    engine::Ptr<LocalizedLabel> name_;
    engine::Ptr<LabelAnimated> text_;
    int index_ = 1;
    bool isTapEnabled_ = false, isTyping_ = false;
};

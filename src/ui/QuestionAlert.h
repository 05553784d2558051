#pragma once

#include "ui/AlertBoard.h"

// Keys of the board's texts.
struct Question {
    const char* text;
    const char* title = "BreakBubble.title";
    const char* yes = nullptr;  // the usual one: "confirm"
    bool inBubble = false;      // the item that it is about
};

// Asks before something is done. It does nothing itself: who opened it asks for the answer when it has
// closed.
class QuestionAlert : public AlertBoard {
public:
    static QuestionAlert* create(const Question& question) { return createAlert<QuestionAlert>(question); }
    explicit QuestionAlert(const Question& question);

    bool createView() override;
    virtual bool isDidClickEnsure() const { return isEnsured_; }

protected:
    // What the question is about, above the text.
    virtual void createIcon() {}
    virtual void createAnswers();
    void ensure();  // the answer is yes

    const Question question_;

private:
    bool isEnsured_ = false;
};

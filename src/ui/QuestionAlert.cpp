#include "ui/QuestionAlert.h"

#include "ui/Look.h"
#include "ui/PricePause.h"

QuestionAlert::QuestionAlert(const Question& question)
    : AlertBoard(card({1567, 1320}, {1475, 1022})), question_(question) {}

bool QuestionAlert::createView() {
    if (!AlertBoard::createView()) return false;
    updateTitleLabel(text(question_.title, kMergeTextFile));
    createIcon();
    put(this, label(text(question_.text, kMergeTextFile), style::info, {1200, 300}), anchor::bottom,
        {0, 540});
    createAnswers();
    return true;
}

void QuestionAlert::createAnswers() {
    const std::string yes = question_.yes ? text(question_.yes, kMergeTextFile) : text("EditProfile.confirm");
    const auto agree = [this] {
        if (PricePause::hears()) ensure();
    };
    addAnswers({yes, agree}, {text("Common.Cancel")});
}

void QuestionAlert::ensure() {
    isEnsured_ = true;
    dismiss(true);
}

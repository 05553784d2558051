#include "ui/HelpAlert.h"

bool HelpAlert::createView() {
    if (!StagedAlert::createView()) return false;
    stageTitle(options_.title, options_.titleY);
    if (!options_.subtitle.empty())
        stage(label(options_.subtitle, options_.subtitleLook, options_.subtitleFit), {0, options_.subtitleY},
              0.1f);
    stageHelpTip(0, 0.05f);
    stageArrow(0);
    stageHelpTip(1, 0.05f);
    stageArrow(1);
    stageHelpTip(2, 0.1f);
    stageTapToContinue(options_.tapLook, options_.tapY);
    return true;
}

void HelpAlert::stageHelpTip(int index, float gap) {
    const _HelpAlertOptions::Tip& shown = options_.tips[index];
    LocalizedLabel* const words = label(shown.text, options_.tipLook, options_.tipFit);
    stage(tip(shown.image, shown.imageOffset, words, {0, shown.textY}), {0, shown.y}, gap);
}

void HelpAlert::stageArrow(int index) { stage(frame("Common/help_arrow.png"), {0, options_.arrowY[index]}); }

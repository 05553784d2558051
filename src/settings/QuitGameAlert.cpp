#include "settings/QuitGameAlert.h"

#include "data/DataManager.h"
#include "framework/coding/SaveSet.h"
#include "framework/system/TDAppHelper.h"
#include "ui/AlertInfoLabel.h"
#include "ui/TitleRibbon.h"

using namespace engine;
using namespace tandrel2d;

QuitGameAlert::QuitGameAlert() : AlertBoard({.background = "Common/AlertBg_2.webp", .size = {1531, 1021}}) {}

bool QuitGameAlert::createView() {
    if (!AlertBoard::createView()) return false;
    put(this, titleRibbon(text("QuitGame.title"), 110), anchor::top, {0, -100});
    AlertInfoLabel* const tip = AlertInfoLabel::create(text("QuitGame.tip"), 0);
    tip->setPerfectDimension(design(Size{1250, 400}));
    put(this, tip, anchor::bottom, {0, 580});
    addAnswers({text("Common.Quit"), [this] { quitMenuItemAction(); }}, {text("Common.PlayOn")}, 230);
    return true;
}

void QuitGameAlert::quitMenuItemAction() {
    if (isTestAlert()) return dismiss(true);
    quitHold_ = hold();
    DataManager::saveDataManager();
    SaveSet::finish();  // the platform may end the app before the disk has written
    TDAppHelper::exitGame();
}

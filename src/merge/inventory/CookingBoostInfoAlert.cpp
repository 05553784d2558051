#include "merge/inventory/CookingBoostInfoAlert.h"

#include "ui/Look.h"

bool CookingBoostInfoAlert::createView() {
    if (!AlertBoard::createView()) return false;
    updateTitleLabel(text("CookingBoostInfoAlert.Title", kMergeTextFile));
    put(this, frame("Common/icon_accelerate.png"), anchor::bottom, {0, 635})->setScale(2.5f);
    put(this, label(text("CookingBoostInfoAlert.Info", kMergeTextFile), style::info.sized(75), {1200, 300}),
        anchor::bottom, {0, 290});
    return true;
}

#pragma once

#include "data/merge/MergeGuideManager.h"
#include "ui/AlertBoard.h"

// The drawers of what the player has put away. What is taken out lies on the board at once; the screen lets
// it appear there when the window has closed.
class MergeInventoryAlert : public AlertBoard {
public:
    // With a guide, 0 for none, that runs once the window stands.
    static MergeInventoryAlert* create(MergeGuideID guideID) {
        return createAlert<MergeInventoryAlert>(guideID);
    }
    explicit MergeInventoryAlert(MergeGuideID guideID) {}
};

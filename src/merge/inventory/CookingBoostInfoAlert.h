#pragma once

#include "ui/AlertBoard.h"

// Explains the cooking boost.
class CookingBoostInfoAlert : public AlertBoard {
public:
    static CookingBoostInfoAlert* create() { return createAlert<CookingBoostInfoAlert>(); }
    CookingBoostInfoAlert() : AlertBoard(card({1567, 1150}, {1470, 870})) {}

    bool createView() override;
};

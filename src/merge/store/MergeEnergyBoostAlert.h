#pragma once

#include "ui/AlertBoard.h"

// Tells about the energy boost that runs, and switches its level.
class MergeEnergyBoostAlert : public AlertBoard {
public:
    static MergeEnergyBoostAlert* create() { return nullptr; }
};

#pragma once

#include "ui/AlertBoard.h"

// Refills the energy, for a video or for diamonds.
class MergeEnergyStoreAlert : public AlertBoard {
public:
    static MergeEnergyStoreAlert* create() { return nullptr; }

    std::function<void()> onDidRefillFreeEnergy;
};

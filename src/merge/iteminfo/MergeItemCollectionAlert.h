#pragma once

#include "ui/AlertBoard.h"

// The book of all items that the player has found; each one pays a small reward.
class MergeItemCollectionAlert : public AlertBoard {
public:
    static MergeItemCollectionAlert* create() { return nullptr; }
};

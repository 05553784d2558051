#pragma once

#include <functional>

#include "data/merge/MergeItemData.h"
#include "ui/AlertBoard.h"

// Shows what a rare tool would do before it is used. It changes nothing itself.
class UseItemAlert : public AlertBoard {
public:
    std::function<void()> confirmCallback, cancelCallback;  // one of them, once
};

class UseRainbowItemAlert : public UseItemAlert {
public:
    static UseRainbowItemAlert* create(MergeItemData* rainbow, MergeItemData* target) { return nullptr; }
};

class UseScissorsItemAlert : public UseItemAlert {
public:
    static UseScissorsItemAlert* create(MergeItemData* scissors, MergeItemData* target) { return nullptr; }
};

class UseChoiceItemAlert : public UseItemAlert {
public:
    static UseChoiceItemAlert* create(MergeItemData* choice) { return nullptr; }

    std::function<void(MergeItemData*)> choiceCallback;
};

#pragma once

#include "common/HandClock.h"
#include "support/Cook.h"

class MergeItemData;
class MergeTilePageData;

// A player with a merge game and nothing else, a clock driven by hand, and a small table of items:
//
//     101 a coin              401 a rainbow           601 a main generator of 1001 and 1005
//     301 a box of 3 items    407 a locked box        701 a generator that disappears when it is empty
//     501 a pan               2001 a dish of two 1001 of level 2 and a 1005    2002 a dish of a 1001 of level
//     2 1001, 1005 common ingredients, 1002 a rare one   5002 an item of an event, with a coin at each level
class MergeTables : public HandClock {
protected:
    static void SetUpTestSuite();
    static void TearDownTestSuite();  // the real tables again

    void SetUp() override;

    static engine::Ptr<MergeItemData> item(ItemID itemID, int itemLevel = 1);

    Cook player;
};

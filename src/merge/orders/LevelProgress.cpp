/*
 * Counts the present level's orders, at level 1 without the first three and never below zero: 2 of
 * 8 becomes 0 of 5.
 */
#include "merge/orders/LevelProgress.h"

#include <algorithm>

#include "data/Current.h"
#include "data/merge/MergeOrderManager.h"

namespace {

constexpr int kFirstOrders = 3;

}  // namespace

LevelProgress LevelProgress::current() {
    const int skipped = current::merge().getOrderLevel() == 1 ? kFirstOrders : 0;
    return {std::max(current::orders().getFinishedOrderCount() - skipped, 0),
            std::max(current::orders().getCurrentLevelOrderCount() - skipped, 0)};
}

#include "merge/orders/LevelProgress.h"

#include <algorithm>

#include "data/DataManager.h"
#include "data/merge/MergeData.h"
#include "data/merge/MergeOrderManager.h"

namespace {

constexpr int kFirstOrders = 3;

}  // namespace

LevelProgress LevelProgress::current() {
    const MergeData* const merge = DataManager::currentMergeData();
    const MergeOrderManager* const orders = merge->getOrderManager();
    const int skipped = merge->getOrderLevel() == 1 ? kFirstOrders : 0;
    return {std::max(orders->getFinishedOrderCount() - skipped, 0),
            std::max(orders->getCurrentLevelOrderCount() - skipped, 0)};
}

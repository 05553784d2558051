#include "merge/board/MergeBoardHost.h"

#include "common/Player.h"
#include "data/merge/MiniMergeData.h"

bool MergeBoardHost::onCheckLiveOpsItemCollection(ItemID itemID, int itemLevel) {
    MiniMergeData* const event = Player::current().getMiniMergeData();
    return event && event->checkItemCollection(itemID, itemLevel, kCollectionCollected);
}

#include "config/MergeConfig.h"
#include "data/DataManager.h"
#include "data/merge/MergeData.h"
#include "data/merge/MergeInventoryData.h"
#include "debug/Gallery.h"
#include "debug/SampleItems.h"
#include "merge/store/MergeInventoryAlert.h"

using namespace engine;

namespace {

// Some items, one of which has uses left.
Node* inventory() {
    sample::load();
    MergeInventoryData* const data = DataManager::currentMergeData()->getInventoryData();
    constexpr std::pair<ItemID, int> kItems[] = {{1001, 5}, {401, 1}, {2001, 1}, {502, 4}};
    for (const auto& [itemID, itemLevel] : kItems) {
        if (data->getItemDatas().size() >= static_cast<int>(std::size(kItems))) break;
        MergeItemData* const item = MergeItemData::create(itemID, itemLevel);
        if (item->isItemRainbow()) item->increaseUses(2);
        data->pushItem(item);
    }
    return MergeInventoryAlert::create(0);
}

}  // namespace

std::vector<GalleryEntry> Gallery::store() {
    return {
        {"Inventory", inventory},
    };
}

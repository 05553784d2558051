#include "data/DataManager.h"
#include "data/merge/MergeData.h"
#include "data/merge/MergeItemBox.h"
#include "debug/Gallery.h"
#include "debug/SampleItems.h"
#include "debug/Shelf.h"
#include "merge/iteminfo/EnsureAlert.h"
#include "merge/iteminfo/ItemInfoPanel.h"

using namespace engine;
using namespace sample;

namespace {

constexpr float kBar = 360;

Shelf* bars(std::initializer_list<MergeItemNode*> items) {
    Shelf* const shelf = Shelf::create();
    for (MergeItemNode* const item : items) {
        ItemInfoPanel* const bar = ItemInfoPanel::create(DataManager::currentMergeData()->getTilePageData());
        bar->updatePanel(item);
        shelf->row({bar}, kBar);
    }
    return shelf;
}

Node* texts() {
    load();
    const auto unlocking = [](MergeItemData* data) { data->getBoxData()->unlock(); };
    const auto bubble = [](MergeItemData* data) { data->setBubble(true); };
    return bars({nullptr, item(1001, 6), item(601, 6), item(301, 1), item(301, 1, unlocking),
                 item(1001, 4, bubble), item(103, 2)});
}

Node* cooking() {
    load();
    return bars({item(601, 6, empty), item(502, 6), item(502, 6, [](MergeItemData* pan) { fill(pan, 1); }),
                 item(504, 9, [](MergeItemData* pan) { fill(pan); }), item(502, 7, cookHalf),
                 item(503, 8, finish)});
}

template <class T>
auto asked(ItemID itemID, int itemLevel) {
    return [=] {
        load();
        return T::create(itemID, itemLevel);
    };
}

}  // namespace

std::vector<GalleryEntry> Gallery::itemInfo() {
    return {
        {"ItemInfoTexts", texts},
        {"ItemInfoCooking", cooking},
        {"BreakBubbleEnsure", asked<BreakBubbleEnsureAlert>(1001, 5)},
        {"CookMoreOrderEnsure", asked<CookMoreOrderEnsureAlert>(2001, 1)},
        {"CookNoOrderEnsure", asked<CookNoOrderEnsureAlert>(2001, 1)},
        {"IngredientChangeEnsure", asked<IngredientChangeEnsureAlert>(1002, 3)},
        {"CancelCookEnsure",
         [] {
             load();
             return CancelCookEnsureAlert::create(2001, 1, 501, 6);
         }},
    };
}

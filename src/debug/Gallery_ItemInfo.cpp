#include "data/Current.h"
#include "data/merge/MergeItemBox.h"
#include "debug/Gallery.h"
#include "debug/SampleItems.h"
#include "debug/Shelf.h"
#include "engine/base/Random.h"
#include "merge/iteminfo/EnsureAlert.h"
#include "merge/iteminfo/ItemInfoPanel.h"
#include "merge/iteminfo/MergeItemCollectionAlert.h"
#include "merge/iteminfo/MergeItemInfoAlert.h"
#include "merge/iteminfo/UseItemAlert.h"

using namespace engine;
using namespace sample;

namespace {

constexpr float kBar = 360;

Shelf* bars(std::initializer_list<MergeItemNode*> items) {
    Shelf* const shelf = Shelf::create();
    for (MergeItemNode* const item : items) {
        ItemInfoPanel* const bar = ItemInfoPanel::create(&current::page());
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

auto info(ItemID itemID, int itemLevel) {
    return [=] {
        load();
        return MergeItemInfoAlert::create(itemID, itemLevel, true, true);
    };
}

Node* anyInfo() {
    constexpr std::pair<ItemID, int> kItems[] = {{1001, 5}, {601, 6}, {2005, 1},
                                                 {502, 6},  {402, 1}, {409, 1}};
    const auto& [itemID, itemLevel] = kItems[Random::shared().below(std::size(kItems))];
    return info(itemID, itemLevel)();
}

template <class T>
auto use(ItemID toolID) {
    return [=] {
        load();
        return T::create(MergeItemData::create(toolID, 1), MergeItemData::create(1001, 5));
    };
}

Node* choice() {
    load();
    MergeItemData* const choice = MergeItemData::create(403, 1);
    choice->setOptionsItems(
        {MergeItemData::create(1001, 3), MergeItemData::create(1005, 3), MergeItemData::create(1009, 2)});
    return UseChoiceItemAlert::create(choice);
}

Node* collection() {
    load();
    MergeItemCollection& book = current::itemCollection();
    for (const int level : {1, 2, 3}) book.setItemCollection(601, level, kCollectionClaimed);
    for (const int level : {4, 5}) book.checkItemCollection(601, level, kCollectionCollected);
    book.checkItemCollection(601, 6, kCollectionSeen);
    return MergeItemCollectionAlert::create();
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
        {"CurrencyInfo", info(103, 2)},
        {"RandomItemInfo", anyInfo},
        {"GeneratorInfo", info(601, 6)},
        {"IngredientInfo", info(1001, 5)},
        {"RecipeInfo", info(kItemLeaderboardIngredient, 3)},
        {"DishInfo", info(2005, 1)},
        {"CookwareInfo", info(502, 6)},
        {"BubbleInfo", info(201, 2)},
        {"RainbowInfo", info(401, 1)},
        {"ScissorsInfo", info(402, 1)},
        {"ClockInfo", info(409, 1)},
        {"ChoiceInfo", info(403, 1)},
        {"ParcelInfo", info(301, 1)},
        {"ItemCollection", collection},
        {"UseRainbow", use<UseRainbowItemAlert>(401)},
        {"UseScissors", use<UseScissorsItemAlert>(402)},
        {"UseChoice", choice},
    };
}

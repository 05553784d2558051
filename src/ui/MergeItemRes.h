#pragma once

#include <string>

#include "common/Types.h"
#include "ui/SpriteExt.h"

// Where the pictures and names of the board's items are. Their sheets are loaded when somebody first asks for
// a picture, and stay until the merge screen unloads them all.
class MergeItemRes {
public:
    static int getItemFileID(ItemID itemID);  // the sheet's number; items of one sheet are drawn together
    static void loadCommonItemRes() { loadItemRes(0); }
    static void loadItemRes(ItemID itemID);
    static void unloadItemResCache();

    // `variant`: one of several pictures of a level; below 1 the plain one.
    static std::string getItemSpriteFrameName(ItemID itemID, int itemLevel, int variant = 0);
    static std::string getBoxItemSpriteFrameName(ItemID itemID, int itemLevel, bool isFirst) {
        return getItemSpriteFrameName(itemID, itemLevel, isFirst ? 1 : 2);
    }
    static float getItemResScale(ItemID itemID) { return 1; }
    // The skeleton that moves in place of the picture, 0 for none. One kind of cookware is drawn mirrored.
    static int getItemSpineFileID(ItemID itemID, int itemLevel);
    static int getCookwareSpineFileID(ItemID itemID, int itemLevel);
    static bool isMirrored(ItemID itemID) { return itemID == 504; }

    static std::string getNodeName(ItemID itemID, int itemLevel);  // "1001_2": scripts find items by it
    static std::string getItemName(ItemID itemID, int itemLevel);
    static std::string getItemName(ItemID itemID);
};

SpriteExt* itemPicture(ItemID itemID, int itemLevel, float scale = 1);

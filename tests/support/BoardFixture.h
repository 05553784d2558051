#pragma once

#include "data/DataManager.h"
#include "data/merge/MergeData.h"
#include "data/merge/MergeTilePageData.h"
#include "support/BoardStand.h"
#include "support/GameFixture.h"

// A board on the screen, played by its tiles.
class BoardFixture : public GameFixture {
protected:
    using Spot = BoardStand::Spot;

    struct Tile {
        int row, col;
    };

    // The main board with nothing but these items, from the upper left corner on.
    void open(const std::vector<Spot>& spots);
    void open(MergeTilePageData* shown);

    MergeItemData* item(Tile tile) const { return page->getItemData(tile.row, tile.col); }
    MergeItemNode* node(Tile tile) const { return board->getMergeItemNode(tile.row, tile.col); }
    bool holds(Tile tile, ItemID itemID, int itemLevel) const {
        return item(tile) && item(tile)->isSameItem(itemID, itemLevel);
    }
    engine::Vec2 place(Tile tile, engine::Vec2 offset = {}) const;  // on the screen; offsets in tiles

    void tapTile(Tile tile) { tap(place(tile)); }
    void tapTwice(Tile tile);
    // Ends with the frame of the drop.
    void dragTile(Tile from, Tile to, engine::Vec2 offset = {}) {
        drag(place(from), place(to, offset), 0.1f);
    }

    // What lies on the page stands on the board, on its tile, and nothing else does.
    void expectAgreement();
    // When all movements have ended, an item looks as if it had just been put there.
    void expectFreshLooks();
    void rest();  // until all movements have ended

    UserData* user = nullptr;
    engine::Ptr<MergeTilePageData> page;
    engine::Ptr<BoardStand> stand;
    MergeTilePageLayer* board = nullptr;
};

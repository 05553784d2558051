#include "support/BoardFixture.h"

#include "config/MergeConfig.h"
#include "support/Appearance.h"

using namespace engine;

void BoardFixture::open(const std::vector<Spot>& spots) {
    MergeTilePageData* const main = DataManager::currentMergeData()->getTilePageData();
    BoardStand::fill(main, spots);
    open(main);
}

void BoardFixture::open(MergeTilePageData* shown) {
    user = DataManager::currentUser();
    page = shown;
    stand = BoardStand::create(shown);
    board = stand->board();
    show(stand);
}

Vec2 BoardFixture::place(Tile tile, Vec2 offset) const {
    return board->convertToWorldSpace(board->getTilePosition(tile.row, tile.col) +
                                      offset * MergeConfig::shareInstance()->getTileSize());
}

void BoardFixture::tapTwice(Tile tile) {
    if (board->getSelectedNode() != node(tile)) tapTile(tile);
    tapTile(tile);
}

void BoardFixture::rest() { wait(4); }

void BoardFixture::expectAgreement() {
    for (int row = 0; row < page->getMaxTileHeight(); ++row) {
        for (int col = 0; col < page->getMaxTileWidth(); ++col) {
            const MergeItemNode* const shown = node({row, col});
            ASSERT_EQ(shown ? shown->getItemData() : nullptr, item({row, col})) << row << ", " << col;
            if (!shown) continue;
            ASSERT_TRUE(shown->isRunning()) << row << ", " << col;
            ASSERT_TRUE(shown->getRow() == row && shown->getCol() == col) << row << ", " << col;
            if (shown->getStatus() != kItemStatusIdle) continue;
            ASSERT_LT(shown->getPosition().distance(board->getTilePosition(row, col)), 1)
                << row << ", " << col;
        }
    }
}

void BoardFixture::expectFreshLooks() {
    for (int row = 0; row < page->getMaxTileHeight(); ++row) {
        for (int col = 0; col < page->getMaxTileWidth(); ++col) {
            std::string left;
            const auto isFresh = [&] {
                board->stopHint();
                MergeItemNode* const shown = node({row, col});
                MergeItemNode* const fresh = MergeItemNode::createWithData(item({row, col}));
                left = shown && fresh ? differences(appearanceOf(shown), appearanceOf(fresh)) : "";
                return left.empty();
            };
            ASSERT_TRUE(until(isFresh, 4)) << item({row, col})->getItemIndex() << ":\n" << left;
        }
    }
}

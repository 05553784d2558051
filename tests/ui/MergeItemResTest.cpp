/*
 * Checks what MergeItemRes answers about items: the sheet, the frame name, the skeleton and the
 * title. Asking for a frame name also loads the frame, so the test of the shared FrameCache
 * empties it before and after.
 */
#include "ui/MergeItemRes.h"

#include "engine/draw/FrameCache.h"
#include "support/GameFixture.h"

using namespace engine;

namespace {

using MergeItemResTest = GameFixture;

bool isLoaded(const std::string& frame) { return FrameCache::shared().find(frame); }

TEST_F(MergeItemResTest, KnowsTheSheetOfEveryItem) {
    // 1010 and 1011 lie on either side of a border between sheets, 400 and 600; 5001 and 5003
    // differ too.
    const std::pair<ItemID, int> cases[] = {{1501, 900}, {2501, 900}, {501, 200},  {601, 300},
                                            {1010, 400}, {1011, 600}, {2010, 500}, {2015, 700},
                                            {2021, 100}, {5001, 100}, {5003, 800}, {101, 100}};
    for (const auto& [item, key] : cases) EXPECT_EQ(MergeItemRes::getItemFileID(item), key) << item;
}

TEST_F(MergeItemResTest, LoadsAPictureWithItsFirstQuestionAndForgetsAllTogether) {
    MergeItemRes::unloadItemResCache();
    EXPECT_FALSE(isLoaded("MergeItem/1005/3.png"));
    // The argument is evaluated first, so the frame is there when isLoaded() looks for it.
    EXPECT_TRUE(isLoaded(MergeItemRes::getItemSpriteFrameName(1005, 3)));
    EXPECT_TRUE(isLoaded(MergeItemRes::getItemSpriteFrameName(5002, 1)));
    MergeItemRes::unloadItemResCache();
    EXPECT_FALSE(isLoaded("MergeItem/1005/3.png"));
    EXPECT_EQ(MergeItemRes::getItemSpriteFrameName(1005, 3, 2), "MergeItem/1005/3_2.png");
    EXPECT_EQ(MergeItemRes::getBoxItemSpriteFrameName(406, 1, false), "MergeItem/406/1_2.png");
    MergeItemRes::unloadItemResCache();
}

TEST_F(MergeItemResTest, HighCookwareMoves) {
    const struct {
        // For 501 the skeletons run from 1109 at level 4 to 1115 at level 10. Levels 3 and 11 lie
        // just outside and give 0, as does 507.
        ItemID item;
        int level, skeleton;
    } cases[] = {{501, 4, 1109}, {501, 10, 1115}, {502, 4, 1102}, {501, 3, 0}, {501, 11, 0}, {507, 5, 0}};
    for (const auto& [item, level, skeleton] : cases)
        EXPECT_EQ(MergeItemRes::getCookwareSpineFileID(item, level), skeleton) << item << " " << level;
}

TEST_F(MergeItemResTest, AnItemWithoutANameShowsItsKey) {
    EXPECT_EQ(MergeItemRes::getItemName(9999, 3), "Item_9999_3");
    EXPECT_NE(MergeItemRes::getItemName(1005, 3), "Item_1005_3");
}

}  // namespace

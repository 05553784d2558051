/*
 * Cuts the frames that are still wanted out of a sheet's picture and checks that they arrive
 * unchanged, each with a border one pixel wide. withoutFrames plans the smaller sheet, and cutOut
 * copies the pixels from the old places to the new ones.
 */
#include "engine/draw/SheetCut.h"

#include <gtest/gtest.h>

#include "engine/draw/Image.h"

namespace engine {
namespace {

// Every pixel tells where it lay.
void number(Image& image) {
    for (int i = 0; i < image.getWidth() * image.getHeight(); ++i) {
        image.pixels()[4 * i] = i % image.getWidth();
        image.pixels()[4 * i + 1] = i / image.getWidth();
    }
}

TEST(SheetCut, KeepsWhatIsSeenWithItsSurroundingsAndTakesLessRoom) {
    const Sheet whole{"sheet.webp",
                      100,
                      60,
                      {{"old", 1, 1, 50, 30, 0, 0, 50, 30},
                       {"new", 60, 0, 30, 20, 0, 0, 40, 40},
                       {"turned", 60, 40, 20, 10, 0, 0, 20, 20, true}}};
    Image image, smaller;
    ASSERT_TRUE(image.init(whole.width, whole.height));
    number(image);
    constexpr std::string_view unseen[] = {"old"};
    const Sheet part = withoutFrames(whole, unseen);
    ASSERT_TRUE(cutOut(whole, image, part, smaller));
    // With their borders the two frames need at most 32 * 22 + 12 * 22 = 968 pixels, against 6000
    // before.
    EXPECT_LT(part.width * part.height, 1300);
    // A dropped frame stays in the list without a size, so the others keep their index.
    EXPECT_EQ(part.frames[0].width, 0);
    for (const int i : {1, 2}) {
        const SheetFrame &from = whole.frames[i], &to = part.frames[i];
        // There is no row above the frame at y 0, and none below the turned one, which covers 10
        // by 20 pixels and ends at 40 + 20 = 60.
        for (int y = from.y > 0 ? -1 : 0; y < std::min(from.textureHeight() + 1, whole.height - from.y);
             ++y) {
            for (int x = -1; x <= from.textureWidth(); ++x) {
                const uint8_t* const pixel = &smaller.pixels()[4 * ((to.y + y) * part.width + to.x + x)];
                ASSERT_EQ(pixel[0], from.x + x) << from.name;
                ASSERT_EQ(pixel[1], from.y + y) << from.name;
            }
        }
    }
    EXPECT_FALSE(cutOut(part, image, part, smaller)) << "a picture of another size";
}

}  // namespace
}  // namespace engine

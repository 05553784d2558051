/*
 * Reads a bitmap font from its text description, shapes text with it, and draws a label to check
 * sizes and colours in points. The parsing tests work on the description alone; the label test
 * first writes the description and a matching picture to a temporary folder, and needs a GL
 * context.
 */
#include "engine/text/BitmapFont.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "engine/base/ReleasePool.h"
#include "engine/draw/Image.h"
#include "engine/files/Files.h"
#include "engine/support/Canvas.h"
#include "engine/support/GlContext.h"
#include "engine/support/Mutate.h"
#include "engine/support/TemporaryFolder.h"
#include "engine/text/Label.h"

using namespace engine;

namespace {

// Mixes what a reader has to cope with: both kinds of line end, runs of spaces, and a file name
// with a space inside quotes. Letter 8364 is the euro sign.
const std::string kDescription =
    "info face=\"Store Price\" size=20 bold=0\r\n"
    "common lineHeight=24 base=20 scaleW=32 scaleH=16 pages=1\n"
    "page id=0 file=\"prices 1.png\"\n"
    "chars count=3\n"
    "char id=49   x=0   y=0  width=8  height=16  xoffset=1  yoffset=4  xadvance=10  page=0  chnl=15\n"
    "char id=8364 x=16  y=0  width=16 height=16  xoffset=0  yoffset=4  xadvance=18  page=0  chnl=15\n"
    "char id=32   x=0   y=0  width=0  height=0   xoffset=0  yoffset=0  xadvance=5   page=0  chnl=15\n"
    "kernings count=1\n"
    "kerning first=49 second=49 amount=-2\n";

}  // namespace

TEST(BitmapFont, ReadsLettersAndKerning) {
    BitmapFont font;
    ASSERT_TRUE(font.parse(kDescription));
    EXPECT_EQ(font.getPixelSize(), 20);
    EXPECT_EQ(font.getPageFiles(), std::vector<std::string>{"prices 1.png"});
    ASSERT_NE(font.find(U'€'), nullptr);
    EXPECT_EQ(font.find(U'€')->part, Rect(16, 0, 16, 16));

    ShapedText shaped;
    font.shape(U"11 x€", LineBreaking::ByScript, shaped);
    std::vector<float> advances;
    // Advances are fractions of the font size, hence times 20. The first 1 is 10 wide less 2 of
    // kerning, the second has no partner and keeps 10, the space takes 5, the unknown x takes 0
    // and the euro 18.
    for (const Cluster& cluster : shaped.clusters) advances.push_back(cluster.advance * 20);
    EXPECT_EQ(advances, (std::vector<float>{8, 10, 5, 0, 18}));

    // Refused are an empty text, a font without letters and a size of 0.
    for (const char* bad : {"", "info size=20\ncommon lineHeight=24 base=20", "info size=0\nchar id=49"})
        EXPECT_FALSE(BitmapFont().parse(bad)) << bad;
}

TEST(BitmapFont, SurvivesDamagedFiles) {
    readMutated(kDescription, [](const std::string& text) {
        BitmapFont font;
        if (!font.parse(text)) return;
        ShapedText shaped;
        // Text that still parses is shaped too, so damaged widths and kernings are put to use.
        font.shape(U"1 €11", LineBreaking::Anywhere, shaped);
    });
}

TEST(BitmapFont, LabelsShowItsPicturesAtAnySize) {
    if (!GlContext::make()) GTEST_SKIP() << "no GL driver";
    const TemporaryFolder folder;
    Image picture;  // red for the digit, blue for the currency sign
    ASSERT_TRUE(picture.init(32, 16));
    for (std::size_t i = 0; i < picture.pixels().size(); i += 4) {
        // i / 4 is the pixel and its remainder by 32 the column, so the left half becomes red.
        const bool isDigit = i / 4 % 32 < 16;
        const uint8_t pixel[] = {uint8_t(isDigit ? 255 : 0), 0, uint8_t(isDigit ? 0 : 255), 255};
        std::copy_n(pixel, 4, &picture.pixels()[i]);
    }
    ASSERT_TRUE(picture.save(folder.path() + "prices 1.png"));
    ASSERT_TRUE(Files::shared().write(folder.path() + "price.fnt", kDescription));

    const Ptr<Label> label = Label::createWithBMFont(folder.path() + "price.fnt", "1€");
    ASSERT_TRUE(label);
    label->setAnchorPoint({});
    EXPECT_EQ(label->getFontSize(), 20);
    // 10 + 18 wide, and one line of 24 high.
    EXPECT_EQ(label->getContentSize(), (Size{28, 24}));
    Canvas canvas(100, 100, 1);
    canvas.draw(*label);
    // The digit covers x 1 to 9 and y 4 to 20, so (5, 12) hits it and (5, 2) shows the ground
    // below. The euro begins at 10, which puts x = 18 in its middle.
    EXPECT_EQ(canvas.at(5, 12), Color4(255, 0, 0));
    EXPECT_EQ(canvas.at(5, 2), Color4(0, 0, 0));
    EXPECT_EQ(canvas.at(18, 12), Color4(0, 0, 255));

    // 40 is twice the font's own size, so all measures double; the point (36, 36) below matches
    // (18, 18) before, inside the euro.
    label->setBMFontFilePath(folder.path() + "price.fnt", {}, 40);
    EXPECT_EQ(label->getContentSize(), (Size{56, 48}));
    canvas.draw(*label);
    EXPECT_EQ(canvas.at(36, 36), Color4(0, 0, 255));
    // No frame loop runs in this test, so it empties the pool itself.
    ReleasePool::shared().drain();
}

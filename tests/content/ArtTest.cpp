/*
 * Covers the steps that turn art descriptions into files for the game: expanding name patterns,
 * evaluating sums, packing boxes, writing sheets, drawing from a kit and comparing the result with
 * the catalogue. The sheet test reads its output back with the engine's own reader, so writer and
 * reader have to agree. The kit and catalogue tests work in temporary folders with small inputs
 * they write themselves.
 */
#include <gtest/gtest.h>

#include <fstream>

#include "compiler/art/ArtStep.h"
#include "compiler/art/Choices.h"
#include "compiler/art/Expression.h"
#include "compiler/art/Packing.h"
#include "compiler/art/Picture.h"
#include "compiler/catalogue/Catalogue.h"
#include "engine/draw/SheetFormat.h"
#include "engine/support/TemporaryFolder.h"

namespace pack {
namespace {

std::string namesOf(std::string_view pattern) {
    std::string names;
    for (const Choice& choice : expandChoices(pattern)) names += choice.name + ' ';
    return names;
}

TEST(Art, BracesStandForSeveralNames) {
    // Ranges and single characters can share one pair of braces.
    EXPECT_EQ(namesOf("Digits/{0-2 :}.png"), "Digits/0.png Digits/1.png Digits/2.png Digits/:.png ");
    EXPECT_EQ(namesOf("need{1,3}"), "need1 need3 ");
    // An empty alternative is allowed and adds nothing to the name.
    EXPECT_EQ(namesOf("row{,_self}"), "row row_self ");
    EXPECT_EQ(namesOf("{A,B}/{A,B}{1-2}"), "A/A1 A/A2 B/B1 B/B2 ");  // the same braces are the same value
    EXPECT_TRUE(namesOf("Title-{languages}.png").starts_with("Title-En.png Title-Zh.png Title-Zht.png "));
    // Values are filed under letters in the order of the braces. The last braces change fastest,
    // so entry 1 is A with 2.
    EXPECT_EQ(expandChoices("{A,B}{1-2}")[1].values.at("b"), "2");
}

TEST(Art, ReckonsSums) {
    const auto value = [](std::string_view name) {
        return name == "w" ? std::optional<double>(100) : std::nullopt;
    };
    // Multiplication binds tighter than subtraction: 100 / 2 - 30 = 20.
    EXPECT_EQ(evaluate("w / 2 - 10 * 3", value), 20);
    EXPECT_EQ(evaluate("if(w > 99, min(w, 7), 0)", value), 7);
    // A comparison that holds is worth 1, hence -1 once negated.
    EXPECT_EQ(evaluate("-(w = 100)", value), -1);
    // Faulty input gives no value at all: unknown names and functions, leftover words and division
    // by zero included.
    for (const char* wrong : {"", "w +", "h", "(w", "w w", "1 / 0", "nothing(1)"})
        EXPECT_FALSE(evaluate(wrong, value)) << wrong;
}

TEST(Art, PacksBoxesWithoutOverlap) {
    std::vector<BoxSize> boxes;
    // Spreads the sizes without randomness: widths from 10 to 99, heights from 10 to 129.
    for (int i = 0; i < 60; ++i) boxes.push_back({10 + i * 37 % 90, 10 + i * 53 % 120});
    const std::optional<Packing> packing = packBoxes(boxes, 512);
    ASSERT_TRUE(packing);
    std::vector<bool> used(static_cast<std::size_t>(packing->width * packing->height));
    for (std::size_t i = 0; i < boxes.size(); ++i) {
        const Place& place = packing->places[i];
        // A rotated box takes up its height across and its width down.
        const int width = place.rotated ? boxes[i].height : boxes[i].width;
        const int height = place.rotated ? boxes[i].width : boxes[i].height;
        // These bounds come first, as the loops below index the pixel map with them.
        ASSERT_LE(place.x + width, packing->width);
        ASSERT_LE(place.y + height, packing->height);
        for (int y = place.y; y < place.y + height; ++y)
            for (int x = place.x; x < place.x + width; ++x) {
                const auto at = static_cast<std::size_t>(y * packing->width + x);
                ASSERT_FALSE(used[at]) << i;
                used[at] = true;
            }
    }
    // Box 43 is 10 + 43 * 53 % 120 = 129 high, so it cannot fit 128 even when turned.
    EXPECT_FALSE(packBoxes(boxes, 128));
    EXPECT_FALSE(packBoxes({{600, 600}}, 512));
}

// The upper left corner of each frame is red, wherever it lies and however it is turned.
TEST(Art, SheetsSayWhereEveryPixelIs) {
    // Each picture is empty for 4 pixels on the left and 2 at the top, with a red corner where the
    // drawing begins. Wide and tall shapes are mixed to give the packer a reason to turn some.
    std::vector<Drawn> pictures;
    for (const auto& [width, height] : {std::pair{60, 20}, {20, 60}, {100, 10}, {30, 30}})
        pictures.push_back(
            {std::to_string(width), static_cast<double>(width), static_cast<double>(height),
             "<svg xmlns='http://www.w3.org/2000/svg'><rect x='4' y='2' width='50' height='50' "
             "fill='blue'/><rect x='4' y='2' width='3' height='3' fill='red'/></svg>"});
    std::string problem;
    const PackedSheet packed = packSheet(pictures, 1, "a.png", problem);
    const std::optional<engine::Sheet> sheet = engine::readSheet(packed.list, problem);
    ASSERT_TRUE(sheet) << problem;
    const Picture texture = fromFile(packed.texture);
    ASSERT_EQ(texture.width, sheet->width);
    for (const engine::SheetFrame& frame : sheet->frames) {
        // The empty margin is cut off in the sheet, and the frame has to remember how much.
        EXPECT_EQ(frame.left, 4) << frame.name;
        EXPECT_EQ(frame.top, 2) << frame.name;
        // A rotated frame lies a quarter turn clockwise, so its upper left corner is at the upper
        // right of the stored area, whose width is the frame's height.
        const int x = frame.x + (frame.rotated ? frame.height - 1 : 0);
        EXPECT_EQ(texture.at(x, frame.y), 0xffff0000) << frame.name;
    }
}

class KitTest : public testing::Test {
protected:
    // The members are initialised before this body runs, so the folder exists by now. The define
    // named endless uses itself, to test that drawing ends.
    KitTest() {
        std::filesystem::create_directories(folder_ / "art/kit");
        std::ofstream(folder_ / "art/kit/kit.xml") << R"(<kit>
            <palette name="green" dark="#010"/>
            <define name="frame" color="green"><rect width="$w" fill="$color.dark"/><content/></define>
            <define name="endless"><endless/></define></kit>)";
    }

    std::string draw(const char* art) {
        pugi::xml_document document;
        document.load_string(art);
        return kit().draw(document.first_child(), 40, 20);
    }
    // Built on first use, when kit.xml has been written, and kept, so problems pile up over
    // several drawings of one test.
    Kit& kit() {
        if (!kit_) kit_ = std::make_unique<Kit>(Folders{folder_, folder_, folder_});
        return *kit_;
    }

    // Must stay above the path, which is initialised from it, and above the kit, which is
    // destroyed before the folder goes.
    const TemporaryFolder temporary_;
    const std::filesystem::path folder_ = temporary_.path();
    std::unique_ptr<Kit> kit_;
};

TEST_F(KitTest, WritesWordsOut) {
    // The drawing is 40 wide, so the frame gets 40 / 2 = 20. The circle inside it sees the frame's
    // width as w, not the outer 40.
    const std::string svg = draw("<a><frame w='$[w / 2]'><circle r='$w'/></frame></a>");
    EXPECT_NE(svg.find("<rect width=\"20\" fill=\"#010\">"), std::string::npos) << svg;
    EXPECT_NE(svg.find("<circle r=\"20\">"), std::string::npos) << svg;
    EXPECT_TRUE(kit().problems().empty()) << *kit().problems().begin();
}

TEST_F(KitTest, NamesFaults) {
    for (const char* art :
         {"<a><frame color='pink'/></a>", "<a><g x='$nobody'/></a>", "<a><g x='$[w +]'/></a>",
          "<a><icon name='nothing'/></a>", "<a><draw word='nothing'/></a>", "<a><endless/></a>"}) {
        // The kit is shared by the whole loop, so only a growing number shows that this art was
        // reported.
        const std::size_t before = kit().problems().size();
        draw(art);
        EXPECT_GT(kit().problems().size(), before) << art;
    }
}

TEST(Catalogue, RefusesWhatWouldStopTheGame) {
    const TemporaryFolder temporary;
    const std::filesystem::path folder = temporary.path();
    const Build build({folder, "", folder / "assets"});
    std::filesystem::create_directories(folder / "tables");
    std::ofstream(folder / "assets.tsv") << "kind\tname\tfile\tneed\tsize\tnine_slice\tdetails\n"
                                            "picture\t\tpreview.webp\tmust\n"
                                            "picture\t\twindow.webp\tclear\n"
                                            "picture\t\tunused.webp\toptional\n"
                                            "picture\tbook\twindow.webp\tmay\n"
                                            "picture\t\tlater.webp\t\t\t\t\n"
                                            "plist\t\tGuide_{1-2,4}.plist\n";
    Picture picture(9, 9);
    // Opaque throughout, so the window exists but fails the need for a clear middle.
    std::ranges::fill(picture.pixels, 0xffffffff);
    std::filesystem::create_directories(folder / "assets/720P");
    build.write("720P-R/window.webp", toBackgroundWebp(picture));
    const Missing missing = compareWithCatalogue(build.folders());
    // The missing optional picture is no fault. A plist without a need is one when absent, once
    // for each name its braces stand for.
    EXPECT_EQ(missing.faults,
              (std::vector<std::string>{"picture preview.webp", "picture window.webp with a clear middle",
                                        "picture book with an unknown need: may", "plist Guide_1.plist",
                                        "plist Guide_2.plist", "plist Guide_4.plist"}));
    // A missing picture with an empty need is only listed as still to come.
    EXPECT_EQ(missing.toCome, std::vector<std::string>{"picture later.webp"});
}

}  // namespace
}  // namespace pack

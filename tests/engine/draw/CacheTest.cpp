/*
 * Runs the frame and texture caches against a small asset folder that is written afresh for each
 * test. The fixture points the shared Files object at that folder, and the tests load sheets and
 * pictures by name, then look at sizes and pointers to tell which file was read and whether it was
 * read again. The caches, Files, the Director and the log sink are shared by the whole process, so
 * what a test changes there has to be undone before the next one. Loads on another thread report
 * through GameThread, which the test serves itself.
 */
#include <gtest/gtest.h>

#include <chrono>
#include <thread>

#include "engine/base/Create.h"
#include "engine/base/GameThread.h"
#include "engine/base/Log.h"
#include "engine/draw/FrameCache.h"
#include "engine/draw/Graphics.h"
#include "engine/draw/NineSlice.h"
#include "engine/draw/SheetFormat.h"
#include "engine/draw/TextureCache.h"
#include "engine/scene/Director.h"
#include "engine/support/GlContext.h"
#include "engine/support/Mutate.h"
#include "engine/support/Pictures.h"
#include "engine/support/TemporaryFolder.h"

namespace engine {
namespace {

// An asset folder with one sheet, "Sets/Digits", and a loose picture in two art folders. No GL context is
// needed.
class CacheTest : public testing::Test {
protected:
    // The old root is saved first because TearDown puts it back. Names are appended straight to
    // folder.path(), which therefore has to end in a separator.
    void SetUp() override {
        rootBefore = files.root();
        files.setRoot(folder.path());
        for (const char* name : {"Sets", "720P-R", "1080P"}) files.createFolder(folder.path() + name);
        write("Sets/Digits.webp", 64);
        writeList({{"Digits//.png", 4, 8, 20, 10, 3, 2, 30, 20, true},
                   {"Digits/3 %.png", 32, 0, 10, 10, 0, 0, 10, 10}});
        // The same name exists in two folders with different sides, so the width of a loaded
        // picture tells which folder it came from.
        write("720P-R/Picture.webp", 720);
        write("1080P/Picture.webp", 30);
    }
    // Runs before the fixture's members are destroyed, so the temporary folder still exists while
    // the shared objects are led away from it.
    void TearDown() override {
        FrameCache::shared().removeFrames("Sets/Digits.plist");
        files.setSearchFolders({});
        files.setRoot(rootBefore);
        Director::shared().setContentScaleFactor(1);
        // A sink set by a test may hold references to that test's locals and must not outlive it.
        setLogSink({});
    }
    // Makes an opaque white square. The side doubles as the picture's identity in the checks that
    // follow.
    void write(const std::string& name, int side) {
        const std::vector<uint8_t> pixels(std::size_t(4) * side * side, 255);
        ASSERT_TRUE(files.write(folder.path() + name, toWebp(pixels, side, side)));
    }
    void writeList(const std::vector<SheetFrame>& frames) {
        files.write(folder.path() + "Sets/Digits.plist", writeSheet({"Digits.webp", 64, 64, frames}));
    }

    const TemporaryFolder folder;
    Files& files = Files::shared();
    std::string rootBefore;
    FrameCache& frames = FrameCache::shared();
    TextureCache& textures = TextureCache::shared();
};

TEST_F(CacheTest, FramesAreFoundByAnyNameAndShown) {
    frames.addFrames("Sets/Digits.plist");
    SpriteFrame* const slash = frames.find("Digits//.png");
    ASSERT_TRUE(slash);
    // The 20 x 10 part lies 3 from the left and 2 from the top of a 30 x 20 picture. Its centre is
    // at 13, 7 from the upper left and the picture's at 15, 10, which makes 2 to the left and 3
    // up.
    EXPECT_EQ(slash->getOffset(), Vec2(-2, 3));
    Sprite* const sprite = Sprite::createWithSpriteFrame(slash);
    sprite->setPosition(7, 8);
    EXPECT_EQ(sprite->getContentSize(), Size(30, 20));

    EXPECT_EQ(frames.find("Digits/missing.png"), nullptr);
    EXPECT_EQ(Sprite::createWithSpriteFrameName("Digits/missing.png"), nullptr);
    // An unknown name and a null frame both leave the sprite with the frame it had.
    sprite->setSpriteFrame("Digits/missing.png");
    sprite->setSpriteFrame(nullptr);
    EXPECT_TRUE(sprite->isShowing(slash));
    sprite->setSpriteFrame("Digits/3 %.png");
    EXPECT_FALSE(sprite->isShowing(slash));
    EXPECT_EQ(sprite->getContentSize(), Size(10, 10));
    EXPECT_EQ(sprite->getPosition(), Vec2(7, 8));

    frames.removeFrames("Sets/Digits.plist");
    frames.removeFrames("Sets/Unknown.plist");
    EXPECT_EQ(frames.find("Digits//.png"), nullptr);
}

// What the game's sprite classes do to show nothing in place of a missing picture.
TEST_F(CacheTest, ASpriteThatFailedCanBecomeAnEmptyOne) {
    // Built without a factory, so that the init methods can fail one after another on the same
    // object.
    const Ptr<NineSlice> slice = make<NineSlice>();
    EXPECT_FALSE(slice->initWithSpriteFrameName("missing.png", {1, 1, 1, 1}));
    EXPECT_FALSE(slice->initWithFile({1, 1, 1, 1}, "missing.png"));
    EXPECT_FALSE(slice->initWithTexture(nullptr, {}, {}));
    EXPECT_TRUE(slice->init());
    EXPECT_EQ(slice->getContentSize(), Size::zero);
    EXPECT_EQ(slice->getSpriteFrame(), nullptr);
    // Without a frame there is no natural size, yet the preferred size still becomes the content
    // size.
    slice->setPreferredSize({20, 10});
    EXPECT_EQ(slice->getContentSize(), Size(20, 10));
}

TEST_F(CacheTest, ARemovedTextureLivesOnAndIsReadAnew) {
    frames.addFrames("Sets/Digits.plist");
    const Ptr<Sprite> sprite = Sprite::createWithSpriteFrameName("Digits//.png");
    EXPECT_EQ(textures.find("Sets/Digits.webp"), sprite->getTexture());
    frames.removeFrames("Sets/Digits.plist");
    textures.remove("Sets/Digits.webp");
    // Removing the same name twice is allowed; the sprite still holds the texture, so its width
    // stays readable.
    textures.remove("Sets/Digits.webp");
    EXPECT_EQ(sprite->getTexture()->getPixelsWide(), 64);

    // The new side of 32 shows that the file was read again and the old texture of 64 was not
    // handed out.
    write("Sets/Digits.webp", 32);
    frames.addFrames("Sets/Digits.plist");
    Texture* const again = textures.find("Sets/Digits.webp");
    ASSERT_TRUE(again);
    EXPECT_EQ(again->getPixelsWide(), 32);
    EXPECT_EQ(again->getPath(), folder.path() + "Sets/Digits.webp");
    textures.remove(again);
    EXPECT_EQ(textures.find("Sets/Digits.webp"), nullptr);
}

TEST_F(CacheTest, TexturesOfFilesComeBackAfterALostContext) {
    if (!GlContext::make()) GTEST_SKIP() << "no GL driver";
    const Ptr<Sprite> sprite = Sprite::create("Sets/Digits.webp");
    sprite->setPosition(100, 100);
    Graphics::contextLost();
    // The texture object outlives the context, but its GL handle is gone until contextCreated.
    EXPECT_EQ(sprite->getTexture()->getHandle(), 0u);
    Graphics::contextCreated();
    Renderer& renderer = Director::shared().renderer();
    renderer.beginFrame(GlContext::target());
    sprite->visit(renderer, {}, 0);
    renderer.endFrame();
    EXPECT_EQ(GlContext::at(100, 100), Color4(255, 255, 255));
}

TEST_F(CacheTest, PicturesHaveTheScaleOfTheClassNotOfTheirFolder) {
    Director::shared().setContentScaleFactor(2.25f);
    files.setSearchFolders({"720P-R"});
    const Ptr<Sprite> sprite = Sprite::create("Picture.webp");
    // 720 pixels / 2.25 = 320 points.
    EXPECT_EQ(sprite->getContentSize(), Size(320, 320));
    Director::shared().setContentScaleFactor(1.5f);  // what is loaded keeps its size
    EXPECT_EQ(sprite->getTexture()->getContentSize(), Size(320, 320));

    files.setSearchFolders({"1080P", "720P-R"});
    // The changed search order now finds the 30 pixel file under the same name, while the sprite
    // keeps the texture it was given.
    EXPECT_EQ(textures.load("Picture.webp")->getPixelsWide(), 30);
    EXPECT_EQ(sprite->getTexture()->getPixelsWide(), 720);
}

TEST_F(CacheTest, PicturesLoadOnAnotherThreadAndReportLater) {
    std::vector<int> widths;
    const auto note = [&widths](Texture* texture) {
        widths.push_back(texture ? texture->getPixelsWide() : 0);
    };
    const auto wait = [&widths](std::size_t count) {
        // Callbacks arrive while the game thread is served. The limit of 10000 rounds turns a lost
        // callback into a failed check instead of an endless wait.
        for (int i = 0; i < 10000 && widths.size() < count; ++i) {
            GameThread::shared().serve();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
    };
    files.setSearchFolders({"1080P"});
    // Each request gets its own report: the picture asked for twice reports twice, and the missing
    // file and the empty name report null, noted as 0.
    for (const char* name : {"Picture.webp", "Picture.webp", "missing.webp", ""})
        textures.loadAsync(name, note);
    EXPECT_TRUE(widths.empty());
    wait(4);
    // The order in which the loads finish is not fixed.
    std::ranges::sort(widths);
    EXPECT_EQ(widths, (std::vector{0, 0, 30, 30}));
    textures.loadAsync("Picture.webp", note);  // there already
    // Even a picture that is already loaded must not report from inside the call.
    EXPECT_EQ(widths.size(), 4u);
    wait(5);
    EXPECT_EQ(widths.back(), 30);
}

TEST_F(CacheTest, SeveralPicturesLoadAtOnce) {
    // The missing file takes index 0, so names[side] is the picture of that side.
    std::vector<std::string> names{"Sets/Missing.webp"};
    for (int side = 1; side <= 9; ++side) {
        names.push_back("Sets/" + std::to_string(side) + ".webp");
        write(names.back(), side);
    }
    // Loaded beforehand to check that loadAll keeps a texture already in the cache and does not
    // replace it.
    const Texture* const known = textures.load(names[5]);
    textures.loadAll(names);
    EXPECT_FALSE(textures.find(names[0]));
    EXPECT_EQ(textures.find(names[5]), known);
    for (int side = 1; side <= 9; ++side) {
        ASSERT_TRUE(textures.find(names[side])) << side;
        EXPECT_EQ(textures.find(names[side])->getPixelsWide(), side);
        textures.remove(names[side]);
    }
}

TEST_F(CacheTest, DamagedSheetsAddNothingButALine) {
    const std::string intact = *files.read("Sets/Digits.plist");
    int lines = 0;
    setLogSink([&lines](std::string_view line) {
        ++lines;
        EXPECT_NE(line.find("Sets/"), std::string_view::npos) << line;
    });
    readMutated(intact, [&](const std::string& list) {
        files.write(folder.path() + "Sets/Digits.plist", list);
        // The frames of the round before must go first, or the altered list might not be read at
        // all. The count is reset afterwards, so that it covers addFrames alone.
        frames.removeFrames("Sets/Digits.plist");
        lines = 0;
        frames.addFrames("Sets/Digits.plist");
        // An altered list may still be readable, so no line is fine too; more than one is not.
        EXPECT_LE(lines, 1);
    });
}

}  // namespace
}  // namespace engine

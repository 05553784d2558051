/*
 * Writes small sheets into a temporary asset root and checks who keeps them loaded, where asset
 * packs find files, and how labels are laid out from frames. Loaders share sheets through the
 * frame and texture caches, so a sheet goes only when its last owner lets go. Labels find their
 * frames in the same cache, which is why a loader must hold the sheet while they are built.
 */
#include <memory>

#include "engine/base/Create.h"
#include "engine/draw/FrameCache.h"
#include "engine/draw/TextureCache.h"
#include "framework/sprite/SheetFixture.h"
#include "framework/sprite/TDLabelSpriteFrame.h"
#include "framework/sprite/TDSpriteFrameManager.h"

using namespace tandrel2d;
using engine::FrameCache;

class Sheets : public SheetFixture {};

TEST_F(Sheets, LiveAsLongAsAnOwner) {
    writeSheet("Hud", {"Hud/a.png"}, 20, 30);
    const auto loaded = [] {
        return FrameCache::shared().find("Hud/a.png") && engine::TextureCache::shared().find("Hud.png");
    };
    auto first = std::make_unique<TDSpriteFrameLoader>(), second = std::make_unique<TDSpriteFrameLoader>();
    // Repeated loads by one loader count once: nothing may be left over when it is destroyed.
    for (int i = 0; i < 3; ++i) first->load("Hud", kTexturePng);
    second->load("Hud", kTextureWebp);  // the first owner's format counts
    EXPECT_TRUE(loaded());
    TDSpriteFrameManager::reloadAll();
    // Destroying a loader gives up its share just as unload does.
    first.reset();
    EXPECT_TRUE(loaded());
    second->unload("Hud");
    EXPECT_FALSE(FrameCache::shared().find("Hud/a.png") || engine::TextureCache::shared().find("Hud.png"));
    // An absent sheet and a name never loaded must simply be passed over; there is no result to
    // check.
    second->load("Missing", kTexturePng);
    TDSpriteFrameManager::unload("NeverLoaded");
}

TEST_F(Sheets, PacksLieBesideTheApp) {
    files.createFolder(folder.path() + "packs/extra/Common");
    writeSheet("packs/extra/Common/Hud", {"x.png"}, 8, 8);
    const auto pack = engine::make<TDAssetPack>();
    // The path is given without its last slash. The getter shows that one is added, since file
    // names are appended directly.
    pack->setAssetsPath(folder.path() + "packs/extra");
    EXPECT_EQ(pack->getAssetsPath(), folder.path() + "packs/extra/");
    EXPECT_EQ(pack->fullPathForFile("Common/Hud.plist"), folder.path() + "packs/extra/Common/Hud.plist");
    EXPECT_EQ(pack->fullPathForFile("Common/None.plist"), "");
}

TEST_F(Sheets, DigitsMakeALabel) {
    // A frame's name is the prefix, the character and .png, so N//.png is the picture for a slash.
    writeSheet("Digits", {"N/1.png", "N/2.png", "N//.png"}, 20, 30);
    TDSpriteFrameLoader loader;
    loader.load("Digits", kTexturePng);

    const auto size = [](const std::string& text, engine::Vec2 offset = {}) {
        TDLabelSpriteFrame* label = TDLabelSpriteFrame::create(text, "N/");
        label->setCharacterOffset(offset);
        return label->getContentSize();
    };
    EXPECT_EQ(size(""), engine::Size());
    // 20 + 10 + 20 = 50. The offset's y part works between lines: 30 + 5 + 30 = 65 for two.
    EXPECT_EQ(size("12", {10, 0}), (engine::Size{50, 30}));
    EXPECT_EQ(size("1/2"), (engine::Size{60, 30}));
    EXPECT_EQ(size("1\n2", {0, 5}), (engine::Size{20, 65}));
    EXPECT_EQ(size("1 2"), (engine::Size{60, 30}));
    EXPECT_EQ(size("1 ", {10, 0}), (engine::Size{40, 30}));  // no gap after the last character
    EXPECT_EQ(size("1x"), (engine::Size{40, 30}));           // no frame: room for a space

    TDLabelSpriteFrame* label = TDLabelSpriteFrame::create("1212121212", "N/");
    // Ten characters make 200, so the label shrinks to 0.5. The text 12 is 40 wide and returns to
    // 1; it is not enlarged to fill 100.
    label->setPerfectWidth(100);
    EXPECT_EQ(label->getScale(), 0.5f);
    label->setString("12");
    EXPECT_EQ(label->getScale(), 1);
    label->setIgnoreSpaceCharacter(true);
    label->setString("1 2");
    EXPECT_EQ(label->getContentSize().width, 40);
}

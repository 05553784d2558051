#include "engine/text/Label.h"

#include <gtest/gtest.h>

#include "engine/action/Action.h"
#include "engine/base/ReleasePool.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Director.h"
#include "engine/text/GlyphAtlas.h"

using namespace engine;

namespace {

Label* write(const std::string& text, float size = 20) {
    return Label::createWithSystemFont(text, "Arial", size);
}

class LabelTest : public testing::Test {
protected:
    ~LabelTest() override { ReleasePool::shared().drain(); }
};

}  // namespace

TEST_F(LabelTest, SizeIsRightInTheCallThatChangesIt) {
    Label* const label = write("Merge");
    Size last = label->getContentSize();
    Renderer renderer;
    const auto changes = [&](const char* what, auto change) {
        change();
        EXPECT_NE(label->getContentSize(), last) << what;
        last = label->getContentSize();
        EXPECT_FLOAT_EQ(label->getBoundingBox().width, last.width * label->getScale()) << what;
        label->visit(renderer, {}, 0);
        EXPECT_EQ(label->getContentSize(), last) << what << ", once drawn";
    };
    changes("text", [&] { label->setString("Merge and cook"); });
    changes("font size", [&] { label->setSystemFontSize(24.5f); });
    changes("outline", [&] { label->enableOutline({}, 1.5f); });
    changes("letter spacing", [&] { label->setLetterSpacing(-2); });
    changes("wrapping", [&] { label->setMaxLineWidth(last.width - 5); });
    changes("line spacing", [&] { label->setLineSpacing(-3); });
    changes("box", [&] { label->setDimensions({300, 0}); });
    EXPECT_EQ(label->getLineCount(), 1);
    changes("no text", [&] { label->setString(""); });
    EXPECT_EQ(label->getLineCount(), 0);
}

TEST_F(LabelTest, ScalesWithItsFontSizeDownToTheTiniest) {
    Label* const label = write("A text that is tried in many sizes", 100);
    const float width = label->getContentSize().width;
    for (const float size : {50.0f, 12.3f, 0.1f}) {
        label->setSystemFontSize(size);
        EXPECT_NEAR(label->getContentSize().width, width * size / 100, 0.01f);
    }
}

TEST_F(LabelTest, TriedSizesLeaveNoGlyphsBehind) {
    Label* const label = write("Somewhat longer text for a small bubble", 60);
    label->setDimensions({200, 0});
    const std::size_t before = GlyphAtlas::shared().byteCount();
    for (int i = 0; i < 1000; ++i) {
        label->setSystemFontSize(60 - 0.05f * i);
        EXPECT_GT(label->getContentSize().height, 0);
    }
    EXPECT_EQ(GlyphAtlas::shared().byteCount(), before);
}

TEST_F(LabelTest, FailsCleanlyWithoutItsFont) {
    EXPECT_EQ(Label::createWithTTF("text", "Fonts/Nowhere.ttf", 20), nullptr);
    EXPECT_EQ(Label::createWithBMFont("Font/Nowhere.fnt", "text"), nullptr);
    Label* const label = write("text");
    EXPECT_FALSE(label->setTTFConfig({"Fonts/Nowhere.ttf", 30}));
    EXPECT_EQ(label->getFontSize(), 20);
    EXPECT_NE(write("text", 20), nullptr);
    label->setString("broken \xC3");
    EXPECT_EQ(label->getString(), "broken \xC3");
    EXPECT_EQ(label->getStringLength(), 0);
}

TEST_F(LabelTest, LettersKeepTheIndexOfTheirFirstCodePoint) {
    const struct {
        std::string text;
        std::string letters;  // a letter, or none
    } cases[] = {
        {"a b\nc", "x.x.x"},
        {"हिन्दी", "x.x..."},
        {"ภาษาไทย ที่", "xxxxxxx.x.."},
        {"Tiếng Việt", "xxxxx.xxxx"},
    };
    for (const auto& [text, letters] : cases) {
        Label* const label = write(text);
        ASSERT_EQ(label->getStringLength(), static_cast<int>(letters.size()));
        std::string found;
        float last = -1;
        for (int i = 0; i < label->getStringLength(); ++i) {
            const Sprite* const letter = label->getLetter(i);
            found += letter ? 'x' : '.';
            if (text[0] == 'a' || !letter) continue;
            EXPECT_GT(letter->getPositionX(), last) << text << i;
            last = letter->getPositionX();
        }
        EXPECT_EQ(found, letters) << text;
        EXPECT_EQ(label->getLetter(-1), nullptr);
        EXPECT_EQ(label->getLetter(100), nullptr);
    }
}

TEST_F(LabelTest, NewTextBringsNewLetters) {
    Label* const label = write("abc");
    const Ptr<Sprite> old = label->getLetter(1);
    old->setScale(0);
    EXPECT_EQ(label->getLetter(1), old);
    label->setString("abc");
    EXPECT_EQ(old->getParent(), nullptr);
    EXPECT_EQ(label->getChildrenCount(), 0);
    EXPECT_EQ(label->getLetter(1)->getScale(), 1);

    // Also after somebody has taken all children away.
    label->removeAllChildren();
    EXPECT_NE(label->getLetter(0), nullptr);
    EXPECT_EQ(label->getChildrenCount(), 1);
}

TEST_F(LabelTest, LettersFollowANewFontSize) {
    Label* const label = write("abc", 20);
    const Ptr<Sprite> letter = label->getLetter(2);
    const Vec2 home = letter->getPosition(), moved{3, -7};
    letter->setPosition(home + moved);
    label->setSystemFontSize(40);
    label->getContentSize();
    EXPECT_EQ(letter->getParent(), label);
    EXPECT_NEAR((letter->getPosition() - moved).distance(home * 2), 0, 0.001f);
}

TEST_F(LabelTest, OverriddenSettersAreReachedFromInit) {
    struct Recorder : Label {
        bool setTTFConfig(const TTFConfig& config) override {
            return calls += "f", Label::setTTFConfig(config);
        }
        void setSystemFontSize(float size) override { calls += "s", Label::setSystemFontSize(size); }
        void setString(const std::string& text) override {
            calls += "t", applyFontSize(33), Label::setString(text);
        }
        std::string calls;
    };
    Recorder system, file;
    EXPECT_TRUE(system.initWithSystemFont("text", "Arial", 20));
    EXPECT_EQ(system.calls, "st");
    EXPECT_EQ(system.getFontSize(), 33);
    EXPECT_TRUE(file.initWithTTF("text", "/usr/share/fonts/truetype/noto/NotoSans-Regular.ttf", 20));
    EXPECT_EQ(file.calls, "ft");
}

/*
 * Checks how labels fit their text: by scaling to a width or height, by choosing a font size for a
 * box, and by adjusting the size to the language. It also covers highlighted and bent letters and
 * the fallback for fonts that can't be read. Expected values are derived from the label's own
 * measured size where possible, so they don't depend on the font's metrics.
 */
#include "ui/LabelExt.h"

#include "common/Design.h"
#include "engine/draw/Sprite.h"
#include "engine/files/Files.h"
#include "framework/LogLines.h"
#include "support/GameFixture.h"
#include "ui/LabelAnimated.h"
#include "ui/Languages.h"
#include "ui/Look.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr const char* kLong = "Sixteen hungry gardeners ordered seventeen bowls of pumpkin soup";

using LabelExtTest = GameFixture;

TEST_F(LabelExtTest, ScalesDownWhatIsTooWideOrTooHighAndBackAgain) {
    LabelExt* const text = LabelExt::createWithLocalizationTTF(kLong, 20);
    const Size size = text->getContentSize();
    text->setPerfectWidth(size.width / 2);
    EXPECT_FLOAT_EQ(text->getScale(), 0.5f);
    // The width asks for a scale of 0.5 and the height for 0.25; the smaller one wins, so that
    // both limits are kept.
    text->setPerfectHeight(size.height / 4);
    EXPECT_FLOAT_EQ(text->getScale(), 0.25f);
    // -1 lifts the height limit, while the width limit stays and applies again to the long text
    // below.
    text->setPerfectHeight(-1);
    text->setString("Soup");
    EXPECT_FLOAT_EQ(text->getScale(), 1);

    text->setOriginalScale(2);
    EXPECT_FLOAT_EQ(text->getScale(), 2);
    text->setString(kLong);
    // At scale 2 the text is four times as wide as the limit, so the result is 2 / 4 = 0.5.
    EXPECT_FLOAT_EQ(text->getScale(), 0.5f) << "the doubled width counts";
}

TEST_F(LabelExtTest, WrapsAndTakesTheLargestFontThatFitsIntoABox) {
    LabelExt* const text = LabelExt::createWithLocalizationTTF(kLong, 30);
    text->setPerfectDimension({200, 60});
    const float fitted = text->getFontSize();
    EXPECT_LT(fitted, 30);
    EXPECT_LE(text->getContentSize().height, 60);
    EXPECT_GT(text->getLineCount(), 1);
    // One size more must overflow the box; otherwise the fitted size wasn't the largest possible.
    text->setFontSize(fitted + 1);
    EXPECT_GT(text->getContentSize().height, 60) << "a larger one fits too";

    text->setPerfectDimension({200, 600});
    EXPECT_FLOAT_EQ(text->getFontSize(), 30) << "a larger box has room for it";
    text->setPerfectDimension({200, 60});
    // The font was shrunk for the long text; a short one must not inherit that size.
    text->setString("Soup");
    EXPECT_FLOAT_EQ(text->getFontSize(), 30) << "a new text starts from the requested size";
    // No text fits into this box, so the size stops at one pixel, expressed in points, instead of
    // reaching zero.
    text->setPerfectDimension({200, 0.5f});
    EXPECT_GE(text->getFontSize(), 1 / Director::shared().getContentScaleFactor()) << "nothing to be seen";
}

TEST_F(LabelExtTest, ABoxWithoutHeightIsAWidth) {
    LabelExt* const text = LabelExt::createWithLocalizationTTF(kLong, 20);
    // A height of 0 sets no box: the text is scaled to the width and keeps its font size.
    text->setPerfectDimension({text->getContentSize().width / 2, 0});
    EXPECT_FLOAT_EQ(text->getScale(), 0.5f);
}

TEST_F(LabelExtTest, HighlightsWhatStandsBetweenMarks) {
    constexpr Color3 plain{1, 2, 3}, marked{9, 8, 7};
    // Draws the label as text, one sign for each letter: x for marked, a dot for plain, and a
    // space where there is no sprite.
    const auto colorsOf = [&](const std::string& text) {
        LabelExt* const label = LabelExt::createWithLocalizationTTF("", 20);
        label->setHightLightString(text, plain, marked);
        std::string colors;
        for (int i = 0; i < label->getStringLength(); ++i) {
            const Sprite* const letter = label->getLetter(i);
            colors += !letter ? ' ' : letter->getColor() == marked ? 'x' : '.';
        }
        return label->getString() + "|" + colors;
    };
    EXPECT_EQ(colorsOf("Eat #two# pies"), "Eat two pies|... xxx ....");
    // A mark that is never closed highlights up to the end. The ü takes two bytes in UTF-8 but
    // counts as one letter, or the colours would be shifted.
    EXPECT_EQ(colorsOf("Für #dich"), "Für dich|... xxxx");
    // Each mark switches the colour: a is marked, b plain and c marked again.
    EXPECT_EQ(colorsOf("#a#b#c"), "abc|x.x");
    EXPECT_EQ(colorsOf(""), "|");
}

TEST_F(LabelExtTest, BendsLettersLikeASmileOrARainbow) {
    LabelExt* const text = LabelExt::createWithLocalizationTTF("sourdough", 20);
    const float level = text->getLetter(0)->getPositionY();
    // With 0 as the last argument the first letter stays level; with 1 it rises and turns.
    text->setArched(200, 1, 0);
    EXPECT_FLOAT_EQ(text->getLetter(0)->getPositionY(), level);
    text->setArched(200, 1, 1);
    EXPECT_GT(text->getLetter(0)->getPositionY(), level);
    EXPECT_GT(text->getLetter(0)->getRotation(), 0) << "it leans towards the middle";
}

TEST_F(LabelExtTest, TakesTheSystemFontForOneThatIsMissingOrDamaged) {
    const std::string damaged = folder.path() + "Damaged.ttf";
    // This file exists but holds no font, unlike the other path, so both kinds of failure are
    // covered.
    ASSERT_TRUE(Files::shared().write(damaged, "no font"));
    LogLines log;
    for (const std::string& font : {std::string("Fonts/Gone.ttf"), damaged}) {
        const auto write = [&] {
            for (LabelExt* const label :
                 {LabelExt::createWithTTF("Soup", font, 20), LabelExt::createWithBMFont(font, "Soup"),
                  static_cast<LabelExt*>(LabelAnimated::createWithTTF("Soup", font, 20))}) {
                ASSERT_NE(label, nullptr) << font;
                EXPECT_GT(label->getContentSize().width, 0) << font;
            }
        };
        write();
        EXPECT_FALSE(log.take().empty()) << font;
        // The second round must be silent: a font that failed is reported once, but its labels
        // still get a visible text.
        write();
        EXPECT_TRUE(log.take().empty()) << font;
    }
}

TEST_F(LabelExtTest, EachLanguageHasItsFontSize) {
    // Sizes are in design units. Thai gives 96 for 80 but 121 for 100, so a single factor of 1.2
    // would not do.
    const struct {
        TDLanguageType language;
        float asked, given;
    } cases[] = {{kLanguageEnglish, 80, 80}, {kLanguageKorean, 80, 76}, {kLanguageThai, 80, 96},
                 {kLanguageThai, 100, 121},  {kLanguageHindi, 80, 80},  {kLanguageVietnamese, 100, 95}};
    for (const auto& [language, asked, given] : cases) {
        const InLanguage spoken(language);
        EXPECT_FLOAT_EQ(LocalizedLabel::create("a", asked, 0)->getFontSize(), design(given)) << language;
    }
    // Sizes chosen by language are taken as they are: Korean stays at 80 here, though a plain 80
    // gives 76 above.
    const ByLanguage chosen{80, {{kLanguageThai, 90}}};
    for (const auto& [language, size] :
         {std::pair(kLanguageThai, 90.0f), std::pair(kLanguageKorean, 80.0f)}) {
        const InLanguage spoken(language);
        EXPECT_FLOAT_EQ(LocalizedLabel::create("a", chosen, 0)->getFontSize(), design(size)) << language;
    }
    const InLanguage chinese(kLanguageSimplifiedChinese);
    LocalizedLabelOptions* const options = LocalizedLabelOptions::create(100, 0);
    // The size set for the language in use replaces the general 100 and is not adjusted further.
    options->setLocalizedFontSize(kLanguageSimplifiedChinese, 103);
    EXPECT_FLOAT_EQ(LocalizedLabel::create("a", options)->getFontSize(), design(103));
    EXPECT_EQ(LocalizedLabel::create("a", nullptr), nullptr);
}

}  // namespace

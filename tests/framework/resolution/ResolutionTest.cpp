/*
 * Checks how a frame size becomes a resolution type, a design size and scales, and how values
 * given for one resolution are converted for the fitted one. The tests drive one shared manager:
 * they set the support list, layout mode and frame, or fit a type directly, then read the result.
 * The value classes take no manager, so their answers depend on the last fit.
 */
#include <gtest/gtest.h>

#include "framework/LogLines.h"
#include "framework/resolution/TDDefValues.h"
#include "framework/resolution/TDResValues.h"
#include "framework/resolution/TDResolutionManager.h"
#include "framework/value/TDDictionary.h"

using namespace tandrel2d;
using engine::Size;
using engine::Vec2;

namespace {

// Leaves the shared manager as a fresh one, fitted to 720 x 1280.
class Resolution : public testing::Test {
protected:
    // The manager outlives the test, so a support list, sparse mode or frame left behind would
    // change the fits of the next one. The frame is cleared last, when the list and the layout
    // range are back.
    void TearDown() override {
        manager->setSupportResolutions(TDResolutionManager::getDefaultSupportResolutions());
        manager->enableContinuousLayout(kResolution480x640, kResolution480x1152, false);
        manager->enableTestFrameSize(Size::zero);
    }

    TDResolutionManager* manager = TDResolutionManager::sharedInstance();
};

}  // namespace

TEST_F(Resolution, TypesOutsideTheTableCountAsTheFirstPhone) {
    EXPECT_EQ(TDResolution::getPortraitHeight(kResolution480x854), 854);
    // The casts let numbers without a table entry through, a negative one included. Each must give
    // the height of 480x854.
    for (const int type : {8, 0, 108, 150, -3, 308})
        EXPECT_EQ(TDResolution::getPortraitHeight(static_cast<TDResolutionType>(type)), 854) << type;
    // The fallback holds for the height only: the same unknown type has no definition.
    EXPECT_EQ(TDResolution::getDefinition(static_cast<TDResolutionType>(150)), kDefinitionNone);
    EXPECT_TRUE(TDResolution::getResolutions(kDefinitionNone).empty());
    EXPECT_EQ(TDResolution::getResolutions(kDefinition720).back(), kResolution720x1728);
    EXPECT_EQ(TDResolution::getDescription(kResolution1080x2338), "1080x2338");
    EXPECT_TRUE(TDResolution(kResolution1080x1920) == TDResolution(kResolution1080x1920));
    // The cast picks the comparison with a pointer, where null equals nothing.
    EXPECT_FALSE(TDResolution(kResolution1080x1920) == static_cast<const TDResolution*>(nullptr));
}

TEST_F(Resolution, FitsTheScreen) {
    struct Case {
        Size frame;
        int type;
        float contentScale, designHeight;
    };
    manager->setSupportResolutions(TDResolutionManager::getDefaultSupportResolutions());
    // The design width stays 480 and the height is frame height * 480 / frame width, kept within
    // 640 to 1152. For 1080 x 2400 that is 1066.67; 1080 x 2700 would give 1200 and stops at 1152.
    // The content scale is the definition's width / 480, so 1080 gives 2.25, and 900 x 1600 is
    // served by 720 with 1.5.
    for (const Case& c : {Case{{720, 1280}, 104, 1.5f, 853.33f}, Case{{1080, 1920}, 204, 2.25f, 853.33f},
                          Case{{1080, 2400}, 206, 2.25f, 1066.67f}, Case{{1080, 2700}, 207, 2.25f, 1152},
                          Case{{1536, 2048}, 201, 2.25f, 640}, Case{{900, 1600}, 104, 1.5f, 853.33f}}) {
        manager->enableTestFrameSize(c.frame);
        EXPECT_EQ(manager->getResolutionType(), c.type) << c.frame.height;
        // 1.5 and 2.25 are exact as floats, while the heights are thirds and need a tolerance.
        EXPECT_EQ(manager->getFitContentScale(), c.contentScale) << c.frame.height;
        EXPECT_NEAR(manager->getDesignResolutionSize().height, c.designHeight, 0.01f);
        EXPECT_NEAR(manager->getDesignResolutionSize().width, 480, 1e-3f);
    }
    manager->enableTestFrameSize({1080, 2400});
    // A new list takes effect without another frame size. It limits the definition, not the shape:
    // 206 becomes 106, although only 720x1280 is listed.
    manager->setSupportResolutions({TDResolution::create(kResolution720x1280)});
    EXPECT_EQ(manager->getResolutionType(), 106);
}

TEST_F(Resolution, WindowWithoutASizeKeepsTheFit) {
    manager->enableTestFrameSize({1080, 2400});
    // No shape can be worked out from a height of 0, so the type and design size of the call
    // before must stay.
    manager->enableTestFrameSize({1080, 0});
    EXPECT_EQ(manager->getResolutionType(), 206);
    EXPECT_NEAR(manager->getDesignResolutionSize().height, 1066.67f, 0.01f);
}

TEST_F(Resolution, SparseFitTakesSupportedTypesOnly) {
    LogLines log;
    manager->setSupportResolutions(TDResolutionManager::getDefaultSupportResolutions());
    manager->disableContinuousLayout(true);
    // 800 x 1280 has a ratio of 1.6, not 1.78, and still lands on 104.
    for (const Size frame : {Size{720, 1280}, Size{800, 1280}}) {
        manager->enableTestFrameSize(frame);
        EXPECT_EQ(manager->getResolutionType(), 104);
    }
    manager->enableTestFrameSize({1000, 1800});
    EXPECT_EQ(manager->getResolutionType(), 204);
    manager->setSupportResolutions({});
    // An empty list leaves nothing to choose from, so the last type stays and a warning is logged.
    EXPECT_EQ(manager->getResolutionType(), 204);
    EXPECT_EQ(log.take().back(), "Warning: Fit Resolution Failed! No Resolution Available!");
}

TEST_F(Resolution, BackgroundsGrowWithTheDefinition) {
    manager->fitResolution(kResolution1080x1920);
    // The scale is the fitted width over the width the picture was drawn for: 1080 / 720 = 1.5,
    // and 720 / 1080 = 0.6667 below.
    EXPECT_EQ(manager->getFitBackgroundNodeScale(), 1.5f);
    EXPECT_EQ(manager->getFitBackgroundNodeScale(kDefinition720), 1.5f);
    manager->fitResolution(kResolution720x1280);
    EXPECT_NEAR(manager->getFitBackgroundNodeScale(kDefinition1080), 0.6667f, 1e-4f);
    manager->fitResolution(kResolution480x854);
    // Without an argument a 480 fit gives 1, not 480 / 720.
    EXPECT_EQ(manager->getFitBackgroundNodeScale(), 1);
    manager->fitResolution(kResolution1620x2880);
    EXPECT_EQ(manager->getDefinitionName(), "1620P");
}

TEST_F(Resolution, ValuesPerResolution) {
    manager->fitResolution(kResolution1080x1920);
    // A value is divided by the scale of the resolution it was given for, not of the fitted one:
    // 72 / 1.5 and 108 / 2.25 are both 48. For 1620 the divisor is 3.375, so 7 becomes 2.07 and is
    // cut to 2.
    EXPECT_EQ(TDResNumber(72, kResolution720x1280).floatValue(), 48);
    EXPECT_EQ(TDResNumber(108, kResolution1080x1920).floatValue(), 48);
    EXPECT_NEAR(TDResNumber::createFloatValue(80, kResolution1620x2880), 23.7037f, 1e-4f);
    EXPECT_EQ(TDResNumber(7, kResolution1620x2880).intValue(), 2);
    // Bools are not scaled down to nothing: 1 / 3.375 cut to an int would be 0.
    EXPECT_TRUE(TDResNumber::createBoolValue(true, kResolution1620x2880));
    EXPECT_EQ(TDResVec2(Vec2{162, 324}, kResolution1620x2880).getVec2(), (Vec2{48, 96}));
    EXPECT_EQ(TDResString("text", kResolution720x1280).getString()->getString(), "text");

    TDResNumber later(72, kResolution720x1280);  // both exact: the later one wins
    later.setNumber(120, kResolution1080x1920);
    EXPECT_NEAR(later.floatValue(), 53.333f, 1e-3f);

    // Stand-ins: the nearer shape in either order, among equals the later one.
    for (const bool swapped : {false, true}) {
        // The fitted ratio is 1.78. 480x800 has 1.67 and 480x960 has 2, so the first is nearer and
        // its 3 wins whichever was set first.
        TDResNumber number(swapped ? 5 : 3, swapped ? kResolution480x960 : kResolution480x800);
        number.setNumber(swapped ? 3 : 5, swapped ? kResolution480x800 : kResolution480x960);
        EXPECT_EQ(number.intValue(), 3);
    }
    manager->fitResolution(kResolution720x1080);
    // 720x1080 has a ratio of 1.5, which lies midway between 1.33 and 1.67.
    TDResNumber equals(1, kResolution480x640);
    equals.setNumber(3, kResolution480x800);
    EXPECT_EQ(equals.intValue(), 3);

    LogLines log;
    EXPECT_EQ(TDResNumber().floatValue(), 0);
    EXPECT_EQ(log.take().at(0), "WARNING: TDResNumber can't find number for this resolution!");
}

TEST_F(Resolution, ValuesPerDefinition) {
    manager->fitResolution(kResolution1080x1920);
    EXPECT_EQ(TDDefNumber(108, kDefinition1080).floatValue(), 48);
    EXPECT_EQ(TDDefNumber(108, kDefinition1080).floatValueInPixel(), 108);
    TDDefNumber number(72, kDefinition720);
    // Neither definition is the fitted 1080, and the 1620 value is taken: 324 / 3.375 = 96, or 96
    // * 2.25 = 216 pixels. The 720 value would have given 48.
    number.setNumber(324, kDefinition1620);
    EXPECT_NEAR(number.floatValue(), 96, 1e-4f);
    EXPECT_NEAR(number.floatValueInPixel(), 216, 1e-4f);
    EXPECT_EQ(TDDefNumber(100, kDefinition1620).intValue(), 29);

    TDDictionary* values = TDDictionary::create();
    // The keys are a D and the definition's name. Again 1620 is preferred, though it is set first
    // here.
    values->set(TDString::create("{324,648}"), "D1620P");
    values->set(TDString::create("{72,144}"), "D720P");
    const Vec2 point = TDDefVec2(values).getVec2();
    EXPECT_NEAR(point.x, 96, 1e-4f);
    EXPECT_NEAR(point.y, 192, 1e-4f);
}

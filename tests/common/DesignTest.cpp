/*
 * Compares design() for numbers, points, sizes and rectangles with the framework's own conversion
 * for a 1620x2880 page, so the two must stay in step.
 */
#include "common/Design.h"

#include <gtest/gtest.h>

#include "framework/resolution/TDResValues.h"

using namespace tandrel2d;

TEST(Design, MeasuresLikeTheValuesOfTheDrawnPage) {
    // Evaluated at compile time, so design() must stay constexpr.
    static_assert(design(3.375f) == 1);
    EXPECT_FLOAT_EQ(design(80), TDResNumber::createFloatValue(80, kResolution1620x2880));
    EXPECT_EQ(design(engine::Vec2{10, 20}), TDResVec2::createVec2Value(10, 20, kResolution1620x2880));
    EXPECT_EQ(design(engine::Size{10, 20}), TDResSize::createSizeValue(10, 20, kResolution1620x2880));
    const engine::Rect rect(1, 2, 3, 4);
    EXPECT_EQ(design(rect), TDResRect::createRectValue(rect, kResolution1620x2880));
}

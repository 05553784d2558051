/*
 * Boxes for numbers, sizes, points, rects and text that are given for one resolution type and read
 * in the points of the fitted layout. Their setters and getters go through set() and get() of a
 * shared base, with TDResChoice as the policy that judges which type matches and how a value
 * scales. The numeric and geometric create functions use convert() instead and need no box. Text
 * passes through unscaled.
 */
#pragma once

#include <string>

#include "engine/base/Geometry.h"
#include "framework/resolution/TDResolution.h"
#include "framework/value/TDFitBox.h"
#include "framework/value/TDNumber.h"

namespace tandrel2d {

// Values per resolution type: one of the fitted aspect class is exact, else the class of the nearest height
// stands in.
class TDResChoice {
public:
    using Key = TDResolutionType;

    // Compares aspect classes only: with kResolution720x1280 fitted, a value for
    // kResolution1080x1920 is exact too, as both are class 4.
    static bool isExact(Key type);
    bool takesFallback(Key type, bool hasOne);

    // 1 for width 480, 1.5 for 720, 2.25 for 1080 and 3.375 for 1620.
    static float scale(Key type);  // pixels a point
    // Value must allow division by a float: 90 pixels drawn for width 720 become 90 / 1.5 = 60
    // points.
    template <class Value>
    static Value scaled(const Value& value, Key type) {
        return value / scale(type);
    }
    static TDNumber scaled(const TDNumber& value, Key type);  // a bool stays as it is
    // Keeps text out of the dividing template; the key has no effect.
    static engine::Ptr<TDString> scaled(const engine::Ptr<TDString>& text, Key) { return text; }

private:
    Key fallbackClass_ = kResolution480x854;
};

// A length as it was drawn, read in points: `TDResNumber(80, kResolution1620x2880).floatValue()`.
class TDResNumber : public TDFitBox<TDResNumber, TDNumber, TDResChoice> {
    friend TDFitBox;

public:
    using TDFitBox::TDFitBox;

    void setNumber(const TDNumber& number, TDResolutionType type) { set(number, type); }
    void clear() { TDFitBox::clear(); }

    int intValue() const { return number().intValue(); }
    float floatValue() const { return number().floatValue(); }
    double doubleValue() const { return number().doubleValue(); }
    bool boolValue() const { return number().boolValue(); }

    // The int is taken from the converted number, not from the argument, so a fraction is dropped
    // or rounded after the conversion.
    static int createIntValue(const TDNumber& number, TDResolutionType type) {
        return convert(number, type).intValue();
    }
    static float createFloatValue(const TDNumber& number, TDResolutionType type) {
        return convert(number, type).floatValue();
    }
    static double createDoubleValue(const TDNumber& number, TDResolutionType type) {
        return convert(number, type).doubleValue();
    }
    static bool createBoolValue(bool value, TDResolutionType type) {
        return convert(value, type).boolValue();
    }

private:
    // The four readers share this lookup and so give the same warning.
    const TDNumber& number() const {
        return get("WARNING: TDResNumber can't find number for this resolution!");
    }
};

class TDResSize : public TDFitBox<TDResSize, engine::Size, TDResChoice> {
public:
    using TDFitBox::TDFitBox;

    void setSize(engine::Size size, TDResolutionType type) { set(size, type); }
    const engine::Size& getSize() const {
        return get("WARNING: TDResSize can't find size for this resolution!");
    }

    static engine::Size createSizeValue(engine::Size size, TDResolutionType type) {
        return convert(size, type);
    }
    static engine::Size createSizeValue(float width, float height, TDResolutionType type) {
        return convert({width, height}, type);
    }
};

class TDResVec2 : public TDFitBox<TDResVec2, engine::Vec2, TDResChoice> {
public:
    using TDFitBox::TDFitBox;

    void setVec2(engine::Vec2 point, TDResolutionType type) { set(point, type); }
    // setVec2 and setPoint are two names for one store, and both getters read from it.
    void setVec2(float x, float y, TDResolutionType type) { set({x, y}, type); }
    void setPoint(engine::Vec2 point, TDResolutionType type) { set(point, type); }
    const engine::Vec2& getVec2() const {
        return get("WARNING: TDResVec2 can't find point for this resolution!");
    }
    const engine::Vec2& getPoint() const { return getVec2(); }

    static engine::Vec2 createVec2Value(engine::Vec2 point, TDResolutionType type) {
        return convert(point, type);
    }
    static engine::Vec2 createVec2Value(float x, float y, TDResolutionType type) {
        return convert({x, y}, type);
    }
};

class TDResRect : public TDFitBox<TDResRect, engine::Rect, TDResChoice> {
public:
    using TDFitBox::TDFitBox;

    void setRect(const engine::Rect& rect, TDResolutionType type) { set(rect, type); }
    void setRect(float x, float y, float width, float height, TDResolutionType type) {
        set({x, y, width, height}, type);
    }
    const engine::Rect& getRect() const {
        return get("WARNING: TDResRect can't find rect for this resolution!");
    }

    static engine::Rect createRectValue(const engine::Rect& rect, TDResolutionType type) {
        return convert(rect, type);
    }
};

class TDResString : public TDFitText<TDResString, TDResChoice> {
public:
    using TDFitText::TDFitText;

    TDString* getString() const {
        return textOrEmpty("WARNING: TDResString can't find string for this resolution!");
    }

    // The type is ignored, as in TDResChoice::scaled() for text.
    static std::string createStringValue(const std::string& text, TDResolutionType) { return text; }
};

}  // namespace tandrel2d

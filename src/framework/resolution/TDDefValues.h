/*
 * Values given in the pixels of a definition and read in points. TDDefNumber has its own store and
 * search, because it also offers pixels of the fitted definition. The point, size, rectangle and
 * text classes leave storing and choosing to TDFitBox or TDFitText and steer them with
 * TDDefChoice. For a single value at hand there are static functions that return the result
 * without an object to keep.
 */
#pragma once

#include <map>
#include <string>

#include "framework/resolution/TDResValues.h"

namespace tandrel2d {

// A declaration is enough here, since only pointers to it are passed on; the source file includes
// the class.
class TDDictionary;

// Values per definition, whatever the screen's shape: one of the fitted definition is exact, else the one set
// last stands in.
class TDDefChoice {
public:
    using Key = TDDefinitionType;

    // Compares with the definition fitted at the time of the call.
    static bool isExact(Key definition);
    // Accepts whatever definition comes, unlike TDLanguageChoice, which lets only English stand
    // in.
    static bool takesFallback(Key, bool) { return true; }

    static float factor(Key definition);  // points a pixel
    // For types that can be multiplied by a float, such as the points, sizes and rectangles below.
    template <class Value>
    static Value scaled(const Value& value, Key definition) {
        return value * factor(definition);
    }
    // Preferred to the template for texts, which can't be multiplied and so pass through
    // unchanged.
    static engine::Ptr<TDString> scaled(const engine::Ptr<TDString>& text, Key) { return text; }
};

// Holds its numbers as they were given and looks up the fitted definition at each read.
class TDDefNumber : public engine::Ref {
public:
    static TDDefNumber* create() { return engine::makePooled<TDDefNumber>(); }
    static TDDefNumber* create(const TDNumber& number, TDDefinitionType definition) {
        return engine::makePooled<TDDefNumber>(number, definition);
    }
    // The dictionaries hold a value under each of "D480P", "D720P", "D1080P" and "D1620P" that they know.
    static TDDefNumber* create(const TDDictionary* values) { return engine::makePooled<TDDefNumber>(values); }

    // Starts without numbers; until one is set, reads give 0 and log a warning.
    TDDefNumber() = default;
    TDDefNumber(const TDNumber& number, TDDefinitionType definition) { setNumber(number, definition); }
    explicit TDDefNumber(const TDDictionary* values);

    // A second number for the same definition replaces the first.
    void setNumber(const TDNumber& number, TDDefinitionType definition) { numbers_[definition] = number; }
    void clear() { numbers_.clear(); }

    int intValue() const;
    float floatValue() const;
    double doubleValue() const;
    // Not scaled, as a factor means nothing for a yes or no.
    bool boolValue() const;
    int intValueInPixel() const;  // pixels of the fitted definition
    float floatValueInPixel() const;
    double doubleValueInPixel() const;

    // The temporary holds one number, so find() returns it whichever definition is fitted, and the
    // result is the number times factor(d). The float and double versions below work alike.
    static int createIntValue(const TDNumber& n, TDDefinitionType d) { return TDDefNumber(n, d).intValue(); }
    static float createFloatValue(const TDNumber& n, TDDefinitionType d) {
        return TDDefNumber(n, d).floatValue();
    }
    static double createDoubleValue(const TDNumber& n, TDDefinitionType d) {
        return TDDefNumber(n, d).doubleValue();
    }
    // The bool becomes a TDNumber on the way in. The definition has no influence on the result.
    static bool createBoolValue(bool value, TDDefinitionType d) { return TDDefNumber(value, d).boolValue(); }

private:
    // The definition goes along with the number because the scale depends on where the number came
    // from, which may not be the fitted definition.
    struct Found {
        TDNumber number;
        TDDefinitionType definition;
    };
    // For the fitted definition, else the largest one; 0 with a warning when there is none.
    Found find() const;

    // Must stay sorted by definition: find() takes the last entry as the largest.
    std::map<TDDefinitionType, TDNumber> numbers_;
};

class TDDefVec2 : public TDFitBox<TDDefVec2, engine::Vec2, TDDefChoice> {
public:
    using TDFitBox::create;
    // Without the using line above, this create would hide those of TDFitBox.
    static TDDefVec2* create(const TDDictionary* values) { return engine::makePooled<TDDefVec2>(values); }
    using TDFitBox::TDFitBox;
    explicit TDDefVec2(const TDDictionary* values);

    void setVec2(engine::Vec2 point, TDDefinitionType definition) { set(point, definition); }
    void setVec2(float x, float y, TDDefinitionType definition) { set({x, y}, definition); }
    void setPoint(engine::Vec2 point, TDDefinitionType definition) { set(point, definition); }
    const engine::Vec2& getVec2() const {
        return get("WARNING: TDDefVec2 can't find point for this definition!");
    }
    // Goes through getVec2(), so both names share one warning.
    const engine::Vec2& getPoint() const { return getVec2(); }

    static engine::Vec2 createVec2Value(engine::Vec2 point, TDDefinitionType definition) {
        return convert(point, definition);
    }
};

class TDDefSize : public TDFitBox<TDDefSize, engine::Size, TDDefChoice> {
public:
    using TDFitBox::create;
    static TDDefSize* create(const TDDictionary* values) { return engine::makePooled<TDDefSize>(values); }
    using TDFitBox::TDFitBox;
    explicit TDDefSize(const TDDictionary* values);

    void setSize(engine::Size size, TDDefinitionType definition) { set(size, definition); }
    const engine::Size& getSize() const {
        return get("WARNING: TDDefSize can't find size for this definition!");
    }

    static engine::Size createSizeValue(engine::Size size, TDDefinitionType definition) {
        return convert(size, definition);
    }
};

// Has no constructor from a dictionary, unlike the point and the size, so its rectangles are set
// one by one.
class TDDefRect : public TDFitBox<TDDefRect, engine::Rect, TDDefChoice> {
public:
    using TDFitBox::TDFitBox;

    void setRect(const engine::Rect& rect, TDDefinitionType definition) { set(rect, definition); }
    void setRect(float x, float y, float width, float height, TDDefinitionType definition) {
        set({x, y, width, height}, definition);
    }
    const engine::Rect& getRect() const {
        return get("WARNING: TDDefRect can't find rect for this definition!");
    }

    static engine::Rect createRectValue(const engine::Rect& rect, TDDefinitionType definition) {
        return convert(rect, definition);
    }
};

// Here the definition only selects a text; the text itself is not altered.
class TDDefString : public TDFitText<TDDefString, TDDefChoice> {
public:
    using TDFitText::TDFitText;

    // Uses textOrEmpty() where TDLanguageFitString uses get(), which may be null.
    TDString* getString() const {
        return textOrEmpty("WARNING: TDDefString can't find string for this definition!");
    }

    // There is nothing to scale in a text, so it comes back as given for whatever definition.
    static std::string createStringValue(const std::string& text, TDDefinitionType) { return text; }
};

}  // namespace tandrel2d

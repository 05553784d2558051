/*
 * Boxes for a number, a text, a point, a size or a rectangle whose value depends on the language
 * in use. TDLanguageChoice is the policy that they hand to TDFitBox or TDFitText: it tells which
 * language fits, which may stand in, and how a value is adapted, here not at all. The setters pass
 * a value with its language to set(), and the getters read through get().
 */
#pragma once

#include <string>

#include "engine/base/Geometry.h"
#include "framework/localization/TDLanguageManager.h"
#include "framework/value/TDFitBox.h"
#include "framework/value/TDNumber.h"

namespace tandrel2d {

// Values that differ by language: one for the current language, else the one for English. Others are dropped.
class TDLanguageChoice {
public:
    using Key = TDLanguageType;

    // Asks the manager at each call, so the answer changes with setCurrentGameLanguage().
    static bool isExact(Key language) { return language == TDLanguageManager::currentGameLanguage(); }
    // With French in use, a French value is exact, an English one may stand in and a German one is
    // neither. The second argument makes no difference here.
    static bool takesFallback(Key language, bool) { return language == kLanguageEnglish; }
    // Returns the argument itself and no copy, so the reference is good only as long as the value
    // passed in.
    template <class Value>
    static const Value& scaled(const Value& value, Key) {
        return value;
    }
};

class TDLanguageFitNumber : public TDFitBox<TDLanguageFitNumber, TDNumber, TDLanguageChoice> {
public:
    using TDFitBox::TDFitBox;

    void setNumber(const TDNumber& number, TDLanguageType language) { set(number, language); }
    int intValue() const { return get().intValue(); }
    float floatValue() const { return get().floatValue(); }
    double doubleValue() const { return get().doubleValue(); }
    bool boolValue() const { return get().boolValue(); }
};

class TDLanguageFitString : public TDFitText<TDLanguageFitString, TDLanguageChoice> {
public:
    using TDFitText::TDFitText;

    TDString* getString() const { return get(); }  // null when none was given
};

class TDLanguageFitVec2 : public TDFitBox<TDLanguageFitVec2, engine::Vec2, TDLanguageChoice> {
public:
    using TDFitBox::create;
    // A create declared here hides the inherited ones, which is why the using line above brings
    // them back.
    static TDLanguageFitVec2* create(float x, float y, TDLanguageType language) {
        return create({x, y}, language);
    }
    using TDFitBox::TDFitBox;
    TDLanguageFitVec2(float x, float y, TDLanguageType language) : TDFitBox({x, y}, language) {}

    void setVec2(engine::Vec2 point, TDLanguageType language) { set(point, language); }
    void setVec2(float x, float y, TDLanguageType language) { set({x, y}, language); }
    void setPoint(engine::Vec2 point, TDLanguageType language) { set(point, language); }
    void setPoint(float x, float y, TDLanguageType language) { set({x, y}, language); }
    const engine::Vec2& getVec2() const { return get(); }
    const engine::Vec2& getPoint() const { return get(); }
};

class TDLanguageFitSize : public TDFitBox<TDLanguageFitSize, engine::Size, TDLanguageChoice> {
public:
    using TDFitBox::TDFitBox;

    void setSize(engine::Size size, TDLanguageType language) { set(size, language); }
    const engine::Size& getSize() const { return get(); }
};

class TDLanguageFitRect : public TDFitBox<TDLanguageFitRect, engine::Rect, TDLanguageChoice> {
public:
    using TDFitBox::TDFitBox;

    void setRect(const engine::Rect& rect, TDLanguageType language) { set(rect, language); }
    const engine::Rect& getRect() const { return get(); }
};

}  // namespace tandrel2d

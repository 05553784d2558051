#pragma once

#include <string>

#include "engine/base/Create.h"
#include "engine/base/Log.h"
#include "framework/value/TDString.h"

namespace tandrel2d {

// The shape of all boxes that take one value for each kind of screen, or for each language, and answer the
// one that fits the player's: an exact value, else a stand-in. `Choice` knows the kinds (its `Key`), decides
// which of the two a new value is, and scales it. The decision is made when a value is set.
template <class Box, class Value, class Choice>
class TDFitBox : public engine::Ref {
public:
    using Key = typename Choice::Key;

    static Box* create() { return engine::makePooled<Box>(); }
    static Box* create(const Value& value, Key key) { return engine::makePooled<Box>(value, key); }

    TDFitBox() = default;
    TDFitBox(const Value& value, Key key) { set(value, key); }

protected:
    void set(const Value& value, Key key) {
        if (choice_.isExact(key)) {
            exact_ = Choice::scaled(value, key);
            hasExact_ = true;
        } else if (choice_.takesFallback(key, hasFallback_)) {
            fallback_ = Choice::scaled(value, key);
            hasFallback_ = true;
        }
    }

    const Value& get(const char* warning = nullptr) const {
        if (hasExact_) return exact_;
        if (hasFallback_) return fallback_;
        if (warning) engine::log(warning);
        return exact_;
    }

    void clear() { hasExact_ = hasFallback_ = false; }

    // One value there and back.
    static Value convert(const Value& value, Key key) {
        Box box;
        box.set(value, key);
        return box.hasExact_ ? box.exact_ : box.fallback_;
    }

private:
    Value exact_{}, fallback_{};
    bool hasExact_ = false, hasFallback_ = false;
    Choice choice_;
};

// A box of texts, which come and go as plain ones.
template <class Box, class Choice>
class TDFitText : public TDFitBox<Box, engine::Ptr<TDString>, Choice> {
    using Base = TDFitBox<Box, engine::Ptr<TDString>, Choice>;

public:
    using Base::create;
    using typename Base::Key;
    static Box* create(const std::string& text, Key key) { return engine::makePooled<Box>(text, key); }

    TDFitText() = default;
    TDFitText(const std::string& text, Key key) { setString(text, key); }

    void setString(const std::string& text, Key key) { this->set(TDString::create(text), key); }

protected:
    TDString* textOrEmpty(const char* warning) const {
        const engine::Ptr<TDString>& text = this->get(warning);
        return text ? text.get() : TDString::create("");
    }
};

}  // namespace tandrel2d

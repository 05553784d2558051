#pragma once

#include <algorithm>
#include <cstdint>
#include <functional>
#include <string>

#include "common/Design.h"
#include "common/Texts.h"
#include "engine/menu/MenuItem.h"
#include "ui/ByLanguage.h"
#include "ui/LocalizedLabel.h"
#include "ui/Scale9SpriteExt.h"
#include "ui/SpriteExt.h"

// What a screen is written with. All lengths and places are design units. `frame`, `picture` and `label`
// never answer null: what is missing is logged once and becomes an empty node.

// --- Places ---

namespace anchor {
inline constexpr engine::Vec2 bottomLeft{0, 0}, bottom{0.5f, 0}, bottomRight{1, 0};
inline constexpr engine::Vec2 left{0, 0.5f}, middle{0.5f, 0.5f}, right{1, 0.5f};
inline constexpr engine::Vec2 topLeft{0, 1}, top{0.5f, 1}, topRight{1, 1};
}  // namespace anchor

// Adds a child at a corner, an edge or the middle of its parent, moved by an offset; its own middle lies
// there. Answers the child, for what is left to say: `put(...)->setScale(2);`
template <class T>
T* put(engine::Node* parent, T* child, engine::Vec2 corner, engine::Vec2 offset = {}, int zOrder = 0) {
    if (!child) return nullptr;
    const engine::Size size = parent->getContentSize();
    child->ignoreAnchorForPosition(false);
    child->setAnchorPoint(anchor::middle);
    child->setPosition(engine::Vec2{size.width * corner.x, size.height * corner.y} + design(offset));
    parent->addChild(child, zOrder);
    return child;
}

// The middle of a tile among others in rows, from the upper left corner: with `anchor::topLeft`.
constexpr engine::Vec2 gridPlace(int index, int columns, engine::Size pitch) {
    return {(index % columns + 0.5f) * pitch.width, -(index / columns + 0.5f) * pitch.height};
}

// The same around the middle of all, each row centred: with `anchor::middle`.
constexpr engine::Vec2 centredPlace(int index, int count, int columns, engine::Size pitch) {
    const int row = index / columns, rows = (count - 1) / columns + 1;
    const int inRow = std::min(count - row * columns, columns);
    return {(index % columns - (inRow - 1) / 2.0f) * pitch.width, ((rows - 1) / 2.0f - row) * pitch.height};
}

// --- Pictures ---

SpriteExt* frame(const std::string& name);                               // of a loaded sheet
Scale9SpriteExt* stretched(const std::string& name, engine::Size size);  // 0: the frame's own length
// A file of its own, stretched like a frame. It stays in memory until somebody frees it, so windows use
// AlertBoard::picture.
engine::Node* picture(const std::string& file, engine::Size size = {});
engine::Node* group(engine::Size size);  // an empty node
// Shows or hides a tick, a lock or the like, which is made when it is first shown.
void mark(engine::Ptr<SpriteExt>& slot, bool isShown, engine::Node* parent, const std::string& frame,
          engine::Vec2 corner, engine::Vec2 offset = {});

// --- Texts ---

// How a text looks. Colours are 0xRRGGBBAA; 0 means none.
struct TextLook {
    ByLanguage size = 80;
    uint32_t color = 0xffffffff;
    uint32_t outline = 0;
    float outlineWidth = 4;
    uint32_t shadow = 0;
    engine::Vec2 shadowOffset{0, -4};
    float shadowBlur = 0;  // points
    uint32_t gradientTop = 0, gradientBottom = 0;

    // The same in another size.
    constexpr TextLook sized(const ByLanguage& other) const {
        TextLook look = *this;
        look.size = other;
        return look;
    }
};

// In the font of the language. A `fit` of {950} scales the text into this width; {1200, 300} wraps it and
// takes a smaller font until it fits.
LocalizedLabel* label(const std::string& text, const TextLook& look, engine::Size fit = {});
void applyLook(LabelExt* label, const TextLook& look);  // all but the size

namespace style {
inline constexpr TextLook cardTitle{.size = 115, .outline = 0xb04b00ff, .shadow = 0xb04b00ff};
inline constexpr TextLook info{.color = 0xcb634dff};
inline constexpr TextLook helpTitle{.size = 150,
                                    .outline = 0xab1d00ff,
                                    .outlineWidth = 6,
                                    .gradientTop = 0xfffe5dff,
                                    .gradientBottom = 0xffcd11ff};
inline constexpr TextLook hint{// floats away
                               .size = 90,
                               .color = 0x77ffe7ff,
                               .outline = 0x185e72ff,
                               .shadow = 0x185e72ff};
inline constexpr TextLook helpTip{.size = 70, .outline = 0xa33e28ff, .outlineWidth = 3};
inline constexpr TextLook tapHint{.size = 86, .color = 0xfff5a0ff};
}  // namespace style

LocalizedLabel* tapHint();  // asks for the tap that a screen waits for

// Lets a hint rise from a place, measured from the middle of its parent, and fade. It starts anew each time
// and stays hidden in between.
struct Floating {
    float rise = 200, riseTime = 0.8f, fadeIn = 0.3f, hold = 0.5f, fadeOut = 0.2f;
};
void floatAway(engine::Node* node, engine::Vec2 from, const Floating& way = {});

// --- Buttons ---

// A button's title stands so much above its middle.
inline constexpr ByLanguage kButtonTitleLift{10,
                                             {{tandrel2d::kLanguageSimplifiedChinese, 5},
                                              {tandrel2d::kLanguageTraditionalChinese, 5},
                                              {tandrel2d::kLanguageJapanese, 5},
                                              {tandrel2d::kLanguageKorean, 5},
                                              {tandrel2d::kLanguageVietnamese, 5},
                                              {tandrel2d::kLanguageHindi, 0}}};

// The call-back of a button: its click is heard, then the call is made.
engine::MenuItem::Callback onClick(std::function<void()> call);
// The same for one that costs diamonds, coins, money or a video, or can't be taken back: it isn't meant by a
// finger that taps on where something else stood before (PricePause).
engine::MenuItem::Callback onPrice(std::function<void()> call);

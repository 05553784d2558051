/*
 * Creates the pooled geometry boxes, reads pairs from text and keeps ranges in order. Both text
 * constructors go through readPair, and a range built from text then passes its floats to the same
 * set that sorts any other pair.
 */
#include "framework/value/TDGeometry.h"

#include <algorithm>

#include "engine/base/Create.h"
#include "framework/value/TDString.h"

namespace tandrel2d {
namespace {

// The two numbers of "a,b"; a missing one is 0.
engine::Vec2 readPair(const std::string& text) {
    std::vector<std::string> pieces = TDString::componentsSeparatedByStringV(text, ",", false);
    // Guarantees that both indexes below exist: a single piece gains an empty second one, and of
    // "1,2,3" the 3 is dropped.
    pieces.resize(2);
    return {TDString::floatValue(pieces[0]), TDString::floatValue(pieces[1])};
}

}  // namespace

TDRect* TDRect::create(const engine::Rect& rect) { return engine::makePooled<TDRect>(rect); }
TDSize* TDSize::create(const engine::Size& size) { return engine::makePooled<TDSize>(size); }
TDVec3* TDVec3::create(const engine::Vec3& point) { return engine::makePooled<TDVec3>(point); }

TDVec2* TDVec2::create(const engine::Vec2& point) { return engine::makePooled<TDVec2>(point); }
TDVec2* TDVec2::create(const std::string& text) { return engine::makePooled<TDVec2>(text); }
TDVec2::TDVec2(const std::string& text) : point_(readPair(text)) {}

TDRange* TDRange::create(int a, int b) { return engine::makePooled<TDRange>(a, b); }
TDRange* TDRange::create(float a, float b) { return engine::makePooled<TDRange>(a, b); }
TDRange* TDRange::create(const std::string& text) { return engine::makePooled<TDRange>(text); }

TDRange::TDRange(const std::string& text) {
    const engine::Vec2 pair = readPair(text);
    set(pair.x, pair.y);
}

void TDRange::set(int a, int b) {
    // Sorting here lets callers give the ends in either order: 9, 2 is stored as 2 to 9.
    from_ = std::min(a, b);
    to_ = std::max(a, b);
}

void TDRange::set(float a, float b) {
    from_ = std::min(a, b);
    to_ = std::max(a, b);
}

void TDRange::setFrom(int value) {
    from_ = value;
    // On 3 to 8, setFrom(12) leaves 12 and 8 for a moment; set then stores 8 to 12, so the old
    // upper end becomes the lower one.
    if (intTo() < intFrom()) set(value, intTo());
}

void TDRange::setFrom(float value) {
    from_ = value;
    if (floatTo() < floatFrom()) set(value, floatTo());
}

void TDRange::setTo(int value) {
    to_ = value;
    // The mirror case: on 3 to 8, setTo(1) gives 1 to 3.
    if (intTo() < intFrom()) set(value, intFrom());
}

void TDRange::setTo(float value) {
    to_ = value;
    if (floatTo() < floatFrom()) set(value, floatFrom());
}

}  // namespace tandrel2d

/*
 * Picks and scales values by the definition that TDResolutionManager has fitted. TDDefNumber
 * searches its map at each read and multiplies by a ratio of portrait widths, to get points or
 * pixels. TDDefVec2 and TDDefSize take their values from a dictionary, parsed from text and passed
 * to set() from the smallest definition to the largest.
 */
#include "framework/resolution/TDDefValues.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "framework/resolution/TDResolutionManager.h"
#include "framework/value/TDDictionary.h"

namespace tandrel2d {
namespace {

TDDefinitionType fittedDefinition() { return TDResolutionManager::sharedInstance()->getDefinition(); }

// Calls with each definition that the dictionary names, the smallest first.
void forEachDefinition(const TDDictionary* values, auto call) {
    // The order must match TDDefinitionType, for the index plus one becomes the definition:
    // "D480P" is 1 and "D1620P" is 4.
    constexpr const char* kKeys[] = {"D480P", "D720P", "D1080P", "D1620P"};
    if (!values) return;
    // A definition without an entry is passed over, so it doesn't end up with a zero of its own.
    for (int i = 0; i < 4; ++i)
        if (values->objectForKey(kKeys[i])) call(kKeys[i], static_cast<TDDefinitionType>(i + 1));
}

std::string textOf(const TDDictionary* values, const char* key) {
    const TDString* text = values->tryToGetStringValue(key);
    return text ? text->getString() : std::string();
}

}  // namespace

bool TDDefChoice::isExact(Key definition) { return definition == fittedDefinition(); }

// 1 for kDefinition480. A definition twice as wide gives 0.5, so 100 of its pixels are 50 points.
float TDDefChoice::factor(Key definition) {
    return TDResolution::getPortraitWidth(kDefinition480) / TDResolution::getPortraitWidth(definition);
}

TDDefNumber::TDDefNumber(const TDDictionary* values) {
    forEachDefinition(values, [&](const char* key, TDDefinitionType definition) {
        setNumber(values->tryToGetFloatValue(key, 0), definition);
    });
}

TDDefNumber::Found TDDefNumber::find() const {
    const TDDefinitionType fitted = fittedDefinition();
    if (const auto exact = numbers_.find(fitted); exact != numbers_.end()) return {exact->second, fitted};
    // The map is sorted by definition, so its last entry is the largest, whatever the order of the
    // setNumber() calls.
    if (!numbers_.empty()) return {numbers_.rbegin()->second, numbers_.rbegin()->first};
    engine::log("WARNING: TDDefNumber can't find number for this definition!");
    return {0, fitted};
}

// Scales first and converts last, so a fraction is not lost before the multiplication.
int TDDefNumber::intValue() const { return TDNumber(floatValue()).intValue(); }

float TDDefNumber::floatValue() const {
    const Found found = find();
    return found.number.floatValue() * TDDefChoice::factor(found.definition);
}

double TDDefNumber::doubleValue() const {
    const Found found = find();
    return found.number.doubleValue() * TDDefChoice::factor(found.definition);
}

bool TDDefNumber::boolValue() const { return find().number.boolValue(); }

int TDDefNumber::intValueInPixel() const { return TDNumber(floatValueInPixel()).intValue(); }

float TDDefNumber::floatValueInPixel() const { return doubleValueInPixel(); }

double TDDefNumber::doubleValueInPixel() const {
    const Found found = find();
    const float ratio =
        TDResolution::getPortraitWidth(fittedDefinition()) / TDResolution::getPortraitWidth(found.definition);
    return found.number.doubleValue() * ratio;
}

// As the calls run upwards and the value set last stands in, the largest definition named becomes
// the fallback.
TDDefVec2::TDDefVec2(const TDDictionary* values) {
    forEachDefinition(values, [&](const char* key, TDDefinitionType definition) {
        set(engine::parsePoint(textOf(values, key)), definition);
    });
}

TDDefSize::TDDefSize(const TDDictionary* values) {
    forEachDefinition(values, [&](const char* key, TDDefinitionType definition) {
        set(engine::parseSize(textOf(values, key)), definition);
    });
}

}  // namespace tandrel2d

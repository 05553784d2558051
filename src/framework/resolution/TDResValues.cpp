#include "framework/resolution/TDResValues.h"

#include <cmath>
#include <limits>

#include "framework/resolution/TDResolutionManager.h"

namespace tandrel2d {
namespace {

TDResolutionType fittedClass() { return TDResolutionManager::sharedInstance()->getFitResolutionType(); }

// From the fitted aspect class, as the difference of the heights in points.
float distance(TDResolutionType aspectClass) {
    return std::abs(TDResolution::getPortraitHeight(aspectClass) -
                    TDResolution::getPortraitHeight(fittedClass()));
}

}  // namespace

bool TDResChoice::isExact(Key type) {
    return TDResolutionManager::getFitResolutionType(type) == fittedClass();
}

// With 854 fitted and 960 held (106 points off), a value for 800 (54 off) takes over; on a tie the
// newcomer wins. The caller must store its value when the answer is true, because fallbackClass_
// has already moved.
bool TDResChoice::takesFallback(Key type, bool hasOne) {
    const TDResolutionType given = TDResolutionManager::getFitResolutionType(type);
    if (hasOne && distance(given) - distance(fallbackClass_) > std::numeric_limits<float>::epsilon())
        return false;
    fallbackClass_ = given;
    return true;
}

float TDResChoice::scale(Key type) { return TDResolutionManager::getFitContentScale(type); }

TDNumber TDResChoice::scaled(const TDNumber& value, Key type) {
    // Dividing would turn the bool into a float.
    if (value.valueType() == kTDNumberBool) return value;
    if (value.valueType() == kTDNumberDouble) return value.doubleValue() / scale(type);
    return value.floatValue() / scale(type);
}

}  // namespace tandrel2d

#include "framework/resolution/TDResolutionManager.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "engine/base/Log.h"
#include "engine/scene/Director.h"
#include "engine/scene/View.h"
#include "framework/system/TDDeviceHelper.h"
#include "framework/value/TDNumber.h"

namespace tandrel2d {
namespace {

using engine::Size;

constexpr float kShortSide = 480;       // of every layout, in points
// 480 / 854 = 0.5621 and 720 / 1280 = 0.5625 differ by 0.0004, so they count as one shape.
constexpr float kEqualRatios = 0.002f;  // two screens of one shape

float shortSide(Size size) { return std::min(size.width, size.height); }

// The long side follows the device, also while another frame size is tested.
float& longSide(Size& size) {
    return TDResolutionManager::isLandscapeOrientation() ? size.width : size.height;
}

Size deviceFrameSize() {
    const engine::View* view = engine::Director::shared().getView();
    return view ? view->getFrameSize() : Size::zero;
}

// Follows the device's orientation like TDResolution::getSize(), so frame and resolution are
// divided the same way round.
float ratio(Size size) {
    return TDResolutionManager::isLandscapeOrientation() ? size.height / size.width
                                                         : size.width / size.height;
}

}  // namespace

// The constructor runs inside the static's initialisation, so nothing it calls may come back here.
TDResolutionManager* TDResolutionManager::sharedInstance() {
    static TDResolutionManager* manager = new TDResolutionManager;
    return manager;
}

TDResolutionManager::TDResolutionManager() {
    for (const TDResolutionType type : {kResolution480x854, kResolution720x1280, kResolution1080x1920})
        addSupportResolutionType(type);
    fitResolution();
}

bool TDResolutionManager::isLandscapeOrientation() {
    const Size frame = deviceFrameSize();
    return frame.width > frame.height;
}

engine::Vector<TDResolution*> TDResolutionManager::getDefaultSupportResolutions() {
    return {TDResolution::create(kResolution720x1280), TDResolution::create(kResolution1080x1920)};
}

std::string TDResolutionManager::getDefinitionName() const {
    return std::to_string(static_cast<int>(TDResolution::getPortraitWidth(getDefinition()))) + "P";
}

// Drops the hundreds, which leaves the 480-wide type of the same shape: 203 becomes 3,
// kResolution480x800.
TDResolutionType TDResolutionManager::getFitResolutionType(TDResolutionType type) {
    return TDResolution::getDefinition(type) == kDefinitionNone ? kResolution480x854
                                                                : static_cast<TDResolutionType>(type % 100);
}

float TDResolutionManager::getFitContentScale(TDResolutionType type) {
    return TDResolution::getPortraitWidth(type) / kShortSide;
}

float TDResolutionManager::getFitContentScale(TDDefinitionType definition) {
    return TDResolution::getPortraitWidth(definition) / kShortSide;
}

// Art of 720 pixels is enlarged but not shrunk: a 1080 screen gives 1.5, while 480 gives 0.67 and
// is raised to 1.
float TDResolutionManager::getFitBackgroundNodeScale() const {
    return std::max(getFitBackgroundNodeScale(kDefinition720), 1.0f);
}

float TDResolutionManager::getFitBackgroundNodeScale(TDDefinitionType definition) const {
    return TDResolution::getPortraitWidth(getDefinition()) / TDResolution::getPortraitWidth(definition);
}

// --- Safe area ---

engine::Rect TDResolutionManager::getSafeWinRect() { return TDDeviceHelper::getAnroidSafeAreaRect(); }

float TDResolutionManager::getSafeTopEdge() {
    return std::max(engine::Director::shared().getWinSize().height - getSafeWinRect().maxY(), 0.0f);
}

float TDResolutionManager::getSafeBottomEdge() { return getSafeWinRect().y; }

float TDResolutionManager::getSafeLeftEdge() { return getSafeWinRect().x; }

float TDResolutionManager::getSafeRightEdge() {
    return std::max(engine::Director::shared().getWinSize().width - getSafeWinRect().maxX(), 0.0f);
}

float TDResolutionManager::getSafeLeftRightMaxEdge() {
    return std::max(getSafeLeftEdge(), getSafeRightEdge());
}

// --- What the fit depends on ---

void TDResolutionManager::setSupportResolutions(const engine::Vector<TDResolution*>& resolutions) {
    supported_ = resolutions;
    fitResolution();
}

// Skips null and types already listed, and does not refit, unlike setSupportResolutions().
void TDResolutionManager::addSupportResolution(TDResolution* resolution) {
    if (resolution && !isSupportResolution(resolution)) supported_.append(resolution);
}

void TDResolutionManager::addSupportResolutionType(TDResolutionType type) {
    if (!isSupportResolutionType(type)) supported_.append(TDResolution::create(type));
}

bool TDResolutionManager::isSupportResolution(const TDResolution* resolution) const {
    return resolution && isSupportResolutionType(resolution->getResolutionType());
}

bool TDResolutionManager::isSupportResolutionType(TDResolutionType type) const {
    return std::ranges::any_of(supported_,
                               [type](const TDResolution* resolution) { return resolution->isEqual(type); });
}

// The bounds are cut down to aspect classes, so they may come from different definitions. With
// refit false the design size follows new bounds at once, but the type and content scale stay
// until the next fit.
void TDResolutionManager::enableContinuousLayout(TDResolutionType minimum, TDResolutionType maximum,
                                                 bool refit) {
    minimum = getFitResolutionType(minimum);
    maximum = getFitResolutionType(maximum);
    const bool changed = !continuous_ || minimum != minimum_ || maximum != maximum_;
    continuous_ = true;
    minimum_ = minimum;
    maximum_ = maximum;
    if (changed && refit) fitResolution();
}

void TDResolutionManager::disableContinuousLayout(bool refit) {
    if (!continuous_) return;
    continuous_ = false;
    if (refit) fitResolution();
}

void TDResolutionManager::enableTestFrameSize(Size size) {
    testFrameSize_ = size;
    fitResolution();
}

// --- Sizes ---

Size TDResolutionManager::getSystemFrameSize() const {
    // Other methods divide by the short side of the result, so a zero size gives way to the frame
    // of the last fit.
    const Size size = testFrameSize_ == Size::zero ? deviceFrameSize() : testFrameSize_;
    return shortSide(size) > 0 ? size : lastFrameSize_;
}

// Heights of 480-wide types are already points. Sorting them lets the two classes be given in
// either order.
TDResolutionManager::Bounds TDResolutionManager::continuousBounds() const {
    const float a = TDResolution::getPortraitHeight(minimum_), b = TDResolution::getPortraitHeight(maximum_);
    return {std::min(a, b), std::max(a, b)};
}

// Keeps the short side and cuts or stretches the long one to the bounds, in pixels. With the
// default bounds, 1080 x 2700 is 1200 points long, over 1152, so the long side becomes 1152 x 1080
// / 480 = 2592.
Size TDResolutionManager::getContinuousFrameSize() const {
    Size frame = getSystemFrameSize();
    if (!continuous_) return frame;
    const float pointsPerPixel = kShortSide / shortSide(frame);
    const float length = std::max(frame.width, frame.height) * pointsPerPixel;
    const Bounds bounds = continuousBounds();
    if (length > bounds.high) longSide(frame) = bounds.high / pointsPerPixel;
    if (length < bounds.low) longSide(frame) = bounds.low / pointsPerPixel;
    return frame;
}

Size TDResolutionManager::getDesignResolutionSize() const {
    Size design = TDResolution::getSize(getFitResolutionType(), false);
    if (!continuous_) return design;
    const Size frame = getSystemFrameSize();
    const Bounds bounds = continuousBounds();
    // The length comes from the frame, not from the fitted class: 1080 x 2000 gives 2000 x 480 /
    // 1080 = 889 points, although the class says 854.
    longSide(design) = std::clamp(std::max(frame.width, frame.height) * kShortSide / shortSide(frame),
                                  bounds.low, bounds.high);
    return design;
}

float TDResolutionManager::getPortraitScreenRatio() const {
    const Size design = getDesignResolutionSize();
    return shortSide(design) / std::max(design.width, design.height);
}

// --- The fit ---

void TDResolutionManager::fitResolution() {
    // When the window has no size, getSystemFrameSize() returns this very value, so the last
    // usable frame is kept.
    lastFrameSize_ = getSystemFrameSize();
    if (continuous_) continuousFitResolution();
    else sparseFitResolution();
}

// Type and scale change together, as getFitContentScale() serves the stored scale. A type set here
// lasts until the next successful automatic fit.
void TDResolutionManager::fitResolution(TDResolutionType type) {
    type_ = type;
    contentScale_ = getFitContentScale(type);
}

// The supported width nearest to the screen's, then the best of all shapes of that width.
void TDResolutionManager::continuousFitResolution() {
    const Size frame = getContinuousFrameSize();
    const float width = shortSide(frame), length = std::max(frame.width, frame.height);

    TDResolutionType best = kResolution480x854;
    float nearest = INFINITY;
    // Only the width counts here. On a tie the earlier entry stays, so 600 pixels pick 480 before
    // 720 with the default list; an empty list leaves 480 x 854.
    for (const TDResolution* resolution : supported_) {
        const TDResolutionType type = resolution->getResolutionType();
        const float distance = std::abs(TDResolution::getPortraitWidth(type) - width);
        if (distance < nearest) nearest = distance, best = type;
    }

    const auto misfit = [&](TDResolutionType type) {
        return std::abs(TDResolution::getPortraitWidth(type) / TDResolution::getPortraitHeight(type) -
                        width / length);
    };
    const Bounds bounds = continuousBounds();
    // These shapes need not be in the supported list. For 1080 x 2200 the ratio is 0.491; 1080 x
    // 2160 has 0.5 and 1080 x 2338 has 0.462, so 2160 wins.
    for (const TDResolutionType type : TDResolution::getResolutions(TDResolution::getDefinition(best))) {
        const float height = TDResolution::getPortraitHeight(getFitResolutionType(type));
        if (height >= bounds.low && height <= bounds.high && misfit(type) < misfit(best)) best = type;
    }
    fitResolution(best);
}

// Only supported resolutions: the same size, else the same shape and the nearest width.
void TDResolutionManager::sparseFitResolution() {
    engine::log(
        "Warning: We recommend use recommended continuousFitResolution instead of sparseFitResolution!");
    engine::log("Warning: Call enableContinuousLayout to enable continuousFitResolution!");

    const Size frame = getSystemFrameSize();
    std::vector<const TDResolution*> candidates;
    float best = 0;
    for (const TDResolution* resolution : supported_) {
        const Size size = resolution->getResolutionSize();
        if (TDNumber::isFloatEqual(size.width, frame.width) &&
            TDNumber::isFloatEqual(size.height, frame.height))
            return fitResolution(resolution->getResolutionType());
        const float distance = std::abs(ratio(frame) - ratio(size));
        // A clearly better shape discards the earlier candidates; one within the tolerance joins
        // them, and best keeps the first one's distance.
        if (candidates.empty() || distance < best - kEqualRatios) {
            candidates.clear();
            best = distance;
        } else if (distance > best + kEqualRatios) {
            continue;
        }
        candidates.push_back(resolution);
    }
    // The previous type and content scale remain in force.
    if (candidates.empty()) return engine::log("Warning: Fit Resolution Failed! No Resolution Available!");

    // On an 800 x 1422 portrait screen the three default types share the shape, and 720 is nearest
    // in width. Both widths compared are long sides on a landscape screen.
    const auto nearest = std::ranges::min_element(candidates, [&](const auto* a, const auto* b) {
        return std::abs(a->getResolutionWidth() - frame.width) <
               std::abs(b->getResolutionWidth() - frame.width);
    });
    fitResolution((*nearest)->getResolutionType());
}

}  // namespace tandrel2d

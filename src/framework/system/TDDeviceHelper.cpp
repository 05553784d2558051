#include "framework/system/TDDeviceHelper.h"

#include <algorithm>

#include "engine/java/JavaBridge.h"
#include "engine/scene/Director.h"
#include "engine/scene/View.h"

namespace tandrel2d {
namespace {

constexpr const char* kClass = "Tandrel2D/Utility/TDDeviceHelper";

}  // namespace

bool TDDeviceHelper::isChineseTraditionalSystem() {
    return TDDeviceHelper_Android::isChineseTraditionalSystem();
}
bool TDDeviceHelper::isAndroidCutoutEnabled() { return TDDeviceHelper_Android::isAndroidCutoutEnabled(); }
float TDDeviceHelper::getDeviceFPS() { return TDDeviceHelper_Android::getDeviceFPS(); }

engine::Rect TDDeviceHelper::getAnroidSafeAreaRect() {
    const engine::View* view = engine::Director::shared().getView();
    if (!view) return {};
    if (!isAndroidCutoutEnabled()) return view->getVisibleRect();
    return safeArea(*view, TDDeviceHelper_Android::getSafeInsets());
}

engine::Rect TDDeviceHelper::safeArea(const engine::View& view, const std::vector<int>& insets) {
    const engine::Rect visible = view.getVisibleRect();
    if (insets.size() < 4) return visible;
    const engine::Rect port = view.getViewportRect();
    const engine::Size frame = view.getFrameSize();
    // What an inset covers beyond the border that the fit leaves anyway.
    const auto covered = [&](float inset, float border) {
        return std::max(inset - border, 0.0f) / view.getScale();
    };

    const float bottom = covered(insets[0], port.y);
    const float left = covered(insets[1], port.x);
    const float right = covered(insets[2], frame.width - port.maxX());
    const float top = covered(insets[3], frame.height - port.maxY());
    return {left, bottom, visible.width - left - right, visible.height - bottom - top};
}

bool TDDeviceHelper_Android::isChineseTraditionalSystem() {
    return engine::java::call<bool>(kClass, "isChineseTraditionalSystem");
}

bool TDDeviceHelper_Android::isAndroidCutoutEnabled() {
    return engine::java::call<bool>(kClass, "isAndroidCutoutEnabled");
}

const std::vector<int>& TDDeviceHelper_Android::getSafeInsets() {
    static const std::vector<int> insets = engine::java::call<std::vector<int32_t>>(kClass, "getSafeInsets");
    return insets;
}

float TDDeviceHelper_Android::getDeviceFPS() { return engine::java::call<float>(kClass, "getDeviceFPS"); }

}  // namespace tandrel2d

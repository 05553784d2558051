#include "framework/system/TDHapticFeedback.h"

#include "engine/java/JavaBridge.h"

namespace tandrel2d {
namespace {

constexpr const char* kClass = "Tandrel2D/Utility/TDHapticFeedback";

}  // namespace

TDHapticFeedback::Status TDHapticFeedback::m_status = kUnknown;

bool TDHapticFeedback::isAvailable() {
    if (m_status == kUnknown) m_status = TDHapticFeedback_Android::isAvailable() ? kAvailable : kMissing;
    return m_status == kAvailable;
}

void TDHapticFeedback::hapticOccurred(TDHapticStyle style) {
    if (isAvailable()) TDHapticFeedback_Android::hapticOccurred(style);
}

bool TDHapticFeedback_Android::isAvailable() { return engine::java::call<bool>(kClass, "isAvailable"); }

void TDHapticFeedback_Android::hapticOccurred(TDHapticStyle style) {
    engine::java::call(kClass, "hapticOccurred", {static_cast<int32_t>(style)});
}

}  // namespace tandrel2d

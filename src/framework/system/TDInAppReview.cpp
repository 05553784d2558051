#include "framework/system/TDInAppReview.h"

#include <utility>

#include "engine/base/GameThread.h"
#include "engine/java/JavaBridge.h"

namespace tandrel2d {
namespace {

constexpr const char* kClass = "Tandrel2D/Utility/TDInAppReview";

}  // namespace

std::function<void()> TDInAppReview::m_onComplete;

bool TDInAppReview::isSupportInAppReview() { return TDInAppReview_Android::isSupportInAppReview(); }
void TDInAppReview::prepare() { TDInAppReview_Android::prepare(); }

bool TDInAppReview::tryToShow(std::function<void()> onComplete) {
    m_onComplete = std::move(onComplete);
    return TDInAppReview_Android::tryToShow();
}

void TDInAppReview::onCompleted() {
    // Taken out first: the call may ask for the next review.
    if (const auto call = std::exchange(m_onComplete, nullptr)) call();
}

bool TDInAppReview_Android::isSupportInAppReview() {
    return engine::java::call<bool>(kClass, "isSupportInAppReview");
}
void TDInAppReview_Android::prepare() { engine::java::call(kClass, "prepare"); }
bool TDInAppReview_Android::tryToShow() { return engine::java::call<bool>(kClass, "tryToShow"); }

}  // namespace tandrel2d

extern "C" JNIEXPORT void JNICALL Java_Tandrel2D_Utility_TDInAppReview_jniInAppReviewCompleted(JNIEnv*,
                                                                                               jclass) {
    engine::GameThread::shared().run([] { tandrel2d::TDInAppReview::onCompleted(); });
}

#pragma once

#include <functional>

namespace tandrel2d {

// The system's own prompt to rate the app.
class TDInAppReview {
public:
    static bool isSupportInAppReview();
    static void prepare();
    // Answers whether the prompt is shown; `onComplete` comes after it and replaces an earlier one.
    static bool tryToShow(std::function<void()> onComplete);
    static void onCompleted();

private:
    static std::function<void()> m_onComplete;
};

class TDInAppReview_Android {
public:
    static bool isSupportInAppReview();
    static void prepare();
    static bool tryToShow();
};

}  // namespace tandrel2d

#pragma once

// The strip of advertisement below the screen.
class AdBanner {
public:
    static void init();
    static bool isBannerEnabled();
    static void showBanner();
    static void dismissBanner();
    static bool isBannerDisplaying();
    static float getAdHeight();                     // in points; 0 while there is none
    static void setAdHeightInternal(float height);  // only a real height counts

private:
    static bool m_isInited;
    static bool m_isBannerEnabled;
    static float m_bannerAdHeight;
};

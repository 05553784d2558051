#pragma once

#include <string>
#include <vector>

#include "engine/base/Geometry.h"

namespace engine {
class View;
}

namespace tandrel2d {

// What the game asks about the device.
class TDDeviceHelper {
public:
    static bool isChineseTraditionalSystem();
    static bool isAndroidCutoutEnabled();         // the app draws behind the display's cut-outs
    static engine::Rect getAnroidSafeAreaRect();  // the part of the window that no cut-out covers, in points
    static float getDeviceFPS();

    static int getPlatform() { return kAndroid; }
    static int getMarket() { return kAndroid; }
    static int getDevice() { return kAndroid; }
    static const char* getMarketName() { return "GooglePlay"; }
    static bool isIOSSystemVersionEqualOrNewer(const std::string& version) { return false; }

    // The rule behind the safe area. Insets are frame pixels: bottom, left, right, top; fewer than four count
    // as none.
    static engine::Rect safeArea(const engine::View& view, const std::vector<int>& insets);

private:
    static constexpr int kAndroid = 100;
};

// Their Java companion.
class TDDeviceHelper_Android {
public:
    static bool isChineseTraditionalSystem();
    static bool isAndroidCutoutEnabled();
    static const std::vector<int>& getSafeInsets();  // asked for once in a process
    static float getDeviceFPS();
};

}  // namespace tandrel2d

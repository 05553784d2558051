#pragma once

#include "ui/CommonVideoItem.h"

// The large button below the wheel.
class SpinMenuItem : public CommonVideoItem {
public:
    static SpinMenuItem* create(const std::string& title, const Callback& callback);

    void showVideoStatus(bool isAvailable) { showTitle(isAvailable); }
    void showCDStatus() { showCD(); }  // the time is told by `updateTimeLabel`
    void showLoadingStatus() { showLoading(); }
};

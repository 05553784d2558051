#pragma once

#include "liveops/videospin/VideoSpinMenuItem.h"
#include "main/LiveEventEntry.h"

// The wheel on the home screen.
class VideoSpinEntry : public LiveEventEntry {
public:
    using LiveEventEntry::LiveEventEntry;

    void update() override;

private:
    bool offer() override;
    bool showWindow() override;

    engine::Ptr<VideoSpinMenuItem> button_;
    bool wasShown_ = false;  // it offers itself once
};

#pragma once

#include "liveops/videospin/VideoSpinMenuItem.h"
#include "main/LiveEventEntry.h"

// The wheel on the home screen.
class VideoSpinEntry : public LiveEventEntry {
public:
    using LiveEventEntry::LiveEventEntry;

    bool check() override;
    bool open() override;
    void update() override;

private:
    engine::Ptr<VideoSpinMenuItem> button_;
    bool wasShown_ = false;  // it offers itself once
};

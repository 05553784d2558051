#pragma once

#include "data/events/AdData.h"
#include "data/events/MergeSaleData.h"
#include "main/MainMenuItem.h"

// The buttons of offers at the side of the restaurant.

class MergeSaleItem : public MainMenuItem {
public:
    static MergeSaleItem* create(MergeSaleType type) { return engine::create<MergeSaleItem>(type); }
    bool init(MergeSaleType type);
    MergeSaleType getSaleType() const { return type_; }

private:
    MergeSaleType type_ = kMergeSaleBegin;
};

class MergeEnergySaleItem : public MainMenuItem {
public:
    static MergeEnergySaleItem* create() { return engine::create<MergeEnergySaleItem>(); }
    bool init() override;
};

// The wheel that turns for a video. A badge tells when one can be watched.
class VideoSpinMenuItem : public MainMenuItem {
public:
    static VideoSpinMenuItem* create() { return engine::create<VideoSpinMenuItem>(); }
    VideoSpinMenuItem();
    bool init() override;

    void updateMenuItem() override;
    bool canWatchVideoAd() const;
    void setRepeatDiskAction(bool repeats);

    void onEnter() override;

private:
    void updateVideoReminder(float);

    const engine::Ptr<SpinVideoAdData> spin_;
    engine::Ptr<SpriteExt> disk_;
};

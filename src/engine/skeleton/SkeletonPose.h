#pragma once

#include <span>
#include <vector>

#include "engine/base/Color.h"
#include "engine/base/Ptr.h"
#include "engine/skeleton/Skeleton.h"

namespace engine {

// Where a bone is, in the space of its node: (a, c) is the direction and length of its x-axis, (b, d) of its
// y-axis.
struct BonePose {
    float worldX = 0, worldY = 0;
    float a = 1, b = 0, c = 0, d = 1;

    Transform getTransform() const { return {a, c, b, d, worldX, worldY}; }
};

struct SlotPose {
    const BonePose* bone = nullptr;
    Color4F color;
    int look = Skeleton::none;
};

// The bones and slots of one skeleton at one moment. They stay at their addresses.
class SkeletonPose {
public:
    explicit SkeletonPose(const Skeleton* skeleton);
    SkeletonPose(const SkeletonPose&) = delete;
    SkeletonPose& operator=(const SkeletonPose&) = delete;

    // The pose of an animation at a time within it; at rest without an animation. Nothing of the pose before
    // is left.
    void show(const SkeletonAnimation* animation, float time);

    const BonePose& getBone(int index) const { return bones_[index]; }
    const SlotPose& getSlot(int index) const { return slots_[index]; }
    std::span<const int> getOrder() const { return order_; }  // of the slots, the last on top

private:
    struct Joint {
        float x, y, rotation, scaleX, scaleY;  // relative to the parent
    };

    void applyKeys(const SkeletonTrack& track, float time);
    void placeBones();

    Ptr<const Skeleton> skeleton_;
    std::vector<Joint> joints_;
    std::vector<BonePose> bones_;
    std::vector<SlotPose> slots_;
    std::vector<int> orderAtRest_;
    std::span<const int> order_;
};

}  // namespace engine

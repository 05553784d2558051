/*
 * Computes where the bones are and how the slots look at one time of an animation. `show` first
 * puts everything back to rest, then lays the tracks, the attachments and the drawing order over
 * it, and at last turns the joints, which are relative to their parents, into transforms in the
 * node's space. Because it starts from rest, a result depends on the animation and the time alone,
 * not on what was shown before.
 */
#include "engine/skeleton/SkeletonPose.h"

#include <algorithm>
#include <numbers>
#include <numeric>

namespace engine {
namespace {

// One coordinate of the curve from 0 to 1 with the given inner control points.
float bezier(float first, float second, float t) {
    // The end points are 0 and 1: the term of the first vanishes, that of the last is the bare t *
    // t * t.
    const float rest = 1 - t;
    return 3 * rest * rest * t * first + 3 * rest * t * t * second + t * t * t;
}

// How far the values have come when this share of the time between two keys has passed.
float progress(const SkeletonCurve& curve, float share) {
    switch (curve.kind) {
        case SkeletonCurve::Kind::Linear: return share;
        // The values of the earlier key hold until the next key is reached.
        case SkeletonCurve::Kind::Stepped: return 0;
        case SkeletonCurve::Kind::Bezier: break;
    }
    // Time only rises along the curve, so halving finds its place; 14 steps are finer than a picture can
    // show.
    float low = 0, high = 1;
    // Looks for the curve parameter whose x is the share of time; the y at that parameter is the
    // progress. Each step halves the range, down to 1/16384.
    for (int i = 0; i < 14; ++i) {
        const float middle = (low + high) / 2;
        if (bezier(curve.x1, curve.x2, middle) < share) low = middle;
        else high = middle;
    }
    return bezier(curve.y1, curve.y2, (low + high) / 2);
}

std::array<float, 4> valuesAt(const std::vector<SkeletonKey>& keys, float time) {
    // Finds the first key later than `time`, so the keys must be sorted, and there must be at
    // least one. Before the first key its values hold, after the last key those of the last. In
    // between, `next` is later than `last`, so the division below is never by zero.
    const auto next = std::ranges::upper_bound(keys, time, {}, &SkeletonKey::time);
    if (next == keys.begin()) return next->values;
    const SkeletonKey& last = *std::prev(next);
    if (next == keys.end()) return last.values;

    const float done = progress(last.curve, (time - last.time) / (next->time - last.time));
    std::array<float, 4> values = last.values;
    for (std::size_t i = 0; i < values.size(); ++i) values[i] += (next->values[i] - last.values[i]) * done;
    return values;
}

}  // namespace

SkeletonPose::SkeletonPose(const Skeleton* skeleton)
    : skeleton_(skeleton),
      joints_(skeleton->getData().bones.size()),
      bones_(joints_.size()),
      slots_(skeleton->getData().slots.size()),
      orderAtRest_(slots_.size()) {
    // At rest the slots are drawn in the order of the data: 0, 1, 2 and so on.
    std::iota(orderAtRest_.begin(), orderAtRest_.end(), 0);
    show(nullptr, 0);
}

void SkeletonPose::show(const SkeletonAnimation* animation, float time) {
    const SkeletonData& data = skeleton_->getData();
    // applyKeys adds to the joints and multiplies them, so without this reset the changes would
    // pile up from call to call.
    for (std::size_t i = 0; i < joints_.size(); ++i) {
        const SkeletonBone& bone = data.bones[i];
        joints_[i] = {bone.x, bone.y, bone.rotation, bone.scaleX, bone.scaleY};
    }
    // The slots point into bones_, which keeps its size after construction; the bones get their
    // values in placeBones, at the end.
    for (std::size_t i = 0; i < slots_.size(); ++i)
        slots_[i] = {&getBone(data.slots[i].bone), data.slots[i].color, skeleton_->getLookAtRest(i)};
    order_ = orderAtRest_;

    if (animation) {
        for (const SkeletonTrack& track : animation->tracks) applyKeys(track, time);
        // Attachments are sorted by time. Each one that was reached overwrites the look before it,
        // so the latest wins for its slot.
        for (std::size_t i = 0; i < animation->attachments.size() && animation->attachments[i].time <= time;
             ++i)
            slots_[animation->attachments[i].slot].look = skeleton_->getLook(*animation, i);
        for (const SkeletonOrderKey& key : animation->orders) {
            if (key.time > time) break;
            // order_ only views the list of the key, so the animation has to outlive the pose that
            // shows it. An empty list stands for the order at rest.
            order_ = key.slots.empty() ? orderAtRest_ : key.slots;
        }
    }
    placeBones();
}

void SkeletonPose::applyKeys(const SkeletonTrack& track, float time) {
    const std::array<float, 4> values = valuesAt(track.keys, time);
    const auto target = static_cast<std::size_t>(track.target);
    switch (track.kind) {
        // Keys are relative to the rest: a bone at 30 degrees with a key of 15 stands at 45.
        // Scales are factors, while a colour below replaces that of the slot.
        case SkeletonTrack::Kind::Rotate: joints_[target].rotation += values[0]; break;
        case SkeletonTrack::Kind::Translate:
            joints_[target].x += values[0];
            joints_[target].y += values[1];
            break;
        case SkeletonTrack::Kind::Scale:
            joints_[target].scaleX *= values[0];
            joints_[target].scaleY *= values[1];
            break;
        case SkeletonTrack::Kind::Color:
            slots_[target].color = {values[0], values[1], values[2], values[3]};
            break;
    }
}

void SkeletonPose::placeBones() {
    const std::vector<SkeletonBone>& data = skeleton_->getData().bones;
    for (std::size_t i = 0; i < bones_.size(); ++i) {  // parents stand before their children
        const Joint& joint = joints_[i];
        const float angle = joint.rotation * std::numbers::pi_v<float> / 180;
        const float cosine = std::cos(angle), sine = std::sin(angle);
        Transform world{cosine * joint.scaleX,
                        sine * joint.scaleX,
                        -sine * joint.scaleY,
                        cosine * joint.scaleY,
                        joint.x,
                        joint.y};
        // A negative parent marks a root, whose joint is in the node's space already.
        if (data[i].parent >= 0) world = getBone(data[i].parent).getTransform() * world;
        // BonePose keeps b and c the other way round than Transform; its getTransform swaps them
        // back.
        bones_[i] = {world.tx, world.ty, world.a, world.c, world.b, world.d};
    }
}

}  // namespace engine

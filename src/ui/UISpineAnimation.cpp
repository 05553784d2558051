/*
 * Loads skeleton files into shared data, plays them on nodes and lets other nodes ride on their
 * bones. An animation holds its data and a follower holds its animation, so the data lasts as long
 * as one of them needs it. A follower copies the pose of its bone in update, until cleanup lets go
 * of the animation.
 */
#include "ui/UISpineAnimation.h"

#include <cmath>
#include <numbers>

#include "common/Design.h"
#include "engine/action/Composite.h"
#include "engine/action/InstantActions.h"
#include "engine/action/IntervalActions.h"
#include "engine/draw/TextureCache.h"

using namespace engine;

namespace {

constexpr int kAfterBones = 1;  // priority of updates

}  // namespace

// --- UISpineData ---

UISpineData* UISpineData::createBinary(int fileID) {
    return createWith<UISpineData>([&](UISpineData& data) { return data.initBinary(fileID); });
}

bool UISpineData::initBinary(int fileID) {
    fileID_ = fileID;
    const std::string prefix = UISpineRes::getFilePrefix(fileID);
    if (prefix.empty()) return false;
    atlas_ = SkeletonAtlas::create(prefix + ".atlas");
    if (!atlas_) return false;
    // A skeleton that can't be read doesn't fail the load: the data stays with its atlas,
    // isEmpty() reports it, and UISpineAnimation::init refuses it.
    skeleton_ = Skeleton::create(atlas_, prefix + ".skel", design(1));
    return true;
}

UISpineData::~UISpineData() { unloadTexture(); }

void UISpineData::unloadTexture() {
    // The atlas is null when initBinary gave up early, and the destructor comes through here then
    // too.
    if (atlas_) TextureCache::shared().remove(atlas_->getTexture());
}

// --- UISpineAnimation ---

bool UISpineAnimation::init(UISpineData* data) {
    if (!data || !SkeletonNode::init(data->getSkeletonData())) return false;
    data_ = data;
    return true;
}

void UISpineAnimation::setAnimation(const std::string& name, bool loop, bool removeWhenDone) {
    play(name, loop);
    if (removeWhenDone)
        runAction(Sequence::create(Delay::create(getAnimationDuration(name)), RemoveSelf::create()));
}

float UISpineAnimation::getCurrentTrackProgress() {
    const SkeletonEntry* const entry = getCurrent();
    if (!entry || entry->getDuration() <= 0) return 0;
    // Track time runs on over the loops: at 5 seconds in a loop of 2, the remainder is 1 and the
    // progress 0.5.
    return std::fmod(entry->getTrackTime(), entry->getDuration()) / entry->getDuration();
}

void UISpineAnimation::setCurrentTrackProgress(float progress) {
    SkeletonEntry* const entry = getCurrent();
    if (!entry) return;
    entry->setTrackTime(entry->getDuration() * progress);
    // Applies the new time to the pose now, without moving it on.
    update(0);
}

void UISpineAnimation::reset() {
    // Also cancels a removal still waiting from setAnimation, which would otherwise take the node
    // from its next parent.
    stopAllActions();
    removeAllChildren();
    clear();
    setCompletionListener(nullptr);
    setSkin("default");
    setTimeScale(1);
    setColor({255, 255, 255});
    setOpacity(255);
    setScale(1);
    setRotation(0);
    setVisible(true);
}

// --- FollowSpineBone ---

bool FollowSpineBone::init(UISpineAnimation* animation, const std::string& name, bool attachToSlot) {
    if (!animation) return false;
    animation_ = animation;
    attachToSlot ? this->attachToSlot(name) : attachToBone(name);
    scheduleUpdate(kAfterBones);
    return true;
}

void FollowSpineBone::attachToSlot(const std::string& name) {
    slot_ = animation_->findSlot(name);
    bone_ = slot_ ? slot_->bone : nullptr;
}

void FollowSpineBone::attachToBone(const std::string& name) {
    slot_ = nullptr;
    bone_ = animation_->findBone(name);
}

void FollowSpineBone::extractBoneTransform(const BonePose& bone, Vec2& position, float& rotation,
                                           float& scaleX, float& scaleY) {
    position = {bone.worldX, bone.worldY};
    // (a, c) is the bone's x axis. The sign flips because nodes turn clockwise: a = 0, c = 1 gives
    // -90.
    rotation = -std::atan2(bone.c, bone.a) * 180 / std::numbers::pi_v<float>;
    scaleX = std::hypot(bone.a, bone.c);
    scaleY = std::hypot(bone.b, bone.d);
}

// It may hang on its own animation: then neither would ever go.
void FollowSpineBone::cleanup() {
    Node::cleanup();
    bone_ = nullptr;
    slot_ = nullptr;
    animation_ = nullptr;
}

void FollowSpineBone::update(float) {
    if (!isFollowing_ || !bone_ || !getParent()) return;
    Vec2 position;
    float rotation = 0, scaleX = 1, scaleY = 1;
    extractBoneTransform(*bone_, position, rotation, scaleX, scaleY);
    // Goes through world space, as the follower's parent need not be the animation.
    setPosition(getParent()->convertToNodeSpace(animation_->convertToWorldSpace(position)));
    setRotation(rotation);
    setScale(scaleX, scaleY);
    if (slot_) setOpacity(static_cast<uint8_t>(slot_->color.a * 255));
}

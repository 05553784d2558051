#pragma once

#include <string>

#include "engine/skeleton/SkeletonNode.h"
#include "ui/UISpineRes.h"

// The files of one skeletal animation, loaded once for all nodes that show it. Its texture leaves the memory
// with the last of them.
class UISpineData : public engine::Ref {
public:
    static UISpineData* createBinary(int fileID);                   // null without files
    static UISpineData* createJson(int fileID) { return nullptr; }  // no file has this form
    ~UISpineData() override;

    bool isEmpty() const { return !skeleton_; }  // its pictures are there, the skeleton is damaged
    int getFileID() const { return fileID_; }
    engine::SkeletonAtlas* getAtlas() const { return atlas_; }
    engine::Skeleton* getSkeletonData() const { return skeleton_; }

private:
    bool initBinary(int fileID);
    void unloadTexture();

    int fileID_ = 0;
    engine::Ptr<engine::SkeletonAtlas> atlas_;
    engine::Ptr<engine::Skeleton> skeleton_;
};

// A skeletal animation on screen. UISpineLoader makes them and takes them back.
class UISpineAnimation : public engine::SkeletonNode {
public:
    static UISpineAnimation* create(UISpineData* data) { return engine::create<UISpineAnimation>(data); }
    bool init(UISpineData* data);  // false for empty data

    UISpineData* getSpineData() const { return data_; }
    int getFileID() const { return data_ ? data_->getFileID() : 0; }

    // In place of what plays; the node can leave its parent after one run. An unknown name plays nothing, and
    // the node then leaves at once.
    void setAnimation(const std::string& name, bool loop, bool removeWhenDone = false);
    void setAnimation(UISpineAnimationID animationID, bool loop, bool removeWhenDone = false) {
        setAnimation(UISpineRes::getAnimationName(animationID), loop, removeWhenDone);
    }
    // Behind the last one, or so many seconds after its start.
    void addAnimation(const std::string& name, bool loop, float delay = 0) { queue(name, loop, delay); }
    void addAnimation(UISpineAnimationID animationID, bool loop, float delay = 0) {
        addAnimation(UISpineRes::getAnimationName(animationID), loop, delay);
    }

    // From 0 to 1, of the running loop.
    float getCurrentTrackProgress();
    void setCurrentTrackProgress(float progress);

    void reset();  // as good as new

private:
    engine::Ptr<UISpineData> data_;
};

// Rides on a bone or a slot of an animation, with all that is added to it. It may hang on any node.
class FollowSpineBone : public engine::Node {
public:
    static FollowSpineBone* create(UISpineAnimation* animation, const std::string& name,
                                   bool attachToSlot = false) {
        return engine::create<FollowSpineBone>(animation, name, attachToSlot);
    }
    bool init(UISpineAnimation* animation, const std::string& name, bool attachToSlot);

    void attachToSlot(const std::string& name);  // takes its opacity too
    void attachToBone(const std::string& name);
    void setFollowEnabled(bool enabled) { isFollowing_ = enabled; }
    bool isFollowing() const { return isFollowing_; }

    static void extractBoneTransform(const engine::BonePose& bone, engine::Vec2& position, float& rotation,
                                     float& scaleX, float& scaleY);

    void update(float seconds) override;
    void cleanup() override;

private:
    engine::Ptr<UISpineAnimation> animation_;
    const engine::BonePose* bone_ = nullptr;  // both live as long as the animation
    const engine::SlotPose* slot_ = nullptr;
    bool isFollowing_ = true;
};

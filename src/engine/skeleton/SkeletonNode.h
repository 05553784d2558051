#pragma once

#include <functional>
#include <string_view>
#include <vector>

#include "engine/scene/Node.h"
#include "engine/skeleton/SkeletonPlayer.h"
#include "engine/skeleton/SkeletonPose.h"

namespace engine {

// Shows a skeleton and plays its animations. The skeleton's origin lies at the node's position; the content
// size stays zero unless it is set. What is played in one frame starts to run in the next, like an action.
class SkeletonNode : public Node {
public:
    static SkeletonNode* create(Skeleton* skeleton);  // null without a skeleton
    bool init(Skeleton* skeleton);

    // In place of what plays and waits. An unknown name changes nothing and answers null. An answered entry
    // is good until the next call that plays, queues or clears.
    SkeletonEntry* play(std::string_view animation, bool loop);
    // Behind the last one: at its end, or `delay` seconds after its start.
    void queue(std::string_view animation, bool loop, float delay = 0);
    void clear();  // back to the pose at rest
    SkeletonEntry* getCurrent() { return player_.getCurrent(); }
    float getAnimationDuration(std::string_view animation) const;  // 0 for an unknown one

    float getTimeScale() const { return timeScale_; }
    void setTimeScale(float scale) { timeScale_ = scale; }

    void setSkin(std::string_view name);  // an unknown one changes nothing

    // Called with the entry that has ended: after every loop, and after a single run. One listener a node.
    using CompletionListener = std::function<void(const SkeletonEntry&)>;
    void setCompletionListener(CompletionListener listener) { onCompletion_ = std::move(listener); }

    // In the node's space, as of the last update; null for an unknown name. They live as long as the node.
    const BonePose* findBone(std::string_view name) const;
    const SlotPose* findSlot(std::string_view name) const;

    void onEnter() override;
    void update(float seconds) override;  // with 0 seconds it shows a changed track time at once
    void draw(Renderer& renderer, const Transform& transform, uint32_t flags) override;

private:
    void restart();
    void showPose();
    bool isWaitingForItsTime();

    Ptr<Skeleton> skeleton_;
    std::unique_ptr<SkeletonPose> pose_;
    SkeletonPlayer player_;
    std::vector<SkeletonEntry> ended_;
    CompletionListener onCompletion_;
    int skin_ = 0;
    float timeScale_ = 1;
    uint64_t playedIn_ = 0;     // frame of the last `play`
    uint64_t firstStepIn_ = 0;  // the frame after it that counted 0 seconds; 0 until it comes
};

}  // namespace engine

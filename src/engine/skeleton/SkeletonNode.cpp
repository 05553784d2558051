/*
 * Joins a skeleton, its pose and a player into a node of the scene. `play` and `queue` look up an
 * animation by name and hand it to the player; `update` advances the player, shows the pose for
 * the new time and then reports the ended entries to the listener. `draw` computes no pose: it
 * turns the slots, as they were last shown, into one mesh. A change to the player therefore has to
 * be followed by showPose.
 */
#include "engine/skeleton/SkeletonNode.h"

#include <cmath>

#include "engine/draw/Renderer.h"
#include "engine/scene/Director.h"

namespace engine {
namespace {

// Premultiplied. An additive picture covers nothing of what lies behind it.
Color4 vertexColor(const Color4F& slot, bool additive, Color3 tint, uint8_t opacity) {
    // Runs from 0 to 255 and stays unrounded until the end: a slot alpha of 0.5 at opacity 255
    // gives 127.5, and a white channel under a white tint then becomes 128, like the alpha itself.
    // The clamps keep the results within a byte.
    const float alpha = std::clamp(slot.a, 0.0f, 1.0f) * opacity;
    const auto channel = [alpha](float value, uint8_t tint) {
        return static_cast<uint8_t>(std::lround(std::clamp(value, 0.0f, 1.0f) * tint * alpha / 255));
    };
    return {channel(slot.r, tint.r), channel(slot.g, tint.g), channel(slot.b, tint.b),
            additive ? uint8_t{0} : static_cast<uint8_t>(std::lround(alpha))};
}

}  // namespace

SkeletonNode* SkeletonNode::create(Skeleton* skeleton) { return engine::create<SkeletonNode>(skeleton); }

bool SkeletonNode::init(Skeleton* skeleton) {
    if (!skeleton || !Node::init()) return false;
    skeleton_ = skeleton;
    pose_ = std::make_unique<SkeletonPose>(skeleton);
    setAnchorPoint({0.5f, 0.5f});
    return true;
}

void SkeletonNode::onEnter() {
    Node::onEnter();
    scheduleUpdate();  // a clean-up may have ended it
}

SkeletonEntry* SkeletonNode::play(std::string_view name, bool loop) {
    const SkeletonAnimation* animation = skeleton_->findAnimation(name);
    if (!animation) return nullptr;
    player_.play(*animation, loop);
    restart();
    return player_.getCurrent();
}

void SkeletonNode::queue(std::string_view name, bool loop, float delay) {
    const SkeletonAnimation* animation = skeleton_->findAnimation(name);
    // True means that the animation took over at once. One that has to wait must leave the frame
    // marks of the running one alone.
    if (animation && player_.queue(*animation, loop, delay)) restart();
}

void SkeletonNode::clear() {
    player_.clear();
    showPose();
}

void SkeletonNode::restart() {
    playedIn_ = Director::shared().getFrameNumber();
    firstStepIn_ = 0;
    showPose();  // the node may have been updated in this frame already
}

float SkeletonNode::getAnimationDuration(std::string_view name) const {
    const SkeletonAnimation* animation = skeleton_->findAnimation(name);
    return animation ? animation->duration : 0;
}

void SkeletonNode::setSkin(std::string_view name) {
    const int skin = skeleton_->findSkin(name);
    if (skin != Skeleton::none) skin_ = skin;
}

const BonePose* SkeletonNode::findBone(std::string_view name) const {
    const int bone = skeleton_->findBone(name);
    return bone == Skeleton::none ? nullptr : &pose_->getBone(bone);
}

const SlotPose* SkeletonNode::findSlot(std::string_view name) const {
    const int slot = skeleton_->findSlot(name);
    return slot == Skeleton::none ? nullptr : &pose_->getSlot(slot);
}

// Played in frame 10, an animation counts 0 seconds in frame 10 and in the first later frame that
// updates, say 11; from 12 on time runs. The 11 is remembered, so a second update in that frame
// counts 0 as well.
bool SkeletonNode::isWaitingForItsTime() {
    const uint64_t frame = Director::shared().getFrameNumber();
    if (frame == playedIn_) return true;
    if (firstStepIn_ == 0) firstStepIn_ = frame;
    return frame == firstStepIn_;
}

void SkeletonNode::update(float seconds) {
    const Ptr<SkeletonNode> self = this;  // the listener may dismiss everything around it
    if (isWaitingForItsTime()) seconds = 0;
    // A local list, so that a listener that calls `update` again does not change the one being
    // walked below.
    std::vector<SkeletonEntry> ended = std::move(ended_);  // its room is kept from frame to frame
    ended.clear();
    // A negative time scale holds the animation still; it does not run it backwards.
    player_.advance(seconds * std::max(timeScale_, 0.0f), ended);
    showPose();
    // The listener is copied for each call because it may set another one while it runs. The
    // entries are copies too, so it may also play or clear.
    for (const SkeletonEntry& entry : ended)
        if (const CompletionListener listener = onCompletion_) listener(entry);
    ended_ = std::move(ended);
}

void SkeletonNode::showPose() {
    const SkeletonEntry* current = player_.getCurrent();
    pose_->show(current ? &current->getAnimation() : nullptr, current ? current->getAnimationTime() : 0);
}

void SkeletonNode::draw(Renderer& renderer, const Transform& transform, uint32_t flags) {
    // The mesh gets its exact size up front, so this test must match the one that skips slots in
    // the loop below.
    std::size_t count = 0;
    for (const int slot : pose_->getOrder())
        count += skeleton_->getPicture(skin_, pose_->getSlot(slot).look) != nullptr;
    if (count == 0 || getDisplayedOpacity() == 0) return;

    Renderer::Mesh mesh =
        renderer.addMesh(getGlobalZOrder(), {skeleton_->getTexture()}, count * 4, count * 6);
    if (mesh.vertices.empty()) return;  // too many slots for one mesh
    std::size_t vertex = 0, index = 0;
    for (const int number : pose_->getOrder()) {
        const SlotPose& slot = pose_->getSlot(number);
        const Skeleton::Picture* picture = skeleton_->getPicture(skin_, slot.look);
        if (!picture) continue;
        const Transform toWorld = transform * slot.bone->getTransform();
        const bool additive = skeleton_->getData().slots[number].additive;
        const Color4 color = vertexColor(slot.color, additive, getDisplayedColor(), getDisplayedOpacity());
        // Two triangles that share the edge from corner 1 to 2. The second picture starts at
        // vertex 4 and gets 4, 5, 6, 6, 5, 7.
        for (const std::size_t corner : {0, 1, 2, 2, 1, 3})
            mesh.indices[index++] = static_cast<uint16_t>(vertex + corner);
        for (std::size_t corner = 0; corner < 4; ++corner)
            mesh.vertices[vertex++] = {toWorld.apply(picture->corners[corner]), picture->texCoords[corner],
                                       color};
    }
}

}  // namespace engine

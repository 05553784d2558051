#include "main/ProfileNode.h"

#include "common/EventManager.h"
#include "data/Current.h"
#include "engine/action/Composite.h"
#include "engine/action/Easing.h"
#include "engine/action/IntervalActions.h"
#include "framework/event/TDEventCenter.h"
#include "ui/Look.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr Size kSize{280, 280};
constexpr float kPictureScale = 0.6f;
constexpr float kBob = 15, kBobTime = 0.45f;

std::string fileOf(const char* kind, int id) {
    return std::string("Profile/") + kind + "/" + kind + "_" + std::to_string(id) + ".webp";
}

}  // namespace

bool ProfileNode::init(AvatarID avatar, FrameID frame, bool mapStyle) {
    if (!Node::init()) return false;
    avatar_ = avatar;
    frame_ = frame;
    mapStyle_ = mapStyle;
    setContentSize(design(kSize));
    updateAvatarSprite();
    updateFrameSprite();
    return true;
}

AvatarID ProfileNode::getAvatarID() const { return avatar_ ? avatar_ : current::profile().getAvatarID(); }

FrameID ProfileNode::getFrameID() const { return frame_ ? frame_ : current::profile().getFrameID(); }

void ProfileNode::updateAvatarSprite() {
    replace(avatarSprite_, fileOf("Avatar", getAvatarID()), 1, kPictureScale);
}

void ProfileNode::updateFrameSprite() {
    replace(frameSprite_, fileOf(mapStyle_ ? "MapFrame" : "Frame", getFrameID()), 2,
            mapStyle_ ? 1 : kPictureScale);
}

void ProfileNode::replace(Ptr<SpriteExt>& sprite, const std::string& file, int zOrder, float scale) {
    if (sprite) sprite->removeFromParent();
    sprite = put(this, SpriteExt::create(file), anchor::middle, {}, zOrder);
    sprite->setScale(scale);
}

void ProfileNode::runAwaitAction() {
    const auto rise = [](float height, ease::Curve curve) {
        return Ease::create(MoveBy::create(kBobTime, {0, design(height)}), std::move(curve));
    };
    runAction(Repeat::create(Sequence::create(rise(kBob, ease::sineOut), rise(-kBob, ease::sineIn))));
}

void ProfileNode::onEnter() {
    Node::onEnter();
    TDEventCenter::sharedInstance()->addListener(EventManager::kEventUpdatedProfile, this, [this](TDEvent*) {
        if (!avatar_) updateAvatarSprite();
        if (!frame_) updateFrameSprite();
    });
}

void ProfileNode::onExit() {
    TDEventCenter::sharedInstance()->removeListener(this);
    Node::onExit();
}

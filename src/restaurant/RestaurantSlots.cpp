#include "restaurant/RestaurantSlots.h"

#include <algorithm>

#include "common/Lists.h"
#include "data/Current.h"
#include "data/player/RestaurantBuildData.h"
#include "engine/action/Composite.h"
#include "engine/action/Easing.h"
#include "engine/action/IntervalActions.h"
#include "restaurant/RestaurantBuildingLayer.h"
#include "ui/Look.h"
#include "ui/UISpineLoader.h"

using namespace engine;

namespace {

constexpr float kSpriteFade = 0.34f;

int slotKey(const RestaurantSlotCfg* slot) {
    return slot->getChestID() * 1000000 + slot->getStep() * 1000 + slot->getSlotID();
}

template <class Visit>
void eachSlot(const MainRestaurantCfg* cfg, Visit visit) {
    for (const auto& [chestID, chest] : cfg->getChestCfgs())
        for (const auto& [number, step] : chest->getStepCfgs())
            for (const auto& [slotID, slot] : step->getSlotCfgs()) visit(slot.get());
}

}  // namespace

RestaurantSlots::RestaurantSlots(RestaurantBuildingLayer& map)
    : map_(map), cfg_(map.getRestaurantDisplayCfg()) {
    std::vector<int> files;  // faster at once than one after the other
    eachSlot(cfg_, [&](const RestaurantSlotCfg* slot) {
        if (slot->getAnimationType() == RestaurantSlotCfg::kSkeleton && !idleOf(slot).empty())
            addOnce(files,
                    UISpineRes::getMainBuildingFileID(slot->getRestaurantID(), slot->getAnimationID()));
    });
    UISpineLoader::sharedInstance()->loadAll(files);
    eachSlot(cfg_, [this](const RestaurantSlotCfg* slot) { createSlot(slot); });
}

RestaurantSlots::~RestaurantSlots() {
    eachSlot(cfg_, [](const RestaurantSlotCfg* slot) {
        UISpineLoader::sharedInstance()->unload(
            UISpineRes::getMainBuildingFileID(slot->getRestaurantID(), slot->getAnimationID()));
    });
}

float RestaurantSlots::renovate(const RestaurantStepCfg* step) {
    float seconds = 0;
    for (const auto& [id, slot] : step->getSlotCfgs())
        seconds = std::max(seconds, slot->getAnimationType() == RestaurantSlotCfg::kSprite
                                        ? playAnimationSpriteFadeOut(slot)
                                        : playSlotUpgradeAnimation(slot));
    return seconds;
}

bool RestaurantSlots::isBuilt(const RestaurantSlotCfg* slot) const {
    if (map_.isRestaurantDisplayFullyBuilt()) return true;
    const RestaurantBuildData& build = current::restaurants();
    return slot->getChestID() < build.getChestID() ||
           (slot->getChestID() == build.getChestID() && slot->getStep() < build.getStep());
}

const std::string& RestaurantSlots::idleOf(const RestaurantSlotCfg* slot) const {
    return isBuilt(slot) ? slot->getNewIdle() : slot->getOldIdle();
}

void RestaurantSlots::createSlot(const RestaurantSlotCfg* slot) {
    if (slot->getAnimationType() == RestaurantSlotCfg::kSprite) {
        if (!isBuilt(slot)) createAnimationSprite(slot);
        return;
    }
    const std::string& idle = idleOf(slot);
    if (idle.empty()) return;
    if (UISpineAnimation* const animation = createSlotAnimation(slot)) animation->setAnimation(idle, true);
}

void RestaurantSlots::showSlot(const RestaurantSlotCfg* slot, Node* node) {
    const int key = slotKey(slot);
    if (Node* const old = nodes_.find(key)) old->removeFromParent();
    nodes_.erase(key);
    if (node) nodes_.insert(key, node);
}

void RestaurantSlots::createAnimationSprite(const RestaurantSlotCfg* slot) {
    if (slot->getOldIdle().empty()) return;
    const std::string name =
        "animationSprite_" + std::to_string(slot->getAnimationID()) + '_' + slot->getOldIdle();
    Node* const sprite = map_.createPicture(name);
    sprite->setAnchorPoint(anchor::middle);
    map_.applyMapNodeLayout(sprite, slot->getPosition(), 1, slot->getZOrder());
    showSlot(slot, sprite);
}

float RestaurantSlots::playAnimationSpriteFadeOut(const RestaurantSlotCfg* slot) {
    const Ptr<Node> sprite = nodes_.find(slotKey(slot));
    if (!sprite) return 0;
    nodes_.erase(slotKey(slot));
    sprite->runAction(
        Sequence::create(Ease::create(FadeTo::out(kSpriteFade), ease::sineIn), RemoveSelf::create()));
    return kSpriteFade;
}

// Its pictures stand where they belong: the animation spans the map.
UISpineAnimation* RestaurantSlots::createSlotAnimation(const RestaurantSlotCfg* slot) {
    if (slot->getAnimationType() != RestaurantSlotCfg::kSkeleton) return nullptr;
    auto* const animation =
        UISpineRes::getMainBuildingAnimation(slot->getRestaurantID(), slot->getAnimationID());
    map_.applyMapNodeLayout(animation, {}, 1, slot->getZOrder());
    showSlot(slot, animation);
    return animation;
}

UISpineAnimation* RestaurantSlots::getSlotAnimation(const RestaurantSlotCfg* slot) const {
    return dynamic_cast<UISpineAnimation*>(nodes_.find(slotKey(slot)));
}

// From the old look over the work to the new one; each may be missing. Answers how long the work takes.
float RestaurantSlots::playSlotUpgradeAnimation(const RestaurantSlotCfg* slot) {
    UISpineAnimation* const animation =
        slot->getOldIdle().empty() ? createSlotAnimation(slot) : getSlotAnimation(slot);
    if (!animation) return 0;
    const std::string &work = slot->getRenovate(), &idle = slot->getNewIdle();
    const float seconds = animation->getAnimationDuration(work);
    if (!work.empty()) animation->setAnimation(work, false, idle.empty());
    if (!idle.empty())
        work.empty() ? animation->setAnimation(idle, true) : animation->addAnimation(idle, true);
    else if (work.empty()) showSlot(slot, nullptr);
    else nodes_.erase(slotKey(slot));
    return seconds;
}

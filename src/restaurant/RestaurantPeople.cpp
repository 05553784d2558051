#include "restaurant/RestaurantPeople.h"

#include <algorithm>

#include "common/Design.h"
#include "common/Lists.h"
#include "data/Current.h"
#include "data/player/RestaurantBuildData.h"
#include "engine/action/Composite.h"
#include "engine/action/InstantActions.h"
#include "engine/action/IntervalActions.h"
#include "engine/scene/Director.h"
#include "restaurant/RestaurantBuildingLayer.h"
#include "ui/UISpineLoader.h"

using namespace engine;

namespace {

constexpr int kActionTag = 15001, kIdleTag = 15002;
constexpr float kApplauseAfterwards = 0.5f;  // goes on so long after the work

// By kind: where a guest's middle is against his place.
constexpr Vec2 kGuestOffsets[] = {{-18, -11}, {-18, -6},  {-17, -30}, {-14, 7},
                                  {2, -30},   {-10, -17}, {-12, -41}, {-2, -14}};

constexpr float kFirstGuest = 0.6f, kNextGuest = 0.35f;  // seconds after the scene or a build step
constexpr float kWay = 150, kStepHeight = 16;            // to a guest's place, in design units
constexpr int kSteps = 5;
constexpr float kStepTime = 0.24f;

// From the side on which nobody sits.
void walkIn(Node* guest, float delay) {
    const Vec2 place = guest->getPosition();
    guest->setPositionX(place.x + design(guest->getScaleX() < 0 ? kWay : -kWay));
    guest->setOpacity(0);
    guest->runAction(Sequence::create(
        Delay::create(delay),
        Together::create(FadeTo::in(kStepTime),
                         JumpTo::create(kSteps * kStepTime, place, design(kStepHeight), kSteps))));
}

}  // namespace

RestaurantPeople::RestaurantPeople(RestaurantBuildingLayer& map, std::function<bool(Vec2)> isBehindButtons)
    : map_(map), isBehindButtons_(std::move(isBehindButtons)) {}

RestaurantPeople::~RestaurantPeople() {
    UISpineLoader* const loader = UISpineLoader::sharedInstance();
    loader->unload(kSpineRestaurantMainRole);
    for (int kind = 0; kind < std::ssize(kGuestOffsets); ++kind)
        loader->unload(kSpineRestaurantCustomer + kind);
}

// --- The chef ---

void RestaurantPeople::createMainRoleAnimation() {
    if (map_.getRestaurantDisplayCfg()->getRoleIdles().empty()) return;
    mainRole_ = UISpineLoader::sharedInstance()->getAnimation(kSpineRestaurantMainRole);
    placeMainRole();
    playMainRoleIdleAnimation();
}

bool RestaurantPeople::isOnScreen(Vec2 place) const {
    const Rect screen(Vec2(), Director::shared().getWinSize());
    return screen.contains(map_.convertPlaceToWorldSpace(place));
}

void RestaurantPeople::placeMainRole() {
    std::vector<RestaurantRoleCfg> spots = map_.getRestaurantDisplayCfg()->getRoleIdles();
    std::vector<RestaurantRoleCfg> clear = spots;
    std::erase_if(clear, [this](const RestaurantRoleCfg& spot) {
        return isBehindButtons_(spot.position) || !isOnScreen(spot.position);
    });
    const RestaurantRoleCfg spot = takeOne(clear.empty() ? spots : clear);
    map_.applyMapNodeLayout(mainRole_, spot.position, spot.scale, spot.zOrder);
}

void RestaurantPeople::playMainRoleIdleAnimation() {
    if (!mainRole_) return;
    mainRole_->stopActionByTag(kIdleTag);
    const float idle = mainRole_->getAnimationDuration("Idle"),
                think = mainRole_->getAnimationDuration("Think");
    if (idle <= 0 || think <= 0) return mainRole_->setAnimation("Idle", true);
    Action* const cycle = Repeat::create(Sequence::create(Call::create([role = mainRole_.get()] {
                                                              role->setAnimation("Idle", false);
                                                              role->addAnimation("Think", false);
                                                              role->addAnimation("Idle", false);
                                                          }),
                                                          Delay::create(idle + think + idle)));
    cycle->setTag(kIdleTag);
    mainRole_->runAction(cycle);
}

// She comes to look at the work.
void RestaurantPeople::prepareMainRoleActionLayout(const RestaurantStepCfg* step) {
    if (!mainRole_ || !step->hasRoleClap()) return;
    const RestaurantRoleCfg& place = step->getRoleClap();
    mainRole_->stopActionByTag(kActionTag);
    mainRole_->stopActionByTag(kIdleTag);
    mainRole_->setOpacity(255);
    map_.applyMapNodeLayout(mainRole_, place.position, place.scale, place.zOrder);
    mainRole_->setAnimation("Idle", true);
}

void RestaurantPeople::playMainRoleAction(const RestaurantStepCfg* step, float renovation) {
    if (!mainRole_ || !step->hasRoleClap()) return;
    const std::string& action = step->getRoleClap().action;
    const float duration = mainRole_->getAnimationDuration(action);
    if (duration <= 0) return;
    Action* const applause = Sequence::create(
        Delay::create(std::max(renovation + kApplauseAfterwards - duration, 0.0f)),
        Call::create([role = mainRole_.get(), action] { role->setAnimation(action, false); }),
        Delay::create(duration), Call::create([this, place = step->getRoleClap().position] {
            playMainRoleIdleAnimation();
            if (map_.isBehindBuildItem(place)) moveMainRole();
        }));
    applause->setTag(kActionTag);
    mainRole_->runAction(applause);
}

// The next build button hangs where she stands.
void RestaurantPeople::moveMainRole() {
    Action* const way = Sequence::create(FadeTo::out(kStepTime), Call::create([this] { placeMainRole(); }),
                                         FadeTo::in(kStepTime));
    way->setTag(kActionTag);
    mainRole_->runAction(way);
}

// --- The guests ---

// They are away while the build button hangs where they stand.
void RestaurantPeople::updateCustomers() {
    for (const auto& [guest, place] : guests_)
        guest->runAction(map_.isBehindBuildItem(place) ? FadeTo::out(kStepTime) : FadeTo::in(kStepTime));
    createCustomerAnimations();
}

// The places of each part that stands, by its number, where a guest is seen.
RestaurantPeople::GuestPlaces RestaurantPeople::guestPlaces() const {
    const RestaurantStepCfg* const next =
        map_.isRestaurantDisplayFullyBuilt() ? nullptr : current::restaurants().getCurrentStepCfg();
    int newest = 0;
    if (next)
        for (const auto& [id, slot] : next->getSlotCfgs()) newest = std::max(newest, slot->getAnimationID());

    GuestPlaces places;
    for (const RestaurantCustomerCfg& place : map_.getRestaurantDisplayCfg()->getCustomers())
        if ((!next || place.animationID < newest) && !isBehindButtons_(place.position))
            places[place.animationID].push_back(place);
    return places;
}

// Every part brings guests for half of its places, the oldest parts first. No two of them are alike.
void RestaurantPeople::createCustomerAnimations() {
    float delay = kFirstGuest;
    for (auto& [part, places] : guestPlaces()) {
        if (part <= newestPartWithGuests_) continue;
        newestPartWithGuests_ = part;
        for (std::size_t left = (places.size() + 1) / 2; left > 0 && !awaitedGuests_.empty(); --left) {
            const RestaurantCustomerCfg place = takeOne(places);
            const int kind = takeOne(awaitedGuests_);
            UISpineAnimation* const guest =
                UISpineLoader::sharedInstance()->getAnimation(kSpineRestaurantCustomer + kind);
            if (!guest) continue;
            map_.applyMapNodeLayout(guest, place.position + kGuestOffsets[kind], place.scale, place.zOrder);
            guest->setAnimation("Idle", true);
            walkIn(guest, delay);
            guests_.emplace_back(guest, place.position);
            delay += kNextGuest;
        }
    }
}

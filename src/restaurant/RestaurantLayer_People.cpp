// The chef and the guests.
#include "common/Lists.h"
#include "data/Current.h"
#include "data/player/RestaurantBuildData.h"
#include "engine/action/Composite.h"
#include "engine/action/InstantActions.h"
#include "engine/action/IntervalActions.h"
#include "restaurant/HomeMenuItems.h"
#include "restaurant/RestaurantBuildingLayer.h"
#include "restaurant/RestaurantLayer.h"
#include "restaurant/RestaurantTaskAlert.h"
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

RestaurantLayer::~RestaurantLayer() {
    UISpineLoader* const loader = UISpineLoader::sharedInstance();
    loader->unload(kSpineRestaurantMainRole);
    for (int kind = 0; kind < std::ssize(kGuestOffsets); ++kind)
        loader->unload(kSpineRestaurantCustomer + kind);
}

// Whoever stood there would be hidden by the build button or, as the map lies now, by the upper bar, by the
// buttons along the lower edge or by those above the left one.
bool RestaurantLayer::isBehindButtons(Vec2 place) const {
    if (buildingLayer_->isBehindBuildItem(place)) return true;
    if (!taskMenuItem_ || !collectionMenuItem_) return false;
    const Vec2 middle = buildingLayer_->getScrollSize().corner() / 2;
    const Vec2 feet = buildingLayer_->convertContainerToWorldSpace(middle + design(place));
    const auto cornerOf = [this](const Node* button) {
        const Size size = button->getContentSize() * leftPanel_->getFitScale();
        return restingPlace(button, leftPanel_) + size.corner() / 2;
    };
    const Vec2 row = cornerOf(taskMenuItem_), column = cornerOf(collectionMenuItem_);
    const Size person = design(RestaurantBuildingLayer::kPerson) * buildingLayer_->getZoomScale();
    const float bar = leftPanel_->getPositionY();  // its lower edge, from which the panel hangs
    const bool isBehindBar = feet.y + person.height > bar && feet.y < getContentSize().height;
    const bool isBehindColumn = feet.y < column.y && feet.x - person.width / 2 < column.x;
    return isBehindBar || feet.y < row.y || isBehindColumn;
}

// --- The chef ---

void RestaurantLayer::createMainRoleAnimation() {
    if (buildingLayer_->getRestaurantDisplayCfg()->getRoleIdles().empty()) return;
    mainRole_ = UISpineLoader::sharedInstance()->getAnimation(kSpineRestaurantMainRole);
    placeMainRole();
    playMainRoleIdleAnimation();
}

void RestaurantLayer::placeMainRole() {
    std::vector<RestaurantRoleCfg> spots = buildingLayer_->getRestaurantDisplayCfg()->getRoleIdles();
    std::vector<RestaurantRoleCfg> clear = spots;
    std::erase_if(clear, [this](const RestaurantRoleCfg& spot) { return isBehindButtons(spot.position); });
    const RestaurantRoleCfg spot = takeOne(clear.empty() ? spots : clear);
    buildingLayer_->applyMapNodeLayout(mainRole_, spot.position, spot.scale, spot.zOrder);
}

void RestaurantLayer::playMainRoleIdleAnimation() {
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
void RestaurantLayer::prepareMainRoleActionLayout(const RestaurantStepCfg* step) {
    if (!mainRole_ || !step->hasRoleClap()) return;
    const RestaurantRoleCfg& place = step->getRoleClap();
    mainRole_->stopActionByTag(kActionTag);
    mainRole_->stopActionByTag(kIdleTag);
    mainRole_->setOpacity(255);
    buildingLayer_->applyMapNodeLayout(mainRole_, place.position, place.scale, place.zOrder);
    mainRole_->setAnimation("Idle", true);
}

void RestaurantLayer::playMainRoleAction(const RestaurantStepCfg* step, float renovation) {
    if (!mainRole_ || !step->hasRoleClap()) return;
    const std::string& action = step->getRoleClap().action;
    const float duration = mainRole_->getAnimationDuration(action);
    if (duration <= 0) return;
    Action* const applause = Sequence::create(
        Delay::create(std::max(renovation + kApplauseAfterwards - duration, 0.0f)),
        Call::create([role = mainRole_.get(), action] { role->setAnimation(action, false); }),
        Delay::create(duration), Call::create([this, place = step->getRoleClap().position] {
            playMainRoleIdleAnimation();
            if (buildingLayer_->isBehindBuildItem(place)) moveMainRole();
        }));
    applause->setTag(kActionTag);
    mainRole_->runAction(applause);
}

// The next build button hangs where she stands.
void RestaurantLayer::moveMainRole() {
    Action* const way = Sequence::create(FadeTo::out(kStepTime), Call::create([this] { placeMainRole(); }),
                                         FadeTo::in(kStepTime));
    way->setTag(kActionTag);
    mainRole_->runAction(way);
}

// --- The guests ---

// They are away while the build button hangs where they stand.
void RestaurantLayer::updateCustomers() {
    for (const auto& [guest, place] : guests_)
        guest->runAction(buildingLayer_->isBehindBuildItem(place) ? FadeTo::out(kStepTime)
                                                                  : FadeTo::in(kStepTime));
    createCustomerAnimations();
}

// The places of each part that stands, by its number, where a guest is seen.
RestaurantLayer::GuestPlaces RestaurantLayer::guestPlaces() const {
    const RestaurantStepCfg* const next = buildingLayer_->isRestaurantDisplayFullyBuilt()
                                              ? nullptr
                                              : current::restaurants().getCurrentStepCfg();
    int newest = 0;
    if (next)
        for (const auto& [id, slot] : next->getSlotCfgs()) newest = std::max(newest, slot->getAnimationID());

    GuestPlaces places;
    for (const RestaurantCustomerCfg& place : buildingLayer_->getRestaurantDisplayCfg()->getCustomers())
        if ((!next || place.animationID < newest) && !isBehindButtons(place.position))
            places[place.animationID].push_back(place);
    return places;
}

// Every part brings guests for half of its places, the oldest parts first. No two of them are alike.
void RestaurantLayer::createCustomerAnimations() {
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
            buildingLayer_->applyMapNodeLayout(guest, place.position + kGuestOffsets[kind], place.scale,
                                               place.zOrder);
            guest->setAnimation("Idle", true);
            walkIn(guest, delay);
            guests_.emplace_back(guest, place.position);
            delay += kNextGuest;
        }
    }
}

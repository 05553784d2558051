/*
 * Lays out the map of one restaurant, aims the camera at the work and plays the building of a
 * step. Creation first finds the table of the restaurant, on which nearly everything else rests,
 * then sets the zoom, places background, slots and button, and looks at the next step. A building
 * step is a chain of timed actions: flight, button away, work, button back, and a look at the next
 * part; the callbacks tell the owner at each stage. The player's progress is read from
 * current::restaurants() and not changed here.
 */
#include "restaurant/RestaurantBuildingLayer.h"

#include <algorithm>
#include <cmath>

#include "config/DataConfig.h"
#include "config/MainRestaurantCfg.h"
#include "data/Current.h"
#include "data/player/RestaurantBuildData.h"
#include "engine/action/Composite.h"
#include "engine/action/Easing.h"
#include "engine/action/IntervalActions.h"
#include "engine/scene/Director.h"
#include "framework/view/Tell.h"
#include "restaurant/HomeMenuItems.h"
#include "ui/Look.h"
#include "ui/ResourceManager.h"
#include "ui/UISpineLoader.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr float kDeceleration = 0.92f;
constexpr float kFarthest = 0.75f, kNearest = 1.5f;  // zoom, against the map at rest
constexpr float kPhoneHeight = 2880;                 // for which the tables give their zooms
constexpr int kBuildMenuZOrder = 40000;              // above all that stands on the map
constexpr Size kBuildItem{190, 320};                 // as it is seen
constexpr Size kButtons{410, 600};                   // of the screen, along its edges: they may hide it

constexpr int kRenovateTag = 1001, kFocusTag = 1002;
constexpr float kFlightSpeed = 1750;  // design units a second
constexpr float kZoomTime = 0.35f;    // more for the flight, for each whole zoom
constexpr float kShortestFlight = 0.5f, kLongestFlight = 1.2f;
constexpr float kButtonHidden = 0.35f, kBeforeWork = 0.2f;
constexpr float kApplause = 1;  // before the camera leaves the work

// Walks down until a table is found: asked for 7 where tables exist for 1 to 3, it starts at 5 and
// answers 3. An ID below 1 gives null.
MainRestaurantCfg* newestCfg(int restaurantID) {
    for (int id = std::min(restaurantID, RestaurantBuildingLayer::kNewestRestaurant); id > 0; --id)
        if (MainRestaurantCfg* const cfg = DataConfig::shareInstance()->getRestaurantCfg(id)) return cfg;
    return nullptr;
}

}  // namespace

RestaurantBuildingLayer* RestaurantBuildingLayer::create(float scale, int restaurantID) {
    return createWith<RestaurantBuildingLayer>(
        [&](RestaurantBuildingLayer& layer) { return layer.initLayer(scale, restaurantID); });
}

RestaurantBuildingLayer::~RestaurantBuildingLayer() {
    // cfg_ is null when creation failed before a restaurant was found; then nothing was loaded
    // either.
    if (!cfg_) return;
    for (const RestaurantEnvironmentCfg& environment : cfg_->getEnvironments())
        UISpineLoader::sharedInstance()->unload(
            UISpineRes::getMainEnvironmentFileID(cfg_->getRestaurantID(), environment.index));
}

// --- Building the map ---

bool RestaurantBuildingLayer::initLayer(float scale, int restaurantID) {
    // The order matters. The map's size comes from cfg_, the camera's zoom is clamped to the
    // limits set here, and lookAtWork() comes after the button is made, so that the button's scale
    // can follow the zoom.
    if (!findRestaurant(restaurantID)) return false;
    if (!init(Director::shared().getWinSize(), design(cfg_->getMapSize()))) return false;
    setDeceleration(kDeceleration);
    setMaxBounceDistanceX(0);
    setMaxBounceDistanceY(0);
    setIsZoomEnabled(true);
    setZoomLimits(scale);

    createBackground();
    slots_.emplace(*this);
    createBuildItem();
    lookAtWork();
    return true;
}

bool RestaurantBuildingLayer::findRestaurant(int restaurantID) {
    if (restaurantID < kOwnRestaurant || restaurantID > kNewestRestaurant) return false;
    // Kept as it was asked for: 0 stays 0 although a real ID is looked up next, because
    // isRestaurantDisplayFullyBuilt() tells the player's own restaurant by it.
    requestedID_ = restaurantID;
    cfg_ = newestCfg(restaurantID ? restaurantID : current::restaurants().getRestaurantID());
    return cfg_;
}

int RestaurantBuildingLayer::getRestaurantDisplayID() const { return cfg_->getRestaurantID(); }

bool RestaurantBuildingLayer::isRestaurantDisplayFullyBuilt() const {
    // A restaurant asked for by number is finished. The player's own is so only when the tables
    // end before it: a player at 6 sees 5, complete.
    return requestedID_ || current::restaurants().getRestaurantID() > getRestaurantDisplayID();
}

// The map never leaves a part of the window bare.
void RestaurantBuildingLayer::setZoomLimits(float scale) {
    const Size window = getBoundSize(), map = getScrollSize();
    // The larger ratio covers the window both ways. A window of 1000 by 2000 on a map of 2000 by
    // 2500 gives 0.5 and 0.8, so 0.8 is the least; with a scale of 1 the zoom then goes from 0.8,
    // not 0.75, to 1.5.
    const float fit = std::max(window.width / map.width, window.height / map.height);
    setMaxZoomScale(std::max({kNearest * scale, 1.0f, fit}));
    setMinZoomScale(std::max(kFarthest * scale, fit));
    setZoomScale(std::max(scale, fit));
}

void RestaurantBuildingLayer::createBackground() {
    for (const RestaurantBgCfg& background : cfg_->getBgs()) {
        Node* const node = createPicture("bg_" + std::to_string(background.spriteID));
        // The layout overwrites the scale, so the picture's own is handed back to it.
        applyMapNodeLayout(node, background.position, node->getScale(), background.zOrder);
        node->setAnchorPoint(background.anchor);
    }
    for (const RestaurantEnvironmentCfg& environment : cfg_->getEnvironments()) {
        auto* const animation =
            UISpineRes::getMainEnvironmentAnimation(getRestaurantDisplayID(), environment.index);
        if (!animation) continue;
        applyMapNodeLayout(animation, {}, 1, environment.zOrder);
        animation->setAnimation("Idle_" + std::to_string(environment.index), true);
    }
}

Node* RestaurantBuildingLayer::createPicture(const std::string& name) const {
    const std::string file =
        "RestaurantLayer/Webp/Restaurant_" + std::to_string(getRestaurantDisplayID()) + '/' + name + ".webp";
    // The texture is loaded before picture() asks for the file.
    ResourceManager::loadWebpTextureFile(file);
    return picture(file);
}

Vec2 RestaurantBuildingLayer::convertPlaceToWorldSpace(Vec2 place) const {
    return convertContainerToWorldSpace(mapCentre() + design(place));
}

void RestaurantBuildingLayer::applyMapNodeLayout(Node* node, Vec2 offset, float scale, int zOrder) {
    if (!node) return;
    node->setPosition(mapCentre() + design(offset));
    // Only x takes the sign: -0.8 becomes -0.8 by 0.8, mirrored but not upside down.
    node->setScale(scale, std::abs(scale));
    node->setLocalZOrder(zOrder);
    // A node that already has a parent is only moved, so this can be called again for the same
    // node.
    if (!node->getParent()) addChild(node, zOrder);
}

// --- The build button ---

RestaurantStepCfg* RestaurantBuildingLayer::currentStep() const {
    // Every question about the next step goes through here. Otherwise a finished restaurant would
    // show the step the player has reached in another one.
    return isRestaurantDisplayFullyBuilt() ? nullptr : current::restaurants().getCurrentStepCfg();
}

Vec2 RestaurantBuildingLayer::getBuildItemPosition(const RestaurantStepCfg* step) const {
    return step ? mapCentre() + design(step->getIconPosition()) : Vec2();
}

void RestaurantBuildingLayer::createBuildItem() {
    // Without a step at creation there is no button for the whole life of the layer, which is why
    // the other methods check buildItem_ for null.
    if (!currentStep()) return;
    buildMenu_ = TDScrollMenu::create();
    addChild(buildMenu_, kBuildMenuZOrder);
    buildItem_ = RestaurantBuildItem::create(&current::restaurants(), [this](Ref*) { tell(buildCallback); });
    buildItem_->setAnchorPoint(anchor::bottom);
    buildMenu_->addChild(buildItem_);
    updateBuildItem();
}

void RestaurantBuildingLayer::updateBuildItem() {
    if (!buildItem_) return;
    const RestaurantStepCfg* const step = currentStep();
    setBuildItemVisible(step);
    if (!step) return;
    // The menu is moved, not the button in it. The button stands with its foot on the menu's
    // origin, so scaling the menu keeps that foot on the spot.
    buildMenu_->setPosition(getBuildItemPosition(step));
    buildItem_->updateItem();
}

void RestaurantBuildingLayer::setBuildItemVisible(bool visible) {
    if (!buildItem_) return;
    buildItem_->setVisible(visible);
    buildItem_->setEnabled(visible);
}

bool RestaurantBuildingLayer::isBehindBuildItem(Vec2 feet) const {
    if (!buildItem_ || !buildItem_->isVisible()) return false;
    // The button keeps its size on the screen, so it covers more of the map from further away: at
    // zoom 0.5 it takes 380 by 640 design units.
    const Size button = design(kBuildItem) / getZoomScale(), person = design(kPerson);
    const Vec2 way = mapCentre() + design(feet) - buildMenu_->getPosition();
    // Both stand upwards from their foot points. At zoom 1 they overlap when the feet are less
    // than 195 units to the side, less than 320 above the button's foot and less than 400 below
    // it.
    return std::abs(way.x) < (button.width + person.width) / 2 && way.y < button.height &&
           way.y > -person.height;
}

void RestaurantBuildingLayer::showBuildingMenuItems() {
    if (buildItem_) buildItem_->showAction();
}

void RestaurantBuildingLayer::hiddenBuildingMenuItems(float seconds) {
    if (buildItem_) buildItem_->hiddenAction(seconds);
}

// The button keeps its size on the screen.
void RestaurantBuildingLayer::containerDidZoomCallback() {
    TDScrollZoomLayer::containerDidZoomCallback();
    // Undoes the zoom of the map around it: at 1.5 the menu gets two thirds.
    if (buildMenu_) buildMenu_->setScale(1 / getZoomScale());
}

// --- Camera ---

// As the next step will be built, or at a whole finished restaurant.
void RestaurantBuildingLayer::lookAtWork() {
    if (const RestaurantStepCfg* const step = currentStep()) {
        // The zoom comes first: from further away, the map's edge would stop the move too early.
        setZoomScale(buildZoom(step->getBuildScale()));
        // The build offset is used as a point of the container as it is, whereas icon positions
        // count from mapCentre().
        return scrollContainerPositionToCenter(design(step->getBuildOffset()), 0.0f);
    }
    setZoomScale(getMinZoomScale());
    // A finished restaurant is centred on the mean of its icon positions: (100, 0) and (300, 200)
    // give (200, 100). Without steps the sum is zero, and dividing by at least 1 leaves the middle
    // of the map.
    Vec2 sum;
    int count = 0;
    for (const auto& [chestID, chest] : cfg_->getChestCfgs())
        for (const auto& [number, step] : chest->getStepCfgs()) {
            sum = sum + step->getIconPosition();
            ++count;
        }
    scrollContainerPositionToCenter(mapCentre() + design(sum / static_cast<float>(std::max(count, 1))), 0.0f);
}

// A tablet shows as much of the house as a phone.
float RestaurantBuildingLayer::buildZoom(float scale) const {
    // A window 2160 design units high has 0.75 of the phone's height, so a table zoom of 1.2
    // becomes 0.9 before the limits apply. A scale of 0 or less counts as 1.
    const float lowScreen = std::min(getBoundSize().height / design(kPhoneHeight), 1.0f);
    return std::clamp((scale > 0 ? scale : 1) * lowScreen, getMinZoomScale(), getMaxZoomScale());
}

float RestaurantBuildingLayer::flightSeconds(Vec2 point, float zoom) const {
    // The way is measured on the screen, from the window's middle to where the point lies now. 875
    // units and a zoom from 1 to 1.4 take 0.5 + 0.14 = 0.64 seconds; no way at all still takes
    // 0.5, a very long one 1.2.
    const Vec2 middle = convertToWorldSpace(getBoundSize().corner() / 2);
    const float way = convertContainerToWorldSpace(point).distance(middle);
    return std::clamp(way / design(kFlightSpeed) + std::abs(zoom - getZoomScale()) * kZoomTime,
                      kShortestFlight, kLongestFlight);
}

// The answer is the very time given to the scroll, so that the caller can wait exactly until the
// camera has arrived.
float RestaurantBuildingLayer::flyTo(Vec2 point, float buildScale) {
    const float zoom = buildZoom(buildScale), flight = flightSeconds(point, zoom);
    scrollAndZoomContainerPositionToCenter(point, zoom, flight);
    return flight;
}

void RestaurantBuildingLayer::showNextPart() {
    const RestaurantStepCfg* const step = currentStep();
    if (!step) return;
    const Size window = getBoundSize(), edges = design(kButtons);
    // What remains after 410 units left and right and 600 above and below. If the button's foot
    // lies within, the camera stays where the player has it.
    const Rect clear{edges.corner(), {window.width - 2 * edges.width, window.height - 2 * edges.height}};
    if (!clear.contains(convertContainerToWorldSpace(getBuildItemPosition(step))))
        flyTo(design(step->getBuildOffset()), step->getBuildScale());
}

// --- Building a step ---

void RestaurantBuildingLayer::upgradeSlot(RestaurantStepCfg* step) {
    if (step) upgradeSlotWithBuildFocus(step, step->getBuildScale(), step->getBuildOffset());
}

void RestaurantBuildingLayer::upgradeSlotWithBuildFocus(RestaurantStepCfg* step, float buildScale,
                                                        Vec2 buildOffset) {
    if (!step) return;
    // Ends what an earlier step still has under way: its flight, its work timer, or the wait
    // before the camera moves on. Otherwise that could pull the camera away from this step.
    stopActionByTag(kFocusTag);
    stopActionByTag(kRenovateTag);
    tell(upgradeBeganCallback, step);

    const float flight = flyTo(design(buildOffset), buildScale);
    // The actions run later, so they hold the step by a Ptr and keep it alive until then.
    const auto arrived = [this, step = Ptr<RestaurantStepCfg>(step)] {
        hiddenBuildingMenuItems(kButtonHidden);
        tell(buildFocusedCallback, step);
    };
    const auto begins = [this, step = Ptr<RestaurantStepCfg>(step)] { renovate(step); };
    // The work begins 0.55 seconds after the arrival: 0.35 for the button to shrink and 0.2 of
    // rest.
    Action* const build = Sequence::create(Delay::create(flight), Call::create(arrived),
                                           Delay::create(kButtonHidden + kBeforeWork), Call::create(begins));
    build->setTag(kFocusTag);
    runAction(build);
}

void RestaurantBuildingLayer::renovate(RestaurantStepCfg* step) {
    // The slots decide how long the work takes; the owner is told the same time that the timer
    // below waits.
    const float seconds = slots_->renovate(step);
    tell(renovateBeganCallback, step, seconds);
    runAction(after(seconds, [this, step = Ptr<RestaurantStepCfg>(step)] { didRenovate(step); }),
              kRenovateTag);
}

void RestaurantBuildingLayer::didRenovate(RestaurantStepCfg* step) {
    // First the button is moved to the step that is now current and enabled, then it pops up
    // there. The other way round it would begin to grow at the old place.
    updateBuildItem();
    showBuildingMenuItems();
    // The point is that of the step just built, not of the next one.
    tell(upgradeEndedCallback, step, convertContainerToWorldSpace(getBuildItemPosition(step)));
    // Under the focus tag, so a step begun within this second cancels the move.
    runAction(after(kApplause, [this] { showNextPart(); }), kFocusTag);
}

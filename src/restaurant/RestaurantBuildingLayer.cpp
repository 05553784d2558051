#include "restaurant/RestaurantBuildingLayer.h"

#include <algorithm>
#include <cmath>

#include "common/Lists.h"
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

constexpr int kRenovateTag = 1001, kFocusTag = 1002;
constexpr float kFlightSpeed = 1750;  // design units a second
constexpr float kZoomTime = 0.35f;    // more for the flight, for each whole zoom
constexpr float kShortestFlight = 0.5f, kLongestFlight = 1.2f;
constexpr float kButtonHidden = 0.35f, kBeforeWork = 0.2f;
constexpr float kSpriteFade = 0.34f;

MainRestaurantCfg* newestCfg(int restaurantID) {
    for (int id = std::min(restaurantID, RestaurantBuildingLayer::kNewestRestaurant); id > 0; --id)
        if (MainRestaurantCfg* const cfg = DataConfig::shareInstance()->getRestaurantCfg(id)) return cfg;
    return nullptr;
}

std::string pictureFile(int restaurantID, const std::string& name) {
    return "RestaurantLayer/Webp/Restaurant_" + std::to_string(restaurantID) + '/' + name + ".webp";
}

Node* mapPicture(const std::string& file) {
    ResourceManager::loadWebpTextureFile(file);
    return picture(file);
}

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

RestaurantBuildingLayer* RestaurantBuildingLayer::create(float scale, int restaurantID) {
    return createWith<RestaurantBuildingLayer>(
        [&](RestaurantBuildingLayer& layer) { return layer.initLayer(scale, restaurantID); });
}

RestaurantBuildingLayer::~RestaurantBuildingLayer() {
    if (!cfg_) return;
    UISpineLoader* const loader = UISpineLoader::sharedInstance();
    const int id = cfg_->getRestaurantID();
    eachSlot(cfg_, [&](const RestaurantSlotCfg* slot) {
        loader->unload(UISpineRes::getMainBuildingFileID(id, slot->getAnimationID()));
    });
    for (const RestaurantEnvironmentCfg& environment : cfg_->getEnvironments())
        loader->unload(UISpineRes::getMainEnvironmentFileID(id, environment.index));
}

// --- Building the map ---

bool RestaurantBuildingLayer::initLayer(float scale, int restaurantID) {
    if (!findRestaurant(restaurantID)) return false;
    if (!init(Director::shared().getWinSize(), design(cfg_->getMapSize()))) return false;
    setDeceleration(kDeceleration);
    setMaxBounceDistanceX(0);
    setMaxBounceDistanceY(0);
    setIsZoomEnabled(true);
    setZoomLimits(scale);

    createBackground();
    createBuildings();
    createBuildItem();
    lookAtWork();
    return true;
}

bool RestaurantBuildingLayer::findRestaurant(int restaurantID) {
    if (restaurantID < kOwnRestaurant || restaurantID > kNewestRestaurant) return false;
    requestedID_ = restaurantID;
    cfg_ = newestCfg(restaurantID ? restaurantID : current::restaurants().getRestaurantID());
    return cfg_;
}

int RestaurantBuildingLayer::getRestaurantDisplayID() const { return cfg_->getRestaurantID(); }

bool RestaurantBuildingLayer::isRestaurantDisplayFullyBuilt() const {
    return requestedID_ || current::restaurants().getRestaurantID() > getRestaurantDisplayID();
}

// The map never leaves a part of the window bare.
void RestaurantBuildingLayer::setZoomLimits(float scale) {
    const Size window = getBoundSize(), map = getScrollSize();
    const float fit = std::max(window.width / map.width, window.height / map.height);
    setMaxZoomScale(std::max({kNearest * scale, 1.0f, fit}));
    setMinZoomScale(std::max(kFarthest * scale, fit));
    setZoomScale(std::max(scale, fit));
}

void RestaurantBuildingLayer::createBackground() {
    const int id = getRestaurantDisplayID();
    for (const RestaurantBgCfg& background : cfg_->getBgs()) {
        Node* const node = mapPicture(pictureFile(id, "bg_" + std::to_string(background.spriteID)));
        applyMapNodeLayout(node, background.position, node->getScale(), background.zOrder);
        node->setAnchorPoint(background.anchor);
    }
    for (const RestaurantEnvironmentCfg& environment : cfg_->getEnvironments()) {
        auto* const animation = UISpineRes::getMainEnvironmentAnimation(id, environment.index);
        if (!animation) continue;
        applyMapNodeLayout(animation, {}, 1, environment.zOrder);
        animation->setAnimation("Idle_" + std::to_string(environment.index), true);
    }
}

Vec2 RestaurantBuildingLayer::convertPlaceToWorldSpace(Vec2 place) const {
    return convertContainerToWorldSpace(mapCentre() + design(place));
}

void RestaurantBuildingLayer::applyMapNodeLayout(Node* node, Vec2 offset, float scale, int zOrder) {
    if (!node) return;
    node->setPosition(mapCentre() + design(offset));
    node->setScale(scale, std::abs(scale));
    node->setLocalZOrder(zOrder);
    if (!node->getParent()) addChild(node, zOrder);
}

// --- Slots ---

bool RestaurantBuildingLayer::isBuilt(const RestaurantSlotCfg* slot) const {
    if (isRestaurantDisplayFullyBuilt()) return true;
    const RestaurantBuildData& build = current::restaurants();
    return slot->getChestID() < build.getChestID() ||
           (slot->getChestID() == build.getChestID() && slot->getStep() < build.getStep());
}

const std::string& RestaurantBuildingLayer::idleOf(const RestaurantSlotCfg* slot) const {
    return isBuilt(slot) ? slot->getNewIdle() : slot->getOldIdle();
}

void RestaurantBuildingLayer::createBuildings() {
    std::vector<int> files;
    eachSlot(cfg_, [&](const RestaurantSlotCfg* slot) {
        if (slot->getAnimationType() == RestaurantSlotCfg::kSkeleton && !idleOf(slot).empty())
            addOnce(files,
                    UISpineRes::getMainBuildingFileID(slot->getRestaurantID(), slot->getAnimationID()));
    });
    UISpineLoader::sharedInstance()->loadAll(files);
    eachSlot(cfg_, [this](const RestaurantSlotCfg* slot) { createBuilding(slot); });
}

void RestaurantBuildingLayer::createBuilding(const RestaurantSlotCfg* slot) {
    if (slot->getAnimationType() == RestaurantSlotCfg::kSprite) {
        if (!isBuilt(slot)) createAnimationSprite(slot);
        return;
    }
    const std::string& idle = idleOf(slot);
    if (idle.empty()) return;
    if (UISpineAnimation* const animation = createSlotAnimation(slot)) animation->setAnimation(idle, true);
}

void RestaurantBuildingLayer::showSlot(const RestaurantSlotCfg* slot, Node* node) {
    const int key = slotKey(slot);
    if (Node* const old = slots_.find(key)) old->removeFromParent();
    slots_.erase(key);
    if (node) slots_.insert(key, node);
}

void RestaurantBuildingLayer::createAnimationSprite(const RestaurantSlotCfg* slot) {
    if (slot->getOldIdle().empty()) return;
    const std::string name =
        "animationSprite_" + std::to_string(slot->getAnimationID()) + '_' + slot->getOldIdle();
    Node* const sprite = mapPicture(pictureFile(slot->getRestaurantID(), name));
    sprite->setAnchorPoint(anchor::middle);
    applyMapNodeLayout(sprite, slot->getPosition(), 1, slot->getZOrder());
    showSlot(slot, sprite);
}

float RestaurantBuildingLayer::playAnimationSpriteFadeOut(const RestaurantSlotCfg* slot) {
    const Ptr<Node> sprite = slots_.find(slotKey(slot));
    if (!sprite) return 0;
    slots_.erase(slotKey(slot));
    sprite->runAction(
        Sequence::create(Ease::create(FadeTo::out(kSpriteFade), ease::sineIn), RemoveSelf::create()));
    return kSpriteFade;
}

// Its pictures stand where they belong: the animation spans the map.
UISpineAnimation* RestaurantBuildingLayer::createSlotAnimation(const RestaurantSlotCfg* slot) {
    if (slot->getAnimationType() != RestaurantSlotCfg::kSkeleton) return nullptr;
    auto* const animation =
        UISpineRes::getMainBuildingAnimation(slot->getRestaurantID(), slot->getAnimationID());
    applyMapNodeLayout(animation, {}, 1, slot->getZOrder());
    showSlot(slot, animation);
    return animation;
}

UISpineAnimation* RestaurantBuildingLayer::getSlotAnimation(const RestaurantSlotCfg* slot) const {
    return dynamic_cast<UISpineAnimation*>(slots_.find(slotKey(slot)));
}

// From the old look over the work to the new one; each may be missing. Answers how long the work takes.
float RestaurantBuildingLayer::playSlotUpgradeAnimation(const RestaurantSlotCfg* slot) {
    UISpineAnimation* const animation =
        slot->getOldIdle().empty() ? createSlotAnimation(slot) : getSlotAnimation(slot);
    if (!animation) return 0;
    const std::string &work = slot->getRenovate(), &idle = slot->getNewIdle();
    const float seconds = animation->getAnimationDuration(work);
    if (!work.empty()) animation->setAnimation(work, false, idle.empty());
    if (!idle.empty())
        work.empty() ? animation->setAnimation(idle, true) : animation->addAnimation(idle, true);
    else if (work.empty()) showSlot(slot, nullptr);
    else slots_.erase(slotKey(slot));
    return seconds;
}

// --- The build button ---

RestaurantStepCfg* RestaurantBuildingLayer::currentStep() const {
    return isRestaurantDisplayFullyBuilt() ? nullptr : current::restaurants().getCurrentStepCfg();
}

Vec2 RestaurantBuildingLayer::getBuildItemPosition(const RestaurantStepCfg* step) const {
    return step ? mapCentre() + design(step->getIconPosition()) : Vec2();
}

void RestaurantBuildingLayer::createBuildItem() {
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
    const Size button = design(kBuildItem) / getZoomScale(), person = design(kPerson);
    const Vec2 way = mapCentre() + design(feet) - buildMenu_->getPosition();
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
    if (buildMenu_) buildMenu_->setScale(1 / getZoomScale());
}

// --- Camera ---

// As the next step will be built, or at a whole finished restaurant.
void RestaurantBuildingLayer::lookAtWork() {
    if (const RestaurantStepCfg* const step = currentStep()) {
        // The zoom comes first: from further away, the map's edge would stop the move too early.
        setZoomScale(buildZoom(step->getBuildScale()));
        return scrollContainerPositionToCenter(design(step->getBuildOffset()), 0.0f);
    }
    setZoomScale(getMinZoomScale());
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
    const float lowScreen = std::min(getBoundSize().height / design(kPhoneHeight), 1.0f);
    return std::clamp((scale > 0 ? scale : 1) * lowScreen, getMinZoomScale(), getMaxZoomScale());
}

float RestaurantBuildingLayer::flightSeconds(Vec2 point, float zoom) const {
    const Vec2 middle = convertToWorldSpace(getBoundSize().corner() / 2);
    const float way = convertContainerToWorldSpace(point).distance(middle);
    return std::clamp(way / design(kFlightSpeed) + std::abs(zoom - getZoomScale()) * kZoomTime,
                      kShortestFlight, kLongestFlight);
}

// --- Building a step ---

void RestaurantBuildingLayer::upgradeSlot(RestaurantStepCfg* step) {
    if (step) upgradeSlotWithBuildFocus(step, step->getBuildScale(), step->getBuildOffset());
}

void RestaurantBuildingLayer::upgradeSlotWithBuildFocus(RestaurantStepCfg* step, float buildScale,
                                                        Vec2 buildOffset) {
    if (!step) return;
    stopActionByTag(kFocusTag);
    stopActionByTag(kRenovateTag);
    tell(upgradeBeganCallback, step);

    const Vec2 point = design(buildOffset);
    const float zoom = buildZoom(buildScale);
    const float flight = flightSeconds(point, zoom);
    scrollAndZoomContainerPositionToCenter(point, zoom, flight);
    const auto arrived = [this, step = Ptr<RestaurantStepCfg>(step)] {
        hiddenBuildingMenuItems(kButtonHidden);
        tell(buildFocusedCallback, step);
    };
    const auto begins = [this, step = Ptr<RestaurantStepCfg>(step)] { renovate(step); };
    Action* const build = Sequence::create(Delay::create(flight), Call::create(arrived),
                                           Delay::create(kButtonHidden + kBeforeWork), Call::create(begins));
    build->setTag(kFocusTag);
    runAction(build);
}

void RestaurantBuildingLayer::renovate(RestaurantStepCfg* step) {
    float seconds = 0;
    for (const auto& [id, slot] : step->getSlotCfgs())
        seconds = std::max(seconds, slot->getAnimationType() == RestaurantSlotCfg::kSprite
                                        ? playAnimationSpriteFadeOut(slot)
                                        : playSlotUpgradeAnimation(slot));
    tell(renovateBeganCallback, step, seconds);
    runAction(after(seconds, [this, step = Ptr<RestaurantStepCfg>(step)] { didRenovate(step); }),
              kRenovateTag);
}

void RestaurantBuildingLayer::didRenovate(RestaurantStepCfg* step) {
    updateBuildItem();
    showBuildingMenuItems();
    tell(upgradeEndedCallback, step, convertContainerToWorldSpace(getBuildItemPosition(step)));
}

#include "restaurant/RestaurantLayer.h"

#include <tuple>

#include "data/Current.h"
#include "data/LiveOpsManager.h"
#include "data/player/ProfileData.h"
#include "data/player/RestaurantBuildData.h"
#include "merge/game/MergeGameLayer.h"
#include "merge/game/MergeGuideLayer.h"
#include "merge/iteminfo/MergeItemCollectionAlert.h"
#include "platform/SoundManager.h"
#include "restaurant/HomeMenuItems.h"
#include "restaurant/RestaurantBuildingLayer.h"
#include "restaurant/RestaurantChoseAlert.h"
#include "restaurant/RestaurantTaskAlert.h"
#include "restaurant/RestaurantTopPanel.h"
#include "restaurant/ViewRestaurantLayer.h"
#include "settings/EditProfileAlert.h"
#include "settings/SettingsAlert.h"
#include "ui/NodeUtil.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr float kMargin = 50, kButtonY = 330, kButtonStep = 285;
constexpr std::tuple kLastStepWithoutBook{1, 2, 4};  // restaurant, chest and step
constexpr float kFirstPopup = 0.2f;                  // after the scene has come

}  // namespace

Scene* RestaurantLayer::scene(LayerType fromType, bool showTaskAlert) {
    return sceneOf(make<RestaurantLayer>(fromType, showTaskAlert));
}

RestaurantLayer::RestaurantLayer(LayerType fromType, bool showTaskAlert)
    : RestaurantLayerBoard(fromType), showTaskAlert_(showTaskAlert) {
    LiveOpsManager::getInstance()->checkActive();
}

// --- The view ---

bool RestaurantLayer::createView() {
    if (!RestaurantLayerBoard::createView()) return false;
    DataManager::currentUser()->setMainLayerType(kLayerTypeRestaurant);
    // A finished restaurant stays until it has been celebrated.
    const int finished = current::restaurants().getFinishedID();
    restaurantID_ = finished ? finished : current::restaurants().getRestaurantID();
    if (isFinished()) taskMenuItem_->updateProgressToFull(false);
    if (createBuildingLayer(finished ? finished : RestaurantBuildingLayer::kOwnRestaurant)) {
        followBuildingLayer();
        people_->createMainRoleAnimation();
        people_->createCustomerAnimations();
    }
    holdForPopups();
    return true;
}

void RestaurantLayer::createTopUIItems() {
    RestaurantTopPanel* const bar = RestaurantTopPanel::create(getFitScale());
    bar->setProfileCallback([this](Ref* sender) {
        playEffect(kSoundButtonClick);
        current::profile().clearReminderNewProfile();
        static_cast<MainProfileMenuItem*>(sender)->hiddenReminder();
        showAlertInLayer(EditProfileAlert::create(EditProfileAlert::kAvatars));
    });
    bar->setSettingsCallback(onClick([this] { showAlertInLayer(SettingsAlert::create()); }));
    setTopBar(bar);
}

void RestaurantLayer::createBottomUIItems() {
    taskMenuItem_ = RestaurantTaskMenuItem::create();
    taskMenuItem_->setCallback(onClick([this] { restaurantTaskAction(); }));
    taskMenuItem_->setAnchorPoint(anchor::left);
    taskMenuItem_->setPosition(design(Vec2{kMargin, kButtonY}));
    leftPanel_->addMenuItem(taskMenuItem_);

    // What is won for the board flies here.
    cookMenuItem_ = CookMenuItem::create();
    cookMenuItem_->setCallback(onClick([this] { cookAction(); }));
    cookMenuItem_->setAnchorPoint(anchor::right);
    cookMenuItem_->setPosition(getRightUIPanelWidht() - design(kMargin), design(kButtonY));
    rightPanel_->addMenuItem(cookMenuItem_);

    createMapItem({kMargin, kButtonY + kButtonStep}, [this](RestaurantChoseAlert* alert) {
        alert->enterRestaurantCallback = [this](int id) { leaveFor(ViewRestaurantLayer::scene(id)); };
    });
    createCollectionItem();
}

// A payment shows when its step is built.
bool RestaurantLayer::isAtRest() const { return !isUpgrading_ && RestaurantLayerBoard::isAtRest(); }

void RestaurantLayer::refresh() {
    RestaurantLayerBoard::refresh();
    spin_.update();
    events_.update();
    sales_.update();
    endlessSale_.update();
    updateMergeCollectionMenuItem();
    if (isAutoPopupFinished() && canShowAlert()) updateHint();
    if (isFinished()) return taskMenuItem_->hiddenReminder();
    if (!buildingLayer_ || current::coins().isTempDisplay()) return;  // until they have landed
    taskMenuItem_->updateReminder();
    buildingLayer_->getBuildItem()->updateItem();
}

// --- The book of items ---

void RestaurantLayer::createCollectionItem() {
    collectionMenuItem_ = MergeCollectionMenuItem::create();
    collectionMenuItem_->setCallback(
        onClick([this] { showAlertInLayer(MergeItemCollectionAlert::create()); }));
    collectionMenuItem_->setAnchorPoint(anchor::left);
    collectionMenuItem_->setPosition(design(Vec2{kMargin, kButtonY + 2 * kButtonStep}));
    leftPanel_->addMenuItem(collectionMenuItem_);
}

void RestaurantLayer::updateMergeCollectionMenuItem() {
    const RestaurantBuildData& build = current::restaurants();
    collectionMenuItem_->setVisible(std::tuple(build.getRestaurantID(), build.getChestID(), build.getStep()) >
                                    kLastStepWithoutBook);
    collectionMenuItem_->checkReminder();
}

// --- Life ---

// The first start goes on with the music of the board.
void RestaurantLayer::onEnterTransitionDidFinish() {
    RestaurantLayerBoard::onEnterTransitionDidFinish();
    const bool isFirstStart =
        DataManager::sharedAppInfo()->isFirstLaunch() && getFromLayerType() == kLayerTypeNone;
    isFirstStart ? SoundManager::playGameBackground(true) : SoundManager::playMapBackground(true);
    delayCheckAutoPopup(kFirstPopup);
}

// A guide above this button has led the player here.
void RestaurantLayer::cookAction() {
    if (getGuideLayer()) getGuideLayer()->endGuide();
    leaveFor(MergeGameLayer::scene());
}

// --- Buttons ---

// The middle of a button when its panel has slid in, in the layer.
Vec2 RestaurantLayer::restingPlace(const Node* button, const UIPanel* panel) const {
    const float home = panel == rightPanel_ ? getContentSize().width : 0;
    return convertToNodeSpace(NodeUtil::convertToWorldSpace(button) - Vec2{panel->getPositionX() - home, 0});
}

Vec2 RestaurantLayer::getInventoryPosition() const { return restingPlace(cookMenuItem_, rightPanel_); }

// Whoever stood there would be hidden by the build button or, as the map lies now, by the upper bar, by the
// buttons along the lower edge or by those above the left one.
bool RestaurantLayer::isBehindButtons(Vec2 place) const {
    if (buildingLayer_->isBehindBuildItem(place)) return true;
    const Vec2 feet = buildingLayer_->convertPlaceToWorldSpace(place);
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

void RestaurantLayer::updateHint() {
    isGuideShowing() ? cookMenuItem_->hideBackToMergeArrow() : cookMenuItem_->updateBackToMergeArrow();
}

void RestaurantLayer::alertWillOpen() { cookMenuItem_->hideBackToMergeArrow(); }

void RestaurantLayer::alertDidClose() { updateHint(); }

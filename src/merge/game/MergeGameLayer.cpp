#include "merge/game/MergeGameLayer.h"

#include <algorithm>
#include <string>

#include "common/CommonUtil.h"
#include "config/MergeConfig.h"
#include "data/Current.h"
#include "data/LiveOpsManager.h"
#include "data/merge/MergeTilePageData.h"
#include "data/player/RestaurantBuildData.h"
#include "engine/scene/Director.h"
#include "merge/inventory/MergeInventoryItem.h"
#include "merge/iteminfo/ItemInfoPanel.h"
#include "merge/orders/MergeOrderLayer.h"
#include "platform/SoundManager.h"
#include "restaurant/RestaurantLayer.h"
#include "ui/MergeItemRes.h"
#include "ui/NodeUtil.h"
#include "ui/ResourceManager.h"
#include "ui/UISpineLoader.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr float kPerfectHeight = 3250, kTopHeight = 250, kBottomHeight = 320;

// The counter's edge stands so high between the bars; above it the restaurant, below it the board.
constexpr float kCounter = 0.76f;
constexpr float kRestaurantRise = 68, kFloorRise = 48, kStripRise = 45, kBoardDrop = 20;
constexpr float kItemPanelDrop = -10;
enum ZOrder { kZRestaurant = 1, kZFloor, kZCounter, kZStrip = 5, kZBoard = 30, kZHint = 35 };

constexpr float kFirstPopup = 0.2f;  // after the screen has come
constexpr int kRestaurantPictures = 5;

constexpr const char* kSheets[] = {"Common/Common", "MergeLayer/MergeGameLayer/MergeGameLayer",
                                   "MergeLayer/MergeGameLayer/MergeTile"};

// What the first merge, the first harvest and the first order show, so that none of them reads a file.
constexpr int kSkeletons[] = {
    kSpineItemCreate,        kSpineItemProduce,    kSpineItemProduceEnergy, kSpineItemHint,
    kSpineItemMerge,         kSpineItemAccelerate, kSpineBubbleBreakShine,  kSpineItemDisappear,
    kSpineItemLock,          kSpineAreaUnlock,     kSpineAreaUnlockShine,   kSpineChefHatIconShine,
    kSpineClockItemActivate, kSpineInventoryShine, kSpineOrderSubmit,       kSpineGuideShine};
constexpr int kCustomers = 8;

template <class Call>
void forEachSkeleton(const Call& call) {
    for (const int fileID : kSkeletons) call(fileID);
    for (int i = 0; i < kCustomers; ++i) call(kSpineOrderRole + i);
}

}  // namespace

Scene* MergeGameLayer::scene() { return sceneOf(make<MergeGameLayer>()); }

MergeGameLayer::MergeGameLayer() : MainLayerBoard(kLayerTypeMerge), page_(&current::page()) {
    LiveOpsManager::getInstance()->checkActive();
}

MergeGameLayer::~MergeGameLayer() {
    forEachSkeleton([](int fileID) { UISpineLoader::sharedInstance()->unload(fileID); });
    MergeItemRes::unloadItemResCache();
}

void MergeGameLayer::load() {
    MainLayerBoard::load();
    for (const char* const sheet : kSheets) spriteFrameLoader_.load(sheet, kTextureWebp);
    MergeItemRes::loadCommonItemRes();
    forEachSkeleton([](int fileID) { UISpineLoader::sharedInstance()->load(fileID); });
}

// --- The view ---

float MergeGameLayer::getPerfectLayerHeight() const { return design(kPerfectHeight); }
float MergeGameLayer::getTopUIPanelHeight() const { return design(kTopHeight); }
float MergeGameLayer::getBottomUIPanelHeight() const { return design(kBottomHeight); }

bool MergeGameLayer::createView() {
    if (!MainLayerBoard::createView()) return false;
    const Size window = Director::shared().getWinSize();
    const float scale = getFitScale(), safeBottom = CommonUtil::getSafeBottomEdge();
    const float bottom = safeBottom + getBottomUIPanelHeight() * scale;
    const float top = CommonUtil::getSafeTopEdge() + getTopUIPanelHeight() * scale;
    const float counterY = bottom + kCounter * (window.height - top - bottom);
    createPlace(counterY);

    board_ = put(this, MergeTilePageLayer::create(page_), {}, {}, kZBoard);
    const float boardHeight =
        board_->getContentSize().height + 2 * MergeConfig::shareInstance()->getBoardBorderWidth();
    board_->setPosition(window.width / 2, counterY - scale * boardHeight / 2 - design(kBoardDrop));
    board_->setScale(scale);

    hand_ = MergeHintHand::create();
    hand_->setScale(scale);
    addChild(hand_, kZHint);

    strip_ = MergeOrderLayer::create(page_, scale, *this);
    strip_->setAnchorPoint(anchor::bottom);
    strip_->setPosition(window.width / 2, counterY + design(kStripRise));
    addChild(strip_, kZStrip);
    eventFlights_.emplace(*this, *strip_);
    energyBoost_.toldCallback = [this] { guides_.check(KitchenGuides::kBoosted); };
    items_.createVideo();
    put(bottomPanel_.get(), items_.createItemInfoPanel(), anchor::middle, {0, kItemPanelDrop / scale}, -1);
    getItemPanel()->freeRefillGuideCallback = [this] { guides_.check(KitchenGuides::kTired); };

    board_->setHost(this);
    board_->checkFlambeMode();  // the fire may have gone out, or have come with a new customer
    strip_->scrollToMainPanels();
    listenToTouches();
    holdForPopups();
    return true;
}

void MergeGameLayer::refresh() {
    MainLayerBoard::refresh();
    inventory_->updateCapacity();
    board_->checkFreedBubbles();
    getItemPanel()->reload();
    guides_.checkHindered();
    strip_->refresh();
    if (strip_->updateOrderStatus()) board_->clearOptionsItems();
    board_->checkOrderItems();
}

void MergeGameLayer::createPlace(float counterY) {
    const auto add = [&](const std::string& file, Vec2 corner, float rise, ZOrder zOrder) {
        ResourceManager::loadWebpTextureFile(file);
        Node* const picture = NodeUtil::createBackgroundNode(file, true);
        picture->setAnchorPoint(corner);
        picture->setPosition(Director::shared().getWinSize().width / 2, counterY + design(rise));
        addChild(picture, zOrder);
        return picture;
    };
    const int restaurant = std::clamp(current::restaurants().getRestaurantID(), 1, kRestaurantPictures);
    Node* const wall = add("MergeLayer/RestaurantBg/Bg_" + std::to_string(restaurant) + ".webp",
                           anchor::bottom, kRestaurantRise, kZRestaurant);
    // Behind a deep cut-out there is more of it to see.
    const float space = Director::shared().getWinSize().height - wall->getPositionY();
    const float height = std::max(wall->getContentSize().height, 1.0f);  // 0 when the picture is missing
    wall->setScale(std::max(getFitScale(), space / height));
    add("MergeLayer/Webp/MergeGameLayerBg_2.webp", anchor::top, kFloorRise, kZFloor);
    add("MergeLayer/Webp/MergeGameLayerBg_1.webp", anchor::bottom, 0, kZCounter);
}

// --- Life ---

void MergeGameLayer::onEnter() {
    MainLayerBoard::onEnter();
    items_.listenToVideos();
    energyBoost_.listenToBoost();
}

void MergeGameLayer::onEnterTransitionDidFinish() {
    MainLayerBoard::onEnterTransitionDidFinish();
    SoundManager::playGameBackground(true);
    delayCheckAutoPopup(kFirstPopup);
}

// --- Touches of the board ---

bool MergeGameLayer::onTouchBegan(Touch* touch, Event* event) {
    board_->onTouchBegan(touch, event);
    return true;
}

void MergeGameLayer::onTouchMoved(Touch* touch, Event* event) { board_->onTouchMoved(touch, event); }
void MergeGameLayer::onTouchEnded(Touch* touch, Event* event) { board_->onTouchEnded(touch, event); }
void MergeGameLayer::onTouchCancelled(Touch* touch, Event* event) { board_->onTouchCancelled(touch, event); }

// --- Leaving ---

void MergeGameLayer::onKeyBackClicked() {
    if (canShowAlert()) leaveForRestaurant(false);
}

void MergeGameLayer::leaveForRestaurant(bool showTaskAlert) {
    replaceSceneWithLoading(RestaurantLayer::scene(kLayerTypeMerge, showTaskAlert));
}

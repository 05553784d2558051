#include "support/GameFixture.h"

#include <SDL.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <thread>

#include "config/MergeConfig.h"
#include "data/DataManager.h"
#include "data/merge/MergeData.h"
#include "data/merge/MergeGuideManager.h"
#include "data/merge/MergeItemCollection.h"
#include "data/merge/MergeOrderManager.h"
#include "data/merge/MergeRules.h"
#include "data/merge/MergeTempInventoryData.h"
#include "data/merge/MergeTilePageData.h"
#include "data/player/RestaurantBuildData.h"
#include "data/player/ValueData.h"
#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "engine/files/Files.h"
#include "engine/input/EventDispatcher.h"
#include "engine/platform/Device.h"
#include "engine/scene/Scene.h"
#include "engine/scene/View.h"
#include "framework/coding/SaveSet.h"
#include "framework/date/TDDateOnline.h"
#include "merge/game/MergeHintHand.h"
#include "support/BoardStand.h"
#include "ui/AlertBoard.h"
#include "ui/AlertMenuItem.h"
#include "ui/ClaimRewardsLayer.h"
#include "ui/CommonItems.h"
#include "ui/NodeUtil.h"

using namespace engine;

namespace {

constexpr const char* kZone = "Europe/Berlin";
constexpr int kLateLevel = 60, kLateRestaurants = 4, kLateCoins = 50000;

EventDispatcher& events() { return Director::shared().events(); }

// Lets out of the queue what the board has place for, and merges whatever can.
void emptyQueue(MergeData& merge) {
    MergeTilePageData* const page = merge.getTilePageData();
    MergeTempInventoryData* const queue = merge.getTempInventoryData();
    MergeRules rules(page);
    while (MergeItemData* const item = queue->getLastItem()) {
        const MergeTilePos* const tile = page->getEmptyTilePos(true);
        if (!tile) return;
        item->setPos(tile->getRow(), tile->getCol());
        Ptr<MergeItemData> received = rules.receive(item).item;
        queue->didPopItem();
        for (bool didMerge = true; didMerge;) {
            didMerge = false;
            for (const auto& [key, other] : page->getItemDatas()) {
                if (other == received || !other->canMerge(received)) continue;
                const Ptr<MergeItemData> target = other;
                rules.merge(received, target);
                received = target;
                didMerge = true;
                break;
            }
        }
    }
}

void forgetPlayer() {
    DataManager::forget();
    std::filesystem::remove_all(Files::shared().writablePath() + "Data");
}

bool isSeen(const Node* node) { return node && node->isRunning() && node->isVisibleWithAncestors(); }

}  // namespace

void GameFixture::SetUp() {
    untilFrame = kFrame;
    isDrawn = true;
    isDiskSlow = false;
    DataManager::forget();
    ASSERT_TRUE(Files::shared().folderExists(VELMORRAND_ASSETS)) << "build the target `pack`";
    Files::shared().setRoot(VELMORRAND_ASSETS);
    SDL_SetHint(SDL_HINT_AUDIODRIVER, "dummy");
    [[maybe_unused]] static const bool zoned = (Clock::setTimeZone(kZone), true);  // before any thread runs
    Device::setLocale("en");
    Clock::shared().driveByHand();
    ASSERT_TRUE(Clock::shared().startAt(kStart));
    Random::shared().seed(1);
    events().forgetTaps();
    tandrel2d::TDDateOnline::setServerAddresses({});  // nobody is asked for the time
    launch();
    DataManager::sharedInstance();  // most screens are shown without the splash, which loads the records
}

int GameFixture::setting(const char* environmentVariable, int usual) {
    const char* const value = std::getenv(environmentVariable);
    return value ? std::atoi(value) : usual;
}

void GameFixture::launch() {
    Director& director = Director::shared();
    director.setView(View::create("test"));
    director.getView()->setFrameSize(frameSize);
    ASSERT_TRUE(game.applicationDidFinishLaunching());
}

void GameFixture::TearDown() {
    Director::shared().shutDown();
    DataManager::forget();
}

void GameFixture::newPlayer() {
    forgetPlayer();
    DataManager::loadGame();
    DataManager::currentMergeData()->getOrderManager()->checkNewOrders();
}

void GameFixture::finishGuides(const std::vector<MergeGuideID>& unseen) {
    MergeGuideManager& guides = *DataManager::currentMergeData()->getGuideManager();
    for (int id = 1; id <= kLastGuide; ++id)
        if (const auto guide = static_cast<MergeGuideID>(id); !std::ranges::count(unseen, guide))
            guides.didFinishGuide(guide);
}

void GameFixture::latePlayer() {
    forgetPlayer();
    DataManager::loadGame();
    MergeData& merge = *DataManager::currentMergeData();
    CoinData& coins = *DataManager::currentUser()->getCoinData();
    RestaurantBuildData& restaurants = *DataManager::currentRestaurantData();
    while (restaurants.getRestaurantID() <= kLateRestaurants) {
        coins.init(restaurants.getCurrentStepCfg()->getCoinConsume());
        restaurants.upgradeBuilding();
        restaurants.didClaimChestReward();
        restaurants.didCelebrate();
    }
    coins.init(kLateCoins);
    merge.getOrderManager()->upgradeOrderLevel(kLateLevel);
    MergeRules(merge.getTilePageData()).openAreas();
    merge.checkProgressItemRewards();
    emptyQueue(merge);
    merge.getOrderManager()->checkNewOrders();
    DataManager::saveDataManager();
}

void GameFixture::finishLevels() {
    MergeData& merge = *DataManager::currentMergeData();
    MergeTilePageData& page = *merge.getTilePageData();
    const MergeConfig& config = *MergeConfig::shareInstance();
    std::vector<BoardStand::Spot> tools;
    for (const ItemCategoryID category : {kCategoryProduce, kCategoryCookware})
        for (const ItemID id : config.getCollectionItemIDsByType(category)) {
            tools.push_back({id, 6});
            page.setProduceItemLevel(id, 6);
        }
    BoardStand::fill(&page, tools);
    MergeItemCollection& book = *merge.getItemCollection();
    for (const ItemCategoryID category : {kCategoryIngredient, kCategoryDish})
        for (const ItemID id : config.getCollectionItemIDsByType(category)) {
            if (id == kItemLeaderboardIngredient || id == kItemLeaderboardDish) continue;  // still to come
            for (int level = 1; level <= config.getItemMaxLevel(id); ++level)
                book.checkItemCollection(id, level, kCollectionCollected);
        }

    MergeOrderManager& orders = *merge.getOrderManager();
    while (MergeOrderData* const order = orders.getOrderDatas().first())
        orders.onOrderDidSubmited(Ptr<MergeOrderData>(order), nullptr);
    merge.orderUpgrade(config.getMaxOrderLevel() + 1);
}

void GameFixture::leaveApp() { Application::current()->enterBackground(); }
void GameFixture::comeBack() { Application::current()->enterForeground(); }

void GameFixture::show(Node* node) {
    Scene* scene = Scene::create();
    scene->addChild(node);
    Director::shared().replaceScene(scene);
    frame(0);
}

void GameFixture::frame(float seconds) {
    // These frames are faster than a phone's: what the game skips while the disk writes would depend on it.
    while (!isDiskSlow && tandrel2d::SaveSet::isWriting())
        std::this_thread::sleep_for(std::chrono::microseconds(100));
    const Ptr<Scene> unseen = isDrawn ? nullptr : Director::shared().getRunningScene();
    if (unseen) unseen->setVisible(false);
    Director::shared().frame(seconds);
    if (unseen) unseen->setVisible(true);
}

void GameFixture::wait(float seconds) {
    for (; seconds > 0; seconds -= kFrame) frame();
}

bool GameFixture::until(const std::function<bool()>& condition, float seconds) {
    for (; seconds > 0 && !condition(); seconds -= untilFrame) frame(untilFrame);
    return condition();
}

bool GameFixture::comes(const std::function<bool()>& condition, float seconds) {
    constexpr float kLongFrame = 0.1f;
    for (; seconds > 0 && !condition(); seconds -= kLongFrame) {
        if (isOpen<AlertBoard>()) decline(*window<AlertBoard>());
        frame(kLongFrame);
    }
    return condition();
}

void GameFixture::decline(AlertBoard& window) {
    if (dynamic_cast<ClaimRewardsLayer*>(&window)) {  // they fly to their counters
        if (CommonTitleItem* const claim = find<CommonTitleItem>(&window).first()) return claim->activate();
        return window.onTouchEnded(nullptr, nullptr);
    }
    const auto answers = find<NegativeAlertMenuItem>(&window);
    answers.empty() ? window.dismissAlert() : answers.first()->activate();
}

Rect GameFixture::boxOf(const Node* node) {
    const Vec2 from = node->convertToWorldSpace({}),
               to = node->convertToWorldSpace(node->getContentSize().corner());
    return {from, {to.x - from.x, to.y - from.y}};
}

std::optional<Vec2> GameFixture::pointedAt() {
    MergeHintHand* const hint = seen<MergeHintHand>();
    const SpriteExt* const hand = hint ? find<SpriteExt>(hint).first() : nullptr;
    if (!hand || !hand->isVisible()) return {};
    return hint->convertToWorldSpace(hand->getPosition());  // the tip of its finger
}

void GameFixture::down(Vec2 at, int finger) { events().touchBegan(finger, at); }
void GameFixture::move(Vec2 to, int finger) { events().touchMoved(finger, to); }
void GameFixture::up(Vec2 at, int finger) { events().touchEnded(finger, at); }

void GameFixture::tap(Vec2 at) {
    down(at);
    frame();
    up(at);
    frame();
}

void GameFixture::drag(Vec2 from, Vec2 to, float seconds) {
    down(from);
    for (float elapsed = untilFrame; elapsed < seconds; elapsed += untilFrame) {
        frame(untilFrame);
        move(from + (to - from) * (elapsed / seconds));
    }
    frame(untilFrame);
    move(to);
    up(to);
    frame();
}

void GameFixture::tap(const Node* node) {
    ASSERT_TRUE(isSeen(node)) << "nobody can tap this node";
    tap(NodeUtil::convertToWorldSpace(node));
}

void GameFixture::drag(const Node* from, const Node* to, float seconds) {
    ASSERT_TRUE(isSeen(from) && isSeen(to)) << "nobody can drag between these nodes";
    drag(NodeUtil::convertToWorldSpace(from), NodeUtil::convertToWorldSpace(to), seconds);
}

void GameFixture::play(const AutoPlayer::Move& move) {
    switch (move.kind) {
        case AutoPlayer::Move::None: return;
        case AutoPlayer::Move::Tap: return tap(move.from);
        case AutoPlayer::Move::Drag: return drag(move.from, move.to);
        case AutoPlayer::Move::Back: return events().keyReleased(KeyCode::Back);
    }
}

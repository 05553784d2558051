#include <algorithm>
#include <span>

#include "data/events/AdData.h"
#include "data/merge/MergeStoreData.h"
#include "data/merge/MergeTempInventoryData.h"
#include "data/merge/MergeTilePageData.h"
#include "data/player/EnergyData.h"
#include "data/player/ValueData.h"
#include "debug/SampleItems.h"
#include "engine/input/EventDispatcher.h"
#include "host/JavaFixture.h"
#include "liveops/events/EventFixture.h"
#include "liveops/videospin/VideoSpinAlert.h"
#include "liveops/videospin/VideoSpinMenuItem.h"
#include "merge/board/MergeItemPanel.h"
#include "merge/energy/MergeEnergyStoreAlert.h"
#include "merge/iteminfo/ItemInfoPanel.h"
#include "merge/store/MergeStoreAlert.h"
#include "platform/AdCallbacks.h"
#include "platform/AdManager.h"
#include "platform/FirebaseConfig.h"
#include "support/BoardStand.h"
#include "ui/ClaimRewardsLayer.h"
#include "ui/NodeUtil.h"

using namespace engine;
using host::VirtualMachine;

namespace {

constexpr Vec2 kNowhere{5, 5};

// Somebody who watches videos on the real screens. The test reports what becomes of them.
class VideosTest : public EventFixture {
protected:
    static void SetUpTestSuite() {
        struct Java : JavaFixture {
            using JavaFixture::SetUpTestSuite;
        };
        Java::SetUpTestSuite();
    }
    void SetUp() override {
        setLogSink([](std::string_view) {});
        EventFixture::SetUp();
        isDrawn = false;
        VirtualMachine::setOption("writable", folder.path());
        VirtualMachine::setOption("video", "silent");
        FirebaseConfig::updateConfig();  // other tests have changed it
    }
    void TearDown() override {
        VirtualMachine::setOption("video", "completed");
        EventFixture::TearDown();
        setLogSink({});
    }

    static UserData& user() { return *DataManager::currentUser(); }
    static MergeData& merge() { return *DataManager::currentMergeData(); }
    static MergeItemData* item(int column) { return merge().getTilePageData()->getItemData(0, column); }
    static void enter(LayerType screen) {
        goTo(screen);
        ASSERT_TRUE(comes(isFree));
        wait(1);
    }
    static void enterKitchen() {
        BoardStand::fill(merge().getTilePageData(),
                         {{601, 6}, {1001, 3, kItemUnlocked, true}, {602, 6}, {1005, 2}});
        sample::empty(item(0));
        DataManager::saveDataManager();
        DataManager::forget();
        DataManager::loadGame();  // only what was loaded tells its record of changes
        enter(kLayerTypeMerge);
    }
    static void tapTile(int column) {
        tap(shown<MergeGameLayer>().first()->getBoard()->getTilePositionForWorldSpace(0, column));
        wait(0.5f);
    }
    static void enterStore() {
        enter(kLayerTypeRestaurant);
        tap(shown<MainTopCommonPanel>().first()->getMainPanel(kMainPanelDiamonds));
        ASSERT_TRUE(awaitWindow<MergeStoreAlert>(2));
        wait(0.5f);
    }
    // Once there is one.
    static void watch(const std::function<Node*()>& button) {
        const auto canTap = [&] {
            const auto* const found = dynamic_cast<MenuItem*>(button());
            return found && found->isEnabled() && found->isVisibleWithAncestors();
        };
        ASSERT_TRUE(until(canTap, 4));
        static_cast<MenuItem*>(button())->activate();
        wait(0.5f);
    }
    template <class T>
    static Node* firstIn(Node* parent) {
        return parent ? find<T>(parent).first() : nullptr;
    }
    static void closeWindows() {
        static_cast<void>(comes([] { return false; }, 4));
    }

    // A place that offers a video: how the player comes there, the button, and how much he has of what it
    // pays.
    struct Offer {
        const char* name;
        std::function<void()> open;
        std::function<Node*()> button;
        std::function<int()> count;
        int paid = 1;
    };
    static std::vector<Offer> offers();
};

std::vector<VideosTest::Offer> VideosTest::offers() {
    const auto watched = [](VideoAdType type) {
        return [type] { return user().getAdData()->getVideoAdData(type)->getWatchCount(); };
    };
    return {
        {"bubble",
         [] {
             enterKitchen();
             tapTile(1);
         },
         [] { return shown<CommonVideoItem>().first(); }, [] { return int{!item(1)->isItemBubble()}; }},
        {"generator",
         [] {
             enterKitchen();
             tapTile(0);
         },
         []() -> Node* {
             Node* video = nullptr;
             for (MenuItemSpriteExt* const button : find<MenuItemSpriteExt>(shown<ItemInfoPanel>().first()))
                 if (button->isVisible() && !dynamic_cast<ItemInfoSkipButton*>(button)) video = button;
             return video;
         },
         [] { return int{!item(0)->isProduceEmpty()}; }},
        {"energy",
         [] {
             enter(kLayerTypeRestaurant);
             tap(shown<MainTopCommonPanel>().first()->getMainPanel(kMainPanelEnergy));
             ASSERT_TRUE(awaitWindow<MergeEnergyStoreAlert>(2));
         },
         [] { return firstIn<CommonVideoItem>(window<MergeEnergyStoreAlert>()); },
         [] { return user().getEnergyData()->getEnergys(); },
         merge().getEnergyStoreData()->getVideoEnergyCount()},
        {"diamonds", enterStore,
         [] { return firstIn<CommonVideoItem>(shown<MergeStoreDiamondsPanel>().first()); },
         [] { return user().getDiamonds(); }, 3},
        {"box", enterStore,
         [] { return window<MergeStoreAlert>()->getSpecialsPanel()->getDailyBoxCell()->getPurchaseItem(); },
         [] { return merge().getTempInventoryData()->getItemCount(); }},
        {"offers", enterStore, [] { return shown<MergeStoreAdRefreshItem>().first(); },
         watched(kVideoAdStoreRefresh)},
        {"wheel",
         [] {
             enter(kLayerTypeRestaurant);
             tap(shown<VideoSpinMenuItem>().first());
             ASSERT_TRUE(awaitWindow<VideoSpinAlert>(2));
         },
         [] { return shown<SpinMenuItem>().first(); }, watched(kVideoAdSpin)},
    };
}

// Some platforms report a video as closed before they report it as complete.
TEST_F(VideosTest, PayOnceWhateverBecomesOfTheirScreen) {
    for (const bool isLate : {false, true}) {
        latePlayer();
        finishGuides();
        for (const Offer& offer : offers()) {
            SCOPED_TRACE(std::string(offer.name) + (isLate ? ", complete when its screen has gone" : ""));
            offer.open();
            watch(offer.button);
            const int before = offer.count();
            AdVideoCallback::adVideoDidDismiss(1);
            wait(1.2f);
            tap(kNowhere);
            Director::shared().events().keyReleased(KeyCode::Back);
            wait(0.2f);
            EXPECT_EQ(offer.count(), before);
            if (isLate) {
                wait(1);
                closeWindows();
                enter(kLayerTypeRestaurant);
            }
            AdVideoCallback::adVideoCompleted(1);
            AdVideoCallback::adVideoCompleted(1);
            wait(1);
            EXPECT_EQ(offer.count(), before + offer.paid);
            closeWindows();
        }
    }
}

// Phones show them with the game in the background, where it draws no frame, and the player may never come
// back to it.
TEST_F(VideosTest, PayBeforeThePlayerIsBackInTheGame) {
    for (const bool isKilled : {true, false}) {
        for (const Offer& offer : offers()) {
            SCOPED_TRACE(std::string(offer.name) + (isKilled ? ", killed" : ""));
            latePlayer();
            finishGuides();
            offer.open();
            watch(offer.button);
            const int before = offer.count();
            leaveApp();
            AdVideoCallback::adVideoCompleted(1);
            if (isKilled) {
                Director::shared().shutDown();
                DataManager::forget();
            }
            EXPECT_EQ(offer.count(), before + offer.paid);
            comeBack();
            if (isKilled) {
                launch();
                continue;
            }
            AdVideoCallback::adVideoDidDismiss(1);
            wait(2);
            EXPECT_EQ(offer.count(), before + offer.paid);
            closeWindows();
        }
    }
}

TEST_F(VideosTest, BurstABubbleInSightAlsoInTheNextKitchen) {
    latePlayer();
    finishGuides();
    const Offer bubble = offers().front();
    bubble.open();
    watch(bubble.button);
    enter(kLayerTypeRestaurant);
    enter(kLayerTypeMerge);
    tapTile(1);
    const MergeItemNode* const node = shown<MergeGameLayer>().first()->getBoard()->getMergeItemNode(0, 1);
    ASSERT_TRUE(node->isShownInBubble() && !shown<MergeItemTipPanel>().empty());
    AdVideoCallback::adVideoCompleted(1);
    wait(1.5f);
    EXPECT_FALSE(node->isShownInBubble());
    EXPECT_TRUE(shown<MergeItemTipPanel>().empty()) << "there is nothing left to pay for";
}

// He has all his energy and touches nothing.
TEST_F(VideosTest, AreAskedForAtHomeUntilTheyCome) {
    VirtualMachine::setOption("video", "unloadable");
    enter(kLayerTypeRestaurant);
    while (AdManager::showAdVideo(true)) wait(10);
    AdManager::prepareAdVideo();
    wait(20);
    ASSERT_FALSE(AdManager::isAdVideoCached(true));
    VirtualMachine::setOption("video", "silent");
    EXPECT_TRUE(until([] { return AdManager::isAdVideoCached(true); }));
}

// The first one's report comes when the second has begun: before that is shown, or while it plays.
TEST_F(VideosTest, PayBothWhenTheirReportsCross) {
    for (const bool isShown : {false, true}) {
        latePlayer();
        finishGuides();
        const std::vector<Offer> all = offers();
        for (const Offer& offer : std::span(all).subspan(2)) {  // items of the board need no second one
            SCOPED_TRACE(std::string(offer.name) + (isShown ? ", shown" : ""));
            offer.open();
            watch(offer.button);
            const int before = offer.count();
            AdVideoCallback::adVideoDidDismiss(1);
            wait(2);
            watch(offer.button);
            if (isShown) AdVideoCallback::adVideoDidShow(1);
            AdVideoCallback::adVideoCompleted(1);
            wait(1);
            EXPECT_EQ(offer.count(), before + offer.paid);
            AdVideoCallback::adVideoCompleted(1);
            wait(1);
            EXPECT_EQ(offer.count(), before + 2 * offer.paid);
            closeWindows();
        }
    }
}

}  // namespace

#include <algorithm>
#include <optional>
#include <ostream>
#include <vector>

#include "data/Current.h"
#include "data/events/MergeEnergyStoreData.h"
#include "data/player/ValueData.h"
#include "debug/Gallery.h"
#include "debug/SampleItems.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "framework/view/TDScrollView.h"
#include "host/VirtualMachine.h"
#include "liveops/events/EventFixture.h"
#include "merge/iteminfo/ItemInfoPanel.h"
#include "platform/AdManager.h"
#include "platform/IAPManager.h"
#include "platform/TAEvents.h"
#include "support/BoardStand.h"
#include "ui/CommonItems.h"
#include "ui/MenuItemSpriteExt.h"
#include "ui/NodeUtil.h"
#include "ui/QuestionAlert.h"

using namespace engine;
using tandrel2d::TDScrollView;

namespace {

constexpr float kLongFrame = 0.1f, kOpening = 1.5f;
constexpr float kHasty = 3;    // seconds for which somebody taps on
constexpr float kFirm = 0.6f;  // of a press
constexpr float kRhythms[] = {0.05f, 0.2f, 0.3f, 0.4f, 0.5f};
constexpr int kRich = 100000;

// What some taps have cost.
struct Bill {
    int diamonds = 0, coins = 0;
    std::vector<IAPProductID> products{};  // that the store was asked for
    bool video = false;                    // that began

    bool isDue() const { return diamonds > 0 || coins > 0 || !products.empty() || video; }
    bool operator==(const Bill&) const = default;
};
void PrintTo(const Bill& bill, std::ostream* out) {
    *out << bill.diamonds << " diamonds, " << bill.coins << " coins, products:";
    for (const IAPProductID product : bill.products) *out << ' ' << product;
    if (bill.video) *out << ", a video";
}

class PricesTest : public EventFixture {
protected:
    static void SetUpTestSuite() { ASSERT_TRUE(host::VirtualMachine::start()); }
    // With a store that answers at once and may be asked again, and nothing that is reported later.
    void SetUp() override {
        host::VirtualMachine::setOption("data", VELMORRAND_HOST_DATA);
        host::VirtualMachine::setOption("writable", folder.path());
        host::VirtualMachine::setOption("network", "on");
        host::VirtualMachine::setOption("shop", "failed");
        host::VirtualMachine::setOption("video", "silent");
        setLogSink([](std::string_view) {});  // it tells all that is tapped
        EventFixture::SetUp();
        isDrawn = false;
    }
    void TearDown() override {
        EventFixture::TearDown();
        setLogSink({});
    }

    static void settle(float seconds) {
        for (; seconds > 0; seconds -= kLongFrame) frame(kLongFrame);
    }

    // The same player with the same luck as the last time.
    static void beginAgain() {
        Random::shared().seed(1);
        latePlayer();
        current::merge().getEnergyStoreData()->didPurchase();  // the first one is free
    }
    static void enterKitchen(const std::vector<BoardStand::Spot>& spots) {
        show(Node::create());
        beginAgain();
        finishGuides();
        BoardStand::fill(current::merge().getTilePageData(), spots);
        goTo(kLayerTypeMerge);
        EXPECT_TRUE(comes(isFree));
    }
    static std::vector<BoardStand::Spot> below(BoardStand::Spot above, BoardStand::Spot spot) {
        std::vector<BoardStand::Spot> spots(8);  // one more than a row
        spots.front() = above;
        spots.back() = spot;
        return spots;
    }
    static Vec2 tile(int row) {
        return shown<MergeGameLayer>().first()->getBoard()->getTilePositionForWorldSpace(row, 0);
    }
    static CommonDiamondsItem* panelPrice() {  // above an item
        return find<CommonDiamondsItem>(shown<MergeGameLayer>().first()).first();
    }
    static Vector<MenuItemSpriteExt*> open(const GalleryEntry& entry) {
        Node* const layer = Layer::create();
        show(layer);
        Gallery::show(entry, layer);
        AdManager::prepareAdVideo();
        settle(kOpening);
        return find<MenuItemSpriteExt>(layer);
    }

    static void bringIntoSight(const Node* button) {
        for (Node* node = button->getParent(); node; node = node->getParent())
            if (auto* const list = dynamic_cast<TDScrollView*>(node))
                list->scrollContainerPositionToCenter(
                    list->convertToContainerNodeSpace(NodeUtil::convertToWorldSpace(button)), 0.0f);
    }

    // Presses a button, and perhaps taps on in a rhythm.
    static Bill pay(const Node* button, int diamonds, std::optional<float> rhythm = {},
                    float press = kFrame) {
        if (!button) return {};
        current::diamonds().init(diamonds);
        current::coins().init(kRich);
        bringIntoSight(button);
        const Vec2 finger = NodeUtil::convertToWorldSpace(button);
        Bill bill;
        const bool hasVideo = AdManager::isAdVideoCached(true);
        const auto pressIt = [&](float seconds) {
            const Ptr<TAEventPay> before = IAPManager::sharedInstance()->getEventPay();
            down(finger);
            wait(seconds);
            up(finger);
            frame();
            const TAEventPay* const asked = IAPManager::sharedInstance()->getEventPay();
            if (asked != before) bill.products.push_back(asked->getProductID());
        };
        pressIt(press);
        for (float left = rhythm ? kHasty : 0; left > 0; left -= *rhythm) {
            wait(*rhythm);
            pressIt(kFrame);
        }
        bill.diamonds = diamonds - current::diamonds().getDiamonds();
        bill.coins = kRich - current::coins().getCoins();
        bill.video = hasVideo && !AdManager::isAdVideoCached(true);
        return bill;
    }
};

}  // namespace

// What he meant first is the only thing that he pays, however long he has pressed it.
TEST_F(PricesTest, WhoTapsOnPaysOnceForWhatWasTapped) {
    int priced = 0;
    for (const GalleryEntry& entry : Gallery::entries()) {
        beginAgain();
        std::vector<int> seen;  // of all its buttons
        const auto buttons = open(entry);
        for (int i = 0; i < buttons.size(); ++i)
            if (buttons[i]->isVisibleWithAncestors()) seen.push_back(i);
        for (const int i : seen) {
            if (!pay(open(entry).at(i), kRich).isDue()) continue;
            ++priced;
            const auto bill = [&](int diamonds, std::optional<float> rhythm) {
                beginAgain();
                return pay(open(entry).at(i), diamonds, rhythm, kFirm);
            };
            const Bill once = bill(kRich, {});
            const int tooFew = std::max(once.diamonds - 1, 0);
            for (const float rhythm : kRhythms) {
                SCOPED_TRACE(entry.name + ", button " + std::to_string(i) + " every " +
                             std::to_string(rhythm));
                EXPECT_EQ(bill(kRich, rhythm), once);
                EXPECT_EQ(bill(tooFew, rhythm), once.diamonds > 0 ? Bill{} : once);
            }
        }
    }
    EXPECT_GT(priced, 30);
}

// The windows of rewards, of the boost's help, of a new chef level and of the fire go with a tap anywhere.
TEST_F(PricesTest, WhoTapsAWindowAwayDoesNotPayForWhatLiesBelow) {
    const std::function<Node*()> prices[] = {
        [] {
            open(*Gallery::find("EnergyStore"));
            return shown<CommonDiamondsItem>().first();
        },
        [] {
            MergeTilePageData& page = *current::merge().getTilePageData();
            BoardStand::fill(&page, {{601, 6}});
            sample::empty(page.getItemData(0, 0));
            goTo(kLayerTypeMerge);
            EXPECT_TRUE(comes(isFree));
            tap(shown<MergeItemNode>().first());
            return shown<ItemInfoPanel>().first()->getSkipCoolDownButton();
        },
    };
    for (const auto& price : prices)
        for (const char* const name : {"ClaimRewards", "EnergyBoostHelpX2", "LevelUp", "FlambeChef"})
            for (const float rhythm : kRhythms) {
                SCOPED_TRACE(name + (" every " + std::to_string(rhythm)));
                show(Node::create());  // no screen looks at the player before
                beginAgain();
                finishGuides();
                const Node* const button = price();
                const Ptr<AlertBoard> cover = Gallery::createAlert(*Gallery::find(name));
                cover->showInNode(shown<LayerBoard>().first(), true);
                for (int left = 3; left > 0; left -= !cover->isRunning())
                    ASSERT_EQ(pay(button, kRich, rhythm), Bill{});
                settle(1);
                EXPECT_TRUE(pay(button, kRich).isDue()) << "now he means it";
            }
}

TEST_F(PricesTest, WhoDrumsAWindowAwayWithBothThumbsPaysNothing) {
    for (const char* const name : {"ClaimRewards", "EnergyBoostHelpX2", "LevelUp", "FlambeChef"})
        for (const float rhythm : {0.05f, 0.1f, 0.15f}) {
            SCOPED_TRACE(name + (" every " + std::to_string(rhythm)));
            settle(1);
            beginAgain();
            open(*Gallery::find("EnergyStore"));
            current::diamonds().init(kRich);
            const Vec2 price = NodeUtil::convertToWorldSpace(shown<CommonDiamondsItem>().first());
            Gallery::createAlert(*Gallery::find(name))->showInNode(shown<LayerBoard>().first(), true);
            for (float left = 2 * kHasty; left > 0; left -= 2 * rhythm)
                for (const Vec2 thumb : {price, price - Vec2{200, 0}}) {
                    tap(thumb);
                    wait(rhythm);
                }
            EXPECT_EQ(current::diamonds().getDiamonds(), kRich);
        }
}

// The panel of what lies below it puts its price where the generator was.
TEST_F(PricesTest, WhoSlipsFromAGeneratorBuysNoBubble) {
    for (const int tapsBefore : {0, 1, 3})
        for (const float rhythm : kRhythms) {
            SCOPED_TRACE(std::to_string(tapsBefore) + " taps before, every " + std::to_string(rhythm));
            enterKitchen(below({601, 6}, {1001, 5, kItemUnlocked, true}));
            current::diamonds().init(kRich);
            const Vec2 generator = tile(0), edge = (generator + tile(1)) / 2 - Vec2{0, 5};
            const auto tapOn = [rhythm](Vec2 at) {
                tap(at);
                wait(rhythm);
            };
            for (int i = 0; i < tapsBefore; ++i) tapOn(generator);
            tapOn(edge);
            ASSERT_TRUE(panelPrice());
            for (float left = kHasty; left > 0; left -= rhythm) tapOn(generator);
            EXPECT_EQ(current::diamonds().getDiamonds(), kRich);
            settle(1);
            EXPECT_TRUE(pay(panelPrice(), kRich).isDue()) << "now he means it";
        }
}

TEST_F(PricesTest, WhoGoesOnFromAGeneratorToABubbleOrABoxNeedNotWait) {
    constexpr BoardStand::Spot kBubble{1001, 5, kItemUnlocked, true}, kLockedBox{407, 1};
    for (const BoardStand::Spot& spot : {kBubble, kLockedBox}) {
        SCOPED_TRACE(spot.itemID);
        enterKitchen(below({601, 6}, spot));
        for (const int row : {0, 0, 0, 1, 1, 1}) {
            tap(tile(row));
            wait(0.3f);
        }
        EXPECT_TRUE(pay(panelPrice(), kRich).isDue());
    }
}

// The question whether it may change, which can't be taken back, opens over it.
TEST_F(PricesTest, WhoTapsOnAtAnItemAgreesToNothing) {
    constexpr int kAgree = 5 * 7 + 1;  // the tile below that answer
    std::vector<BoardStand::Spot> spots(kAgree + 1);
    spots[kAgree] = {1001, 6};
    for (const float rhythm : kRhythms) {
        SCOPED_TRACE(rhythm);
        enterKitchen(spots);
        settle(10);  // it may not change at once
        const Ptr<MergeItemNode> item = shown<MergeItemNode>().first();
        const Vec2 finger = NodeUtil::convertToWorldSpace(item);
        for (float left = kHasty; left > 0; left -= rhythm) {
            tap(finger);
            wait(rhythm);
        }
        ASSERT_TRUE(isOpen<QuestionAlert>());
        settle(1);
        EXPECT_EQ(item->getItemID(), 1001);
        tap(finger);
        settle(2);
        EXPECT_NE(item->getItemID(), 1001) << "now he means it";
    }
}

// He knows where the price will be.
TEST_F(PricesTest, WhoTapsWhileAWindowOpensIsHeardAsSoonAsItAnswers) {
    for (const char* const name : {"EnergyStore", "Store"})
        for (const float rhythm : kRhythms) {
            SCOPED_TRACE(name + (" every " + std::to_string(rhythm)));
            beginAgain();
            open(*Gallery::find(name));
            const CommonDiamondsItem* const price = shown<CommonDiamondsItem>().first();
            const Vec2 finger = NodeUtil::convertToWorldSpace(price);
            const int once = pay(price, kRich).diamonds;
            settle(1);
            beginAgain();
            current::diamonds().init(kRich);
            Node* const layer = Layer::create();
            show(layer);
            Gallery::show(*Gallery::find(name), layer);
            wait(0.1f);
            for (float left = kHasty; left > 0; left -= rhythm) {
                tap(finger);
                wait(rhythm);
            }
            EXPECT_EQ(kRich - current::diamonds().getDiamonds(), once);
        }
}

TEST_F(PricesTest, WhoTapsWhileAWindowLeavesIsHeardAsSoonAsItHasGone) {
    for (const float rhythm : kRhythms) {
        SCOPED_TRACE(rhythm);
        beginAgain();
        open(*Gallery::find("EnergyStore"));
        const CommonDiamondsItem* const price = shown<CommonDiamondsItem>().first();
        const Ptr<AlertBoard> cover = Gallery::createAlert(*Gallery::find("GeneratorInfo"));
        cover->showInNode(shown<LayerBoard>().first(), true);
        settle(kOpening);
        cover->dismissAlert();
        EXPECT_TRUE(pay(price, kRich, rhythm).isDue());
    }
}

// A tap that only stops a list, or misses the button, has met nothing.
TEST_F(PricesTest, WhoHasMetNothingAtAPriceIsHeardThere) {
    open(*Gallery::find("Store"));
    const CommonDiamondsItem* const price = shown<CommonDiamondsItem>().first();
    bringIntoSight(price);
    const Vec2 finger = NodeUtil::convertToWorldSpace(price), beside{0, 35};
    const TDScrollView* const shelves = shown<TDScrollView>().first();
    drag(finger, finger + Vec2{0, 200}, 0.1f);
    ASSERT_TRUE(shelves->isCoasting());
    tap(finger);
    ASSERT_FALSE(shelves->isCoasting());
    EXPECT_TRUE(pay(price, kRich).isDue());

    beginAgain();
    open(*Gallery::find("EnergyStore"));
    tap(NodeUtil::convertToWorldSpace(shown<CommonDiamondsItem>().first()) + beside);
    EXPECT_TRUE(pay(shown<CommonDiamondsItem>().first(), kRich).isDue());
}

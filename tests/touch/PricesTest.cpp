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

using namespace engine;
using tandrel2d::TDScrollView;

namespace {

constexpr float kLongFrame = 0.1f, kOpening = 1.5f;
constexpr float kHasty = 3;  // seconds for which somebody taps on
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

    // Taps a button, and perhaps taps on in a rhythm.
    static Bill pay(const Node* button, int diamonds, std::optional<float> rhythm = {}) {
        if (!button) return {};
        current::diamonds().init(diamonds);
        current::coins().init(kRich);
        bringIntoSight(button);
        const Vec2 finger = NodeUtil::convertToWorldSpace(button);
        Bill bill;
        const bool hasVideo = AdManager::isAdVideoCached(true);
        const auto tapIt = [&] {
            const Ptr<TAEventPay> before = IAPManager::sharedInstance()->getEventPay();
            tap(finger);
            const TAEventPay* const asked = IAPManager::sharedInstance()->getEventPay();
            if (asked != before) bill.products.push_back(asked->getProductID());
        };
        tapIt();
        for (float left = rhythm ? kHasty : 0; left > 0; left -= *rhythm) {
            wait(*rhythm);
            tapIt();
        }
        bill.diamonds = diamonds - current::diamonds().getDiamonds();
        bill.coins = kRich - current::coins().getCoins();
        bill.video = hasVideo && !AdManager::isAdVideoCached(true);
        return bill;
    }
};

}  // namespace

// What he meant first is the only thing that he pays.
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
                return pay(open(entry).at(i), diamonds, rhythm);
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

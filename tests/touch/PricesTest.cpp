#include <algorithm>
#include <optional>
#include <ostream>
#include <vector>

#include "data/Current.h"
#include "data/events/MergeEnergyStoreData.h"
#include "data/player/ValueData.h"
#include "debug/Gallery.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "framework/view/TDScrollView.h"
#include "host/VirtualMachine.h"
#include "liveops/events/EventFixture.h"
#include "platform/IAPManager.h"
#include "platform/TAEvents.h"
#include "ui/MenuItemSpriteExt.h"
#include "ui/NodeUtil.h"

using namespace engine;
using tandrel2d::TDScrollView;

namespace {

constexpr float kLongFrame = 0.1f, kOpening = 1.5f;
constexpr int kRich = 100000;

// What some taps have cost.
struct Bill {
    int diamonds = 0, coins = 0;
    std::vector<IAPProductID> products{};  // that the store was asked for

    bool isDue() const { return diamonds > 0 || coins > 0 || !products.empty(); }
    bool operator==(const Bill&) const = default;
};
void PrintTo(const Bill& bill, std::ostream* out) {
    *out << bill.diamonds << " diamonds, " << bill.coins << " coins, products:";
    for (const IAPProductID product : bill.products) *out << ' ' << product;
}

class PricesTest : public EventFixture {
protected:
    // With a store that answers at once and may be asked again, and nothing that is reported later.
    void SetUp() override {
        ASSERT_TRUE(host::VirtualMachine::start());
        host::VirtualMachine::setOption("data", VELMORRAND_HOST_DATA);
        host::VirtualMachine::setOption("writable", folder.path());
        host::VirtualMachine::setOption("network", "on");
        host::VirtualMachine::setOption("shop", "failed");
        host::VirtualMachine::setOption("video", "unloadable");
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
        settle(kOpening);
        return find<MenuItemSpriteExt>(layer);
    }

    static void bringIntoSight(const Node* button) {
        for (Node* node = button->getParent(); node; node = node->getParent())
            if (auto* const list = dynamic_cast<TDScrollView*>(node))
                list->scrollContainerPositionToCenter(
                    list->convertToContainerNodeSpace(NodeUtil::convertToWorldSpace(button)), 0.0f);
    }

    // Taps a button, and perhaps its place once more.
    static Bill pay(const Node* button, int diamonds, std::optional<float> again = {}) {
        if (!button) return {};
        current::diamonds().init(diamonds);
        current::coins().init(kRich);
        bringIntoSight(button);
        const Vec2 finger = NodeUtil::convertToWorldSpace(button);
        Bill bill;
        const auto tapIt = [&] {
            const Ptr<TAEventPay> before = IAPManager::sharedInstance()->getEventPay();
            tap(finger);
            const TAEventPay* const asked = IAPManager::sharedInstance()->getEventPay();
            if (asked != before) bill.products.push_back(asked->getProductID());
        };
        tapIt();
        if (again) {
            wait(*again);
            tapIt();
        }
        bill.diamonds = diamonds - current::diamonds().getDiamonds();
        bill.coins = kRich - current::coins().getCoins();
        return bill;
    }
};

}  // namespace

// The second tap comes faster than anybody can see what the first one has done.
TEST_F(PricesTest, ADoubleTapPaysOnceForWhatWasTapped) {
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
            const auto bill = [&](int diamonds, std::optional<float> again) {
                beginAgain();
                return pay(open(entry).at(i), diamonds, again);
            };
            const Bill once = bill(kRich, {});
            const int tooFew = std::max(once.diamonds - 1, 0);
            for (const float pause : {0.05f, 0.15f, 0.25f, 0.35f}) {
                SCOPED_TRACE(entry.name + ", button " + std::to_string(i) + " after " +
                             std::to_string(pause));
                EXPECT_EQ(bill(kRich, pause), once);
                EXPECT_EQ(bill(tooFew, pause), once.diamonds > 0 ? Bill{} : once);
            }
        }
    }
    EXPECT_GT(priced, 30);
}

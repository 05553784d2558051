/*
 * Follows rewards from the moment they are shown to the moment the player owns them. The first
 * half shows ClaimRewardsLayer on a stage and checks its layout, its taps and its removal. The
 * second half puts pending transactions into the player's purchases with buy() and lets Shop, an
 * IAPAlert for diamonds, hand them over by event or through checkPendingTransaction(). The tests
 * wait between steps because taps are ignored at first and purchases are handled after their
 * event.
 */
#include "common/Player.h"
#include "config/IAPProductCfg.h"
#include "data/Current.h"
#include "data/player/ValueData.h"
#include "framework/event/TDEventCenter.h"
#include "platform/IAPCallback.h"
#include "platform/IAPManager.h"
#include "player/Find.h"
#include "support/GameFixture.h"
#include "ui/ClaimChestLayer.h"
#include "ui/DiscountNode.h"
#include "ui/IAPAlert.h"
#include "ui/Languages.h"
#include "ui/PurchaseAlert.h"
#include "ui/UISpineLoader.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr IAPProductID kDiamonds = 1, kPrereg = 101, kEndless = 401;

// Sells diamonds only.
class Shop : public IAPAlert {
public:
    static Shop* create() { return createAlert<Shop>(); }
    // What is refused here must stay pending, as the purchases of kEndless below show.
    bool isCanHandleProduct(IAPProductCfg* product) override { return product->isMergeStoreDiamonds(); }
};

class RewardMomentsTest : public GameFixture {
protected:
    void SetUp() override {
        GameFixture::SetUp();
        // A fresh stage for each test, so that no children left on it means the layers have gone.
        stage = Layer::create();
        GameFixture::show(stage);
    }

    static Vector<Reward*> coins(int count) {
        Vector<Reward*> rewards;
        // Counts run from 1 upwards, so that the rewards can be told apart and their order
        // checked.
        for (int i = 0; i < count; ++i) rewards.append(Reward::create(kRewardCoin, i + 1));
        return rewards;
    }

    IAPTransaction* buy(const std::string& id, IAPProductID product, int quantity = 1) {
        IAPTransaction* const transaction = IAPTransaction::create(id, product);
        transaction->setQuantity(quantity);
        // A purchase that is paid but not handed over carries this flag and is also listed with
        // the player's purchases.
        transaction->setIsPending(true);
        purchases().addPending(transaction);
        bought.append(transaction);
        return transaction;
    }
    static AppPurchase& purchases() { return *DataManager::sharedAppPurchase(); }
    static int diamonds() { return Player::current().getDiamonds(); }

    Node* stage = nullptr;
    Vector<IAPTransaction*> bought;
};

// --- Claiming ---

TEST_F(RewardMomentsTest, RewardsStandInRowsOfFour) {
    // Neighbours are 380 apart, rows 420, and each row is centred by itself. Five are split into 3
    // and 2, not 4 and 1; nine become 4, 4 and 1.
    const struct {
        int count;
        std::vector<Vec2> places;  // from the middle
    } cases[] = {{1, {{0, 0}}},
                 {4, {{-570, 0}, {-190, 0}, {190, 0}, {570, 0}}},
                 {5, {{-380, 210}, {0, 210}, {380, 210}, {-190, -210}, {190, -210}}},
                 {6, {{-570, 210}, {-190, 210}, {190, 210}, {570, 210}, {-190, -210}, {190, -210}}},
                 {9,
                  {{-570, 420},
                   {-190, 420},
                   {190, 420},
                   {570, 420},
                   {-570, 0},
                   {-190, 0},
                   {190, 0},
                   {570, 0},
                   {0, -420}}}};
    for (const auto& [count, places] : cases) {
        ClaimRewardsLayer* const layer = ClaimRewardsLayer::create(coins(count));
        layer->showInNode(stage, true);
        const Vector<RewardNode*> nodes = find<RewardNode>(layer);
        ASSERT_EQ(nodes.size(), places.size());
        for (int i = 0; i < count; ++i) {
            // Measured from the middle of the parent and turned into design units, so the table
            // holds on all screens.
            const Vec2 place =
                (nodes[i]->getPosition() - nodes[i]->getParent()->getContentSize().corner() / 2) *
                kDesignScale;
            EXPECT_NEAR(place.distance(places[i]), 0, 0.01f) << count << ", " << i;
        }
    }
}

TEST_F(RewardMomentsTest, OneTapClaimsWhatIsShown) {
    ClaimRewardsLayer* const layer = ClaimRewardsLayer::create(coins(3));
    int claimed = 0;
    std::vector<int> flown;
    layer->claimCallback = [&](Ref*) { ++claimed; };
    layer->collectRewardCallback = [&](Vec2, Reward* reward) { flown.push_back(reward->getCount()); };
    layer->showInNode(stage, true);
    wait(0.5f);
    tap(Vec2{50, 50});
    EXPECT_EQ(claimed, 0) << "they are still coming";
    layer->onKeyBackClicked();
    wait(0.5f);
    tap(Vec2{50, 50});
    tap(Vec2{50, 50});
    // One claim in all, from the back key and three taps.
    EXPECT_EQ(claimed, 1);
    // Each reward flies once, in the order given.
    EXPECT_EQ(flown, (std::vector{1, 2, 3}));
    EXPECT_TRUE(until([&] { return stage->getChildrenCount() == 0; }, 0.5f));
}

TEST_F(RewardMomentsTest, WithoutAFlightTheCountersShowTheNewAmounts) {
    Reward* const reward = Reward::create(kRewardCoin, 5);
    const int before = current::coins().getCoins();
    // The coins are added, but the number on display lags behind until the claim.
    current::user().addReward(reward, {.display = true});
    // No collectRewardCallback is set, so nothing flies and the tap itself has to bring the
    // display up to date.
    ClaimRewardsLayer::create(reward)->showInNode(stage, true);
    wait(1);
    EXPECT_EQ(current::coins().getDisplayCoins(), before);
    tap(Vec2{50, 50});
    EXPECT_EQ(current::coins().getDisplayCoins(), before + 5);
}

// The title must be seen, and the rewards must not reach the hint to tap.
TEST_F(RewardMomentsTest, ManyRewardsShrinkWithTheirTitle) {
    // One, three and six rows of four at most.
    for (const int count : {3, 9, 24}) {
        SCOPED_TRACE(count);
        ClaimRewardsLayer* const layer = ClaimRewardsLayer::create(coins(count));
        layer->setSubtitle("What was left");
        layer->showInNode(stage, true);
        wait(1);
        const float height = Director::shared().getWinSize().height;
        for (LabelExt* const text : find<LabelExt>(layer)) {
            // The middle of each text must keep 60 design units to the upper edge of the screen.
            const Vec2 middle = NodeUtil::convertToWorldSpace(text);
            EXPECT_LT(middle.y + design(60), height) << text->getString();
        }
        // The last reward stands in the lowest row, so the others cannot be nearer to the hint.
        const Vec2 last = NodeUtil::convertToWorldSpace(find<RewardNode>(layer).last());
        EXPECT_GT(last.y, design(350));
        layer->dismissAlert();
        wait(0.5f);
    }
}

TEST_F(RewardMomentsTest, AChestOpensAndLeavesAtAnyMoment) {
    // Counted in frames. At 10, 30, 50 and so on the layer is dismissed; at 0, 20, 40 its whole
    // stage is replaced while it is still busy.
    for (int moment = 0; moment < 150; moment += 10) {
        for (const bool isPack : {true, false}) {
            UISpineAnimation* const chest = UISpineLoader::sharedInstance()->getAnimation(kSpineBoxReward);
            chest->setPosition(Vec2{100, 100});
            AlertBoard* const layer =
                isPack ? ClaimPreregPackLayer::create(coins(5)) : ClaimRewardsLayer::create(coins(5), chest);
            layer->showInNode(stage, true);
            for (int i = 0; i < moment; ++i) frame();
            if (moment % 20) layer->dismissAlert();
            else GameFixture::show(stage = Layer::create());
            wait(1.5f);
            ASSERT_EQ(stage->getChildrenCount(), 0) << moment;
        }
    }
}

// --- Purchases ---

TEST_F(RewardMomentsTest, AWindowHandsOverWhatItSells) {
    // Held because the window leaves the stage after its sale and is still asked afterwards.
    const Ptr<Shop> shop = Shop::create();
    int calls = 0;
    shop->didPurchaseCallback = [&](IAPTransaction*) { ++calls; };
    shop->showInNode(stage, true);
    const int before = diamonds();
    // Not a product of this window: the event must neither finish the purchase nor close the shop.
    IAPTransaction* const other = buy("A", kEndless);
    TDEventCenter::sharedInstance()->postEvent(kIAPCallbackEventPurchaseCompleted, other);
    wait(0.2f);
    EXPECT_TRUE(other->isPending());
    EXPECT_FALSE(shop->isPurchaseSuccess());

    IAPTransaction* const own = buy("B", kDiamonds);
    TDEventCenter::sharedInstance()->postEvent(kIAPCallbackEventPurchaseCompleted, own);
    EXPECT_TRUE(own->isPending()) << "not within the event";
    // The purchase is handed over in a later frame, after postEvent() has returned.
    wait(0.2f);
    EXPECT_FALSE(own->isPending());
    EXPECT_GT(diamonds(), before);
    EXPECT_EQ(calls, 1);
    EXPECT_TRUE(shop->isDidDismiss());
}

TEST_F(RewardMomentsTest, ACancelledPurchaseIsTold) {
    const Ptr<Shop> shop = Shop::create();
    shop->showInNode(stage, true);
    // A failed purchase comes with its product, a completed one with its transaction.
    TDEventCenter::sharedInstance()->postEvent(kIAPCallbackEventPurchaseFailed,
                                               IAPManager::sharedInstance()->getProduct(kDiamonds));
    wait(0.2f);
    EXPECT_EQ(find<PurchaseAlert>(shop.get()).size(), 1u);
}

TEST_F(RewardMomentsTest, EarlierPurchasesAreShownOneAfterTheOther) {
    buy("A", kDiamonds);
    buy("B", kDiamonds + 1);
    IAPTransaction* const other = buy("C", kEndless);
    // A number without a product behind it.
    IAPTransaction* const unknown = buy("D", 99999);
    // Already handed over but still listed; it must be dropped without being shown.
    buy("E", kDiamonds)->setIsPending(false);
    const Ptr<Shop> shop = Shop::create();
    shop->showInNode(stage, true);
    wait(1);
    // Asked again while the first purchase is on screen, which must not open a second layer on
    // top.
    shop->checkPendingTransaction();
    for (int i = 0; i < 2; ++i) {
        ASSERT_EQ(find<PurchaseSuccessLayer>(shop.get()).size(), 1u) << i;
        // Taps count once the rewards have arrived, so each layer gets its second before it is
        // tapped away and the next one follows.
        wait(1);
        tap(Vec2{50, 50});
        wait(0.5f);
    }
    EXPECT_EQ(find<PurchaseSuccessLayer>(shop.get()).size(), 0u);
    const TDDictionary* const pending = purchases().getPendingTransactions();
    // A and B have been shown and E was done before, which leaves C for another window and D.
    EXPECT_EQ(pending->count(), 2) << "only what is done is dropped";
    EXPECT_EQ(pending->at("C"), other);
    EXPECT_EQ(pending->at("D"), unknown) << "its product may become known";
}

TEST_F(RewardMomentsTest, APurchaseShowsAllThatWasPaidFor) {
    const int each = IAPManager::sharedInstance()->getProductCfg(kDiamonds)->getRewardCount(kRewardDiamond);
    ClaimRewardsLayer* const layer = PurchaseSuccessLayer::createIAPTransaction(buy("A", kDiamonds, 3));
    layer->showInNode(stage, true);
    // A quantity of 3 gives one node with three times the reward, not three nodes.
    EXPECT_EQ(find<RewardNode>(layer).first()->getCount(), 3 * each);
    // The pack of kPrereg gets a layer of its own kind.
    EXPECT_TRUE(
        dynamic_cast<ClaimPreregPackLayer*>(PurchaseSuccessLayer::createIAPTransaction(buy("B", kPrereg))));
    // Even without a transaction there is a layer to show.
    EXPECT_TRUE(PurchaseSuccessLayer::createIAPTransaction(nullptr));
}

TEST_F(RewardMomentsTest, ChineseTellsWhatIsLeftOfThePrice) {
    // Puts a space behind each text, hence the one at the end of the expected strings.
    const auto told = [](int percent) {
        std::string texts;
        for (LabelExt* const label : find<LabelExt>(DiscountNode::create(percent)))
            texts += label->getString() + " ";
        return texts;
    };
    EXPECT_EQ(told(30), "30% OFF ");
    const InLanguage chinese(kLanguageSimplifiedChinese);
    // Told in tenths of the price still to pay: 30 percent off leaves 70, so 7; 25 leaves 75, so
    // 7.5; 95 leaves 5, so 0.5.
    EXPECT_EQ(told(30), "7折 ");
    EXPECT_EQ(told(25), "7.5折 ");
    EXPECT_EQ(told(95), "0.5折 ");
}

}  // namespace

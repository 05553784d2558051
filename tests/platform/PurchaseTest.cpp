/*
 * Follows a purchase from the store's report to the reward in the player's save, through restarts,
 * late answers and failed writes. report() plays the store, which records a pending transaction;
 * takeOver() plays a main scene and hands what is pending to IAPCallback, which has the player
 * complete it. The reward lands in the Buyer's file and the transaction in the app's record, so
 * many tests call restart() to see whether the two still agree. The last tests look at cancelling,
 * at the short form of a saved transaction and at price texts.
 */
#include <filesystem>
#include <fstream>

#include "common/FileConfig.h"
#include "common/Player.h"
#include "common/Records.h"
#include "common/Scenes.h"
#include "config/IAPProductCfg.h"
#include "engine/base/Clock.h"
#include "engine/base/GameThread.h"
#include "engine/support/EarlyEnd.h"
#include "framework/event/TDEventCenter.h"
#include "platform/IAPCallback.h"
#include "platform/IAPManager.h"
#include "platform/Installation.h"
#include "platform/TAEvents.h"

using namespace tandrel2d;

namespace {

// A player who only counts, with a save file of its own.
class Buyer : public SavedRecord, public Player {
public:
    Buyer() : SavedRecord(FileConfig::kDataFileName_UserData) {}
    int getDiamonds() override { return diamonds; }
    bool isPaid() override { return purchases > 0; }
    bool completePurchase(IAPTransaction* transaction) override {
        // What is not a diamond counts as a coin, which is enough for the products of the fixture.
        for (const Reward* reward : transaction->getRewards())
            (reward->getType() == kRewardDiamond ? diamonds : coins) += reward->getCount();
        ++purchases;
        dataChanged();
        return true;
    }
    void saveAll() override {
        // The set stays open over both saves. The reward is in the player's file and the pending
        // transaction in the app's record, so one written without the other would lose a purchase
        // or give it twice.
        SaveSet set;
        save();
        AppData::shared()->save();
    }
    void encodeWithCoder(TDCoder* coder) override {
        coder->encodeIntForKey(diamonds, "d");
        coder->encodeIntForKey(coins, "c");
        coder->encodeIntForKey(purchases, "p");
    }
    void initWithCoder(TDCoder* coder) override {
        diamonds = coder->decodeIntForKey("d");
        coins = coder->decodeIntForKey("c");
        purchases = coder->decodeIntForKey("p");
    }

    int diamonds = 0, coins = 0, purchases = 0;
};

class Purchase : public Installation {
protected:
    // The base class has started the app already; restart() does so again, this time together with
    // a buyer. The listener comes after it, and its callbacks hold this, so the destructor has to
    // remove them.
    Purchase() {
        restart();
        for (const char* event : {kIAPCallbackEventPurchaseCompleted, kIAPCallbackEventPurchaseFailed,
                                  kIAPCallbackEventPendingPurchaseCompleted})
            TDEventCenter::sharedInstance()->addListener(
                event, &listener, [this](TDEvent* event) { events.push_back(event->getName()); });
    }
    ~Purchase() override { TDEventCenter::sharedInstance()->removeListener(&listener); }

    void restart() {
        start();
        // Assigning the new buyer directly would build it while the old one is still held. Letting
        // go first keeps two players from existing side by side.
        buyer = nullptr;
        buyer = engine::make<Buyer>();
        buyer->load();
    }
    AppPurchase& purchases() { return *app->getAppPurchase(); }

    // What a main scene does with purchases that wait.
    void takeOver() {
        // The loop runs over a copy of the dictionary, because a completed transaction leaves the
        // pending ones while the loop is still going.
        if (const TDDictionary* pending = purchases().getPendingTransactions())
            for (const auto& [id, transaction] : TDDictionary(pending))
                IAPCallback::handlePendingTransaction(static_cast<IAPTransaction*>(transaction.get()));
    }
    int countPending() {
        const TDDictionary* pending = purchases().getPendingTransactions();
        // There may be no dictionary at all, which counts as nothing pending.
        return pending ? pending->count() : 0;
    }

    engine::Ptr<Buyer> buyer;
    engine::Ref listener;
    std::vector<std::string> events;
};

bool report(const std::string& identifier, const std::string& transaction, int quantity = 1) {
    return IAPManager_Android::purchaseCompleted(identifier, transaction, quantity, false);
}

}  // namespace

TEST_F(Purchase, WaitsUntilSomebodyShowsItAndIsGivenOnce) {
    EXPECT_TRUE(report("diamonds", "T", 2));
    EXPECT_EQ(events, std::vector<std::string>{kIAPCallbackEventPurchaseCompleted});
    // The report alone gives nothing; the reward waits for takeOver().
    EXPECT_EQ(buyer->diamonds, 0);

    restart();
    EXPECT_FALSE(report("diamonds", "T", 2)) << "the store tells it again";
    takeOver();
    // The second call finds nothing left to give. Two packs of 50 diamonds make 100, not 200.
    takeOver();
    EXPECT_EQ(buyer->diamonds, 100);
    EXPECT_TRUE(app->getAppInfo()->isAdRemoved());
    // One event came from the first report and one from the completion. The refused report sent
    // none, and restart() does not clear the list.
    EXPECT_EQ(events.size(), 2u);
    EXPECT_EQ(events.back(), kIAPCallbackEventPendingPurchaseCompleted);

    restart();
    EXPECT_FALSE(report("diamonds", "T"));
    takeOver();
    EXPECT_EQ(buyer->diamonds, 100);
    EXPECT_TRUE(purchases().isOnlyOnePurchase());
    // The quantity -3 is raised to 1, so the new number "U" adds one pack: 100 + 50 = 150.
    EXPECT_TRUE(report("diamonds", "U", -3)) << "another purchase, of one at least";
    takeOver();
    EXPECT_EQ(buyer->diamonds, 150);
}

TEST_F(Purchase, OfThePreregistrationPackKeepsAdvertising) {
    report("prereg", "T");
    takeOver();
    EXPECT_EQ(buyer->coins, 10);
    // The diamonds of the test above switch the advertising off; this pack, which has no price in
    // the table, must not.
    EXPECT_FALSE(app->getAppInfo()->isAdRemoved());
}

// A main scene completes a purchase as soon as it hears of it.
TEST_F(Purchase, IsOnRecordBeforeAnybodyHearsOfIt) {
    TDEventCenter::sharedInstance()->addListener(
        kIAPCallbackEventPurchaseCompleted, &listener, [this](TDEvent* event) {
            // This listener completes the purchase inside the event. "T" must be on record by
            // then, or a kill right after the reward would let the store's next report give it
            // again.
            EXPECT_TRUE(purchases().isAlreadyRewarded("T"));
            IAPCallback::handlePendingTransaction(static_cast<IAPTransaction*>(event->getUserData()));
        });
    report("diamonds", "T");
    restart();
    EXPECT_FALSE(report("diamonds", "T"));
    takeOver();
    EXPECT_EQ(buyer->diamonds, 50);
}

TEST_F(Purchase, OfSeveralProductsIsSavedAsOne) {
    const std::vector<std::string> identifiers{"diamonds", "sale", "prereg"};
    int countAtFirstEvent = 0;
    TDEventCenter::sharedInstance()->addListener(
        kIAPCallbackEventPurchaseCompleted, &listener, [&](TDEvent*) {
            // The restart drops what is not on disk while the report is still under way. Three
            // pending transactions after it prove that the three products were saved before the
            // first event. Later events find the count above 0 and do not restart.
            if (countAtFirstEvent == 0) restart();  // killed in the middle of the report
            countAtFirstEvent = std::max(countAtFirstEvent, countPending());
        });
    EXPECT_TRUE(IAPManager_Android::purchaseCompleted(identifiers, "T", 1, false));
    EXPECT_EQ(countAtFirstEvent, 3);
    // One number from the store covers three products. The first keeps it, the others get "-1" and
    // "-2", so that each can be pending and completed by itself.
    for (const char* id : {"T", "T-1", "T-2"})
        EXPECT_TRUE(purchases().getPendingTransactions()->contains(id)) << id;
    // Three transactions, but still one purchase by the player.
    EXPECT_TRUE(purchases().isOnlyOnePurchase());
    EXPECT_FALSE(IAPManager_Android::purchaseCompleted(identifiers, "T", 1, false));
    takeOver();
    // The sum of the three products: 50 + 1 diamonds, and below 5 + 10 coins.
    EXPECT_EQ(buyer->diamonds, 51);
    EXPECT_EQ(buyer->coins, 15);
    EXPECT_FALSE(IAPManager_Android::purchaseCompleted(std::vector<std::string>(), "U", 1, false));
}

// Promotion codes have none, for example.
TEST_F(Purchase, WithoutANumberIsKeptAndGivenLikeAnyOther) {
    // Without a number a repeated report cannot be told from a new purchase. Both are accepted,
    // which makes 2 * 50 diamonds.
    for (int code = 0; code < 2; ++code) EXPECT_TRUE(report("diamonds", ""));
    restart();
    takeOver();
    EXPECT_EQ(buyer->diamonds, 100);
}

// The store answers in another run.
TEST_F(Purchase, BringsWhatStoodBesideThePriceThatWasTapped) {
    constexpr TAPayScene kOffer = kPaySceneSeasonPass, kShop = kPaySceneShop, kCancelled = kPaySceneNone;
    // Each case lists the taps in order, then the scene and the reward expected of a single
    // answer. A promise replaces the content of the product: the offer gives its 7 coins and no
    // diamonds, the shop the usual 50. The latest tap counts, and a cancel takes back only that
    // one, so offer, shop, cancel leads to the offer again.
    const struct {
        std::vector<TAPayScene> taps;
        TAPayScene scene;
        int coins, diamonds;
    } cases[] = {
        {{kOffer}, kOffer, 7, 0},
        {{kShop}, kShop, 0, 50},
        {{kOffer, kCancelled}, kPaySceneNone, 0, 50},
        {{kOffer, kShop}, kShop, 0, 50},  // the first was never answered
        {{kOffer, kShop, kCancelled}, kOffer, 7, 0},
    };
    const engine::Vector<Reward*> promised{Reward::create(kRewardCoin, 7)};
    IAPManager& shop = *IAPManager::sharedInstance();
    IAPProduct* const product = shop.getProduct(3);
    for (const auto& [taps, scene, coins, diamonds] : cases) {
        SCOPED_TRACE(testing::PrintToString(taps));
        // Each case begins without saved data, so that taps and rewards of the case before cannot
        // count.
        std::filesystem::remove_all(folder.path() + "Data");
        restart();
        for (const TAPayScene tapped : taps) {
            // In this list kPaySceneNone is not a tap but the moment when the store reports a
            // cancel.
            if (tapped == kCancelled) IAPCallback::purchaseFailed(product, kIAPErrorUserCancel);
            else
                shop.purchaseProduct(product, TAEventPay::create(product, tapped),
                                     tapped == kOffer ? promised : engine::Vector<Reward*>());
        }
        buyer->saveAll();
        // The taps must outlive this restart to be matched with the report, and the scene must
        // outlive the next one as part of the waiting transaction.
        restart();
        report("diamonds", "T");
        restart();
        EXPECT_EQ(purchases().getWaiting().first()->getPayScene(), scene);
        takeOver();
        EXPECT_EQ(buyer->coins, coins);
        EXPECT_EQ(buyer->diamonds, diamonds);
    }
}

// What comes months after the tap on an offer, without another one, is something else.
TEST_F(Purchase, ForgetsWhatWasPromisedWhenTheStoreStaysSilent) {
    engine::Clock::shared().driveByHand();
    constexpr double kDay = 24 * 60 * 60;
    IAPManager& shop = *IAPManager::sharedInstance();
    // After 7 days the promise still holds and gives 7 coins. After 60 it is forgotten and the
    // product gives its own 50 diamonds, while the coins stay at the 7 of the first round.
    for (const int days : {7, 60}) {
        shop.purchaseProduct(shop.getProduct(3), nullptr, {Reward::create(kRewardCoin, 7)});
        // Nobody has called a save since the tap, so purchaseProduct itself has to put the promise
        // on disk.
        restart();
        engine::Clock::shared().advance(days * kDay);
        report("diamonds", std::to_string(days));
        takeOver();
        EXPECT_EQ(buyer->coins, 7);
        EXPECT_EQ(buyer->diamonds, days > 7 ? 50 : 0);
    }
}

TEST_F(Purchase, OfAnUnknownProductWaitsForItsTable) {
    EXPECT_TRUE(report("tomorrow", "T"));
    // The purchase is accepted, so the store is satisfied, but nobody is told of something that
    // cannot be shown yet.
    EXPECT_TRUE(events.empty());
    restart();
    takeOver();
    // Held by a pointer of its own, because the transaction is still used after takeOver() has
    // removed it from the pending ones.
    const engine::Ptr<IAPTransaction> transaction =
        static_cast<IAPTransaction*>(purchases().getPendingTransactions()->at("T"));
    EXPECT_TRUE(transaction->isPending());
    // As long as the product is unknown this changes nothing; otherwise a paid purchase would be
    // gone before a table could name its content.
    purchases().removePending(transaction);
    EXPECT_EQ(countPending(), 1) << "screens drop what they cannot show";

    // The next version of the tables has it.
    TDCoder* values = TDCoder::create();
    transaction->encodeWithCoder(values);
    EXPECT_EQ(values->decodeStringForKey("7")->getString(), "tomorrow");
    // Key "7" keeps the store's identifier while no product is found for it. Putting a known one
    // there and decoding again has the effect of a table that has learned the product.
    values->encodeStringForKey("sale", "7");
    transaction->initWithCoder(values);
    takeOver();
    EXPECT_EQ(buyer->coins, 5);
    EXPECT_EQ(countPending(), 0);
    values = TDCoder::create();
    transaction->encodeWithCoder(values);
    // Once the product is found, its number 301 is saved and the identifier is left out.
    EXPECT_EQ(values->decodeIntForKey("pid"), 301);
    EXPECT_EQ(values->decodeStringForKey("7"), nullptr);
}

TEST_F(Purchase, WithoutAPlayerStaysPending) {
    buyer = nullptr;
    report("diamonds", "T");
    takeOver();
    // With nobody to take the reward, the transaction must stay for a later try and not count as
    // completed.
    EXPECT_EQ(countPending(), 1);
}

TEST_F(Purchase, ThatCannotBeSavedIsGivenAndSavedAsSoonAsItCan) {
    engine::Clock::shared().driveByHand();
    const std::string data = folder.path() + "Data", away = folder.path() + "Away";
    // The folder has to exist before it can be moved away.
    FileConfig::checkDataDirectory();
    std::filesystem::rename(data, away);
    // A plain file with the name of the folder makes writes below that path fail.
    std::ofstream(data) << "in the way of the folder";
    report("diamonds", "T");
    takeOver();
    // The player gets the diamonds at once, in memory, although nothing could be saved.
    EXPECT_EQ(buyer->diamonds, 50);
    EXPECT_FALSE(SaveSet::finish());

    std::filesystem::remove(data);
    std::filesystem::rename(away, data);
    // Six seconds on the clock and one turn of the game thread must be enough for the save to be
    // tried again, without any further change to the data.
    engine::Clock::shared().advance(6);  // the player does nothing
    engine::GameThread::shared().serve();
    restart();
    EXPECT_EQ(buyer->diamonds, 50);
    EXPECT_EQ(countPending(), 0);
    EXPECT_FALSE(report("diamonds", "T"));
}

// The store reports a purchase until it knows that the app has heard of it.
TEST_F(Purchase, IsNeitherLostNorDoubledWheneverTheAppEnds) {
    const auto run = [this] {
        restart();
        report("diamonds", "T", 2);
        takeOver();
    };
    bool isDone = false;
    // The app ends before its first change, then before its second, and so on, until a run gets
    // through and isDone stops the loop. Each time run() follows once more, as when the player
    // opens the app again and the store repeats its report. Wherever the end came, 2 * 50 diamonds
    // must be there and nothing pending.
    for (int change = 1; !isDone; ++change) {
        std::filesystem::remove_all(folder.path() + "Data");
        isDone = endsBefore(change, run);
        run();
        EXPECT_EQ(buyer->diamonds, 100) << "before change " << change;
        EXPECT_EQ(countPending(), 0) << "before change " << change;
    }
}

TEST_F(Purchase, TellsOnlyThatThePlayerCancelled) {
    IAPManager& manager = *IAPManager::sharedInstance();
    for (int code = 0; code <= 9; ++code)
        IAPCallback::purchaseFailed(manager.getProduct(3), static_cast<IAPErrorCode>(code));
    IAPCallback::purchaseFailed(nullptr, kIAPErrorUserCancel);
    // One event for eleven calls: the other codes stay silent, and so does a cancel without a
    // product.
    EXPECT_EQ(events, std::vector<std::string>{kIAPCallbackEventPurchaseFailed});
    EXPECT_STREQ(IAPCallback::errorCodeName(kIAPErrorProductRewarded), "ProductRewarded");
    EXPECT_STREQ(IAPCallback::errorCodeName(static_cast<IAPErrorCode>(10)), "Unknow");
}

TEST_F(Purchase, SavesATransactionInShort) {
    const auto keysOf = [](IAPTransaction* transaction) {
        TDCoder* values = TDCoder::create();
        transaction->encodeWithCoder(values);
        std::set<std::string> keys;
        for (const auto& [key, value] : *values->getEncodeDic()) keys.insert(key);
        return keys;
    };
    IAPTransaction* transaction = IAPTransaction::create("T", 3);
    // A plain transaction needs three keys. Values at their defaults, such as a quantity of 1, are
    // not written.
    EXPECT_EQ(keysOf(transaction), (std::set<std::string>{"tid", "pid", "3"}));
    // The transaction had product 3 before. Decoding an empty coder must reset it to the defaults
    // and not leave old values standing.
    transaction->initWithCoder(TDCoder::create());
    EXPECT_EQ(transaction->getQuantity(), 1);
    EXPECT_EQ(transaction->getTransactionDate(), -1);
    EXPECT_EQ(transaction->getProduct(), nullptr);
}

TEST_F(Purchase, EventsKnowWhatIsSold) {
    const TAEventPay* event = TAEventPay::create(IAPManager::sharedInstance()->getProduct(3), kPaySceneShop);
    EXPECT_EQ(event->getDiamonds(), 50);
    EXPECT_FLOAT_EQ(event->getPriceInUSD(), 4.99f);
    // The product is built anew from the same configuration, so the comparison cannot go by
    // address.
    EXPECT_TRUE(
        event->isSameProduct(IAPProduct::create(IAPManager::sharedInstance()->getProductCfg("diamonds"))));
    EXPECT_FALSE(event->isSameProduct(nullptr));
}

TEST_F(Purchase, PricesAreTidied) {
    // Each pair holds what the store tells and what is shown. Two zeros after the last separator
    // are cut, so "$4.00" becomes "$4", but three digits after a point are thousands and "15.000"
    // stays. "15.000,00" loses only its last part. Digits and separators of other scripts become
    // plain ones first, so that the same rule works on them.
    const std::pair<const char*, const char*> cases[] = {
        {"$4.00", "$4"},
        {"€3,00", "€3"},
        {"US$ 1.00", "US$ 1"},
        {"3,00 €", "3 €"},
        {"Rp 15.000", "Rp 15.000"},
        {"15.000,00", "15.000"},
        {"1.000", "1.000"},
        {"$1,009.99", "$1,009.99"},
        {"$1,000.00", "$1,000"},
        {"$4.99", "$4.99"},
        {"\uFFE5120", "\u00A5120"},
        {"1\u00A0234,50\u00A0₽", "1 234,50\u00A0₽"},
        {"१२.००", "12"},
        {"١٬٢٣٤٫٥٠", "1,234.50"},
    };
    IAPProduct* product = IAPProduct::create(IAPManager::sharedInstance()->getProductCfg(301));
    EXPECT_EQ(product->getLocalizedPrice(), nullptr);
    // Until the store has told a price, the one in the table is shown: 0.5 becomes "$0.50", with
    // both decimals.
    EXPECT_EQ(product->getPrice()->getString(), "$0.50");
    for (const auto& [told, shown] : cases) {
        product->setLocalizedPrice(told);
        EXPECT_EQ(product->getPrice()->getString(), shown);
    }
    // A product without any configuration must answer too, and not reach for one.
    EXPECT_EQ(IAPProduct::create()->getPrice()->getString(), "");
    EXPECT_TRUE(IAPProduct::create()->isConsumable());
}

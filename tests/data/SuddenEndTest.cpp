/*
 * Ends a random run of the game before its first change to the disk, then before its second and so
 * on, and checks what the next start finds. The run writes down in shared memory which states it
 * has saved and what the player has bought, because its own memory is gone afterwards. The test
 * then loads the save, accepts only a state that could have been on the disk at that moment, and
 * reports all purchases again to see that each is given exactly once.
 */
#include <gtest/gtest.h>
#include <sys/mman.h>

#include <algorithm>
#include <array>
#include <vector>

#include "config/IAPProductCfg.h"
#include "config/Reward.h"
#include "data/DataManager.h"
#include "data/merge/MergeData.h"
#include "data/merge/MergeTempInventoryData.h"
#include "data/player/ValueData.h"
#include "engine/base/Create.h"
#include "engine/base/Random.h"
#include "engine/scene/Director.h"
#include "engine/support/EarlyEnd.h"
#include "engine/support/TemporaryFolder.h"
#include "framework/coding/SaveSet.h"
#include "platform/IAPCallback.h"
#include "platform/IAPManager.h"
#include "support/Tables.h"

using namespace tandrel2d;

namespace {

constexpr int kSteps = 20;

// From 0 to count - 1. The count must be above 0, as a negative one would become huge in the cast.
int below(int count) {
    return static_cast<int>(engine::Random::shared().below(static_cast<uint32_t>(count)));
}

// What the player gets for a tap as soon as somebody outside the game has reported it. They do so when it
// suits them: late, twice, in another run, or while he is in another app. So far these are all purchases.
struct Promise {
    IAPProductID product;
    int listed = 0;  // diamonds beside the price, of which the product's table knows nothing
};
// The second one brings 7 diamonds on top of whatever its product holds, which only the save made
// at the tap can remember.
constexpr Promise kPromises[] = {{1}, {501, 7}};

// What a player counts.
struct Wealth {
    int coins = 0, diamonds = 0, items = 0, pending = 0, given = 0;
    bool operator==(const Wealth&) const = default;
};
// googletest finds this by its name and prints the numbers in failures instead of raw bytes.
void PrintTo(const Wealth& wealth, std::ostream* out) {
    *out << wealth.coins << " coins, " << wealth.diamonds << " diamonds, " << wealth.items
         << " items, purchases: " << wealth.pending << " pending, " << wealth.given << " given";
}

// What a run that has ended leaves in the test's memory.
struct Witness {
    // A step records at most one state and one promise, so kSteps entries are enough, plus the
    // state from before the run.
    std::array<Wealth, kSteps + 1> saves;  // in their order
    int written, last;                     // of them; those between are under way
    std::array<Promise, kSteps> promises;  // in their order; their numbers are those of the reports
    int promised;                          // of them
};

// Runs of one player, who earns, spends and buys by chance.
class SuddenEnd : public testing::Test {
protected:
    // The mapping is shared, so what the run writes stays visible to the test after the run has
    // ended. No constructor runs on it; the test fills it before each run.
    SuddenEnd()
        : witness(*static_cast<Witness*>(
              ::mmap(nullptr, sizeof(Witness), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0))) {
        openPack();
        DataManager::forget();
    }
    ~SuddenEnd() override {
        DataManager::forget();
        ::munmap(&witness, sizeof(Witness));
    }

    static UserData& user() { return *DataManager::currentUser(); }
    static const TDDictionary* pendingPurchases() {
        return DataManager::sharedAppPurchase()->getPendingTransactions();
    }
    static int count(const TDDictionary* purchases) {
        return purchases ? static_cast<int>(purchases->count()) : 0;
    }
    static Wealth wealth() {
        // Pending purchases are among the purchased ones too: 5 purchased with 2 pending make 3
        // given.
        const int pending = count(pendingPurchases());
        return {user().getCoinData()->getCoins(), user().getDiamonds(),
                user().getMergeData()->getTempInventoryData()->getItemCount(), pending,
                count(DataManager::sharedAppPurchase()->getPurchasedTransactions()) - pending};
    }

    // The store takes the money when it has been asked.
    void tap(const Promise& promise) {
        IAPManager* const shop = IAPManager::sharedInstance();
        engine::Vector<Reward*> listed;
        if (promise.listed > 0) listed.append(Reward::create(kRewardDiamond, promise.listed));
        // Nothing that is counted changes, yet the tap is saved. The promise is noted only after
        // the store has been asked, so a run that ends earlier leaves no purchase to be reported.
        saves(wealth(), [&] { shop->purchaseProduct(shop->getProduct(promise.product), nullptr, listed); });
        witness.promises[witness.promised++] = promise;
    }
    const IAPProductCfg& productOf(int number) const {
        return *IAPManager::sharedInstance()->getProductCfg(witness.promises[number].product);
    }
    void report(int number) const {
        // The promise's number serves as the transaction's, so a second report is recognised and
        // diamondsOf can find its way back.
        IAPManager_Android::purchaseCompleted(productOf(number).getProductIdentifier(),
                                              std::to_string(number), 1, false);
    }
    static bool isReported(int number) {
        return DataManager::sharedAppPurchase()->isAlreadyRewarded(std::to_string(number));
    }
    int diamondsOf(const IAPTransaction* purchase) const {
        const int number = std::stoi(purchase->getTransactionID());
        return witness.promises[number].listed + productOf(number).getRewardCount(kRewardDiamond);
    }

    void play(uint32_t seed) {
        // The same seed gives the same run each time, so that the next round gets exactly one
        // change further.
        engine::Random::shared().seed(seed);
        for (int step = 0; step < kSteps; ++step) {
            const int amount = 1 + below(9);
            switch (below(10)) {
                // Earning and spending alter only the memory and reach the disk with the next
                // save, so they leave no entry in the witness.
                case 0: user().addReward(Reward::create(kRewardCoin, amount)); break;
                case 1: user().addReward(Reward::create(kRewardDiamond, amount)); break;
                case 2: user().getDiamondData()->use(amount, false); break;
                case 3:
                case 4: tap(kPromises[below(std::size(kPromises))]); break;
                case 5: user().addReward(Reward::create(kRewardItem, amount, 1001, 1)); break;
                case 6:  // the player goes on meanwhile
                    // Only last moves on, since the writing may still be under way when the call
                    // returns. Until the next call of saves, both the old and the new state may be
                    // found.
                    witness.saves[++witness.last] = wealth();
                    DataManager::saveDataManager();
                    break;
                case 7:
                case 8:
                    if (witness.promised > 0) hear(below(witness.promised));
                    break;
                case 9: takeOver(); break;
            }
        }
        // Waits for writing still under way, so that its changes belong to the run as well.
        SaveSet::finish();
    }
    void hear(int number) {
        Wealth next = wealth();
        next.pending += !isReported(number);
        // A repeated report must change nothing, so it gets no entry.
        if (next == wealth()) return report(number);  // once more
        const bool isAway = below(2) == 1;
        if (isAway) engine::Director::shared().pause();
        saves(next, [&] { report(number); });
        if (isAway) engine::Director::shared().resume();
    }
    void takeOver() {
        // Holds the purchase itself, since handling it takes it off the waiting list.
        const engine::Ptr<IAPTransaction> purchase = DataManager::sharedAppPurchase()->getWaiting().first();
        if (!purchase) return;
        Wealth next = wealth();
        next.diamonds += diamondsOf(purchase);
        --next.pending;
        ++next.given;
        saves(next, [&] { IAPCallback::handlePendingTransaction(purchase); });
    }
    template <class Save>
    void saves(const Wealth& next, Save save) {
        // The state is noted before the work begins. If the run ends during the work, old and new
        // are both possible; once it is done, only the new one is.
        witness.saves[++witness.last] = next;
        save();
        witness.written = witness.last;
    }

    TemporaryFolder folder;
    Witness& witness;
};

}  // namespace

TEST_F(SuddenEnd, LosesNothingThatWasSavedAndNoPurchase) {
    for (const uint32_t seed : {1, 3}) {
        bool isDone = false;
        // Each round lets one more change through, until the run reaches its end unharmed.
        for (int change = 1; !isDone; ++change) {
            std::filesystem::remove_all(folder.path() + "Data");
            DataManager::forget();
            DataManager::saveDataManager();
            SaveSet::finish();  // a new process has no thread but one
            // The state just saved is entry 0, so even a run that ends before its first change has
            // one state to be compared with.
            witness = {{wealth()}, 0, 0, {}, 0};
            isDone = endsBefore(change, [&] { play(seed); });

            // Drops what the test holds in memory, so that the state is read from the disk.
            DataManager::forget();
            const Wealth found = wealth();
            // Both ends are included: with written at 3 and last at 5, the states 3, 4 and 5 are
            // possible.
            const std::vector<Wealth> possible(&witness.saves[witness.written],
                                               &witness.saves[witness.last] + 1);
            EXPECT_NE(std::ranges::find(possible, found), possible.end())
                << "seed " << seed << ", change " << change << ": " << testing::PrintToString(found)
                << "; saved " << testing::PrintToString(possible);

            // Also those that the run has already heard of or given; none of them may pay a second
            // time.
            for (int number = 0; number < witness.promised; ++number) report(number);
            int owed = 0;
            for (IAPTransaction* const purchase : DataManager::sharedAppPurchase()->getWaiting()) {
                // Added up before the purchase is handled, from what the player was promised, and
                // compared with what he then really has.
                owed += diamondsOf(purchase);
                IAPCallback::handlePendingTransaction(purchase);
            }
            EXPECT_EQ(wealth().given, witness.promised);
            EXPECT_EQ(wealth().diamonds, found.diamonds + owed);
        }
    }
}

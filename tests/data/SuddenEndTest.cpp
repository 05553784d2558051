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
#include "engine/support/EarlyEnd.h"
#include "engine/support/TemporaryFolder.h"
#include "framework/coding/SaveSet.h"
#include "platform/IAPCallback.h"
#include "platform/IAPManager.h"
#include "support/Tables.h"

using namespace tandrel2d;

namespace {

constexpr const char* kProduct = "velmorrand.diamonds.1";
constexpr int kSteps = 14;

// What a player counts.
struct Wealth {
    int coins = 0, diamonds = 0, items = 0, pending = 0, given = 0;
    bool operator==(const Wealth&) const = default;
};
void PrintTo(const Wealth& wealth, std::ostream* out) {
    *out << wealth.coins << " coins, " << wealth.diamonds << " diamonds, " << wealth.items
         << " items, purchases: " << wealth.pending << " pending, " << wealth.given << " given";
}

// What a run that has ended leaves in the test's memory.
struct Witness {
    std::array<Wealth, kSteps + 1> saves;  // in their order
    int written, last;                     // of them; those between are under way
    int purchases;                         // paid for
};

// Runs of one player, who earns, spends and buys by chance.
class SuddenEnd : public testing::Test {
protected:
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
        const int pending = count(pendingPurchases());
        return {user().getCoinData()->getCoins(), user().getDiamonds(),
                user().getMergeData()->getTempInventoryData()->getItemCount(), pending,
                count(DataManager::sharedAppPurchase()->getPurchasedTransactions()) - pending};
    }

    static int productDiamonds() {
        return IAPManager::sharedInstance()->getProductCfg(kProduct)->getRewardCount(kRewardDiamond);
    }

    // The store reports what was paid for until it knows that the app has heard of it.
    static void report(int purchase) {
        IAPManager_Android::purchaseCompleted(kProduct, "T" + std::to_string(purchase), 1, false);
    }
    static void takeOver() {
        const TDDictionary* pending = pendingPurchases();
        if (count(pending) == 0) return;
        IAPCallback::handlePendingTransaction(static_cast<IAPTransaction*>((*pending->begin()).second.get()));
    }

    void play(uint32_t seed) {
        engine::Random::shared().seed(seed);
        for (int step = 0; step < kSteps; ++step) {
            const int amount = 1 + static_cast<int>(engine::Random::shared().below(9));
            switch (engine::Random::shared().below(7)) {
                case 0: user().addReward(Reward::create(kRewardCoin, amount)); break;
                case 1: user().addReward(Reward::create(kRewardDiamond, amount)); break;
                case 2: user().getDiamondData()->use(amount, false); break;
                case 3: buy(); break;
                case 4: {
                    if (count(pendingPurchases()) == 0) break;
                    Wealth next = wealth();
                    next.diamonds += productDiamonds();
                    --next.pending;
                    ++next.given;
                    saves(next, [] { takeOver(); });
                    break;
                }
                case 5: user().addReward(Reward::create(kRewardItem, amount, 1001, 1)); break;
                case 6:  // the player goes on meanwhile
                    witness.saves[++witness.last] = wealth();
                    DataManager::saveDataManager();
                    break;
            }
        }
        SaveSet::finish();
    }
    void buy() {
        Wealth next = wealth();
        ++next.pending;
        saves(next, [this] { report(++witness.purchases); });
    }
    template <class Save>
    void saves(const Wealth& next, Save save) {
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
        for (int change = 1; !isDone; ++change) {
            std::filesystem::remove_all(folder.path() + "Data");
            DataManager::forget();
            DataManager::saveDataManager();
            SaveSet::finish();  // a new process has no thread but one
            witness = {{wealth()}, 0, 0, 0};
            isDone = endsBefore(change, [&] { play(seed); });

            DataManager::forget();
            const Wealth found = wealth();
            const std::vector<Wealth> possible(&witness.saves[witness.written],
                                               &witness.saves[witness.last] + 1);
            EXPECT_NE(std::find(possible.begin(), possible.end(), found), possible.end())
                << "seed " << seed << ", change " << change << ": " << testing::PrintToString(found)
                << "; saved " << testing::PrintToString(possible);

            for (int purchase = 1; purchase <= witness.purchases; ++purchase) report(purchase);
            while (count(pendingPurchases()) > 0) takeOver();
            EXPECT_EQ(wealth().given, witness.purchases);
            EXPECT_EQ(wealth().diamonds,
                      found.diamonds + productDiamonds() * (witness.purchases - found.given));
        }
    }
}

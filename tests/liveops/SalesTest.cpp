#include "config/IAPProductCfg.h"
#include "data/DataManager.h"
#include "data/merge/MergeData.h"
#include "data/player/EnergyData.h"
#include "liveops/sales/EnergySaleAlert.h"
#include "liveops/sales/MergeSaleAlert.h"
#include "platform/IAPManager.h"
#include "support/Find.h"
#include "support/GameFixture.h"

using namespace engine;

namespace {

class SalesTest : public GameFixture {
protected:
    void SetUp() override {
        GameFixture::SetUp();
        latePlayer();
    }
    void TearDown() override {
        GameFixture::TearDown();
        DataManager::forget();
    }
    template <class T>
    Ptr<T> open(T* alert) {
        const Ptr<T> held = alert;
        Node* const stage = Layer::create();
        show(stage);
        held->showInNode(stage, true);
        EXPECT_TRUE(until([&] { return held->isEnabled(); }, 2));
        return held;
    }
};

TEST_F(SalesTest, WhatWasBoughtIsGivenOnceAndClosesItsWindowAlone) {
    MergeEnergySaleData* const sale = DataManager::currentMergeData()->getEnergySaleData();
    sale->activeSale();
    const Ptr<EnergySaleAlert> window = open(EnergySaleAlert::create());
    int bought = 0;
    window->didPurchaseCallback = [&](IAPTransaction*) { ++bought; };
    EnergyData* const energy = DataManager::currentUser()->getEnergyData();
    const int before = energy->getEnergys();

    IAPManager* const store = IAPManager::sharedInstance();
    const auto complete = [&](IAPProductID id, const char* transaction) {
        IAPManager_Android::purchaseCompleted(store->getProductCfg(id)->getProductIdentifier(), transaction,
                                              1, false);
    };
    complete(301, "another");
    wait(0.3f);
    EXPECT_EQ(bought, 0);
    complete(sale->getProductIDs().front(), "first");
    complete(sale->getProductIDs().front(), "first");
    EXPECT_TRUE(until([&] { return !window->getParent(); }, 3));
    EXPECT_EQ(bought, 1);
    EXPECT_EQ(energy->getEnergys(),
              before + store->getProductCfg(sale->getProductIDs().front())->getRewardCount(kRewardEnergy));
    EXPECT_EQ(EnergySaleAlert::create(), nullptr) << "the sale is over";
}

TEST_F(SalesTest, TheOriginalPriceIsThreeTimesTheFirstDigit) {
    const struct {
        const char* price;
        const char* original;
    } cases[] = {{"$1.99", "$3.99"},
                 {"$4.99", "$12.99"},
                 {"\u20b999.00", "\u20b9279.00"},
                 {"\u0661.\u0669\u0669", "\u0663.\u0669\u0669"},
                 {"0,99 \u20ac", ""},
                 {"free", ""}};
    for (const auto& [price, original] : cases) EXPECT_EQ(EnergySaleAlert::getOriginalPrice(price), original);
}

}  // namespace

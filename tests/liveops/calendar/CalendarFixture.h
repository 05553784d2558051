#pragma once

#include "data/merge/MergeOrderManager.h"
#include "engine/base/Clock.h"
#include "framework/date/TDDate.h"
#include "framework/date/TDDateOnline.h"
#include "platform/IAPManager.h"
#include "restaurant/HomeFixture.h"
#include "ui/ClaimRewardsLayer.h"
#include "ui/TimerLabel.h"

// The home screen on days of the calendar, which a time server confirms. The player has the first events.
class CalendarFixture : public HomeFixture {
protected:
    void SetUp() override {
        HomeFixture::SetUp();
        untilFrame = 0.05f;
    }
    void TearDown() override {
        tandrel2d::TDDateOnline::setServerDate(nullptr);
        HomeFixture::TearDown();
    }

    static void begin(const char* time) {
        constexpr int kOrderLevel = 8;
        comeTo(time);
        MergeOrderManager* const orders = DataManager::currentMergeData()->getOrderManager();
        buildRestaurants(1);  // customers wait for it
        orders->upgradeOrderLevel(kOrderLevel);
        orders->checkNewOrders();
    }
    static void comeTo(const char* time) {
        ASSERT_TRUE(engine::Clock::shared().startAt(time));
        tandrel2d::TDDateOnline::setServerDate(tandrel2d::TDDate::now());
    }

    // The app is killed and started again.
    static void restart() {
        show(engine::Node::create());
        DataManager::forget();
        DataManager::loadGame();
        start();
    }

    static bool isQuiet() { return home() && home()->isLayerEnabled() && !home()->isAlertShowedInLayer(); }
    // Closes what is open and what still opens by itself.
    static bool comeToRest() { return comes(isQuiet, 20); }
    static void takeRewards() {
        const engine::Ptr<ClaimRewardsLayer> layer = window<ClaimRewardsLayer>();
        ASSERT_TRUE(layer);
        ASSERT_TRUE(until([&] { return tap(engine::Vec2{20, 20}), !layer->getParent(); }));
        wait(0.1f);
    }

    static int sum(const engine::Vector<Reward*>& rewards, RewardType type) {
        int count = 0;
        for (const Reward* const reward : rewards)
            if (reward->getType() == type) count += reward->getCount();
        return count;
    }
    // The store has sold it.
    static void report(IAPProductID product) {
        static int number = 0;
        IAPProduct* const sold = IAPManager::sharedInstance()->getProduct(product);
        IAPManager_Android::purchaseCompleted(sold->getProductIdentifier(), std::to_string(++number), 1,
                                              false);
    }
    // What a countdown says.
    static std::string timeOn(engine::Node* node) {
        std::string words;
        for (engine::Node* const time : find<TimerLabel>(node))
            for (const engine::Label* const label : find<engine::Label>(time)) words += label->getString();
        return words;
    }
};

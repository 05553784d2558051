#include "platform/TAManager.h"

#include "engine/base/Number.h"
#include "framework/system/TDDeviceHelper.h"
#include "platform/JavaClass.h"

using namespace tandrel2d;

namespace {

constexpr JavaClass TAManager_Android{"Analysis/ThinkingAnalytics/TAManager"};

}  // namespace

void TAManager::appLaunch(bool firstLaunch, TDLanguageType language, int cookLevel, int diamonds) {
    TAManager_Android.call("appLaunch",
                           {firstLaunch, TDLanguageManager::getLanguageName(language), cookLevel, diamonds});
}

void TAManager::pay(TAEventPay* event) {
    if (!event) return;
    const int bought = engine::saturate<int>(int64_t{event->getDiamonds()} * event->getQuantity());
    TAManager_Android.call(
        "pay", {event->getProductID(), event->isFirstPay(), event->getPriceInUSD(), event->getScene(),
                event->getUserDiamonds(), bought, event->getCookLevel(), event->getTransactionID()});
}

void TAManager::videoAdCompleted(TAEventVideoAd* event) {
    if (!event) return;
    TAManager_Android.call("videoAdCompleted", {event->getVideoScene(), event->getTodayCompleted()});
}

void TAManager::gemsChanged(TAEventGems* event) {
    if (!event || event->getGems() <= 0) return;
    TAManager_Android.call("gemsChanged", {event->getIsConsumed(), event->getConsumeScene(),
                                           event->getBonusScene(), event->getGems(), event->getUserGems()});
}

void TAManager::restaurantBuild(int restaurant, int chest, int step) {
    if (restaurant < 1 || chest < 1 || step < 1) return;
    TAManager_Android.call("restaurantBuild", {restaurant, chest, step});
}

void TAManager::cookLevelUp(int level) {
    if (level >= 1) TAManager_Android.call("cookLevelUp", {level});
}

void TAManager::purchaseEnergy(TAEventPurchaseEnergy* event) {
    if (event) TAManager_Android.call("purchaseEnergy", {event->getIndex(), event->getCookLevel()});
}

void TAManager::seasonPass(TAEventSeasonPass* event) {
    if (!event) return;
    TAManager_Android.call("seasonPass", {event->getCookLevel(), event->getPassID(), event->getPassLevel()});
}

void TAManager::seasonPassPurchase(TAEventSeasonPassPurchase* event) {
    if (!event) return;
    TAManager_Android.call("seasonPassPurchase", {event->getCookLevel(), event->getPassID(),
                                                  event->getPassLevel(), event->getProductID()});
}

void TAManager::miniMerge(TAEventMiniMerge* event) {
    if (!event) return;
    TAManager_Android.call("miniMerge", {event->getCookLevel(), event->getItemID(), event->getItemLevel()});
}

void TAManager::leaderboard(TAEventLeaderboard* event) {
    if (!event) return;
    TAManager_Android.call("leaderboard", {event->getCookLevel(), event->getAction(), event->getRound(),
                                           event->getRewardStars()});
}

void TAManager::mission(TAEventMission* event) {
    if (event) TAManager_Android.call("mission", {event->getOrderLevel(), event->getIndex()});
}

void TAManager::missionCompleted(TAEventMissionCompleted* event) {
    if (!event) return;
    TAManager_Android.call("missionCompleted",
                           {event->getOrderLevel(), event->getDay(), event->getMissionID()});
}

void TAManager::mergeOrder(TAEventMergeOrder* event) {
    if (!event) return;
    TAManager_Android.call("mergeOrder", {event->getOrderID(), event->getOrderType(),
                                          event->getOrderDifficulty(), event->getCookLevel()});
}

void TAManager::event(const std::string& name) { TAManager_Android.call("event", {name}); }

void TAManager::event(const std::string& name, const std::map<std::string, std::string>& properties) {
    std::vector<std::string> names, values;
    for (const auto& [property, value] : properties) {
        names.push_back(property);
        values.push_back(value);
    }
    TAManager_Android.call("event", {name, names, values});
}

void TAManager::abTest(const char* method, ABTestTag tag) {
    if (tag != -1 && tag != 0) TAManager_Android.call(method, {tag});
}

void TAManager::setUserPropertyInt(const std::string& name, int value) {
    if (!name.empty()) TAManager_Android.call("setUserPropertyInt", {name, value});
}

void TAManager::setUserPropertyOnceInt(const std::string& name, int value) {
    if (!name.empty()) TAManager_Android.call("setUserPropertyOnceInt", {name, value});
}

extern "C" JNIEXPORT jstring JNICALL Java_Analysis_ThinkingAnalytics_TAConstant_jniGetChannel(JNIEnv* env,
                                                                                              jclass) {
    return engine::java::toJava(env, TDDeviceHelper::getMarketName());
}

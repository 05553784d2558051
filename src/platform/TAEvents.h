#pragma once

#include <string>

#include "common/Scenes.h"
#include "common/Types.h"
#include "engine/base/Create.h"

class IAPProduct;
enum MissionID : int;

// What the game reports to the analytics service: one record for each kind of event. The service knows the
// numbers.

template <class Self>
class TAEvent : public engine::Ref {
public:
    template <class... Values>
    static Self* create(Values... values) {
        return engine::makePooled<Self>(values...);
    }
};

// A purchase. The selling screen makes it, the completed purchase fills in the rest.
class TAEventPay : public TAEvent<TAEventPay> {
public:
    TAEventPay() = default;
    TAEventPay(IAPProduct* product, TAPayScene scene);

    bool isSameProduct(IAPProduct* product) const;

    IAPProductID getProductID() const { return productID_; }
    bool isFirstPay() const { return isFirstPay_; }
    void setIsFirstPay(bool first) { isFirstPay_ = first; }
    float getPriceInUSD() const { return priceInUSD_; }
    TAPayScene getScene() const { return scene_; }
    int getDiamonds() const { return diamonds_; }  // in one of the product
    int getUserDiamonds() const { return userDiamonds_; }
    void setUserDiamonds(int diamonds) { userDiamonds_ = diamonds; }  // before the purchase
    int getCookLevel() const { return cookLevel_; }
    void setCookLevel(int level) { cookLevel_ = level; }
    const std::string& getTransactionID() const { return transactionID_; }
    void setTransactionID(const std::string& id) { transactionID_ = id; }
    int getQuantity() const { return quantity_; }
    void setQuantity(int quantity) { quantity_ = quantity; }

private:
    IAPProductID productID_ = 0;
    bool isFirstPay_ = false;
    float priceInUSD_ = 0;
    TAPayScene scene_ = kPaySceneNone;
    int diamonds_ = 0, userDiamonds_ = 0, cookLevel_ = 0;
    std::string transactionID_;
    int quantity_ = 1;
};

class TAEventVideoAd : public TAEvent<TAEventVideoAd> {
public:
    TAEventVideoAd(TAVideoAdScene scene, int todayCompleted)
        : scene_(scene), todayCompleted_(todayCompleted) {}
    TAVideoAdScene getVideoScene() const { return scene_; }
    int getTodayCompleted() const { return todayCompleted_; }

private:
    TAVideoAdScene scene_;
    int todayCompleted_;
};

// Diamonds that came or went.
class TAEventGems : public TAEvent<TAEventGems> {
public:
    TAEventGems(TAGemConsume scene, int gems, int userGems)
        : isConsumed_(true), consumeScene_(scene), gems_(gems), userGems_(userGems) {}
    TAEventGems(TAGemBonus scene, int gems, int userGems)
        : bonusScene_(scene), gems_(gems), userGems_(userGems) {}
    bool getIsConsumed() const { return isConsumed_; }
    TAGemConsume getConsumeScene() const { return consumeScene_; }
    TAGemBonus getBonusScene() const { return bonusScene_; }
    int getGems() const { return gems_; }
    int getUserGems() const { return userGems_; }

private:
    bool isConsumed_ = false;
    TAGemConsume consumeScene_ = kGemConsumeNone;
    TAGemBonus bonusScene_ = kGemBonusNone;
    int gems_, userGems_;
};

class TAEventSeasonPass : public TAEvent<TAEventSeasonPass> {
public:
    TAEventSeasonPass(int cookLevel, int passID, int passLevel)
        : cookLevel_(cookLevel), passID_(passID), passLevel_(passLevel) {}
    int getCookLevel() const { return cookLevel_; }
    int getPassID() const { return passID_; }
    int getPassLevel() const { return passLevel_; }

private:
    int cookLevel_, passID_, passLevel_;
};

class TAEventSeasonPassPurchase : public TAEvent<TAEventSeasonPassPurchase> {
public:
    TAEventSeasonPassPurchase(int cookLevel, int passID, int passLevel, IAPProductID productID)
        : cookLevel_(cookLevel), passID_(passID), passLevel_(passLevel), productID_(productID) {}
    int getCookLevel() const { return cookLevel_; }
    int getPassID() const { return passID_; }
    int getPassLevel() const { return passLevel_; }
    IAPProductID getProductID() const { return productID_; }

private:
    int cookLevel_, passID_, passLevel_;
    IAPProductID productID_;
};

class TAEventMiniMerge : public TAEvent<TAEventMiniMerge> {
public:
    TAEventMiniMerge(int cookLevel, ItemID itemID, int itemLevel)
        : cookLevel_(cookLevel), itemID_(itemID), itemLevel_(itemLevel) {}
    int getCookLevel() const { return cookLevel_; }
    ItemID getItemID() const { return itemID_; }
    int getItemLevel() const { return itemLevel_; }

private:
    int cookLevel_;
    ItemID itemID_;
    int itemLevel_;
};

class TAEventLeaderboard : public TAEvent<TAEventLeaderboard> {
public:
    TAEventLeaderboard(int cookLevel, int action, int round, int rewardStars)
        : cookLevel_(cookLevel), action_(action), round_(round), rewardStars_(rewardStars) {}
    int getCookLevel() const { return cookLevel_; }
    int getAction() const { return action_; }
    int getRound() const { return round_; }
    int getRewardStars() const { return rewardStars_; }

private:
    int cookLevel_, action_, round_, rewardStars_;
};

class TAEventMission : public TAEvent<TAEventMission> {
public:
    TAEventMission(int orderLevel, int index) : orderLevel_(orderLevel), index_(index) {}
    int getOrderLevel() const { return orderLevel_; }
    int getIndex() const { return index_; }

private:
    int orderLevel_, index_;
};

class TAEventMissionCompleted : public TAEvent<TAEventMissionCompleted> {
public:
    TAEventMissionCompleted(int orderLevel, int day, MissionID mission)
        : orderLevel_(orderLevel), day_(day), missionID_(mission) {}
    int getOrderLevel() const { return orderLevel_; }
    int getDay() const { return day_; }
    MissionID getMissionID() const { return missionID_; }

private:
    int orderLevel_, day_;
    MissionID missionID_;
};

class TAEventPurchaseEnergy : public TAEvent<TAEventPurchaseEnergy> {
public:
    TAEventPurchaseEnergy(int index, int cookLevel) : index_(index), cookLevel_(cookLevel) {}
    int getIndex() const { return index_; }
    int getCookLevel() const { return cookLevel_; }

private:
    int index_, cookLevel_;
};

class TAEventMergeOrder : public TAEvent<TAEventMergeOrder> {
public:
    TAEventMergeOrder(int orderID, int type, int difficulty, int cookLevel)
        : orderID_(orderID), type_(type), difficulty_(difficulty), cookLevel_(cookLevel) {}
    int getOrderID() const { return orderID_; }
    int getOrderType() const { return type_; }
    int getOrderDifficulty() const { return difficulty_; }
    int getCookLevel() const { return cookLevel_; }

private:
    int orderID_, type_, difficulty_, cookLevel_;
};

class TAEventPinataParty : public TAEvent<TAEventPinataParty> {
public:
    TAEventPinataParty(int townLevel, int pinataIndex) : townLevel_(townLevel), pinataIndex_(pinataIndex) {}
    int getTownLevel() const { return townLevel_; }
    int getPinataIndex() const { return pinataIndex_; }

private:
    int townLevel_, pinataIndex_;
};

// The tracking question of another platform.
class TAEventATTConsent : public TAEvent<TAEventATTConsent> {
public:
    int getDisplayScene() const { return displayScene_; }
    void setDisplayScene(int scene) { displayScene_ = scene; }
    int getStatus() const { return status_; }
    void setStatus(int status) { status_ = status; }
    int getPreScene() const { return preScene_; }
    void setPreScene(int scene) { preScene_ = scene; }

private:
    int displayScene_ = 0, status_ = 0, preScene_ = 0;
};

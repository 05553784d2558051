#pragma once

#include "config/Reward.h"
#include "engine/base/Vector.h"
#include "framework/coding/TDCoding.h"

enum TAGemBonus : int;
enum TAGemConsume : int;

// An amount that the player owns. While rewards fly across the screen, their counter shows a copy that rises
// only as each of them arrives.
class ValueData : public tandrel2d::TDCoding {
public:
    static constexpr const char* kCoderKey_RealValue = "1";
    static constexpr const char* kCoderKey_EnergyCoolBegin = "2";

    virtual void add(int amount, bool display);  // `display`: the copy follows at once
    virtual bool use(int amount, bool display);  // false when there is less than that
    virtual RewardType getRewardType() const = 0;

    int getRealValue() const { return realValue_; }
    int getDisplayValue() const { return isTempDisplay_ ? displayValue_ : realValue_; }
    bool isTempDisplay() const { return isTempDisplay_; }

    // Holds the shown amount back, until all expected rewards have arrived.
    virtual void changeToDisplayTemp();
    void changeToDisplayReal() { isTempDisplay_ = false; }
    void addDisplayRewardTemp(Reward* reward);
    void finishDisplayRewardTemp(Reward* reward);  // it has reached the counter
    static void finishDisplay(Reward* reward);     // the same for whichever amount it belongs to
    virtual void addTemp(int amount);              // to the copy alone
    void init(int amount);

    void encodeWithCoder(tandrel2d::TDCoder* coder) override;
    void initWithCoder(tandrel2d::TDCoder* coder) override;

protected:
    explicit ValueData(int amount) : ValueData(nullptr, amount) {}
    ValueData(tandrel2d::TDCodingMark* mark, int amount);

    int realValue_, displayValue_;

private:
    bool isTempDisplay_ = false;
    engine::Vector<Reward*> displayRewards_;  // on their way
};

class CoinData : public ValueData {
public:
    CoinData(tandrel2d::TDCodingMark* mark, int amount) : ValueData(mark, amount) {}
    RewardType getRewardType() const override { return kRewardCoin; }
    int getCoins() const { return getRealValue(); }
    int getDisplayCoins() const { return getDisplayValue(); }

    void add(int amount, bool display) override;
    bool use(int amount, bool display) override;
};

class DiamondData : public ValueData {
public:
    DiamondData(tandrel2d::TDCodingMark* mark, int amount) : ValueData(mark, amount) {}
    RewardType getRewardType() const override { return kRewardDiamond; }
    int getDiamonds() const { return getRealValue(); }
    int getDisplayDiamonds() const { return getDisplayValue(); }

    void add(int amount, bool display) override { add(amount, TAGemBonus{}, display); }
    bool use(int amount, bool display) override { return use(amount, TAGemConsume{}, display); }
    void add(int amount, TAGemBonus scene, bool display);
    bool use(int amount, TAGemConsume scene, bool display);
    // Whatever has a price in diamonds: free at 0, and false when the player has less.
    bool pay(int price, TAGemConsume scene) { return price < 1 || use(price, scene, true); }
};

// Points that shorten waiting times.
class CookingBoostData : public ValueData {
public:
    CookingBoostData(tandrel2d::TDCodingMark* mark, int amount) : ValueData(mark, amount) {}
    RewardType getRewardType() const override { return kRewardCookingBoost; }
    int getPoints() const { return getRealValue(); }
    int getDisplayPoints() const { return getDisplayValue(); }

    bool use(int amount, bool display) override;
};

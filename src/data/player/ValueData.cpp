#include "data/player/ValueData.h"

#include "common/EventManager.h"
#include "common/Records.h"
#include "config/MissionCfg.h"
#include "config/Reward.h"
#include "data/Current.h"
#include "data/player/EnergyData.h"
#include "framework/coding/Changes.h"
#include "platform/TAManager.h"

using namespace engine;
using namespace tandrel2d;

ValueData::ValueData(TDCodingMark* mark, int amount)
    : TDCoding(mark), realValue_(amount), displayValue_(amount) {}

void ValueData::add(int amount, bool display) {
    if (amount == 0) return;
    realValue_ = addAmounts(realValue_, amount);
    if (display && isTempDisplay_) displayValue_ = addAmounts(displayValue_, amount);
    dataChanged();
}

bool ValueData::use(int amount, bool display) {
    if (realValue_ < amount) return false;
    realValue_ -= amount;
    if (display && isTempDisplay_) displayValue_ -= amount;
    dataChanged();
    return true;
}

void ValueData::changeToDisplayTemp() {
    if (isTempDisplay_) return;
    isTempDisplay_ = true;
    displayValue_ = realValue_;
    displayRewards_.clear();
}

void ValueData::addDisplayRewardTemp(Reward* reward) {
    if (reward) displayRewards_.append(reward);
}

void ValueData::finishDisplayRewardTemp(Reward* reward) {
    if (!reward || !isTempDisplay_) return;
    const Ptr<Reward> held = reward;
    if (!displayRewards_.remove(reward)) return;
    if (reward->getType() == getRewardType()) addTemp(reward->getCount());
    if (displayRewards_.empty()) isTempDisplay_ = false;
    didChange();
}

void ValueData::finishDisplay(Reward* reward) {
    // The screen that shows it may go after the player.
    const Player& player = current::user();
    const std::initializer_list<ValueData*> amounts{player.getCoinData(), player.getDiamondData(),
                                                    player.getEnergyData(), player.getCookingBoostData()};
    for (ValueData* const amount : amounts)
        if (amount) amount->finishDisplayRewardTemp(reward);
}

void ValueData::addTemp(int amount) { displayValue_ = addAmounts(displayValue_, amount); }

void ValueData::init(int amount) {
    realValue_ = displayValue_ = amount;
    isTempDisplay_ = false;
    displayRewards_.clear();
}

void ValueData::encodeWithCoder(TDCoder* coder) { coder->encodeIntForKey(realValue_, kCoderKey_RealValue); }

void ValueData::initWithCoder(TDCoder* coder) {
    realValue_ = decodeAmount(coder, kCoderKey_RealValue, realValue_);
}

void CoinData::add(int amount, bool display) {
    ValueData::add(amount, display);
    if (amount >= 1) current::user().collect(kMissionEarnCoins, amount);
}

bool CoinData::use(int amount, bool display) {
    const bool isPaid = ValueData::use(amount, display);
    EventManager::postEventUpdatedCoin();
    return isPaid;
}

void DiamondData::add(int amount, TAGemBonus scene, bool display) {
    const int before = getDiamonds();
    if (amount >= 1) TAManager::gemsChanged(TAEventGems::create(scene, amount, before));
    ValueData::add(amount, display);
    if (getDiamonds() != before)
        TAManager::setUserPropertyInt(TAUserProperty::kUserPropertyNameGems, getDiamonds());
}

bool DiamondData::use(int amount, TAGemConsume scene, bool display) {
    const int before = getDiamonds();
    if (amount >= 1 && before >= amount) TAManager::gemsChanged(TAEventGems::create(scene, amount, before));
    const bool isPaid = ValueData::use(amount, display);
    if (isPaid && amount >= 1) current::user().collect(kMissionSpendDiamonds, amount);
    if (getDiamonds() != before)
        TAManager::setUserPropertyInt(TAUserProperty::kUserPropertyNameGems, getDiamonds());
    EventManager::postEventUpdatedDiamond();
    return isPaid;
}

bool CookingBoostData::use(int amount, bool display) {
    const bool isPaid = ValueData::use(amount, display);
    EventManager::postEventUpdatedCookingBoost();
    return isPaid;
}

// Windows over the kitchen, and what opens by itself.

#include <algorithm>

#include "data/Current.h"
#include "data/events/EndlessSaleData.h"
#include "data/events/MergeEnergySaleData.h"
#include "data/events/MergeSaleData.h"
#include "data/merge/MergeTilePageData.h"
#include "merge/energy/MergeEnergyStoreAlert.h"
#include "merge/game/MergeGameLayer.h"
#include "merge/iteminfo/UseItemAlert.h"
#include "merge/orders/MergeOrderLayer.h"

using namespace engine;

namespace {

constexpr int kClockSaleLevel = 13, kRestingGenerators = 3;  // offered above both

}  // namespace

MergeGameLayer::Use MergeGameLayer::getUse() const {
    return std::max(strip_->isOrderActioning() ? Use::Serving : Use::None, MainLayerBoard::getUse());
}

bool MergeGameLayer::showFirstPopup() {
    return checkPendingTransaction() || checkOrderUpgrade() || events_.check();
}

void MergeGameLayer::didFinishAutoPopup() { guides_.check(KitchenGuides::kBegin); }

// --- Sales ---

// A clock, when most generators rest and the player taps on one of them.
bool MergeGameLayer::checkClockSale(MergeItemNode* node) {
    MergeItemData* const item = node->getItemData();
    if (!isFree() || !item->isItemProduceMain() || item->getRemainSeconds() < 1 ||
        current::merge().getOrderLevel() <= kClockSaleLevel ||
        page_->getChargingMainProducerCount() <= kRestingGenerators)
        return false;
    MergeSaleData* const sale = current::merge().getClockSaleData();
    if (sale->isActive() || !sale->activate()) return false;
    const bool isShown = showMergeSaleAlert(kMergeSaleClock, {});
    if (isShown) sale->didAutoShow();
    return isShown;
}

void MergeGameLayer::onOutOfEnergy() {
    showEnergyStoreAlert([this](MergeEnergyStoreAlert* store) {
        if (!store || !store->isDidRefillEnergy()) showLiveOpsSaleAlert();
    });
}

void MergeGameLayer::showLiveOpsSaleAlert() {
    MergeEnergyStoreData& store = *current::merge().getEnergyStoreData();
    const std::vector<LiveOpsType>& sales = store.getLiveOpsSales();
    const int count = sales.size(), first = store.getLiveOpsSaleIndex();
    int shown = first;
    for (int i = first; i < first + count; ++i) {
        if (!tryShowLiveOpsSaleAlert(sales[i % count])) continue;
        shown = i % count;
        break;
    }
    store.didPopupLiveOpsSale(shown);
}

bool MergeGameLayer::tryShowLiveOpsSaleAlert(LiveOpsType type) {
    if (type == kLiveOpsEnergySale) {
        MergeEnergySaleData* const sale = current::merge().getEnergySaleData();
        sale->checkActive();
        if (!sale->canAutoShow() || !showEnergySaleAlert({})) return false;
        sale->didAutoShow();
    } else {
        current::endlessSale().checkActive();
        if (!current::endlessSale().canAutoShowFromEnergyStore() || !endlessSale_.open()) return false;
        current::endlessSale().didAutoShowFromEnergyStore();
    }
    return true;
}

// Once each time it begins, after the banner of an energy boost. That one waits itself while the screen is
// held.
void MergeGameLayer::checkCookSaleAutoPopup(std::function<void()> closed) {
    MergeSaleData* const sale = current::merge().getCookSaleData();
    if ((energyBoost_.isBoostTipDue() && !isHeld()) || (sale->canAutoShow() && !isFree()))
        return runWhen(&MainLayerBoard::isFree, [this, closed] { checkCookSaleAutoPopup(closed); });
    if (!sale->canAutoShow() || !showMergeSaleAlert(kMergeSaleCook, closed)) return closed();
    sale->didAutoShow();
}

// --- Questions about tools ---

bool MergeGameLayer::askToUseItem(MergeItemData* tool, MergeItemData* target,
                                  std::function<void(bool)> answer) {
    if (!canShowAlert()) return false;
    UseItemAlert* question = nullptr;
    if (tool->isItemRainbow()) question = UseRainbowItemAlert::create(tool, target);
    else question = UseScissorsItemAlert::create(tool, target);
    if (!question) return false;
    question->confirmCallback = [answer] { answer(true); };
    question->cancelCallback = [answer] { answer(false); };
    return show(question);
}

bool MergeGameLayer::askToChoose(MergeItemData* choice, std::function<void(const MergeItemData*)> chosen) {
    UseChoiceItemAlert* const question = canShowAlert() ? UseChoiceItemAlert::create(choice) : nullptr;
    if (question) question->choiceCallback = std::move(chosen);
    return question && show(question);
}

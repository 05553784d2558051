#include "merge/energy/MergeEnergyStoreAlert.h"

#include <utility>

#include "common/Scenes.h"
#include "common/Times.h"
#include "data/Current.h"
#include "data/events/AdData.h"
#include "data/events/MergeEnergyStoreData.h"
#include "data/player/EnergyData.h"
#include "main/MainLayerBoard.h"
#include "merge/energy/EnergyBoostHelpAlert.h"
#include "ui/ClaimRewardsLayer.h"

using namespace engine;

MergeEnergyStoreAlert::MergeEnergyStoreAlert()
    : AlertBoard(card({1567, 1940}, {1470, 1640})), data_(*current::merge().getEnergyStoreData()) {
    look_.sheets = {"MergeLayer/Alert/MergeEnergyStoreAlert"};
}

bool MergeEnergyStoreAlert::createView() {
    if (!AlertBoard::createView()) return false;
    updateTitleLabel(text("EnergyStore.Title", kMergeTextFile));
    put(this, picture("MergeLayer/Alert/MergeEnergyStoreBg.webp"), anchor::bottom, {0, 1135});

    videoRow_ =
        put(this, MergeEnergyStoreAdCell::create(data_.getVideoEnergyCount()), anchor::bottom, {0, 515});
    holdDuring(*videoRow_->getVideo());
    videoRow_->onWatch = [this] { watchVideo(); };
    diamondRow_ =
        put(this, MergeEnergyStoreDiamondCell::create(data_.getEnergyCount()), anchor::bottom, {0, 240});
    diamondRow_->onRefill = [this](int energy) { onDiamondsRefillEnergy(energy); };
    askForServerTime();  // prices follow its days
    return true;
}

void MergeEnergyStoreAlert::refresh() {
    diamondRow_->updateDiamonds(data_.getEnergyDiamonds());
    updateEnergyBoostTag();
}

// --- Refills ---

void MergeEnergyStoreAlert::watchVideo() {
    const Ptr<Reward> energy = Reward::create(kRewardEnergy, data_.getVideoEnergyCount());
    videoRow_->getVideo()->showVideoAd([this, energy](bool isScreenThere) {
        current::ads().videoAdDidCompleted(kVideoAdEnergyStore);
        current::user().addReward(energy, {.display = isScreenThere});
        if (!isScreenThere) return;
        videoRow_->updateVideoStatus();
        didRefill(energy);
    });
}

void MergeEnergyStoreAlert::onDiamondsRefillEnergy(int energy) {
    const int diamonds = data_.getEnergyDiamonds();
    if (!current::diamonds().pay(diamonds, kGemConsumeEnergyStore)) {
        MainLayerBoard::openShop(*this, kPaySceneEnergyStore, [this] { videoRow_->updateVideoStatus(); });
        return;
    }
    const int purchase = data_.didPurchase();
    if (diamonds < 1 && onDidRefillFreeEnergy) onDidRefillFreeEnergy();
    const Ptr<Reward> reward = Reward::create(kRewardEnergy, energy);
    current::user().addReward(reward, {.display = true});
    current::energyBoost().addEnergyStoreDuration(purchase);
    didRefill(reward);
}

void MergeEnergyStoreAlert::didRefill(Reward* energy) {
    didRefill_ = true;
    open(ClaimRewardsLayer::create(energy));
}

void MergeEnergyStoreAlert::updateEnergyBoostTag() {
    current::energy().updateEnergy();
    const EnergyBoost boost = current::energyBoost().getAvailableEnergyBoostAfterReceivingEnergy(
        current::energy().getEnergys() + data_.getEnergyCount());
    const int minutes =
        current::energyBoost().getEnergyStoreDurationMinutes(data_.getNextEnergyBoostPurchaseCount());
    const std::pair now{boost, minutes};
    if (now == std::exchange(shownBoost_, now)) return;
    if (tag_) tag_->removeFromParent();
    tag_ = MergeEnergyStoreTagNode::create(boost, minutes);
    if (!tag_) return;
    tag_->onHelp = [this, boost] { open(EnergyBoostHelpAlert::create(boost)); };
    put<Node>(this, tag_, anchor::middle, {483, 421});
}

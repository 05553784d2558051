#pragma once

#include "merge/energy/MergeEnergyStoreCells.h"
#include "ui/AlertBoard.h"

class MergeEnergyStoreData;

// Refills the energy, for a video or for diamonds.
class MergeEnergyStoreAlert : public AlertBoard {
public:
    static MergeEnergyStoreAlert* create() { return createAlert<MergeEnergyStoreAlert>(); }
    MergeEnergyStoreAlert();

    std::function<void()> onDidRefillFreeEnergy;  // before the energy comes

    bool createView() override;

    bool isDidRefillEnergy() const { return didRefill_; }
    CommonTitleItem* getFreeEnergyItem() const {
        return diamondRow_->getFreeItem();
    }  // hidden when nothing is free

protected:
    void refresh() override;

private:
    void watchVideo();
    void onDiamondsRefillEnergy(int energy);
    void didRefill(Reward* energy);
    void updateEnergyBoostTag();

    MergeEnergyStoreData& data_;
    bool didRefill_ = false;
    engine::Ptr<MergeEnergyStoreAdCell> videoRow_;
    engine::Ptr<MergeEnergyStoreDiamondCell> diamondRow_;
    engine::Ptr<MergeEnergyStoreTagNode> tag_;  // null when no boost would follow
    std::pair<EnergyBoost, int> shownBoost_{};
};

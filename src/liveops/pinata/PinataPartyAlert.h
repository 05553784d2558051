#pragma once

#include "liveops/pinata/PinataPartyItems.h"
#include "ui/AlertBoard.h"
#include "ui/ProgressNode.h"
#include "ui/TipNode.h"

namespace tandrel2d {
class TDScrollLayer;
class TDScrollMenu;
}  // namespace tandrel2d

// The pinata party: the player spends bats on the pinata that hangs here, wins what falls out, and gets the
// next one. Hits too many count for that. What is left when the time is over can still be spent.
class PinataPartyAlert : public AlertBoard {
public:
    static PinataPartyAlert* create() { return createAlert<PinataPartyAlert>(); }
    PinataPartyAlert();

    std::function<void()> smashCallback, claimCallback;
    std::function<void()> nextPinataCallback;  // it hangs

    bool createView() override;
    void onTouchEnded(engine::Touch* touch, engine::Event* event) override;

protected:
    void refresh() override;
    bool isAtRest() const override { return !claimHold_ && AlertBoard::isAtRest(); }

private:
    void createPinataAnimation();
    void createBars();
    void createStrip();
    void createSmashMenuItem();
    void showHelp();

    // --- Smashing
    void onSmashMenuItemAction();
    void smash();
    engine::Vec2 nearPinata(float scatter) const;  // in the layer
    void runSmashAnimation(bool isCritical);
    void runSmashLabelAction(int hits, bool isCritical);
    void showTipInfo(const std::string& info);

    // --- A broken pinata
    void claimPinataReward();
    void explodePinata();
    void showNextPinata();

    // --- The row of pinatas
    float getSequenceProgress() const;
    void scrollToPinata(float first, bool animated);
    void showRewardTip(PinataStateMenuItem* item);
    void hiddenRewardTip();

    const engine::Ptr<PinataPartyData> party_;
    engine::Ptr<UISpineAnimation> pinata_;  // null between two of them and after the last
    engine::Ptr<ProgressNode> hits_, sequence_;
    engine::Ptr<PinataPartyBatPanel> bats_;
    engine::Ptr<tandrel2d::TDScrollLayer> strip_;
    engine::Ptr<tandrel2d::TDScrollMenu> stripMenu_;
    engine::Vector<PinataStateMenuItem*> items_;
    engine::Ptr<LocalizedLabel> hint_;  // null until it is first shown
    engine::Ptr<TipNode> rewardTip_;    // while it is open
    engine::Vec2 dragStart_;            // of the row
    Hold claimHold_;                    // until the next pinata hangs
};

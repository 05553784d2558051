#pragma once

#include "data/events/EndlessSaleData.h"
#include "liveops/sales/EndlessSaleCell.h"
#include "ui/IAPAlert.h"
#include "ui/TimerLabel.h"

// The next steps of the endless sale, in the colours of its theme. A claimed step makes room for the next
// one.
class EndlessSaleBaseAlert : public IAPAlert {
public:
    static EndlessSaleBaseAlert* create(EndlessSaleID theme);  // null for an unknown one
    // Thanks for a purchase, and shows what it has paid at once.
    static AlertBoard* createThanks(IAPTransaction* transaction);
    struct Theme;
    explicit EndlessSaleBaseAlert(const Theme& theme);
    ~EndlessSaleBaseAlert() override;

    bool createView() override;

protected:
    bool isCanHandleProduct(IAPProductCfg* product) override;
    void updateProductPrice() override;
    void didPurchaseCompleted() override;
    void didPendingPurchaseCompleted(IAPTransaction* transaction) override;
    void showActionDone() override;

private:
    std::string pictureOf(int role) const;
    int getCellRole() const;  // of the cells' picture; that of locked ones is the next
    void createHead();
    void createTimer();

    // --- The steps
    int getCellCount() const;
    engine::Vec2 getCellPosition(int place) const;  // from the lower left corner
    EndlessSaleCell* createCell(int step);          // null beyond the last one
    void createCells();
    EndlessSaleCell* getCurrentCell() const;
    void purchase(IAPProduct* product);
    void claimCellReward(EndlessSaleCell* cell);
    void claimPurchase();
    void updateCells();
    void slideCells();
    void runClaimRewardsAnimation(EndlessSaleCell* cell);
    void showLockedInfo();

    const Theme& theme_;
    const engine::Ptr<EndlessSaleData> sale_;
    engine::Vector<EndlessSaleCell*> cells_;  // by their places
    Hold claimHold_;                          // until the next step stands
    engine::Ptr<engine::Node> lockedInfo_;
};

#pragma once

#include <map>

#include "ui/CommonItems.h"
#include "ui/IAPAlert.h"
#include "ui/RewardNode.h"

// Sells the passes: beside one another while the season runs, and after it once more the first pass with all
// that it would still bring.
class SeasonPassPurchaseAlert : public IAPAlert {
public:
    static SeasonPassPurchaseAlert* create(bool isLastChance) {
        return createAlert<SeasonPassPurchaseAlert>(isLastChance);
    }
    explicit SeasonPassPurchaseAlert(bool isLastChance);

    bool createView() override;

protected:
    bool isCanHandleProduct(IAPProductCfg* product) override;
    void updateProductPrice() override;
    void didPurchaseCompleted() override;
    void didPendingPurchaseCompleted(IAPTransaction* transaction) override;
    void showActionDone() override;
    void refresh() override;

private:
    void createOffers();
    void createPassColumn(bool isSuper, float x, int product);
    void createSuperBenefits(engine::Node* column, float x, bool isUpgrade);
    void createLastChance();
    engine::Node* createRewardList(const engine::Vector<Reward*>& rewards);
    void addPriceItem(int product, CommonIAPItem* item, engine::Vec2 at);
    void purchase(int product);

    const bool isLastChance_;
    engine::Vector<Reward*> listed_;                    // by the last chance
    std::map<int, engine::Ptr<CommonIAPItem>> prices_;  // by product
};

// What a pass has unlocked and paid.
class SeasonPassPurchaseSuccessAlert : public AlertBoard {
public:
    static SeasonPassPurchaseSuccessAlert* create(int product) {
        return createAlert<SeasonPassPurchaseSuccessAlert>(product);
    }
    static AlertBoard* createThanks(IAPTransaction* transaction);  // the last chance opens no pass
    explicit SeasonPassPurchaseSuccessAlert(int product);

    bool createView() override;
    void dismiss(bool animated) override;  // the rewards fly

private:
    void createRewards(float middle);
    void createBenefit(float middle);

    const int product_;
    engine::Vector<RewardNode*> rewards_;
};

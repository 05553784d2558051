#pragma once

#include "ui/ClaimRewardsLayer.h"

// A season begins or is over.
class SeasonPassStateAlert : public AlertBoard {
public:
    static SeasonPassStateAlert* createStartAlert() { return createAlert<SeasonPassStateAlert>(false); }
    static SeasonPassStateAlert* createFinishAlert() { return createAlert<SeasonPassStateAlert>(true); }
    explicit SeasonPassStateAlert(bool isOver);

    bool isDidClickPlay() const { return didClickPlay_; }
    bool createView() override;

private:
    const bool isOver_;
    bool didClickPlay_ = false;
};

class SeasonPassHelpAlert : public AlertBoard {
public:
    static SeasonPassHelpAlert* create() { return createAlert<SeasonPassHelpAlert>(); }
    SeasonPassHelpAlert();

    bool createView() override;
    void onTouchEnded(engine::Touch* touch, engine::Event* event) override;
};

// Shows equal rewards as one; each of them flies.
class SeasonPassRewardsAlert : public ClaimRewardsLayer {
public:
    static SeasonPassRewardsAlert* create(const engine::Vector<Reward*>& rewards,
                                          UISpineAnimation* box = nullptr) {
        return rewards.empty() ? nullptr : createAlert<SeasonPassRewardsAlert>(rewards, box);
    }
    SeasonPassRewardsAlert(const engine::Vector<Reward*>& rewards, UISpineAnimation* box);

protected:
    void claimMenuItemAction(engine::Ref* sender) override;
};

#pragma once

#include "ui/StagedAlert.h"

// Explains how orders light the fire of flambe mode: one hands it on, or five light it together.
class FireModeHelpAlert : public StagedAlert {
public:
    static FireModeHelpAlert* create(bool isRelay) { return createAlert<FireModeHelpAlert>(isRelay); }
    explicit FireModeHelpAlert(bool isRelay);

    bool createView() override;

private:
    struct Tip;
    engine::Node* createTip(const Tip& tip);
    void addFire(engine::Node* node, const Tip& tip) const;  // what the boost looks like
    std::string getTitle() const;

    const bool isRelay_;
};

#pragma once

#include "ui/AlertBoard.h"

// Who made the game, its terms, and the way back to the consent to advertising where that is required.
class AboutAlert : public AlertBoard {
public:
    static AboutAlert* create(bool forceEntry) { return createAlert<AboutAlert>(forceEntry); }
    explicit AboutAlert(bool forceEntry);

    bool createView() override;

private:
    void createPersonalizedAdsEntry();
    void personalizedAdsAction();

    static int m_personalizedType;  // 0 until the first use; kept for the whole run
    const bool hasEntry_;
};

#pragma once

#include "ui/AlertBoard.h"

// The player's switches and the ways to the other pages of settings.
class SettingsAlert : public AlertBoard {
public:
    static SettingsAlert* create() { return createAlert<SettingsAlert>(); }
    SettingsAlert();

    bool createView() override;

protected:
    void listenUpdatedLanguage(tandrel2d::TDEvent* event) override;

private:
    struct Setting;
    static const Setting kSettings[];

    void createSwitches();
    void createPages();
    void createVersion();
    void switchAction(engine::Ref* sender, const Setting& setting);
    void showTip(const std::string& tip);

    engine::Ptr<engine::Node> tip_;
};

#pragma once

#include "liveops/seasonpass/SeasonPassUI.h"
#include "main/MainMenuItem.h"
#include "merge/orders/MergeLiveOpsPanel.h"
#include "ui/ProgressNode.h"

// The button on the home screen. It changes with the season.
class SeasonPassItem : public MainMenuItem {
public:
    static SeasonPassItem* create();
    void updateMenuItem() override;

private:
    std::string theme_;  // that it shows
};

// The panel beside the customers: points from orders land on its bar.
class SeasonPassPanel : public MergeLiveOpsPanel {
public:
    static SeasonPassPanel* create(const Callback& callback);
    ~SeasonPassPanel() override;

    void updatePanel(bool animated) override;
    engine::Vec2 getCollectPosition() const override;
    engine::Vec2 getReminderPosition() override;

private:
    bool initPanel(const Callback& callback);
    void createTheme();

    tandrel2d::TDSpriteFrameLoader sheet_;
    std::string theme_;  // that it shows
    int skeleton_ = 0;
    engine::Ptr<engine::Node> content_;
    engine::Ptr<ProgressNode> bar_;
    engine::Ptr<tandrel2d::TDLabelSpriteFrame> points_;
    engine::Ptr<engine::Node> maxLevel_;
};

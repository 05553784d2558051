#pragma once

#include "main/MainTopCommonPanel.h"

// The bar of the kitchen: the counters and the chef's hat with the order level.
class MergeTopPanel : public MainTopCommonPanel {
public:
    static MergeTopPanel* create(float scale) { return engine::create<MergeTopPanel>(scale); }
    bool init(float scale) override;

    void setChefHatCallback(const Callback& callback) { chefHat_->setCallback(callback); }
    MainChefHatMenuItem* getChefHatMenuItem() const { return chefHat_; }

private:
    engine::Ptr<MainChefHatMenuItem> chefHat_;
};

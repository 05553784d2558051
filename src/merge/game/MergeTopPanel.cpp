#include "merge/game/MergeTopPanel.h"

#include <algorithm>

#include "ui/Look.h"

using namespace engine;

namespace {

constexpr float kHatX = 125, kFarthestHatX = 150;

}  // namespace

bool MergeTopPanel::init(float scale) {
    if (!MainTopCommonPanel::init(scale)) return false;
    chefHat_ = MainChefHatMenuItem::create();
    addMenuItem(chefHat_);
    chefHat_->setAnchorPoint(anchor::middle);
    chefHat_->setPosition(design(std::min(kHatX / scale, kFarthestHatX)), getContentSize().height / 2);
    return true;
}

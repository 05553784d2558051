#include "merge/game/GuidedAlert.h"

#include "data/Current.h"
#include "merge/game/MergeGuideLayer.h"

namespace {

constexpr int kGuideZOrder = 20;

}  // namespace

GuidedAlert::~GuidedAlert() = default;

MergeGuideLayer* GuidedAlert::addGuideLayer(MergeGuideData* guide) {
    if (guide_) return nullptr;
    guide_ = MergeGuideLayer::create(guide, layerContainer_->getScale());
    if (!guide_) return nullptr;
    guideHold_ = hold();
    guide_->endGuideCallback = [this](MergeGuideID guideID) { didEndGuide(guideID); };
    guide_->setPosition(convertToNodeSpace({}));  // it covers the whole screen
    addChildInLayer(guide_, kGuideZOrder);
    return guide_;
}

void GuidedAlert::didEndGuide(MergeGuideID guideID) {
    const engine::Ptr<MergeGuideLayer> guide = std::exchange(guide_, nullptr);
    guide->removeFromParent();
    guideHold_ = nullptr;
    if (guide->isLearnt()) current::guides().didFinishGuide(guideID);
}

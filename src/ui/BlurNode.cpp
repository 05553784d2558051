#include "ui/BlurNode.h"

#include "engine/scene/Director.h"
#include "engine/scene/View.h"
#include "framework/resolution/TDResolutionManager.h"
#include "ui/TDShaders.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr float kWeakRadius = 5;

}  // namespace

bool BlurNode::init() {
    const TDDefinitionType definition = TDResolutionManager::sharedInstance()->getDefinition();
    if (definition == kDefinition480) radius_ = kWeakRadius;
    reduction_ = definition == kDefinition480 ? 2 : definition == kDefinition720 ? 1.5f : 1;
    const Size size = Director::shared().getWinSize();
    if (!RenderTexture::init(size, false)) return false;
    snapshot_ = RenderTexture::create(size / reduction_, false);
    if (!snapshot_) return false;
    snapshot_->setScale(reduction_);
    getSprite()->setScale(1 / reduction_);
    getSprite()->setProgramState(TDShaders::createShader(TDShaders::kBlur));
    return true;
}

void BlurNode::setBlurInfo(float radius, float sigma) {
    if (radius < 1 || sigma <= 0 || (radius == radius_ && sigma == sigma_)) return;
    radius_ = radius;
    sigma_ = sigma;
    isCaptured_ = false;
}

void BlurNode::capture(Renderer& renderer) {
    const Size frame = Director::shared().getView()->getFrameSize();
    TDShaders::updateBlur({1 / frame.width, 1 / frame.height}, radius_, sigma_,
                          getSprite()->getProgramState());
    drawChildren(renderer);
    snapshot_->begin(Color4F(0, 0, 0, 0));
    getSprite()->visit(renderer, {}, kTransformChanged);
    snapshot_->end();
    isCaptured_ = true;
}

void BlurNode::visit(Renderer& renderer, const Transform& parentTransform, uint32_t parentFlags) {
    if (!isVisible()) return;
    if (!isCaptured_) capture(renderer);
    const uint32_t flags = enterVisit(parentTransform, parentFlags);
    snapshot_->visit(renderer, visitTransform(), flags);
}

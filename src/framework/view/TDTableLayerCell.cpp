#include "framework/view/TDTableLayerCell.h"

#include "engine/action/IntervalActions.h"

namespace tandrel2d {
namespace {

constexpr float kFadeDuration = 0.5f;

}  // namespace

bool TDTableLayerCell::init(const std::string& reuseIdentifier) {
    if (!Node::init()) return false;
    reuseIdentifier_ = reuseIdentifier;
    ignoreAnchorForPosition(false);
    setAnchorPoint({0, 0});
    return true;
}

void TDTableLayerCell::setSelected(bool selected, bool animated) {
    selected_ = selected;
    if (!selectedNode_) return;
    selectedNode_->stopAllActions();
    const uint8_t opacity = selected ? selectedOpacity_ : 0;
    if (animated) selectedNode_->runAction(engine::FadeTo::create(kFadeDuration, opacity));
    else selectedNode_->setOpacity(opacity);
}

void TDTableLayerCell::setSelectedBGNode(engine::Node* node) {
    if (node == selectedNode_) return;
    if (selectedNode_) selectedNode_->removeFromParent();
    selectedNode_ = node;
    if (!node) return;
    node->ignoreAnchorForPosition(false);
    node->setAnchorPoint({0, 0});
    node->setPosition(0, 0);
    selectedOpacity_ = node->getOpacity();
    if (!selected_) node->setOpacity(0);
    addChild(node, -1);
}

void TDTableLayerCell::setContentSize(const engine::Size& size) {
    Node::setContentSize(size);
    if (selectedNode_) selectedNode_->setContentSize(size);
}

}  // namespace tandrel2d

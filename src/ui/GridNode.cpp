#include "ui/GridNode.h"

using namespace engine;

GridNode* GridNode::createWithNodes(float spacing, const Vector<Node*>& nodes,
                                    const std::vector<float>& offsets) {
    return createWith<GridNode>([&](GridNode& grid) { return grid.initWithNodes(spacing, nodes, offsets); });
}

bool GridNode::initWithNodes(float spacing, const Vector<Node*>& nodes, const std::vector<float>& offsets) {
    setCascadeColorEnabled(true);
    spacing_ = spacing;
    nodes_ = nodes;
    offsets_ = offsets;
    for (Node* const node : nodes_) addChild(node);
    updateGridNode();
    return true;
}

void GridNode::updateGridNode() {
    const float share = alignment_ == Top ? 1 : alignment_ == Center ? 0.5f : 0;
    float x = 0, height = -1;
    for (int i = 0; i < nodes_.size(); ++i) {
        Node* const node = nodes_[i];
        const Size size = node->getContentSize();
        if (height <= 0) height = size.height * node->getScaleY();
        if (x > 0) x += spacing_;
        node->setAnchorPoint({0, share});
        node->setPosition(x, height * share + (i < std::ssize(offsets_) ? offsets_[i] : 0));
        x += size.width * node->getScaleX();
    }
    setContentSize({x, height});
    updatePerfectSize();
}

void GridNode::updatePerfectSize() {
    if (perfectWidth_ <= 0) return;
    const float width = getContentSize().width;
    setScale(width > perfectWidth_ ? originalScale_ * perfectWidth_ / width : originalScale_);
}

void GridNode::setPerfectWidth(float width) {
    perfectWidth_ = width;
    updatePerfectSize();
}

void GridNode::setOriginalScale(float scale) {
    originalScale_ = scale;
    setScale(scale);
    updatePerfectSize();
}

void GridNode::setVAlignment(VAlignment alignment) {
    alignment_ = alignment;
    updateGridNode();
}

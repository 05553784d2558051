/*
 * Reparents a node into a scaled stand in the overlay and later moves it back under its old
 * parent, holding both by owning pointers in between.
 */
#include "ui/LiftedNode.h"

using namespace engine;

void LiftedNode::lift(Node* node, Node* overlay, int zOrder) {
    giveBack();
    if (!node || !node->getParent()) return;
    node_ = node;
    home_ = node->getParent();
    homeZOrder_ = node->getLocalZOrder();

    const Transform toOverlay = overlay->getWorldToNodeTransform() * home_->getNodeToWorldTransform();
    stand_ = Menu::create();
    stand_->ignoreAnchorForPosition(false);
    stand_->setAnchorPoint({0, 0});
    stand_->setPosition(toOverlay.tx, toOverlay.ty);
    stand_->setScale(toOverlay.a, toOverlay.d);
    overlay->addChild(stand_, zOrder);

    // node_ already owns the node, so it survives the moment without a parent.
    node->removeFromParent(false);
    stand_->addChild(node);
}

void LiftedNode::giveBack() {
    // The members are empty before anything moves, so a second call ends at the null check.
    const Ptr<Node> node = std::exchange(node_, nullptr), home = std::exchange(home_, nullptr);
    const Ptr<Menu> stand = std::exchange(stand_, nullptr);
    if (!node) return;
    // A node that was moved elsewhere meanwhile stays there; only the stand goes.
    const bool isStillLifted = node->getParent() == stand;
    if (isStillLifted) {
        node->removeFromParent(false);
        home->addChild(node, homeZOrder_);
    }
    stand->removeFromParent();
}

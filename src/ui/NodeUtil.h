#pragma once

#include <string>

#include "engine/base/Vector.h"
#include "engine/scene/Node.h"
#include "framework/resolution/TDResolution.h"

// What screens do with nodes again and again. Lengths are points.
class NodeUtil {
public:
    // A picture of its own, not of a sheet, in a holder that gives its size. `fit`: it was drawn for a
    // smaller definition and is shown larger. The holder is empty without the picture.
    static engine::Node* createBackgroundNode(const std::string& file, bool fit);
    static engine::Node* createBackgroundNode(const std::string& file,
                                              tandrel2d::TDDefinitionType definition);
    static engine::Node* createBackgroundNode(const std::string& file, const engine::Rect& centre,
                                              const engine::Size& size, bool fit);
    // Stretched to the size in its very middle; a length of 0 is the picture's own.
    static engine::Node* createBackgroundNode(const std::string& file, const engine::Size& size, bool fit);

    static void runShowAction(engine::Node* node, float delay);         // pops in from nothing
    static engine::Vec2 convertToWorldSpace(const engine::Node* node);  // the middle of it
    static float getRealScale(const engine::Node* node);                // with that of all above it

    // Bends a row around a centre: 1 like a smile, -1 like a rainbow.
    static void Arch(const engine::Vector<engine::Node*>& nodes, engine::Vec2 centre, float radius,
                     float angleScale, int direction);
    // Stack the visible children, whose anchors are their middles; the parent takes their size.
    static void alignChildrenVertically(engine::Node* parent, float spacing, engine::Vec2 anchor);
    static void alignChildrenHorizontally(engine::Node* parent, float spacing, engine::Vec2 anchor);
    static void updateNodeAnchorPoint(engine::Node* node, engine::Vec2 anchor);  // the node stays in place

    static void pauseAllNodes(engine::Node* node);
    static void resumeAllNodes(engine::Node* node);
};

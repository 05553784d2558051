#pragma once

#include <vector>

#include "engine/base/Vector.h"
#include "engine/scene/Node.h"

// A row of nodes, like an icon and an amount, that takes their size. After a change of a node's size the row
// is laid out anew by `updateGridNode`. Lengths are points.
class GridNode : public engine::Node {
public:
    enum VAlignment : int { Top, Center, Bottom };

    template <class... Nodes>
    static GridNode* create(float spacing, Nodes*... nodes) {
        return createWithNodes(spacing, {nodes...});
    }
    // Each node is lifted by its offset; missing ones count as 0.
    static GridNode* createWithNodes(float spacing, const engine::Vector<engine::Node*>& nodes,
                                     const std::vector<float>& offsets = {});
    template <class T>
    static GridNode* createWithNodes(float spacing, const engine::Vector<T*>& nodes) {
        engine::Vector<engine::Node*> plain;
        for (T* const node : nodes) plain.append(node);
        return createWithNodes(spacing, plain);
    }
    bool initWithNodes(float spacing, const engine::Vector<engine::Node*>& nodes,
                       const std::vector<float>& offsets);

    void updateGridNode();
    void updatePerfectSize();
    void setPerfectWidth(float width);  // shrinks a longer row; 0: no limit
    void setOriginalScale(float scale);
    void setVAlignment(VAlignment alignment);  // beside the first node

private:
    float spacing_ = 0;
    engine::Vector<engine::Node*> nodes_;
    std::vector<float> offsets_;
    float perfectWidth_ = -1, originalScale_ = 1;
    VAlignment alignment_ = Center;
};

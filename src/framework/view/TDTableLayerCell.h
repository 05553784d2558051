#pragma once

#include <string>

#include "engine/scene/Node.h"

namespace tandrel2d {

// The node of one row; used again for another row once it has left the view.
class TDTableLayerCell : public engine::Node {
public:
    static TDTableLayerCell* create(const std::string& reuseIdentifier) {
        return engine::create<TDTableLayerCell>(reuseIdentifier);
    }
    bool init(const std::string& reuseIdentifier);

    const std::string& getReuseIdentifier() const { return reuseIdentifier_; }

    void setSelected(bool selected, bool animated);
    bool getIsSelected() const { return selected_; }
    // Lies behind the cell in its size and shows while it is selected.
    void setSelectedBGNode(engine::Node* node);
    engine::Node* getSelectedBGNode() const { return selectedNode_; }

    void setContentSize(const engine::Size& size) override;

private:
    using engine::Node::init;

    std::string reuseIdentifier_;
    uint8_t selectedOpacity_ = 255;
    bool selected_ = false;
    engine::Ptr<engine::Node> selectedNode_;
};

}  // namespace tandrel2d

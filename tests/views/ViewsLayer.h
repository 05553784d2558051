#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/menu/MenuItem.h"
#include "engine/text/Label.h"
#include "framework/sprite/TDSpriteFrameManager.h"
#include "framework/view/TDTableLayer.h"

// A table, a scroll layer, a map and pages, two by two, with buttons in each. A press is written under the
// title and in the log. The button beside the title changes the language.
class ViewsLayer : public engine::Layer, public tandrel2d::TDTableLayerDataSource {
public:
    static ViewsLayer* create() { return engine::create<ViewsLayer>(); }
    bool init() override;

    unsigned int tableLayerNumberOfRows(tandrel2d::TDTableLayer*) override { return 1000; }
    tandrel2d::TDTableLayerCell* tableLayerCellForRow(tandrel2d::TDTableLayer* table,
                                                      unsigned int row) override;

private:
    // A text of the pack, which changes with the language.
    struct Text {
        engine::Ptr<engine::Label> label;
        std::string key;
        float size, width;  // shrinks to the width
    };
    class Row;

    engine::Node* makeTable();
    engine::Node* makeItems();
    engine::Node* makeMap();
    engine::Node* makePages();
    engine::MenuItem* makeButton(const std::string& key, engine::Size size, const std::string& name);
    engine::Label* makeText(const std::string& key, float size, float width);
    void press(const std::string& name);
    void changeLanguage();

    tandrel2d::TDSpriteFrameLoader sheets_;
    std::vector<Text> texts_;
    engine::Ptr<engine::Label> pressed_;
    engine::Ptr<tandrel2d::TDTableLayer> table_;
};

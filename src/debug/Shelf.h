/*
 * Stacks rows of widgets from top to bottom and keeps the loader of their sheets as a member, so
 * it lasts as long as the shelf.
 */
#pragma once

#include "engine/scene/Layer.h"
#include "framework/sprite/TDSpriteFrameManager.h"
#include "ui/Look.h"

// Widgets below one another on a plain ground.
class Shelf : public engine::ColorLayer {
public:
    static Shelf* create() {
        return engine::createWith<Shelf>([](Shelf& shelf) {
            if (!shelf.init({250, 226, 190, 255}, design(engine::Size{1620, 2880}))) return false;
            shelf.load("Common/Common");
            return true;
        });
    }
    void load(const std::string& sheet) { sheets_.load(sheet, tandrel2d::kTextureWebp); }
    // y_ is the lower edge of the last row. A first row of 500 moves it from -100 to -600 and
    // places its nodes at -350; three nodes stand at x = 270, 810 and 1350. Returns the shelf, so
    // that calls can be chained.
    Shelf* row(const engine::Vector<engine::Node*>& nodes, float height = 300) {
        const float step = 1620.0f / nodes.size();
        float x = step / 2;
        y_ -= height;
        for (engine::Node* const node : nodes) {
            put(this, node, anchor::topLeft, {x, y_ + height / 2});
            x += step;
        }
        return this;
    }

private:
    tandrel2d::TDSpriteFrameLoader sheets_;
    float y_ = -100;
};

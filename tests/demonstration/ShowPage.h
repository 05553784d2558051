#pragma once

#include "engine/scene/Layer.h"

// One page that shows every kind of node at once, in framed cards.
class ShowPage : public engine::Layer {
public:
    static ShowPage* create() { return engine::create<ShowPage>(); }
    bool init() override;

private:
    void addTitle(engine::Node& page);
};

#pragma once

#include "engine/scene/Layer.h"

class MergeTilePageData;

// The checkerboard of a page.
class MergeTileLayer : public engine::Layer {
public:
    static MergeTileLayer* create(const MergeTilePageData* page);

private:
    bool initLayer(const MergeTilePageData* page);
    void createBackground(const std::string& frame);
};

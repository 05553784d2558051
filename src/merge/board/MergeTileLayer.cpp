#include "merge/board/MergeTileLayer.h"

#include "config/MergeConfig.h"
#include "data/merge/MergeTilePageData.h"
#include "engine/draw/FrameCache.h"
#include "ui/Look.h"

using namespace engine;

MergeTileLayer* MergeTileLayer::create(const MergeTilePageData* page) {
    return createWith<MergeTileLayer>([page](MergeTileLayer& layer) { return layer.initLayer(page); });
}

bool MergeTileLayer::initLayer(const MergeTilePageData* page) {
    ignoreAnchorForPosition(false);
    if (!page) return true;
    setContentSize(page->getTilePageContentSize());
    const std::string prefix = page->getTileSpriteFramePrefix();
    createBackground(prefix + "bg.png");
    for (int row = 0; row < page->getMaxTileHeight(); ++row)
        for (int col = 0; col < page->getMaxTileWidth(); ++col)
            put(this, frame(prefix + ((row + col) % 2 ? "2.png" : "1.png")), anchor::bottomLeft)
                ->setPosition(page->getTilePosition(row, col));
    return true;
}

void MergeTileLayer::createBackground(const std::string& frame) {
    if (!FrameCache::shared().find(frame)) return;
    const float edge = MergeConfig::shareInstance()->getBoardBorderWidth() * 2;
    const Size size = getContentSize();
    put(this, stretched(frame, Size{size.width + edge, size.height + edge} * kDesignScale), anchor::middle);
}

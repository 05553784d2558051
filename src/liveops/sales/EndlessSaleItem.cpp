#include "liveops/sales/EndlessSaleItem.h"

#include <algorithm>

#include "data/Current.h"
#include "data/events/EndlessSaleData.h"

using namespace engine;

namespace {

_TimerOptions clock(float size, uint32_t outline, float width) {
    return {.fontSize = size,
            .color = 0xffffffff,
            .outline = outline,
            .outlineWidth = width,
            .width = design(220)};
}

}  // namespace

EndlessSaleItem* EndlessSaleItem::create() {
    struct Face {
        EndlessSaleID id;
        int picture;
        std::optional<_TimerOptions> timer{};
        float timerY = 72;
    };
    static const Face kFaces[] = {{101, 1},
                                  {102, 4},
                                  {103, 6, clock(55, 0xfc00ffff, 2), 75},
                                  {201, 2},
                                  {202, 5},
                                  {301, 7, clock(60, 0x5d008dff, 3), 75},
                                  {302, 10},
                                  {303, 11, clock(60, 0x105e0aff, 2), 70},
                                  {401, 3, clock(60, 0xc11a48ff, 3), 65},
                                  {402, 8},
                                  {403, 9},
                                  {404, 12}};
    const auto* const face = std::ranges::find(kFaces, current::endlessSale().getEndlessSaleID(), &Face::id);
    if (face == std::end(kFaces)) return nullptr;
    return createWith<EndlessSaleItem>([&](EndlessSaleItem& item) {
        item.sheet_.load("Alert/EndlessSaleAlert/EndlessSaleEntry", tandrel2d::kTextureWebp);
        return item.init(
            {.button = SideButton::EndlessSale,
             .picture = "MainButton/EndlessSale/button_endlessSale_" + std::to_string(face->picture) + ".png",
             .timer = face->timer,
             .timerY = face->timerY,
             .secondsLeft = [] { return current::endlessSale().getRemainSeconds(); }});
    });
}

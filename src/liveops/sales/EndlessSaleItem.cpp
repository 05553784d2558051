#include "liveops/sales/EndlessSaleItem.h"

#include "data/Current.h"
#include "data/events/EndlessSaleData.h"
#include "liveops/sales/EndlessSaleThemes.h"

EndlessSaleItem* EndlessSaleItem::create() {
    const auto* const theme = EndlessSaleBaseAlert::Theme::find(current::endlessSale().getEndlessSaleID());
    if (!theme) return nullptr;
    return engine::createWith<EndlessSaleItem>([&](EndlessSaleItem& item) {
        item.sheet_.load("Alert/EndlessSaleAlert/EndlessSaleEntry", tandrel2d::kTextureWebp);
        return item.init({.button = SideButton::EndlessSale,
                          .picture = "MainButton/EndlessSale/button_endlessSale_" +
                                     std::to_string(theme->pictures) + ".png",
                          .timer = theme->buttonTimer,
                          .timerY = theme->buttonTimerY,
                          .secondsLeft = [] { return current::endlessSale().getRemainSeconds(); }});
    });
}

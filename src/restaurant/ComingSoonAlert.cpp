/*
 * Fills an alert board with a title ribbon, a picture and one line of text, and gives it a single
 * OK answer; the base class builds the board first.
 */
#include "restaurant/ComingSoonAlert.h"

#include "ui/TitleRibbon.h"

ComingSoonAlert::ComingSoonAlert()
    : AlertBoard({.background = "Common/AlertBg_2.webp",
                  .size = {1555, 1620},
                  .close = "Common/button_close_8.png",
                  .closeAt = {1413, 1443}}) {}

bool ComingSoonAlert::createView() {
    // The pictures and the text become its children, so a failed board ends the work here.
    if (!AlertBoard::createView()) return false;
    put(this, titleRibbon(text("RestaurantCard.ComingSoonTitle", kMergeTextFile)), anchor::top, {0, -80});
    put(this, picture("MergeLayer/Alert/ComingSoonIllu.webp"), anchor::middle, {0, 153});
    put(this,
        label(text("RestaurantCard.MoreRestaurantsComingSoon", kMergeTextFile), style::info.sized(77),
              {1240, 101}),
        anchor::middle, {0, -339});
    addAnswer({text("Common.OK")});
    return true;
}

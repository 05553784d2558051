#pragma once

#include <string>

#include "ui/Look.h"

// The ribbon with the title of a card, hung on its upper edge.
inline engine::Node* titleRibbon(const std::string& title, float fontSize = 92) {
    constexpr TextLook look{.outline = 0xb04b00ff, .shadow = 0xb04b00ff, .shadowOffset = {0, -2}};
    engine::Node* const ribbon = picture("Common/AlertTitleBg_2.webp");
    put(ribbon, label(title, look.sized(fontSize), {800}), anchor::middle, {0, 35});
    return ribbon;
}

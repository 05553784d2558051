#pragma once

#include <string>

#include "ui/Look.h"

// Lengths are design units, places count from the lower left corner.
struct _DiscountOptions {
    std::string frame{};  // "": no picture, and this size:
    engine::Size size{};
    TextLook value{}, text{};  // the number and what stands under it
    engine::Vec2 valueAt{}, textAt{};
    std::string textKey = "SpecialOffer.off";
    bool isPercentInChinese = false;  // else Chinese tells in one line what is left of the price
    engine::Vec2 chineseAt{};         // zero: the middle
    float width = 0;                  // longer texts shrink to it; 0: no limit
    float rotation = 0;               // degrees
};

// How much cheaper an offer is.
class DiscountNode : public engine::Node {
public:
    static DiscountNode* create(int percent);
    static DiscountNode* create(int percent, const _DiscountOptions& options);

private:
    void addText(LabelExt* label, const TextLook& look, engine::Vec2 place, const _DiscountOptions& options);
};

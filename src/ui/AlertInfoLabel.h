#pragma once

#include "common/Constants.h"
#include "ui/LocalizedLabel.h"

// The text of a card.
class AlertInfoLabel : public LocalizedLabel {
public:
    // The width is in points; 0: no limit.
    static AlertInfoLabel* create(const std::string& text, float maxLineWidth) {
        return engine::createWith<AlertInfoLabel>([&](AlertInfoLabel& label) {
            label.setTextColor(kInfoLabelColor4B);
            return label.initLabel(text, LocalizedLabelOptions::create(kInfoLabelFontSize, maxLineWidth));
        });
    }
};

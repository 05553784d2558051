/*
 * Shows an amount of diamonds in picture digits, with or without an icon in front. Digits and icon
 * stand in a grid row, the only direct child, and the label takes its own size from that row.
 * Whatever changes the row's content or scale must therefore end with takeSizeOfRow, or parents
 * would place the label by an old size.
 */
#include "ui/DiamondsLabel.h"

#include "common/CommonUtil.h"
#include "common/Constants.h"
#include "ui/Look.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr float kBlank = 10;
constexpr const char* kIcon = "diamonds.png";

}  // namespace

DiamondsLabel* DiamondsLabel::create(int diamonds, float perfectWidth, const std::string& prefix,
                                     const std::string& disabledPrefix, float spacing) {
    return createWith<DiamondsLabel>([&](DiamondsLabel& label) {
        // Set before init, which uses the prefix to find the pictures of the icon and the digits.
        label.prefix_ = prefix;
        label.disabledPrefix_ = disabledPrefix;
        return label.init(diamonds, perfectWidth, spacing, false);
    });
}

DiamondsLabel* DiamondsLabel::createWithIcon(int diamonds, float perfectWidth, const std::string& prefix,
                                             const std::string& disabledPrefix, float spacing) {
    return createWith<DiamondsLabel>([&](DiamondsLabel& label) {
        label.prefix_ = prefix;
        label.disabledPrefix_ = disabledPrefix;
        return label.init(diamonds, perfectWidth, spacing, true);
    });
}

bool DiamondsLabel::init(int diamonds, float perfectWidth, float spacing, bool hasIcon) {
    // Must come before getDiamondsString, which chooses the number format by whether icon_ is set.
    if (hasIcon) icon_ = frame(prefix_ + kIcon);
    digits_ = TDLabelSpriteFrame::create("", prefix_);
    digits_->setSpaceCharacterWidth(design(kBlank));
    digits_->setCharacterOffset({-1, 0});
    digits_->setString(getDiamondsString(diamonds));
    row_ = hasIcon ? GridNode::create(spacing, icon_.get(), digits_.get())
                   : GridNode::create(spacing, digits_.get());
    addChild(row_);
    // The factories take this width in design units, but setPerfectWidth expects it converted.
    setPerfectWidth(design(perfectWidth));
    return true;
}

std::string DiamondsLabel::getDiamondsString(int diamonds) const {
    return icon_ ? std::to_string(diamonds) : CommonUtil::numberFormatting(diamonds, kThousandsSeparator);
}

void DiamondsLabel::updateDiamonds(int diamonds) {
    digits_->setString(getDiamondsString(diamonds));
    // Lays the row out for the new digits before its size is read.
    row_->updateGridNode();
    takeSizeOfRow();
}

void DiamondsLabel::takeSizeOfRow() {
    // A row of 300 by 60 at scale 0.5 makes the label 150 by 30, with the row centred at {75, 15}.
    setContentSize(row_->getContentSize() * row_->getScale());
    row_->setAnchorPoint(anchor::middle);
    row_->setPosition(getContentSize().corner() / 2);
}

void DiamondsLabel::setEnabled(bool enabled) {
    const std::string& prefix = enabled ? prefix_ : disabledPrefix_;
    digits_->setPrefixString(prefix);
    // Both folders must hold an icon of the same name, since only the prefix changes.
    if (icon_) icon_->setSpriteFrame(prefix + kIcon);
}

void DiamondsLabel::setOriginalScale(float scale) {
    row_->setOriginalScale(scale);
    takeSizeOfRow();
}

void DiamondsLabel::setPerfectWidth(float width) {
    row_->setPerfectWidth(width);
    takeSizeOfRow();
}

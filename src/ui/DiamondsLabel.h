#pragma once

#include <string>

#include "framework/sprite/TDLabelSpriteFrame.h"
#include "ui/GridNode.h"
#include "ui/SpriteExt.h"

// An amount of diamonds in digits that are pictures. Both prefixes name the frames of the digits and of the
// icon.
class DiamondsLabel : public engine::Node {
public:
    // The perfect width is in design units, the spacing in points.
    static DiamondsLabel* create(int diamonds, float perfectWidth, const std::string& prefix,
                                 const std::string& disabledPrefix, float spacing);  // "12 345"
    static DiamondsLabel* createWithIcon(int diamonds, float perfectWidth, const std::string& prefix,
                                         const std::string& disabledPrefix, float spacing);

    void updateDiamonds(int diamonds);
    void setEnabled(bool enabled);
    void setOriginalScale(float scale);
    void setPerfectWidth(float width);  // in points

private:
    bool init(int diamonds, float perfectWidth, float spacing, bool hasIcon);
    std::string getDiamondsString(int diamonds) const;
    void takeSizeOfRow();

    std::string prefix_, disabledPrefix_;
    engine::Ptr<SpriteExt> icon_;
    engine::Ptr<tandrel2d::TDLabelSpriteFrame> digits_;
    engine::Ptr<GridNode> row_;
};

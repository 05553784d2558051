#include "merge/inventory/InventoryCookingBoostPanel.h"

#include "data/Current.h"
#include "data/player/ValueData.h"
#include "engine/menu/Menu.h"
#include "ui/Look.h"
#include "ui/MenuItemSpriteExt.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr Size kPanel{430, 150};
constexpr float kIcon = 130, kNumberWidth = 260;
constexpr float kGroundScale = 0.9f, kGroundWidth = (kPanel.width - kIcon / 2 + 20) / kGroundScale;

}  // namespace

InventoryCookingBoostPanel::InventoryCookingBoostPanel() {
    setContentSize(design(kPanel));
    Scale9SpriteExt* const ground =
        put(this, stretched("Common/panelBg.png", {kGroundWidth, 0}), anchor::right);
    ground->setAnchorPoint(anchor::right);
    ground->setScale(kGroundScale);
    put(this, frame("Common/icon_accelerate.png"), anchor::left, {kIcon / 2, 0});

    points_ = put(this, TDLabelSpriteFrame::create("", "Common/Number/"), anchor::left,
                  {kIcon + kNumberWidth / 2 + 10, 0});
    points_->setPerfectWidth(design(kNumberWidth));

    Menu* const menu = Menu::create();
    menu->setPosition(Vec2());
    addChild(menu);
    MenuItemSpriteExt* const info = MenuItemSpriteExt::create("Common/button_info.png", onClick([this] {
                                                                  if (onShowInfo) onShowInfo();
                                                              }),
                                                              design(Size{100, 100}));
    put(menu, info, anchor::bottomLeft)->setPosition(design(Vec2{430, 125}));
    info->setOriginalScale(0.9f);
}

void InventoryCookingBoostPanel::updatePoints() {
    points_->setString(std::to_string(current::cookingBoost().getPoints()));
}

#include "merge/energy/MergeEnergyStoreCells.h"

#include "data/Current.h"
#include "data/events/AdData.h"
#include "framework/sprite/TDLabelSpriteFrame.h"
#include "ui/NodeUtil.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr float kRowWidth = 1370, kButtonX = 1100, kButtonWidth = 420;

Menu* addMenu(Node* parent) {
    Menu* const menu = Menu::create();
    menu->setContentSize(parent->getContentSize());
    return put(parent, menu, anchor::middle);
}

}  // namespace

// --- Rows ---

MergeEnergyStoreBaseCell::MergeEnergyStoreBaseCell(int energy) : energy_(energy) {
    Scale9SpriteExt* const bar = stretched("MergeEnergyStoreAlert/barBg.png", {kRowWidth, 0});
    setContentSize(bar->getContentSize());
    put(this, bar, anchor::middle);
    icon_ = put(this, frame("Common/icon_energy.png"), anchor::left, {185, 0});
    icon_->setScale(0.8f);
    put(this, TDLabelSpriteFrame::create("x" + std::to_string(energy), "MergeEnergyStoreAlert/EnergyNumber/"),
        anchor::left, {300, 0})
        ->setAnchorPoint(anchor::left);
    menu_ = addMenu(this);
}

void MergeEnergyStoreBaseCell::putInMenu(MenuItemSpriteExt* button) {
    put(menu_, button, anchor::left, {kButtonX, 0})->setRepeatBonuceAction(true);
}

Vec2 MergeEnergyStoreBaseCell::getIconPosition() const { return NodeUtil::convertToWorldSpace(icon_); }

MergeEnergyStoreDiamondCell::MergeEnergyStoreDiamondCell(int energy) : MergeEnergyStoreBaseCell(energy) {
    const auto refill = onPrice([this] {
        if (onRefill) onRefill(energy_);
    });
    price_ = putButton(CommonDiamondsItem::createMedium(1, refill, kButtonWidth));
    free_ = putButton(CommonTitleItem::createMedium(text("Common.Free"), refill, kButtonWidth));
}

void MergeEnergyStoreDiamondCell::updateDiamonds(int diamonds) {
    price_->updateDiamonds(diamonds);
    price_->setVisible(diamonds >= 1);
    free_->setVisible(diamonds < 1);
}

MergeEnergyStoreAdCell::MergeEnergyStoreAdCell(int energy)
    : MergeEnergyStoreBaseCell(energy),
      video_(VideoAdDelegate::create()),
      status_(VideoAdStatus::create(kVideoAdEnergyStore)) {
    CommonVideoItem* const button =
        putButton(CommonVideoItem::createBlueMedium(onPrice([this] { onWatch(); }), kButtonWidth));
    status_->setButton(button);
    status_->waitIsOver = [this] { updateVideoStatus(); };
    video_->updateStatusCallback = [this] { status_->update(); };
    addChild(status_);
    addChild(video_);
}

void MergeEnergyStoreAdCell::onEnter() {
    Node::onEnter();
    video_->addVideoAdListener();
    updateVideoStatus();
}

// --- Tag ---

MergeEnergyStoreTagNode* MergeEnergyStoreTagNode::create(EnergyBoost boost, int minutes) {
    struct Look {
        const char* picture;
        TextLook title, minutes;
    };
    static constexpr Look kLooks[] = {
        {"MergeEnergyStoreAlert/tag_x2.png",
         {.size = 60, .outline = 0xca4c11ff, .outlineWidth = 3},
         {.size = 55, .outline = 0xb64e1dff, .outlineWidth = 3}},
        {"MergeEnergyStoreAlert/tag_x4.png",
         {.size = 60, .outline = 0xc21887ff, .outlineWidth = 3},
         {.size = 55, .outline = 0x9f09b1ff, .outlineWidth = 3}},
    };
    if (boost != kEnergyBoostX2 && boost != kEnergyBoostX4) return nullptr;
    const Look& look = kLooks[boost - kEnergyBoostX2];

    auto* const tag = makePooled<MergeEnergyStoreTagNode>();
    SpriteExt* const ground = frame(look.picture);
    tag->setContentSize(ground->getContentSize());
    put(tag, ground, anchor::middle);
    put(tag, label(text("EnergyBoost.TagExtra", kMergeTextFile), look.title, {145}), anchor::middle, {0, 62});
    const std::string time = "+" + std::to_string(minutes) + text("Minutes.Short", kTDDateTextFile);
    put(tag, label(time, look.minutes, {240}), anchor::middle, {0, -132});

    tag->menu_ = addMenu(tag);
    MenuItemSpriteExt* const help = MenuItemSpriteExt::create("Common/button_info.png", onClick([tag] {
                                                                  if (tag->onHelp) tag->onHelp();
                                                              }),
                                                              design(Size{94, 94}));
    put(tag->menu_, help, anchor::middle, {96, 9})->setOriginalScale(0.75f);
    return tag;
}

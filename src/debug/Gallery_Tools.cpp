/*
 * Shows the drawing and text widgets of the ui folder without any player data. One entry holds the
 * labels and an open dropdown, the other the shine, dashes, clipping and blur. Effects that run
 * over time are started here before the shelf is returned, so they play as soon as the entry is
 * shown.
 */
#include "common/Constants.h"
#include "debug/Gallery.h"
#include "debug/Shelf.h"
#include "engine/action/Composite.h"
#include "engine/menu/Menu.h"
#include "ui/AnimateLabel.h"
#include "ui/BlurNode.h"
#include "ui/ClippingRectangleNodeExt.h"
#include "ui/DashLine.h"
#include "ui/DropdownNode.h"
#include "ui/LabelAnimated.h"
#include "ui/TDShine.h"

using namespace engine;

namespace {

constexpr const char* kIcon = "Common/purchaseIcon_box.webp";

Node* texts() {
    // Created without text; the string with its highlights is set next, so that the typewriter has
    // something to type.
    LabelAnimated* const typed = LabelAnimated::createWithLocalizationTTF("", 22, 300);
    typed->setHightLightString(text("MergeGuide_2_1", kMergeTextFile), kInfoLabelColor3B,
                               kHighlightLabelColor3B);
    typed->animateInTypeWriter(2);
    // Starts from 0, so that the change to 12345 can be seen.
    AnimateLabel* const number = AnimateLabel::createWithSpriteFrame("0", "Common/Reminder/Number/");
    number->updateLabelNumber(12345, true);

    Menu* const menu = Menu::create();
    menu->setContentSize({100, 25});
    DropdownNode* const choice = DropdownNode::create(Size{100, 25}, 5);
    Vector<DropdownOption*> options;
    for (const char* const title : {"One", "Two", "Three", "A long one that shrinks", "Five", "Six"})
        options.append(DropdownOption::create(title, 0));
    // The options go in before one of them is selected, and the list is opened only after the
    // dropdown has its parent.
    choice->setOptions(options);
    choice->setSelectedIndex(1, false);
    menu->addChild(choice);
    choice->showList();
    return Shelf::create()->row({typed}, 500)->row({number})->row({menu}, 600);
}

Node* drawing() {
    Shelf* const shelf = Shelf::create();
    SpriteExt* const shining = SpriteExt::create(kIcon);
    // The shine goes from clear to white and back to clear, so its end meets its start when it
    // repeats.
    shining->runAction(Repeat::create(Sequence::create(
        TDShine::create(2, {255, 255, 255, 0}, {255, 255, 255, 255}, {255, 255, 255, 0}, {0, 0.5f, 1}))));

    DashLine* const dashes = DashLine::create({-150, -20}, {0, 20}, 3, 12, 6, 50);
    // Continues the line from its peak at (0, 20) down to the right, mirroring the first part; the
    // animation starts once the path is complete.
    dashes->addPath({150, -20});
    dashes->startAnimation();

    // The outer rectangle spans x from -60 to 60 and y from -40 to 40, the inner one x from -20 to
    // 100 and y from -80 to 80. With both applied, only their overlap of 80 by 80 may show the
    // icon.
    ClippingRectangleNodeExt* const outer = ClippingRectangleNodeExt::create({-60, -40, 120, 80});
    ClippingRectangleNodeExt* const inner = ClippingRectangleNodeExt::create({-20, -80, 120, 160});
    outer->addChild(inner);
    inner->addChild(SpriteExt::create(kIcon));

    shelf->row({shining}, 500)->row({dashes})->row({outer}, 500);
    BlurNode* const blur = BlurNode::create();
    SpriteExt* const blurred = SpriteExt::create(kIcon);
    blurred->setPosition(blur->getContentSize().width / 2, 150);
    blur->addChild(blurred);
    // Added directly and not as a row, so the shelf neither places it nor makes room for it.
    shelf->addChild(blur);
    return shelf;
}

}  // namespace

std::vector<GalleryEntry> Gallery::tools() { return {{"Drawing", drawing}, {"Texts", texts}}; }

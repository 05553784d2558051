#include "demonstration/Cards.h"
#include "engine/draw/NineSlice.h"
#include "engine/menu/Menu.h"
#include "engine/menu/MenuItem.h"
#include "engine/text/EditBox.h"
#include "engine/text/Label.h"

using namespace engine;
using cards::kFont;
using cards::kInk;

namespace {

constexpr Size kButton{132, 61};
constexpr float kButtonScale = 0.62f;

Node* face(const std::string& frame, const std::string& text) {
    NineSlice* const face = NineSlice::createWithSpriteFrameName(frame);
    face->setPreferredSize(kButton);
    Label* const label = Label::createWithTTF(text, kFont, 26);
    label->enableOutline({40, 60, 20}, 2.5f);
    label->setPosition(kButton.corner() / 2 + Vec2{0, 2});
    face->addChild(label);
    return face;
}

SpriteItem* button(const std::string& text) {
    SpriteItem* const item =
        SpriteItem::create(face("Common/buttonGreen_M_1.png", text), face("Common/buttonGreen_M_2.png", text),
                           face("Common/buttonDisable_M.png", text));
    item->setScale(kButtonScale);
    return item;
}

}  // namespace

void addControls(Node& card) {
    Label* const count = Label::createWithSystemFont("not pressed yet", "Arial", 9);
    count->setTextColor(kInk);
    cards::show(card, count, {56, 14});

    SpriteItem* const press = button("Press");
    press->setCallback(
        [count, times = 0](Ref*) mutable { count->setString("pressed " + std::to_string(++times)); });
    press->setPosition(56, 46);
    SpriteItem* const disabled = button("Asleep");
    disabled->setEnabled(false);
    disabled->setPosition(148, 46);
    ToggleItem* const toggle = ToggleItem::create(nullptr, {button("On"), button("Off")});
    toggle->setPosition(240, 46);
    Label* const text = Label::createWithTTF("A text to press", kFont, 13);
    text->setTextColor({40, 110, 200});
    LabelItem* const link = LabelItem::create(text);
    link->setPosition(194, 15);

    Menu* const menu = Menu::create({press, disabled, toggle, link});
    menu->setPosition({});
    card.addChild(menu);

    EditBox* const name =
        EditBox::create({160, 34}, NineSlice::createWithSpriteFrameName("Common/tipBg.png"));
    name->setFont(kFont, 16);
    name->setFontColor(kInk);
    name->setPlaceholder("Your name");
    name->setPlaceholderFont(kFont, 16);
    name->setPlaceholderColor({190, 160, 130});
    name->setMaxLength(15);
    cards::show(card, name, {376, 46});
}

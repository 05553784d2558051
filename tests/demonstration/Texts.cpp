#include <algorithm>

#include "demonstration/Cards.h"
#include "engine/support/GradientLabel.h"

using namespace engine;
using cards::kFont;
using cards::kInk;
using cards::show;

namespace {

struct Greeting {
    const char* text;
    const char* font = kFont;
};

constexpr const char* kPriceFont = "Font/StorePrice_1.fnt";
constexpr const char* kChinese = "Fonts/SourceHanSansCN-Bold.otf";

constexpr Greeting kGreetings[] = {
    {"Hello, chef!"},
    {"你好，大厨！", kChinese},
    {"你好，大廚！", kChinese},
    {"Привет, шеф!"},
    {"Olá, chef!"},
    {"¡Hola, chef!"},
    {"Hallo, Küchenchef!"},
    {"Bonjour, chef !"},
    {"Ciao, chef!"},
    {"こんにちは、シェフ！", "Fonts/GenJyuuGothic-Bold.ttf"},
    {"안녕하세요, 셰프!", "Fonts/SourceHanSansKR-Bold.otf"},
    {"Xin chào, đầu bếp!"},
    {"Merhaba, şef!"},
    {"สวัสดี เชฟ!", "Fonts/Itim-Regular.otf"},
    {"Halo, koki!"},
    {"नमस्ते, शेफ़!", "Fonts/NotoSansDevanagari-Bold.ttf"},
};

}  // namespace

void addLabels(Node& card) {
    Label* const outlined = Label::createWithTTF("Outline", kFont, 24);
    outlined->enableOutline({170, 40, 10}, 2);
    show(card, outlined, {60, 58});
    Label* const shadowed = Label::createWithTTF("Shadow", kFont, 22);
    shadowed->setTextColor({60, 140, 220});
    shadowed->enableShadow({0, 0, 0, 130}, {2, -2}, 2);
    show(card, shadowed, {60, 26});

    GradientLabel* const gradient = GradientLabel::create("Gradient\nin lines", kFont, 24);
    gradient->setAlignment(TextHAlignment::Center, TextVAlignment::Center);
    gradient->setColors({0.5f, 0.9f, 0.3f}, {0.05f, 0.5f, 0.1f});
    gradient->enableOutline({20, 70, 10}, 1.5f);
    gradient->setLineSpacing(-6);
    show(card, gradient, {172, 44});

    Label* const price = Label::createWithBMFont(kPriceFont, "$4.99");
    price->setBMFontFilePath(kPriceFont, {}, 26);
    show(card, price, {276, 60});
    Label* const system = Label::createWithSystemFont("System font", "Arial", 15);
    system->setTextColor(kInk);
    system->setUnderline(true);
    system->setLineWidth(1);
    show(card, system, {276, 26});

    Label* const letters = Label::createWithTTF("Letters on an arc", kFont, 16);
    letters->enableOutline(kInk, 1.5f);
    show(card, letters, {396, 66});
    bend(*letters, 90);
    for (int i = 0; i < letters->getStringLength(); ++i)
        if (Sprite* const letter = letters->getLetter(i))
            letter->setColor(i % 2 ? Color3{255, 210, 80} : Color3{255, 150, 150});
    Label* const wrapped =
        Label::createWithSystemFont("A longer text finds its own line ends and stands in the middle.",
                                    "Arial-BoldMT", 8, {130, 0}, TextHAlignment::Center);
    wrapped->setTextColor(kInk);
    show(card, wrapped, {396, 20});
}

void addGreetings(Node& card) {
    constexpr int kColumns = 4;
    constexpr Size kCell{113, 28};
    constexpr float kWidest = 100;
    for (int i = 0; i < static_cast<int>(std::size(kGreetings)); ++i) {
        Label* const label = Label::createWithTTF(kGreetings[i].text, kGreetings[i].font, 16);
        if (!label) continue;
        label->setTextColor({190, 70, 20});
        label->setScale(std::min(1.0f, kWidest / label->getContentSize().width));
        const int column = i % kColumns, row = i / kColumns;
        show(card, label,
             {6 + kCell.width * (static_cast<float>(column) + 0.5f),
              102 - kCell.height * static_cast<float>(row)});
    }
}

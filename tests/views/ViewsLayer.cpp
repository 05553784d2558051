/*
 * Builds a screen with four scrolling panels, a zoomable map, pages, a table and a grid of items,
 * below a title and a language button. A press anywhere ends in press, which shows the name of
 * what was hit and logs it. Fixed texts are made by makeText, which records them, so that
 * changeLanguage can write them again; the table's rows are not recorded and get their new texts
 * through a reload. The sheets have to be loaded before any panel is built, because icons and
 * buttons take their frames by name.
 */
#include "ViewsLayer.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/draw/FrameCache.h"
#include "engine/draw/NineSlice.h"
#include "engine/menu/Menu.h"
#include "engine/scene/Director.h"
#include "framework/AppConstants.h"
#include "framework/localization/TDLanguageManager.h"
#include "framework/localization/TDLocalizedString.h"
#include "framework/view/TDScrollMenu.h"
#include "framework/view/TDScrollPageLayer.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr Size kPanel{225, 360};
constexpr float kGap = 10, kRowHeight = 60, kItemSpacing = 74;
constexpr int kKinds = 80;  // of items: ten series of eight
constexpr int kPages = 3;
constexpr Color4 kGround{122, 84, 62, 255}, kPaper{255, 244, 222, 255}, kChosen{255, 214, 130, 255};
constexpr Color4 kInk{92, 56, 36, 255}, kWhite{255, 255, 255, 255};
// The order in which the language button goes round; after the last comes the first.
constexpr TDLanguageType kTour[] = {kLanguageEnglish, kLanguageGerman, kLanguageJapanese, kLanguageThai,
                                    kLanguageHindi};

// Turns a running number into series and step. 13 gives 13 / 8 = 1 and 13 % 8 = 5, hence "1002/6"
// with a slash. Numbers from 80 on start again at "1001/1", so a table may have more rows than
// there are items.
std::string item(unsigned int kind, char separator) {
    return std::to_string(1001 + kind % kKinds / 8) + separator + std::to_string(1 + kind % 8);
}

std::string iconName(unsigned int kind) { return "MergeItem/" + item(kind, '/') + ".png"; }

Sprite* makeIcon(unsigned int kind, float size) {
    Sprite* icon = Sprite::createWithSpriteFrameName(iconName(kind));
    // The scale follows from the width alone; a tall picture can stand higher than the given size.
    icon->setScale(size / icon->getContentSize().width);
    return icon;
}

std::string translated(const std::string& key) {
    // Names of items are kept in a table of their own, so the beginning of the key decides where
    // to look.
    const char* table =
        key.starts_with("Item_") ? "Text/MergeText/MergeText.plist" : "Text/Game/GameText.plist";
    return TDLocalizedString::getLocalizedString(key, table)->getString();
}

// Shows the text in the current language, as large as fits.
void write(Label* label, const std::string& key, float size, float width) {
    // The font goes first, since it depends on the language, and the width is measured after the
    // text is set. A text 250 wide with 200 allowed is scaled to 0.8; a shorter one stays at 1. An
    // empty text of width 0 divides to infinity and ends at 1 as well.
    label->setTTFConfig(
        {TDLanguageManager::getLanguageFontName(TDLanguageManager::currentGameLanguage()), size});
    label->setString(translated(key));
    label->setScale(std::min(width / label->getContentSize().width, 1.0f));
}

TDScrollMenu* makeMenu(Node* parent) {
    TDScrollMenu* menu = TDScrollMenu::create();
    parent->addChild(menu);
    return menu;
}

}  // namespace

// One row: an item's picture, its name and a button.
class ViewsLayer::Row : public TDTableLayerCell {
public:
    static Row* create(ViewsLayer* owner) {
        return engine::createWith<Row>([=](Row& row) { return row.init(owner); });
    }

    // Runs for new and for reused cells, so everything that depends on the row must be set here.
    // Whatever is left out would still show the row before.
    void show(unsigned int row) {
        row_ = row;
        icon_->setSpriteFrame(FrameCache::shared().find(iconName(row)));
        write(name_, "Item_" + item(row, '_'), 15, 100);
    }

private:
    bool init(ViewsLayer* owner) {
        // The same identifier is used to fetch cells for reuse in tableLayerCellForRow; if the two
        // differ, cells are not found again.
        if (!TDTableLayerCell::init("row")) return false;
        setSelectedBGNode(ColorLayer::create(kChosen, {kPanel.width, kRowHeight}));
        icon_ = makeIcon(0, 48);
        icon_->setPosition(32, kRowHeight / 2);
        addChild(icon_);
        // Made without makeText on purpose of the reload: a cell writes its name in show, which
        // runs again for the new language.
        name_ = Label::createWithTTF("", kDefaultFontName, 15);
        name_->setAnchorPoint({0, 0.5f});
        name_->setPosition(62, kRowHeight / 2);
        name_->setTextColor(kInk);
        addChild(name_);
        MenuItem* button = owner->makeButton("", {44, 36}, "");
        Sprite* plus = Sprite::createWithSpriteFrameName("Common/add.png");
        plus->setPosition(button->getContentSize().corner() / 2);
        button->addChild(plus, 1);
        // Reads row_ at the moment of the press, not when the cell is made, because the cell moves
        // from row to row. The owner is held as a plain pointer and must outlive its rows.
        button->setCallback([this, owner](Ref*) { owner->press("row " + std::to_string(row_)); });
        button->setPosition(kPanel.width - 32, kRowHeight / 2);
        makeMenu(this)->addChild(button);
        return true;
    }

    unsigned int row_ = 0;
    Ptr<Sprite> icon_;
    Ptr<Label> name_;
};

bool ViewsLayer::init() {
    if (!Layer::init()) return false;
    // Comes before anything else is built: the buttons and icons below look up their frames in
    // these sheets.
    for (const char* sheet : {"Common/Common", "MergeLayer/MergeItem/MergeItemIngredient1"})
        sheets_.load(sheet, kTextureWebp);
    addChild(ColorLayer::create(kGround));
    const float middle = getContentSize().width / 2, top = getContentSize().height;

    Label* title = makeText("Common.Play", 26, 200);
    title->setTextColor(kWhite);
    title->setPosition(kGap + 110, top - 30);
    addChild(title);
    pressed_ = Label::createWithTTF("", kDefaultFontName, 16);
    pressed_->setPosition(kGap + 110, top - 60);
    addChild(pressed_);
    MenuItem* language = makeButton("Settings.language", {170, 50}, "");
    language->setCallback([this](Ref*) { changeLanguage(); });
    language->setPosition(middle + 120, top - 40);
    Menu* menu = Menu::create({language});
    // With the menu at the origin, the position of the button is counted from the corner of the
    // layer.
    menu->setPosition(0, 0);
    addChild(menu);

    Node* panels[] = {makeMap(), makePages(), makeTable(), makeItems()};
    for (int i = 0; i < 4; ++i) {
        // Even panels stand on the left, odd ones on the right, and i / 2 is the row from below.
        // Panel 3, the items, gets y = 10 + 1 * (360 + 10) = 380. The paper is added before its
        // panel so that it lies behind it.
        const Vec2 corner{i % 2 == 0 ? kGap : middle + kGap / 2,
                          kGap + static_cast<float>(i / 2) * (kPanel.height + kGap)};
        ColorLayer* paper = ColorLayer::create(kPaper, kPanel);
        paper->setPosition(corner);
        addChild(paper);
        panels[i]->setPosition(corner);
        addChild(panels[i]);
    }
    return true;
}

// --- The four views ---

Node* ViewsLayer::makeTable() {
    // The layer itself supplies the cells. The table is kept in a member because changeLanguage
    // has to reload it.
    table_ = TDTableLayer::create(kPanel, this);
    table_->setRowHeight(kRowHeight);
    return table_;
}

TDTableLayerCell* ViewsLayer::tableLayerCellForRow(TDTableLayer* table, unsigned int row) {
    // The cast holds because Row is the one kind of cell made under this identifier. With no cell
    // free the result is null and a new one is made.
    auto* cell = static_cast<Row*>(table->dequeueReusableCellWithIdentifier("row"));
    if (!cell) cell = Row::create(this);
    cell->show(row);
    return cell;
}

Node* ViewsLayer::makeItems() {
    constexpr int kColumns = 8;
    TDScrollLayer* view =
        TDScrollLayer::create(kPanel, {kColumns * kItemSpacing, kKinds / kColumns * kItemSpacing});
    TDScrollMenu* menu = makeMenu(view);
    for (int i = 0; i < kKinds; ++i) {
        const auto kind = static_cast<unsigned int>(i);
        Sprite* large = makeIcon(kind, 68);
        MenuItem* button = SpriteItem::create(makeIcon(kind, 56), large,
                                              [this, kind](Ref*) { press("item " + item(kind, '.')); });
        // The half puts a button in the middle of its square: kind 13 is in column 5 and row 1, at
        // (407, 111).
        button->setPosition((static_cast<float>(i % kColumns) + 0.5f) * kItemSpacing,
                            (static_cast<float>(i / kColumns) + 0.5f) * kItemSpacing);
        menu->addChild(button);
    }
    return view;
}

Node* ViewsLayer::makeMap() {
    Sprite* picture = Sprite::create("RestaurantLayer/Webp/Restaurant_2/bg_1.webp");
    // The picture has to start at the origin of the content, which has exactly its size.
    picture->setAnchorPoint({0, 0});
    const Size size = picture->getContentSize();
    TDScrollZoomLayer* view = TDScrollZoomLayer::create(kPanel, size);
    view->addChild(picture);
    view->setIsZoomEnabled(true);
    // The larger of the two ratios is the limit, so the picture covers the panel even when zoomed
    // out. For 1000 by 1200 these are 0.225 and 0.3; at 0.225 a strip would stay empty above or
    // below.
    view->setMinZoomScale(std::max(kPanel.width / size.width, kPanel.height / size.height));
    view->setMaxZoomScale(1.5f);
    view->setZoomScale(0.5f);
    view->scrollContainerPositionToCenter(size.corner() / 2, false);
    TDScrollMenu* menu = makeMenu(view);
    for (int i = 1; i <= 3; ++i) {
        MenuItem* site = makeButton("Common.open", {150, 70}, "site " + std::to_string(i));
        // The three sites stand at a quarter, half and three quarters of the height.
        site->setPosition(size.width / 2, size.height * static_cast<float>(i) / 4);
        menu->addChild(site);
    }
    return view;
}

Node* ViewsLayer::makePages() {
    TDScrollPageLayer* pages = TDScrollPageLayer::create(kPanel, kPanel, kPages);
    TDScrollMenu* menu = makeMenu(pages);
    for (int i = 0; i < kPages; ++i) {
        // The middle of the page within the whole strip: 112.5 for the first, 337.5 for the
        // second. The files count from 1, while the names that are reported count from 0.
        const float middle = (static_cast<float>(i) + 0.5f) * kPanel.width;
        Sprite* picture =
            Sprite::create("RestaurantLayer/RoomPreviewWebp/" + std::to_string(i + 1) + ".webp");
        picture->setScale((kPanel.width - 20) / picture->getContentSize().width);
        picture->setPosition(middle, 220);
        pages->addChild(picture);
        MenuItem* button = makeButton("Common.Continue", {150, 56}, "page " + std::to_string(i));
        button->setPosition(middle, 80);
        menu->addChild(button);
    }
    return pages;
}

// --- Texts and buttons ---

Label* ViewsLayer::makeText(const std::string& key, float size, float width) {
    Label* label = Label::createWithTTF("", kDefaultFontName, size);
    // Key, size and width are kept because writing the text again needs the same limits. A label
    // that is not entered here keeps its old language, unless something else rewrites it.
    texts_.push_back({label, key, size, width});
    write(label, key, size, width);
    return label;
}

MenuItem* ViewsLayer::makeButton(const std::string& key, Size size, const std::string& name) {
    Node* states[2];
    for (int i = 0; i < 2; ++i) {
        NineSlice* state =
            NineSlice::createWithSpriteFrameName("Common/buttonGreen_S_" + std::to_string(i + 1) + ".png");
        state->setPreferredSize(size);
        states[i] = state;
    }
    // The name is copied into the callback; the parameter is a reference and may be gone by the
    // time of the press.
    MenuItem* button = SpriteItem::create(states[0], states[1], [this, name](Ref*) { press(name); });
    if (!key.empty()) {
        // The text takes its size from the button: a height of 56 gives 23.52, and 24 of the width
        // stay free. The label belongs to the button and not to one of its two pictures, so it is
        // seen in both states.
        Label* label = makeText(key, size.height * 0.42f, size.width - 24);
        label->setTextColor(kWhite);
        label->setPosition(size.width / 2, size.height / 2 + 2);
        button->addChild(label, 1);
    }
    return button;
}

void ViewsLayer::press(const std::string& name) {
    pressed_->setString(name);
    log("Pressed " + name);
}

void ViewsLayer::changeLanguage() {
    const auto* now = std::ranges::find(kTour, TDLanguageManager::currentGameLanguage());
    // A language outside the tour is treated like the last one and leads to the first. The end is
    // tested before now + 1 is formed, and now[1] is read just when there is a next entry.
    const bool last = now == std::end(kTour) || now + 1 == std::end(kTour);
    TDLanguageManager::sharedInstance()->setCurrentGameLanguage(last ? kTour[0] : now[1]);
    // The new language must be set by now, since write asks for the current one to choose font and
    // text. The reload then does the same for the rows.
    for (const Text& text : texts_) write(text.label, text.key, text.size, text.width);
    table_->reloadData();
}

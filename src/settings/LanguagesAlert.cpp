/*
 * Lists the supported languages as a grid of buttons and switches the game to the one tapped. Each
 * button holds a plain and a ticked look and shows one of them, while current_ remembers which
 * button is ticked. A tap moves the tick, stores the setting, changes the language and then posts
 * the event, through which this window renews its own title too.
 */
#include "settings/LanguagesAlert.h"

#include <algorithm>

#include "common/EventManager.h"
#include "data/DataManager.h"
#include "framework/view/TDScrollLayer.h"
#include "framework/view/TDScrollMenu.h"
#include "ui/Look.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr const char* kNames = "Text/TDLanguageText/TDLanguageText.plist";

constexpr int kColumns = 2;
// The view ends amid a row, which shows that more follow.
constexpr Size kPitch{660, 228}, kButton{600, 200}, kView{1320, 1480};
constexpr float kMaxBounce = 150;

constexpr float kFontSize = 80, kSmallFontSize = 75;
constexpr float kTickedNameWidth = 350;
// Languages whose names are written at 75 instead of 80.
constexpr TDLanguageType kSmallNames[] = {
    kLanguageSimplifiedChinese, kLanguageTraditionalChinese, kLanguageKorean,
    kLanguageJapanese,          kLanguagePortuguese,         kLanguageThai,
    kLanguageVietnamese,        kLanguageIndonesian,         kLanguageHindi};

}  // namespace

// --- A language ---

bool LanguageMenuItem::init(TDLanguageType language) {
    if (!initWithImages(group(kButton), nullptr, nullptr, nullptr)) return false;
    // createName reads the language, so it has to be set before the two names are made.
    language_ = language;
    unselected_ = put(this, stretched("LanguagesAlert/buttonBg_1.png", kButton), anchor::middle);
    put(unselected_.get(), createName(0xc36b45ff), anchor::middle);
    selected_ = put(this, stretched("LanguagesAlert/buttonBg_2.png", kButton), anchor::middle);
    put(selected_.get(), frame("LanguagesAlert/selected.png"), anchor::left, {110, 0});
    LabelExt* const ticked = put(selected_.get(), createName(0xa8532eff), anchor::left, {190, 0});
    ticked->setAnchorPoint(anchor::left);
    // The name starts at 190, so a width of 350 ends at 540, inside the button's 600.
    ticked->setPerfectWidth(design(kTickedNameWidth));
    mark(false);
    return true;
}

LabelExt* LanguageMenuItem::createName(uint32_t color) const {
    // The text and the font follow the button's own language and not the game's, so each name
    // appears in its own script.
    const bool isSmall = std::ranges::find(kSmallNames, language_) != std::end(kSmallNames);
    LabelExt* const name = LabelExt::createWithTTF(
        text(TDLanguageManager::getLanguageCode(language_), kNames),
        TDLanguageManager::getLanguageFontName(language_), design(isSmall ? kSmallFontSize : kFontSize));
    applyLook(name, {.color = color, .shadow = 0xfff4e2ff, .shadowOffset = {0, -3}});
    name->setBold(language_ == kLanguageThai);
    return name;
}

// Both looks stay in place and exactly one is visible, so moving the tick builds nothing new.
void LanguageMenuItem::mark(bool isSelected) {
    unselected_->setVisible(!isSelected);
    selected_->setVisible(isSelected);
}

// --- All of them ---

LanguagesAlert::LanguagesAlert()
    : AlertBoard(
          [] {
              AlertLook look = card({1531, 1950}, {1455, 1655});
              look.sheets = {"Alert/Settings/LanguagesAlert"};
              return look;
          }(),
          FromTop) {}

bool LanguagesAlert::createView() {
    if (!AlertBoard::createView()) return false;
    updateTitleLabel(text("Language.title"));

    const std::vector<TDLanguageType>& languages =
        TDLanguageManager::sharedInstance()->getAllSupportLanguage();
    // Rounds up: 13 languages need (13 + 1) / 2 = 7 rows.
    const int count = languages.size(), rows = (count + kColumns - 1) / kColumns;
    // Never lower than the view, so a short list still starts at its top: 6 rows take 1368 and get
    // 1480, while 7 rows take 1596.
    const Size content{kView.width, std::max(kView.height, static_cast<float>(rows) * kPitch.height)};
    TDScrollLayer* const list = TDScrollLayer::create(design(kView), design(content));
    list->setDirection(TDScrollLayer::kDirectionVertical);
    list->setMaxBounceDistanceY(design(kMaxBounce));
    put(this, list, anchor::bottom, {0, 100})->setAnchorPoint(anchor::bottom);

    TDScrollMenu* const menu = TDScrollMenu::create();
    menu->setContentSize(design(content));
    put(list, menu, anchor::bottomLeft)->setAnchorPoint(anchor::bottomLeft);
    for (int i = 0; i < count; ++i) {
        LanguageMenuItem* const item = LanguageMenuItem::create(languages[i]);
        item->setCallback(onClick([this, item] { languageMenuItemAction(item); }));
        put(menu, item, anchor::topLeft, gridPlace(i, kColumns, kPitch));
        // Only the button of the running language goes on to be ticked and remembered. If the list
        // lacks that language, current_ stays null, which the code below and the tap handler allow
        // for.
        if (languages[i] != TDLanguageManager::currentGameLanguage()) continue;
        current_ = item;
        item->selectedLanguage();
    }

    // Everything fits, up to 12 languages, so there is nothing to scroll or to center.
    if (content.height <= kView.height) {
        list->disableTouch();
        return true;
    }
    list->setContentOffset({0, list->minOffsetY()}, false);
    // Replaces the starting offset set above, so that the ticked button is in sight on opening.
    if (current_) list->scrollContainerPositionToCenter(current_->getPosition(), false);
    return true;
}

void LanguagesAlert::languageMenuItemAction(LanguageMenuItem* item) {
    const TDLanguageType language = item->getLanguageType();
    // Tapping the language already in use changes nothing and posts no event.
    if (language == TDLanguageManager::currentGameLanguage()) return;
    if (current_) current_->unselectedLanguage();
    current_ = item;
    item->selectedLanguage();
    // The setting and the language change before the event, so that its handlers already fetch
    // texts in the new language.
    DataManager::sharedAppSettings()->setLanguageSetting(language);
    TDLanguageManager::sharedInstance()->setCurrentGameLanguage(language);
    EventManager::postEventUpdatedLanguage();
}

// The title is the only text here that depends on the game's language; the names on the buttons
// stay as they are.
void LanguagesAlert::listenUpdatedLanguage(TDEvent*) { updateTitleLabel(text("Language.title"), true); }

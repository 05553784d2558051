#pragma once

#include "framework/localization/TDLanguageManager.h"
#include "ui/AlertBoard.h"

// A language, named in itself.
class LanguageMenuItem : public MenuItemSpriteExt {
public:
    static LanguageMenuItem* create(tandrel2d::TDLanguageType language) {
        return engine::create<LanguageMenuItem>(language);
    }
    bool init(tandrel2d::TDLanguageType language);

    tandrel2d::TDLanguageType getLanguageType() const { return language_; }
    void selectedLanguage() { mark(true); }
    void unselectedLanguage() { mark(false); }

private:
    LabelExt* createName(uint32_t color) const;
    void mark(bool isSelected);

    tandrel2d::TDLanguageType language_ = tandrel2d::kLanguageNone;
    engine::Ptr<engine::Node> unselected_, selected_;
};

// Chooses the language of the game, which changes at once.
class LanguagesAlert : public AlertBoard {
public:
    static LanguagesAlert* create() { return createAlert<LanguagesAlert>(); }
    LanguagesAlert();

    bool createView() override;

protected:
    void listenUpdatedLanguage(tandrel2d::TDEvent* event) override;

private:
    void languageMenuItemAction(LanguageMenuItem* item);

    engine::Ptr<LanguageMenuItem> current_;
};

#pragma once

#include <string>

#include "common/Constants.h"
#include "framework/sprite/TDLabelSpriteFrame.h"
#include "ui/Look.h"
#include "ui/MenuItemSpriteExt.h"

// One kind of titled button. Lengths and font sizes are design units.
struct AlertItemLook {
    const char* normal;
    const char* selected;
    engine::Size size{};  // stretched to it around the centre; none: the frame's own
    engine::Rect centre{};
    bool bounces = true;
    ByLanguage fontSize{}, lift{}, lineSpacing{};  // lift: of the title from the middle
    engine::Size fit{};                            // of the title
    float titleX = 0, fitWithIcon = 0, iconX = 0;  // with an icon
    bool startsAtTitleX = false;                   // the title is not centred there
    float shadowDrop = 4, outlineWidth = 4;
    engine::Color4 outline = kGreenItemTitleOutlineColor, shadow = kGreenItemTitleShadowColor;
};

// The buttons of windows: a picture with a title, grey while disabled.
class AlertMenuItem : public MenuItemSpriteExt {
public:
    static AlertMenuItem* createWithTitle(const std::string& title, const Callback& callback);
    explicit AlertMenuItem(const AlertItemLook& look);
    bool initWithTitle(const std::string& title, const Callback& callback, const std::string& icon = {});

    void updateTitle(const std::string& title);
    engine::Node* getNormalSprite() const { return background(look_.normal); }
    engine::Node* getSelectedSprite() const { return background(look_.selected); }
    void createTitleLabel();
    void setTitleEnabled(bool enabled);

    // While on, the title is a key of the game's texts and follows the language.
    void enableListenUpdatedLanguage();
    void disableListenUpdatedLanguage();

    void setEnabled(bool enabled) override;
    void onEnter() override;
    void onExit() override;

protected:
    const AlertItemLook& look_;
    engine::Ptr<LabelExt> titleLabel_;
    engine::Ptr<SpriteExt> icon_;
    std::string title_;

private:
    engine::Node* background(const char* frame) const;
    void listen();
    void listenUpdatedLanguage();

    bool followsLanguage_ = false;
};

// Green: yes.
class PositiveAlertMenuItem : public AlertMenuItem {
public:
    static PositiveAlertMenuItem* createWithTitle(const std::string& title, const Callback& callback) {
        return createWithTitle(title, "", callback);
    }
    static PositiveAlertMenuItem* createWithTitle(const std::string& title, const std::string& icon,
                                                  const Callback& callback);
    PositiveAlertMenuItem();
};

// The one large green button of a page.
class BigAlertMenuItem : public AlertMenuItem {
public:
    static BigAlertMenuItem* createWithTitle(const std::string& title, const Callback& callback);
    BigAlertMenuItem();
};

// Red: no.
class NegativeAlertMenuItem : public AlertMenuItem {
public:
    static NegativeAlertMenuItem* createWithTitle(const std::string& title, const Callback& callback) {
        return createWithTitle(title, "", callback);
    }
    static NegativeAlertMenuItem* createWithTitle(const std::string& title, const std::string& icon,
                                                  const Callback& callback);
    NegativeAlertMenuItem();
};

class PrivacyAlertMenuItem : public AlertMenuItem {
public:
    static PrivacyAlertMenuItem* createWithTitle(const std::string& title, const Callback& callback);
    PrivacyAlertMenuItem();
};

// A row of the settings; its title is a key and follows the language.
class SettingsAlertMenuItem : public AlertMenuItem {
public:
    static SettingsAlertMenuItem* create(const std::string& icon, const std::string& titleKey,
                                         const Callback& callback);
    SettingsAlertMenuItem();
    engine::Vec2 getReminderPosition() override { return design(engine::Vec2{200, 215}); }
};

// On or off, each with its icon; while off a second picture lies over it.
class SwitchMenuItem : public MenuItemSpriteExt {
public:
    static SwitchMenuItem* create(const std::string& normalFrame, const std::string& selectedFrame,
                                  const std::string& onIcon, const std::string& offIcon,
                                  const std::string& offOverlay, const Callback& callback);
    void switchFlag(bool isOn);

private:
    std::string onIcon_, offIcon_;
    engine::Ptr<SpriteExt> icon_;
    engine::Ptr<SpriteExt> overlay_;
};

// A grey button that shows how long it stays so.
class CountdownMenuItem : public MenuItemSpriteExt {
public:
    static CountdownMenuItem* create();
    void updateTimerLabel(int seconds, bool canBeShort);

private:
    engine::Ptr<tandrel2d::TDLabelSpriteFrame> digits_;
};

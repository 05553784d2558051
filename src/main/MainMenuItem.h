#pragma once

#include <functional>
#include <string>

#include "data/events/MergeSaleData.h"
#include "ui/Look.h"
#include "ui/MenuItemSpriteExt.h"
#include "ui/TimerLabel.h"
#include "ui/UISpineAnimation.h"

// How the button of an event or a sale looks. Lengths are design units.
struct EventFace {
    int skeleton = 0;  // plays "Idle"; 0: `picture`
    std::string picture{};
    engine::Size size{};  // empty: of the picture
    engine::Vec2 badgeAt{};
    _TimerOptions timer{.fontSize = 60, .width = design(220)};
    float timerY = 72;
    std::function<int()> secondsLeft{};  // none: no clock
    std::function<int()> waiting{};      // the number on the badge
};

// The time left under a button.
class MapItemTimerLabel : public TimerLabel {
public:
    static MapItemTimerLabel* create(const _TimerOptions& options = {.fontSize = 60}) {
        return engine::makePooled<MapItemTimerLabel>(options);
    }
    using TimerLabel::TimerLabel;

protected:
    LabelExt* createTimeLabel_2(const std::string& text) override;
    engine::Node* createTimeLabel_3(const std::string& text) override;
    engine::Node* createFinishedLabel() override;
};

// A button at the side of a main screen, one for each event, sale or other offer: a picture, below it a title
// or the time left, and a badge.
class MainMenuItem : public MenuItemSpriteExt {
public:
    static MainMenuItem* create(const EventFace& face) { return engine::create<MainMenuItem>(face); }
    MainMenuItem();
    bool init(const EventFace& face);

    std::function<void()> timeUpCallback;

    virtual void updateMenuItem();  // after every change of what it stands for
    void showTitleLabel(const std::string& key);
    void hiddenTitleLabel();
    void showTimeLabel();
    void hiddenTimeLabel();
    virtual int getRemainSeconds() { return face_.secondsLeft ? face_.secondsLeft() : 0; }

    engine::Vec2 getReminderPosition() override { return design(face_.badgeAt); }
    void onEnter() override;
    void onExit() override;

protected:
    virtual void listenUpdatedLanguage();

    EventFace face_;

private:
    void createTitle();
    void createTime();

    engine::Ptr<TimerLabel> time_;  // both null until they are needed
    engine::Ptr<LocalizedLabel> title_;
    std::string titleKey_;
};

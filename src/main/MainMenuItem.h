#pragma once

#include <functional>
#include <optional>
#include <string>

#include "ui/Look.h"
#include "ui/MenuItemSpriteExt.h"
#include "ui/TimerLabel.h"

class UISpineAnimation;

// From the top: the first six at the left, where no more fit above the home screen's book, all others at the
// right, which takes eight. A new one comes last, so that no other moves.
enum class SideButton {
    VideoSpin,
    PinataParty,
    MiniMerge,
    Missions,
    SeasonPass,
    Leaderboard,
    Sale,
    EndlessSale,
    EnergySale
};

// How the button of an event or a sale looks. Lengths are design units.
struct EventFace {
    SideButton button = SideButton::Sale;
    int skeleton = 0;       // plays "Idle"; 0: `picture`
    std::string picture{};  // a frame or a file
    engine::Size size{};    // empty: of the picture
    engine::Vec2 badgeAt{};
    std::optional<_TimerOptions> timer{};  // none: the usual look
    float timerY = 72;                     // of the title too
    std::function<int()> secondsLeft{};    // none: no clock
    std::function<int()> waiting{};        // the number on the badge
    bool wiggles = false;                  // while there is one
};

// The time left below a button, in its usual look.
class MapItemTimerLabel : public TimerLabel {
public:
    static MapItemTimerLabel* create() { return engine::makePooled<MapItemTimerLabel>(); }
    MapItemTimerLabel();

protected:
    LabelExt* createTimeLabel_2(const std::string& text) override;
    engine::Node* createTimeLabel_3(const std::string& text) override;
};

// A button at the side of a main screen, one for each event, sale or other offer: a picture, below it a title
// or the time left, and a badge.
class MainMenuItem : public MenuItemSpriteExt {
public:
    static MainMenuItem* create(const EventFace& face) { return engine::create<MainMenuItem>(face); }
    MainMenuItem();
    ~MainMenuItem() override;
    bool init(const EventFace& face);

    std::function<void()> timeUpCallback;

    virtual void updateMenuItem();  // after every change of what it stands for
    void showTitleLabel(const std::string& key);
    void hiddenTitleLabel();
    void showTimeLabel();
    void hiddenTimeLabel();
    SideButton getSideButton() const { return face_.button; }
    int getRemainSeconds() const { return face_.secondsLeft ? face_.secondsLeft() : 0; }

    engine::Vec2 getReminderPosition() override { return design(face_.badgeAt); }
    void onEnter() override;
    void onExit() override;

protected:
    void setFace(const EventFace& face);  // another look at the same size

private:
    void listenUpdatedLanguage();
    void countDown();

    EventFace face_;
    engine::Ptr<UISpineAnimation> animation_;  // null without a skeleton
    engine::Ptr<TimerLabel> time_;             // both null while they are not seen
    engine::Ptr<LabelExt> title_;
    std::string titleKey_;
};

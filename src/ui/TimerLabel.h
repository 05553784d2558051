#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "ui/ByLanguage.h"
#include "ui/GridNode.h"
#include "ui/LabelExt.h"

// How a time looks. Colours are 0xRRGGBBAA, sizes design units, but the last four are points.
struct _TimerOptions {
    ByLanguage fontSize = 75;
    uint32_t color = 0xb95031ff, outline = 0xffffffff;
    float outlineWidth = -1;                         // 0 or less: none
    float width = -1;                                // longer texts shrink to it; 0 or less: no limit
    float daysY = 0, daysAndHoursY = 0, clockY = 0;  // lift the three forms
};

// The time left: a clock on the last day, days and hours in the last week, days before. It can count by
// itself or show what its owner tells it each second.
class TimerLabel : public engine::Node {
public:
    static TimerLabel* create(const _TimerOptions& options = {}) {
        return engine::makePooled<TimerLabel>(options);
    }
    explicit TimerLabel(const _TimerOptions& options) : options_(options) {}

    // Asks while it is on screen. Below 0 the time isn't known. At 0 it shows that all is over,
    // stops, and calls `timeUp`, never within this call.
    void countDown(std::function<int()> secondsLeft, std::function<void()> timeUp = {});

    virtual void updateTimerLabel(int seconds);
    void showNoNetwork();
    void showFinished();
    void showFromatNode_1(int seconds);  // days
    void showFromatNode_2(int seconds);  // days and hours
    void showFromatNode_3(int seconds);  // clock

    // Nothing when another form is shown.
    void hiddenNoNetwork() { hide(kNoNetwork); }
    void hiddenFinished() { hide(kFinished); }
    void hiddenFromatNode_1() { hide(kDays); }
    void hiddenFromatNode_2() { hide(kDaysAndHours); }
    void hiddenFromatNode_3() { hide(kClock); }

    void setPerfectWidth(float width);  // in points

    void onEnter() override;

protected:
    enum Form { kNothing, kDays, kDaysAndHours, kClock, kFinished, kNoNetwork, kOther };
    struct Unit {
        int value;
        std::string name;
    };
    // "2 d 5 h". The names are lifted by `namesY`, all by `y`.
    void showUnits(Form form, const std::vector<Unit>& units, float gap, float namesY, float y);

    LabelExt* createTimeLabel_1(const std::string& text);              // numbers
    virtual LabelExt* createTimeLabel_2(const std::string& text);      // words
    virtual engine::Node* createTimeLabel_3(const std::string& text);  // clock: any node with a text
    engine::Node* createFinishedLabel();
    engine::Node* createNoNetworkLabel();

    _TimerOptions options_;

private:
    LabelExt* styled(LabelExt* label) const;
    void show(Form form, GridNode* row, float y);
    void hide(Form form);
    void showTime(int seconds);
    void tick(float seconds);

    Form form_ = kNothing;
    std::string shown_;  // of units
    int shownSeconds_ = 0;
    engine::Ptr<GridNode> row_;
    std::function<int()> secondsLeft_;
    std::function<void()> timeUp_;
};

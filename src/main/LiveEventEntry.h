#pragma once

#include <functional>
#include <string>

#include "main/MainLayerBoard.h"

// One live event on a main screen: its button and the windows that follow one another. The screen owns it and
// asks it in its chain of pop-ups.
class LiveEventEntry {
public:
    explicit LiveEventEntry(MainLayerBoard& screen) : screen_(screen) {}
    virtual ~LiveEventEntry() = default;
    LiveEventEntry(const LiveEventEntry&) = delete;
    LiveEventEntry& operator=(const LiveEventEntry&) = delete;

    // Its step of the chain, and its main window, from a tap or the start window. What is over is settled
    // first. Both answer true when something is shown.
    bool check() { return mayOpen() && (settle() || offer()); }
    bool checkEnd() { return mayOpen() && settle(); }  // its step where nothing is offered
    bool open() { return mayOpen() && (settle() || showWindow()); }
    virtual void update() = 0;  // its button: there while the event runs

    // "Play" in its window: from the home scene to the customers. None on their own screen.
    std::function<void()> playCallback;

protected:
    virtual bool mayOpen() const { return screen_.canShowEventAlert(); }
    // When its time is over: pays what it owes and begins the next. True when that shows something.
    virtual bool settle() { return false; }
    virtual bool offer() = 0;  // what opens by itself
    virtual bool showWindow() = 0;

    // In `update`. The button is made when it is first needed; a tap opens the main window.
    void showButton(bool isRunning, const std::function<MainMenuItem*()>& create);
    // Rewards fly from the window to their places. `closed` runs when it has gone, at once without a window.
    void show(AlertBoard* alert, std::function<void()> closed) { screen_.show(alert, std::move(closed)); }
    // The same for what follows another window, when all that flies from there has landed.
    void showNext(AlertBoard* alert, std::function<void()> closed) {
        screen_.showWhenFree(alert, std::move(closed));
    }
    // Shows the window of a beginning, which leads to the main window.
    template <class StartAlert>
    void announce(StartAlert* start) {
        // When the time has run out meanwhile, the chain pays what it owes.
        show(start, [this, start] {
            if (!start->isDidClickPlay() || !open()) resume();
        });
    }
    // Shows rewards that were granted; `closed` runs at once when there are none.
    void showRewards(const engine::Vector<Reward*>& rewards, const std::string& subtitle,
                     std::function<void()> closed);
    void resume();  // the chain, half a second later

    MainLayerBoard& screen_;

private:
    engine::Ptr<MainMenuItem> button_;
};

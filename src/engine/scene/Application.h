#pragma once

#include <functional>
#include <string>

namespace engine {

// The game derives one; the host makes it once and keeps it until the process ends.
class Application {
public:
    Application();
    virtual ~Application();
    static Application* current();

    virtual bool applicationDidFinishLaunching() = 0;
    virtual void applicationDidEnterBackground() = 0;
    virtual void applicationWillEnterForeground() = 0;
    virtual void applicationWillResignActive() {}  // loses the input focus, or the sound
    virtual void applicationDidBecomeActive() {}   // has it again
    virtual void frameDidEnd() {}                  // also while the loop is paused

    // What the host calls. A game that the player leaves also loses his touches and what he was typing.
    void enterBackground();
    void enterForeground();
    void loseFocus();
    void gainFocus();
    void loseSound();  // to a call, or to another app
    void gainSound();

    // Whether it lacks none of these. Several may be gone at once, and each comes back by itself.
    bool isActive() const { return !inBackground_ && hasFocus_ && hasSound_; }

    // Opens an https or mailto address outside the game; answers whether that was possible.
    bool openUrl(const std::string& url);
    std::function<void(const std::string& url)> urlOpener;  // the host's

private:
    bool inBackground_ = false, hasFocus_ = true, hasSound_ = true;
};

}  // namespace engine

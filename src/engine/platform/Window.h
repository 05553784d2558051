#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "engine/base/Geometry.h"
#include "engine/scene/Application.h"

struct SDL_Window;
struct SDL_WindowEvent;

namespace engine {

class Image;
class WindowInput;

// The drawing surface with its GL context, and the source of touches, keys and window changes. The host opens
// the one window before the application launches; tests that draw nothing go without.
class Window {
public:
    struct Options {
        Size size;  // frame pixels; zero: 720 x 1280, or the largest 9:16 window that fits the desktop
        bool offscreen = false;
        bool verticalSync = true;  // off for runs that go as fast as frames can be made
    };
    // Null, with the reason in the log, when there is no such surface.
    static std::unique_ptr<Window> open(const Options& options);
    static Window* current();  // null before the host has opened one
    ~Window();

    Size getFrameSize() const;      // pixels
    float getPixelDensity() const;  // frame pixels for one of the desktop's, in which the mouse moves
    int getRefreshRate() const;     // of the display, 0 when unknown
    bool isOffscreen() const { return offscreen_; }
    void setTitle(std::string_view title);
    void setIcon(Image& icon);

    // The director's step for window events: also while the frame loop is paused, or nothing would ever
    // resume it.
    void deliverEvents();
    // As when the player closes it: the game goes to the background, where it saves, and ends.
    void close();
    // A page that is not the game's lies over it, as a video does on a phone: the game goes on without the
    // focus, unseen and untouched, and the window has the page's title.
    void cover(const std::string& title);
    void uncover();
    // Shows the finished picture.
    void present();
    // The picture is complete and can still be read.
    std::function<void()> beforePresent;

private:
    Window(SDL_Window* window, void* context, bool offscreen);

    void handle(const SDL_WindowEvent& event);
    void loseFocus();
    void gainFocus();
    void enterBackground();
    void enterForeground();

    SDL_Window* window_;
    void* context_;
    bool offscreen_;
    int framesAhead_ = 0;
    std::string title_;
    bool inBackground_ = false, focused_ = true, covered_ = false;
    std::unique_ptr<WindowInput> input_;
};

}  // namespace engine

#include "engine/platform/Window.h"

#include <GLES2/gl2.h>
#include <SDL.h>

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/audio/EffectPlayer.h"
#include "engine/audio/MusicPlayer.h"
#include "engine/base/GameThread.h"
#include "engine/base/Log.h"
#include "engine/draw/Graphics.h"
#include "engine/draw/Image.h"
#include "engine/platform/TextInput.h"
#include "engine/platform/WindowInput.h"
#include "engine/scene/Director.h"
#include "engine/scene/View.h"

namespace engine {
namespace {

constexpr Size kUsualSize{720, 1280};
constexpr int kBars = 80;  // above the game on desktops that don't say how high their panel and title bar are
constexpr double kSoundPause = 2;  // seconds in which a sound server starts again
// Offscreen nothing else ever waits for the software driver, which keeps the memory of all unfinished frames.
constexpr int kMostFramesAhead = 3;

Window* currentWindow = nullptr;

bool failed(const char* what) {
    log(std::string(what) + ": " + SDL_GetError());
    return false;
}

bool startVideo(bool offscreen) {
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");  // a finger is no mouse, and the other way round
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    SDL_SetHint(SDL_HINT_OPENGL_ES_DRIVER, "1");
    SDL_SetHint(SDL_HINT_VIDEO_X11_FORCE_EGL, "1");
    SDL_SetHint(SDL_HINT_ANDROID_TRAP_BACK_BUTTON, "1");  // else it ends the app; the game asks first
    if (offscreen) SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return failed("No screen");
    // Without a display SDL helps itself to this driver, and a player would wait for a window in vain.
    if (offscreen || std::string_view(SDL_GetCurrentVideoDriver()) != "offscreen") return true;
    log("There is no display. Start with --offscreen to run without one.");
    return false;
}

void askForSurface() {
    static constexpr std::pair<SDL_GLattr, int> kWanted[] = {
        {SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES},
        {SDL_GL_CONTEXT_MAJOR_VERSION, 2},
        {SDL_GL_CONTEXT_MINOR_VERSION, 0},
        {SDL_GL_RED_SIZE, 8},
        {SDL_GL_GREEN_SIZE, 8},
        {SDL_GL_BLUE_SIZE, 8},
        {SDL_GL_ALPHA_SIZE, 8},
        {SDL_GL_DEPTH_SIZE, 24},
        {SDL_GL_STENCIL_SIZE, 8},
    };
    for (const auto& [attribute, value] : kWanted) SDL_GL_SetAttribute(attribute, value);
}

float pixelDensity(SDL_Window* window) {
    int width = 0, pixels = 0;
    SDL_GetWindowSize(window, &width, nullptr);
    SDL_GL_GetDrawableSize(window, &pixels, nullptr);
    return width > 0 && pixels > 0 ? pixels / static_cast<float>(width) : 1;
}

// Screens are laid out for a portrait window: the usual one, or the largest of its shape that fits the
// desktop. Only a window that stands there already knows its borders, and how dense its pixels are.
void fit(SDL_Window* window, const Size& wanted) {
    SDL_PumpEvents();
    if (wanted != Size::zero) {
        const Size size = wanted / pixelDensity(window);
        return SDL_SetWindowSize(window, std::lround(size.width), std::lround(size.height));
    }
    SDL_Rect room;
    if (SDL_GetDisplayUsableBounds(std::max(SDL_GetWindowDisplayIndex(window), 0), &room) != 0) return;
    int top = 0, left = 0, bottom = 0, right = 0;
    SDL_GetWindowBordersSize(window, &top, &left, &bottom, &right);
    if (top == 0) top = kBars;
    room = {room.x + left, room.y + top, room.w - left - right, room.h - top - bottom};
    const Size size = kUsualSize * std::min({1.0f, room.w / kUsualSize.width, room.h / kUsualSize.height});
    const int width = size.width, height = size.height;
    SDL_SetWindowSize(window, width, height);
    SDL_SetWindowPosition(window, room.x + (room.w - width) / 2, room.y + (room.h - height) / 2);
}

// After the sound server has gone: until it is back, with ever longer pauses.
void reopenSound(double pause) {
    GameThread::shared().runAfter(pause, [pause] {
        EffectPlayer::shared().end();
        if (!MusicPlayer::shared().reopen()) reopenSound(2 * pause);
    });
}

void paintCover() {
    glDisable(GL_SCISSOR_TEST);
    glClearColor(0.1f, 0.1f, 0.15f, 1);
    glClear(GL_COLOR_BUFFER_BIT);
}

}  // namespace

std::unique_ptr<Window> Window::open(const Options& options) {
    if (!startVideo(options.offscreen)) return nullptr;
    askForSurface();
    const Size size = options.size == Size::zero ? kUsualSize : options.size;
    SDL_Window* window =
        SDL_CreateWindow("", SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, static_cast<int>(size.width),
                         static_cast<int>(size.height), SDL_WINDOW_OPENGL | SDL_WINDOW_ALLOW_HIGHDPI);
    if (!window) {
        failed("No window");
        return nullptr;
    }
    const SDL_GLContext context = SDL_GL_CreateContext(window);
    if (!context) {
        failed("No OpenGL ES");
        SDL_DestroyWindow(window);
        return nullptr;
    }
    SDL_GL_SetSwapInterval(options.verticalSync && !options.offscreen ? 1 : 0);
    SDL_StopTextInput();
    // A phone's window fills the screen. SDL would note another size and draw that into a corner.
    const bool isPhone = std::string_view(SDL_GetPlatform()) == "Android";
    if (!options.offscreen && !isPhone) fit(window, options.size);
    return std::unique_ptr<Window>(new Window(window, context, options.offscreen));
}

Window* Window::current() { return currentWindow; }

Window::Window(SDL_Window* window, void* context, bool offscreen)
    : window_(window),
      context_(context),
      offscreen_(offscreen),
      input_(std::make_unique<WindowInput>(window)) {
    currentWindow = this;
    Graphics::contextCreated();
}

Window::~Window() {
    currentWindow = nullptr;
    Graphics::contextLost();
    SDL_GL_DeleteContext(context_);
    SDL_DestroyWindow(window_);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

Size Window::getFrameSize() const {
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(window_, &width, &height);
    return {static_cast<float>(width), static_cast<float>(height)};
}

float Window::getPixelDensity() const { return pixelDensity(window_); }

int Window::getRefreshRate() const {
    SDL_DisplayMode mode;
    return SDL_GetWindowDisplayMode(window_, &mode) == 0 ? mode.refresh_rate : 0;
}

void Window::setTitle(std::string_view title) {
    title_ = title;
    SDL_SetWindowTitle(window_, title_.c_str());
}

void Window::setIcon(Image& icon) {
    const std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> surface(
        SDL_CreateRGBSurfaceWithFormatFrom(icon.pixels().data(), icon.getWidth(), icon.getHeight(), 32,
                                           4 * icon.getWidth(), SDL_PIXELFORMAT_RGBA32),
        SDL_FreeSurface);
    SDL_SetWindowIcon(window_, surface.get());
}

void Window::deliverEvents() {
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        if (event.type == SDL_QUIT) {
            close();
        } else if (event.type == SDL_WINDOWEVENT) {
            handle(event.window);
        } else if (event.type == SDL_AUDIODEVICEREMOVED && event.adevice.which != 0) {  // the one in use
            reopenSound(kSoundPause);
        } else if (!covered_) {
            input_->handle(event);
        }
    }
    // A phone's back button hides the keyboard and sends no event.
    if (!SDL_IsTextInputActive()) TextInput::shared().finish();
}

void Window::cover(const std::string& title) {
    SDL_SetWindowTitle(window_, title.c_str());
    if (!std::exchange(covered_, true) && focused_) loseFocus();
}

void Window::uncover() {
    SDL_SetWindowTitle(window_, title_.c_str());
    if (std::exchange(covered_, false) && focused_) gainFocus();
}

void Window::present() {
    if (covered_) paintCover();
    if (const auto call = beforePresent) call();
    if (offscreen_ && ++framesAhead_ == kMostFramesAhead) {
        glFinish();
        framesAhead_ = 0;
    }
    SDL_GL_SwapWindow(window_);
}

void Window::handle(const SDL_WindowEvent& event) {
    switch (event.event) {
        case SDL_WINDOWEVENT_MINIMIZED: enterBackground(); break;
        case SDL_WINDOWEVENT_RESTORED: enterForeground(); break;
        case SDL_WINDOWEVENT_SIZE_CHANGED:  // on a display with denser pixels, for one
            if (View* const view = Director::shared().getView()) view->setFrameSize(getFrameSize());
            break;
        case SDL_WINDOWEVENT_FOCUS_LOST:
            focused_ = false;
            if (!covered_) loseFocus();
            break;
        case SDL_WINDOWEVENT_FOCUS_GAINED:
            focused_ = true;
            if (!covered_) gainFocus();
            break;
        default: break;
    }
}

void Window::loseFocus() {
    input_->forgetTouches();
    if (Application* application = Application::current()) application->loseFocus();
}

void Window::gainFocus() {
    if (Application* application = Application::current()) application->gainFocus();
}

void Window::enterBackground() {
    if (std::exchange(inBackground_, true)) return;
    input_->forgetTouches();
    if (Application* application = Application::current()) application->enterBackground();
}

void Window::enterForeground() {
    if (!std::exchange(inBackground_, false)) return;
    // A phone may have taken the context away. Then SDL has made another one, and says so after this event.
    if (SDL_HasEvent(SDL_RENDER_DEVICE_RESET)) {
        context_ = SDL_GL_GetCurrentContext();
        Graphics::contextCreated();
    }
    if (Application* application = Application::current()) application->enterForeground();
}

void Window::close() {
    // A phone lets the game sleep in the background: what was reported meanwhile, as the end of a video, is
    // heard now or never. Twice, since a report may hand over another call.
    for (int turn = 0; turn < 2; ++turn) GameThread::shared().serve();
    enterBackground();
    Director::shared().end();
}

}  // namespace engine

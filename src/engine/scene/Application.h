#pragma once

#include <functional>
#include <string>

namespace engine {

// What the drawing surface must offer, in bits.
struct SurfaceAttributes {
    int red = 8, green = 8, blue = 8, alpha = 8, depth = 24, stencil = 8, samples = 0;
};

// The game derives one; the host makes it once and keeps it until the process ends.
class Application {
public:
    Application();
    virtual ~Application();
    static Application* current();

    virtual bool applicationDidFinishLaunching() = 0;
    virtual void applicationDidEnterBackground() = 0;
    virtual void applicationWillEnterForeground() = 0;
    virtual SurfaceAttributes surfaceAttributes() { return {}; }  // asked for before the window is made
    virtual void applicationWillResignActive() {}                 // loses the input focus
    virtual void applicationDidBecomeActive() {}                  // has it again

    // Opens an https or mailto address outside the game; answers whether that was possible.
    bool openUrl(const std::string& url);
    std::function<void(const std::string& url)> urlOpener;  // the host's
};

}  // namespace engine

#include "host/Launcher.h"

#include <SDL.h>
#include <fcntl.h>
#include <malloc.h>
#include <sys/file.h>
#include <sys/mman.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cerrno>
#include <chrono>
#include <clocale>
#include <cmath>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <future>
#include <new>
#include <span>
#include <thread>
#include <utility>

#include "engine/base/Clock.h"
#include "engine/base/Create.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/draw/Image.h"
#include "engine/files/Files.h"
#include "engine/input/EventDispatcher.h"
#include "engine/java/JavaBridge.h"
#include "engine/platform/Device.h"
#include "engine/platform/Window.h"
#include "engine/scene/Director.h"
#include "framework/coding/SaveSet.h"
#include "framework/date/TDDateOnline.h"
#include "framework/system/TDAppHelper.h"
#include "host/LaunchOptions.h"
#include "host/Picture.h"
#include "host/Script.h"
#include "host/VirtualMachine.h"

namespace host {
namespace {

using engine::Clock;
using engine::Director;
using engine::Files;
using engine::Window;

constexpr int kFailed = 1;
constexpr int kWrongOptions = 2;
// Memory of this size, that of pictures, goes back to the system at once and leaves no holes in the heap.
constexpr int kLargeBlock = 256 * 1024;
// What a frame frees at the heap's end waits there for the next one; asking the system anew costs more than
// the frame itself.
constexpr int kSpareMemory = 16 * 1024 * 1024;

// Usually where the system keeps a player's data, whatever folder the game was started from.
std::string saveFolder(const LaunchOptions& options, Program program) {
    if (!options.writable.empty()) return options.writable;
    const std::unique_ptr<char, decltype(&SDL_free)> path(SDL_GetPrefPath(nullptr, "velmorrand"), SDL_free);
    if (!path) return "";
    const bool isPlayers = program == Program::Game && !options.developer;
    return std::string(path.get()) + (isPlayers ? "" : "developer/");
}

// Until this process and those of its script have ended: the folder is never closed. False only when somebody
// else has it, since some file systems know no locks.
bool lock(const std::string& folder) {
    const int opened = ::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    return ::flock(opened, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK;
}

// Saves that go nowhere would be noticed too late, and so would two games that mix theirs.
bool setUpSaves(const std::string& folder) {
    if (!Files::shared().createFolder(folder) || ::access(folder.c_str(), W_OK) != 0) {
        engine::log("Cannot save in \"" + folder + "\": choose a folder with --writable");
        return false;
    }
    if (!lock(folder)) {
        engine::log("Another game saves in \"" + folder + "\": end it, or choose a folder with --writable");
        return false;
    }
    Files::shared().setWritablePath(folder);
    return true;
}

bool setUpDevice(const LaunchOptions& options) {
    if (!options.zone.empty()) Clock::setTimeZone(options.zone);
    if (options.fast) {  // such a run can be repeated
        Clock::shared().driveByHand();
        engine::Random::shared().seed(1);
    }
    if (!options.language.empty()) engine::Device::setLocale(options.language);
    if (!options.clock.empty() && !Clock::shared().startAt(options.clock)) {
        engine::log("There is no such time: " + options.clock);
        return false;
    }
    const std::string assets = options.assets.empty() ? VELMORRAND_ASSETS : options.assets;
    if (!Files::shared().folderExists(assets + "/Config")) {
        engine::log("There are no assets in " + assets + ": build the target `pack`");
        return false;
    }
    Files::shared().setRoot(assets);
    if (Files::shared().exists(Files::kUnfinishedMark)) {
        engine::log("The assets in " + assets + " are not whole: build the target `pack`");
        return false;
    }
    return true;
}

// A terminal that is closed ends the game in order, as SIGTERM does. Under `nohup` it goes on.
void endWithTheTerminal() {
    if (std::signal(SIGHUP, SIG_IGN) != SIG_IGN)
        std::signal(SIGHUP, [](int) { ::kill(::getpid(), SIGTERM); });
}

// Answers the address of the time server, which is empty without Java.
std::string startJava(const LaunchOptions& options) {
    if (!VirtualMachine::start()) return {};
    VirtualMachine::setOption("version", VELMORRAND_VERSION);
    VirtualMachine::setOption("data", VELMORRAND_HOST_DATA);
    VirtualMachine::setOption("writable", Files::shared().writablePath());
    for (const auto& [name, value] : options.standIns) VirtualMachine::setOption(name, value);
    VirtualMachine::setOption("language", options.language);
    return VirtualMachine::startTimeServer();
}

void introduce(Window& window) {
    engine::Image icon;
    if (!window.isOffscreen() && icon.initWithFile("720P-R/Logo/Icon.png")) window.setIcon(icon);
    VirtualMachine::setOption("refresh", std::to_string(window.getRefreshRate()));
    VirtualMachine::setOption("desktop", window.isOffscreen() ? "off" : "on");

    const engine::Ptr<engine::CustomListener> toBackground = engine::make<engine::CustomListener>(
        engine::kEventComeToBackground,
        [](engine::Event*) { engine::java::call("host/Device", "enteredBackground"); });
    Director::shared().events().add(toBackground.get());
}

// As strftime writes it; empty when the clock shows no date.
std::string wallTime(const char* format) {
    const std::optional<std::tm> now = Clock::toCalendar(Clock::shared().wallMicroseconds() / 1'000'000);
    char text[40];
    return {text, now ? std::strftime(text, sizeof text, format, &*now) : 0};
}

// Runs frames until the game, the script or the time ends.
class Loop {
public:
    Loop(const LaunchOptions& options, Script& script, Window& window)
        : options_(options), script_(script), window_(window) {}

    // False when a picture that was asked for is missing.
    bool run() {
        auto next = std::chrono::steady_clock::now();
        auto last = next;
        for (double played = 0; goesOn(played);) {
            const auto interval = std::chrono::duration<double>(Director::shared().getFrameInterval());
            double step = interval.count();
            if (!options_.fast) {
                next = std::max(next + std::chrono::duration_cast<std::chrono::nanoseconds>(interval), last);
                std::this_thread::sleep_until(next);
                const auto now = std::chrono::steady_clock::now();
                step = std::chrono::duration<double>(now - std::exchange(last, now)).count();
            }
            if (std::floor(played) != std::floor(played + step)) film();
            frame(step);
            played += step;
        }
        if (!options_.screenshot.empty()) {
            savePictureTo(options_.screenshot);
            Director::shared().resume();  // a game that was closed rests in the background
            frame(0);
        }
        if (!window_.beforePresent) return allSaved_;
        engine::log("Nothing was drawn any more for the last picture of the script");
        return false;
    }

    void savePictureTo(const std::string& file) {
        window_.beforePresent = [this, file] {
            allSaved_ = savePicture(file) && allSaved_;
            window_.beforePresent = nullptr;
        };
    }

private:
    // A picture that the script still waits for comes first, and a game in the background draws none.
    void film() {
        if (!options_.film.empty() && !Director::shared().isPaused() && !window_.beforePresent)
            savePictureTo(options_.film + wallTime("/%F_%H%M%S.png"));
    }

    bool goesOn(double played) const {
        if (Director::shared().isEnding()) return false;
        if (options_.seconds > 0 && played >= options_.seconds) return false;
        if (options_.script.empty() || !script_.isFinished()) return true;
        // Without a window nobody could go on playing where the script stops.
        return !options_.offscreen && script_.isLastPart();
    }

    void frame(double step) {
        script_.play(step);
        Director::shared().frame(step);
    }

    const LaunchOptions& options_;
    Script& script_;
    Window& window_;
    bool allSaved_ = true;
};

int run(const LaunchOptions& options, Script& script, const MakeApplication& makeApplication) {
    // Java and the graphics driver take their time, so they start side by side.
    std::future<std::string> java = std::async(std::launch::async, startJava, std::cref(options));
    std::unique_ptr<engine::Application> application = makeApplication(options);
    const std::unique_ptr<Window> window =
        Window::open({.size = options.size, .offscreen = options.offscreen, .verticalSync = !options.fast});
    const std::string timeServer = java.get();
    std::setlocale(LC_ALL, "C");  // again: the window may have noted Java's and brought it back
    if (!window) return kFailed;
    if (!timeServer.empty()) tandrel2d::TDDateOnline::setServerAddresses({timeServer});
    introduce(*window);
    application->urlOpener = tandrel2d::TDAppHelper::openInAppUrl;
    if (!application->applicationDidFinishLaunching()) return kFailed;

    Loop loop(options, script, *window);
    script.onShot = [&loop](const std::string& file) { loop.savePictureTo(file); };
    bool done = loop.run() && !script.hasFailed();
    if (!Director::shared().isEnding()) {
        window->close();  // time or script ended it, not the game
        if (!script.isFinished()) {
            engine::log("--seconds ended the game before its script " + options.script);
            done = false;
        }
    } else if (script.hasStepsLeft()) {
        engine::log("The game ended before its script");
        done = false;
    }
    Director::shared().shutDown();
    application.reset();  // ends the sound while there still is a surface
    if (!tandrel2d::SaveSet::finish()) {
        engine::log("The game could not be saved in \"" + Files::shared().writablePath() +
                    "\": see that it can be written and that its disk has room");
        done = false;
    }
    return done ? 0 : kFailed;
}

// What a run leaves to the next one when the script restarts the game; both processes see it.
struct Handover {
    bool goesOn = false;
    double seconds = 0;  // that were played
    char clock[sizeof "2026-10-31 18:30:00"] = {};

    static Handover* create() {
        void* memory =
            ::mmap(nullptr, sizeof(Handover), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
        if (memory != MAP_FAILED) return new (memory) Handover;
        engine::log("No memory for two processes");
        return nullptr;
    }
    void write(double played) {
        goesOn = wallTime("%Y-%m-%d %H:%M:%S").copy(clock, sizeof clock - 1) > 0;
        seconds = played;
    }
};

// In a process of its own: nothing else forgets all but its saves, as an app does that is started again. No
// thread may run yet.
int runApart(const std::function<int()>& run) {
    const pid_t game = ::fork();
    if (game == 0) {
        ::prctl(PR_SET_PDEATHSIG, SIGTERM);  // whoever ends the launcher ends the game
        std::exit(run());
    }
    int status = 0;
    if (game > 0 && ::waitpid(game, &status, 0) == game && WIFEXITED(status)) return WEXITSTATUS(status);
    engine::log("The game did not start, or fell over");
    return kFailed;
}

int runParts(LaunchOptions options, Script& script, const MakeApplication& makeApplication) {
    Handover* const handover = Handover::create();
    if (!handover) return kFailed;
    while (true) {
        if (script.isLastPart()) return run(options, script, makeApplication);
        const int code = runApart([&] {
            const int64_t start = Clock::shared().steadyNanoseconds();
            const int code = run(options, script, makeApplication);
            const auto played = static_cast<double>(Clock::shared().steadyNanoseconds() - start) / 1e9;
            if (!script.hasStepsLeft()) handover->write(played);
            return code;
        });
        if (code != 0 || !std::exchange(handover->goesOn, false)) return code;
        Clock::shared().advance(handover->seconds);  // its boot clock too has gone on
        script.skipPart(options);
        options.clock = handover->clock;
        if (!setUpDevice(options)) return kWrongOptions;
    }
}

}  // namespace

int launch(int argumentCount, char** arguments, const MakeApplication& makeApplication, Program program) {
    ::mallopt(M_MMAP_THRESHOLD, kLargeBlock);
    ::mallopt(M_TRIM_THRESHOLD, kSpareMemory);
    const std::span given(arguments + 1, static_cast<std::size_t>(argumentCount - 1));
    for (const std::string_view argument : given) {
        if (argument != "--help") continue;
        std::fputs(LaunchOptions::help().c_str(), stdout);
        return 0;
    }
    std::string error;
    const std::optional<LaunchOptions> options = LaunchOptions::parse(given, error);
    if (!options) {
        engine::log(error + ". See --help.");
        return kWrongOptions;
    }
    Script script;
    if (!options->script.empty() && !script.load(options->script)) return kWrongOptions;
    if (!setUpDevice(*options) || !setUpSaves(saveFolder(*options, program))) return kWrongOptions;
    endWithTheTerminal();
    return runParts(*options, script, makeApplication);
}

}  // namespace host

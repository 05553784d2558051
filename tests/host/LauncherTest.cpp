#include "host/Launcher.h"

#include <fcntl.h>
#include <gtest/gtest.h>
#include <sys/file.h>

#include <csignal>
#include <fstream>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/java/JavaBridge.h"
#include "engine/support/TemporaryFolder.h"
#include "framework/coding/SaveSet.h"

using namespace engine;

namespace {

// Says when it starts, and what the outside world is like then.
class Diary : public Application {
public:
    explicit Diary(std::function<void()> first) : first_(std::move(first)) {}

    bool applicationDidFinishLaunching() override {
        static int starts = 0;
        const std::tm now = *Clock::toCalendar(Clock::shared().wallMicroseconds() / 1'000'000);
        char time[32];
        std::strftime(time, sizeof time, "%d. %H:%M:%S", &now);
        log("Start " + std::to_string(++starts) + " on " + time + ", shop " +
            java::call<std::string>("host/Options", "get", {"shop", "success"}));
        if (first_) first_();
        return true;
    }
    void applicationDidEnterBackground() override { log("Saved"); }
    void applicationWillEnterForeground() override {}

private:
    std::function<void()> first_;
};

struct Run {
    std::string steps = "quit";
    std::vector<std::string> options = {};
    host::Program program = host::Program::Game;
    std::function<void(const std::string& folder)> before = {};  // it holds the assets and the player's data
    std::function<void()> started = {};
};

int launch(const Run& run) {
    const TemporaryFolder folder;
    ::setenv("XDG_DATA_HOME", folder.path().c_str(), 1);
    std::filesystem::create_directory(folder.path() + "Config");
    if (run.before) run.before(folder.path());
    const std::string script = folder.path() + "steps.txt";
    std::ofstream(script) << run.steps;
    std::vector<std::string> arguments{"velmorrand",          "--offscreen", "--fast", "--clock",
                                       "2026-10-31 10:00:00", "--zone",      "UTC",    "--assets",
                                       folder.path(),         "--script",    script};
    arguments.insert(arguments.end(), run.options.begin(), run.options.end());
    std::vector<char*> pointers;
    for (std::string& argument : arguments) pointers.push_back(argument.data());
    const auto makeDiary = [&](const auto&) { return std::make_unique<Diary>(run.started); };
    return host::launch(pointers.size(), pointers.data(), makeDiary, run.program);
}

// Each launch has a process of its own: its window and its virtual machine start only once.
void expectEnd(const Run& run, int code, const std::string& lines) {
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    EXPECT_EXIT(std::exit(launch(run)), testing::ExitedWithCode(code), lines);
}

// As another game would.
bool lock(const std::string& folder) {
    return ::flock(::open(folder.c_str(), O_RDONLY), LOCK_EX | LOCK_NB) == 0;
}

TEST(LauncherTest, RestartsTheGameInTheSameWorld) {
    expectEnd(
        {"wait 5\nrestart\noption shop pending\noption clock 2026-11-02 08:00:00\nwait 1\nrestart\nwait 1"},
        0,
        "Start 1 on 31. 10:00:00, shop success\nSaved\n"
        "Start 1 on 31. 10:00:05, shop success\nSaved\n"
        "Start 1 on 02. 08:00:01, shop pending\nSaved\n");
    expectEnd({"until Nothing 1\nrestart"}, 1, "steps.txt:1: until Nothing 1\nSaved\n$");
    expectEnd({"quit\nwait 1"}, 1, "Saved\nThe game ended before its script\n$");
}

TEST(LauncherTest, AScriptThatIsCutShortHasNotPassed) {
    expectEnd({"until Nothing 5", {"--seconds", "1"}}, 1,
              "Saved\n--seconds ended the game before its script");
    expectEnd({"wait 0.5\nquit", {"--seconds", "1"}}, 0, "Saved\n$");
}

TEST(LauncherTest, StartsNoGameWithoutAWholePack) {
    const auto mark = [](const std::string& folder) { std::ofstream(folder + Files::kUnfinishedMark); };
    expectEnd({.before = mark}, 2, "The assets in .* are not whole");
    const auto empty = [](const std::string& folder) { std::filesystem::remove(folder + "Config"); };
    expectEnd({.before = empty}, 2, "There are no assets in ");
}

TEST(LauncherTest, OnlyTheGameItselfSavesInThePlayersFolder) {
    using enum host::Program;
    const struct {
        host::Program program;
        std::vector<std::string> options;
        std::string folder;
    } cases[] = {{Game, {}, "/velmorrand/"},
                 {Game, {"--developer"}, "/velmorrand/developer/"},
                 {Tool, {}, "/velmorrand/developer/"},
                 {Tool, {"--developer", "--writable", "chosen"}, "/chosen/"}};
    for (const auto& [program, options, folder] : cases)
        expectEnd({.options = options,
                   .program = program,
                   .before = [](const std::string& scratch) { std::filesystem::current_path(scratch); },
                   .started = [] { log(Files::shared().writablePath()); }},
                  0, folder + "\nSaved\n$");
}

TEST(LauncherTest, TwoGamesNeverShareAFolder) {
    const auto startAnother = [](const std::string& folder) {
        std::filesystem::create_directory(folder + "velmorrand");
        lock(folder + "velmorrand");
    };
    expectEnd({.before = startAnother}, 2, "^Another game saves in \"[^\n]*/velmorrand/\"[^\n]*\n$");
    const auto tryFolder = [] { log(lock(Files::shared().writablePath()) ? "Free" : "Taken"); };
    expectEnd({.steps = "restart", .started = tryFolder}, 0, "Taken\nSaved\n.*Taken\nSaved\n$");
}

TEST(LauncherTest, AClosedTerminalEndsTheGameInOrderUnlessThatIsIgnored) {
    for (const bool isIgnored : {false, true})
        expectEnd({.steps = "wait 5\nquit",
                   .before = [=](const std::string&) { std::signal(SIGHUP, isIgnored ? SIG_IGN : SIG_DFL); },
                   .started = [] { std::raise(SIGHUP); }},
                  isIgnored ? 0 : 1, isIgnored ? "Saved\n$" : "Saved\nThe game ended before its script\n$");
}

TEST(LauncherTest, TellsOfAGameThatCouldNotBeSaved) {
    const auto saveInVain = [] {
        const std::string file = Files::shared().writablePath() + "missing/user";
        tandrel2d::SaveSet().put(file, "", *tandrel2d::TDData::create("coins"), nullptr);
    };
    expectEnd({.started = saveInVain}, 1, "The game could not be saved in \"[^\n]*/velmorrand/\"[^\n]*\n$");
}

}  // namespace

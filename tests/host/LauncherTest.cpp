#include "host/Launcher.h"

#include <gtest/gtest.h>

#include <fstream>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/java/JavaBridge.h"
#include "engine/support/TemporaryFolder.h"

using namespace engine;

namespace {

// Says when it starts, and what the outside world is like then.
class Diary : public Application {
public:
    bool applicationDidFinishLaunching() override {
        static int starts = 0;
        const std::tm now = *Clock::toCalendar(Clock::shared().wallMicroseconds() / 1'000'000);
        char time[32];
        std::strftime(time, sizeof time, "%d. %H:%M:%S", &now);
        log("Start " + std::to_string(++starts) + " on " + time + ", shop " +
            java::call<std::string>("host/Options", "get", {"shop", "success"}));
        return true;
    }
    void applicationDidEnterBackground() override { log("Saved"); }
    void applicationWillEnterForeground() override {}
};

int launch(const std::string& steps, bool isPackFinished = true) {
    const TemporaryFolder folder;
    if (!isPackFinished) std::ofstream(folder.path() + Files::kUnfinishedMark);
    const std::string script = folder.path() + "steps.txt";
    std::ofstream(script) << steps;
    std::vector<std::string> arguments{
        "velmorrand",  "--offscreen", "--fast",   "--clock",     "2026-10-31 10:00:00",
        "--zone",      "UTC",         "--assets", folder.path(), "--writable",
        folder.path(), "--script",    script};
    std::vector<char*> pointers;
    for (std::string& argument : arguments) pointers.push_back(argument.data());
    return host::launch(pointers.size(), pointers.data(),
                        [](const auto&) { return std::make_unique<Diary>(); });
}

// Each launch has a process of its own: its window and its virtual machine start only once.
TEST(LauncherTest, RestartsTheGameInTheSameWorld) {
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    EXPECT_EXIT(std::exit(launch("wait 5\nrestart\noption shop pending\noption clock 2026-11-02 08:00:00\n"
                                 "wait 1\nrestart\nwait 1")),
                testing::ExitedWithCode(0),
                "Start 1 on 31. 10:00:00, shop success\nSaved\n"
                "Start 1 on 31. 10:00:05, shop success\nSaved\n"
                "Start 1 on 02. 08:00:01, shop pending\nSaved\n");
    EXPECT_EXIT(std::exit(launch("until Nothing 1\nrestart")), testing::ExitedWithCode(1),
                "steps.txt:1: until Nothing 1\nSaved\n$");
    EXPECT_EXIT(std::exit(launch("quit\nwait 1")), testing::ExitedWithCode(1),
                "Saved\nThe game ended before its script\n$");
}

TEST(LauncherTest, StartsNoGameOnHalfAPack) {
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    EXPECT_EXIT(std::exit(launch("quit", false)), testing::ExitedWithCode(2),
                "The assets in .* are not whole");
}

}  // namespace

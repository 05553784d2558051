#include <gtest/gtest.h>

#include <fstream>
#include <string>

#include "engine/base/Log.h"
#include "engine/support/TemporaryFolder.h"
#include "host/LaunchOptions.h"
#include "host/Script.h"

using host::LaunchOptions;
using host::Script;
using host::Step;

namespace {

TEST(ScriptStep, IsTakenApartOrRefused) {
    const auto drag = Step::parse("drag 10 20.5 30 40 0.25");
    ASSERT_TRUE(drag);
    EXPECT_EQ(drag->numbers, (std::vector<double>{10, 20.5, 30, 40, 0.25}));
    EXPECT_EQ(Step::parse("type Grüße aus Rom")->texts, std::vector<std::string>{"Grüße aus Rom"});

    for (const char* line :
         {"tap 1 2", "tap OkButton", "drag 3,4 3,5", "until Shop 5", "play Shop 5", "wait 0", "key back",
          "shot a.png", "pinch 1 2 3 4 5", "wheel 1 2 -0.5", "wheel Shop 3", "option language zh_TW",
          "option shop pending", "option clock 2026-10-31 18:30:00", "background", "foreground", "restart",
          "quit"})
        EXPECT_TRUE(Step::parse(line)) << line;
    for (const char* line : {"",
                             "jump",
                             "tap",
                             "tap 1",
                             "tap 1 2 3",
                             "tap a b",
                             "wait -1",
                             "key",
                             "key home",
                             "type",
                             "quit now",
                             "drag 1 2 3 4",
                             "drag a 1",
                             "until Shop",
                             "until Shop -1",
                             "until 1 Shop",
                             "wheel Shop",
                             "option shop maybe",
                             "option shop",
                             "option size 5x5",
                             "option fast on"})
        EXPECT_FALSE(Step::parse(line)) << line;
}

TEST(ScriptFile, NamesTheWrongLine) {
    const TemporaryFolder folder;
    const std::string file = folder.path() + "steps.txt";
    std::ofstream(file) << "# a remark\n\nwait 1\ntap 1\n";
    std::string line;
    engine::setLogSink([&](std::string_view text) { line = text; });
    EXPECT_FALSE(Script().load(file));
    engine::setLogSink({});
    EXPECT_EQ(line, file + ":4: not a step: tap 1");
    EXPECT_FALSE(Script().load(folder.path()));
}

std::optional<LaunchOptions> parse(std::vector<std::string> arguments, std::string& error) {
    std::vector<char*> pointers;
    for (std::string& argument : arguments) pointers.push_back(argument.data());
    return LaunchOptions::parse(pointers, error);
}

TEST(LaunchOptionsTest, TakesWhatMakesSense) {
    std::string error;
    const auto options = parse({"--size", "1080x1920", "--fast", "--seconds", "2.5", "--insets", "90,0,0,120",
                                "--video", "closed", "--clock", "2026-10-31 18:30:00"},
                               error);
    ASSERT_TRUE(options) << error;
    EXPECT_EQ(options->size, (engine::Size{1080, 1920}));
    EXPECT_TRUE(options->fast);
    EXPECT_EQ(options->seconds, 2.5);
    EXPECT_EQ(options->standIns.at("insets"), "90,0,0,120");
    EXPECT_EQ(options->standIns.at("video"), "closed");

    const std::vector<std::string> wrong[] = {{"--wide"},           {"--size"},
                                              {"--size", "0x5"},    {"--seconds", "0"},
                                              {"--video", "maybe"}, {"--insets", "1,2,3"},
                                              {"--clock", "today"}, {"--store", "http://plain.example"},
                                              {"--zone", "Nowhere"}};
    for (const auto& arguments : wrong) {
        EXPECT_FALSE(parse(arguments, error)) << arguments.front() << ' ' << arguments.back();
        EXPECT_NE(error.find(arguments.front()), std::string::npos);
    }
}

}  // namespace

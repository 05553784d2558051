#include "compiler/Build.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include "engine/files/Files.h"
#include "engine/support/TemporaryFolder.h"

namespace pack {
namespace {

TEST(Build, MarksThePackUntilItIsWhole) {
    const TemporaryFolder folder;
    const std::filesystem::path assets = folder.path() + "assets";
    const auto isMarked = [&] { return exists(assets / engine::Files::kUnfinishedMark); };
    for (const std::string problem : {"no ink", ""}) {
        Build build({.source = {}, .packages = {}, .assets = assets});
        bool wasMarked = false;
        build.add({"a list", "ink", {"list.txt"}, [&] {
                       wasMarked = isMarked();
                       return problem.empty() ? build.write("list.txt", "a, b") : problem;
                   }});
        EXPECT_EQ(build.run(), problem.empty());
        EXPECT_TRUE(wasMarked);
        EXPECT_EQ(isMarked(), !problem.empty());
    }
}

TEST(Build, MakesAnewWhatAKilledRunHasLeft) {
    const TemporaryFolder folder;
    const auto make = [&](const std::string& list, bool isKilled) {
        Build build({.source = {}, .packages = {}, .assets = folder.path() + "assets"});
        build.add({"a list", list, {"list.txt"}, [&] {
                       const std::string problem = build.write("list.txt", list);
                       if (isKilled) ::_exit(1);
                       return problem;
                   }});
        return build.run();
    };
    EXPECT_TRUE(make("a, b", false));
    EXPECT_EXIT(make("a, c", true), testing::ExitedWithCode(1), "");
    EXPECT_TRUE(make("a, b", false));  // the change is taken back
    EXPECT_EQ(readFile(folder.path() + "assets/list.txt"), "a, b");
}

}  // namespace
}  // namespace pack

#include "compiler/Build.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <fstream>

#include "engine/files/Files.h"
#include "engine/support/TemporaryFolder.h"

namespace pack {
namespace {

namespace fs = std::filesystem;

bool makeList(const fs::path& assets) {
    Build build({.source = {}, .packages = {}, .assets = assets});
    build.addFile("list.txt", "a, b");
    return build.run();
}

TEST(Build, TakesAFolderWithFilesOnlyWhenItIsItsOwn) {
    for (const std::string sign : {"assets/unfinished", "assets.made"}) {
        SCOPED_TRACE(sign);
        const TemporaryFolder folder;
        const fs::path assets = folder.path() + "assets";
        fs::create_directory(assets);
        std::ofstream(assets / "letter.txt") << "Dear";
        const bool isOwn = sign == "assets.made";
        std::ofstream(folder.path() + sign) << "";

        EXPECT_EQ(makeList(assets), isOwn);
        EXPECT_EQ(exists(assets / "letter.txt"), !isOwn);
        for (const char* made : {"assets/list.txt", "assets.made", "assets.lock"})
            EXPECT_EQ(fs::exists(folder.path() + made), isOwn) << made;
    }
}

TEST(Build, KnowsItsFolderAgainWithATrailingSlash) {
    const TemporaryFolder folder;
    const std::string assets = folder.path() + "assets/";
    ASSERT_TRUE(makeList(assets));
    std::ofstream(assets + "list.txt") << "not made anew";
    EXPECT_TRUE(makeList(assets));
    EXPECT_EQ(readFile(assets + "list.txt"), "not made anew");
}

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

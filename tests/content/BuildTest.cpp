#include "compiler/Build.h"

#include <gtest/gtest.h>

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

}  // namespace
}  // namespace pack

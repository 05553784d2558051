/*
 * Tries file access, property lists and settings on real files in a temporary folder. The fixture
 * makes that folder the root, put fills it, and the tests then look files up by short names or by
 * full paths. Files and Settings are single shared objects, so what one test leaves in them is
 * seen by the next.
 */
#include "engine/files/Files.h"

#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "engine/files/PropertyList.h"
#include "engine/files/Settings.h"
#include "engine/support/Mutate.h"
#include "engine/support/TemporaryFolder.h"

using namespace engine;

namespace {

struct FilesTest : testing::Test {
    void SetUp() override { files.setRoot(folder.path()); }
    void TearDown() override {
        // Puts the search folders and the root back for the tests that follow.
        files.setSearchFolders({});
        files.setRoot(".");
    }
    void put(const std::string& name, std::string_view text = "x") {
        // write makes no folders, so the part up to the last slash is created first. A failed
        // ASSERT leaves only put, not the test that called it.
        const std::string path = folder.path() + name;
        ASSERT_TRUE(files.createFolder(path.substr(0, path.rfind('/'))));
        ASSERT_TRUE(files.write(path, text));
    }

    Files& files = Files::shared();
    TemporaryFolder folder;
};

}  // namespace

TEST_F(FilesTest, SearchesTheFoldersInOrderAndTheRootLast) {
    put("a/both", "a");
    put("b/both", "b");
    put("only");
    put("b/folder/inner");
    // Search folders are taken from the root, with or without a slash at the end.
    files.setSearchFolders({"b", "a/"});
    EXPECT_EQ(files.read("both"), "b");
    EXPECT_EQ(files.fullPath("only"), folder.path() + "only");
    EXPECT_EQ(files.fullPath("folder/inner"), folder.path() + "b/folder/inner");
    // Names must match in case, and a folder does not count as a file.
    for (const char* missing : {"", "Both", "folder", "nothing"})
        EXPECT_EQ(files.fullPath(missing), "") << missing;
    // A full path comes back as it is, even if nothing is there; exists tells the difference.
    EXPECT_EQ(files.fullPath("/no/such"), "/no/such");
    EXPECT_FALSE(files.exists("/no/such"));
    // Looks in the given folder alone, although b comes first in the search.
    EXPECT_EQ(files.fullPathInFolder("both", folder.path() + "a"), folder.path() + "a/both");

    files.setSearchFolders({});
    // Found a moment ago, so an earlier answer must not outlive a change of the folders.
    EXPECT_EQ(files.fullPath("both"), "");
    EXPECT_TRUE(files.exists("only"));
}

TEST_F(FilesTest, RemovesFoldersOnlyBelowTheWritablePath) {
    put("home/sub/file");
    put("outside/file");
    files.setWritablePath(folder.path() + "home");
    std::filesystem::create_directory_symlink(folder.path() + "outside", folder.path() + "home/link");
    // The writable folder itself, the way out through .. and a link that leads outside are refused
    // as well. The file outside has to outlast all of these attempts.
    for (const std::string& path :
         {std::string(), std::string("/"), files.writablePath(), folder.path() + "outside",
          files.writablePath() + "../outside", files.writablePath() + "link", folder.path() + "home/none"})
        EXPECT_FALSE(files.removeFolder(path)) << path;
    EXPECT_TRUE(files.exists("outside/file"));
    EXPECT_TRUE(files.removeFolder(files.writablePath() + "sub/"));
    EXPECT_FALSE(files.folderExists(folder.path() + "home/sub"));
}

TEST_F(FilesTest, RenamesOverAnExistingFile) {
    put("old", "old");
    put("new", "new");
    EXPECT_TRUE(files.rename(folder.path() + "new", folder.path() + "old"));
    EXPECT_EQ(files.read("old"), "new");
    // The rename left nothing under the name it moved from.
    EXPECT_FALSE(files.remove(folder.path() + "new"));
    EXPECT_FALSE(files.write(folder.path() + "none/file", "x"));
}

TEST_F(FilesTest, SyncsAlsoWhereNothingCanBeSynced) {
    put("file");
    EXPECT_TRUE(files.sync(folder.path() + "file"));
    // A system may refuse to sync a device. That still counts as success, while a missing file
    // does not.
    EXPECT_TRUE(files.sync("/dev/null"));
    EXPECT_FALSE(files.sync(folder.path() + "none"));
}

TEST_F(FilesTest, PropertyListsReadBackWhatWasWritten) {
    const ValueMap map{{"text", "a <b> & \"c\"\n\xC3\xA9"},
                       {"space", " "},
                       {"", "empty key"},
                       {"int", -5},
                       {"unsigned", 4000000000u},
                       {"real", 0.1},
                       {"yes", true},
                       {"list", ValueList{1, ValueMap{{"deep", false}}}},
                       {"empty", ValueList{}}};
    const std::string path = folder.path() + "list.plist";
    ASSERT_TRUE(writePropertyList(map, path));
    EXPECT_EQ(readPropertyMap("list.plist"), map);

    // The file holds a map, so reading it as a list gives an empty one.
    EXPECT_TRUE(readPropertyList(path).empty());
    EXPECT_TRUE(readPropertyMap("none.plist").empty());
    // Too large for 32 bits, so the number turns into a real.
    EXPECT_EQ(parsePropertyList("<plist><integer>5000000000</integer></plist>"), Value(5e9));
    // Integer keys come back as text, and the null value is left out of the list.
    ASSERT_TRUE(writePropertyList(ValueList{ValueIntMap{{7, 1}}, Value()}, path));
    EXPECT_EQ(readPropertyList(path), (ValueList{ValueMap{{"7", 1}}}));
}

TEST_F(FilesTest, DamagedPropertyListsAreHarmless) {
    const std::string path = folder.path() + "list.plist";
    ASSERT_TRUE(
        writePropertyList(ValueMap{{"a", ValueList{1, 2.5, true, "text"}}, {"b", ValueMap{{"c", 1}}}}, path));
    // What the parser makes of the damaged bytes does not matter, only that it returns.
    readMutated(files.read(path).value(), [](const std::string& bytes) { parsePropertyList(bytes); });

    std::string deep = "<plist>";
    // A parser that calls itself for each level could use up the stack at this depth.
    for (int i = 0; i < 100000; ++i) deep += "<array>";
    for (int i = 0; i < 100000; ++i) deep += "</array>";
    parsePropertyList(deep + "</plist>");
}

TEST_F(FilesTest, SettingsStayAfterAFlush) {
    Settings& settings = Settings::shared();
    EXPECT_EQ(settings.get("none", 4), 4);
    settings.set("index", 3);
    EXPECT_EQ(settings.get("index"), 3);
    ASSERT_TRUE(settings.flush());
    // The map holds index alone, so asking for none with a default stored nothing. An entry set by
    // an earlier test in the same run would break this.
    EXPECT_EQ(readPropertyMap("Settings.plist"), (ValueMap{{"index", 3}}));
}

// The program itself, as somebody types it.
#include <fstream>

#include "compiler/Build.h"
#include "engine/support/TemporaryFolder.h"
#include "support/Refusal.h"

namespace fs = std::filesystem;

namespace {

TEST(Packer, SaysWhatIsWrongAndLeavesOtherPeoplesFilesAlone) {
    const TemporaryFolder folder;
    const fs::path letter = folder.path() + "home/letter.txt";
    // Under a folder of its name, not even root can write a page.
    for (const char* name :
         {"home", "empty", "pages/MergeLayer_MergeItem_MergeItemMiniMerge.png", "pages/GuideShine.skel.png"})
        fs::create_directories(folder.path() + name);
    std::ofstream(letter) << "Dear";

    const struct {
        std::vector<std::string> arguments;
        const char* words;
    } cases[] = {
        {{"simulate", "--save", "home"}, "home holds something already"},
        {{"simulate", "--save", "nowhere/../home"}, "home holds something already"},
        {{"simulate", "--save", "home/letter.txt"}, "letter.txt holds something already"},
        {{"simulate", "--save", "home/letter.txt/save"}, "cannot make home/letter.txt/save"},
        {{"simulate", "--clock", "2026-13-45"}, "--clock cannot be 2026-13-45"},
        {{"simulate", "--levels", "abc"}, "--levels cannot be abc"},
        {{"simulate", "--seeds", "0"}, "--seeds cannot be 0"},
        {{"simulate", "--level", "3"}, "Unknown option --level"},
        {{"simulate", "--weeks"}, "--weeks wants a value"},
        {{"build", "--assets", "home"}, "home holds something that is no pack"},
        {{"build", "--source", "nowhere", "--assets", "empty"}, "--source wants a folder, not nowhere"},
        {{"missing", "--assets", "nowhere"}, "no assets in .*nowhere"},
        {{"missing", "--source", "empty"}, "cannot read .*empty"},
        {{"missing", "--assets"}, "--assets wants a folder"},
        {{"missing", "--asset", "empty"}, "no use for --asset"},
        {{"look"}, "look wants FOLDER"},
        {{"look", "pages", "--assets", "empty"}, "no assets in .*empty"},
        {{"look", "pages", "--packages", "nowhere"}, "--packages wants a folder, not nowhere"},
        {{"look", "home/letter.txt"}, "cannot make home/letter.txt"},
        {{"look", "unseen", "NoSuchName"}, "No picture of the pack is called NoSuchName"},
        {{"look", "pages", "MergeItemMiniMerge"}, "cannot write pages/.*MiniMerge.png"},
        {{"look", "pages", "MergeItem/5002/12.png"}, "cannot write pages/.*MiniMerge.png"},  // its frame
        {{"look", "pages", "GuideShine.skel"}, "cannot write pages/GuideShine.skel.png"},
        {{"table"}, "table wants FILE/TABLE"},
        {{"table", "X/Y"}, "no table X/Y"},
    };
    for (const auto& [arguments, words] : cases) expectRefusal(PACKER, arguments, folder.path(), words);
    EXPECT_EQ(pack::readFile(letter), "Dear");
    EXPECT_FALSE(fs::exists(folder.path() + "unseen"));
    EXPECT_EQ(std::distance(fs::directory_iterator(letter.parent_path()), {}), 1);
}

}  // namespace

// The program that takes the gallery's pictures, as somebody types it.
#include "debug/Gallery.h"
#include "engine/support/TemporaryFolder.h"
#include "support/Refusal.h"

namespace {

TEST(GalleryProgram, NamesAWrongValue) {
    const TemporaryFolder folder;
    const std::string name = Gallery::entries().front().name;
    for (const char* option : {"--seconds", "--size", "--out", "--languages"})
        expectRefusal(GALLERY, {option, "abc", name}, folder.path(), "abc");
    EXPECT_TRUE(std::filesystem::is_empty(folder.path()));
}

}  // namespace

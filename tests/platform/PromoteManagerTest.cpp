/*
 * Checks which entries of a promotion file become items. listed() writes the text into a temporary
 * root folder, lets a new manager read it there and returns each item as "id:image ". It puts the
 * old root back before it returns.
 */
#include "platform/PromoteManager.h"

#include <gtest/gtest.h>

#include "common/BuildSettings.h"
#include "engine/base/Create.h"
#include "engine/support/TemporaryFolder.h"

namespace {

std::string listed(const std::string& file) {
    const TemporaryFolder folder;
    engine::Files& files = engine::Files::shared();
    const std::string root = files.root();
    files.setRoot(folder.path());
    files.write(folder.path() + "Promotion-GooglePlay.json", file);
    const engine::Ptr<PromoteManager> manager = engine::make<PromoteManager>();
    std::string text;
    for (const PromoteItem* item : manager->getItems())
        text += item->getAppID() + ":" + item->getImage() + " ";
    files.setRoot(root);
    return text;
}

}  // namespace

TEST(PromoteManager, ListsOurOtherApps) {
    const std::string own = std::string(R"({"AppID": ")") + kAppID + R"("},)";
    // The app's own entry and the bare 7 are dropped. An image that is a number or a path out of
    // the folder is emptied, but its app stays, hence "a: c: ".
    EXPECT_EQ(listed("[" + own + R"({"AppID": "b", "image": "cake"}, 7, {"AppID": "a", "image": 5},
                             {"AppID": "c", "image": "../../cake"}])"),
              "b:cake a: c: ");
    for (const char* file : {"", "[", R"({"AppID": "a"})"}) EXPECT_EQ(listed(file), "") << file;
}

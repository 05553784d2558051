#include "framework/coding/SaveSet.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "engine/files/Files.h"
#include "engine/support/EarlyEnd.h"
#include "engine/support/TemporaryFolder.h"
#include "framework/coding/TDKeyedArchiver.h"

using namespace tandrel2d;
namespace fs = std::filesystem;

namespace {

struct Record : TDCoding {
    void encodeWithCoder(TDCoder* coder) override { coder->encodeStringForKey(text, "t"); }
    void initWithCoder(TDCoder*) override {}
    std::string text;
};

// Three records, each with a file and a backup.
class Saves : public testing::Test {
protected:
    Saves() { fs::create_directory(folder.path() + "Backup"); }

    std::string backup(const std::string& name) const { return folder.path() + "Backup/" + name; }
    bool save(Record& record, const std::string& name) {
        return TDKeyedArchiver::saveToFileWithBackup(&record, folder.path() + name, backup(name), "key");
    }
    bool saveAll(const std::string& text) {
        SaveSet set;
        for (std::size_t i = 0; i < std::size(kNames); ++i) {
            records[i].text = text;
            records[i].dataChanged();
            save(records[i], kNames[i]);
        }
        return set.close();
    }
    std::string loadAll() {
        std::string all;
        for (const char* name : kNames) {
            const TDCoder* coder =
                TDKeyedArchiver::loadFromFileWithFallback(folder.path() + name, backup(name), "key");
            all += coder ? coder->decodeStringForKey("t")->getString() : "none";
        }
        return all;
    }
    int countFiles() const {
        int count = 0;
        for (const auto& entry : fs::recursive_directory_iterator(folder.path()))
            count += entry.is_regular_file();
        return count;
    }

    static constexpr const char* kNames[] = {"user", "board", "app"};
    TemporaryFolder folder;
    Record records[3];
};

}  // namespace

TEST_F(Saves, AreAllOldOrAllNewWheneverTheProcessEnds) {
    std::string states;
    bool isDone = false;
    for (int change = 1; !isDone; ++change) {
        ASSERT_TRUE(saveAll("old"));
        isDone = endsBefore(change, [&] { saveAll("new"); });
        // The next start may end early too, and the one after it.
        const auto start = [&] { SaveSet::finishInterrupted(folder.path()); };
        for (int next = 1; !endsBefore(next, start);) ++next;

        const std::string state = loadAll();
        EXPECT_TRUE(state == "oldoldold" || state == "newnewnew") << state << " before change " << change;
        EXPECT_EQ(countFiles(), 6) << "before change " << change;
        if (!states.ends_with(state)) states += state;
    }
    EXPECT_EQ(states, "oldoldoldnewnewnew");
}

TEST_F(Saves, StayAsTheyWereWhenOneCannotBeWritten) {
    ASSERT_TRUE(saveAll("old"));
    SaveSet set;
    records[0].text = "new";
    EXPECT_TRUE(save(records[0], "user"));
    EXPECT_TRUE(save(records[1], "missing/board"));
    EXPECT_FALSE(set.close());
    EXPECT_TRUE(records[0].isCoderNeed());
    EXPECT_EQ(loadAll(), "oldoldold");
    EXPECT_EQ(countFiles(), 6);
}

TEST_F(Saves, GoIntoTheOpenSet) {
    SaveSet set;
    EXPECT_TRUE(saveAll("one"));  // a set of its own joins
    EXPECT_EQ(countFiles(), 0);
    EXPECT_FALSE(records[0].isCoderNeed());

    records[0].text = "two";
    save(records[0], "user");
    records[1].dataChanged();  // too late for this set
    EXPECT_TRUE(set.close());
    EXPECT_EQ(loadAll(), "twooneone");
    EXPECT_FALSE(records[0].isCoderNeed());
    EXPECT_TRUE(records[1].isCoderNeed());
}

TEST_F(Saves, AreWrittenOneAfterTheOtherWhileTheGameGoesOn) {
    ASSERT_TRUE(saveAll("old"));
    for (int i = 0; i < 20; ++i) {
        SaveSet set;
        records[0].text = std::to_string(i);
        save(records[0], "user");
        set.closeLater();
    }
    EXPECT_TRUE(SaveSet::finish());
    EXPECT_EQ(loadAll(), "19oldold");

    SaveSet failing;
    save(records[1], "missing/board");
    failing.closeLater();
    EXPECT_FALSE(records[1].isCoderNeed());
    EXPECT_FALSE(SaveSet::finish());
    EXPECT_TRUE(records[1].isCoderNeed());
    EXPECT_EQ(countFiles(), 6);
}

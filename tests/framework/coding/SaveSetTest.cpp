/*
 * Checks that records saved within a SaveSet reach the disk together or not at all, whether the
 * process ends, a folder is locked, the disk is full or a file cannot be replaced. Most tests
 * repeat one scenario and move the disturbance one file change further on each pass, until the
 * work gets through undisturbed. The fixture writes three records with backups and reads them back
 * as one joined string, in which a mixture of old and new shows at once. Sets closed with
 * closeLater need SaveSet::finish before their result is known, and finishInterrupted plays the
 * part of the next start.
 */
#include "framework/coding/SaveSet.h"

#include <gtest/gtest.h>
#include <linux/capability.h>
#include <sys/resource.h>
#include <sys/syscall.h>
#include <unistd.h>

#include <csignal>
#include <filesystem>

#include "engine/base/Clock.h"
#include "engine/base/GameThread.h"
#include "engine/files/Files.h"
#include "engine/support/EarlyEnd.h"
#include "engine/support/TemporaryFolder.h"
#include "framework/LogLines.h"
#include "framework/coding/TDFileHelper.h"
#include "framework/coding/TDKeyedArchiver.h"

using namespace tandrel2d;
namespace fs = std::filesystem;

namespace {

struct Record : TDCoding {
    void encodeWithCoder(TDCoder* coder) override { coder->encodeStringForKey(text, "t"); }
    void initWithCoder(TDCoder*) override {}
    std::string text;
};

// The rights of a folder mean nothing to root, unless he does without his privilege.
class Unprivileged {
public:
    Unprivileged() { use(false); }
    ~Unprivileged() { use(true); }

private:
    // Changes just the effective set. The permitted set keeps the capability, which lets the
    // destructor switch it on again; for a user who was never permitted it, the mask is 0 and
    // nothing changes. Version 3 of the interface takes two data blocks, hence the array of two.
    static void use(bool privilege) {
        __user_cap_header_struct header{_LINUX_CAPABILITY_VERSION_3, 0};
        __user_cap_data_struct sets[2]{};
        ASSERT_EQ(::syscall(SYS_capget, &header, sets), 0);
        const __u32 overridesRights = sets[0].permitted & (1u << CAP_DAC_OVERRIDE);
        sets[0].effective = (sets[0].effective & ~overridesRights) | (privilege ? overridesRights : 0);
        ASSERT_EQ(::syscall(SYS_capset, &header, sets), 0);
    }
};

// Three records, each with a file and a backup.
class Saves : public testing::Test {
protected:
    Saves() { fs::create_directory(folder.path() + "Backup"); }
    ~Saves() override { SaveSet::finishInterrupted(folder.path()); }  // nothing waits for the next test

    std::string backup(const std::string& name) const { return folder.path() + "Backup/" + name; }
    // Inside an open set, true means that the record was accepted; whether it reaches the disk
    // shows when the set is closed.
    bool save(Record& record, const std::string& name) {
        return TDKeyedArchiver::saveToFileWithBackup(&record, folder.path() + name, backup(name), "key");
    }
    // Returns before the outcome is known, so callers ask SaveSet::finish for it.
    void saveLater(std::initializer_list<int> numbers, const char* text) {
        SaveSet set;
        for (const int number : numbers) {
            records[number].text = text;
            save(records[number], kNames[number]);
        }
        set.closeLater();
    }
    // Under a folder of its name, a file can be replaced neither by a rename nor by a copy.
    static void cover(const std::string& file) {
        fs::rename(file, file + ".away");
        fs::create_directory(file);
    }
    static void uncover(const std::string& file) {
        // Makes a second call, or one without a cover before it, do nothing.
        if (!fs::exists(file + ".away")) return;
        // Removes the folder only while it is empty, which it has to be before the real file can
        // return.
        fs::remove(file);
        fs::rename(file + ".away", file);
    }
    // The files of a locked folder can be written, but neither renamed nor removed, and it takes no new ones.
    static void lock(const std::string& place, bool isLocked) {
        fs::permissions(place, fs::perms::owner_write,
                        isLocked ? fs::perm_options::remove : fs::perm_options::add);
    }
    // Locks both folders, since the right to write in one says nothing about the other.
    void lock(bool isLocked) const {
        for (const std::string& place : {folder.path(), backup("")}) lock(place, isLocked);
    }
    // On a full disk, what is written over a file cuts it short.
    static void fillDisk(bool isFull) {
        std::signal(SIGXFSZ, SIG_IGN);  // the write fails, and the process goes on
        rlimit size{};
        ::getrlimit(RLIMIT_FSIZE, &size);
        // Only the soft limit moves. With 0 no file can be written to, and the untouched hard
        // limit allows it to be raised again.
        size.rlim_cur = isFull ? 0 : size.rlim_max;
        ::setrlimit(RLIMIT_FSIZE, &size);
    }
    // The folders are locked from the work's n-th change of a file on. True when it was done before.
    template <class Work>
    bool isDoneBeforeLock(int change, bool fillsDisk, Work work) const {
        // Stays true when the work makes fewer than the given number of changes, which ends the
        // callers' loops.
        bool isDone = true;
        engine::Files::shared().onEveryChange([&](int number) {
            if (number != change) return;
            isDone = false;
            lock(true);
            fillDisk(fillsDisk);
        });
        // The work has to wait for its own writing, by close or finish; otherwise changes could
        // still follow after the hook is gone.
        work();
        // The hook refers to local variables, so it must be removed before this method returns.
        engine::Files::shared().onEveryChange(nullptr);
        fillDisk(false);
        lock(false);
        return isDone;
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
    // Joins the texts in the order of kNames: "oldnewold" would mean that only the board was
    // replaced. A record that loads from neither file adds "none".
    std::string loadAll() {
        std::string all;
        for (const char* name : kNames) {
            const TDCoder* coder =
                TDKeyedArchiver::loadFromFileWithFallback(folder.path() + name, backup(name), "key");
            all += coder ? coder->decodeStringForKey("t")->getString() : "none";
        }
        return all;
    }
    // Three records with their backups make 6. Folders are left out, so a higher number means that
    // something was left over.
    int countFiles() const {
        int count = 0;
        for (const auto& entry : fs::recursive_directory_iterator(folder.path()))
            count += entry.is_regular_file();
        return count;
    }

    static constexpr const char* kNames[] = {"user", "board", "app"};
    // Declared before the folder and therefore destroyed after it: the folder is made, used and
    // removed without the privilege.
    Unprivileged player;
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
        // Each start is ended one change later than the one before and continues from what that
        // one left on the disk, until one runs to its end.
        for (int next = 1; !endsBefore(next, start);) ++next;

        const std::string state = loadAll();
        EXPECT_TRUE(state == "oldoldold" || state == "newnewnew") << state << " before change " << change;
        EXPECT_EQ(countFiles(), 6) << "before change " << change;
        // Adds a state only when it differs from the last one. Passes that give old, old, new make
        // "oldoldoldnewnewnew"; a return to old after new would make the string longer and fail
        // the check below.
        if (!states.ends_with(state)) states += state;
    }
    EXPECT_EQ(states, "oldoldoldnewnewnew");
}

TEST_F(Saves, LeaveNoTemporaryFilesAndTakeNobodyElses) {
    // The whole ending has to match. The name with two numbers after ".tmp." goes, even though the
    // first is negative, while names with a single number, a missing second number or further text
    // after the numbers stay.
    const struct {
        std::string name;
        bool stays;
    } files[] = {{createUniqueTempFilePath("user"), false},
                 {createUniqueTempFilePath("user.tmp.old"), false},
                 {"user.tmp.-86400000000.1", false},  // by a clock before 1970
                 {"notes.tmp.2024", true},
                 {"plan.tmp.3.", true},
                 {"report.tmp.docx", true},
                 {"report.tmp.1.2.docx", true},
                 {"report.tmp.2026-10-31", true},
                 {"report.tmp.", true}};
    for (const auto& [name, stays] : files)
        ASSERT_TRUE(engine::Files::shared().write(folder.path() + name, "a"));
    SaveSet::finishInterrupted(folder.path());
    for (const auto& [name, stays] : files) EXPECT_EQ(fs::exists(folder.path() + name), stays) << name;
}

TEST_F(Saves, StayAsTheyWereWhenOneCannotBeWritten) {
    ASSERT_TRUE(saveAll("old"));
    SaveSet set;
    records[0].text = "new";
    EXPECT_TRUE(save(records[0], "user"));
    // The folder "missing" does not exist, yet saving reports success, because the set writes
    // nothing until it is closed. The failure shows in close, and it takes the user's record back
    // with it.
    EXPECT_TRUE(save(records[1], "missing/board"));
    EXPECT_FALSE(set.close());
    EXPECT_TRUE(records[0].isCoderNeed());
    EXPECT_EQ(loadAll(), "oldoldold");
    EXPECT_EQ(countFiles(), 6);
}

// A plain file stands in the place of the backups' folder.
TEST_F(Saves, DoWithoutBackupsThatCannotBeWritten) {
    ASSERT_TRUE(saveAll("old"));
    fs::remove_all(folder.path() + "Backup");
    ASSERT_TRUE(engine::Files::shared().write(folder.path() + "Backup", ""));
    LogLines log;
    EXPECT_TRUE(saveAll("new"));
    saveLater({1}, "newer");
    EXPECT_TRUE(SaveSet::finish());
    EXPECT_EQ(loadAll(), "newnewernew");
    // The three main files and the plain file named Backup.
    EXPECT_EQ(countFiles(), 4);
    // Two sets went without backups, but a single line was logged.
    EXPECT_EQ(log.take().size(), 1);
}

TEST_F(Saves, GoIntoTheOpenSet) {
    SaveSet set;
    EXPECT_TRUE(saveAll("one"));  // a set of its own joins
    // The inner set's close succeeded without writing; the files appear when the outer set is
    // closed.
    EXPECT_EQ(countFiles(), 0);
    EXPECT_FALSE(records[0].isCoderNeed());

    records[0].text = "two";
    // The same path saved again in one set replaces its earlier content, so "one" is not written
    // for the user.
    save(records[0], "user");
    records[1].dataChanged();  // too late for this set
    EXPECT_TRUE(set.close());
    EXPECT_EQ(loadAll(), "twooneone");
    EXPECT_FALSE(records[0].isCoderNeed());
    EXPECT_TRUE(records[1].isCoderNeed());
}

TEST_F(Saves, AreWrittenOneAfterTheOtherWhileTheGameGoesOn) {
    ASSERT_TRUE(saveAll("old"));
    // The sets are closed without waiting in between. Their order must hold, so that the last
    // text, "19", is the one that stays.
    for (int i = 0; i < 20; ++i) {
        SaveSet set;
        records[0].text = std::to_string(i);
        save(records[0], "user");
        set.closeLater();
    }
    EXPECT_TRUE(SaveSet::finish());
    EXPECT_EQ(loadAll(), "19oldold");
}

TEST_F(Saves, ThatTheDiskRefusesAreOneStateWithTheNext) {
    std::string states;
    bool isDone = false;
    for (int change = 1; !isDone; ++change) {
        ASSERT_TRUE(saveAll("old"));
        isDone = endsBefore(change, [this] {
            lock(true);
            saveLater({0, 1}, "new");
            saveLater({1}, "newer");  // closed before the failure is known
            SaveSet::finish();
            lock(false);
            // The refused sets join this one. A result such as "newnewerold" would mean that they
            // were written without it.
            saveLater({2}, "newest");
            SaveSet::finish();
        });
        // The work may have ended while the folders were locked, and their rights outlast it.
        lock(false);
        SaveSet::finishInterrupted(folder.path());
        const std::string state = loadAll();
        EXPECT_TRUE(state == "oldoldold" || state == "newnewernewest")
            << state << " before change " << change;
        EXPECT_EQ(countFiles(), 6) << "before change " << change;
        if (!states.ends_with(state)) states += state;
    }
    EXPECT_EQ(states, "oldoldoldnewnewernewest");
}

TEST_F(Saves, ThatTheDiskRefusesAreTriedAgainByThemselves) {
    engine::Clock::shared().driveByHand();
    ASSERT_TRUE(saveAll("old"));
    lock(true);
    saveLater({0, 1}, "new");
    // No further set is closed here, so the retry has to come from the clock and the game thread.
    // The first retry still meets locked folders; the second comes after they are unlocked.
    for (const bool isLocked : {true, false}) {
        EXPECT_FALSE(SaveSet::finish());
        if (!isLocked) lock(false);
        engine::Clock::shared().advance(6);
        engine::GameThread::shared().serve();
    }
    SaveSet::finishInterrupted(folder.path());  // as if the process had ended
    EXPECT_EQ(loadAll(), "newnewold");
}

// At any moment one file can be replaced neither by a rename nor by a copy, which are two changes.
TEST_F(Saves, ThatAreInPlaceInPartAreWholeAfterTheNextStartOrTheNextSet) {
    const std::string file = folder.path() + "board";
    for (const bool hasNextSet : {false, true}) {
        int changes = 0;
        // The number of changes is known only after a first run, hence the separate condition for
        // 1.
        for (int first = 1; first == 1 || first <= changes; ++first) {
            SCOPED_TRACE(first);
            ASSERT_TRUE(saveAll("old"));
            engine::Files::shared().onEveryChange([&, first](int change) {
                changes = change;
                // The file stays covered for two changes, so that a rename and the copy tried in
                // its stead both fail. For first = 3 it is covered before change 3 and back before
                // change 5.
                if (change == first + 2) uncover(file);
                if (change == first) cover(file);
            });
            saveAll("new");
            engine::Files::shared().onEveryChange(nullptr);
            // Needed when the save ended less than two changes after the cover; otherwise it does
            // nothing.
            uncover(file);
            if (hasNextSet) {
                saveLater({2}, "new");
                EXPECT_TRUE(SaveSet::finish());
            }
            SaveSet::finishInterrupted(folder.path());  // as if the process had ended
            EXPECT_EQ(loadAll(), "newnewnew");
            EXPECT_EQ(countFiles(), 6);
        }
    }
}

TEST_F(Saves, OfALockedFolderDoNotComeBackOverLaterOnes) {
    bool isDone = false;
    for (int change = 1; !isDone; ++change) {
        ASSERT_TRUE(saveAll("old"));
        isDone = isDoneBeforeLock(change, false, [this] { saveAll("new"); });
        saveLater({1}, "next");
        EXPECT_TRUE(SaveSet::finish());
        SaveSet::finishInterrupted(folder.path());  // as if the process had ended
        const std::string state = loadAll();
        // The board must read "next" in either case: "newnewnew" would mean that the earlier set
        // was put in place after the later one.
        EXPECT_TRUE(state == "oldnextold" || state == "newnextnew") << state << " before change " << change;
        EXPECT_EQ(countFiles(), 6) << "before change " << change;
    }
}

TEST_F(Saves, OfOneRecordStayWholeWhenAFullDiskRefusesTheRenameToo) {
    bool isDone = false;
    for (int change = 1; !isDone; ++change) {
        ASSERT_TRUE(saveAll("old"));
        // The lock rules out a rename, and on the full disk a copy cuts the file short before it
        // fails. The record must still load whole.
        isDone = isDoneBeforeLock(change, true, [this] {
            saveLater({0}, "new");
            SaveSet::finish();
        });
        SaveSet::finishInterrupted(folder.path());  // as if the process had ended
        const std::string state = loadAll();
        EXPECT_TRUE(state == "oldoldold" || state == "newoldold") << state << " before change " << change;
        EXPECT_EQ(countFiles(), 6) << "before change " << change;
    }
}

TEST_F(Saves, ThatAStartCannotPutInPlaceAreWholeAfterTheNextStartOrTheNextSet) {
    const std::string main = folder.path() + "board", copy = backup("board");
    // The main file, the backup and both in turn, since either may be the one that holds up the
    // start.
    for (const auto& files : std::vector<std::vector<std::string>>{{main}, {copy}, {main, copy}}) {
        for (const bool hasNextSet : {false, true}) {
            bool isDone = false;
            for (int change = 1; !isDone; ++change) {
                SCOPED_TRACE(testing::PrintToString(files) + " before change " + std::to_string(change));
                ASSERT_TRUE(saveAll("old"));
                isDone = endsBefore(change, [this] { saveAll("new"); });
                for (const std::string& file : files) cover(file);
                SaveSet::finishInterrupted(folder.path());
                for (const std::string& file : files) uncover(file);
                // Loaded before anything is put right: a start that cannot move the files into
                // place must still present one whole state.
                const std::string loaded = loadAll();
                EXPECT_TRUE(loaded == "oldoldold" || loaded == "newnewnew") << loaded << " in this start";
                if (hasNextSet) {
                    saveLater({1}, "next");
                    EXPECT_TRUE(SaveSet::finish());
                }
                SaveSet::finishInterrupted(folder.path());  // as if the process had ended

                const std::string state = loadAll();
                if (hasNextSet) EXPECT_TRUE(state == "oldnextold" || state == "newnextnew") << state;
                else EXPECT_TRUE(state == "oldoldold" || state == "newnewnew") << state;
                EXPECT_EQ(countFiles(), 6);
                // Without the main files the backups have to answer, and they must hold the same
                // state.
                for (const char* const name : kNames) fs::remove(folder.path() + name);
                EXPECT_EQ(loadAll(), state) << "the backups";
            }
        }
    }
}

// Backups of an interrupted set hold nothing back either.
TEST_F(Saves, DoWithoutBackupsThatAStartCannotPutInPlace) {
    bool isDone = false;
    for (int change = 1; !isDone; ++change) {
        SCOPED_TRACE(change);
        ASSERT_TRUE(saveAll("old"));
        isDone = endsBefore(change, [this] { saveAll("new"); });
        lock(backup(""), true);
        SaveSet::finishInterrupted(folder.path());
        saveLater({1}, "next");
        EXPECT_TRUE(SaveSet::finish());
        // The first start still finds the backups locked, the second does not. Once the folder is
        // open, backups left from the interrupted set must not replace "next".
        for (const bool isLocked : {true, false}) {
            lock(backup(""), isLocked);
            SaveSet::finishInterrupted(folder.path());  // as if the process had ended
            const std::string state = loadAll();
            EXPECT_TRUE(state == "oldnextold" || state == "newnextnew") << state;
        }
        EXPECT_EQ(countFiles(), 6);
    }
}

TEST_F(Saves, WaitUntilWhatCannotBeReadIsPutAside) {
    ASSERT_TRUE(saveAll("old"));
    for (const std::string& path : {folder.path() + "user", backup("user")})
        engine::Files::shared().write(path, "damaged");
    // More than a check: it is the failed load that makes the next save put the damaged files
    // aside.
    EXPECT_EQ(loadAll(), "noneoldold");
    const std::string backups = folder.path() + "Backup";
    fs::rename(backups, backups + ".away");
    // The link names itself, so no path through it can be resolved. The damaged backup can then
    // not be put aside, and the set has to wait instead of going without a backup.
    fs::create_symlink("Backup", backups);  // leads nowhere
    saveLater({0, 1}, "new");
    EXPECT_FALSE(SaveSet::finish());
    fs::remove(backups);
    fs::rename(backups + ".away", backups);
    // With the folder back, finish tries the waiting set again and needs no new save.
    EXPECT_TRUE(SaveSet::finish());
    EXPECT_EQ(loadAll(), "newnewold");
    // The six current files and the two damaged ones that were kept.
    EXPECT_EQ(countFiles(), 8);
}

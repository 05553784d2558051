/*
 * Saves small records through TDKeyedArchiver to a main file and a backup in a temporary folder,
 * then damages, blocks or interrupts those files and checks what a later load returns. The
 * fixture's save and load share one pair of paths and one key, so a test has only to alter the
 * files in between. Besides the text, the tests watch the record's need for coding, the number of
 * entries in the folder and the logged lines. As take empties the log, a count covers what was
 * logged since the previous take.
 */
#include "framework/coding/TDKeyedArchiver.h"

#include <gtest/gtest.h>
#include <sys/ptrace.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <filesystem>

#include "engine/files/Files.h"
#include "engine/support/TemporaryFolder.h"
#include "framework/LogLines.h"
#include "framework/coding/TDEncryptRC4.h"
#include "framework/coding/TDFileHelper.h"

using namespace tandrel2d;
namespace fs = std::filesystem;

namespace {

constexpr char kKey[] = "test-key";

struct Record : TDCoding {
    // Marks the record as changed from the start, so that a clear mark after saving is the work of
    // the save.
    explicit Record(std::string text = {}) : text(std::move(text)) { dataChanged(); }
    void encodeWithCoder(TDCoder* coder) override {
        if (!text.empty()) coder->encodeStringForKey(text, "t");
    }
    void initWithCoder(TDCoder*) override {}
    std::string text;
};

class KeyedArchiver : public testing::Test {
protected:
    bool save(const std::string& text) {
        Record record(text);
        // Success needs both the archiver's result and a cleared mark.
        return TDKeyedArchiver::saveToFileWithBackup(&record, main, backup, kKey) && !record.isCoderNeed();
    }
    // The saved text, "none" when nothing can be loaded.
    std::string load(const std::string& key = kKey) {
        const TDCoder* coder = TDKeyedArchiver::loadFromFileWithFallback(main, backup, key);
        if (!coder) return "none";
        const TDString* text = coder->decodeStringForKey("t");
        return text ? text->getString() : "";
    }
    static std::string read(const std::string& path) {
        return engine::Files::shared().read(path).value_or("missing");
    }
    static void write(const std::string& path, std::string_view bytes) {
        engine::Files::shared().write(path, bytes);
    }
    // Directories count too, so a folder that stands in the place of a file is still one entry.
    int countFiles() const { return std::distance(fs::directory_iterator(folder), fs::directory_iterator()); }

    // Members are built in this order: the paths below are derived from the folder, which
    // therefore comes first and goes last.
    const TemporaryFolder temporary;
    const std::string folder = temporary.path();
    const std::string main = folder + "data.bin", backup = folder + "databk.bin";
    LogLines log;
};

}  // namespace

TEST(EncryptRC4, MatchesThePublishedStream) {
    TDData data(std::string("Plaintext"));
    TDEncryptRC4::encrypt(&data, "Key");
    const uint8_t expected[] = {0xBB, 0xF3, 0x16, 0xE8, 0xD9, 0x40, 0xAF, 0x0A, 0xD3};
    EXPECT_EQ(data.asString(), std::string(std::begin(expected), std::end(expected)));
    // RC4 combines the data with a key stream by XOR, so decrypting is the same operation,
    // provided that the stream starts afresh.
    TDEncryptRC4::decrypt(&data, "Key");
    EXPECT_EQ(data.asString(), "Plaintext");
    TDEncryptRC4::encrypt(&data, "");
    EXPECT_EQ(data.asString(), "Plaintext");
}

TEST_F(KeyedArchiver, SavesTheSameBytesTwice) {
    EXPECT_TRUE(save("one"));
    EXPECT_EQ(read(main), read(backup));
    EXPECT_EQ(countFiles(), 2);
    EXPECT_EQ(load(), "one");
    EXPECT_TRUE(log.take().empty());

    Record empty;
    EXPECT_TRUE(TDKeyedArchiver::archiveObjectToFile(&empty, main, ""));
    // Either order of the two keys will do; the test does not depend on how a dictionary orders
    // its entries.
    EXPECT_TRUE(read(main) == R"({"TDCK":"TDC","TDVK":{}})" || read(main) == R"({"TDVK":{},"TDCK":"TDC"})");
    EXPECT_EQ(load(""), "");
}

// Players keep their files when the game is updated.
TEST_F(KeyedArchiver, ReadsTheFilesOfEarlierBuilds) {
    // The length is given because the fourth byte is zero: without it the view would end after
    // three bytes.
    write(main, std::string_view("\xb4\x2e\x03\x00\x48\x1b\x61\x2b\xc5\x97\xba\x87\xb8\x8d\xbf\x93\x79"
                                 "\xb7\x5a\x9b\x10\x3c\x11\xa9\xdf\x23\xc1\x08\x5a\x8f\xb7\xdc\x7d",
                                 33));
    EXPECT_EQ(load(), "one");
    EXPECT_TRUE(log.take().empty());
}

TEST_F(KeyedArchiver, ReadsEveryKindOfValue) {
    // The two markers stand in either order, as in "r" and "a", and 5000000000 does not fit into
    // 32 bits.
    write(main, R"({"TDVK":{"i":-5,"l":5000000000,"f":0.5,"b":true,"s":"text",)"
                R"("r":{"TDCK":"TDC","TDVK":{"i":7}},"a":[{"TDVK":{"i":8},"TDCK":"TDC"}]},"TDCK":"TDC"})");
    const TDCoder* coder = TDKeyedArchiver::loadFromFileWithFallback(main, backup, "");
    ASSERT_NE(coder, nullptr);
    EXPECT_EQ(coder->decodeIntForKey("i"), -5);
    EXPECT_EQ(coder->decodeInt64ForKey("l"), 5000000000);
    EXPECT_EQ(coder->decodeFloatForKey("f"), 0.5f);
    EXPECT_TRUE(coder->decodeBoolForKey("b"));
    EXPECT_EQ(coder->decodeStringForKey("s")->getString(), "text");
    EXPECT_EQ(coder->decodeObjectForKey("r")->decodeIntForKey("i"), 7);
    EXPECT_EQ(valueCast<TDCoder>(coder->decodeArrayForKey("a")->at(0))->decodeIntForKey("i"), 8);
}

TEST_F(KeyedArchiver, RefusesToSaveWithoutBothPaths) {
    Record record("one");
    EXPECT_FALSE(TDKeyedArchiver::saveToFileWithBackup(&record, main, "", kKey));
    EXPECT_FALSE(TDKeyedArchiver::saveToFileWithBackup(nullptr, main, backup, kKey));
    EXPECT_TRUE(record.isCoderNeed());
    EXPECT_EQ(countFiles(), 0);
}

TEST_F(KeyedArchiver, FallsBackToTheBackup) {
    save("one");
    const std::string whole = read(main);
    // Encrypted with the right key, so it is the marker that makes this file unreadable and not
    // the decryption.
    TDData wrongMarker(std::string(R"({"TDCK":"TDX","TDVK":{}})"));
    TDEncryptRC4::encrypt(&wrongMarker, kKey);
    for (const std::string& damaged :
         {std::string(), whole.substr(0, whole.size() / 2), std::string("foreign"), wrongMarker.asString()}) {
        write(main, damaged);
        EXPECT_EQ(load(), "one");
        // Loading also repairs the main file from the backup, so the next kind of damage again
        // meets a whole pair.
        EXPECT_EQ(read(main), whole);
        EXPECT_EQ(log.take().size(), 1u);
    }
}

TEST_F(KeyedArchiver, KeepsUnreadableFilesAside) {
    EXPECT_EQ(load(), "none");
    EXPECT_EQ(countFiles(), 0);
    EXPECT_TRUE(log.take().empty());

    save("one");
    EXPECT_EQ(load("otherkey"), "none");
    EXPECT_EQ(log.take().size(), 1u);
    // A failed load moves nothing; the two files are put aside by the next save.
    EXPECT_EQ(countFiles(), 2);
    const std::string whole = read(main);
    EXPECT_TRUE(save("two"));
    EXPECT_EQ(load(), "two");
    int kept = 0;
    for (const auto& entry : fs::directory_iterator(folder)) kept += read(entry.path()) == whole;
    EXPECT_EQ(kept, 2);
    // Only the first save after the failed load puts files aside. The count stays at 4: two
    // current files and the two kept copies of "one".
    EXPECT_TRUE(save("three"));
    EXPECT_EQ(countFiles(), 4);

    // Whatever stands in the place of a file counts, not files alone.
    fs::remove(backup);
    fs::create_directory(backup);
    EXPECT_EQ(load("otherkey"), "none");
    EXPECT_TRUE(save("four"));
    // The directory was moved out of the way as well, or the backup could not have been written.
    EXPECT_EQ(read(backup), read(main));
}

TEST_F(KeyedArchiver, LeavesOldFilesWholeWhenWritingFails) {
    Record record("new");
    // The folder "no" does not exist, so the main file cannot be written and the record keeps its
    // mark for another try.
    EXPECT_FALSE(TDKeyedArchiver::saveToFileWithBackup(&record, folder + "no/data.bin", backup, kKey));
    EXPECT_TRUE(record.isCoderNeed());

    // A directory in the place of the backup, which can neither be renamed over nor written: the main file
    // decides.
    save("old");
    fs::remove(backup);
    fs::create_directory(backup);
    EXPECT_TRUE(TDKeyedArchiver::saveToFileWithBackup(&record, main, backup, kKey));
    EXPECT_FALSE(record.isCoderNeed());
    EXPECT_EQ(load(), "new");
    // The main file and the directory: no temporary file is left behind by the failed backup.
    EXPECT_EQ(countFiles(), 2);
}

// A limit on the length of files stops the writing half-way, as a full disk does.
TEST_F(KeyedArchiver, LeavesOldFilesWholeWhenTheDiskIsFull) {
    ASSERT_TRUE(save("old"));
    const std::string whole = read(main);
    rlimit usual{};
    ::getrlimit(RLIMIT_FSIZE, &usual);
    // The soft limit of 100 bytes has room for "old" but not for 10000 characters. The hard limit
    // stays as it was, so that the soft one can be raised again afterwards.
    const rlimit full{100, usual.rlim_max};
    // By default this signal ends the process; ignored, it lets the write fail with an error that
    // the save can handle.
    const auto handler = ::signal(SIGXFSZ, SIG_IGN);
    ::setrlimit(RLIMIT_FSIZE, &full);
    const bool isSaved = save(std::string(10000, 'x'));
    ::setrlimit(RLIMIT_FSIZE, &usual);
    ::signal(SIGXFSZ, handler);

    EXPECT_FALSE(isSaved);
    EXPECT_EQ(read(main), whole);
    EXPECT_EQ(read(backup), whole);
    EXPECT_EQ(countFiles(), 2);
}

// A child saves and is killed at its first system call, at its second and so on, until it gets through.
TEST_F(KeyedArchiver, SurvivesDeathAtEveryStepOfASave) {
    std::string loaded;
    bool isDone = false;
    for (int deadline = 1; !isDone; ++deadline) {
        // Each pass starts from a whole "old" pair, whatever the child killed before it left
        // behind.
        ASSERT_TRUE(save("old"));
        const pid_t child = ::fork();
        ASSERT_GE(child, 0);
        if (child == 0) {
            ::ptrace(PTRACE_TRACEME, 0, nullptr, nullptr);
            ::raise(SIGSTOP);
            save("new");
            ::_exit(0);
        }
        int status = 0;
        // Step 0 is the child's own SIGSTOP, which hands control to the parent before the save
        // begins. After that the child stops at the entry and the exit of its system calls, so a
        // deadline of 1 kills it at the first such stop.
        for (int step = 0; ::waitpid(child, &status, 0) == child && WIFSTOPPED(status); ++step) {
            if (step == deadline) ::kill(child, SIGKILL);
            else ASSERT_EQ(::ptrace(PTRACE_SYSCALL, child, nullptr, nullptr), 0);
        }
        // A killed child ends by a signal and not by an exit, so the loop goes on until a save has
        // run to its end.
        isDone = WIFEXITED(status);

        loaded = load();
        EXPECT_TRUE(loaded == "old" || loaded == "new") << loaded << " after step " << deadline;
    }
    // The last pass was not cut short, so here "old" would no longer do.
    EXPECT_EQ(loaded, "new");
}

TEST_F(KeyedArchiver, KeepsPlainValues) {
    TDArray array(TDNumber::create(5));
    TDDictionary dictionary;
    dictionary.set(&array, "list");
    bool ok = false;
    EXPECT_TRUE(TDKeyedArchiver::archiveDictionaryToFile(&dictionary, main, kKey));
    EXPECT_EQ(
        TDKeyedArchiver::unarchiveDictionaryWithFile(main, kKey, &ok)->tryToGetArrayValue("list")->count(),
        1);
    EXPECT_TRUE(ok);

    EXPECT_TRUE(TDKeyedArchiver::archiveArrayToFile(&array, main, kKey));
    // The file holds an array, so asking for a dictionary gives null and sets ok to false,
    // although the file itself is readable.
    EXPECT_EQ(TDKeyedArchiver::unarchiveDictionaryWithFile(main, kKey, &ok), nullptr);
    EXPECT_FALSE(ok);
    EXPECT_EQ(TDKeyedArchiver::unarchiveArrayWithFile(main, kKey)->tryToGetIntValue(0), 5);

    EXPECT_TRUE(TDKeyedArchiver::archiveStringToFile("text", main, kKey));
    EXPECT_NE(read(main), "text");
    EXPECT_EQ(TDKeyedArchiver::unarchiveStringWithFile(main, kKey, &ok), "text");
    EXPECT_TRUE(ok);
    // No backup was written in this test. The returned text alone could not tell a missing file
    // from an empty one; ok does.
    EXPECT_EQ(TDKeyedArchiver::unarchiveStringWithFile(backup, kKey, &ok), "");
    EXPECT_FALSE(ok);
}

TEST_F(KeyedArchiver, CopiesWholeFiles) {
    write(main, "short");
    write(backup, "much longer");
    // The source is shorter than the target: without truncation "short" would be followed by the
    // rest of "much longer".
    EXPECT_TRUE(TDFileHelper::copyFile(main, backup));
    EXPECT_EQ(read(backup), "short");
    EXPECT_FALSE(TDFileHelper::copyFile(folder + "missing", backup));
    EXPECT_EQ(read(backup), "short");
}

#include "framework/coding/SaveSet.h"

#include <algorithm>
#include <atomic>
#include <filesystem>
#include <future>
#include <mutex>
#include <set>
#include <sstream>

#include "engine/base/Clock.h"
#include "engine/base/GameThread.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "framework/coding/TDFileHelper.h"

namespace tandrel2d {
namespace {

namespace fs = std::filesystem;
using engine::Files;

// The renames of a set, two lines each, from and to. While this file stands, the new state holds.
constexpr char kListName[] = "unfinished";

constexpr int kMostUnderWay = 8;  // sets behind a slow disk before the game waits for it
constexpr double kPause = 5;      // seconds before what could not be written is tried again

struct Rename {
    std::string from, to;
};

SaveSet* openSet = nullptr;

std::string folderOf(const std::string& path) { return path.substr(0, path.rfind('/') + 1); }

bool replaceFile(const Rename& rename) {
    const Files& files = Files::shared();
    if (files.rename(rename.from, rename.to)) return true;
    // While the source of a copy stands, a later start may bring it back over a newer file.
    const bool isReplaced =
        TDFileHelper::copyFile(rename.from, rename.to) && files.sync(rename.to) && files.remove(rename.from);
    if (!isReplaced) engine::logOnce("Warning: a save file cannot be replaced: " + rename.to);
    return isReplaced;
}

void removeSources(const std::vector<Rename>& renames) {
    for (const Rename& rename : renames) Files::shared().remove(rename.from);
}

// One that fails does not hold the others back.
bool carryOut(const std::vector<Rename>& renames) {
    return std::ranges::count_if(renames, replaceFile) == static_cast<std::ptrdiff_t>(renames.size());
}

// Paths count from the list's folder: an update of the app may move it.
bool writeList(const std::vector<Rename>& renames, const std::string& path) {
    std::string text;
    for (const Rename& rename : renames)
        for (const std::string& name : {rename.from, rename.to})
            text += fs::path(name).lexically_relative(folderOf(path)).string() + "\n";
    const Files& files = Files::shared();
    const std::string temporary = createUniqueTempFilePath(path);
    if (files.write(temporary, text) && files.sync(temporary) && files.rename(temporary, path)) return true;
    files.remove(temporary);
    return false;
}

// What is still to be done of it.
std::vector<Rename> readList(const std::string& path) {
    std::istringstream lines(Files::shared().read(path).value_or(""));
    std::vector<Rename> renames;
    for (std::string from, to; std::getline(lines, from) && std::getline(lines, to);)
        renames.push_back({folderOf(path) + from, folderOf(path) + to});
    std::erase_if(renames, [](const Rename& rename) { return !Files::shared().exists(rename.from); });
    return renames;
}

bool putAside(const std::string& path) {
    const std::string now = std::to_string(engine::Clock::shared().wallMicroseconds());
    if (path.empty() || Files::shared().rename(path, path + ".unreadable." + now)) return true;
    std::error_code error;
    return fs::symlink_status(path, error).type() == fs::file_type::not_found;
}

void removeTemporaryFiles(const std::string& folder) {
    std::vector<std::string> paths;
    std::error_code error;
    for (fs::recursive_directory_iterator entry(folder, error), end; !error && entry != end;
         entry.increment(error))
        if (isTempFilePath(entry->path().string())) paths.push_back(entry->path().string());
    for (const std::string& path : paths) Files::shared().remove(path);
}

}  // namespace

// What is on its way to the disk.
struct SaveSet::Disk {
    bool write(const Saves& saves);  // false when not all is in place
    void writeWaiting() {
        if (write(waiting)) waiting.clear();
    }
    void writeLater(Saves saves);
    void writeAfter(std::future<void> before, Saves saves);
    void tryAgain();
    void wait() {
        if (latest.valid()) latest.get();
    }

    bool makeRoom(const Save& save);
    static bool writeMainFiles(const Saves& saves, std::vector<Rename>& mains);
    static std::vector<Rename> writeBackups(const Saves& saves);
    bool replaceMainFiles(const Saves& saves, const std::vector<Rename>& mains,
                          const std::vector<Rename>& backups);

    // These belong to the latest set's thread until that has ended.
    Saves waiting;     // not written yet; a backup alone only while a list stands
    std::string list;  // of a set that is in place in part; the next one takes it over
    std::atomic<int> underWay = 0;
    std::atomic<bool> willTryAgain = false;
    std::mutex mutex;  // guards the unreadable
    std::set<std::string> unreadable;
    std::future<void> latest;  // each set waits for the one before
};

SaveSet::Disk& SaveSet::disk() {
    static Disk disk;
    return disk;
}

void SaveSet::Disk::writeLater(Saves saves) {
    if (underWay == kMostUnderWay) wait();
    ++underWay;
    latest = std::async(std::launch::async, &Disk::writeAfter, this, std::move(latest), std::move(saves));
}

void SaveSet::Disk::writeAfter(std::future<void> before, Saves saves) {
    if (before.valid()) before.get();
    add(waiting, std::move(saves));
    writeWaiting();
    const bool isWritten = waiting.empty();
    --underWay;
    if (!isWritten && !willTryAgain.exchange(true))
        engine::GameThread::shared().runAfter(kPause, [this] { tryAgain(); });
}

void SaveSet::Disk::tryAgain() {
    willTryAgain = false;
    if (underWay == 0 && !waiting.empty()) writeLater({});
}

void SaveSet::setUnreadable(const std::string& path, bool isUnreadable) {
    const std::lock_guard lock(disk().mutex);
    if (isUnreadable) disk().unreadable.insert(path);
    else disk().unreadable.erase(path);
}

bool SaveSet::Disk::makeRoom(const Save& save) {
    const std::lock_guard lock(mutex);
    if (!unreadable.contains(save.path)) return true;
    if (!putAside(save.path) || !putAside(save.backupPath)) return false;
    unreadable.erase(save.path);
    return true;
}

bool SaveSet::isWriting() { return disk().underWay > 0; }

bool SaveSet::finish() {
    Disk& disk = SaveSet::disk();
    disk.wait();
    if (!disk.waiting.empty()) disk.writeWaiting();
    return disk.waiting.empty();
}

void SaveSet::finishInterrupted(const std::string& folder) {
    Disk& disk = SaveSet::disk();
    disk.wait();
    disk.waiting.clear();  // a new start knows only what the disk holds
    disk.list.clear();
    const Files& files = Files::shared();
    const std::string list = folder + kListName;
    if (carryOut(readList(list))) {
        files.remove(list);
        removeTemporaryFiles(folder);
        return;
    }
    disk.list = list;
    for (const Rename& rename : readList(list)) {
        std::optional<std::string> bytes = files.read(rename.from);
        if (!bytes) continue;
        const bool isMain = folderOf(rename.to) == folder;
        disk.waiting.push_back({isMain ? rename.to : "", isMain ? "" : rename.to, std::move(*bytes)});
    }
}

std::optional<std::string> SaveSet::waitingFor(const std::string& path) {
    disk().wait();
    const auto save = std::ranges::find(disk().waiting, path, &Save::path);
    return save == disk().waiting.end() ? std::nullopt : std::optional(save->bytes);
}

SaveSet::SaveSet() : outermost_(openSet ? *openSet : *this) { openSet = &outermost_; }

void SaveSet::put(const std::string& path, const std::string& backupPath, const TDData& bytes,
                  TDCoding* record) {
    add(outermost_.saves_, {{path, backupPath, bytes.asString()}});
    if (!record) return;
    // Not when the set is closed: what changes until then must stay marked.
    record->coderCompleted();
    outermost_.records_.emplace_back(record);
}

// Of a file that is in both, the later bytes count, also where only its backup was waiting.
void SaveSet::add(Saves& saves, Saves later) {
    for (Save& save : later) {
        std::erase_if(saves, [&](const Save& earlier) {
            return earlier.path.empty() && earlier.backupPath == save.backupPath;
        });
        const auto earlier = std::ranges::find(saves, save.path, &Save::path);
        if (earlier == saves.end()) saves.push_back(std::move(save));
        else *earlier = std::move(save);
    }
}

void SaveSet::closeLater() {
    if (openSet != this) return;
    openSet = nullptr;
    records_.clear();
    if (!saves_.empty()) disk().writeLater(std::exchange(saves_, {}));
}

bool SaveSet::close() {
    if (openSet != this) return true;
    openSet = nullptr;
    const std::vector<engine::Ptr<TDCoding>> records = std::exchange(records_, {});
    if (saves_.empty()) return true;
    Disk& disk = SaveSet::disk();
    disk.wait();
    Saves all = disk.waiting;
    add(all, std::exchange(saves_, {}));
    if (disk.write(all)) {
        disk.waiting.clear();
        return true;
    }
    for (TDCoding* record : records) record->dataChanged();
    return false;
}

// --- The steps of writing

bool SaveSet::Disk::write(const Saves& saves) {
    if (!std::ranges::all_of(saves, [this](const Save& save) { return makeRoom(save); })) return false;
    std::vector<Rename> mains;
    if (!writeMainFiles(saves, mains)) {
        removeSources(mains);
        return false;
    }
    const std::vector<Rename> backups = writeBackups(saves);
    // A single save is new as soon as its main file is: it needs no list, but takes over one that stands.
    // Where none stands, each save has its main file.
    const Files& files = Files::shared();
    const bool needsList = !list.empty() || saves.size() > 1 || !files.rename(mains[0].from, mains[0].to);
    if (needsList && !replaceMainFiles(saves, mains, backups)) return false;
    if (!carryOut(backups)) removeSources(backups);
    files.remove(list);
    list.clear();
    return true;
}

// Beside the old ones. These alone make the new state safe from a power cut.
bool SaveSet::Disk::writeMainFiles(const Saves& saves, std::vector<Rename>& mains) {
    const Files& files = Files::shared();
    for (const Save& save : saves) {
        if (save.path.empty()) continue;
        mains.push_back({createUniqueTempFilePath(save.path), save.path});
        if (!files.write(mains.back().from, save.bytes)) return false;
    }
    return std::ranges::all_of(mains, [&](const Rename& rename) { return files.sync(rename.from); });
}

// Without those that can't be written.
std::vector<Rename> SaveSet::Disk::writeBackups(const Saves& saves) {
    const Files& files = Files::shared();
    std::vector<Rename> backups;
    for (const Save& save : saves) {
        if (save.backupPath.empty()) continue;
        const Rename rename{createUniqueTempFilePath(save.backupPath), save.backupPath};
        if (files.write(rename.from, save.bytes)) {
            backups.push_back(rename);
            continue;
        }
        files.remove(rename.from);
        engine::logOnce("Warning: no backups can be written in " + folderOf(save.backupPath));
    }
    return backups;
}

bool SaveSet::Disk::replaceMainFiles(const Saves& saves, const std::vector<Rename>& mains,
                                     const std::vector<Rename>& backups) {
    std::vector<Rename> all = mains;
    all.insert(all.end(), backups.begin(), backups.end());
    const std::string path = list.empty() ? folderOf(saves.front().path) + kListName : list;
    const std::vector<Rename> earlier = readList(path);  // of a set that this one contains
    if (!writeList(all, path)) {
        removeSources(all);
        return false;
    }
    removeSources(earlier);
    list = path;  // it stays until all of them are in place
    if (carryOut(mains)) return true;
    waiting = saves;
    return false;
}

}  // namespace tandrel2d

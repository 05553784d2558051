#include "framework/coding/SaveSet.h"

#include <algorithm>
#include <filesystem>
#include <future>
#include <sstream>

#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "framework/coding/TDFileHelper.h"

namespace tandrel2d {
namespace {

namespace fs = std::filesystem;
using engine::Files;

// The renames of a set, two lines each, from and to. While this file stands, the new state holds.
constexpr char kListName[] = "unfinished";

constexpr int kMostWaiting = 8;  // sets behind a slow disk before the game waits for it

struct Rename {
    std::string from, to;
};

SaveSet* openSet = nullptr;

std::string folderOf(const std::string& path) { return path.substr(0, path.rfind('/') + 1); }

std::string_view view(const TDData& data) {
    return {reinterpret_cast<const char*>(data.bytes()), data.size()};
}

bool replaceFile(const Rename& rename) {
    const Files& files = Files::shared();
    if (files.rename(rename.from, rename.to)) return true;
    const bool isCopied = TDFileHelper::copyFile(rename.from, rename.to);
    if (!isCopied) engine::log("Warning: a save file cannot be replaced: " + rename.to);
    files.remove(rename.from);
    return isCopied;
}

// One that fails does not hold the others back.
bool carryOut(const std::vector<Rename>& renames) {
    return std::count_if(renames.begin(), renames.end(), replaceFile) ==
           static_cast<std::ptrdiff_t>(renames.size());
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

std::vector<Rename> readList(const std::string& path) {
    std::istringstream lines(Files::shared().read(path).value_or(""));
    std::vector<Rename> renames;
    for (std::string from, to; std::getline(lines, from) && std::getline(lines, to);)
        renames.push_back({folderOf(path) + from, folderOf(path) + to});
    return renames;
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

// A closed set on its way to the disk. The game thread keeps its records, whose counts are not atomic.
struct SaveSet::Writing {
    std::vector<Save> saves;
    std::shared_future<bool> isWritten;
};

std::list<SaveSet::Writing>& SaveSet::writings() {
    static std::list<Writing> list;
    return list;
}

// Lets go of what is written, or of all once it is.
bool SaveSet::takeBack(bool waits) {
    bool isAllWritten = true;
    for (std::list<Writing>& list = writings(); !list.empty(); list.pop_front()) {
        const Writing& writing = list.front();
        if (!waits && writing.isWritten.wait_for(std::chrono::seconds(0)) != std::future_status::ready) break;
        if (writing.isWritten.get()) continue;
        isAllWritten = false;
        for (const Save& save : writing.saves)
            if (save.record) save.record->dataChanged();
    }
    return isAllWritten;
}

bool SaveSet::finish() { return takeBack(true); }

void SaveSet::finishInterrupted(const std::string& folder) {
    finish();
    const std::string list = folder + kListName;
    std::vector<Rename> renames = readList(list);
    std::erase_if(renames, [](const Rename& rename) { return !Files::shared().exists(rename.from); });
    carryOut(renames);
    Files::shared().remove(list);
    removeTemporaryFiles(folder);
}

SaveSet::SaveSet() : outermost_(openSet ? *openSet : *this) {
    openSet = &outermost_;
    takeBack(false);
}

void SaveSet::put(const std::string& path, const std::string& backupPath, engine::Ptr<TDData> bytes,
                  TDCoding* record) {
    std::vector<Save>& saves = outermost_.saves_;
    const auto earlier =
        std::find_if(saves.begin(), saves.end(), [&](const Save& save) { return save.path == path; });
    Save save{path, backupPath, std::move(bytes), record};
    if (earlier == saves.end()) saves.push_back(std::move(save));
    else *earlier = std::move(save);
    // Not when the set is closed: what changes until then must stay marked.
    if (record) record->coderCompleted();
}

bool SaveSet::close() {
    const bool isEmpty = saves_.empty();
    closeLater();
    return isEmpty || finish();
}

void SaveSet::closeLater() {
    if (openSet != this) return;
    openSet = nullptr;
    if (saves_.empty()) return;
    std::list<Writing>& list = writings();
    if (list.size() == kMostWaiting) finish();
    const std::shared_future<bool> before = list.empty() ? std::shared_future<bool>() : list.back().isWritten;
    Writing& writing = list.emplace_back(Writing{std::exchange(saves_, {}), {}});
    writing.isWritten = std::async(std::launch::async, [before, &saves = writing.saves] {
        if (before.valid()) before.wait();
        return write(saves);
    });
}

bool SaveSet::write(const std::vector<Save>& saves) {
    const Files& files = Files::shared();
    std::vector<Rename> renames;
    bool isWritten = true;
    const auto writeBeside = [&](const std::string& path, const TDData& bytes) {
        renames.push_back({createUniqueTempFilePath(path), path});
        isWritten = isWritten && files.write(renames.back().from, view(bytes));
    };
    for (const Save& save : saves) writeBeside(save.path, *save.bytes);
    for (const Save& save : saves)
        if (!save.backupPath.empty()) writeBeside(save.backupPath, *save.bytes);
    // The main files alone make the new state safe from a power cut.
    for (std::size_t i = 0; i < saves.size(); ++i) isWritten = isWritten && files.sync(renames[i].from);

    // A single save is new as soon as its main file is: it needs no list.
    const std::string list = saves.size() > 1 ? folderOf(saves.front().path) + kListName : "";
    if (!isWritten || (!list.empty() && !writeList(renames, list))) {
        for (const Rename& rename : renames) files.remove(rename.from);
        return false;
    }
    const bool isDone = carryOut(renames);
    if (!list.empty()) files.remove(list);
    return isDone;
}

}  // namespace tandrel2d

#pragma once

#include <atomic>
#include <cstdint>
#include <functional>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/files/ResizableBuffer.h"

namespace engine {

// Finds the app's assets and reads and writes files. Any thread may use it.
//
// Assets are read-only and known by names relative to the search folders; everything the app writes lies
// under the writable path. Folders always end with a separator.
class Files {
public:
    static Files& shared();

    // --- Assets ---
    std::string root() const;
    void setRoot(std::string_view folder);
    // A file in a root that is still being made, or whose making was broken off.
    static constexpr const char* kUnfinishedMark = "unfinished";
    // Searched in their order, the root after them. Relative folders count from the root.
    void setSearchFolders(const std::vector<std::string>& folders);
    std::vector<std::string> searchFolders() const;  // full paths, the root last
    // Another number when names may lead elsewhere.
    uint32_t folderRevision() const { return folderRevision_; }
    // Folders inside each search folder that are tried in turn: only the folder itself.
    std::vector<std::string> searchResolutionOrder() const { return {""}; }

    static bool isAbsolute(std::string_view path) { return path.starts_with('/'); }
    // An absolute path comes back as it is; of a name that no folder has, the answer is empty.
    std::string fullPath(std::string_view name) const;
    std::string fullPathInFolder(std::string_view name, std::string_view folder) const;
    bool exists(std::string_view name) const;  // a file, not a folder

    // --- Reading: names or absolute paths ---
    std::optional<std::string> read(std::string_view name) const;
    bool read(std::string_view name, ResizableBuffer& into) const;

    // --- Writing: absolute paths ---
    std::string writablePath() const;
    void setWritablePath(std::string_view folder);

    // All of it has left the app when it succeeds, but a power cut may still lose it: see sync.
    bool write(const std::string& path, std::string_view bytes) const;
    bool sync(const std::string& path) const;    // waits until the device holds the file's content
    bool remove(const std::string& path) const;  // false when there was no such file
    bool rename(const std::string& from, const std::string& to) const;  // over an existing file too

    bool folderExists(const std::string& path) const;
    bool createFolder(const std::string& path) const;  // with its parents; true when it is there afterwards
    bool removeFolder(const std::string& path) const;  // with its content; only below the writable path

    // For tests that end the process in the middle of its work: called in front of every write, sync, rename
    // and removal of a file with its number, from 1 on.
    void onEveryChange(std::function<void(int number)> call);

    // What the C library's file opening takes.
    static const std::string& pathForOpening(const std::string& path) { return path; }

private:
    Files();
    void countChange() const;

    mutable std::mutex mutex_;  // guards the folders
    std::string root_;
    std::string writablePath_;
    std::vector<std::string> searchFolders_;
    std::atomic<uint32_t> folderRevision_ = 0;
    std::function<void(int)> changeCall_;
    mutable std::atomic<int> changes_ = 0;
};

}  // namespace engine

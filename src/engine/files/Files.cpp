/*
 * Resolves asset names to paths and reads and writes files with C and POSIX calls. A name goes
 * through the search folders in order, the root last, and the first regular file wins; absolute
 * paths skip the search. The mutex guards only the folder settings: the getters copy them out
 * under it, and disk work runs without it. It can't be taken twice, so code that holds it must not
 * call those getters.
 */
#include "engine/files/Files.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <cstdio>
#include <filesystem>
#include <memory>

namespace engine {
namespace {

namespace fs = std::filesystem;

using File = std::unique_ptr<std::FILE, decltype([](std::FILE* file) { std::fclose(file); })>;

bool isFile(const std::string& path) {
    struct stat status {};
    return !path.empty() && ::stat(path.c_str(), &status) == 0 && S_ISREG(status.st_mode);
}

// An empty path stays empty: with a slash it would turn from the root's own folder into the top of
// the file system.
std::string asFolder(std::string_view path) {
    std::string folder(path);
    if (!folder.empty() && !folder.ends_with('/')) folder += '/';
    return folder;
}

std::string absoluteFolder(std::string_view path) {
    std::error_code error;
    return asFolder(fs::absolute(fs::path(path), error).lexically_normal().string());
}

class TextBuffer : public ResizableBuffer {
public:
    void resize(std::size_t bytes) override { text.resize(bytes); }
    void* buffer() const override { return const_cast<char*>(text.data()); }

    std::string text;
};

}  // namespace

Files::Files() : root_(absoluteFolder(".")), writablePath_(root_) {}

Files& Files::shared() {
    static Files* files = new Files;  // never destroyed: destructors of nodes may ask it
    return *files;
}

std::string Files::root() const {
    const std::lock_guard lock(mutex_);
    return root_;
}

void Files::setRoot(std::string_view folder) {
    const std::lock_guard lock(mutex_);
    // The texture cache compares this number and lets go of names that were resolved in the old
    // folders.
    ++folderRevision_;
    root_ = absoluteFolder(folder);
}

void Files::setSearchFolders(const std::vector<std::string>& folders) {
    const std::lock_guard lock(mutex_);
    ++folderRevision_;
    searchFolders_.clear();
    // Kept relative, so that they follow a later change of the root.
    for (const std::string& folder : folders) searchFolders_.push_back(asFolder(folder));
}

std::vector<std::string> Files::searchFolders() const {
    const std::lock_guard lock(mutex_);
    std::vector<std::string> result;
    result.reserve(searchFolders_.size() + 1);
    for (const std::string& folder : searchFolders_)
        result.push_back(isAbsolute(folder) ? folder : root_ + folder);
    result.push_back(root_);
    return result;
}

std::string Files::fullPath(std::string_view name) const {
    // An absolute path is not looked up, so the result may name a missing file; exists and read
    // test it again.
    if (name.empty() || isAbsolute(name)) return std::string(name);
    // With the root /app/ and the folder hd, a.png is sought as /app/hd/a.png and then as
    // /app/a.png.
    for (const std::string& folder : searchFolders()) {
        std::string path = fullPathInFolder(name, folder);
        if (!path.empty()) return path;
    }
    return {};
}

std::string Files::fullPathInFolder(std::string_view name, std::string_view folder) const {
    std::string path = asFolder(folder).append(name);
    return !name.empty() && isFile(path) ? path : std::string();
}

bool Files::exists(std::string_view name) const { return isFile(fullPath(name)); }

std::optional<std::string> Files::read(std::string_view name) const {
    TextBuffer buffer;
    if (!read(name, buffer)) return std::nullopt;
    return std::move(buffer.text);
}

bool Files::read(std::string_view name, ResizableBuffer& into) const {
    const std::string path = fullPath(name);
    if (!isFile(path)) return false;
    const File file(std::fopen(path.c_str(), "rb"));
    // Asks the open file, not the path, which may lead to another file by now.
    struct stat status {};
    if (!file || ::fstat(::fileno(file.get()), &status) != 0) return false;

    const auto size = static_cast<std::size_t>(status.st_size);
    into.resize(size);
    // An empty file is a success even when the buffer gives null for no bytes.
    if (size == 0) return true;
    return into.buffer() && std::fread(into.buffer(), 1, size, file.get()) == size;
}

std::string Files::writablePath() const {
    const std::lock_guard lock(mutex_);
    return writablePath_;
}

void Files::setWritablePath(std::string_view folder) {
    const std::lock_guard lock(mutex_);
    writablePath_ = absoluteFolder(folder);
}

bool Files::write(const std::string& path, std::string_view bytes) const {
    // Counted before the file is opened, since opening it for writing already empties it.
    countChange();
    File file(std::fopen(path.c_str(), "wb"));
    if (!file) return false;
    const bool written =
        bytes.empty() || std::fwrite(bytes.data(), 1, bytes.size(), file.get()) == bytes.size();
    // release keeps the deleter from closing it a second time; fclose stands first so that it runs
    // after a failed write too.
    return std::fclose(file.release()) == 0 && written;  // a full disk may show only here
}

bool Files::sync(const std::string& path) const {
    countChange();
    // Read access is enough for fdatasync. Its errno is looked at before close, which may change
    // it.
    const int file = ::open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0) return false;
    // Some file systems know no such thing: there, what is written has to do.
    const bool isSynced = ::fdatasync(file) == 0 || errno == EINVAL || errno == ENOTSUP;
    ::close(file);
    return isSynced;
}

bool Files::remove(const std::string& path) const {
    if (!isFile(path)) return false;
    countChange();
    return std::remove(path.c_str()) == 0;
}

bool Files::rename(const std::string& from, const std::string& to) const {
    countChange();
    return std::rename(from.c_str(), to.c_str()) == 0;
}

bool Files::folderExists(const std::string& path) const {
    std::error_code error;
    return fs::is_directory(path, error);
}

bool Files::createFolder(const std::string& path) const {
    std::error_code error;
    if (path.empty()) return false;
    fs::create_directories(path, error);
    // create_directories answers false for a folder that is there already, so the disk is asked
    // instead.
    return folderExists(path);
}

bool Files::removeFolder(const std::string& path) const {
    if (path.empty()) return false;
    std::error_code error;
    const fs::path home = fs::weakly_canonical(writablePath(), error);
    if (error) return false;
    const fs::path target = fs::weakly_canonical(path, error);  // links and ".." must not lead out
    if (error || !fs::is_directory(target, error)) return false;

    const fs::path inside = target.lexically_relative(home);
    // With the home /data/app, /data/app/save gives save and is removed; the home itself gives a
    // dot and /data/other gives ../other, both refused.
    if (inside.empty() || inside == "." || *inside.begin() == "..") return false;
    fs::remove_all(target, error);
    return !error;
}

void Files::onEveryChange(std::function<void(int)> call) {
    changes_ = 0;
    changeCall_ = std::move(call);
}

void Files::countChange() const {
    if (changeCall_) changeCall_(++changes_);
}

}  // namespace engine

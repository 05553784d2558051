/*
 * Makes only those goods whose recipe, name or files differ from the last run. A text file beside
 * the asset folder keeps a hash of each recipe under the name of its goods. `run` takes the folder
 * lock, reads these keys, sorts the goods into fresh and stale, makes the stale ones on several
 * threads and writes the keys again. Files that nobody claims are removed last, and only if there
 * was no problem at all.
 */
#include "compiler/Build.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <atomic>
#include <cerrno>
#include <cstdint>
#include <cstdio>
#include <fstream>
#include <iterator>
#include <mutex>
#include <set>
#include <system_error>
#include <thread>

#include "engine/files/Files.h"

namespace fs = std::filesystem;

namespace pack {
namespace {

// FNV-1a: stable between runs and machines, which std::hash does not promise.
std::string keyOf(const Build::Goods& goods) {
    uint64_t hash = 14695981039346656037u;
    for (const unsigned char letter : goods.recipe) hash = (hash ^ letter) * 1099511628211u;
    // Sixteen hex digits and the closing zero.
    char text[17];
    std::snprintf(text, sizeof text, "%016llx", static_cast<unsigned long long>(hash));
    return text;
}

// Right after it has failed.
std::string cannotWrite(const fs::path& file) {
    return "cannot write " + file.string() + ": " + std::generic_category().message(errno);
}

// Two presets may refresh the shared pack at once; the second waits here.
class FolderLock {
public:
    explicit FolderLock(const fs::path& file)
        : file_(open(file.c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0644)) {
        if (file_ >= 0) flock(file_, LOCK_EX);
    }
    ~FolderLock() {
        // Closing the descriptor also gives up the lock. The lock file itself stays for later
        // runs.
        if (file_ >= 0) close(file_);
    }
    FolderLock(const FolderLock&) = delete;
    FolderLock& operator=(const FolderLock&) = delete;

private:
    int file_;
};

}  // namespace

std::string readFile(const fs::path& file) {
    std::ifstream stream(file, std::ios::binary);
    return {std::istreambuf_iterator<char>(stream), {}};
}

bool isVacant(const fs::path& folder) {
    std::error_code error;
    return !fs::exists(folder, error) || (fs::is_directory(folder, error) && fs::is_empty(folder, error));
}

bool makeFolder(const fs::path& folder) {
    std::error_code error;
    // The returned bool is false for a folder that was there already, so the error code decides.
    fs::create_directories(folder, error);
    if (error) std::fprintf(stderr, "cannot make %s: %s\n", folder.c_str(), error.message().c_str());
    return !error;
}

Build::Build(Folders folders) : folders_(std::move(folders)) {
    // With a trailing slash, keys and lock would lie inside the pack.
    if (!folders_.assets.has_filename()) folders_.assets = folders_.assets.parent_path();
}

void Build::addFile(const std::string& output, const std::string& content) {
    // The content is its own recipe. The function holds copies of both strings, as it runs only
    // later, in `run`.
    add({output, content, {output}, [this, output, content] { return write(output, content); }});
}

std::string Build::write(const std::string& output, std::string_view content) const {
    const fs::path file = folders_.assets / output;
    const fs::path unfinished = file.string() + ".part";
    std::error_code error;
    // An error here needs no check of its own: the stream below then can't open its file, and that
    // is reported.
    fs::create_directories(file.parent_path(), error);
    {
        // The block closes the stream before the rename. The unfinished file lies in the same
        // folder, so the rename swaps it in as one step and a reader never meets half a file.
        std::ofstream stream(unfinished, std::ios::binary);
        stream.write(content.data(), static_cast<std::streamsize>(content.size()));
        if (!stream.flush()) return cannotWrite(unfinished);
    }
    fs::rename(unfinished, file, error);
    return error ? "cannot write " + file.string() + ": " + error.message() : "";
}

bool Build::ownsFolder() const {
    std::error_code error;
    return isVacant(folders_.assets) || fs::is_regular_file(keysFile(), error);
}

Build::Keys Build::readKeys() const {
    Keys keys;
    std::ifstream stream(keysFile());
    // The key ends at the first blank and the rest of the line is the name, so names may contain
    // blanks. Without a keys file the map stays empty and all goods count as stale.
    std::string key, name;
    while (stream >> key && std::getline(stream >> std::ws, name)) keys[name] = key;
    return keys;
}

bool Build::writeKeys(const Keys& keys) const {
    std::ofstream stream(keysFile());
    for (const auto& [name, key] : keys) stream << key << ' ' << name << '\n';
    if (stream.flush()) return true;
    std::fprintf(stderr, "%s\n", cannotWrite(keysFile()).c_str());
    return false;
}

bool Build::isFresh(const Goods& goods, const Keys& made) const {
    const auto known = made.find(goods.name);
    if (known == made.end() || known->second != keyOf(goods)) return false;
    // An equal key is not enough: an output that was deleted by hand is made again.
    for (const std::string& output : goods.outputs)
        if (!fs::exists(folders_.assets / output)) return false;
    return true;
}

void Build::removeUnclaimed() const {
    std::set<fs::path> claimed;
    for (const Goods& goods : goods_)
        for (const std::string& output : goods.outputs) claimed.insert(folders_.assets / output);
    // Files are collected first and removed afterwards, because deleting during the walk would
    // change the folders under the iterator.
    std::vector<fs::path> unclaimed;
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(folders_.assets))
        if (entry.is_regular_file() && !claimed.contains(entry.path())) unclaimed.push_back(entry.path());
    std::error_code ignored;
    for (const fs::path& file : unclaimed) fs::remove(file, ignored);
}

bool Build::run() {
    if (!ownsFolder()) {
        std::fprintf(stderr,
                     "%s holds something that is no pack: name a new or empty folder for the assets\n",
                     folders_.assets.c_str());
        return false;
    }
    if (!makeFolder(folders_.assets)) return false;
    const FolderLock lock(folders_.assets.string() + ".lock");
    // Read only under the lock, since a run that held it before may just have written new keys.
    const Keys made = readKeys();
    Keys keys;
    // These point into `goods_`, so nothing may be added to the build until the workers are done.
    std::vector<const Goods*> stale;
    for (const Goods& goods : goods_) {
        if (isFresh(goods, made)) keys[goods.name] = made.at(goods.name);
        else stale.push_back(&goods);
    }

    if (!stale.empty()) {
        // Before any file: if this run is killed, none may pass for one of the last run, or for a stranger's.
        if (!writeKeys(keys)) return false;
        // No goods claim the mark: it goes with what is unclaimed, once the pack is whole.
        if (const std::string problem = write(engine::Files::kUnfinishedMark, ""); !problem.empty()) {
            std::fprintf(stderr, "%s\n", problem.c_str());
            return false;
        }
    }

    std::atomic<std::size_t> next = 0;
    std::mutex mutex;
    // The atomic counter hands each index to one worker. `make` runs outside the mutex, which
    // guards only `keys` and `problems_`; so a `Make` returns its problem and must not call
    // `fail`.
    const auto work = [&] {
        for (std::size_t i = next++; i < stale.size(); i = next++) {
            const Goods& goods = *stale[i];
            const std::string problem = goods.make();
            const std::lock_guard guard(mutex);
            if (problem.empty()) keys[goods.name] = keyOf(goods);
            else problems_.push_back(goods.name + ": " + problem);
        }
    };
    {
        // Leaving the block joins all the threads, so the lines below see the final keys and
        // problems. `hardware_concurrency` may answer 0, hence the lower bound.
        std::vector<std::jthread> workers;
        for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i)
            workers.emplace_back(work);
    }

    // Written after failures too: what was made counts as fresh next time, while failed goods have
    // no key and are tried again.
    if (!writeKeys(keys)) return false;
    if (problems_.empty()) removeUnclaimed();
    for (const std::string& problem : problems_) std::fprintf(stderr, "%s\n", problem.c_str());
    std::printf("Pack: %zu made, %zu unchanged, %zu problems\n", stale.size(), goods_.size() - stale.size(),
                problems_.size());
    return problems_.empty();
}

}  // namespace pack

#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <cstring>
#include <thread>

#include "compiler/Steps.h"
#include "compiler/season/SimulatedPlayer.h"
#include "data/DataManager.h"
#include "engine/base/Text.h"
#include "engine/files/Files.h"

namespace fs = std::filesystem;

namespace pack {
namespace {

constexpr int kMostLevels = 200;
constexpr int kGroups = 2;  // of the first A/B test
constexpr const char* kFirstStart = "2025-09-01 09:00:00";
// The late save is of somebody who has just reached this order level, in the days before the tests' clock
// starts.
constexpr int kLateLevel = 60;
constexpr const char* kLateStart = "2026-02-14 09:00:00";

// What one player did. It lies in memory that all processes share: the game's records are made for one player
// a process.
struct Run {
    int levels;
    SeasonLevel level[kMostLevels];
    char deadEnd[2000];
};

// In memory where there is such a place: players save at every order.
class Folder {
public:
    Folder() {
        std::string name =
            (fs::exists("/dev/shm") ? "/dev/shm" : fs::temp_directory_path().string()) + "/season-XXXXXX";
        if (mkdtemp(name.data())) path_ = name + "/";
    }
    ~Folder() { fs::remove_all(path_); }
    const std::string& path() const { return path_; }

private:
    std::string path_;
};

void keepSave(const std::string& from, const fs::path& to) {
    DataManager::saveDataManager();
    const fs::path made = to.string() + "." + std::to_string(getpid());
    fs::create_directories(made.parent_path());
    fs::copy(from, made, fs::copy_options::recursive);
    fs::remove_all(to);
    fs::rename(made, to);
}

void play(int seed, const fs::path& saves, Run& run) {
    const Folder folder;
    SimulatedPlayer::begin(saves.empty() ? kFirstStart : kLateStart, seed);
    SimulatedPlayer player(folder.path(), 1 + seed % kGroups);
    const int last = std::min(MergeConfig::shareInstance()->getMaxOrderLevel(), kMostLevels);
    while (run.levels < last) {
        const bool goesOn = player.playLevel();
        run.level[run.levels++] = player.level();
        if (!goesOn)
            return void(std::snprintf(run.deadEnd, sizeof run.deadEnd, "%s", player.deadEnd().c_str()));
        if (!saves.empty() && run.levels == kLateLevel - 1) keepSave(folder.path(), saves / "late");
        if (!saves.empty() && run.levels == kLateLevel) return;
    }
}

// Several processes, each with every so-manieth player.
void playAll(Run* runs, int count, const fs::path& saves) {
    const int processes = std::min<int>(count, std::max(1u, std::thread::hardware_concurrency()));
    std::fflush(nullptr);
    std::vector<pid_t> children;
    for (int first = 0; first < processes; ++first) {
        const pid_t child = fork();
        if (child == 0) {
            for (int i = first; i < count; i += processes) play(i + 1, saves, runs[i]);
            _exit(0);
        }
        children.push_back(child);
    }
    for (int i = 0; i < processes; ++i) {
        int status = 0;
        if (children[i] > 0 && waitpid(children[i], &status, 0) == children[i] && status == 0) continue;
        std::snprintf(runs[i].deadEnd, sizeof runs[i].deadEnd, "the game itself came to a sudden end");
    }
}

void print(const Run* runs, int count) {
    std::puts(
        "| Order level | Energy | Coins | Play, min | Wait, min | Fullest | Idle | Clock, h | Buildings |\n"
        "|---|---|---|---|---|---|---|---|---|");
    double buildings = 0;
    for (int i = 0; i < kMostLevels; ++i) {
        double players = 0, energy = 0, coins = 0, play = 0, wait = 0, idle = 0, hours = 0, built = 0;
        int fullest = 0;
        for (const Run* run = runs; run < runs + count; ++run) {
            if (run->levels <= i) continue;
            const SeasonLevel& level = run->level[i];
            ++players;
            energy += level.energy;
            coins += level.coins;
            play += level.playMinutes;
            wait += level.waitMinutes;
            idle += level.idle;
            hours += level.hours;
            built += level.buildings;
            fullest = std::max(fullest, level.fullest);
        }
        if (players == 0) return;
        buildings += built / players;
        std::printf("| %d | %.0f | %.0f | %.0f | %.0f | %d | %.0f | %.1f | %.0f |\n", i + 1, energy / players,
                    coins / players, play / players, wait / players, fullest, idle / players, hours / players,
                    buildings);
    }
}

}  // namespace

int showSeason(const Folders& folders, const std::vector<std::string>& arguments) {
    int count = 1;
    fs::path saves;
    for (std::size_t i = 0; i + 1 < arguments.size(); i += 2) {
        if (arguments[i] == "--seeds") count = std::max(engine::parseInt(arguments[i + 1]), 1);
        else if (arguments[i] == "--saves") saves = arguments[i + 1];
        else return 2;
    }
    engine::Files::shared().setRoot(folders.assets.string());
    if (MergeConfig::shareInstance()->getMaxOrderLevel() < 1) {
        std::fputs("The pack is not built yet\n", stderr);
        return 1;
    }
    void* const memory =
        mmap(nullptr, count * sizeof(Run), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    if (memory == MAP_FAILED) return 1;
    Run* const runs = static_cast<Run*>(memory);
    playAll(runs, count, saves);
    if (saves.empty()) print(runs, count);
    int deadEnds = 0;
    for (int i = 0; i < count; ++i) {
        if (!*runs[i].deadEnd) continue;
        ++deadEnds;
        std::fflush(stdout);
        std::fprintf(stderr, "Player %d is at a dead end: %s\n", i + 1, runs[i].deadEnd);
    }
    return deadEnds > 0;
}

}  // namespace pack

/*
 * Lets simulated players play the built pack and turns what happened to them into faults or
 * printed tables. Both entry points go through playAll, which maps shared memory, makes a
 * temporary folder and forks worker processes; each worker runs play for its players and writes
 * into their own Run slots. The parent waits for the workers, clears the folder away and only then
 * reads the slots. findFaultsOfPlay uses a small fixed plan, while showSimulation builds its plan
 * from arguments and can also keep the first player's save.
 */
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <csignal>
#include <cstdio>
#include <optional>
#include <regex>
#include <set>
#include <span>
#include <thread>

#include "compiler/Steps.h"
#include "compiler/simulation/SimulatedPlayer.h"
#include "config/MergeConfig.h"
#include "data/DataManager.h"
#include "data/merge/MergeData.h"
#include "data/merge/MergeGuideManager.h"
#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "engine/files/Files.h"
#include "framework/coding/SaveSet.h"
#include "framework/date/TDDate.h"

namespace fs = std::filesystem;

namespace pack {
namespace {

// These are the sizes of the arrays in Run, so whatever fills those must stop at them.
constexpr int kMostLevels = 200, kMostGardens = 20;
constexpr int kDaysOfAWeek = 7;
// The seed picks the group as 1 + seed % 2: seed 1 plays in group 2, seed 2 in group 1.
constexpr int kGroups = 2;  // of the first A/B test
// Whose waits the pack is refused for.
constexpr int kFirstPlayers = 8, kFirstLevels = 4;

// What one player did. It lies in memory that all processes share: the game's records are made for one player
// a process.
struct Run {
    // The mapping hands out zeroed bytes and no constructor runs, so a fresh slot has no levels,
    // no gardens and an empty dead end. What is stored here must be plain data: a pointer into one
    // worker's heap would mean nothing to the parent, which is why the dead end is a char array
    // and not a string.
    int levels;
    SimulatedLevel level[kMostLevels];
    int gardens;
    GardenWeek garden[kMostGardens];
    bool fillsGardenAtOnce;
    bool isSaveLost;
    char deadEnd[2000];
};

// For whatever the players save.
class Folder {
public:
    // mkdtemp replaces the six X in place, so it needs a string of its own to write to. If it
    // fails, path_ stays empty and isMade tells.
    Folder() {
        std::string name = fs::temp_directory_path().string() + "/simulation-XXXXXX";
        if (mkdtemp(name.data())) path_ = name;
    }
    // The error code keeps remove_all from throwing out of a destructor; a folder that can't be
    // removed is left behind silently.
    ~Folder() {
        std::error_code error;
        fs::remove_all(path_, error);
    }
    bool isMade() const { return !path_.empty(); }
    std::string ofPlayer(int seed) const { return path_ + '/' + engine::toText(seed) + '/'; }

private:
    std::string path_;
};

// The defaults are one player who plays levels. Any weeks above 0 switch play to counting days and
// showSimulation to the garden table.
struct Plan {
    int players = 1;
    int levels = kMostLevels;  // or as many as there are
    int weeks = 0;             // to be played instead of the levels
    bool triesGarden = false;
    std::string clock = "2025-09-01 09:00:00";  // at the first start
    fs::path save = {};                         // a folder for what the first player has saved in the end
    int days = 0;                               // after the first start, before which he saves nothing
};

// Asked before the play, which takes a while. Says what is wrong.
bool canKeepSave(const fs::path& folder) {
    if (!makeFolder(folder)) return false;
    if (access(folder.c_str(), W_OK) == 0) return true;
    std::fprintf(stderr, "cannot save in %s\n", folder.c_str());
    return false;
}

// False, with a line in the error output, when it can't be written.
bool keepSave(const fs::path& from, const fs::path& to) {
    // Every guide from 1 to kLastGuide inclusive is marked as finished before saving, so that the
    // marks are part of the save.
    MergeGuideManager& guides = *DataManager::currentMergeData()->getGuideManager();
    for (int id = 1; id <= kLastGuide; ++id)
        guides.didFinishGuide(static_cast<MergeGuideID>(id));  // knows the screens, too
    // The copy waits until finish has reported success; a failed save leaves `to` untouched.
    DataManager::saveDataManager();
    if (!tandrel2d::SaveSet::finish()) {
        std::fprintf(stderr, "cannot save in %s\n", from.c_str());
        return false;
    }
    std::error_code error;
    fs::copy(from, to, fs::copy_options::recursive, error);
    if (error) {
        std::fprintf(stderr, "cannot save in %s: %s\n", to.c_str(), error.message().c_str());
        return false;
    }
    std::printf("Saved on %s\n", tandrel2d::TDDate::now()->getString().c_str());
    // The worker leaves through _exit, which doesn't flush stdio. Without this the line would be
    // lost whenever the output is buffered, as in a pipe.
    std::fflush(stdout);
    return true;
}

// Fills one slot. goesOn turns false at the first dead end and then skips all further play and the
// saving, but levels and gardens reached until then are still recorded.
void play(int seed, const Plan& plan, const std::string& folder, Run& run) {
    SimulatedPlayer::begin(plan.clock.c_str(), seed);
    SimulatedPlayer player(folder, 1 + seed % kGroups);
    // The smallest of the three limits, so run.levels can't run past the array, nor past the last
    // level that the pack has.
    const int last = std::min({plan.levels, kMostLevels, MergeConfig::shareInstance()->getMaxOrderLevel()});
    bool goesOn = true;
    // Two weeks make at most 14 days. With weeks at 0 this loop does nothing and the next one
    // plays levels instead.
    for (int day = 0; goesOn && day < plan.weeks * kDaysOfAWeek; ++day) goesOn = player.playDay();
    while (goesOn && plan.weeks == 0 && run.levels < last) {
        goesOn = player.playLevel();
        // The level is recorded even if the player got stuck in it, so the last entry of a dead
        // end may be an unfinished one.
        run.level[run.levels++] = player.level();
    }
    for (const GardenWeek& week : player.gardens())
        if (run.gardens < kMostGardens) run.garden[run.gardens++] = week;
    run.fillsGardenAtOnce = plan.triesGarden && player.fillsGardenAtOnce();
    // Only seed 1 saves. All others would write to the same target.
    const bool isKept = seed == 1 && !plan.save.empty();
    if (goesOn && isKept) {
        // Getting ready to serve can itself end in a dead end, so goesOn is set anew and decides
        // below between the message and the save.
        player.rest(plan.days);
        goesOn = player.playUntilReadyToServe();
    }
    if (!goesOn) std::snprintf(run.deadEnd, sizeof run.deadEnd, "%s", player.deadEnd().c_str());
    else if (isKept) run.isSaveLost = !keepSave(folder, plan.save);
}

// Several processes, each with every so-manieth player. Answers whether somebody has stopped them.
bool playSideBySide(const Plan& plan, const Folder& folder, Run* runs) {
    // hardware_concurrency may answer 0, hence at least one process. With 8 players and 3
    // processes, the first takes players 1, 4 and 7, the second 2, 5 and 8, the third 3 and 6, so
    // no slot has two writers.
    const int processes = std::min<int>(plan.players, std::max(1u, std::thread::hardware_concurrency()));
    // Text still buffered at the fork would be copied into each child and printed again by one
    // that flushes.
    std::fflush(nullptr);
    // Ctrl-C ends the players alone: their folder must still be cleared away.
    const auto usual = std::signal(SIGINT, SIG_IGN);
    std::vector<pid_t> children;
    for (int first = 0; first < processes; ++first) {
        const pid_t child = fork();
        if (child == 0) {
            // A child inherits the ignored signal, so it has to take the usual handling back to be
            // stoppable.
            std::signal(SIGINT, usual);
            for (int i = first; i < plan.players; i += processes)
                play(i + 1, plan, folder.ofPlayer(i + 1), runs[i]);
            // _exit skips destructors and exit handlers. A normal return would let the child
            // remove the folder that its siblings are still using.
            _exit(0);
        }
        children.push_back(child);
    }
    bool isStopped = false;
    for (int i = 0; i < processes; ++i) {
        int status = 0;
        // Only a child that was started, waited for and ended with status 0 passes. A failed fork
        // is -1 here; its status stays 0, so it counts as a sudden end but not as a stop by
        // Ctrl-C.
        if (children[i] > 0 && waitpid(children[i], &status, 0) == children[i] && status == 0) continue;
        isStopped |= WIFSIGNALED(status) && WTERMSIG(status) == SIGINT;
        // The note goes to the first player of that process, whichever of its players was on at
        // the time.
        std::snprintf(runs[i].deadEnd, sizeof runs[i].deadEnd, "the game itself came to a sudden end");
    }
    std::signal(SIGINT, usual);
    return isStopped;
}

// What the players answer stays until this process ends. Empty when nobody can play.
std::span<const Run> playAll(const Folders& folders, const Plan& plan) {
    engine::Files::shared().setRoot(folders.assets.string());
    if (MergeConfig::shareInstance()->getMaxOrderLevel() < 1) return {};
    // MAP_SHARED makes the children's writes visible to the parent; with a private mapping each
    // child would fill its own copy. It is never unmapped, because the returned span points into
    // it.
    void* const memory =
        mmap(nullptr, plan.players * sizeof(Run), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    if (memory == MAP_FAILED) return {};
    Run* const runs = static_cast<Run*>(memory);

    // An optional, so that the folder can be removed by hand before the signal is raised: a
    // process that SIGINT ends runs no destructors.
    std::optional<Folder> folder(std::in_place);
    if (!folder->isMade()) return {};
    const bool isStopped = playSideBySide(plan, *folder, runs);
    folder.reset();
    // Passes the Ctrl-C on to this process, whose usual handling is back in place by now.
    if (isStopped) std::raise(SIGINT);
    return {runs, static_cast<std::size_t>(plan.players)};
}

// Each row averages over the players who got to that level, so later rows may rest on fewer of
// them. Fullest is the highest value of anybody, not an average.
void print(std::span<const Run> runs) {
    std::puts(
        "| Order level | Energy | Coins | Play, min | Wait, min | Fullest | Idle | Clock, h | Buildings |\n"
        "|---|---|---|---|---|---|---|---|---|");
    double buildings = 0;
    for (int i = 0; i < kMostLevels; ++i) {
        double players = 0, energy = 0, coins = 0, play = 0, wait = 0, idle = 0, hours = 0, built = 0;
        int fullest = 0;
        for (const Run& run : runs) {
            if (run.levels <= i) continue;
            const SimulatedLevel& level = run.level[i];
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
        // Levels are recorded without gaps, so when nobody has this one, nobody has a later one.
        if (players == 0) return;
        // Buildings is a running total of the averages: 2 at the first level and 3 at the second
        // print as 2 and 5.
        buildings += built / players;
        std::printf("| %d | %.0f | %.0f | %.0f | %.0f | %d | %.0f | %.1f | %.0f |\n", i + 1, energy / players,
                    coins / players, play / players, wait / players, fullest, idle / players, hours / players,
                    buildings);
    }
}

// The players' first gardens, their second ones and so on.
void printGardens(std::span<const Run> runs) {
    std::puts(
        "| Garden | Order level | Seeds of orders | Seeds of generators | Books full | Days: fastest | Half "
        "of them | Slowest |\n|---|---|---|---|---|---|---|---|");
    for (int i = 0; i < kMostGardens; ++i) {
        double players = 0, level = 0, fromOrders = 0, fromGenerators = 0;
        std::vector<double> days;
        for (const Run& run : runs) {
            if (run.gardens <= i) continue;
            const GardenWeek& week = run.garden[i];
            ++players;
            level += week.orderLevel;
            fromOrders += week.fromOrders;
            fromGenerators += week.fromGenerators;
            // 0 stands for a book that was never filled. Such gardens lower the share of full
            // books but stay out of the days.
            if (week.daysToFill > 0) days.push_back(week.daysToFill);
        }
        if (players == 0) return;
        std::ranges::sort(days);
        std::printf("| %d | %.0f | %.0f | %.0f | %.0f %% |", i + 1, level / players, fromOrders / players,
                    fromGenerators / players, 100 * days.size() / players);
        // The middle is the element at size / 2 of the sorted days: the third of five, and also
        // the third of four.
        if (days.empty()) std::puts(" - | - | - |");
        else std::printf(" %.1f | %.1f | %.1f |\n", days.front(), days[days.size() / 2], days.back());
    }
}

// One to five digits, so 99999 is the most, and signs, blanks or trailing letters are refused. The
// count is overwritten even then, which does no harm as planOf drops a plan with a problem.
bool takeCount(int& count, const std::string& value, int least) {
    count = engine::parseInt(value);
    return std::regex_match(value, std::regex("[0-9]{1,5}")) && count >= least;
}

// Answers what is wrong with the option, or nothing.
std::string take(Plan& plan, const std::string& option, const std::string& value) {
    bool makesSense = true;
    if (option == "--seeds") makesSense = takeCount(plan.players, value, 1);
    else if (option == "--levels") makesSense = takeCount(plan.levels, value, 1);
    else if (option == "--weeks") makesSense = takeCount(plan.weeks, value, 1);
    else if (option == "--days") makesSense = takeCount(plan.days, value, 0);
    else if (option == "--clock") makesSense = engine::Clock().startAt(plan.clock = value);
    else if (option == "--save") plan.save = fs::path(value).lexically_normal();
    else return "Unknown option " + option;
    // Asked before makesSense, so that a missing number is reported as missing and not as a wrong
    // value.
    if (value.empty()) return option + " wants a value";
    return makesSense ? "" : option + " cannot be " + value;
}

// Nothing, with a line in the error output, when the arguments make no sense.
std::optional<Plan> planOf(const std::vector<std::string>& arguments) {
    Plan plan;
    std::string problem;
    // Arguments come in pairs. An option at the very end gets an empty value, which take reports.
    // The first problem ends the loop.
    for (std::size_t i = 0; problem.empty() && i < arguments.size(); i += 2)
        problem = take(plan, arguments[i], i + 1 < arguments.size() ? arguments[i + 1] : "");
    if (problem.empty() && !plan.save.empty() && !isVacant(plan.save))
        problem = plan.save.string() + " holds something already: name a new or empty folder for --save";
    if (problem.empty()) return plan;
    std::fprintf(stderr, "%s\n", problem.c_str());
    return std::nullopt;
}

}  // namespace

std::vector<std::string> findFaultsOfPlay(const Folders& folders) {
    const std::span<const Run> runs =
        playAll(folders, {.players = kFirstPlayers, .levels = kFirstLevels, .triesGarden = true});
    if (runs.empty()) return {"Nobody can play with this pack"};
    // A set, so that eight players with the same trouble give one fault, and the faults come out
    // sorted.
    std::set<std::string> faults;
    for (const Run& run : runs) {
        if (*run.deadEnd) faults.insert("New players are at a dead end: " + std::string(run.deadEnd));
        for (const SimulatedLevel& level : std::span(run.level, run.levels))
            if (level.waitMinutes > 0)
                faults.insert("New players have to wait at order level " + engine::toText(level.level));
        if (run.fillsGardenAtOnce) faults.insert("The garden's book is full before an order is served");
    }
    return {faults.begin(), faults.end()};
}

int showSimulation(const Folders& folders, const std::vector<std::string>& arguments) {
    const std::optional<Plan> plan = planOf(arguments);
    if (!plan) return kWrongArguments;
    if (!plan->save.empty() && !canKeepSave(plan->save)) return kFailed;
    const std::span<const Run> runs = playAll(folders, *plan);
    if (runs.empty()) {
        std::fputs("The pack is not built yet\n", stderr);
        return kFailed;
    }
    if (plan->weeks > 0) printGardens(runs);
    else print(runs);
    // Puts the table out before the lines in the error output, which isn't held back in a buffer.
    std::fflush(stdout);
    int deadEnds = 0;
    for (std::size_t i = 0; i < runs.size(); ++i) {
        if (!*runs[i].deadEnd) continue;
        ++deadEnds;
        std::fprintf(stderr, "Player %zu is at a dead end: %s\n", i + 1, runs[i].deadEnd);
    }
    // The first player is the only one who saves, so his slot alone tells of a lost save.
    return deadEnds > 0 || runs.front().isSaveLost ? kFailed : 0;
}

}  // namespace pack

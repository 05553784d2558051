/*
 * Checks the guides, the two boards and the first products of generators against each other, so
 * that the opening lessons can be played with the tables as they are. The rules are separate
 * functions collected in kRules; each gets the tables and a report callback and changes neither.
 * The first lesson is simulated rather than compared: LessonBoard copies the start board, and
 * merges, opened locks and the number of taps carry over from one step to the next, so the steps
 * have to be played in guide order. The other rules look only at table entries.
 */
#include <algorithm>
#include <set>

#include "compiler/tables/Rules.h"
#include "compiler/tables/Supply.h"
#include "config/MergeGuideCfg.h"

namespace pack {
namespace {

using Report = Rule::Report;

std::string nameOf(const Tables::GuideStep& step) {
    return "guide " + std::to_string(step.guide) + " step " + std::to_string(step.step);
}

// Gives text such as "501_3", the form in which guide steps name their items, so that both can be
// compared as strings.
std::string nameOf(const Tables::ItemCount& item) {
    return std::to_string(item.id) + "_" + std::to_string(item.level);
}

// The board as the first guides change it.
class LessonBoard {
public:
    explicit LessonBoard(const Tables& tables) : tables_(tables) {
        // A tile without an entry in cells_ counts as empty. If two cells share a row and column,
        // the later one stays.
        for (const Tables::Cell& cell : tables.board) cells_[{cell.row, cell.column}] = cell;
    }

    // Plays one step; answers what doesn't fit, or nothing.
    std::string play(const Tables::GuideStep& step) {
        const auto from = tile(step.from);
        const auto to = tile(step.to);
        // Both tiles have to be readable even for a tap, which then uses only the first.
        if (!from || !to) return "no tile";
        Tables::Cell* const first = at(*from);
        // Any lock keeps an item from being picked up, while drag still accepts a target with lock
        // 1.
        if (!first || nameOf(first->item) != step.fromItem || first->lock > 0)
            return step.fromItem + " does not lie free there";
        // Every action other than "Tap" is played as a drag.
        return step.action == "Tap" ? tap(*from, *first) : drag(*from, *to, step.toItem);
    }

    bool holds(const Tables::ItemCount& item) const {
        // A locked item or one inside an area doesn't count, because the player can't hand it over
        // yet.
        return std::ranges::any_of(cells_, [&](const auto& cell) {
            return cell.second.lock == 0 && cell.second.area == 0 && cell.second.item == item;
        });
    }

private:
    using Tile = std::pair<int, int>;

    static std::optional<Tile> tile(const std::string& text) {
        int row = 0, column = 0;
        char rest = 0;
        // The %c catches trailing text: "3,4" fills two values and passes, "3,4x" fills three and
        // "3" only one, and both are refused.
        if (std::sscanf(text.c_str(), "%d,%d%c", &row, &column, &rest) != 2) return std::nullopt;
        return Tile(row, column);
    }
    // Null means that the tile is empty. The pointer stays good while other tiles come and go,
    // since a map doesn't move its entries, but not after its own tile is erased.
    Tables::Cell* at(Tile tile) {
        const auto found = cells_.find(tile);
        return found == cells_.end() ? nullptr : &found->second;
    }

    std::string drag(Tile from, Tile to, const std::string& expected) {
        // The target has to be another tile with the very same item, locked no more than once. Two
        // 501_3 leave one 501_4 on the target and nothing on the start tile.
        Tables::Cell* const target = at(to);
        if (!target || target == at(from) || nameOf(target->item) != expected || target->lock > 1 ||
            target->item != at(from)->item)
            return expected + " does not lie there to be merged";
        ++target->item.level;
        target->lock = 0;
        // Erasing comes after the comparison above, which still reads the dragged item; the
        // caller's pointer to it is dead from here on.
        cells_.erase(from);
        // The neighbours of both tiles open by one stage, from lock 2 to 1. They can then be
        // merged into, but not yet dragged or tapped.
        for (const auto& [row, column] : {from, to})
            for (const Tile& beside :
                 {Tile(row - 1, column), {row + 1, column}, {row, column - 1}, {row, column + 1}})
                if (Tables::Cell* const cell = at(beside); cell && cell->lock == 2) cell->lock = 1;
        return "";
    }

    // A new item lands clockwise around the generator, straight above it first.
    std::string tap(Tile at, const Tables::Cell& generator) {
        // Inside this method "at" is the generator's tile and hides the lookup method of that
        // name.
        const Tables::Level* const level = tables_.level(generator.item.id, generator.item.level);
        const auto pool = std::ranges::find_if(tables_.pools, [&](const Tables::Pool& pool) {
            return pool.generator == generator.item.id && pool.level == generator.item.level &&
                   pool.index == 1;
        });
        // With a capacity of 2, the third tap gives nothing.
        if (!level || !level->produce || level->produce->capacity <= taps_) return "nothing comes out";
        // Only the pool with index 1 has a known order of products. Once its drops are used up,
        // the result can't be foretold, and the lesson can't rely on it.
        if (pool == tables_.pools.end() || static_cast<int>(pool->drops.size()) <= taps_)
            return "the product is left to chance";
        // The first tap takes drops[0], the second drops[1].
        const Tables::Drop& drop = pool->drops[taps_++];
        for (const Tile& step : {Tile(-1, 0), {-1, 1}, {0, 1}, {1, 1}, {1, 0}, {1, -1}, {0, -1}, {-1, -1}}) {
            const Tile place(at.first + step.first, at.second + step.second);
            if (cells_.contains(place)) continue;
            cells_[place] = {place.first, place.second, {drop.id, drop.level, 1}, 0, 0};
            return "";
        }
        return "no tile is free for the product";
    }

    const Tables& tables_;
    std::map<Tile, Tables::Cell> cells_;
    // Counts the taps of the whole lesson, not those of one generator, and serves both as used
    // capacity and as position in the pool.
    int taps_ = 0;
};

void checkLesson(const Tables& tables, const Report& report) {
    LessonBoard board(tables);
    // Relies on the guide numbers from kGuideMerge to kGuideMergeHarvest following each other
    // without a gap.
    for (int guide = kGuideMerge; guide <= kGuideMergeHarvest; ++guide) {
        // Finds the first listed step of the guide; further steps of it are not played.
        const auto step = std::ranges::find(tables.guides, guide, &Tables::GuideStep::guide);
        if (step == tables.guides.end()) return report("guide " + std::to_string(guide) + " is missing");
        // Stops at the first problem, as every later step builds on the board that this one should
        // have left.
        if (const std::string problem = board.play(*step); !problem.empty())
            return report(nameOf(*step) + ", " + problem);
    }
    const auto orders = tables.orders.find(1);
    if (orders == tables.orders.end() || orders->second.empty()) return;
    // Here each missing item gets its own report, since they don't depend on each other.
    for (const auto& item : orders->second.front().items)
        if (!board.holds(item))
            report("the first order asks for " + nameOf(item) + ", which is not there by then");
}

void checkEndings(const Tables& tables, const Report& report) {
    // In these guides a tap or drag on the board is enough to finish a step without a button.
    constexpr MergeGuideID kEndedByTheBoard[] = {kGuideMerge,         kGuideMergeAgain,   kGuideMergeGarden,
                                                 kGuideHarvest,       kGuideHarvestAgain, kGuideMergeHarvest,
                                                 kGuideMergePair,     kGuideCrate,        kGuideMergeCounter,
                                                 kGuideAddIngredient, kGuideTakeDish,     kGuideUseClock};
    // Such a step leads on to the next one, so only the last step of a guide may do without it.
    const auto goesOn = [](const Tables::GuideStep& step) {
        return step.tapToContinue || std::ranges::count(step.targets, "GuideEnergyBoost");
    };
    // Sorts the steps by number, whatever their order in the table. Of two with the same number
    // the first is kept.
    std::map<int, std::map<int, const Tables::GuideStep*>> guides;
    for (const auto& step : tables.guides)
        if (!guides[step.guide].emplace(step.step, &step).second)
            report(nameOf(step) + " stands there twice");
    for (const auto& [guide, steps] : guides) {
        int expected = 1;
        for (const auto& [number, step] : steps) {
            // The count goes on by one per step, so after 1, 2, 4, 5 both 4 and 5 are reported.
            if (number != expected++) report(nameOf(*step) + " follows a gap");
            const bool last = number == steps.rbegin()->first;
            if (!last && !goesOn(*step)) report(nameOf(*step) + " ends the guide before its last step");
            // GuideNewItem alone is no button, so a step that points only at it needs another way
            // to end.
            const bool onButton =
                step->order > 0 || std::ranges::any_of(step->targets, [](const std::string& target) {
                    return target != "GuideNewItem";
                });
            const bool onTiles = step->action == "Tap" || step->action == "Drag";
            if (!goesOn(*step) && !onButton && !(onTiles && std::ranges::count(kEndedByTheBoard, guide)))
                report(nameOf(*step) + " has no end");
        }
    }
}

// The cookware that the lesson merges, and the one ingredient that it cooks.
void checkCookingLesson(const Tables& tables, const Report& report) {
    const Tables::Level* const dish = tables.level(2001, 1);
    const auto drag = std::ranges::find(tables.guides, kGuideAddIngredient, &Tables::GuideStep::guide);
    if (!dish || !dish->dish || dish->dish->recipe.size() != 1)
        return report("item 2001 needs one ingredient");
    // A missing guide is passed over here; only a wrong ingredient is reported.
    if (drag != tables.guides.end() && drag->fromItem != nameOf(dish->dish->recipe.front()))
        report("guide 33 drags something else than " + nameOf(dish->dish->recipe.front()));
    // Level 4 is what the lesson's merge of two 501_3 yields, so that is the level that has to
    // cook.
    const Tables::Level* const counter = tables.level(501, 4);
    if (!counter || !counter->cooks) report("item 501 level 4 does not cook");
    const auto merge = std::ranges::find(tables.guides, kGuideMergeCounter, &Tables::GuideStep::guide);
    if (merge == tables.guides.end()) return;
    // The tile is compared as text, "row,column" without blanks. Lock 1 is the state that a drag
    // can merge into and so open.
    if (std::ranges::none_of(tables.board, [&](const Tables::Cell& cell) {
            return std::to_string(cell.row) + "," + std::to_string(cell.column) == merge->to &&
                   cell.lock == 1 && cell.item == Tables::ItemCount{501, 3, 1};
        }))
        report("no locked 501_3 lies on tile " + merge->to);
}

// The first refill of this item starts a guide that lets the player tap nothing else.
void checkRefillLesson(const Tables& tables, const Report& report) {
    constexpr int kPatience = 10;  // seconds
    const Tables::Level* const crate = tables.level(1001, 6);
    if (!crate || !crate->produce || !crate->produce->recharges()) report("item 1001 level 6 does not");
    else if (crate->produce->period > kPatience) report("item 1001 level 6 keeps everybody waiting");
}

void checkBoards(const Tables& tables, const Report& report) {
    constexpr int kRoom = 8;
    // Of the 63 tiles at most 55 may be taken.
    if (tables.board.size() + kRoom > 7 * 9) report("the start board has too few free tiles");
    if (tables.eventBoard.empty() || tables.eventBoard.size() + 5 > 6 * 8)
        report("the event board has too few free tiles");
    std::map<int, std::set<std::pair<int, int>>> areas;
    for (const Tables::Cell& cell : tables.board)
        if (cell.area > 0) areas[cell.area].emplace(cell.row, cell.column);
    for (auto& [area, tiles] : areas) {
        // Fills the area from one tile and erases what it reaches. Tiles that touch only at a
        // corner don't connect, so whatever is left over belongs to another part.
        std::vector<std::pair<int, int>> open = {*tiles.begin()};
        while (!open.empty()) {
            const auto [row, column] = open.back();
            open.pop_back();
            // Nothing to erase means that the tile is outside the area or was visited before;
            // without this check the loop would not end.
            if (!tiles.erase({row, column})) continue;
            for (const auto& beside :
                 {std::pair(row - 1, column), {row + 1, column}, {row, column - 1}, {row, column + 1}})
                open.push_back(beside);
        }
        if (!tiles.empty()) report("the area of level " + std::to_string(area) + " has several parts");
    }
}

void checkPools(const Tables& tables, const Report& report) {
    std::map<std::pair<int, int>, int> counts;
    // The pools of one generator level have to be listed as 1, 2, 3 and so on. For any other kind
    // of generator the first test already fails, and its counter is not touched.
    for (const auto& pool : tables.pools)
        if (!isMainGenerator(pool.generator) || pool.index != ++counts[{pool.generator, pool.level}] ||
            pool.drops.empty())
            report("generator " + std::to_string(pool.generator) + " level " + std::to_string(pool.level));
}

// Some reports are only a name or half a sentence and make sense together with the title here.
constexpr Rule kRules[] = {
    {"The start board fits the first lesson", checkLesson},
    {"Every step of a guide ends", checkEndings},
    {"The cooking lesson has what it needs", checkCookingLesson},
    {"The first ingredient becomes a generator that recharges", checkRefillLesson},
    {"The boards leave room, and their areas hang together", checkBoards},
    {"First products are numbered from 1", checkPools},
};

}  // namespace

std::span<const Rule> guideRules() { return kRules; }

}  // namespace pack

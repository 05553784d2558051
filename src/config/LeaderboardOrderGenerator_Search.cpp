/*
 * Finds the seven orders of a group by a randomised depth-first search. The constructor turns the
 * candidates into singles and then into a pool of orders of one or two items, sorted by energy.
 * For each place, draw picks a few orders by weighted chance, and chooseNext reserves one from a
 * copy of the stock and goes on to the next place, taking the choice back when that fails. When a
 * search finds nothing, find starts again with fewer rules, and generateAlways repeats the whole
 * with a higher energy target.
 */
#include <algorithm>
#include <cmath>
#include <tuple>

#include "config/LeaderboardOrderGenerator.h"

#include "common/Lists.h"

namespace {

// Random numbers may be 0, whose logarithm is infinite, and weights may be 0, by which draw would
// divide; these bounds keep the sorting keys finite.
constexpr double kLeastChance = 1e-9, kLeastWeight = 1e-6;

// getTarget answers 0 unless the two multiplier lists have just these sizes.
constexpr std::size_t kCycleGroups = 5, kCycles = 4;

// Ten doublings make eleven searches, the last for 1024 times the first target.
constexpr int kDoublings = 10;  // of the energy, before orders are repeated

// From one search to the next, more rules go.
enum Relaxation {
    kStrict,
    kMayRepeatLastGroup,
    kAnyIngredients,
    kAnySizes,
    kCheapestOrders,  // without a search
    kRepeatedOrders,
};

}  // namespace

// Chooses the orders of a group one after the other, smallest first, and goes back from where no group can
// come of them.
class LeaderboardOrderGenerator::Search {
public:
    // A target of 600 with a tolerance of 0.08 allows 552 to 648. A higher minimumEnergy raises
    // the lower bound only, so one above 648 leaves nothing for chooseNext to accept. The singles
    // must be found before the pool, which is built from them.
    Search(const LeaderboardOrderGenerator& generator, const std::vector<int>& candidates,
           const History& history, double target, double minimumEnergy)
        : generator_(generator),
          settings_(generator.settings_),
          target_(target),
          least_(std::max(target * (1 - settings_.groupTolerance), minimumEnergy)),
          most_(target * (1 + settings_.groupTolerance)) {
        findSingles(candidates, history);
        fillPool(history);
    }

    Result find(const Stock& stock) {
        if (pool_.size() < kGroupOrders) return {};
        for (const Relaxation relaxation : {kStrict, kMayRepeatLastGroup, kAnyIngredients, kAnySizes}) {
            relaxation_ = relaxation;
            steps_ = 0;
            // A failed search has taken back each of its choices, so the next one starts with none
            // chosen. After a success they stay for answer.
            const bool isFound = chooseNext(stock, 0);
            searchCalls_ += steps_;
            if (isFound) return answer();
        }
        relaxation_ = kCheapestOrders;
        // The pool is sorted by energy, so these are the seven cheapest. Only the upper bound is
        // checked for them, and the group may stay below least_.
        for (int i = 0; i < kGroupOrders; ++i) choose(pool_[i]);
        return chosenEnergy() <= most_ ? answer() : Result{.orders = {}, .searchCalls = searchCalls_};
    }

    // The cheapest orders, each as often as it takes.
    Result repeat() {
        if (pool_.empty()) return {};
        relaxation_ = kRepeatedOrders;
        const std::size_t count = std::min<std::size_t>(pool_.size(), kGroupOrders);
        // Spreads the repeats evenly and keeps the orders ascending: a pool of three is taken as
        // 0, 0, 0, 1, 1, 2, 2. With seven or more, the first seven are taken once each.
        for (std::size_t i = 0; i < kGroupOrders; ++i) choose(pool_[i * count / kGroupOrders]);
        return answer();
    }

private:
    // An item ordered by itself.
    struct Single {
        Order order;
        bool isRepeated = false;     // was ordered in one of the last groups
        bool isOfLastGroup = false;  // in the very last one
        int uses = 0;                // among the chosen orders
    };

    // An order of one or two items, with what stays the same during the search.
    struct Choice {
        Order order;
        std::vector<int> singles;
        std::vector<double> ingredients{};  // the energy of each of ingredients_
        bool sharesIngredient = false;      // its two items do
        bool isRepeated = false;
        bool isOfLastGroup = false;
    };

    // The orders chosen so far, as the next one sees them.
    struct Step {
        const Stock& stock;
        double energy;
        std::vector<double> ingredients;  // the energy of each
        // Filled on demand by coveredEnergy, because a single occurs in many pairs and its trial
        // reservation against the same stock need not be run again.
        std::vector<double> covers;       // what the stock has of each single; -1 until somebody asks
    };

    // --- What can be ordered.

    bool isUsable(const Order& order) const {
        return order.energy > 0 && order.energy <= most_ && order.price > 0;
    }

    void findSingles(const std::vector<int>& candidates, const History& history) {
        std::set<int> seen;
        std::set<ItemID> ingredients;
        for (const int index : candidates) {
            const auto item = generator_.items_.find(index);
            if (item == generator_.items_.end() || !item->second.isAvailable) continue;
            Single single{.order = generator_.makeOrder({index})};
            if (!isUsable(single.order) || !seen.insert(index).second) continue;
            for (const auto& group : history) {
                // Set anew for each group, so after the loop it tells about the last one; history
                // must therefore run from oldest to newest. isRepeated instead gathers over all
                // groups.
                single.isOfLastGroup =
                    std::ranges::any_of(group, [&](const auto& items) { return contains(items, index); });
                single.isRepeated |= single.isOfLastGroup;
            }
            for (const auto& [ingredient, energy] : single.order.baseIngredientEnergy)
                if (energy > 0) ingredients.insert(ingredient);
            singles_.push_back(std::move(single));
        }
        ingredients_.assign(ingredients.begin(), ingredients.end());
    }

    // Starting the second item behind the first gives each pair once and no item paired with
    // itself: four singles make at most 4 + 6 = 10 orders. Equal energies are sorted by items, so
    // the pool does not depend on the order of the candidates.
    void fillPool(const History& history) {
        const int count = singles_.size();
        for (int first = 0; first < count; ++first) {
            addToPool(singles_[first].order, {first}, history);
            for (int second = first + 1; second < count; ++second)
                addToPool(merge(singles_[first].order, singles_[second].order), {first, second}, history);
        }
        std::sort(pool_.begin(), pool_.end(), [](const Choice& a, const Choice& b) {
            return std::tie(a.order.energy, a.order.items) < std::tie(b.order.energy, b.order.items);
        });
    }

    // Expects b to be a single, since only its first item is taken over. A price too large for an
    // int becomes -1, and addToPool then drops the pair.
    static Order merge(const Order& a, const Order& b) {
        Order both = a;
        both.items.push_back(b.items.front());
        std::sort(both.items.begin(), both.items.end());
        both.energy += b.energy;
        both.price = toMedals(a.price + static_cast<double>(b.price));
        for (const auto& [ingredient, energy] : b.baseIngredientEnergy)
            both.baseIngredientEnergy[ingredient] += energy;
        return both;
    }

    void addToPool(Order order, std::vector<int> singles, const History& history) {
        if (!isUsable(order)) return;
        Choice choice{.order = std::move(order), .singles = std::move(singles)};
        // Stored in the order of ingredients_, with 0 for those not used, so that draw and
        // isVaried can add up by position.
        for (const ItemID ingredient : ingredients_) {
            const auto energy = choice.order.baseIngredientEnergy.find(ingredient);
            choice.ingredients.push_back(energy == choice.order.baseIngredientEnergy.end() ? 0
                                                                                           : energy->second);
        }
        std::size_t ingredients = 0;
        for (const int single : choice.singles) {
            choice.isRepeated |= singles_[single].isRepeated;
            ingredients += singles_[single].order.baseIngredientEnergy.size();
        }
        // An ingredient in both items is one entry in the merged map: two entries and two entries
        // that merge into three mean that one is shared.
        choice.sharesIngredient = ingredients > choice.order.baseIngredientEnergy.size();
        // Whole lists are compared, so the lists in history must be ascending like those of
        // makeOrder and merge.
        choice.isOfLastGroup = !history.empty() && contains(history.back(), choice.order.items);
        pool_.push_back(std::move(choice));
    }

    // --- The search.

    bool chooseNext(const Stock& stock, double energy) {
        ++steps_;
        if (chosenCount() == kGroupOrders) return energy >= least_ && energy <= most_;
        for (const Choice* choice : draw(stock, energy)) {
            // Once the budget is spent, the calls further up stop here too as soon as they resume,
            // which ends the search at this relaxation.
            if (steps_ >= settings_.searchBudget) return false;
            Stock rest = stock;
            generator_.reserve(choice->order, rest);
            choose(*choice);
            if (chooseNext(rest, energy + choice->order.energy)) return true;
            takeBack();
        }
        return false;
    }

    // Some of the orders that may come next, the likeliest first.
    std::vector<const Choice*> draw(const Stock& stock, double energy) {
        Step step{stock, energy, std::vector<double>(ingredients_.size()),
                  std::vector<double>(singles_.size(), -1)};
        for (const Choice* choice : chosen_)
            for (std::size_t i = 0; i < ingredients_.size(); ++i)
                step.ingredients[i] += choice->ingredients[i];

        const auto [low, high] = nextEnergies(energy);
        std::vector<std::pair<double, const Choice*>> drawn;
        auto choice =
            std::lower_bound(pool_.begin(), pool_.end(), low,
                             [](const Choice& order, double least) { return order.order.energy < least; });
        for (; choice != pool_.end() && choice->order.energy <= high; ++choice) {
            if (!mayFollow(*choice, step)) continue;
            const double weight =
                generator_.weigh(choice->order, stock, coveredEnergy(*choice, step), choice->isRepeated);
            const double chance = std::clamp(generator_.random_(), kLeastChance, 1 - kLeastChance);
            drawn.emplace_back(-std::log(chance) / std::max(weight, kLeastWeight), &*choice);
        }
        // Only beamWidth orders are tried for this place; the others are not looked at again when
        // these fail.
        const std::size_t count = std::min<std::size_t>(drawn.size(), settings_.beamWidth);
        std::partial_sort(drawn.begin(), drawn.begin() + count, drawn.end());
        std::vector<const Choice*> choices;
        for (std::size_t i = 0; i < count; ++i) choices.push_back(drawn[i].second);
        return choices;
    }

    // The smallest and the largest order for a place. Of any size, the dearest are left for the last places.
    std::pair<double, double> slotEnergies(int slot) const {
        // With any sizes, the first place may take up to the seventh order from the end and the
        // last place up to the final one, so enough dearer orders remain. This needs a pool of at
        // least seven, which find has checked.
        if (relaxation_ == kAnySizes) return {0, std::prev(pool_.end(), kGroupOrders - slot)->order.energy};
        // With a target of 600, a fraction of 0.06 gives 36, and a tolerance of 0.15 widens that
        // to 30.6 to 41.4.
        const double energy = target_ * settings_.slotFractions[slot];
        return {energy * (1 - settings_.slotTolerance), energy * (1 + settings_.slotTolerance)};
    }

    // What the next order may cost. Orders never get smaller.
    std::pair<double, double> nextEnergies(double energy) const {
        const auto [smallest, largest] = slotEnergies(chosenCount());
        const double last = chosen_.empty() ? 0 : chosen_.back()->order.energy;
        return {std::max(smallest, last), std::min(largest, most_ - energy)};
    }

    bool mayFollow(const Choice& choice, const Step& step) const {
        // The range begins at the energy of the last order, so that order itself would come up
        // again. Comparing addresses works because chosen_ points into the pool.
        if (contains(chosen_, &choice)) return false;
        if (relaxation_ <= kMayRepeatLastGroup && !isVaried(choice, step)) return false;
        if (relaxation_ == kStrict && repeatsLastGroup(choice)) return false;
        return leavesRoom(choice.order.energy, step.energy);
    }

    bool isVaried(const Choice& choice, const Step& step) const {
        for (const int single : choice.singles)
            if (singles_[single].uses >= settings_.maxItemRepeats) return false;

        const bool isLast = chosenCount() == kGroupOrders - 1;
        const int wanted = std::min(settings_.minDistinctIngredients, static_cast<int>(ingredients_.size()));
        // With fewer ingredients than wanted the share limit is dropped: of two ingredients one
        // always has at least half, which a limit of 0.4 would refuse every time.
        const bool hasShares = wanted == settings_.minDistinctIngredients;
        // Before the last order, shares are measured against the largest total allowed: 0.4 of 648
        // is 259.2, and an ingredient above that would be over the limit in any finished group.
        // The last order is measured against the true total.
        const double most =
            (isLast ? step.energy + choice.order.energy : most_) * settings_.maxIngredientShare;
        int distinct = 0;
        for (std::size_t i = 0; i < ingredients_.size(); ++i) {
            const double energy = step.ingredients[i] + choice.ingredients[i];
            if (hasShares && energy > most) return false;
            distinct += energy > 0;
        }
        return !isLast || distinct >= wanted;
    }

    bool repeatsLastGroup(const Choice& choice) const {
        const int shared = std::ranges::count_if(
            singles_, [](const Single& single) { return single.isOfLastGroup && single.uses > 0; });
        // Items already used in this group are in the first count, so only those not yet used are
        // added; an item in two orders counts once.
        const int added = std::ranges::count_if(choice.singles, [&](int single) {
            return singles_[single].isOfLastGroup && singles_[single].uses == 0;
        });
        return choice.isOfLastGroup || shared + added > settings_.maxSharedWithLastGroup;
    }

    // Whether those behind an order can still make up the group's energy.
    bool leavesRoom(double orderEnergy, double energy) const {
        const int later = chosenCount() + 1;
        double least = energy + orderEnergy, most = least;
        for (int slot = later; slot < kGroupOrders; ++slot) {
            const auto [smallest, largest] = slotEnergies(slot);
            least += std::max(smallest, orderEnergy);
            most += largest;
        }
        return least <= most_ && most >= least_;
    }

    // How much of an order the stock saves. Two items add up, unless they want the same things.
    double coveredEnergy(const Choice& choice, Step& step) {
        double sum = 0;
        bool isEachCovered = true;
        for (const int single : choice.singles) {
            double& covered = step.covers[single];
            if (covered < 0) covered = coveredEnergy(singles_[single].order, step.stock);
            sum += covered;
            isEachCovered &= covered > 0;
        }
        // The savings of two items that share an ingredient may count the same stock twice, so the
        // pair is tried as a whole. If one of them saves nothing, the sum stands.
        return choice.sharesIngredient && isEachCovered ? coveredEnergy(choice.order, step.stock) : sum;
    }

    double coveredEnergy(const Order& order, const Stock& stock) {
        if (stock.counts.empty() && stock.prepared.empty()) return 0;
        // reserve takes things out, so it works on a copy and leaves the real stock as it was.
        trial_ = stock;
        return generator_.reserve(order, trial_);
    }

    // --- What is chosen.

    int chosenCount() const { return chosen_.size(); }

    void choose(const Choice& choice) {
        chosen_.push_back(&choice);
        for (const int single : choice.singles) ++singles_[single].uses;
    }

    // Undoes the latest choose. The use counts must follow chosen_ exactly, as isVaried and
    // repeatsLastGroup rely on them.
    void takeBack() {
        for (const int single : chosen_.back()->singles) --singles_[single].uses;
        chosen_.pop_back();
    }

    double chosenEnergy() const {
        double energy = 0;
        for (const Choice* choice : chosen_) energy += choice->order.energy;
        return energy;
    }

    // Copies the orders, so the result stays valid after the Search and its pool are gone.
    Result answer() const {
        Result result{
            .orders = {}, .energy = chosenEnergy(), .relaxation = relaxation_, .searchCalls = searchCalls_};
        for (const Choice* choice : chosen_) result.orders.push_back(choice->order);
        return result;
    }

    const LeaderboardOrderGenerator& generator_;
    const Settings& settings_;
    const double target_, least_, most_;

    std::vector<Single> singles_;
    std::vector<ItemID> ingredients_;  // that the singles are made of
    // chosen_ and draw hold pointers into this, so it must not change once fillPool is done.
    std::vector<Choice> pool_;         // by energy

    Relaxation relaxation_ = kStrict;
    int steps_ = 0;        // of this relaxation
    int searchCalls_ = 0;  // of all
    std::vector<const Choice*> chosen_;
    Stock trial_;
};

// Group 7 is the second place of the second cycle: 600 * 1.15 * 1.2 = 828 with the default
// settings. From group 16 on, the last cycle multiplier stays. An answer of 0 means that there is
// no target.
double LeaderboardOrderGenerator::getTarget(const Settings& settings, int group) {
    const auto& places = settings.groupMultipliers;
    const auto& cycles = settings.cycleMultipliers;
    if (group < 1 || places.size() != kCycleGroups || cycles.size() != kCycles) return 0;
    const std::size_t number = static_cast<std::size_t>(group) - 1;
    return settings.baseEnergy * places[number % kCycleGroups] *
           cycles[std::min(number / kCycleGroups, kCycles - 1)];
}

LeaderboardOrderGenerator::Result LeaderboardOrderGenerator::generate(const std::vector<int>& candidates,
                                                                      const Stock& stock,
                                                                      const History& history, int group,
                                                                      double minimumEnergy) const {
    const double target = getTarget(settings_, group);
    // slotEnergies reads one fraction for each place without checking, so their number must be
    // right here.
    if (target <= 0 || settings_.slotFractions.size() != kGroupOrders) return {};
    return Search(*this, candidates, history, target, minimumEnergy).find(stock);
}

LeaderboardOrderGenerator::Result LeaderboardOrderGenerator::generateAlways(
    const std::vector<int>& candidates, const Stock& stock, const History& history, int group,
    double minimumEnergy) const {
    double target = getTarget(settings_, group);
    if (target <= 0 || settings_.slotFractions.size() != kGroupOrders) return {};
    for (int doubling = 0; doubling <= kDoublings; ++doubling, target *= 2) {
        const Result result = Search(*this, candidates, history, target, minimumEnergy).find(stock);
        if (!result.orders.empty()) return result;
    }
    // By now the target has been doubled eleven times, to 2048 times the first, so that even very
    // costly orders get into the pool. repeat ignores the lower bound and needs just one usable
    // order.
    return Search(*this, candidates, history, target, minimumEnergy).repeat();
}

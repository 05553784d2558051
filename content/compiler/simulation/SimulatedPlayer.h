#pragma once

#include <array>
#include <string>
#include <vector>

#include "data/UserData.h"
#include "data/events/MergeSaleData.h"
#include "data/merge/MergeRules.h"
#include "data/merge/MergeTilePageData.h"

namespace pack {

// What an order level has cost a player, and what it brought.
struct SimulatedLevel {
    int level = 0;
    int energy = 0;
    int coins = 0;
    double playMinutes = 0;
    double waitMinutes = 0;
    int fullest = 0;    // tiles that were taken at once
    int idle = 0;       // how often there was energy left and nothing useful to do
    double hours = 0;   // on the clock since the first start, at its end
    int buildings = 0;  // finished by then, over all restaurants
    int restaurant = 0;
};

enum LiveEvent : int {
    kEventMissions,
    kEventSeason,
    kEventParty,
    kEventGarden,
    kEventLeaderboard,
    kEventFire,
    kEventChain,
    kEventEnergySale,
    kEventOffers,  // one for each
    kEventCount = kEventOffers + std::size(kMergeSales)
};
constexpr LiveEvent offerOf(MergeSaleType type) {
    return static_cast<LiveEvent>(kEventOffers + (type - kMergeSaleBegin));
}

// A week of the mini-merge event. Its plants are counted in seeds.
struct GardenWeek {
    int orderLevel = 0;  // when it began
    double begin = 0;
    int fromOrders = 0, fromGenerators = 0;
    double daysToFill = 0;  // until its book was full; 0 while it is not
};

// How often the player has seen a live event begin, pay, and end.
struct LiveEventCount {
    int begun = 0, paid = 0, ended = 0;
    bool isOn = false;
};

// Somebody who knows only the rules: plays on the game's own records, serves every order, builds whenever the
// coins allow it, and visits the live events. Moves the engine's clock. The records are the one player's of
// this process.
class SimulatedPlayer {
public:
    // The wall clock, a time server that has just answered so, and chance that repeats. To be called first.
    static void begin(const char* localTime, int seed);

    // A first start, unless the folder has a save.
    explicit SimulatedPlayer(const std::string& saveFolder, int testGroup = 1);
    ~SimulatedPlayer();

    void buysOffers() { buys_ = true; }

    // Plays to the end of the order level, or for so many seconds on the clock. False when nothing leads on.
    bool playLevel();
    bool playFor(double seconds);
    // A whole day of somebody eager: awake for 15 hours, in which he sits down ten times for 20 minutes,
    // and pays for the first refill of energy.
    bool playDay();
    // Comes back so many days after his first start, unless they are over.
    void rest(int days);
    // Plays until a customer can have all that he wants, and leaves him waiting.
    bool playUntilReadyToServe();
    // Whether a garden's book can be filled with nothing but the seeds that come with it.
    bool fillsGardenAtOnce();

    const SimulatedLevel& level() const { return level_; }   // that is being played
    const std::string& deadEnd() const { return deadEnd_; }  // where it came to an end, and for want of what
    const LiveEventCount& event(LiveEvent event) const { return events_[event]; }
    const std::vector<GardenWeek>& gardens() const { return gardens_; }

private:
    bool play();  // one move, or a wait
    bool moves();
    void pass(double seconds);
    void spend(double seconds);  // of playing
    bool wait();

    // --- Moves, each of which answers whether it was made
    bool canServe(MergeOrderData* order) const;
    bool serve();
    bool raiseLevel();
    bool build();
    bool watchRipen();
    bool burstBubble();
    bool isTired() const;
    bool followPlan();
    bool tap(MergeItemData* item);
    bool produce(MergeItemData* generator);
    bool drag(MergeItemData* item, MergeItemData* target);
    bool takeReward();
    bool refill();
    bool visitEvents();

    void visitMissions();
    void visitSeason();
    void visitParty();
    void visitGarden();
    void visitLeaderboard();
    void visitChain();
    void visitOffers();
    void watchEvents();
    void receive(LiveEvent event, const engine::Vector<Reward*>& rewards);
    bool buy(LiveEvent event, int productID);
    void arrive(const engine::Vector<Reward*>& rewards);

    UserData& user_;
    MergeData& merge_;
    MergeTilePageData& page_;
    MergeRules rules_;
    SimulatedLevel level_;
    double start_, lastProgress_, nextVisit_ = 0;
    std::string deadEnd_;
    std::array<LiveEventCount, kEventCount> events_;
    std::vector<GardenWeek> gardens_;
    int dearestRefill_ = 0;  // in diamonds
    bool buys_ = false;
};

}  // namespace pack

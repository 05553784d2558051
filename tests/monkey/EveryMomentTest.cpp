/*
 * A random player uses the whole game while its save files are copied into memory after frames
 * that change something lasting. When the play is over, the copies are put back on the disk and
 * loaded one after another, and an Estate counts from each what he holds and may still claim.
 * Between two neighbours nothing may vanish unless something else was gained, apart from the
 * listed gifts and returns from an absence. play() must come before expectNothingLost(), which
 * reads the moments it has gathered, and whatever he is to start with must be earned before play()
 * saves and reloads the game.
 */
#include <algorithm>
#include <map>
#include <memory>

#include "data/Current.h"
#include "data/events/AdData.h"
#include "data/events/EndlessSaleData.h"
#include "data/events/MergeEnergyStoreData.h"
#include "data/events/MissionData.h"
#include "data/events/SeasonPassData.h"
#include "data/merge/LeaderboardData.h"
#include "data/merge/MergeInventoryData.h"
#include "data/merge/MergeItemCollection.h"
#include "data/merge/MergeOrderManager.h"
#include "data/merge/MergeStoreData.h"
#include "data/merge/MergeTempInventoryData.h"
#include "data/merge/MergeTilePageData.h"
#include "data/merge/MiniMergeData.h"
#include "data/merge/PinataPartyData.h"
#include "data/player/EnergyData.h"
#include "data/player/RestaurantBuildData.h"
#include "debug/SampleRound.h"
#include "engine/base/Clock.h"
#include "engine/files/Files.h"
#include "engine/input/EventDispatcher.h"
#include "framework/coding/Changes.h"
#include "framework/coding/SaveSet.h"
#include "framework/date/TDDate.h"
#include "liveops/minimerge/MiniMergeMainAlert.h"
#include "monkey/PhoneFixture.h"
#include "platform/IAPCallback.h"
#include "player/AutoPlayer.h"
#include "restaurant/RestaurantRateAlert.h"
#include "settings/QuitGameAlert.h"
#include "support/SavedRecords.h"

using namespace engine;
using namespace tandrel2d;

namespace {

// At one absence in 40 deeds, a play of this length has about 25 of them.
constexpr int kDeeds = 1000;
constexpr int kEnough = 5;        // taps on one kind of button
constexpr int kDeedsInARow = 40;  // before he is away for a while, more or less
constexpr int kMomentsPerCheck = 10;
constexpr float kLongestLook = 0.5f, kPatience = 10;
// Tapped when the screen has taken no input for the whole of kPatience, to get past whatever waits
// for a touch.
constexpr Vec2 kNowhere{5, 5};
constexpr IAPProductID kDiamonds = 1, kSuperPass = 502;

using Amounts = std::map<std::string, int64_t>;

// Works for rewards and for items on the board alike, so both count under one name: ID 201 at
// level 3 is "item 201_3" whether claimable or held.
template <class Item>
std::string nameOfItem(const Item* item) {
    return "item " + std::to_string(item->getItemID()) + '_' + std::to_string(item->getItemLevel());
}

// What is given away, or for time alone.
struct Gift {
    // Both are beginnings that expectNothingLost() compares with starts_with. An empty deed fits
    // whatever he did, and "item 201" fits that item at each of its levels.
    const char *deed, *given;
};
constexpr Gift kGifts[] = {{"ItemInfoDeleteButton", "item"},
                           {"ItemInfoSkipButton", "diamonds"},
                           {"CommonDiamondsItem on MergeGameLayer", "diamonds"},
                           {"", "cooking boost"},
                           {"item 201", "item 201"},  // more charges for a generator
                           {"item 409", "item 409"}};

// What there is less of, while there is more of nothing. Events add bats and seeds to whatever the player
// does.
Amounts lossBetween(const Amounts& before, const Amounts& after) {
    // A kind missing on one side counts as 0 there. From 10 coins and 5 energy to 7 coins and 5
    // energy the answer is coins -3; had an item come in as well, the answer would be empty, as
    // that is taken for a trade. A gain of bats or seeds does not count as a trade, but a loss of
    // them is still reported.
    Amounts changes = after;
    for (const auto& [kind, amount] : before) changes[kind] -= amount;
    Amounts lost;
    for (const auto& [kind, change] : changes) {
        if (change > 0 && kind != "bats" && kind != "seeds") return {};
        if (change < 0) lost[kind] = change;
    }
    return lost;
}

// --- All that the current player has or may still claim ---

class Estate {
public:
    Estate() {
        // Comes first, so that the counts below see what the passing of time has already ended or
        // renewed, and not a state that the next question would change.
        settleTime();
        addAmounts();
        addItems();
        addClaims();
        addEvents();
    }
    Amounts amounts;

private:
    void add(const Vector<Reward*>& rewards);
    void add(MergeItemData* item);
    void addAll(const Vector<MergeItemData*>& items) {
        for (MergeItemData* const item : items) add(item);
    }
    template <class Key>
    void addAll(const Map<Key, MergeItemData*>& items) {
        for (const auto& [key, item] : items) add(item);
    }
    static void settleTime();
    void addAmounts();
    void addItems();
    void addClaims();
    void addEvents();
    void addGarden();
};

void Estate::add(const Vector<Reward*>& rewards) {
    for (const Reward* const reward : rewards) {
        const auto kind = [&]() -> std::string {
            switch (reward->getType()) {
                case kRewardCoin: return "coins";
                case kRewardDiamond: return "diamonds";
                case kRewardEnergy: return "energy";
                case kRewardCookingBoost: return "cooking boost";
                case kRewardItem: return nameOfItem(reward);
                // Whatever type has no case above is added up under this one name.
                default: return "season points";
            }
        };
        amounts[kind()] += reward->getCount();
    }
}

// With all that it holds. What lies in a bubble or behind a lock is not his.
void Estate::add(MergeItemData* item) {
    // Opening a bubble or a lock therefore shows as a gain, while one that disappears unopened is
    // no loss.
    if (item->isItemBubble() || item->isLocked()) return;
    ++amounts[nameOfItem(item)];
    // A pot at work counts as its dish and no longer as its ingredients, so the same food is not
    // counted twice. Dishes and ingredients come through here again with all that they hold
    // themselves.
    if (item->isCooking() || item->isCookDone()) add(item->getDishItem());
    else addAll(item->getIngredientItems());
    addAll(item->getItemRewards());
    addAll(item->getExtraRewards());
}

// What the time alone ends or renews, whenever the game next asks.
void Estate::settleTime() {
    current::leaderboard().checkFinished();
    current::store().refreshItems(false);
    current::store().refreshSpecials();
}

void Estate::addAmounts() {
    // Balances are turned into rewards so that they share their names with claims. With 100 coins
    // held and 50 unclaimed the sum is 150, and it is still 150 after claiming.
    for (const ValueData* const amount : std::initializer_list<ValueData*>{
             &current::coins(), &current::diamonds(), &current::energy(), &current::cookingBoost()})
        add(Vector<Reward*>{Reward::create(amount->getRewardType(), amount->getRealValue())});
}

void Estate::addItems() {
    // An item that moves between the board, the inventory and the queue stays in the same sum, so
    // moving it is neither loss nor gain.
    addAll(current::page().getItemDatas());
    addAll(current::inventory().getItemDatas());
    addAll(current::inventory().getProduceItemDatas());
    addAll(current::queue().getItemDatas());
    // A bought slot shows as a gain, which balances what was paid for it.
    amounts["slots"] = current::inventory().getCapacity();
}

void Estate::addClaims() {
    const RestaurantBuildData& built = current::restaurants();
    // One number that grows with progress: restaurant 2, chest 3, step 4 gives 20304, and chest 4
    // at step 0 gives 20400. Going on to the next chest is thus no loss, even if the step starts
    // again at 0, as long as chest and step stay below 100.
    amounts["build steps"] = 10000 * built.getRestaurantID() + 100 * built.getChestID() + built.getStep();
    add(built.getUnclaimChestRewards());
    // Counted only while the level can be claimed; afterwards the rewards themselves must have
    // arrived.
    if (current::orders().checkUpgrade())
        add(current::merge().getCookLevelRewards(current::merge().getOrderLevel()));
    amounts["pages of the book"] = current::itemCollection().getUnclaimedRewardCount();
    // Counts as 1 while the price is below one diamond, so using up the free refill has to bring
    // something in.
    amounts["free refills"] = current::merge().getEnergyStoreData()->getEnergyDiamonds() < 1;
    for (const VideoAdType type :
         {kVideoAdSpin, kVideoAdEnergyStore, kVideoAdStoreRefresh, kVideoAdUnlockBubble, kVideoAdFreeDiamonds,
          kVideoAdStoreSpecial, kVideoAdRechargeProducer})
        amounts["videos"] += current::ads().getVideoAdData(type)->getRemainCount();
    // Relies on a null answer for the first index past the end.
    for (int i = 0; const MergeStoreItem* const offer = current::store().getStoreItem(i); ++i)
        amounts["offers"] += offer->getRemainCount();
    for (int i = 0; const MergeStoreItem* const offer = current::store().getSpecialItem(i); ++i)
        amounts["offers"] += offer->getRemainCount();
    // Bought but not yet handed over. Counting these rewards as his makes a purchase whole from
    // the moment it waits here.
    for (IAPTransaction* const purchase : DataManager::sharedAppPurchase()->getWaiting())
        add(purchase->getRewards());
}

// Of an event that is over only what it still owes.
void Estate::addEvents() {
    add(current::missions().getUnclaimedRewards());
    add(current::seasonPass().getUnclaimedRewards());
    amounts["season boxes"] = current::seasonPass().getEndlessBoxCount();
    PinataPartyData& party = current::pinataParty();
    if (!party.isExpired()) amounts["bats"] = party.getPointCount() + party.getSmashCount();
    else if (party.isActive()) add(party.getUnclimedRewards());
    addGarden();
    EndlessSaleData& sale = current::endlessSale();
    // Counts the steps still to be taken: at index 3 of 10 there are 7 left. A step that moves on
    // without giving anything shows as a loss.
    if (!sale.isExpired()) amounts["steps of the sale"] = sale.getMaxIndex() - sale.getIndex();
    const LeaderboardData& ranking = current::leaderboard();
    if (ranking.isActive()) amounts["medals"] = ranking.getMedals();
    else if (ranking.getState() == kLeaderboardFinished) add(ranking.getRankRewards());
    // Asked in either state of the ranking, since star rewards are claimed apart from the rank's.
    for (const int stars : {1, 3, 5})
        if (ranking.canClaimStarReward(ranking.getRound(), stars)) add(ranking.getStarRewards(stars));
}

void Estate::addGarden() {
    MiniMergeData& garden = current::miniMerge();
    if (!garden.isActive()) return;
    // Once the time is up, the garden's items and seeds no longer count, only the rewards it still
    // owes.
    if (garden.isExpired()) return add(garden.getUnclimedRewards());
    addAll(garden.getTilePageData()->getItemDatas());
    amounts["seeds"] = garden.getItemCount();
    // The full reward counts as one page more: 3 unclaimed items and a claimable full reward make
    // 4.
    for (const ItemID id : MiniMergeData::getCollectionItemIDs())
        amounts["pages of the garden's book"] +=
            garden.getUnclaimedItemCount(id) + garden.canClaimItemFullReward(id);
}

// --- The play ---

// Somebody curious plays with all events at work: he taps whatever he sees, first what he knows least, and
// serves, builds and gardens in between, and now and then he is away for hours or days. After every frame
// that changes something the game could end: its save is kept, and loaded when the play is over.
//
// MONKEY_SEED gives him other luck, MONKEY_STEPS a longer play.
class EveryMoment : public PhoneFixture {
protected:
    EveryMoment() {
        // Runs at the end of each frame, also during the preparations; keep() ignores those until
        // isPlaying_ is set.
        app_.didEnd = [this] { keep(); };
    }
    void SetUp() override {
        PhoneFixture::SetUp();
        ASSERT_TRUE(Clock::shared().startAt("2026-09-11 10:00:00"));  // a Friday: every event may run
        Random::shared().seed(setting("MONKEY_SEED", 1));
        latePlayer();
        finishGuides();
        DataManager::sharedAppInfo()->setRatedRestaurantID(RestaurantRateAlert::kNeverAgain);
        current::energy().init(5000);
        current::diamonds().init(5000);
        startEvents();
    }

    static void earn();
    void play();
    void expectNothingLost();

private:
    struct Watched : GameApplication {
        void frameDidEnd() override { didEnd(); }
        std::function<void()> didEnd;
    };
    using SaveFiles = std::map<std::string, std::shared_ptr<const std::string>>;
    // The map holds shared pointers, so a moment costs memory only for the files that changed; the
    // others are shared with its neighbours.
    struct Moment {
        std::string time, deed;  // the latest
        SaveFiles files;
        bool isReturn;  // only the time has changed since the one before
    };

    static bool isAnswered();
    static void cookAhead();
    static std::string nameAt(Vec2 place);
    MenuItem* leastKnown(Node* front);
    void act();
    void playGarden(const MergeTilePageLayer& board);
    void stayAway();
    void keep();
    void addMoment(bool isReturn);
    static void markAll();
    std::string readSaves();
    void expectAllMarked();
    std::string saveFolder() const { return folder.path() + "Data/"; }

    Watched app_;
    AutoPlayer player_;
    // Counts taps by button and window together. It is never cleared, so curiosity wears off in
    // the course of a play.
    std::map<std::string, int> known_;
    // The name of the latest deed. Frames that follow are recorded under it until the next one,
    // and kGifts is matched against it.
    std::string deed_;
    bool isPlaying_ = false;
    unsigned changes_ = 0;
    SaveFiles files_;  // as they are now
    std::vector<Moment> moments_;
};

// Something to claim everywhere.
void EveryMoment::earn() {
    for (const IAPProductID product : {kSuperPass, kDiamonds})
        IAPCallback::purchaseCompleted(IAPTransaction::create("early " + std::to_string(product), product));
    // Adds just what the current level still needs, over and over, until the top level is reached.
    SeasonPassData& season = current::seasonPass();
    while (season.getCurrentLevel() < season.getMaxLevel()) season.addExp(season.getLevelNeedExp());
    // Fills the tasks of the first three days to their targets but claims nothing, so the rewards
    // are still open when the play begins.
    for (int day = 1; day <= 3; ++day)
        for (MissionTask* const task : current::missions().getMissionGroup(day)->getMissions())
            task->collect(task->getTarget());
    current::pinataParty().addPointCount(300);
    for (int level = 1; level < 6; ++level) {
        current::miniMerge().addItem(level, 2);
        current::miniMerge().checkItemCollection(kItemMiniMerge, level, kCollectionCollected);
    }
}

// What the customers wait for lies in his inventory.
void EveryMoment::cookAhead() {
    for (const MergeOrderData* const order : current::orders().getOrderDatas())
        for (const MergeOrderItem* const wanted : order->getOrderItems())
            for (int i = wanted->getUncollectCount(); i > 0; --i) {
                // A slot is added before each item, so a full inventory cannot turn the dish away.
                // An order for 3 with 1 collected brings 2.
                current::inventory().unlockNewSlot();
                current::inventory().pushItem(
                    MergeItemData::create(wanted->getItemID(), wanted->getItemLevel()));
            }
}

bool EveryMoment::isAnswered() {
    // An open window alone decides; the screen beneath it is not asked. Without a window there
    // must be a main screen, which is null while scenes change, and either that screen or a guide
    // must take touches.
    if (const auto* const window = seen<AlertBoard>()) return window->isEnabled();
    return mainScreen() && (mainScreen()->isLayerEnabled() || seen<MergeGuideLayer>());
}

// A button in front of the kind that he has tapped least; null when he knows them all.
MenuItem* EveryMoment::leastKnown(Node* front) {
    std::map<std::string, Vector<MenuItem*>> kinds;
    for (MenuItem* const button : buttonsOn(front))
        kinds[nameOf(button) + " on " + nameOf(front)].append(button);
    // A kind not seen before gets an entry of 0 here, so new buttons come before all those already
    // tapped.
    const auto taps = [this](const auto& kind) { return known_[kind.first]; };
    const auto least = std::ranges::min_element(kinds, {}, taps);
    if (least == kinds.end() || taps(*least) >= kEnough) return nullptr;
    // Sets the name of the deed and counts the tap in one go. The name must be in place before the
    // tap, as the frames after it are recorded under it.
    ++known_[deed_ = least->first];
    return least->second.random();
}

// The place has to be the middle of something, within one unit. Items get the name that
// nameOfItem() gives, so a tap on a generator reads like "item 201_1 on MergeGameLayer" and fits
// its entry in kGifts.
std::string EveryMoment::nameAt(Vec2 place) {
    const auto isThere = [place](const Node* node) {
        return NodeUtil::convertToWorldSpace(node).distance(place) < 1;
    };
    for (const MenuItem* const button : buttonsOn(mainScreen()))
        if (isThere(button)) return nameOf(button);
    for (const MergeItemNode* const node : find<MergeItemNode>(mainScreen()))
        if (isThere(node)) return nameOfItem(node->getItemData());
    return "something";
}

void EveryMoment::act() {
    // Decided before any button is looked at, so leastKnown() never picks one on this alert.
    if (seen<QuitGameAlert>()) return Director::shared().events().keyReleased(KeyCode::Back);
    if (kitchen() && oneIn(10)) cookAhead();
    Node* const window = seen<AlertBoard>();
    Node* const front = window ? window : mainScreen();
    // Three times in four he gardens; otherwise the alert is treated like other windows, so its
    // buttons get tapped too.
    if (dynamic_cast<MiniMergeMainAlert*>(window) && !oneIn(4))
        return playGarden(*find<MergeTilePageLayer>(window).first());
    // A guide keeps him from exploring. With a window open he always tries its buttons, on a bare
    // screen only one time in three. When nothing new is left, the automatic player chooses the
    // move.
    const bool isCurious = !seen<MergeGuideLayer>() && (window || oneIn(3));
    if (const MenuItem* const button = isCurious ? leastKnown(front) : nullptr)
        return tap(NodeUtil::convertToWorldSpace(button));
    const AutoPlayer::Move move = player_.next();
    // Named before the move is made, since it may remove the very node that gives the name.
    if (move.kind != AutoPlayer::Move::None) deed_ = nameAt(move.from) + " on " + nameOf(front);
    GameFixture::play(move);
}

// Merges what he can, and else brings on what waits for a tile.
void EveryMoment::playGarden(const MergeTilePageLayer& board) {
    deed_ = "gardening";
    const auto nodeOf = [&](const MergeItemData* item) {
        return board.getMergeItemNode(item->getRow(), item->getCol());
    };
    // Drags the first pair that fits and returns at once, because the merge changes the map being
    // walked. Only the dragged item must be unlocked; the target may be locked if canMerge()
    // agrees.
    for (const auto& [key, item] : board.getPageData()->getItemDatas())
        for (const auto& [otherKey, other] : board.getPageData()->getItemDatas())
            if (item != other && !item->isLocked() && item->canMerge(other))
                return drag(nodeOf(item), nodeOf(other));
    if (const Node* const waiting = seen<MiniMergeInventoryItem>())
        tap(NodeUtil::convertToWorldSpace(waiting));
}

// What is over by then still pays what it owes.
void EveryMoment::stayAway() {
    constexpr int kHours[] = {2, 10, 24, 60};
    deed_ = "an absence";
    leaveApp();
    // Records what leaving has changed while the clock still shows the old time. Otherwise it
    // would be mixed up with what the hours away bring about.
    keep();
    Clock::shared().advance(kHours[below(4)] * kSecondsPerHour);
    // The same files under a later time. What differs between the two is due to the clock alone,
    // and expectNothingLost() excuses that.
    addMoment(true);
    comeBack();
}

void EveryMoment::play() {
    Estate();  // some records are made when they are first asked for
    markAll();
    // Saving, forgetting and loading makes the play start from what the disk holds, not from
    // values that exist only in memory.
    DataManager::saveDataManager();
    DataManager::forget();  // with what the fixture has given him in its own way
    DataManager::loadGame();
    markAll();
    // Set only now, so the frames of the preparations leave no moments behind.
    isPlaying_ = true;
    for (int deeds = setting("MONKEY_STEPS", kDeeds); deeds > 0; --deeds) {
        // Only after a first full wait does he tap nowhere; if a second one also passes, the play
        // fails and names the last deed.
        if (!until(isAnswered, kPatience)) tap(kNowhere);  // he was typing, or looked on
        ASSERT_TRUE(until(isAnswered, kPatience)) << "after " << deed_;
        oneIn(kDeedsInARow) ? stayAway() : act();
        wait(kLongestLook * Random::shared().unitFloat());
    }
    isPlaying_ = false;
}

// --- The moments ---

void EveryMoment::markAll() {
    // Makes the next save write each record, whether or not it was marked by whoever changed it.
    for (SavedRecord* const record : savedRecords()) record->dataChanged();
}

// Answers which file that was there has changed.
std::string EveryMoment::readSaves() {
    // The save must be finished before the folder is read, so that files_ shows the game as it is
    // at this frame.
    DataManager::saveDataManager();
    SaveSet::finish();
    std::string changed;
    for (const auto& entry : std::filesystem::directory_iterator(saveFolder())) {
        if (!entry.is_regular_file()) continue;
        std::string bytes = *Files::shared().read(entry.path().string());
        auto& kept = files_[entry.path().filename()];
        // An unchanged file keeps its old pointer. expectNothingLost() compares pointers, not
        // bytes, to see what it must write.
        if (kept && *kept == bytes) continue;
        // A file seen for the first time is kept but not reported. If several have changed, the
        // last one read is named.
        if (kept) changed = entry.path().filename();
        kept = std::make_shared<const std::string>(std::move(bytes));
    }
    return changed;
}

// What changes without its mark is never saved.
void EveryMoment::expectAllMarked() {
    // keep() has just saved all that was marked. Marking everything and saving again must
    // therefore give the same bytes; a file that differs holds a record that changed without
    // telling anyone.
    markAll();
    EXPECT_EQ(readSaves(), "") << "has changed without a mark, after " << deed_;
    // Marking everything may itself move the count, and the next frame would then pass for a
    // change.
    changes_ = lastingChanges();
}

void EveryMoment::keep() {
    const unsigned changes = lastingChanges();
    // The count is exchanged only during the play. An equal count means that nothing lasting has
    // happened in this frame, and no moment is added.
    if (!isPlaying_ || std::exchange(changes_, changes) == changes) return;
    readSaves();
    // Done when the number of moments is 0, 10, 20 and so on, after the ordinary save and before
    // the new moment joins.
    if (moments_.size() % kMomentsPerCheck == 0) expectAllMarked();
    addMoment(false);
}

void EveryMoment::addMoment(bool isReturn) {
    const std::tm now = *Clock::toCalendar(static_cast<int64_t>(Clock::shared().wallSeconds()));
    // The text only gives the buffer its size: 19 characters and the closing zero, just what the
    // format below fills.
    char time[] = "2026-10-31 18:30:00";
    std::strftime(time, sizeof time, "%F %T", &now);
    moments_.push_back({time, deed_, files_, isReturn});
}

// Whoever pays, claims or uses something up has what he gets for it in the same moment, or is owed it.
void EveryMoment::expectNothingLost() {
    // Takes the last screen away first, so that none is showing while the data beneath it is
    // forgotten and loaded again.
    show(Node::create());
    ASSERT_FALSE(moments_.empty());
    // Starts without any pointers, so the first moment writes all of its files and later ones only
    // what differs.
    SaveFiles onDisk;
    Amounts before;
    for (const auto& [time, deed, files, isReturn] : moments_) {
        DataManager::forget();
        // The clock and the server date are set before loading, because what has run out depends
        // on them and Estate settles it at once.
        Clock::shared().startAt(time);
        TDDateOnline::setServerDate(TDDate::now());
        for (const auto& [name, bytes] : files)
            if (std::exchange(onDisk[name], bytes) != bytes) {
                ASSERT_TRUE(Files::shared().write(saveFolder() + name, *bytes));
            }
        DataManager::loadGame();
        // For the first moment before is empty, so everything is a gain and nothing can be lost.
        const Amounts now = Estate().amounts, lost = lossBetween(before, now);
        // Exactly one kind may be missing, and one entry must fit both deed and kind. After
        // "ItemInfoDeleteButton on MergeGameLayer" a lost "item 101_2" passes; a loss of coins
        // alone does not.
        const bool isGift =
            lost.size() == 1 && std::ranges::any_of(kGifts, [&](const Gift& gift) {
                return deed.starts_with(gift.deed) && lost.begin()->first.starts_with(gift.given);
            });
        EXPECT_TRUE(lost.empty() || isGift || isReturn)
            << testing::PrintToString(lost) << " for nothing, after " << deed;
        before = now;
    }
}

}  // namespace

TEST_F(EveryMoment, OfAPlayIsWholeOnTheDisk) {
    earn();
    play();
    expectNothingLost();
}

TEST_F(EveryMoment, OfARankingIsWholeOnTheDisk) {
    finishLevels();
    // Four days are left. Two absences of 60 hours make five, so the round can run out in the
    // middle of the play.
    SampleRound{.stars = 5, .secondsLeft = 4 * 86400}.begin();
    play();
    expectNothingLost();
}

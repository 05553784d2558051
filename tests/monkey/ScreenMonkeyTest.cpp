/*
 * Plays the game with seeded random input and turns what looks wrong into test failures. play()
 * picks a start date and a player, then repeats one step: a habit drawn by weight, a pause and a
 * look at the video counts, with a rest() now and then and one at the end. The player's touches go
 * through touch(), which compares what lies behind a window before and after; time goes through
 * pass(), which checks the windows after each slice. rest() clears what stands in front and waits
 * until screen and data agree. Findings meet in blame(), which reports one for a start of the
 * game, until restart() begins the next.
 */
#include <algorithm>
#include <array>
#include <cstdlib>
#include <deque>
#include <iostream>
#include <regex>
#include <set>

#include "common/Constants.h"
#include "data/DataManager.h"
#include "data/events/AdData.h"
#include "data/events/EndlessSaleData.h"
#include "data/merge/MergeData.h"
#include "data/merge/MergeGuideManager.h"
#include "data/merge/MergeOrderManager.h"
#include "data/merge/MergeTilePageData.h"
#include "data/player/EnergyData.h"
#include "data/player/RestaurantBuildData.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/input/EventDispatcher.h"
#include "engine/scene/Transition.h"
#include "framework/event/TDEventCenter.h"
#include "host/VirtualMachine.h"
#include "liveops/minimerge/MiniMergeWindows.h"
#include "merge/inventory/MergeInventoryItem.h"
#include "merge/orders/MergeOrderLayer.h"
#include "monkey/PhoneFixture.h"
#include "platform/AdCallbacks.h"
#include "platform/IAPTransaction.h"
#include "player/AutoPlayer.h"
#include "restaurant/HomeMenuItems.h"
#include "restaurant/RestaurantChoseAlert.h"
#include "restaurant/ViewRestaurantLayer.h"
#include "settings/QuitGameAlert.h"
#include "ui/AlertMenuItem.h"
#include "ui/CommonVideoItem.h"
#include "ui/NodeUtil.h"

using namespace engine;

namespace {

constexpr int kSteps = 500;
constexpr int kRestEvery = 60;  // steps, more or less

// kFrameTime is the longest slice pass() runs before it looks at the windows again; kLookTime is
// the distance between two looks of rest().
constexpr float kFrameTime = 0.05f, kLookTime = 0.1f;
constexpr float kQuiet = 3;          // seconds in which nothing shows itself
constexpr float kPatience = 40;      // with whatever should come to its end
constexpr float kLongestRest = 600;  // for all that opens one after the other
// Near the origin. someItem() falls back on it when there is no item, and leaveWindow() taps it to
// close windows that yield to a tap beside them.
constexpr Vec2 kNowhere{5, 5};
// Finger numbers run from 0 to kFingers - 1 and index fingers_. tapTwo() uses 0 and 1 by number,
// so there must be at least two.
constexpr int kFingers = 3;
// Used twice: as the wait for offers after a store was opened, and as the time the app stays in
// the background during a video.
constexpr float kVideoTime = 5;
// The places whose watch counts leaveVideo() compares before and after a reload. A place that is
// not listed here goes unchecked.
constexpr VideoAdType kVideoPlaces[] = {kVideoAdSpin,         kVideoAdEnergyStore,  kVideoAdStoreRefresh,
                                        kVideoAdUnlockBubble, kVideoAdFreeDiamonds, kVideoAdRechargeProducer};
constexpr std::size_t kRemembered = 25;  // actions of a finding's trace

// --- Chance ---

template <class List>
auto anyOf(const List& list) {
    // The list must not be empty, since there would be no element to return. Callers whose list
    // can be empty test that first.
    return list[below(static_cast<int>(std::size(list)))];
}

// --- What he sees ---

// Whether all that opens by itself has been shown.
bool isPopupsDone(const MainLayerBoard& screen) {
    return screen.isAutoPopupFinished() && !screen.isAutoPopupRunning();
}

// A node counts as within itself, and a null node is within nothing.
bool isWithin(const Node* node, const Node* whole) {
    for (; node; node = node->getParent())
        if (node == whole) return true;
    return false;
}

// Looks at direct children only and leaves out a window that is already dismissed, even if it
// still hangs on the screen. The order is that of the children, so last() is the one added on top.
// The screen must not be null.
Vector<AlertBoard*> windowsOn(Node* screen) {
    Vector<AlertBoard*> windows;
    for (Node* const child : screen->getChildren())
        if (auto* const window = dynamic_cast<AlertBoard*>(child); window && !window->isDidDismiss())
            windows.append(window);
    return windows;
}

// --- The player ---

// Plays the whole game without any sense, with three fingers, and with whatever stores, advertisers, clock
// and system do meanwhile. Now and then he rests; then everything must answer him again and show what is
// true.
//
// MONKEY_SEED chooses one play in place of the usual few, and MONKEY_STEPS its length. A play repeats
// exactly. Findings that match MONKEY_KNOWN are passed over; with MONKEY_LOG=1 he tells all he does, and so
// does the game.
class ScreenMonkey : public PhoneFixture, public testing::WithParamInterface<int> {
protected:
    void SetUp() override {
        PhoneFixture::SetUp();
        // Payments are counted from the game's own log: a line that begins with this text adds one
        // to videosPaid_. If the wording in the game changes, the count stands still and
        // checkVideos() blames the next video. MONKEY_LOG decides only about the echo, not about
        // the counting.
        setLogSink([this, isTold = setting("MONKEY_LOG", 0)](std::string_view line) {
            if (isTold) std::cerr << line << '\n';
            videosPaid_ += line.starts_with("Analytics: videoAdCompleted");
        });
        // The other half of the comparison in checkVideos(): how often a completed video was
        // reported to the game.
        tandrel2d::TDEventCenter::sharedInstance()->addListener(
            kAdVideoCallbackEventCompleted, &reports_, [this](tandrel2d::TDEvent*) { ++videosReported_; });
    }
    void TearDown() override {
        // Listener and log sink both hold this, so they are taken back before the fixture goes
        // down and the test object is destroyed.
        tandrel2d::TDEventCenter::sharedInstance()->removeListener(&reports_);
        setLogSink({});
        PhoneFixture::TearDown();
    }

    void play(uint32_t seed, int steps);

private:
    // A point and a name by value, so it stays usable after its node has gone. harvest() relies on
    // that when it taps one spot over many frames.
    struct Spot {
        Vec2 at;
        std::string name;
    };
    // share is a weight against the sum of all shares, not a percentage.
    struct Habit {
        int share;
        void (ScreenMonkey::*act)();
    };
    // The shares add up to 125, so tapSomething() with 25 comes up in one draw of five. A change
    // to the table shifts what a given seed plays. followGuide() and helpCustomer() are not in it;
    // overcome() and serve() call them.
    static const Habit kHabits[];

    // --- Time
    void pass(float seconds);
    void hesitate();
    void watchScreens();

    // --- Fingers
    void press(int finger, const Spot& spot);
    void slide(int finger, Vec2 to);
    void lift(int finger);
    void liftAll();
    void touch(const std::function<void()>& act);
    int freeFinger() const;
    Spot somewhere() const;
    static Spot spotOf(const Node* node) { return {NodeUtil::convertToWorldSpace(node), nameOf(node)}; }
    Spot someItem() const;
    void tapAt(const Spot& spot);

    // --- Habits
    void step();
    void tapSomething() { tapAt(somewhere()); }
    void tapTwo();
    void restFinger();
    void moveFinger();
    void tapItem();
    void dragItem();
    void swipe();
    void pressBack();
    void tapDish();
    void harvest();
    void goOn();
    void followGuide();
    void helpCustomer();
    void serve();
    void changeScreen();
    void changeServices();
    void lookElsewhere();
    void letTimePass();
    void restart();

    // --- Videos
    void watchVideo();
    void leaveVideo();
    void checkVideos();

    // --- Rest
    void rest();
    Node* obstacle() const;
    void overcome(Node* obstacle);
    void leaveWindow(AlertBoard* window);
    std::string findFault() const;
    std::string findWrongAmount() const;
    std::string findWrongTile() const;
    std::string findDeafness();
    bool isHeard(const Node* button);
    bool isBoardDeaf();
    void openStore();

    void prepare();
    void note(const std::string& action);
    void blame(const std::string& fault);

    uint32_t seed_ = 0;
    // tries_ counts the attempts to get past an obstacle. leaveWindow() derives its way from it,
    // and rest() sets it back when the obstacle changes.
    int step_ = 0, tries_ = 0;
    // isBlamed_ holds back further findings until restart() clears it. hadWindow_ tells step()
    // whether a window stood there at the step before.
    bool isBlamed_ = false, hadWindow_ = false;
    // Where a finger is held down; empty while it is up.
    std::array<std::optional<Vec2>, kFingers> fingers_;
    // The scene that a running transition leaves behind, and in windowsLeft_ the windows counted
    // on it at the last look.
    Ptr<Scene> leaving_;
    int windowsLeft_ = 0;
    std::deque<std::string> trace_;
    AutoPlayer guided_;
    // Serves only as the identity under which the listener is added and removed.
    Ref reports_;
    int videosReported_ = 0, videosPaid_ = 0;
};

// --- Findings ---

void ScreenMonkey::note(const std::string& action) {
    const std::string where = kitchen() ? "kitchen" : mainScreen() ? "home" : "-";
    trace_.push_back(std::to_string(step_) + " " + where + ": " + action);
    log(trace_.back());
    if (trace_.size() > kRemembered) trace_.pop_front();
}

// One finding a start of the game: what follows may only be its consequence.
void ScreenMonkey::blame(const std::string& fault) {
    // The pattern may match a part of the fault. It is tried before isBlamed_ is set, so a known
    // finding does not use up the one report of this start and a new one can still follow it.
    const char* const known = std::getenv("MONKEY_KNOWN");
    if (known && std::regex_search(fault, std::regex(known))) return;
    if (std::exchange(isBlamed_, true)) return;
    std::string story;
    for (const std::string& action : trace_) story += "\n    " + action;
    // ADD_FAILURE() does not end the test: the play goes on, and play() restarts the game after
    // the step.
    ADD_FAILURE() << "MONKEY_SEED=" << seed_ << ", step " << step_ << ": " << fault << story;
}

// --- Time ---

void ScreenMonkey::pass(float seconds) {
    // Cuts the time into slices of at most kFrameTime, so that a window that stands only briefly
    // is seen too. pass(0.12f) runs 0.05, 0.05 and about 0.02; zero or less runs nothing.
    for (; seconds > 0; seconds -= kFrameTime) {
        frame(std::min(seconds, kFrameTime));
        watchScreens();
    }
}

// Many faults need a quick finger, most of all when a window has just gone.
void ScreenMonkey::hesitate() {
    constexpr float kPauses[] = {0, kFrame, 0.1f, 0.2f, 0.3f, 0.3f, 0.5f, 0.7f, 1, 2};
    // If a window stood there at the start, the pause ends with the slice in which it goes, and
    // the next step falls right into that moment. A drawn pause of 0 runs no frame at all.
    const bool hadWindow = seen<AlertBoard>();
    for (float left = anyOf(kPauses); left > 0; left -= kFrameTime) {
        pass(std::min(left, kFrameTime));
        if (hadWindow && !seen<AlertBoard>()) return;
    }
}

// pass() calls this after each slice. During a transition it watches the outgoing scene, otherwise
// the main screen.
void ScreenMonkey::watchScreens() {
    Scene* const scene = Director::shared().getRunningScene();
    if (const auto* const change = dynamic_cast<TransitionScene*>(scene)) {
        Scene* const left = change->getOutgoingScene();
        Node* const screen = left ? left->getChildByTag(kSceneLayerTag) : nullptr;
        const int windows = screen ? windowsOn(screen).size() : 0;
        // The first look at an outgoing scene only sets the measure, so windows that were open
        // when the screen was left are not blamed. With one window at first, a second one is a
        // finding, while a drop to none is fine. Without a screen the count is 0, which exceeds
        // nothing, so windowsOn() is not called with null here.
        if (leaving_ == left && windows > windowsLeft_)
            blame(nameOf(windowsOn(screen).last()) + " opens on a screen that is left");
        leaving_ = left;
        windowsLeft_ = windows;
        return;
    }
    // The transition is over. A later one starts with a fresh measure, even if it leaves the same
    // scene.
    leaving_ = nullptr;
    if (!mainScreen()) return;
    const Vector<AlertBoard*> windows = windowsOn(mainScreen());
    if (windows.size() > 1) blame(nameOf(windows[0]) + " and " + nameOf(windows[1]) + " stand side by side");
}

// --- Fingers ---

// While a window stands in front, nothing behind it feels a finger.
void ScreenMonkey::touch(const std::function<void()>& act) {
    // Held in a Ptr because act() may close the window, while its name is still needed for the
    // report.
    const Ptr<AlertBoard> window = seen<AlertBoard>();
    // Without a window, with one that is already closing, or without a main screen there is
    // nothing to compare, and the touch just happens.
    if (!window || window->isDidDismiss() || !mainScreen()) return act();
    const auto pressed = [&] {
        std::set<const Node*> buttons;
        for (const MenuItem* const button : find<MenuItem>(mainScreen()))
            if (button->isSelected() && !isWithin(button, window)) buttons.insert(button);
        return buttons;
    };
    const auto windows = [] { return find<AlertBoard>(mainScreen()).size(); };
    const auto selected = [] { return kitchen() ? kitchen()->getBoard()->getSelectedNode() : nullptr; };
    const auto items = [] {
        return DataManager::currentMergeData()->getTilePageData()->getItemDatas().size();
    };

    // Asked before act(), so it excuses a slide or lift of a finger that already holds a button of
    // the window. A fresh press is not excused: on its own it must leave the selection, the number
    // of items and the number of windows as they were.
    bool isOwn = false;  // a button of the window may do anything
    for (const MenuItem* const button : find<MenuItem>(window)) isOwn |= button->isSelected();
    const auto before = std::tuple(selected(), items(), windows());
    // Buttons held since before the window came stay selected behind it. Only those that become
    // selected through act() are blamed.
    const std::set<const Node*> pressedBefore = pressed();
    act();
    // act() may have taken the main screen away, and the lambdas above search in it.
    if (!mainScreen() || isOwn) return;
    for (const Node* const button : pressed())
        if (!pressedBefore.contains(button))
            return blame(nameOf(button) + " is pressed behind " + nameOf(window));
    if (before != std::tuple(selected(), items(), windows()))
        blame("a finger reaches what lies behind " + nameOf(window));
}

void ScreenMonkey::press(int finger, const Spot& spot) {
    // Noted before the touch, so that a finding made inside touch() has this action as the last
    // line of its trace.
    note("finger " + std::to_string(finger) + " down on " + spot.name);
    fingers_[finger] = spot.at;
    touch([&] { down(spot.at, finger); });
}

void ScreenMonkey::slide(int finger, Vec2 to) {
    // The place is kept because lift() must send the finger up where it last was, not where it
    // came down.
    fingers_[finger] = to;
    touch([&] { move(to, finger); });
}

void ScreenMonkey::lift(int finger) {
    // Emptied first, and a finger that is not down is passed over. So tapTwo() and liftAll() may
    // lift without asking.
    const std::optional<Vec2> at = std::exchange(fingers_[finger], std::nullopt);
    if (!at) return;
    note("finger " + std::to_string(finger) + " up");
    touch([&] { up(*at, finger); });
}

void ScreenMonkey::liftAll() {
    for (int finger = 0; finger < kFingers; ++finger) lift(finger);
}

int ScreenMonkey::freeFinger() const {
    // Takes the lowest finger that is up. With all three down, a random one is put down again
    // without a lift, and press() overwrites its old place.
    for (int finger = 0; finger < kFingers; ++finger)
        if (!fingers_[finger]) return finger;
    return below(kFingers);  // it was lost and comes down elsewhere
}

// Mostly a button of what is in front.
ScreenMonkey::Spot ScreenMonkey::somewhere() const {
    const Size size = Director::shared().getWinSize();
    Node* const window = seen<AlertBoard>();
    // With a window open, five draws in six aim at its buttons. The sixth aims at the whole
    // screen, which gives touch() the chance to see whether something behind the window reacts.
    Node* const front = window && !oneIn(6) ? window : mainScreen();
    const Vector<MenuItem*> buttons = front ? buttonsOn(front) : Vector<MenuItem*>();
    if (kitchen() && !window && oneIn(4)) return someItem();
    // One draw in fifteen, and any draw that finds no button, ends at a random point of the
    // screen.
    if (!buttons.empty() && !oneIn(15)) return spotOf(anyOf(buttons));
    return {{size.width * Random::shared().unitFloat(), size.height * Random::shared().unitFloat()},
            "anything"};
}

ScreenMonkey::Spot ScreenMonkey::someItem() const {
    // Needs the kitchen once an item is drawn, so callers test for it first. An empty page or an
    // item without a node gives kNowhere.
    const MergeItemData* const item =
        DataManager::currentMergeData()->getTilePageData()->getItemDatas().random();
    const MergeItemNode* const node =
        item ? kitchen()->getBoard()->getMergeItemNode(item->getRow(), item->getCol()) : nullptr;
    if (!node) return {kNowhere, "nothing"};
    return {NodeUtil::convertToWorldSpace(node),
            "item " + std::to_string(item->getItemID()) + '_' + std::to_string(item->getItemLevel())};
}

void ScreenMonkey::tapAt(const Spot& spot) {
    const int finger = freeFinger();
    press(finger, spot);
    // Half of the taps go down and up without a frame between them, the others with one.
    if (oneIn(2)) pass(kFrame);
    lift(finger);
}

// --- Habits ---

const ScreenMonkey::Habit ScreenMonkey::kHabits[] = {
    {25, &ScreenMonkey::tapSomething},  {10, &ScreenMonkey::tapTwo},       {5, &ScreenMonkey::restFinger},
    {12, &ScreenMonkey::moveFinger},    {10, &ScreenMonkey::tapItem},      {10, &ScreenMonkey::dragItem},
    {3, &ScreenMonkey::harvest},        {3, &ScreenMonkey::swipe},         {5, &ScreenMonkey::pressBack},
    {10, &ScreenMonkey::goOn},          {15, &ScreenMonkey::serve},        {5, &ScreenMonkey::changeScreen},
    {3, &ScreenMonkey::changeServices}, {2, &ScreenMonkey::lookElsewhere}, {1, &ScreenMonkey::letTimePass},
    {1, &ScreenMonkey::restart},        {5, &ScreenMonkey::watchVideo},
};

void ScreenMonkey::step() {
    // Without a main screen, three steps in four only wait. The fourth acts all the same, so
    // habits must cope with mainScreen() and kitchen() being null.
    if (!mainScreen() && !oneIn(4)) return pass(kLookTime);
    // The app ends by a restart, never by this window.
    if (seen<QuitGameAlert>()) return pressBack();
    // Right after a window has gone much goes wrong.
    const bool hasWindow = seen<AlertBoard>();
    // The exchange stands first in the condition so that hadWindow_ is renewed whatever the other
    // parts say. In three cases of four he then waits up to half a second and drags an item or
    // taps a dish.
    if (std::exchange(hadWindow_, hasWindow) && !hasWindow && kitchen() && !oneIn(4)) {
        pass(0.5f * Random::shared().unitFloat());
        return oneIn(3) ? dragItem() : tapDish();
    }
    int total = 0;
    for (const Habit& habit : kHabits) total += habit.share;
    // Walks the table until the drawn number is used up. With 30 drawn out of 125, the first share
    // leaves 5 and the second leaves -5, so tapTwo() is played.
    int choice = below(total);
    for (const Habit& habit : kHabits)
        if ((choice -= habit.share) < 0) return (this->*habit.act)();
}

// In one frame.
void ScreenMonkey::tapTwo() {
    // Both spots are chosen before the first press, so that its effect cannot change where the
    // second finger lands.
    const Spot first = somewhere(), second = somewhere();
    press(0, first);
    press(1, second);
    if (oneIn(2)) hesitate();
    // One finger goes up first by chance; the two lifts below then catch whichever is still down.
    lift(oneIn(2) ? 0 : 1);
    if (oneIn(3)) pass(kFrame);
    lift(0);
    lift(1);
}

// The finger stays down over the following steps, until moveFinger(), tapTwo() or rest() lifts it,
// it is put down anew, or the game restarts.
void ScreenMonkey::restFinger() { press(freeFinger(), somewhere()); }

void ScreenMonkey::moveFinger() {
    const int finger = below(kFingers);
    if (!fingers_[finger]) return;
    if (oneIn(2)) lift(finger);
    else slide(finger, somewhere().at);
}

void ScreenMonkey::tapItem() {
    if (!kitchen()) return tapSomething();
    const Spot item = someItem();
    tapAt(item);
    if (oneIn(2)) tapAt(item);
}

// Onto something to merge with, when there is any. Sometimes he holds it for a while.
void ScreenMonkey::dragItem() {
    if (!kitchen()) return swipe();
    const MergeTilePageData& page = *DataManager::currentMergeData()->getTilePageData();
    MergeTilePageLayer& board = *kitchen()->getBoard();
    MergeItemData* const item = page.getItemDatas().random();
    const MergeItemNode* const node = item ? board.getMergeItemNode(item->getRow(), item->getCol()) : nullptr;
    if (!node) return;
    const MergeItemNode* goal = nullptr;
    // Runs through all items without stopping, so the last one that can merge is the goal.
    for (const auto& [key, other] : page.getItemDatas())
        if (other != item && item->canMerge(other))
            goal = board.getMergeItemNode(other->getRow(), other->getCol());
    // With a goal, 12 drags in 16 go to it, 1 goes somewhere and 3 go to a random item. Without
    // one, a quarter go somewhere and the rest to an item.
    const Vec2 to = goal && !oneIn(4) ? NodeUtil::convertToWorldSpace(goal)
                    : oneIn(4)        ? somewhere().at
                                      : someItem().at;
    const int finger = freeFinger();
    press(finger, spotOf(node));
    pass(kFrame);
    slide(finger, to);
    // One drag in three leaves the item hanging on the finger while the next steps run.
    if (oneIn(3)) return;
    if (oneIn(2)) pass(kFrame);
    lift(finger);
}

void ScreenMonkey::swipe() {
    const int finger = freeFinger();
    const Spot start = somewhere();
    press(finger, start);
    // The four places are measured from the start and not from one another, so the finger jumps
    // about within -100 to 99 in both directions.
    for (int i = 1; i <= 4; ++i) {
        pass(kFrame);
        slide(finger,
              start.at + Vec2{static_cast<float>(below(200) - 100), static_cast<float>(below(200) - 100)});
    }
    if (!oneIn(4)) lift(finger);
}

void ScreenMonkey::pressBack() {
    // The key does not pass through touch(), since it may well change what lies behind a window.
    note("back");
    Director::shared().events().keyPressed(KeyCode::Back);
    Director::shared().events().keyReleased(KeyCode::Back);
}

void ScreenMonkey::tapDish() {
    const Vector<MergeOrderItemNode*> dishes =
        mainScreen() ? find<MergeOrderItemNode>(mainScreen()) : Vector<MergeOrderItemNode*>();
    dishes.empty() ? tapSomething() : tapAt(spotOf(anyOf(dishes)));
}

// Until a generator is empty, as far as the energy goes.
void ScreenMonkey::harvest() {
    if (!kitchen() || seen<AlertBoard>()) return tapSomething();
    for (const auto& [key, item] : DataManager::currentMergeData()->getTilePageData()->getItemDatas()) {
        // Takes the first unlocked generator that wins a draw of one in three. If none does, the
        // call ends without a tap.
        if (!item->isItemProduceMain() || item->isLocked() || !oneIn(3)) continue;
        const MergeItemNode* const node =
            kitchen()->getBoard()->getMergeItemNode(item->getRow(), item->getCol());
        const Spot spot = spotOf(node);
        // At most 39 taps. Kitchen and window are asked again before each one, because a tap or
        // the frame after it can change either.
        for (int i = below(40); i > 0 && kitchen() && !seen<AlertBoard>(); --i) {
            tapAt(spot);
            pass(kFrame);
        }
        // The taps may have changed the item list, so the walk over it must not go on.
        return;
    }
}

// What somebody would do who wants to get along.
void ScreenMonkey::goOn() {
    if (Node* const present = obstacle()) {
        // Raised with each attempt, so that leaveWindow() tries another way at the next one.
        ++tries_;
        return overcome(present);
    }
    kitchen() ? serve() : changeScreen();
}

void ScreenMonkey::followGuide() {
    // Plays one move of the guide. Kinds other than Tap and Drag cause no touch. A drag gets a
    // frame after the press and another before the lift, so the game sees three separate events.
    const AutoPlayer::Move next = guided_.next();
    const int finger = freeFinger();
    if (next.kind == AutoPlayer::Move::Tap) return tapAt({next.from, "what the guide shows"});
    if (next.kind != AutoPlayer::Move::Drag) return;
    press(finger, {next.from, "what the guide shows"});
    pass(kFrame);
    slide(finger, next.to);
    pass(kFrame);
    lift(finger);
}

// Somebody puts on the board what an order lacks.
void ScreenMonkey::helpCustomer() {
    if (!kitchen() || seen<AlertBoard>() || seen<MergeGuideLayer>()) return;
    MergeTilePageData& page = *DataManager::currentMergeData()->getTilePageData();
    const auto& orders = DataManager::currentMergeData()->getOrderManager()->getOrderDatas();
    if (orders.empty()) return;
    note("gets what a customer wants");
    MergeTilePageLayer& board = *kitchen()->getBoard();
    for (const MergeOrderItem* const wanted : anyOf(orders)->getOrderItems()) {
        // One round for each piece that the order still lacks.
        for (int i = wanted->getUncollectCount(); i > 0; --i) {
            const MergeTilePos* tile = page.getEmptyTilePos(true);
            // The board is full, so up to 100 random items are looked at and removed until a tile
            // is free. Locked items, generators, cookware and items whose status forbids an
            // exchange stay, but they count as tries.
            for (int tries = 0; !tile && tries < 100; ++tries) {
                const MergeItemData* const other = page.getItemDatas().random();
                MergeItemNode* const node = board.getMergeItemNode(other->getRow(), other->getCol());
                if (!node || !node->isStatusExchangeable() || other->isLocked() ||
                    other->isItemProduceMain() || other->isItemCookware())
                    continue;
                board.onDeleteItemNode(node);
                tile = page.getEmptyTilePos(true);
            }
            // No room could be made. What was put down in earlier rounds remains.
            if (!tile) return;
            const Ptr<MergeItemData> item =
                MergeItemData::create(wanted->getItemID(), wanted->getItemLevel());
            // The tile is set before the board receives the item.
            item->setPos(tile->getRow(), tile->getCol());
            board.onPopTempInventory(item, {});
        }
    }
}

// And sometimes leaves before the customer does.
void ScreenMonkey::serve() {
    MergeOrderPanel* const card =
        kitchen() ? kitchen()->getOrderLayer()->getLeftmostSubmitOrderPanel() : nullptr;
    // With nobody to be served, one call in three puts missing items on the board, which can make
    // an order ready for a later call.
    if (!card || !card->getHintTargetNode()) return oneIn(3) ? helpCustomer() : tapSomething();
    if (!seen<AlertBoard>()) kitchen()->getOrderLayer()->revealOrderPanel(card);
    tapAt({NodeUtil::convertToWorldSpace(card->getHintTargetNode()), "a customer to be served"});
    if (oneIn(2)) return;
    // Up to three seconds, so the back key can fall into the middle of the serving.
    pass(3 * Random::shared().unitFloat());
    pressBack();
}

void ScreenMonkey::changeScreen() {
    if (kitchen()) return oneIn(3) ? pressBack() : tapDish();
    if (const Node* const cook = seen<CookMenuItem>()) tapAt(spotOf(cook));
}

// --- What happens to him ---

void ScreenMonkey::changeServices() {
    // Entries that stand twice are drawn twice as often: "success" and "cancelled" have two
    // chances in nine each. The choice stays in force over restarts until the next draw; rest()
    // only turns the network on again.
    constexpr const char* kShop[] = {"success",   "success", "late",  "pending", "cancelled",
                                     "cancelled", "failed",  "twice", "restart"};
    constexpr const char* kVideo[] = {"completed", "late",    "closed",    "failed",
                                      "silent",    "refused", "unloadable"};
    const char* const shop = anyOf(kShop);
    const char* const video = anyOf(kVideo);
    const char* const network = oneIn(6) ? "off" : "on";
    note(std::string("shop ") + shop + ", video " + video + ", network " + network);
    host::VirtualMachine::setOption("shop", shop);
    host::VirtualMachine::setOption("video", video);
    host::VirtualMachine::setOption("network", network);
}

void ScreenMonkey::lookElsewhere() {
    note("app in the background");
    leaveApp();
    pass(kFrame);
    if (oneIn(2)) letTimePass();
    comeBack();
}

void ScreenMonkey::letTimePass() {
    constexpr int kSeconds[] = {
        5, 60, 600, 1800, kSecondsPerHour, kSecondsPerDay, 3 * kSecondsPerDay, kSecondsPerWeek};
    const int seconds = anyOf(kSeconds);
    note(std::to_string(seconds) + " s pass");
    // The clock jumps without a frame in between, so the game meets the whole span at its next
    // frame.
    Clock::shared().advance(seconds);
}

void ScreenMonkey::restart() {
    note("game restarted");
    // In the other half the game must go on from what it had saved by itself.
    if (oneIn(2)) DataManager::saveDataManager();
    // The screens go before the data they show. prepare() can then change the saved game while
    // nothing runs, and launch() starts from the result.
    Director::shared().shutDown();
    DataManager::forget();
    if (oneIn(3)) letTimePass();
    prepare();
    tandrel2d::TDDateOnline::setServerDate(nullptr);
    launch();
    DataManager::sharedInstance();  // a video of before may still be reported
    // The fingers are forgotten without a lift, because the game that felt them has been shut
    // down.
    fingers_ = {};
    isBlamed_ = false;
}

// His means are never the same, and a level of orders is nearly done, or was when he left.
void ScreenMonkey::prepare() {
    DataManager::loadGame();
    UserData& user = *DataManager::currentUser();
    MergeOrderManager& orders = *user.getMergeData()->getOrderManager();
    user.getDiamondData()->init(oneIn(3) ? 0 : 500);
    user.getCoinData()->init(oneIn(3) ? 0 : 20000);
    // Either almost nothing, 0 to 2, or plenty, so that both running dry and playing on come up.
    user.getEnergyData()->init(oneIn(3) ? below(3) : 1000);
    const int left = below(3);
    // Submits orders until only left of them are missing in the level: with 10 orders and left at
    // 1 it stops at 9. When left is 2, the orders stay as they were. isServed is passed by address
    // and ends the loop as soon as it comes back false.
    for (bool isServed = left < 2;
         isServed && orders.getFinishedOrderCount() + left < orders.getCurrentLevelOrderCount();) {
        orders.onOrderDidSubmited(orders.getOrderDatas().first(), &isServed);
        if (!orders.checkUpgrade()) orders.checkNewOrders();
    }
    // Saved and forgotten again, so that the launch that follows loads these means like any other
    // saved game.
    DataManager::saveDataManager();
    DataManager::forget();
}

// --- Videos ---

// Where one is offered; else he looks for it in a store, and has to wait until it is loaded.
void ScreenMonkey::watchVideo() {
    // Searched anew on each call, since the tap on the top bar may bring up offers that were not
    // there before.
    const auto offers = [] {
        return mainScreen() ? find<CommonVideoItem>(mainScreen()) : Vector<CommonVideoItem*>();
    };
    // Whoever visits another restaurant has no store.
    if (const auto* const bar = mainScreen() ? mainScreen()->getTopBar() : nullptr; bar && offers().empty()) {
        tapAt(spotOf(bar->getMainPanel(oneIn(2) ? kMainPanelEnergy : kMainPanelDiamonds)));
        pass(kVideoTime);
    }
    if (offers().empty()) return;
    tapAt(spotOf(anyOf(offers())));
    if (oneIn(2)) leaveVideo();
}

// Phones show videos with the game in the background. Some players never come back to it.
void ScreenMonkey::leaveVideo() {
    note("app in the background during a video");
    leaveApp();
    pass(kVideoTime);
    // Asked while the app is still in the background, so a report that arrives there must be paid
    // there as well.
    checkVideos();
    const auto watched = [] {
        std::vector<int> counts;
        for (const VideoAdType place : kVideoPlaces)
            counts.push_back(DataManager::currentUser()->getAdData()->getVideoAdData(place)->getWatchCount());
        return counts;
    };
    const std::vector<int> before = watched();
    if (oneIn(2)) return comeBack();
    // The other half ends the game in the background. No save is called here, so the counts read
    // after forget() agree only if the game has saved the watched video by itself.
    Director::shared().shutDown();
    DataManager::forget();
    if (watched() != before) blame("a watched video is not saved");
    comeBack();
    restart();
}

// Every report pays, and pays once.
void ScreenMonkey::checkVideos() {
    if (videosPaid_ != videosReported_)
        blame(std::to_string(videosPaid_) + " videos are paid, " + std::to_string(videosReported_) +
              " were watched");
    // Made equal after a finding, so the same difference is not blamed again at the next step.
    // With 3 paid and 4 reported, both go on from 4.
    videosPaid_ = videosReported_;
}

// --- Rest ---

// A window, a guide, or somebody else's restaurant.
Node* ScreenMonkey::obstacle() const {
    MainLayerBoard* const screen = mainScreen();
    Node* const front = screen ? screen->findInFront([](const Node* node) {
        return dynamic_cast<const AlertBoard*>(node) || dynamic_cast<const MergeGuideLayer*>(node);
    })
                               : nullptr;
    // A window or guide in front comes before the restaurant. Without a screen the cast yields
    // null, which means that nothing is in the way.
    return front ? front : dynamic_cast<ViewRestaurantLayer*>(screen);
}

void ScreenMonkey::overcome(Node* obstacle) {
    if (dynamic_cast<MergeGuideLayer*>(obstacle)) {
        EnergyData* const energy = DataManager::currentUser()->getEnergyData();
        if (energy->isEmptyReal()) energy->refill(true);  // he may need it
        followGuide();
    } else if (auto* const window = dynamic_cast<AlertBoard*>(obstacle)) {
        leaveWindow(window);
    } else {
        // What remains is the restaurant of somebody else, which is left by the map button.
        tapAt(spotOf(seen<RestaurantMapMenuItem>()));
    }
}

// Some go with the back key, some with a tap anywhere, and a few only with their own buttons.
void ScreenMonkey::leaveWindow(AlertBoard* window) {
    if (dynamic_cast<RestaurantChoseAlert*>(window)) return tapAt(spotOf(seen<BigAlertMenuItem>()));
    if (dynamic_cast<MiniMergeFinalAlert*>(window)) return tapAt(spotOf(seen<NegativeAlertMenuItem>()));
    // The callers raise tries_ first, so after a reset by rest() the ways are: corner, back,
    // corner, corner, a random button, back. The quit window gets no random button, as that could
    // end the game.
    const int way = tries_ % 6;
    if (way == 0 || way == 2) return pressBack();
    const Vector<MenuItem*> buttons = buttonsOn(window);
    if (way == 5 && !buttons.empty() && !dynamic_cast<QuitGameAlert*>(window))
        return tapAt(spotOf(anyOf(buttons)));
    tapAt({kNowhere, "a corner"});
}

// Lifts all fingers, closes what is open, does what guides show and waits until nothing happens by itself any
// more.
void ScreenMonkey::rest() {
    note("rests");
    // No finger may stay down: a button still held would look like an answer in isHeard().
    liftAll();
    // What waits for the network could otherwise not come to its end.
    host::VirtualMachine::setOption("network", "on");
    Ptr<Node> last;
    std::string fault;
    float waited = 0, quiet = 0;
    // Ends after about thirty looks in a row without a fault, or with the first finding.
    for (float time = 0; quiet < kQuiet && !isBlamed_; time += kLookTime) {
        const Ptr<Node> present = obstacle();
        // Each new obstacle gets its own kPatience, while time runs on. A chain of windows may
        // therefore take longer than 40 seconds, but not longer than kLongestRest.
        if (present != last) waited = tries_ = 0;
        last = present;
        if (time > kLongestRest) return blame("it never comes to rest: " + nameOf(present));
        if (waited > kPatience) {
            if (present) return blame(nameOf(present) + " never ends");
            if (!mainScreen()) return blame("no screen comes");
            const std::string deaf = findDeafness();
            // Deafness is added only if it says something new, as the fault may itself be the
            // deafness found at the last look.
            return blame(deaf.empty() || deaf == fault ? fault : fault + ", " + deaf);
        }
        // Acts at about every fifth look, twice a second, which leaves the game time to answer
        // before the next attempt.
        if (present && static_cast<int>(time / kLookTime) % 5 == 0) {
            ++tries_;
            overcome(present);
        }
        // The dash only keeps quiet at 0; findFault() needs a main screen and is not asked without
        // one.
        fault = present || !mainScreen() ? "-" : findFault();
        // Tried only when all else is right, because it sends real touches to the game.
        if (fault.empty()) fault = findDeafness();
        quiet = fault.empty() ? quiet + kLookTime : 0;
        waited += kLookTime;
        pass(kLookTime);
    }
    if (!isBlamed_) openStore();
}

std::string ScreenMonkey::findFault() const {
    // A fault here is not yet a finding. rest() asks again at each look and blames it only when it
    // lasts longer than kPatience.
    if (!isPopupsDone(*mainScreen())) return "the pop-ups never come to their end";
    for (IAPTransaction* const purchase : DataManager::sharedAppPurchase()->getWaiting())
        if (!purchase->isAnnounced())
            return "nobody hands over product " + std::to_string(purchase->getProductID());
    if (DataManager::currentUser()->getEndlessSaleData()->isStepPurchased())
        return "nobody claims the step that was bought";
    const std::string amount = findWrongAmount();
    // The tiles are compared only in the kitchen, and only once the amounts are right.
    return amount.empty() && kitchen() ? findWrongTile() : amount;
}

std::string ScreenMonkey::findWrongAmount() const {
    const UserData& user = *DataManager::currentUser();
    const std::map<MainPanelType, int> amounts{
        {kMainPanelEnergy, user.getEnergyData()->getEnergys()},
        {kMainPanelCoins, user.getCoinData()->getCoins()},
        {kMainPanelDiamonds, user.getDiamondData()->getDiamonds()},
        {kMainPanelCookingBoost, user.getCookingBoostData()->getPoints()}};
    for (const auto& [type, amount] : amounts) {
        MainBasePanel* const panel = mainScreen()->getTopBar()->getMainPanel(type);
        // Compared as text, so a label that lags behind counts as wrong until it has caught up.
        const std::string& shown = find<AnimateLabel>(panel).first()->getLabelSpriteFrame()->getString();
        if (shown != std::to_string(amount))
            return nameOf(panel) + " shows " + shown + " in place of " + std::to_string(amount);
    }
    return {};
}

// What lies on the page stands on the board, on its tile, and rests.
std::string ScreenMonkey::findWrongTile() const {
    const MergeTilePageLayer& board = *kitchen()->getBoard();
    const MergeTilePageData& page = *board.getPageData();
    for (int row = 0; row < page.getMaxTileHeight(); ++row)
        for (int col = 0; col < page.getMaxTileWidth(); ++col) {
            const MergeItemData* const item = page.getItemData(row, col);
            const MergeItemNode* const node = board.getMergeItemNode(row, col);
            const std::string tile = "tile " + std::to_string(row) + ", " + std::to_string(col);
            // A tile without node and without item passes, since both sides are null. A node
            // without its item, or an item without its node, is a fault.
            if ((node ? node->getItemData() : nullptr) != item) return tile + " shows another item";
            if (!node) continue;
            if (node->getStatus() != kItemStatusIdle)
                return tile + " never rests: status " + std::to_string(node->getStatus());
            // A distance of up to 1 from the tile's place is accepted. The node must also be
            // running, so one that was taken off the scene is found even if its position is right.
            if (!node->isRunning() || node->getPosition().distance(board.getTilePosition(row, col)) > 1)
                return tile + " is empty: its item hangs elsewhere";
        }
    for (const MergeOrderData* const order :
         DataManager::currentMergeData()->getOrderManager()->getOrderDatas())
        if (!kitchen()->getOrderLayer()->getOrderPanel(order->getOrderID())) return "a customer is missing";
    return {};
}

// --- Real fingers ---

std::string ScreenMonkey::findDeafness() {
    const Node* const counter = mainScreen()->getTopBar()->getMainPanel(kMainPanelEnergy);
    std::vector<const Node*> buttons{counter};
    if (kitchen()) {
        // seen() may find nothing; the loop below passes over null entries.
        buttons.push_back(seen<MergeInventoryItem>());
        // Dishes that buttonsOn() does not list are left out. The cast only satisfies the element
        // type of the list, nothing is changed through it.
        for (const MergeOrderItemNode* const dish : find<MergeOrderItemNode>(mainScreen()))
            if (buttonsOn(mainScreen()).contains(const_cast<MergeOrderItemNode*>(dish)))
                buttons.push_back(dish);
    } else {
        buttons.push_back(seen<RestaurantTaskMenuItem>());
        buttons.push_back(seen<RestaurantMapMenuItem>());
    }
    for (const Node* const button : buttons)
        if (button && !isHeard(button)) return nameOf(button) + " is deaf";
    return kitchen() && isBoardDeaf() ? "the board is deaf" : "";
}

// What is pressed shows it; without effect, since the system takes the touch away.
bool ScreenMonkey::isHeard(const Node* button) {
    down(NodeUtil::convertToWorldSpace(button));
    bool isPressed = false;
    // Any selected item on the screen counts, not only the one aimed at.
    for (const MenuItem* const item : find<MenuItem>(mainScreen())) isPressed |= item->isSelected();
    Director::shared().events().cancelTouches();
    return isPressed;
}

bool ScreenMonkey::isBoardDeaf() {
    MergeTilePageLayer& board = *kitchen()->getBoard();
    for (const auto& [key, item] : board.getPageData()->getItemDatas()) {
        const MergeItemNode* const node = board.getMergeItemNode(item->getRow(), item->getCol());
        // The selected item is left out, because it would look like an answer without having felt
        // the touch.
        if (node->isAreaLocked() || node == board.getSelectedNode()) continue;
        // A full tap, unlike in isHeard(), so the selection really moves. One item that answers is
        // enough.
        down(NodeUtil::convertToWorldSpace(node));
        up(NodeUtil::convertToWorldSpace(node));
        if (board.getSelectedNode() == node) return false;  // over some lies a panel
    }
    return true;
}

void ScreenMonkey::openStore() {
    // The last proof of a rest: after all has been quiet, a tap on the energy counter must bring
    // up a window within a second.
    tapAt(spotOf(mainScreen()->getTopBar()->getMainPanel(kMainPanelEnergy)));
    pass(1);
    if (!seen<AlertBoard>()) blame("no store opens");
}

// --- The play ---

void ScreenMonkey::play(uint32_t seed, int steps) {
    seed_ = seed;
    // Must come before the first draw, which already decides the start date.
    Random::shared().seed(seed);
    constexpr const char* kStarts[] = {"2026-03-10 10:00:00", "2026-03-07 12:00:00", "2026-05-01 23:58:00",
                                       "2026-12-24 18:00:00"};
    Clock::shared().startAt(anyOf(kStarts));
    if (oneIn(2)) {
        newPlayer();
    } else {
        latePlayer();
        // Each guide is marked as finished with a chance of seven in eight, so a late player still
        // meets a few of them.
        for (int guide = 1; guide <= kLastGuide; ++guide)
            if (!oneIn(8))
                DataManager::currentMergeData()->getGuideManager()->didFinishGuide(
                    static_cast<MergeGuideID>(guide));
    }
    // Both kinds of player begin through restart(), and so with the means that prepare() deals
    // out.
    restart();
    for (step_ = 1; step_ <= steps; ++step_) {
        step();
        hesitate();
        checkVideos();
        if (oneIn(kRestEvery)) rest();
        if (isBlamed_) restart();
    }
    // Each play ends with a rest, even if none was drawn before. In its findings step_ stands at
    // steps + 1.
    rest();
}

TEST_P(ScreenMonkey, IsAlwaysAnswered) { play(GetParam(), setting("MONKEY_STEPS", kSteps)); }

INSTANTIATE_TEST_SUITE_P(Seeds, ScreenMonkey, testing::ValuesIn([] {
                             // 0 stands for no choice and gives the four usual seeds. This runs
                             // while the tests are registered, when no fixture exists yet, so
                             // setting() is called without an object.
                             const int seed = GameFixture::setting("MONKEY_SEED", 0);
                             return seed ? std::vector{seed} : std::vector{1, 2, 3, 4};
                         }()));

}  // namespace

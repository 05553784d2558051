/*
 * Fetches the time from small servers on this machine and checks which answers are believed, which
 * listeners hear of it and how often servers are asked. A fetch starts with updateServerTime() or
 * keepAsking(), and its outcome reaches the listeners while the game thread is served, so a test
 * has to serve that thread before it looks at the result. The online clock and its listeners are
 * shared by the whole process: what one fetch learned is still there for the next.
 */
#include <gtest/gtest.h>

#include <atomic>
#include <chrono>
#include <thread>

#include "engine/base/Clock.h"
#include "engine/base/GameThread.h"
#include "engine/base/Random.h"
#include "engine/support/LoopbackServer.h"
#include "framework/date/TDDateOnline.h"

using namespace tandrel2d;

namespace {

constexpr double kHour = 3600, kDay = 24 * kHour, kYear = 365 * kDay;
// Port 1 of this machine, where nobody is expected to listen: it plays the server that cannot be
// reached.
constexpr const char* kNobody = "http://127.0.0.1:1/";

std::string answer(const std::string& body) {
    return "HTTP/1.1 200 OK\r\nContent-Length: " + std::to_string(body.size()) +
           "\r\nConnection: close\r\n\r\n" + body;
}

// So far ahead of the device's clock.
std::string timeIn(double seconds) {
    // The body carries whole milliseconds since 1970, fixed when the text is made. A server built
    // from it repeats that moment, which is why the checks allow a few seconds.
    const double time = TDDate().getSecondsSince1970() + seconds;
    return answer(R"({"servertimestamp": )" + std::to_string(static_cast<int64_t>(time * 1000)) + "}");
}

double aheadOfTheDevice() { return TDDateOnline::serverDate()->timeIntervalSinceDate(TDDate::now()); }

class OnlineDate : public testing::Test {
protected:
    // The listeners capture the fixture and the locals of a test by reference, so none may outlive
    // it.
    void TearDown() override { TDDateOnline::removeAllListeners(); }

    // Runs a fetch to its end.
    static void fetch(const std::vector<std::string>& addresses) {
        TDDateOnline::setServerAddresses(addresses);
        TDDateOnline::updateServerTime(5);
        // Bounds the wait at 2000 rounds of 2 ms, about 4 s plus the time spent serving; a fetch
        // that hangs then fails the check below instead of blocking the run.
        for (int i = 0; i < 2000 && TDDateOnline::isUpdating(); ++i) {
            engine::GameThread::shared().serve();
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
        }
        EXPECT_FALSE(TDDateOnline::isUpdating());
    }

    engine::Ref first, second;
    std::string calls;
};

}  // namespace

// The clock is one for the whole process, so its states come in one test.
TEST_F(OnlineDate, AsksOneServerAfterTheOther) {
    TDDateOnline::addSuccessListener(&first, [&](TDDate*) { calls += "s"; });
    TDDateOnline::addFailureListener(&first, [&] { calls += "f"; });

    const std::string bad[] = {"<html>",
                               R"({"time": 5})",
                               R"({"servertimestamp": null})",
                               R"({"servertimestamp": "5"})",
                               R"({"servertimestamp": {}})",
                               R"({"servertimestamp": -5})",
                               R"({"servertimestamp": 1e308})",
                               std::string(100000, '[')};
    for (const std::string& body : bad) {
        LoopbackServer server(answer(body));
        fetch({server.url()});
        EXPECT_FALSE(TDDateOnline::isUpdated()) << body.substr(0, 40);
    }
    fetch({"", ""});
    fetch({});
    // Eight bad bodies, one list of empty addresses and one empty list: ten fetches, one failure
    // call each.
    EXPECT_EQ(calls, "ffffffffff");
    EXPECT_NEAR(TDDateOnline::serverDate()->timeIntervalSinceDate(TDDate::now()), 0, 1);

    calls.clear();
    LoopbackServer html(answer("<html>")), good(timeIn(kHour));
    fetch({kNobody, html.url(), good.url(), kNobody});
    // The servers that fail on the way to the good one are not reported; a fetch makes one call
    // for its final outcome.
    EXPECT_EQ(calls, "s");
    EXPECT_TRUE(TDDateOnline::isUpdated());
    EXPECT_NEAR(aheadOfTheDevice(), kHour, 2);

    fetch({kNobody});  // a later failure keeps what is known
    EXPECT_TRUE(TDDateOnline::isUpdated());
}

// One server that lies is not believed, and a device whose clock is wrong learns the time all the same.
TEST_F(OnlineDate, ADayFromTheDevicesClockNeedsAnotherAnswer) {
    TDDateOnline::addSuccessListener(&first, [&](TDDate*) { calls += "s"; });
    TDDateOnline::addFailureListener(&first, [&] { calls += "f"; });
    // The offsets lie on both sides of two limits: 30 s apart still counts as agreement and 90 s
    // does not, while a minute less than a day from the device's clock needs no second answer.
    LoopbackServer right(timeIn(0)), ahead(timeIn(4 * kYear)), same(timeIn(4 * kYear + 30)),
        other(timeIn(4 * kYear + 90)), behind(timeIn(-kYear)), late(timeIn(kDay - 60));
    // The order of the rows matters, because a failed fetch keeps the time known before it: the
    // rows that expect "f" and 0 rely on an earlier right.url() having set the offset back to 0.
    const struct {
        std::vector<std::string> addresses;
        const char* call;
        double seconds;  // ahead of the device's clock
    } cases[] = {
        {{right.url()}, "s", 0},
        {{late.url()}, "s", kDay - 60},
        {{ahead.url(), same.url(), right.url()}, "s", 4 * kYear + 30},
        {{behind.url(), right.url()}, "s", 0},
        {{ahead.url(), same.url()}, "s", 4 * kYear + 30},
        {{right.url()}, "s", 0},
        {{ahead.url(), kNobody}, "f", 0},
        {{ahead.url(), kNobody, kNobody, same.url()}, "s", 4 * kYear + 30},
        {{right.url()}, "s", 0},
        {{kNobody, behind.url()}, "f", 0},
        {{ahead.url(), other.url()}, "f", 0},
        {{behind.url()}, "s", -kYear},  // asked twice: there is no other
    };
    for (const auto& row : cases) {
        calls.clear();
        engine::Random::shared().seed(1);  // asks them in their order
        fetch(row.addresses);
        EXPECT_EQ(calls, row.call) << &row - cases;
        // The tolerance of 5 s tells the two agreeing servers apart: 4 years and 30 s means that
        // the later answer is the one taken over.
        EXPECT_NEAR(aheadOfTheDevice(), row.seconds, 5) << &row - cases;
    }
}

// The phone sleeps while the answer is on its way.
TEST_F(OnlineDate, AnAnswerThatIsHeardHoursLaterIsAskedForAgain) {
    engine::Clock::shared().driveByHand();
    // Atomic because the server counts on another thread while this one waits.
    std::atomic<int> questions = 0;
    LoopbackServer server([&] {
        // The answer is dated before the count goes up, so the three hours below cannot slip in
        // ahead of it.
        const std::string now = timeIn(0);
        ++questions;
        return now;
    });
    TDDateOnline::setServerAddresses({server.url()});
    TDDateOnline::updateServerTime(5);
    while (questions < 1) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    // The clock jumps before the game thread is served, so the first answer is three hours old
    // when it is heard and a second question has to follow.
    engine::Clock::shared().advance(3 * kHour);
    while (TDDateOnline::isUpdating()) engine::GameThread::shared().serve();
    EXPECT_EQ(questions, 2);
    EXPECT_NEAR(aheadOfTheDevice(), 0, 1);
}

TEST_F(OnlineDate, WhoAsksAllTheTimeLeavesTheServersPauses) {
    engine::Clock::shared().driveByHand();
    TDDateOnline::setServerDate(nullptr);
    // With no addresses each attempt fails, so counting failures counts attempts.
    TDDateOnline::setServerAddresses({});
    int questions = 0;
    TDDateOnline::addFailureListener(&first, [&] { ++questions; });
    // One round is one second of the hand-driven clock: ask, deliver the outcome, move on.
    const auto ask = [](int seconds) {
        for (; seconds > 0; --seconds) {
            TDDateOnline::keepAsking(5);
            engine::GameThread::shared().serve();
            engine::Clock::shared().advance(1);
        }
    };
    ask(10);
    EXPECT_EQ(questions, 3) << "a network that comes at once is found at once";
    ask(600);
    // At most 22 more in 600 s means about 27 s between attempts, yet the 30 s that follow must
    // still bring one.
    EXPECT_LE(questions, 25);
    const int before = questions;
    ask(30);
    EXPECT_GT(questions, before) << "it comes back";
}

TEST_F(OnlineDate, ListenersMayChangeWhileTheyAreCalled) {
    TDDateOnline::addFailureListener(&first, [&] {
        calls += "1";
        TDDateOnline::removeFailureListenerForTarget(&second);
        TDDateOnline::addFailureListener(&first, [&] { calls += "3"; });
    });
    TDDateOnline::addFailureListener(&second, [&] { calls += "2"; });
    fetch({});
    EXPECT_EQ(calls, "12");  // the removed one still hears this event, the new one does not yet
    fetch({});
    // The first event added one "3" and the second adds another, so the second event gives "13"
    // and the third "133".
    EXPECT_EQ(calls, "1213");
    fetch({});
    EXPECT_EQ(calls, "1213133");
}

TEST_F(OnlineDate, ListenersMayAskAgainForEver) {
    TDDateOnline::setServerAddresses({});
    TDDateOnline::addFailureListener(&first, [&] {
        calls += "f";
        TDDateOnline::updateServerTime(5);
    });
    TDDateOnline::updateServerTime(5);
    // A failure is not reported from inside updateServerTime() but on the next serve(). Each
    // serve() delivers one, so a listener that asks again does not loop within a single call.
    EXPECT_EQ(calls, "");
    for (int i = 0; i < 3; ++i) engine::GameThread::shared().serve();
    EXPECT_EQ(calls, "fff");
    TDDateOnline::removeAllListeners();
    // Lets the update that the last listener started run out, with nobody left to ask again.
    engine::GameThread::shared().serve();
}

TEST_F(OnlineDate, TheNextFailureLeavesOutTheRemoved) {
    bool isFirst = true;
    TDDateOnline::addFailureListener(&first, [&] {
        calls += "1";
        // Only the first call goes past this line; the failure of the second update would
        // otherwise start a third.
        if (!std::exchange(isFirst, false)) return;
        TDDateOnline::removeFailureListenerForTarget(&second);
        TDDateOnline::updateServerTime(5);
    });
    TDDateOnline::addFailureListener(&second, [&] { calls += "2"; });
    fetch({});
    // The first failure still reaches both, "12"; the second, asked for after the removal, reaches
    // just the first, "1".
    EXPECT_EQ(calls, "121");
}

TEST_F(OnlineDate, CallsKeepTheirTargetsAlive) {
    struct Panel : engine::Ref {
        ~Panel() override { TDDateOnline::removeAllListenersForTarget(this); }
        int value = 7;
    };
    Panel* panel = new Panel;
    // Gives up the test's own reference in the middle of the delivery. The next listener still
    // reads the panel, so the delivery must hold its targets until it ends.
    TDDateOnline::addFailureListener(&first, [&] { panel->release(); });
    TDDateOnline::addFailureListener(panel, [&, panel] { calls += std::to_string(panel->value); });
    fetch({});
    EXPECT_EQ(calls, "7");
    // This listener has to go before the next fetch, or it would release the panel a second time.
    // The panel's own listener went with its destructor, so nothing is added to the calls.
    TDDateOnline::removeAllListenersForTarget(&first);
    fetch({});
    EXPECT_EQ(calls, "7");
}

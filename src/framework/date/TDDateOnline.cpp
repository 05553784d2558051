#include "framework/date/TDDateOnline.h"

#include <algorithm>
#include <cmath>
#include <sstream>

#include "engine/base/Clock.h"
#include "engine/base/GameThread.h"
#include "framework/date/TDDateBoot.h"
#include "framework/date/TDHttpRequest.h"
#include "framework/event/HeldListener.h"
#include "framework/json/TDJson.h"
#include "framework/value/TDRandom.h"

namespace tandrel2d {
namespace {

constexpr float kFirstServerShare = 0.7f;          // how often the first address is asked before the second
constexpr double kLatestTime = 253402300799999;    // the end of the year 9999, in milliseconds
constexpr std::size_t kLongestAnswer = 4096;       // a time is short; anything else is no answer
constexpr double kCredibleSeconds = 24 * 60 * 60;  // between an answer and the device's clock
constexpr double kAgreementSeconds = 60;           // between two answers
constexpr double kShortestPause = 2, kLongestPause = 30;

std::vector<std::string>& serverAddresses() {
    static std::vector<std::string> addresses = [] {
        std::vector<std::string> list;
        std::istringstream setting(VELMORRAND_TIME_SERVERS);
        for (std::string address; setting >> address;) list.push_back(address);
        return list;
    }();
    return addresses;
}

}  // namespace

TDDateOnline* TDDateOnline::sharedInstance() {
    static TDDateOnline* clock = new TDDateOnline;
    return clock;
}

void TDDateOnline::setServerAddresses(const std::vector<std::string>& addresses) {
    serverAddresses() = addresses;
}

void TDDateOnline::setServerDateInternal(TDDate* date) {
    serverDate_ = date;
    bootSeconds_ = TDDateBoot().getSeconds();
    wallSeconds_ = TDDate().getSecondsSince1970();
    pause_ = 0;
}

// --- Asking the servers

void TDDateOnline::updateServerTimeInternal(float timeout) {
    pause_ = 0;
    ask(timeout);
}

void TDDateOnline::ask(float timeout) {
    if (updating_) return;
    updating_ = true;
    timeout_ = timeout;
    doubted_ = std::nullopt;
    remaining_ = serverAddresses();
    if (remaining_.size() == 1) remaining_.push_back(remaining_[0]);  // nobody else can confirm its answer
    if (remaining_.size() > 1 && TDRandom::random0_1() >= kFirstServerShare)
        std::swap(remaining_[0], remaining_[1]);
    // In the next frame: a listener may ask again.
    if (!checkNextRequest()) engine::GameThread::shared().run([this] { fail(); });
}

void TDDateOnline::keepAskingInternal(float timeout) {
    const double passed = engine::Clock::shared().bootSeconds() - failedAt_;
    if (passed >= pause_ || passed < 0) ask(timeout);
}

// Answers whether a request is under way. One that cannot even start counts as a failed address.
bool TDDateOnline::checkNextRequest() {
    while (!remaining_.empty()) {
        TDHttpRequest* request = TDHttpRequest::create(remaining_.front());
        if (request) {
            request->setTimeoutInterval(timeout_);
            request->requestCompletedCallback = [this](TDHttpRequest* from,
                                                       const engine::HttpResponse& response) {
                requestServerTimeCompleted(from, response);
            };
            askedAt_ = engine::Clock::shared().bootSeconds();
            if (request->start()) return true;
        }
        remaining_.erase(remaining_.begin());
    }
    return false;
}

void TDDateOnline::requestServerTimeCompleted(TDHttpRequest*, const engine::HttpResponse& response) {
    if (!updating_) return;
    // The device has slept since it asked: what was the time then is asked again.
    const bool isOld = response.succeeded && engine::Clock::shared().bootSeconds() - askedAt_ > timeout_;
    if (!isOld && response.succeeded && didLoadServerTimeResponse(response.body)) return;
    if (!isOld) remaining_.erase(remaining_.begin());
    if (!checkNextRequest()) fail();
}

void TDDateOnline::fail() {
    updating_ = false;
    failedAt_ = engine::Clock::shared().bootSeconds();
    pause_ = std::clamp(2 * pause_, kShortestPause, kLongestPause);
    notificationLoadFailed();
}

bool TDDateOnline::didLoadServerTimeResponse(const std::string& text) {
    if (text.size() > kLongestAnswer) return false;
    const TDJsonObject* answer = TDJson::parseJson(text);
    const TDJsonObject* time =
        answer && answer->isDictionary() ? answer->getObjectForKey("servertimestamp") : nullptr;
    const double milliseconds = time && time->isNumber() ? time->doubleValue() : 0;
    if (!(milliseconds > 0) || milliseconds > kLatestTime) return false;

    const double seconds = milliseconds / 1000;
    if (!isBelieved(seconds)) return false;
    setServerDateInternal(TDDate::createWithSecondsSince1970(seconds));
    remaining_.clear();
    notificationDidLoadSuccess(serverDate_);
    updating_ = false;  // afterwards: a listener that asks again is not heard
    return true;
}

// One server that lies must not end what runs on trusted time: more than a day from the device's clock, two
// answers have to agree.
bool TDDateOnline::isBelieved(double seconds) {
    const double ahead = seconds - TDDate().getSecondsSince1970();
    if (std::abs(ahead) <= kCredibleSeconds) return true;
    const std::optional<double> doubted = std::exchange(doubted_, ahead);
    return doubted && std::abs(ahead - *doubted) <= kAgreementSeconds;
}

TDDate* TDDateOnline::serverDateInternal() const {
    if (!serverDate_) return TDDate::now();
    const double boot = TDDateBoot().getSeconds();
    const bool booted = boot >= 0 && bootSeconds_ >= 0;
    return TDDate::createWithSinceDate(
        serverDate_, booted ? boot - bootSeconds_ : TDDate().getSecondsSince1970() - wallSeconds_);
}

// --- Listeners

void TDDateOnline::addSuccessListenerInternal(engine::Ref* target, TDDateListener::Success call) {
    if (target) listeners(true).append(TDDateListener::create(target, std::move(call)));
}

void TDDateOnline::addFailureListenerInternal(engine::Ref* target, TDDateListener::Failure call) {
    if (target) listeners(false).append(TDDateListener::create(target, std::move(call)));
}

void TDDateOnline::removeSuccessListenerForTargetInternal(engine::Ref* target) {
    removeForTarget(true, target);
}
void TDDateOnline::removeFailureListenerForTargetInternal(engine::Ref* target) {
    removeForTarget(false, target);
}

void TDDateOnline::removeAllListenersForTargetInternal(engine::Ref* target) {
    removeForTarget(true, target);
    removeForTarget(false, target);
}

void TDDateOnline::removeForTarget(bool success, engine::Ref* target) {
    Listeners stay, go;
    for (TDDateListener* const listener : listeners(success))
        (listener->getTarget() == target ? go : stay).append(listener);
    listeners(success) = stay;  // before any goes: it may ask for changes itself
}

void TDDateOnline::removeAllListernersInternal() {
    for (Listeners& one : listeners_) const Listeners gone = std::exchange(one, {});
}

// Calls the listeners of this moment in their order and keeps them and their targets alive meanwhile: a
// call-back may close the panel that the next one belongs to.
template <class Call>
void TDDateOnline::deliver(bool success, Call call) {
    const Listeners& all = listeners(success);
    const std::vector<HeldListener<TDDateListener>> present(all.begin(), all.end());
    for (const auto& held : present) call(*held.listener);
}

void TDDateOnline::notificationDidLoadSuccess(TDDate* date) {
    deliver(true, [date = engine::Ptr<TDDate>(date)](const TDDateListener& listener) {
        listener.successCallback(date);
    });
}

void TDDateOnline::notificationLoadFailed() {
    deliver(false, [](const TDDateListener& listener) { listener.failureCallback(); });
}

}  // namespace tandrel2d

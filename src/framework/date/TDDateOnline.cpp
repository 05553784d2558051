#include "framework/date/TDDateOnline.h"

#include <cmath>
#include <sstream>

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
}

// --- Asking the servers

void TDDateOnline::updateServerTimeInternal(float timeout) {
    if (updating_) return;
    updating_ = true;
    timeout_ = timeout;
    doubted_ = std::nullopt;
    remaining_ = serverAddresses();
    mayAskAgain_ = remaining_.size() == 1;
    if (remaining_.size() > 1 && TDRandom::random0_1() >= kFirstServerShare)
        std::swap(remaining_[0], remaining_[1]);
    // In the next frame: a listener may ask again.
    if (!checkNextRequest()) engine::GameThread::shared().run([this] { fail(); });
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
            if (request->start()) return true;
        }
        remaining_.erase(remaining_.begin());
    }
    return false;
}

void TDDateOnline::requestServerTimeCompleted(TDHttpRequest*, const engine::HttpResponse& response) {
    if (!updating_) return;
    const std::optional<double> doubted = std::exchange(doubted_, std::nullopt);
    if (response.succeeded && didLoadServerTimeResponse(response.body, doubted)) return;
    const bool asksAgain = doubted_ && std::exchange(mayAskAgain_, false);
    if (!asksAgain) remaining_.erase(remaining_.begin());
    if (!checkNextRequest()) fail();
}

void TDDateOnline::fail() {
    updating_ = false;
    notificationLoadFailed();
}

bool TDDateOnline::didLoadServerTimeResponse(const std::string& text, std::optional<double> doubted) {
    if (text.size() > kLongestAnswer) return false;
    const TDJsonObject* answer = TDJson::parseJson(text);
    const TDJsonObject* time =
        answer && answer->isDictionary() ? answer->getObjectForKey("servertimestamp") : nullptr;
    const double milliseconds = time && time->isNumber() ? time->doubleValue() : 0;
    if (!(milliseconds > 0) || milliseconds > kLatestTime) return false;

    const double seconds = milliseconds / 1000;
    const bool isCredible = std::abs(seconds - TDDate().getSecondsSince1970()) <= kCredibleSeconds;
    const bool isConfirmed = doubted && std::abs(seconds - *doubted) <= kAgreementSeconds;
    if (!isCredible && !isConfirmed) {
        doubted_ = seconds;
        return false;
    }

    setServerDateInternal(TDDate::createWithSecondsSince1970(seconds));
    remaining_.clear();
    notificationDidLoadSuccess(serverDate_);
    updating_ = false;  // afterwards: a listener that asks again is not heard
    return true;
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
    if (target) addListener(TDDateListener::create(target, std::move(call)));
}

void TDDateOnline::addFailureListenerInternal(engine::Ref* target, TDDateListener::Failure call) {
    if (target) addListener(TDDateListener::create(target, std::move(call)));
}

void TDDateOnline::addListener(TDDateListener* listener) {
    Kind& own = kind(listener->isSuccess());
    if (own.delivering) changes_.append(Handler::create(Handler::kAdd, listener));
    else own.listeners.append(listener);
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
    if (!target) return;
    const auto action = success ? Handler::kRemoveSuccess : Handler::kRemoveFailure;
    if (kind(success).delivering) return changes_.append(Handler::create(action, target));
    kind(success).delivering = true;  // a listener that goes may ask for changes itself
    if (success) forceRemoveSuccessListenerForTargetInternal(target);
    else forceRemoveFailureListenerForTargetInternal(target);
    kind(success).delivering = false;
    checkHandleListeners();
}

void TDDateOnline::forceRemoveSuccessListenerForTargetInternal(engine::Ref* target) {
    if (target) apply(Handler(Handler::kRemoveSuccess, nullptr, target));
}

void TDDateOnline::forceRemoveFailureListenerForTargetInternal(engine::Ref* target) {
    if (target) apply(Handler(Handler::kRemoveFailure, nullptr, target));
}

void TDDateOnline::removeAllListernersInternal() {
    changes_.append(Handler::create(Handler::kRemoveAll, static_cast<engine::Ref*>(nullptr)));
    for (Kind& one : kinds_)
        if (!one.delivering) one.listeners.clear();
    checkHandleListeners();
}

// Calls the listeners of this moment in their order and keeps them and their targets alive meanwhile: a
// call-back may close the panel that the next one belongs to.
template <class Call>
void TDDateOnline::deliver(bool success, Call call) {
    const Listeners& listeners = kind(success).listeners;
    const std::vector<HeldListener<TDDateListener>> present(listeners.begin(), listeners.end());
    kind(success).delivering = true;
    for (const auto& held : present) call(*held.listener);
    kind(success).delivering = false;
    checkHandleListeners();
}

void TDDateOnline::notificationDidLoadSuccess(TDDate* date) {
    deliver(true, [date = engine::Ptr<TDDate>(date)](const TDDateListener& listener) {
        listener.successCallback(date);
    });
}

void TDDateOnline::notificationLoadFailed() {
    deliver(false, [](const TDDateListener& listener) { listener.failureCallback(); });
}

void TDDateOnline::apply(const Handler& change) {
    if (change.getAction() == Handler::kAdd)
        return kind(change.getListener()->isSuccess()).listeners.append(change.getListener());
    for (Kind& one : kinds_)
        for (int i = one.listeners.size() - 1; i >= 0; --i)
            if (change.removes(one.listeners[i])) one.listeners.removeAt(i);
}

void TDDateOnline::checkHandleListeners() {
    while (!changes_.empty() && !kind(true).delivering && !kind(false).delivering) {
        const engine::Vector<Handler*> changes = std::exchange(changes_, {});
        kind(true).delivering = kind(false).delivering = true;
        for (const Handler* change : changes) apply(*change);
        kind(true).delivering = kind(false).delivering = false;
    }
}

}  // namespace tandrel2d

#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/base/Vector.h"
#include "engine/net/HttpClient.h"
#include "framework/date/TDDateListener.h"

namespace tandrel2d {

class TDHttpRequest;

// The trusted time: what a time server answered, plus the time that has passed on the boot clock since.
// Before the first answer it follows the device's clock and says so. It asks only when it is told to; each
// address once, one at a time. An answer more than a day from the device's clock counts only when the next
// address agrees, or a single address repeats it: one server that lies must not end what runs on trusted
// time.
class TDDateOnline : public engine::Ref {
public:
    static TDDateOnline* sharedInstance();

    static void updateServerTime(float timeout) { sharedInstance()->updateServerTimeInternal(timeout); }
    static bool isUpdating() { return sharedInstance()->isUpdatingInternal(); }
    static bool isUpdated() { return sharedInstance()->isUpdatedInternal(); }
    static TDDate* serverDate() { return sharedInstance()->serverDateInternal(); }

    // Called with the date of every successful fetch, or at every failed one. Removed by target.
    static void addSuccessListener(engine::Ref* target, TDDateListener::Success call) {
        sharedInstance()->addSuccessListenerInternal(target, std::move(call));
    }
    static void addFailureListener(engine::Ref* target, TDDateListener::Failure call) {
        sharedInstance()->addFailureListenerInternal(target, std::move(call));
    }
    static void removeSuccessListenerForTarget(engine::Ref* target) {
        sharedInstance()->removeSuccessListenerForTargetInternal(target);
    }
    static void removeFailureListenerForTarget(engine::Ref* target) {
        sharedInstance()->removeFailureListenerForTargetInternal(target);
    }
    static void removeAllListenersForTarget(engine::Ref* target) {
        sharedInstance()->removeAllListenersForTargetInternal(target);
    }
    static void removeAllListeners() { sharedInstance()->removeAllListernersInternal(); }

    // In place of the addresses that the build settings give.
    static void setServerAddresses(const std::vector<std::string>& addresses);
    // As if a server had answered so, or for null as if none had. Nobody is told.
    static void setServerDate(TDDate* date) { sharedInstance()->setServerDateInternal(date); }

    void setServerDateInternal(TDDate* date);
    void updateServerTimeInternal(float timeout);
    bool isUpdatingInternal() const { return updating_; }
    bool isUpdatedInternal() const { return serverDate_; }
    TDDate* serverDateInternal() const;
    void addSuccessListenerInternal(engine::Ref* target, TDDateListener::Success call);
    void addFailureListenerInternal(engine::Ref* target, TDDateListener::Failure call);
    void removeSuccessListenerForTargetInternal(engine::Ref* target);
    void removeFailureListenerForTargetInternal(engine::Ref* target);
    void removeAllListenersForTargetInternal(engine::Ref* target);
    void removeAllListernersInternal();

private:
    using Listeners = engine::Vector<TDDateListener*>;
    using Handler = TDDateListenerHandler;

    // Listeners and whether they are being called, for failures [0] and successes [1].
    struct Kind {
        Listeners listeners;
        bool delivering = false;
    };
    Kind& kind(bool success) { return kinds_[success]; }

    bool checkNextRequest();
    void fail();
    void requestServerTimeCompleted(TDHttpRequest* request, const engine::HttpResponse& response);
    bool didLoadServerTimeResponse(const std::string& text, std::optional<double> doubted);
    void notificationDidLoadSuccess(TDDate* date);
    void notificationLoadFailed();

    void addListener(TDDateListener* listener);
    void removeForTarget(bool success, engine::Ref* target);
    void forceRemoveSuccessListenerForTargetInternal(engine::Ref* target);  // also while they are called
    void forceRemoveFailureListenerForTargetInternal(engine::Ref* target);
    template <class Call>
    void deliver(bool success, Call call);
    void apply(const Handler& change);
    void checkHandleListeners();

    bool updating_ = false;
    engine::Ptr<TDDate> serverDate_;
    float timeout_ = 20;
    std::vector<std::string> remaining_;        // the first is being asked
    std::optional<double> doubted_;             // what the address before has answered, if nobody confirms it
    bool mayAskAgain_ = false;                  // a single address, which nobody else can confirm
    double bootSeconds_ = 0, wallSeconds_ = 0;  // when the date arrived
    Kind kinds_[2];
    engine::Vector<Handler*> changes_;  // asked for during a delivery
};

}  // namespace tandrel2d

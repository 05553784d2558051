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
// address once, a single one twice, and one at a time.
class TDDateOnline : public engine::Ref {
public:
    static TDDateOnline* sharedInstance();

    static void updateServerTime(float timeout) { sharedInstance()->updateServerTimeInternal(timeout); }
    // The same for who asks all the time: after each failure the servers have a pause, which grows until
    // somebody calls the former.
    static void keepAsking(float timeout) { sharedInstance()->keepAskingInternal(timeout); }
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
    void keepAskingInternal(float timeout);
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
    Listeners& listeners(bool success) { return listeners_[success]; }

    void ask(float timeout);
    bool checkNextRequest();
    void fail();
    void requestServerTimeCompleted(TDHttpRequest* request, const engine::HttpResponse& response);
    bool didLoadServerTimeResponse(const std::string& text);
    bool isBelieved(double seconds);
    void notificationDidLoadSuccess(TDDate* date);
    void notificationLoadFailed();

    void removeForTarget(bool success, engine::Ref* target);
    template <class Call>
    void deliver(bool success, Call call);

    bool updating_ = false;
    engine::Ptr<TDDate> serverDate_;
    float timeout_ = 20;
    double askedAt_ = 0, failedAt_ = 0;         // on the engine's boot clock
    double pause_ = 0;                          // in seconds, since it failed
    std::vector<std::string> remaining_;        // the first is being asked
    std::optional<double> doubted_;             // ahead of the device's clock, and not confirmed yet
    double bootSeconds_ = 0, wallSeconds_ = 0;  // when the date arrived
    Listeners listeners_[2];                    // of failures and successes
};

}  // namespace tandrel2d

#pragma once

#include <functional>
#include <map>
#include <mutex>
#include <string>
#include <vector>

#include "engine/base/Ptr.h"
#include "engine/base/Ref.h"

namespace tandrel2d {

// A named event on its way to its listeners. The handled mark is theirs to use; delivery goes on regardless.
class TDEvent final : public engine::Ref {
public:
    static TDEvent* create(const std::string& name, engine::Ref* userData);

    TDEvent(std::string name, engine::Ref* userData) : name_(std::move(name)), userData_(userData) {}

    const std::string& getName() const { return name_; }
    engine::Ref* getUserData() const { return userData_; }
    bool isHandled() const { return isHandled_; }
    void setIsHandled(bool isHandled) { isHandled_ = isHandled; }

private:
    std::string name_;
    engine::Ptr<engine::Ref> userData_;
    bool isHandled_ = false;
};

using TDEventCallback = std::function<void(TDEvent*)>;

// One registration. The target only says whose it is; it is not kept alive.
class TDEventListener final : public engine::Ref {
public:
    static TDEventListener* create(const std::string& eventName, engine::Ref* target,
                                   TDEventCallback callback);

    TDEventListener(std::string eventName, engine::Ref* target, TDEventCallback callback)
        : eventName_(std::move(eventName)), target_(target), callback_(std::move(callback)) {}

    void callback(TDEvent* event) const {
        if (callback_) callback_(event);
    }
    engine::Ref* getTarget() const { return target_; }
    const std::string& getEventName() const { return eventName_; }

private:
    std::string eventName_;
    engine::Ref* target_;
    TDEventCallback callback_;
};

// A change of the registrations that waits until the event being delivered has reached everybody.
class TDEventListenerHandler final : public engine::Ref {
public:
    enum HandleAction { kAdd, kRemove };

    // Without a name and a target there is no listener: the change concerns all of them.
    explicit TDEventListenerHandler(HandleAction action, const std::string& eventName = {},
                                    engine::Ref* target = nullptr, TDEventCallback callback = {});

    HandleAction getAction() const { return action_; }
    TDEventListener* getListener() const { return listener_; }

private:
    HandleAction action_;
    engine::Ptr<TDEventListener> listener_;
};

// The bus of named events. Posting calls every listener of the name at once, in the order of registration.
// Call-backs may post, add and remove: changes made during a delivery take effect when the outermost one
// ends. A target removes its listeners before it goes.
class TDEventCenter final : public engine::Ref {
public:
    static TDEventCenter* sharedInstance();

    void addListener(const std::string& eventName, engine::Ref* target, TDEventCallback callback);
    void removeListener(const std::string& eventName, engine::Ref* target);  // an empty name means every name
    void removeListener(engine::Ref* target) { removeListener({}, target); }
    void removeAllListeners();

    void postEvent(const std::string& eventName, engine::Ref* userData = nullptr);
    void postEvent(TDEvent* event);

    // --- The steps behind them
    void addListenerHandler(TDEventListenerHandler* handler);
    void forceAddListener(TDEventListener* listener);
    void forceRemoveListenerForTarget(const std::string& eventName, engine::Ref* target);
    void checkHandleListeners();

private:
    using Listeners = std::vector<engine::Ptr<TDEventListener>>;

    // These need the lock. What they take out of the table goes when the caller has unlocked.
    void insert(TDEventListener* listener);
    void extract(const std::string& eventName, engine::Ref* target, Listeners& gone);
    bool isRemovalQueued(const TDEventListener& listener) const;

    // Guards the members below. Not held while a call-back runs or an object goes: both may call the centre.
    std::mutex mutex_;
    std::map<std::string, Listeners> table_;  // no empty lists
    std::vector<engine::Ptr<TDEventListenerHandler>> pending_;
    bool isDispatching_ = false;
};

}  // namespace tandrel2d

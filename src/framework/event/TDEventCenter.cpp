#include "framework/event/TDEventCenter.h"

#include <algorithm>

#include "engine/base/Create.h"
#include "framework/event/HeldListener.h"

namespace tandrel2d {
namespace {

// No name stands for every name; neither name nor target for every listener.
bool matches(const TDEventListener& listener, const std::string& eventName, const engine::Ref* target) {
    if (!target && eventName.empty()) return true;
    return listener.getTarget() == target && (eventName.empty() || listener.getEventName() == eventName);
}

}  // namespace

TDEvent* TDEvent::create(const std::string& name, engine::Ref* userData) {
    return engine::makePooled<TDEvent>(name, userData);
}

TDEventListener* TDEventListener::create(const std::string& eventName, engine::Ref* target,
                                         TDEventCallback callback) {
    return engine::makePooled<TDEventListener>(eventName, target, std::move(callback));
}

TDEventListenerHandler::TDEventListenerHandler(HandleAction action, const std::string& eventName,
                                               engine::Ref* target, TDEventCallback callback)
    : action_(action) {
    if (!target && eventName.empty()) return;
    listener_ = engine::make<TDEventListener>(eventName, target, std::move(callback));
}

TDEventCenter* TDEventCenter::sharedInstance() {
    static auto* centre = new TDEventCenter;  // never destroyed: objects that go last still remove themselves
    return centre;
}

void TDEventCenter::addListener(const std::string& eventName, engine::Ref* target, TDEventCallback callback) {
    if (!target || eventName.empty()) return;
    addListenerHandler(engine::make<TDEventListenerHandler>(TDEventListenerHandler::kAdd, eventName, target,
                                                            std::move(callback)));
    checkHandleListeners();
}

void TDEventCenter::removeListener(const std::string& eventName, engine::Ref* target) {
    if (!target) return;
    addListenerHandler(
        engine::make<TDEventListenerHandler>(TDEventListenerHandler::kRemove, eventName, target));
    checkHandleListeners();
}

void TDEventCenter::removeAllListeners() {
    addListenerHandler(engine::make<TDEventListenerHandler>(TDEventListenerHandler::kRemove));
    checkHandleListeners();
}

void TDEventCenter::postEvent(const std::string& eventName, engine::Ref* userData) {
    postEvent(engine::make<TDEvent>(eventName, userData));
}

void TDEventCenter::postEvent(TDEvent* event) {
    if (!event) return;
    std::vector<HeldListener<TDEventListener>> calls;
    bool isOutermost = false;
    {
        const std::lock_guard lock(mutex_);
        const auto found = table_.find(event->getName());
        if (found == table_.end()) return;
        calls.reserve(found->second.size());
        for (TDEventListener* listener : found->second)
            if (!isRemovalQueued(*listener)) calls.emplace_back(listener);
        isOutermost = !std::exchange(isDispatching_, true);
    }

    for (const auto& call : calls) call.listener->callback(event);
    if (!isOutermost) return;
    {
        const std::lock_guard lock(mutex_);
        isDispatching_ = false;
    }
    checkHandleListeners();
}

void TDEventCenter::addListenerHandler(TDEventListenerHandler* handler) {
    if (!handler) return;
    const std::lock_guard lock(mutex_);
    pending_.emplace_back(handler);
}

void TDEventCenter::checkHandleListeners() {
    std::vector<engine::Ptr<TDEventListenerHandler>> handlers;
    Listeners gone;
    const std::lock_guard lock(mutex_);  // opens before the two lists above let go of their objects
    if (isDispatching_) return;
    handlers.swap(pending_);
    for (const TDEventListenerHandler* handler : handlers) {
        TDEventListener* const listener = handler->getListener();
        if (handler->getAction() == TDEventListenerHandler::kAdd) insert(listener);
        else if (listener) extract(listener->getEventName(), listener->getTarget(), gone);
        else extract({}, nullptr, gone);
    }
}

void TDEventCenter::forceAddListener(TDEventListener* listener) {
    const std::lock_guard lock(mutex_);
    insert(listener);
}

void TDEventCenter::forceRemoveListenerForTarget(const std::string& eventName, engine::Ref* target) {
    Listeners gone;
    const std::lock_guard lock(mutex_);
    extract(eventName, target, gone);
}

void TDEventCenter::insert(TDEventListener* listener) {
    if (!listener || !listener->getTarget() || listener->getEventName().empty()) return;
    table_[listener->getEventName()].emplace_back(listener);
}

void TDEventCenter::extract(const std::string& eventName, engine::Ref* target, Listeners& gone) {
    const auto takeFrom = [&](auto entry) {
        Listeners& listeners = entry->second;
        const auto first = std::stable_partition(
            listeners.begin(), listeners.end(),
            [&](const auto& listener) { return !matches(*listener, eventName, target); });
        gone.insert(gone.end(), first, listeners.end());
        listeners.erase(first, listeners.end());
        return listeners.empty() ? table_.erase(entry) : std::next(entry);
    };
    if (eventName.empty()) {
        for (auto entry = table_.begin(); entry != table_.end();) entry = takeFrom(entry);
    } else if (const auto entry = table_.find(eventName); entry != table_.end()) {
        takeFrom(entry);
    }
}

bool TDEventCenter::isRemovalQueued(const TDEventListener& listener) const {
    return std::ranges::any_of(pending_, [&](const TDEventListenerHandler* handler) {
        if (handler->getAction() != TDEventListenerHandler::kRemove) return false;
        const TDEventListener* removed = handler->getListener();
        return !removed || matches(listener, removed->getEventName(), removed->getTarget());
    });
}

}  // namespace tandrel2d

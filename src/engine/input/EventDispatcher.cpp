#include "engine/input/EventDispatcher.h"

#include <algorithm>
#include <vector>

#include "engine/base/Clock.h"
#include "engine/base/Create.h"
#include "engine/platform/TextInput.h"
#include "engine/scene/Director.h"
#include "engine/scene/Node.h"
#include "engine/scene/Scene.h"

namespace engine {
namespace {

// Longer and farther apart than the taps of an impatient finger at one spot.
constexpr int64_t kRest = 600'000'000;   // nanoseconds
constexpr int64_t kTurns = 500'000'000;  // where another thumb taps in between
constexpr float kSpot = 60;              // points

}  // namespace

struct EventDispatcher::State {
    // A listener at its node. Adding the same listener again makes a new one, so that it inherits no touches.
    template <class Listener>
    struct Registration : Ref {
        Registration(Listener* listener, Node* node) : listener(listener), node(node) {}
        bool hears() const { return alive && node->isRunning(); }

        const Ptr<Listener> listener;
        Node* const node;  // valid while alive
        bool alive = true;
    };
    template <class Listener>
    using Registrations = std::vector<Ptr<Registration<Listener>>>;

    struct TouchInProgress : Ref {
        Ptr<Touch> touch;
        Registrations<TouchListener> claims;
        bool cancelled = false;
        bool tapsOn = false;
    };
    struct Tap {
        int id = 0;
        Vec2 place;
        int64_t time = -kRest;  // of the finger's last coming or going
        bool isAnswered = false;
    };

    Registrations<TouchListener> touchListeners;
    Registrations<KeyListener> keyListeners;
    std::vector<Ptr<CustomListener>> customListeners;
    std::vector<Ptr<TouchInProgress>> touches;
    Tap lastTap, tapBefore;
    bool tapsOn = false;            // the finger that just goes up
    std::vector<KeyCode> lostKeys;  // pressed for a text or in a transition: nor is their release heard
    bool enabled = true;

    // --- Who is asked, in which order ---

    static void number(Node* node, uint32_t& count) {
        node->sortChildren();
        const Vector<Node*>& children = node->children_;
        int i = 0;
        while (i < children.size() && children[i]->zOrder_ < 0) number(children[i++], count);
        node->drawOrder_ = ++count;
        while (i < children.size()) number(children[i++], count);
    }

    // What is drawn last comes first.
    template <class Listener>
    static Registrations<Listener> frontToBack(const Registrations<Listener>& entries) {
        uint32_t count = 0;
        if (Scene* scene = Director::shared().getRunningScene()) number(scene, count);
        Registrations<Listener> ordered = entries;
        std::stable_sort(ordered.begin(), ordered.end(), [](const auto& a, const auto& b) {
            const float za = a->node->getGlobalZOrder(), zb = b->node->getGlobalZOrder();
            return za != zb ? za > zb : a->node->drawOrder_ > b->node->drawOrder_;
        });
        return ordered;
    }

    template <class Listener>
    static void addTo(Registrations<Listener>& entries, Listener* listener, Node* node) {
        node->hasListeners_ = true;
        entries.push_back(make<Registration<Listener>>(listener, node));
    }

    // The removed go when the list is whole again: their destructors may come back here.
    template <class Listener>
    static void removeIf(Registrations<Listener>& entries, auto matches) {
        Registrations<Listener> gone;
        for (const Ptr<Registration<Listener>>& entry : entries)
            if (matches(*entry)) gone.push_back(entry);
        if (gone.empty()) return;
        for (const Ptr<Registration<Listener>>& entry : gone) entry->alive = false;
        std::erase_if(entries, [](const Ptr<Registration<Listener>>& entry) { return !entry->alive; });
    }

    // --- Touches ---

    // Answers whether the finger was answered there right before, perhaps in turn with another one.
    bool addTap(int id, Vec2 place) {
        const int64_t now = Clock::shared().steadyNanoseconds();
        const auto follows = [&](const Tap& tap, int64_t rest) {
            return tap.isAnswered && now - tap.time < rest && place.distance(tap.place) < kSpot;
        };
        const bool tapsOn = follows(lastTap, kRest) || follows(tapBefore, kTurns);
        tapBefore = std::exchange(lastTap, Tap{id, place, now, tapsOn});
        return tapsOn;
    }
    void endTap(int id) {
        (lastTap.id == id ? lastTap : tapBefore).time = Clock::shared().steadyNanoseconds();
    }

    TouchInProgress* find(int id) const {
        for (const Ptr<TouchInProgress>& touch : touches)
            if (touch->touch->getId() == id) return touch;
        return nullptr;
    }

    Ptr<TouchInProgress> take(int id) {
        const Ptr<TouchInProgress> found = find(id);
        std::erase(touches, found);
        return found;
    }

    bool holdsTouch(const Registration<TouchListener>& entry) const {
        return std::ranges::any_of(touches, [&](const Ptr<TouchInProgress>& touch) {
            return std::ranges::any_of(touch->claims,
                                       [&](const auto& claim) { return claim.get() == &entry; });
        });
    }

    using Handler = std::function<void(Touch*, Event*)> TouchListener::*;

    static void tell(const Registration<TouchListener>& entry, Handler handler, Touch* touch, Event* event) {
        if (!entry.hears()) return;
        const Ptr<Node> node = entry.node;
        const auto call = (*entry.listener).*handler;  // may be replaced while it runs
        if (call) call(touch, event);
    }

    static void tellClaims(const TouchInProgress& progress, Handler handler) {
        const auto event = make<Event>(Event::Kind::Touch);
        for (std::size_t i = 0; i < progress.claims.size(); ++i) {
            const Ptr<Registration<TouchListener>> entry = progress.claims[i];
            tell(*entry, handler, progress.touch, event);
        }
    }

    void begin(TouchInProgress& progress) {
        const auto event = make<Event>(Event::Kind::Touch);
        for (const Ptr<Registration<TouchListener>>& entry : frontToBack(touchListeners)) {
            if (!entry->hears() || (!entry->listener->multiTouch && holdsTouch(*entry))) continue;
            const Ptr<Node> node = entry->node;
            const auto call = entry->listener->onBegan;
            if (!call || !call(progress.touch, event)) continue;
            progress.claims.push_back(entry);
            if (progress.cancelled) return tell(*entry, &TouchListener::onCancelled, progress.touch, event);
            if (entry->listener->swallows) return;
        }
    }

    // --- Keys ---

    void tellKey(KeyCode key, std::function<void(KeyCode, Event*)> KeyListener::*handler) {
        const auto event = make<Event>(Event::Kind::Keyboard);
        for (const Ptr<Registration<KeyListener>>& entry : frontToBack(keyListeners)) {
            if (!entry->hears()) continue;
            const Ptr<Node> node = entry->node;
            const auto call = (*entry->listener).*handler;
            if (call) call(key, event);
        }
    }
};

EventDispatcher::EventDispatcher() : state_(std::make_unique<State>()) {}
EventDispatcher::~EventDispatcher() = default;

void EventDispatcher::add(TouchListener* listener, Node* node) {
    if (!listener || !node) return;
    const Ptr<TouchListener> held = listener;
    remove(listener);
    State::addTo(state_->touchListeners, listener, node);
}

void EventDispatcher::add(KeyListener* listener, Node* node) {
    if (!listener || !node) return;
    const Ptr<KeyListener> held = listener;
    remove(listener);
    State::addTo(state_->keyListeners, listener, node);
}

void EventDispatcher::add(CustomListener* listener) {
    if (!listener) return;
    const Ptr<CustomListener> held = listener;
    remove(listener);
    state_->customListeners.push_back(held);
}

void EventDispatcher::remove(Ref* listener) {
    const Ptr<Ref> held = listener;
    const auto isListener = [&](const auto& entry) { return entry.listener.get() == listener; };
    State::removeIf(state_->touchListeners, isListener);
    State::removeIf(state_->keyListeners, isListener);
    std::erase_if(state_->customListeners,
                  [&](const Ptr<CustomListener>& other) { return other.get() == listener; });
}

void EventDispatcher::removeAll(const Node* node) {
    if (!node->hasListeners_) return;
    const auto isAtNode = [&](const auto& entry) { return entry.node == node; };
    State::removeIf(state_->touchListeners, isAtNode);
    State::removeIf(state_->keyListeners, isAtNode);
}

void EventDispatcher::touchBegan(int id, Vec2 location) {
    const bool tapsOn = state_->addTap(id, location);  // whether anybody hears it or not
    if (!state_->enabled) return;
    if (const Ptr<State::TouchInProgress> lost = state_->take(id))
        state_->tellClaims(*lost, &TouchListener::onCancelled);
    const auto progress = make<State::TouchInProgress>();
    progress->touch = make<Touch>(id, location);
    progress->tapsOn = tapsOn;
    state_->touches.push_back(progress);
    state_->begin(*progress);
}

void EventDispatcher::touchMoved(int id, Vec2 location) {
    const Ptr<State::TouchInProgress> progress = state_->find(id);
    if (!progress) return;
    progress->touch->moveTo(location);
    state_->tellClaims(*progress, &TouchListener::onMoved);
}

void EventDispatcher::touchEnded(int id, Vec2 location) {
    state_->endTap(id);
    const Ptr<State::TouchInProgress> progress = state_->take(id);
    if (!progress) return;
    progress->touch->moveTo(location);
    state_->tapsOn = progress->tapsOn;
    state_->tellClaims(*progress, &TouchListener::onEnded);
    state_->tapsOn = false;
}

bool EventDispatcher::isTappingOn() const { return state_->tapsOn; }

void EventDispatcher::answerTaps() { state_->lastTap.isAnswered = state_->tapBefore.isAnswered = true; }

void EventDispatcher::forgetTaps() { state_->lastTap = state_->tapBefore = {}; }

void EventDispatcher::cancelTouches() {
    const auto cancelled = std::exchange(state_->touches, {});
    for (const Ptr<State::TouchInProgress>& progress : cancelled) progress->cancelled = true;
    for (const Ptr<State::TouchInProgress>& progress : cancelled)
        state_->tellClaims(*progress, &TouchListener::onCancelled);
}

void EventDispatcher::wheelTurned(Vec2 location, Vec2 notches) {
    if (!state_->enabled || !state_->touches.empty()) return;
    TextInput::shared().finish();  // as a touch elsewhere does
    for (const auto& entry : State::frontToBack(state_->touchListeners)) {
        if (!entry->hears()) continue;
        const Ptr<Node> node = entry->node;
        if (node->letsTouch(*node) && node->onWheel(location, notches)) return;
    }
}

void EventDispatcher::keyPressed(KeyCode key) {
    std::erase(state_->lostKeys, key);
    TextInput& text = TextInput::shared();
    if (state_->enabled && !text.isOpen()) return state_->tellKey(key, &KeyListener::onPressed);
    state_->lostKeys.push_back(key);
    if (key == KeyCode::Back || key == KeyCode::Enter) text.finish();
}

void EventDispatcher::keyReleased(KeyCode key) {
    if (std::erase(state_->lostKeys, key) || !state_->enabled) return;
    state_->tellKey(key, &KeyListener::onReleased);
}

void EventDispatcher::send(std::string_view name, void* data) {
    const auto event = make<Event>(Event::Kind::Custom, std::string(name), data);
    const auto listeners = state_->customListeners;
    for (const Ptr<CustomListener>& listener : listeners) {
        const bool listening =
            std::ranges::find(state_->customListeners, listener) != state_->customListeners.end();
        if (!listening || listener->name != name) continue;
        const auto call = listener->onEvent;
        if (call) call(event);
    }
}

void EventDispatcher::setEnabled(bool enabled) {
    state_->enabled = enabled;
    if (!enabled) cancelTouches();
}

bool EventDispatcher::isEnabled() const { return state_->enabled; }

}  // namespace engine

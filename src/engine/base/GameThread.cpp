#include "engine/base/GameThread.h"

#include <algorithm>

#include "engine/base/Clock.h"

namespace engine {

GameThread& GameThread::shared() {
    static GameThread* thread = new GameThread;  // never destroyed: other threads may still hand over
    return *thread;
}

void GameThread::run(std::function<void()> call) {
    const std::lock_guard lock(mutex_);
    calls_.push_back(std::move(call));
}

void GameThread::runAfter(double seconds, std::function<void()> call) {
    const int64_t due =
        Clock::shared().steadyNanoseconds() + static_cast<int64_t>(std::max(seconds, 0.0) * 1e9);
    const std::lock_guard lock(mutex_);
    const auto later = std::upper_bound(delayed_.begin(), delayed_.end(), due,
                                        [](int64_t time, const Delayed& other) { return time < other.due; });
    delayed_.insert(later, {due, std::move(call)});
}

void GameThread::serve() {
    std::vector<std::function<void()>> calls;
    {
        std::unique_lock lock(mutex_);
        if (Clock::shared().isDrivenByHand()) idle_.wait(lock, [this] { return working_ == 0; });
        takeDue();
        calls.swap(calls_);
    }
    for (const auto& call : calls)
        if (call) call();
}

void GameThread::takeDue() {
    if (delayed_.empty()) return;
    const int64_t now = Clock::shared().steadyNanoseconds();
    auto next = delayed_.begin();
    for (; next != delayed_.end() && next->due <= now; ++next) calls_.push_back(std::move(next->call));
    delayed_.erase(delayed_.begin(), next);
}

void GameThread::count(int change) {
    const std::lock_guard lock(mutex_);
    working_ += change;
    if (working_ == 0) idle_.notify_all();
}

}  // namespace engine

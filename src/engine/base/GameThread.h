#pragma once

#include <condition_variable>
#include <cstdint>
#include <functional>
#include <mutex>
#include <vector>

namespace engine {

// The way back to the game thread. Any thread hands a function over; the director runs what has come in once
// a frame, also while the frame loop is paused.
class GameThread {
public:
    static GameThread& shared();

    void run(std::function<void()> call);                       // in the order of handing over
    void runAfter(double seconds, std::function<void()> call);  // by the engine's clock

    // The director's part. What is handed over meanwhile waits for the next time. While the clock is driven
    // by hand this first waits for the work under way, so that its results come in the same frame in every
    // run.
    void serve();

    // Stands for one piece of work on another thread whose result comes back through `run`: hold it until
    // then.
    class Work {
    public:
        Work() { shared().count(+1); }
        ~Work() { shared().count(-1); }
        Work(const Work&) = delete;
        Work& operator=(const Work&) = delete;
    };

private:
    struct Delayed {
        int64_t due;  // steady nanoseconds
        std::function<void()> call;
    };

    void count(int change);
    void takeDue();

    std::mutex mutex_;
    std::condition_variable idle_;
    int working_ = 0;
    std::vector<std::function<void()>> calls_;
    std::vector<Delayed> delayed_;  // the earliest first, equal ones in the order of asking
};

}  // namespace engine

/*
 * Loads images on one worker thread and answers from a scheduled function. A request enters
 * pending_, which keeps its loader alive, and then the request queue; the worker decodes it and
 * passes it to the response queue, which the scheduled function empties. Each queue has its own
 * mutex, while pending_ has no lock and must stay on the game thread. The function is unscheduled
 * once nothing is pending.
 */
#include "framework/sprite/TDImageHelper.h"

#include <utility>

#include "engine/base/Create.h"
#include "engine/files/Files.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scheduler.h"

namespace tandrel2d {
namespace {

const engine::Scheduler::Key kPump = "TDImageHelper";

}  // namespace

TDImageHelper* TDImageHelper::sharedInstance() {
    static TDImageHelper* helper = new TDImageHelper;
    return helper;
}

void TDImageHelper::loadImageAsync(const std::string& file, engine::Ref* target, Callback callback) {
    const std::string path = file.empty() ? file : engine::Files::shared().fullPath(file);
    if (path.empty() || !engine::Files::shared().exists(path)) {
        if (callback) callback(nullptr);
        return;
    }
    if (!worker_.joinable()) worker_ = std::thread([this] { threadRequestLoadImage(); });
    startSchedule();
    // A second request for a pending file only adds its callback, so the file is decoded once for
    // both.
    if (TDImageLoader* loader = pending_.find(path)) return loader->addCallback(target, std::move(callback));

    const auto loader = engine::make<TDImageLoader>(path);
    loader->addCallback(target, std::move(callback));
    // The work and the entry in pending_ must exist before the loader is queued: the worker resets
    // the one, and the queues hold bare pointers kept alive by the other.
    loader->work.emplace();
    pending_.insert(path, loader);
    {
        const std::lock_guard lock(requestMutex_);
        requests_.push_back(loader);
    }
    requested_.notify_one();
}

// The decoding goes on; only the target's callback is removed.
void TDImageHelper::unbindLoadImageAsync(const std::string& file, engine::Ref* target) {
    if (TDImageLoader* loader = pending_.find(engine::Files::shared().fullPath(file)))
        loader->removeCallback(target);
}

void TDImageHelper::startSchedule() {
    if (std::exchange(pumping_, true)) return;
    engine::Director::shared().scheduler().schedule(this, kPump, {},
                                                    [this](float seconds) { loadImageResponse(seconds); });
}

void TDImageHelper::stopSchedule() {
    if (std::exchange(pumping_, false)) engine::Director::shared().scheduler().unschedule(this, kPump);
}

// Runs as long as the process.
void TDImageHelper::threadRequestLoadImage() {
    for (;;) {
        TDImageLoader* loader = nullptr;
        {
            std::unique_lock lock(requestMutex_);
            // The predicate catches a request queued during decoding, when the notification found
            // no waiter.
            requested_.wait(lock, [this] { return !requests_.empty(); });
            loader = requests_.front();
            requests_.pop_front();
        }
        loader->loadThreadSafe();
        const std::lock_guard lock(responseMutex_);
        responses_.push_back(loader);
        loader->work.reset();  // still under the lock: afterwards the game thread may let go of the loader
    }
}

void TDImageHelper::TDImageLoader::loadThreadSafe() {
    image_ = engine::make<TDImage>();
    if (!image_->initWithThreadSafe(getFile())) image_ = nullptr;
}

void TDImageHelper::loadImageResponse(float) {
    for (;;) {
        // Keeps the loader alive past its removal from pending_. The lock ends before the
        // callbacks, so they do not hold up the worker.
        engine::Ptr<TDImageLoader> loader;
        {
            const std::lock_guard lock(responseMutex_);
            if (responses_.empty()) break;
            loader = responses_.front();
            responses_.pop_front();
        }
        pending_.erase(loader->getFile());  // first: a call-back may ask for the file again
        loader->callback();
    }
    // Checked after the callbacks, since one of them may have added a request that still needs the
    // schedule.
    if (pending_.empty()) stopSchedule();
}

}  // namespace tandrel2d

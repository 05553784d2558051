#pragma once

#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <optional>
#include <string>
#include <thread>

#include "engine/base/GameThread.h"
#include "engine/base/Map.h"
#include "engine/draw/Image.h"
#include "framework/sprite/TDLoadCallbacks.h"

namespace tandrel2d {

// Decodes pictures on a thread of its own, one after the other, and hands them back on the game thread.
// Requests for a file that is under way share its picture.
class TDImageHelper : public engine::Ref {
public:
    using Callback = std::function<void(engine::Image*)>;

    static TDImageHelper* sharedInstance();

    // Calls back at once with null when there is no such file, else later; with null when it is damaged.
    void loadImageAsync(const std::string& file, engine::Ref* target, Callback callback);
    void unbindLoadImageAsync(const std::string& file, engine::Ref* target);

    class TDImage : public engine::Image {
    public:
        bool initWithThreadSafe(const std::string& file) { return initWithFile(file); }
    };

    // One file on its way. Between request and response only the worker touches its picture.
    class TDImageLoader : public TDLoadCallbacks<engine::Image> {
    public:
        using TDLoadCallbacks::TDLoadCallbacks;
        void loadThreadSafe();
        void callback() { answer(image_); }

        std::optional<engine::GameThread::Work> work;  // a frame may wait for it

    private:
        engine::Ptr<TDImage> image_;  // null when it could not be decoded
    };

private:
    void startSchedule();
    void stopSchedule();
    void threadRequestLoadImage();
    void loadImageResponse(float seconds);

    std::thread worker_;
    bool pumping_ = false;
    std::mutex requestMutex_, responseMutex_;
    std::condition_variable requested_;
    std::deque<TDImageLoader*> requests_, responses_;   // held by pending_
    engine::Map<std::string, TDImageLoader*> pending_;  // by full path; game thread only
};

}  // namespace tandrel2d

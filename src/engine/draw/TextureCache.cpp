/*
 * Turns picture names into textures and shares each among those who ask for it. Loading one,
 * several or in the background differs in where the decoding runs, but all end in keep, which
 * makes the texture and enters it. Background requests wait in a list for each name; the loader
 * thread decodes and hands the image to the game thread, where finish answers them. The two maps
 * have no lock, so the loader thread must not touch them.
 */
#include "engine/draw/TextureCache.h"

#include <condition_variable>
#include <deque>
#include <future>
#include <mutex>
#include <thread>

#include "engine/base/Create.h"
#include "engine/base/GameThread.h"
#include "engine/base/Log.h"
#include "engine/draw/Image.h"
#include "engine/files/Files.h"

namespace engine {
namespace {

constexpr std::size_t kDecodedAtOnce = 4;  // more would take much memory for little time

std::unique_ptr<Image> decode(const std::string& name) {
    auto image = std::make_unique<Image>();
    return image->initWithFile(name) ? std::move(image) : nullptr;
}

}  // namespace

// Decodes one picture after the other on a thread of its own, which ends with the process.
class TextureCache::Loader {
public:
    // `done` runs on the game thread, with null when the picture cannot be read.
    using Done = std::function<void(const Image*)>;

    static Loader& shared() {
        Files::shared();
        GameThread::shared();
        static Loader loader;  // destroyed before the services that it uses
        return loader;
    }

    void load(std::string name, Done done) {
        const std::lock_guard lock(mutex_);
        jobs_.push_back({std::move(name), std::move(done), std::make_unique<GameThread::Work>()});
        if (!thread_.joinable()) thread_ = std::thread([this] { work(); });
        arrival_.notify_one();
    }

private:
    struct Job {
        std::string name;
        Done done;
        std::unique_ptr<GameThread::Work> work;
    };

    ~Loader() {
        {
            // Without the lock the flag could change between the thread's test and its falling
            // asleep, and the join would wait for ever.
            const std::lock_guard lock(mutex_);
            ending_ = true;
        }
        arrival_.notify_one();
        if (thread_.joinable()) thread_.join();
    }

    // Finishes what has arrived before it ends.
    void work() {
        for (;;) {
            std::unique_lock lock(mutex_);
            arrival_.wait(lock, [this] { return ending_ || !jobs_.empty(); });
            if (jobs_.empty()) return;
            const Job job = std::move(jobs_.front());
            jobs_.pop_front();
            // Decoding takes long, and callers of load must not wait for it.
            lock.unlock();

            // Shared, because the closure goes on to the game thread and has to keep the image
            // alive until `done` has seen it.
            const auto image = std::make_shared<Image>();
            const bool good = image->initWithFile(job.name);
            GameThread::shared().run([image, good, done = job.done] { done(good ? image.get() : nullptr); });
        }
    }

    std::mutex mutex_;
    std::condition_variable arrival_;
    std::deque<Job> jobs_;
    bool ending_ = false;
    std::thread thread_;
};

TextureCache& TextureCache::shared() {
    static TextureCache* cache = new TextureCache;  // never destroyed: sprites may go at process end
    return *cache;
}

TextureCache::TextureCache() : loader_(Loader::shared()) {}

// The same name may now lead to another file.
void TextureCache::forgetOldFolders() {
    const uint32_t folders = Files::shared().folderRevision();
    if (folders != folders_) textures_.clear();
    folders_ = folders;
}

Texture* TextureCache::find(std::string_view name) const {
    // After a change of folders the old entries count as missing, though only the next keep clears
    // them.
    return folders_ == Files::shared().folderRevision() ? textures_.find(name) : nullptr;
}

Texture* TextureCache::load(std::string_view name) {
    if (name.empty()) return nullptr;
    if (Texture* texture = find(name)) return texture;
    Image image;
    return image.initWithFile(name) ? keep(name, image, Texture::getDefaultFormat()) : nullptr;
}

void TextureCache::loadAll(std::span<const std::string> names) {
    std::deque<std::pair<std::string, std::future<std::unique_ptr<Image>>>> decoding;
    const auto keepFirst = [&] {
        auto& [name, image] = decoding.front();
        if (const auto decoded = image.get()) keep(name, *decoded, Texture::getDefaultFormat());
        decoding.pop_front();
    };
    for (const std::string& name : names) {
        if (find(name)) continue;
        // At most four pictures are decoded or waiting: the fifth name has to wait until the first
        // is kept. Only the decoding runs beside this thread; the textures are made here, in the
        // order of the names.
        if (decoding.size() == kDecodedAtOnce) keepFirst();
        decoding.emplace_back(name, std::async(std::launch::async, decode, name));
    }
    while (!decoding.empty()) keepFirst();
}

Texture* TextureCache::keep(std::string_view name, const Image& image, TextureFormat format) {
    Texture* texture = createWith<Texture>([&](Texture& made) { return made.init(image, format); });
    if (!texture) {
        log("The card refuses the picture " + std::string(name));
        return nullptr;
    }
    texture->refillFromFile(name);
    // Has to come before the insert, or the new texture would be cleared with the old ones.
    forgetOldFolders();
    textures_.insert(std::string(name), texture);
    return texture;
}

void TextureCache::loadAsync(std::string_view name, std::function<void(Texture*)> call) {
    if (const Ptr<Texture> texture = find(name); texture || name.empty()) {
        // The captured Ptr keeps the texture alive should it be removed before the call.
        GameThread::shared().run([texture, call = std::move(call)] {
            if (call) call(texture);
        });
        return;
    }
    const std::string key(name);
    Calls& calls = waiting_[key];
    calls.push_back(std::move(call));
    // Only the first request for a name starts a job; three in a row give one decoding and three
    // calls. An empty function counts as well, which makes it a plain preload.
    if (calls.size() > 1) return;
    // The format is fixed at the request; the default may be another one when the image arrives.
    loader_.load(key, [this, key, format = Texture::getDefaultFormat()](const Image* image) {
        finish(key, image, format);
    });
}

void TextureCache::finish(const std::string& name, const Image* image, TextureFormat format) {
    // It may have been loaded at once meanwhile.
    Ptr<Texture> texture = find(name);
    if (!texture && image) texture = keep(name, *image, format);
    const auto calls = waiting_.extract(name);  // a call may ask for the same name again
    // The local Ptr holds the texture through all calls, even if one of them removes it from the
    // cache.
    for (const auto& call : calls.mapped())
        if (call) call(texture);
}

void TextureCache::remove(std::string_view name) { textures_.erase(name); }

void TextureCache::remove(const Texture* texture) {
    for (const auto& [name, cached] : textures_) {
        if (cached != texture) continue;
        // The name is copied because erase destroys the key it refers to. The loop has to end
        // here, and keep makes a new texture for each entry, so there is no second match.
        textures_.erase(std::string(name));
        return;
    }
}

}  // namespace engine

/*
 * Keeps one set of data for each file number, and a store of idle nodes beside it. getAnimation
 * prefers an idle node and otherwise loads the data and makes a new one; removeAndCacheAnimation
 * resets a returned node and stores it for the next request.
 */
#include "ui/UISpineLoader.h"

#include <algorithm>
#include <vector>

#include "engine/draw/TextureCache.h"

using namespace engine;

namespace {

constexpr int kMostIdle = 5;  // of one file
constexpr int kJsonFiles[] = {41, 42, 43, 503, 510, 522, 1042, 1043, 1044};

}  // namespace

UISpineLoader* UISpineLoader::sharedInstance() {
    static auto* loader = new UISpineLoader;  // never destroyed: screens that go last still unload
    return loader;
}

bool UISpineLoader::isSpineJsonFile(int fileID) { return std::ranges::count(kJsonFiles, fileID) > 0; }

void UISpineLoader::load(int fileID) {
    if (isLoaded(fileID)) return;
    UISpineData* const data =
        isSpineJsonFile(fileID) ? UISpineData::createJson(fileID) : UISpineData::createBinary(fileID);
    if (data) files_.insert(fileID, data);
}

void UISpineLoader::loadAll(std::span<const int> fileIDs) {
    std::vector<std::string> pictures;
    for (const int fileID : fileIDs) {
        const std::string prefix = UISpineRes::getFilePrefix(fileID);
        if (!prefix.empty() && !isLoaded(fileID)) pictures.push_back(prefix + ".webp");
    }
    TextureCache::shared().loadAll(pictures);
    for (const int fileID : fileIDs) load(fileID);
}

void UISpineLoader::unload(int fileID) {
    // Idle nodes hold the data as well, so they have to go too before its texture can be freed.
    idle_.erase(fileID);
    files_.erase(fileID);
}

UISpineAnimation* UISpineLoader::getAnimation(int fileID) {
    if (const auto found = idle_.find(fileID); found != idle_.end() && !found->second.empty()) {
        const Ptr<UISpineAnimation> animation = found->second.first();
        found->second.removeAt(0);
        return pooled(animation);
    }
    load(fileID);
    return UISpineAnimation::create(files_.find(fileID));
}

void UISpineLoader::removeAndCacheAnimation(UISpineAnimation* animation) {
    if (!animation) return;
    // Leaving the parent may drop the last other reference, and the node is still needed below.
    const Ptr<UISpineAnimation> held = animation;
    animation->removeFromParent();
    Vector<UISpineAnimation*>& idle = idle_[animation->getFileID()];
    // A node given back twice must not be stored twice, or two screens would get the same one.
    if (idle.size() >= kMostIdle || idle.contains(animation)) return;
    animation->reset();
    idle.append(animation);
}

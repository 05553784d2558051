#pragma once

#include <map>
#include <span>

#include "engine/base/Map.h"
#include "ui/UISpineAnimation.h"

// Loads the files of skeletal animations once and lends their nodes out: what a screen gives back, the next
// one gets, as good as new.
class UISpineLoader : public engine::Ref {
public:
    static UISpineLoader* sharedInstance();

    // Null when the files are missing. The caller adds it to a node.
    UISpineAnimation* getAnimation(int fileID);
    void removeAndCacheAnimation(UISpineAnimation* animation);  // takes it from its parent

    static bool isSpineJsonFile(int fileID);
    bool isLoaded(int fileID) const { return files_.contains(fileID); }
    void load(int fileID);
    void loadAll(std::span<const int> fileIDs);  // faster than one after the other
    void unload(int fileID);                     // what is on screen plays on

    // Both forms of files take the same road.
    void loadJson(int fileID) { load(fileID); }
    void loadBinary(int fileID) { load(fileID); }
    UISpineAnimation* getAnimationJson(int fileID) { return getAnimation(fileID); }
    UISpineAnimation* getAnimationBinary(int fileID) { return getAnimation(fileID); }

private:
    engine::Map<int, UISpineData*> files_;
    std::map<int, engine::Vector<UISpineAnimation*>> idle_;
};

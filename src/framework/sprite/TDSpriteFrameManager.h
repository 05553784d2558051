#pragma once

#include <string>
#include <vector>

#include "engine/base/Map.h"
#include "framework/sprite/TDAssetPack.h"

namespace tandrel2d {

// The kind of a sheet's texture file.
enum TDTextureFormat : int { kTexturePvr, kTexturePng, kTextureWebp };

// Loads each sprite sheet once and frees it when its last owner lets go. A sheet is known by its path without
// extension; its property list must name the texture file that the format gives.
class TDSpriteFrameManager : public engine::Ref {
public:
    static TDSpriteFrameManager* sharedInstance();
    static void load(const std::string& name, TDTextureFormat format, TDAssetPack* pack = nullptr) {
        sharedInstance()->loadRes(name, format, pack);
    }
    static void unload(const std::string& name) { sharedInstance()->unloadRes(name); }
    static void reloadAll() { sharedInstance()->reloadAllRes(); }

    void loadRes(const std::string& name, TDTextureFormat format, TDAssetPack* pack);
    void unloadRes(const std::string& name);
    void reloadAllRes();

    // One loaded sheet.
    class TDSpriteFrameRes : public engine::Ref {
    public:
        TDSpriteFrameRes(const std::string& name, TDTextureFormat format, TDAssetPack* pack)
            : name_(name), format_(format), pack_(pack) {}

        static std::string getFormatSuffix(TDTextureFormat format);
        std::string getPlistFile() const { return file("plist"); }
        std::string getTextureFile() const { return file(getFormatSuffix(format_)); }

        TDSpriteFrameRes* retainRes();
        TDSpriteFrameRes* releaseRes();
        int getResReference() const { return owners_; }

        void addToCache() const;
        void removeFromCache() const;

    private:
        std::string file(const std::string& extension) const;

        int owners_ = 0;
        std::string name_;
        TDTextureFormat format_;
        engine::Ptr<TDAssetPack> pack_;
    };

private:
    engine::Map<std::string, TDSpriteFrameRes*> sheets_;
};

// The sheets of one owner, each loaded at most once; a member of the owner, with which they go.
class TDSpriteFrameLoader : public engine::Ref {
public:
    TDSpriteFrameLoader() = default;
    TDSpriteFrameLoader(const TDSpriteFrameLoader&) = delete;
    TDSpriteFrameLoader& operator=(const TDSpriteFrameLoader&) = delete;
    ~TDSpriteFrameLoader() override;

    void load(const std::string& name, TDTextureFormat format, TDAssetPack* pack = nullptr);
    void unload(const std::string& name);
    bool isLoaded(const std::string& name) const;

private:
    std::vector<std::string> names_;
};

}  // namespace tandrel2d

#pragma once

#include "data/player/ProfileData.h"
#include "ui/SpriteExt.h"

// A picture in its frame: the given ones or, for 0, those that the player has chosen.
class ProfileNode : public engine::Node {
public:
    static ProfileNode* create(AvatarID avatar = 0, FrameID frame = 0, bool mapStyle = false) {
        return engine::create<ProfileNode>(avatar, frame, mapStyle);
    }
    bool init(AvatarID avatar, FrameID frame, bool mapStyle);  // `mapStyle`: in a frame with a pin

    AvatarID getAvatarID() const;
    FrameID getFrameID() const;
    void updateAvatarSprite();
    void updateFrameSprite();
    void runAwaitAction();  // bobs for ever

    void onEnter() override;
    void onExit() override;

private:
    void replace(engine::Ptr<SpriteExt>& sprite, const std::string& file, int zOrder, float scale);

    AvatarID avatar_ = 0;
    FrameID frame_ = 0;
    bool mapStyle_ = false;
    engine::Ptr<SpriteExt> avatarSprite_, frameSprite_;
};

#pragma once

#include <string>
#include <vector>

#include "common/SavedRecord.h"

using AvatarID = int;
using FrameID = int;

// The player's public face: a name, a picture and a frame around it. Pictures from 1001 on must be unlocked.
class ProfileData : public SavedRecord {
public:
    ProfileData();

    const std::string& getUserName() const { return userName_; }
    void setUserName(const std::string& name);
    AvatarID getAvatarID() const { return avatarID_; }
    void setAvatarID(AvatarID avatar);
    FrameID getFrameID() const { return frameID_; }
    void setFrameID(FrameID frame);

    bool isAvatarLocked(AvatarID avatar) const { return avatars_.isLocked(avatar); }
    bool isFrameLocked(FrameID frame) const { return frames_.isLocked(frame); }
    void unlockAvatar(AvatarID avatar) { unlock(avatars_, avatar); }
    void unlockFrame(FrameID frame) { unlock(frames_, frame); }

    // What was unlocked and not yet looked at.
    bool isReminderNewProfile() const { return isReminderNewProfile_; }
    void clearReminderNewProfile();
    const std::vector<AvatarID>& getReminderNewAvatars() const { return avatars_.news; }
    const std::vector<FrameID>& getReminderNewFrames() const { return frames_.news; }
    bool isReminderNewAvatar(AvatarID avatar) const { return avatars_.isNew(avatar); }
    bool isReminderNewFrame(FrameID frame) const { return frames_.isNew(frame); }
    void clearReminderNewAvatar(AvatarID avatar) { clearNew(avatars_, avatar); }
    void clearReminderNewFrame(FrameID frame) { clearNew(frames_, frame); }

    // What the profile editor offers.
    const std::vector<AvatarID>& getAvatarIDList() const { return avatars_.standard; }
    const std::vector<AvatarID>& getUniqueAvatarIDList() const { return avatars_.unique; }
    const std::vector<FrameID>& getFrameIDList() const { return frames_.standard; }
    const std::vector<FrameID>& getUniqueFrameIDList() const { return frames_.unique; }
    AvatarID getRandomNPCAvatar() const { return avatars_.random(); }
    FrameID getRandomNPCFrame() const { return frames_.random(); }

    void encodeWithCoder(tandrel2d::TDCoder* coder) override;
    void initWithCoder(tandrel2d::TDCoder* coder) override;

private:
    // Pictures of one kind.
    struct Album {
        std::vector<int> standard, unique;  // all there are
        std::vector<int> unlocked, news;

        bool isLocked(int id) const;
        bool isNew(int id) const;
        int random() const;
    };
    void unlock(Album& album, int id);
    void clearNew(Album& album, int id);

    std::string userName_;
    AvatarID avatarID_ = 1;
    FrameID frameID_ = 2;
    Album avatars_, frames_;
    bool isReminderNewProfile_ = false;
};

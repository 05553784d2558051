#pragma once

#include <functional>

#include "data/events/MergeEnergyBoostData.h"
#include "engine/menu/Menu.h"
#include "platform/VideoAdDelegate.h"
#include "ui/CommonItems.h"
#include "ui/VideoAdStatus.h"

// A row of the energy store: so much energy, and a button that gets it.
class MergeEnergyStoreBaseCell : public engine::Node {
public:
    explicit MergeEnergyStoreBaseCell(int energy);

protected:
    template <class T>
    T* putButton(T* button) {
        putInMenu(button);
        return button;
    }
    engine::Vec2 getIconPosition() const;  // in the world

    const int energy_;

private:
    void putInMenu(MenuItemSpriteExt* button);

    engine::Ptr<engine::Menu> menu_;
    engine::Ptr<SpriteExt> icon_;
};

// For diamonds; for nothing when the price is 0.
class MergeEnergyStoreDiamondCell : public MergeEnergyStoreBaseCell {
public:
    static MergeEnergyStoreDiamondCell* create(int energy) {
        return engine::makePooled<MergeEnergyStoreDiamondCell>(energy);
    }
    explicit MergeEnergyStoreDiamondCell(int energy);

    std::function<void(int energy)> onRefill;

    void updateDiamonds(int diamonds);
    CommonTitleItem* getFreeItem() const { return free_; }

private:
    engine::Ptr<CommonDiamondsItem> price_;
    engine::Ptr<CommonTitleItem> free_;
};

// For a video.
class MergeEnergyStoreAdCell : public MergeEnergyStoreBaseCell {
public:
    static MergeEnergyStoreAdCell* create(int energy) {
        return engine::makePooled<MergeEnergyStoreAdCell>(energy);
    }
    explicit MergeEnergyStoreAdCell(int energy);

    std::function<void()> onWatch;

    void onEnter() override;
    void updateVideoStatus() { video_->updateVideoAdStatus(true); }
    VideoAdDelegate* getVideo() const { return video_; }

private:
    engine::Ptr<VideoAdDelegate> video_;
    engine::Ptr<VideoAdStatus> status_;
};

// Tells which energy boost a refill would bring, or how much longer it would last.
class MergeEnergyStoreTagNode : public engine::Node {
public:
    static MergeEnergyStoreTagNode* create(EnergyBoost boost, int minutes);  // null without a boost

    std::function<void()> onHelp;

private:
    engine::Ptr<engine::Menu> menu_;
};

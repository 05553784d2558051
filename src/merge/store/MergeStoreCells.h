#pragma once

#include <functional>

#include "data/merge/MergeStoreData.h"
#include "framework/sprite/TDLabelSpriteFrame.h"
#include "framework/view/TDScrollMenu.h"
#include "platform/IAPProduct.h"
#include "ui/CommonItems.h"
#include "ui/CommonVideoItem.h"

// A card of the store with one button at its foot.
class MergeStoreCell : public engine::Node {
public:
protected:
    explicit MergeStoreCell(const char* ground);
    template <class T>
    T* putButton(T* button) {
        putInMenu(button);
        return button;
    }

    engine::Ptr<tandrel2d::TDScrollMenu> menu_;

private:
    void putInMenu(MenuItemSpriteExt* button);
};

// An item, for diamonds, for a video or for nothing.
class MergeStoreItemCell : public MergeStoreCell {
public:
    static MergeStoreItemCell* create() { return engine::makePooled<MergeStoreItemCell>(); }
    MergeStoreItemCell();

    std::function<void(MergeStoreItemCell*)> onPurchase, onWatchVideo;
    std::function<void(ItemID, int)> onInfo;

    void reloadCell(MergeStoreItem* item);  // null hides the cell
    void updateCount();                     // after a purchase
    MergeStoreItem* getStoreItem() const { return item_; }

    void setVideoAd(bool sellsForVideo);
    void showVideo(bool isReady) { isReady ? video_->showTitle(true) : video_->showLoading(); }
    MenuItemSpriteExt* getPurchaseItem() const;  // the button that is seen

private:
    engine::Ptr<MergeStoreItem> item_;
    bool sellsForVideo_ = false;
    engine::Ptr<SpriteExt> picture_;
    engine::Ptr<tandrel2d::TDLabelSpriteFrame> count_;
    engine::Ptr<CommonDiamondsItem> price_;
    engine::Ptr<CommonTitleItem> free_;
    engine::Ptr<CommonVideoItem> video_;
    engine::Ptr<engine::Node> soldOut_;
};

// A pack of diamonds for money, or a few for a video.
class MergeStoreDiamondsCell : public MergeStoreCell {
public:
    // `picture` from 1 to 6: ever more diamonds. Hidden without a product.
    static MergeStoreDiamondsCell* create(IAPProductID productID, int picture,
                                          std::function<void(IAPProduct*)> buy);
    static MergeStoreDiamondsCell* createVideo(int diamonds, int picture, std::function<void()> watch);
    MergeStoreDiamondsCell() : MergeStoreCell("MergeStoreAlert/itemBg_2.png") {}

    void updatePriceLabel();
    CommonVideoItem* getVideoItem() const { return video_; }  // null with a product

private:
    struct Sticker;
    void initDiamondContent(int diamonds, int picture);
    void showSticker(const Sticker& sticker);

    engine::Ptr<IAPProduct> product_;
    engine::Ptr<CommonIAPItem> price_;
    engine::Ptr<CommonVideoItem> video_;
};

// Draws new offers for a video.
class MergeStoreAdRefreshItem : public MenuItemSpriteExt {
public:
    static MergeStoreAdRefreshItem* create(const Callback& callback);

    void showLoading();
    void showWatch();
    void showCD();

private:
    void show(const char* icon, float scale);

    engine::Ptr<SpriteExt> icon_;
};

#pragma once

#include "common/Times.h"
#include "common/Types.h"
#include "engine/base/Vector.h"
#include "framework/coding/TDCoding.h"

// An item that the store offers so many times.
class MergeStoreItem : public tandrel2d::TDCoding {
public:
    static constexpr const char* kCoderKey_ItemID = "1";
    static constexpr const char* kCoderKey_ItemLevel = "2";
    static constexpr const char* kCoderKey_Capacity = "3";
    static constexpr const char* kCoderKey_Purchased = "4";

    using TDCoding::TDCoding;
    MergeStoreItem(tandrel2d::TDCodingMark* mark, ItemID itemID, int itemLevel, int capacity)
        : TDCoding(mark), itemID_(itemID), itemLevel_(itemLevel), capacity_(capacity) {}

    ItemID getItemID() const { return itemID_; }
    int getItemLevel() const { return itemLevel_; }
    int getCapacity() const { return capacity_; }
    int getPurchased() const { return purchased_; }
    int getRemainCount() const { return capacity_ > purchased_ ? capacity_ - purchased_ : 0; }
    bool isSoldOut() const { return getRemainCount() == 0; }
    void didPurchase();
    int getDiamonds() const;
    int getDiscount() const { return 0; }

    void encodeWithCoder(tandrel2d::TDCoder* coder) override;
    void initWithCoder(tandrel2d::TDCoder* coder) override;

private:
    ItemID itemID_ = 0;
    int itemLevel_ = 0, capacity_ = 0, purchased_ = 0;
};

// What the store offers: items that orders need, drawn anew every eight hours, and three specials that come
// back every morning at nine.
class MergeStoreData : public tandrel2d::TDCoding {
public:
    static constexpr const char* kCoderKey_Items = "1";
    static constexpr const char* kCoderKey_RefreshItemDate = "2";
    static constexpr const char* kCoderKey_DidReminder = "3";
    static constexpr const char* kCoderKey_Specials = "4";
    static constexpr const char* kCoderKey_RefreshSpecialsDate = "5";
    static constexpr const char* kCoderKey_RefreshSpecialsDateBoot = "6";
    static constexpr const char* kCoderKey_NextRefreshSpecialsDateBoot = "7";

    using TDCoding::TDCoding;

    // The store opens at a step of the second restaurant.
    bool isStoreItemActive() const;
    bool isBuildStepAfterStoreUnlock(int restaurantID, int chestID, int step) const;

    MergeStoreItem* getStoreItem(int index) const { return index < 0 ? nullptr : items_.at(index); }
    MergeStoreItem* getStoreItem(ItemID itemID, int itemLevel) const;  // the first that is not sold out
    bool isStoreItem(ItemID itemID, int itemLevel) const { return getStoreItem(itemID, itemLevel); }
    void refreshItems(bool force);  // forced, it leaves the eight hours as they are
    int getItemsRefreshSeconds();

    MergeStoreItem* getSpecialItem(int index) const { return index < 0 ? nullptr : specials_.at(index); }
    bool refreshSpecials();  // answers whether they are new

    int getDiamondsProduct(int index) const { return index >= 0 && index < 6 ? index + 1 : 0; }

    bool checkReminder();
    void didReminder();

    void encodeWithCoder(tandrel2d::TDCoder* coder) override;
    void initWithCoder(tandrel2d::TDCoder* coder) override;

private:
    std::vector<int> drawItems() const;  // item indexes
    bool hasStandardSpecials() const;
    void followRestart();
    bool areSpecialsDue(double now);
    bool areSpecialsDueByBoot();
    void replaceSpecials();

    engine::Vector<MergeStoreItem*> items_, specials_;
    SavedMoment itemsDate_;
    double specialsDate_ = -1;                          // on trusted time; -1 when it was not known
    double specialsBoot_ = -1, nextSpecialsBoot_ = -1;  // on the boot clock
    bool didReminder_ = false;
};

#pragma once

#include <string>

#include "ui/DiamondsLabel.h"
#include "ui/LocalizedLabel.h"
#include "ui/MenuItemSpriteExt.h"

// The green buttons of stores, sales and events, in three sizes and, with a title, a wide one. All lengths
// are design units.

// A price in letters of its own. They were drawn for a smaller screen, like all large pictures: `priceScale`
// is their scale of 1.
LabelExt* priceLabel(const std::string& price, float scale = 1);
float priceScale();

struct _IAPItemOptions {
    std::string normalFrame{}, selectedFrame{}, disabledFrame{};
    float width = 500;
    float scale = 1;  // of the price
};

// Shows a price, and above it struck through what the product costs otherwise.
class CommonIAPItem : public MenuItemSpriteExt {
public:
    static CommonIAPItem* create(const Callback& callback, const _IAPItemOptions& options);
    static CommonIAPItem* create(const Callback& callback, float width) {
        return createSmall(callback, width);
    }
    static CommonIAPItem* createSmall(const Callback& callback, float width);
    static CommonIAPItem* createMedium(const Callback& callback, float width);
    static CommonIAPItem* createBig(const Callback& callback, float width);

    void updatePrice(const std::string& price, const std::string& fullPrice = {});
    void setPricePerfectWidth(float width);

private:
    bool initItem(const Callback& callback, const _IAPItemOptions& options);
    void createFullPrice();

    float scale_ = 1, priceWidth_ = 0;
    engine::Ptr<LabelExt> price_, fullPrice_;
    engine::Ptr<engine::Node> strike_;
};

struct _TitleItemOptions {
    std::string normalFrame{}, selectedFrame{}, disabledFrame{};
    std::string title{};
    float fontSize = 0;
    float width = 500;
    float titleWidth = 0;  // 0: 100 less than the button's
    float scale = 1;
};

// Shows a title and breathes.
class CommonTitleItem : public MenuItemSpriteExt {
public:
    static CommonTitleItem* create(const Callback& callback, const _TitleItemOptions& options);
    static CommonTitleItem* createSmall(const std::string& title, const Callback& callback, float width,
                                        float scale = 1);
    static CommonTitleItem* createMedium(const std::string& title, const Callback& callback, float width,
                                         float scale = 1);
    static CommonTitleItem* createBig(const std::string& title, const Callback& callback, float width,
                                      float scale = 1);
    static CommonTitleItem* createWide(const std::string& title, const Callback& callback, float width,
                                       float fontSize = 105);

    void updateTitle(const std::string& title) { title_->setString(title); }

private:
    bool initItem(const Callback& callback, const _TitleItemOptions& options);

    engine::Ptr<LocalizedLabel> title_;
};

// Shows how many diamonds something costs.
class CommonDiamondsItem : public MenuItemSpriteExt {
public:
    static CommonDiamondsItem* createSmall(int diamonds, const Callback& callback, float width);
    static CommonDiamondsItem* createMedium(int diamonds, const Callback& callback, float width);

    void setEnabled(bool enabled) override;
    void updateDiamonds(int diamonds) { amount_->updateDiamonds(diamonds); }

private:
    struct Look;
    static CommonDiamondsItem* create(const Look& look, int diamonds, const Callback& callback, float width);

    engine::Ptr<DiamondsLabel> amount_;
};

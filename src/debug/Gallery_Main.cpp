#include "data/Current.h"
#include "debug/Gallery.h"
#include "debug/Shelf.h"
#include "liveops/sales/SaleMenuItems.h"
#include "liveops/videospin/VideoSpinMenuItem.h"
#include "main/MainLayerBoard.h"
#include "merge/game/DialogueGuideAlert.h"
#include "merge/game/MergeGuideLayer.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr int kHour = 3600, kDay = 24 * kHour;

// The frame of the main screens around nothing.
class EmptyScreen : public MainLayerBoard {
public:
    EmptyScreen() : MainLayerBoard(kLayerTypeRestaurant) {}
    bool init() override {
        if (!MainLayerBoard::init()) return false;
        for (const char* sheet :
             {"Common/Common", "MainMenuLayer/MainMenuLayer", "MergeLayer/MergeGameLayer/MergeGameLayer",
              "RestaurantLayer/RestaurantLayer/RestaurantLayer", "RestaurantLayer/MainButton/MainButton"})
            spriteFrameLoader_.load(sheet, kTextureWebp);
        load();
        return build();
    }

    MenuItemSpriteExt* cook = nullptr;

protected:
    void createBottomUIItems() override {
        cook = MenuItemSpriteExt::create("RestaurantLayer/button_blue.png",
                                         "RestaurantLayer/button_blue_click.png", nullptr);
        cook->setPosition(bottomPanel_->getContentSize().width - design(200), design(200));
        bottomPanel_->addMenuItem(cook);
    }
    void createTopUIItems() override {
        MainTopCommonPanel* const bar = MainTopCommonPanel::create(getFitScale());
        setTopBar(bar);
        bar->setShopCallback([](Ref*) {});
        for (const MainPanelType type : {kMainPanelEnergy, kMainPanelDiamonds})
            bar->setPanelCallback(type, [](Ref*) {});
        MainProfileMenuItem* const profile = MainProfileMenuItem::create(true);
        profile->setPosition(design(125) / getFitScale(), bar->getContentSize().height / 2);
        bar->addMenuItem(profile);
    }
    void createLeftUIItems() override {
        addMenuItem(VideoSpinMenuItem::create(), [] {});
    }
    void createRightUIItems() override {
        for (const MergeSaleData* const sale : current::merge().getSales())
            addMenuItem(MergeSaleItem::create(sale->getSaleType()), [] {});
    }
};

EmptyScreen* screen() { return engine::create<EmptyScreen>(); }

// A reward of each kind has just left the middle.
Node* flights() {
    EmptyScreen* const made = screen();
    made->scheduleOnce("fly", 0, [made](float) {
        float y = 300;
        for (const RewardType type : {kRewardCoin, kRewardDiamond, kRewardEnergy})
            made->flights().collectRewardAction({made->getContentSize().width / 2, y += 60},
                                                Reward::create(type, 30));
    });
    return made;
}

Node* guide(MergeGuideID id) {
    EmptyScreen* const made = screen();
    made->scheduleOnce("guide", 0, [made, id](float) {
        MergeGuideLayer* const guide = made->addGuideLayer(MergeGuideData::createWithID(id), 100);
        guide->setGuideInfoPositionY(made->getContentSize().height / 2);
        guide->maskMergeButtonCallback = [made] { return GuideTarget{made->cook}; };
        guide->startGuide();
    });
    return made;
}

Node* buttons() {
    const auto button = [](int seconds) {
        return MainMenuItem::create({.picture = "MainButton/Sale/button_beginSale.png",
                                     .badgeAt = {240, 280},
                                     .timerY = 47,
                                     .secondsLeft = [seconds] { return seconds; },
                                     .waiting = [seconds] { return seconds > kDay ? 3 : 0; }});
    };
    Shelf* const shelf = Shelf::create();
    shelf->load("MainMenuLayer/MainMenuLayer");
    shelf->load("RestaurantLayer/MainButton/MainButton");
    return shelf->row({button(59), button(kHour), button(kDay + kHour), button(8 * kDay), button(0)}, 400)
        ->row({VideoSpinMenuItem::create(), ProfileNode::create(3, 4), ProfileNode::create(5, 2, true)}, 400);
}

}  // namespace

std::vector<GalleryEntry> Gallery::main() {
    return {
        {"MainScreen", [] { return screen(); }},
        {"FlyingRewards", flights},
        {"Guide", [] { return guide(kGuideKitchen); }},
        {"GuideToContinue", [] { return guide(kGuideManyGuests); }},
        {"DialogueGuide", DialogueGuideAlert::create},
        {"SideButtons", buttons},
    };
}

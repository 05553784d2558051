#pragma once

#include "data/DataManager.h"
#include "engine/scene/Scene.h"
#include "main/MainLayerBoard.h"
#include "platform/IAPTransaction.h"
#include "support/GameFixture.h"

// A main screen with counters and nothing else. Its pop-ups are what a test gives it.
class SampleScreen : public MainLayerBoard {
public:
    SampleScreen() : MainLayerBoard(kLayerTypeRestaurant) {}

    std::vector<std::function<bool()>> steps;
    int finished = 0;
    IAPProductID productWithoutWindow = 0;

    engine::Menu* menu() const { return menu_; }
    bool isOn() const { return isLayerEnabled(); }
    using MainLayerBoard::holdForPopups;
    UIPanel* panel(DirectionType side) const {
        return side == kDirectionTop      ? topPanel_
               : side == kDirectionBottom ? bottomPanel_
               : side == kDirectionLeft   ? leftPanel_
                                          : rightPanel_;
    }

protected:
    void createTopUIItems() override { setTopBar(MainTopCommonPanel::create(getFitScale())); }
    bool showFirstPopup() override {
        for (const auto& step : steps)
            if (step()) return true;
        return MainLayerBoard::showFirstPopup();
    }
    void didFinishAutoPopup() override { ++finished; }
    AlertBoard* createPurchaseAlert(IAPTransaction* transaction) override {
        return transaction->getProductID() == productWithoutWindow
                   ? nullptr
                   : MainLayerBoard::createPurchaseAlert(transaction);
    }
};

class MainScreenFixture : public GameFixture {
protected:
    void SetUp() override {
        GameFixture::SetUp();
        DataManager::forget();
        DataManager::sharedInstance();
        for (const char* sheet : {"Common/Common", "MergeLayer/MergeGameLayer/MergeGameLayer"})
            sheets.load(sheet, tandrel2d::kTextureWebp);
        open();
    }
    void TearDown() override {
        screen = nullptr;
        GameFixture::TearDown();
    }

    void open() {
        screen = engine::make<SampleScreen>();
        screen->init();
        screen->load();
        screen->build();
        show(screen);
    }
    static UserData& user() { return *DataManager::currentUser(); }

    tandrel2d::TDSpriteFrameLoader sheets;
    engine::Ptr<SampleScreen> screen;
};

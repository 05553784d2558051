#pragma once

#include "debug/TestLayerBase.h"

// Where a developer starts: chooses language and resolution, opens the gallery, and begins the game. The back
// key ends the app.
class TestLayer : public TestLayerBase {
public:
    static engine::Scene* scene() { return sceneOf(create()); }
    static TestLayer* create() { return engine::create<TestLayer>(); }
    bool init() override;

    void reload() override;
    void backAction(engine::Ref* sender) override { enterGameAction(); }
    void onKeyBackClicked() override { exitGame(); }

private:
    void createLayerForTest();
    void restoreDefinition();
    void definitionSelectedAction();
    void enterGameAction();
    void exitGame();  // saves, once

    engine::Ptr<engine::LabelItem> languageItem_, resolutionItem_;
    engine::Ptr<engine::ToggleItem> definitionItem_;
    bool isExiting_ = false;
};

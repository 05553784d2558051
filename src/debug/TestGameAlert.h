#pragma once

#include "debug/TestLayerBase.h"
#include "engine/draw/RenderTexture.h"
#include "ui/AlertBoard.h"

class Reward;

// The gallery on the screen: opens every window of the game, in each language and resolution. A pass opens
// those of a section one after another and saves a picture of each below "TestGameAlert/" in the writable
// path. The windows are filled by changing the player's own records.
class TestGameAlert : public TestLayerBase {
public:
    static engine::Scene* scene() { return sceneOf(create()); }
    static TestGameAlert* create() { return engine::create<TestGameAlert>(); }
    bool init() override;

    void backAction(engine::Ref* sender) override;

    // At most one of each currency; without a number 1 to 3.
    static engine::Vector<Reward*> getTestRewards(int count);

private:
    void createChoices();
    void createTestButtons();
    void createSectionBar();
    void createList();
    void addChoice(const std::string& title, float y, engine::MenuItem* item, float x);
    float fromTop(float y) const;

    void updateSectionMenu();
    void sectionMenuItemAction(int section);
    void definitionSelectedAction();

    // Alone it stays until it is closed. False when it can't be made.
    bool showTestAlert(int tag, bool isPass);

    // --- A pass: definitions, in each the languages, in each the windows
    void testAllAlertAction(bool allDefinitions, bool allLanguages);
    void startTestNextDefinition();
    void startTestNextLanguage();
    void startTestNextAlert();
    void onAlertDidShow(AlertBoard* alert);
    void saveAlertDone(const engine::RenderTexture* capture);
    void onAlertDidDismiss(AlertBoard* alert, bool isPass);
    std::string pictureFile() const;

    int section_ = 1;
    engine::Ptr<engine::ToggleItem> definitionItem_;
    engine::Ptr<DropdownNode> languageNode_;
    engine::Ptr<tandrel2d::TDScrollMenu> sectionMenu_, entryMenu_;
    engine::Ptr<tandrel2d::TDScrollLayer> list_;

    engine::Ptr<AlertBoard> testAlert_;
    engine::Ptr<engine::RenderTexture> capture_;  // that is being saved
    int testTag_ = 0;

    std::vector<tandrel2d::TDDefinitionType> definitionsToTest_;
    std::vector<tandrel2d::TDLanguageType> languagesToTest_;
    std::vector<int> alertsToTest_;
    std::size_t nextDefinition_ = 0, nextLanguage_ = 0, nextAlert_ = 0;
};

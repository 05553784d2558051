#pragma once

#include "debug/TestLayerBase.h"

// Changes the language of the game at once and for the next start.
class TestLanguageLayer : public TestLayerBase {
public:
    static engine::Scene* scene() { return sceneOf(create()); }
    static TestLanguageLayer* create() { return engine::create<TestLanguageLayer>(); }
    bool init() override;

    void reload() override;
    void backAction(engine::Ref* sender) override;

private:
    void selectLanguageAction(tandrel2d::TDLanguageType language);

    engine::Ptr<LabelExt> current_;
    engine::Vector<engine::LabelItem*> items_;  // tagged with their languages
};

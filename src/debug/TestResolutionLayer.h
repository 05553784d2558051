#pragma once

#include "debug/TestLayerBase.h"

// Lays the game out as on another device, until the app ends.
class TestResolutionLayer : public TestLayerBase {
public:
    static engine::Scene* scene() { return sceneOf(create()); }
    static TestResolutionLayer* create() { return engine::create<TestResolutionLayer>(); }
    bool init() override;

    void reload() override;
    void backAction(engine::Ref* sender) override;

private:
    engine::LabelItem* createSizeItem(const std::string& title, engine::Size size);
    void select(engine::LabelItem* item, engine::Size size);

    engine::Ptr<engine::LabelItem> selected_;  // white; null when the size in force is not offered
    engine::Ptr<engine::LabelItem> deviceItem_;
    engine::Vector<engine::Menu*> lists_;  // a definition each, then the phones
};

#pragma once

#include "ui/Look.h"

// What is seen while a scene is built: at the start the logo over tips for the game, later a sign.
class LoadingLayer : public engine::Node {
public:
    static LoadingLayer* create(bool isStartup) { return engine::create<LoadingLayer>(isStartup); }
    bool init(bool isStartup);
    ~LoadingLayer() override;  // its pictures are not needed for a while

    void show();  // tips now change by themselves
    void updateStartupTip(float);
    void dismiss();

    // Makes the background reach so much beyond the upper and lower edge; answers its height.
    float prepareVerticalTransition(float margin);

private:
    void createStartupView();
    void createSign();

    bool isStartup_ = false;
    int nextTip_ = 0;
    engine::Ptr<SpriteExt> background_, sign_;
    engine::Ptr<LocalizedLabel> label_;
};

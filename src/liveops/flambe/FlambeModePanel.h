#pragma once

#include <array>
#include <optional>

#include "merge/orders/MergeLiveOpsPanel.h"
#include "ui/ProgressNode.h"
#include "ui/SpriteExt.h"
#include "ui/UISpineAnimation.h"

// Flambe mode in the customers' strip: a chef who follows the game, how many orders of the level are served,
// and the fires that they have lit or, while the boost burns, its time.
class FlambeModePanel : public MergeLiveOpsPanel {
public:
    static FlambeModePanel* create(const Callback& callback);
    ~FlambeModePanel() override;

    void updatePanel(bool animated) override;  // the newest fire flares up
    void onOrderServed() override { playChefYummyAction(); }
    int getRemainSeconds() override;
    engine::Vec2 getPlateWorldPosition() const;  // rewards of a new level come from it

    void playChefYummyAction() { playChef("Yummy"); }
    void playChefRandomAction();

protected:
    void createTimer() override;

private:
    struct Fire {
        engine::Ptr<engine::Node> slot;
        engine::Ptr<SpriteExt> flame;
        engine::Ptr<UISpineAnimation> charge;  // null for the last, which lights the boost
    };

    bool initPanel(const Callback& callback);
    void createChef();
    void createFires();
    void createProgress();

    void playChef(const char* action);  // once, then he idles
    void updateChef(bool burns);
    void updateFlames(bool burns);
    void updateTime(bool burns);
    void updateFires(bool burns, bool hasNew);

    engine::Ptr<UISpineAnimation> chef_, flames_;  // null without their files; the flames also before a boost
    std::optional<bool> chefBurns_;                // what he has shown last
    int idleCount_ = 0;                            // of the chef, since he did something
    engine::Ptr<engine::Node> fireBar_;
    std::array<Fire, 5> fires_;
    engine::Ptr<ProgressNode> progress_;
    engine::Ptr<SpriteExt> plate_, boostIcon_;
    std::array<int, 7> shown_{-1};  // what the picture depends on
};

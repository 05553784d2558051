#pragma once

#include <gtest/gtest.h>

#include <functional>
#include <optional>

#include "app/GameApplication.h"
#include "config/MergeGuideCfg.h"
#include "engine/base/Geometry.h"
#include "engine/scene/Director.h"
#include "engine/scene/Layer.h"
#include "engine/scene/Scene.h"
#include "engine/support/TemporaryFolder.h"
#include "player/AutoPlayer.h"
#include "player/Find.h"

class AlertBoard;

// The started game without a window: the real pack, a fresh folder for its saves, chance that repeats, a
// clock that only frames move and a disk that keeps up with it. Its splash begins with the first frame,
// unless a test shows something else.
class GameFixture : public testing::Test {
public:
    // Whose records the game holds from now on, with orders waiting: somebody who has just installed it, or
    // somebody at order level 60 with a full board.
    static void newPlayer();
    static void latePlayer();
    // Puts the player behind the last order level: nobody waits, and he knows all that the ranking asks for.
    static void finishLevels();
    static void finishGuides(const std::vector<MergeGuideID>& unseen = {});  // all but these

    // The one in front of the running scene; null for none.
    template <class T>
    static T* window() {
        engine::Scene* const scene = engine::Director::shared().getRunningScene();
        return scene ? find<T>(scene).last() : nullptr;
    }
    // Whether it takes touches: not while it moves, nor while another one stands on it.
    template <class T>
    static bool isOpen() {
        return window<T>() && window<T>()->isEnabled();
    }

    static std::optional<engine::Vec2> pointedAt();  // by the hand of hints, on the screen

    // As the player does, to another app. Nothing moves until he comes back.
    static void leaveApp();
    static void comeBack();

    // What somebody who runs the test may change.
    static int setting(const char* environmentVariable, int usual);

protected:
    static constexpr const char* kStart = "2026-03-10 10:00:00";  // of the clock, in Berlin
    static constexpr float kFrame = 1 / 60.0f;

    void SetUp() override;
    void TearDown() override;

    void launch();  // the app starts over what its folder holds

    // Alone in a new scene, which runs when this returns.
    static void show(engine::Node* node);

    static void frame(float seconds = kFrame);
    static void wait(float seconds);
    static void awaitSave() { wait(5); }  // the game saves by itself all that has changed
    // Plays until the condition holds; false when it does not within this time.
    [[nodiscard]] static bool until(const std::function<bool()>& condition, float seconds = 12);
    template <class T>
    [[nodiscard]] static bool awaitWindow(float seconds = 12) {
        return until(isOpen<T>, seconds);
    }
    // The same for what opens by itself: the player declines whatever comes before. Nobody looks at the
    // movements.
    [[nodiscard]] static bool comes(const std::function<bool()>& condition, float seconds = 60);
    template <class T>
    [[nodiscard]] static bool comes(float seconds = 60) {
        return comes(isOpen<T>, seconds);
    }
    static void decline(AlertBoard& window);

    // A window alone on the screen, ready for touches.
    template <class T>
    engine::Ptr<T> open(T* alert) {
        const engine::Ptr<T> held = alert;
        stage = engine::Layer::create();
        show(stage);
        alert->showInNode(stage, true);
        EXPECT_TRUE(until([&] { return held->isEnabled(); }, 2));
        return held;
    }
    [[nodiscard]] bool isClosed(float seconds = 2) const {
        return until([this] { return stage->getChildrenCount() == 0; }, seconds);
    }

    static engine::Rect boxOf(const engine::Node* node);  // as it is seen, on the screen

    // Fingers, in points of the screen.
    static void down(engine::Vec2 at, int finger = 0);
    static void move(engine::Vec2 to, int finger = 0);
    static void up(engine::Vec2 at, int finger = 0);
    static void tap(engine::Vec2 at);
    static void drag(engine::Vec2 from, engine::Vec2 to, float seconds = 0.3f);

    // In the middle of nodes that are seen; what lies on top gets the touch.
    static void tap(const engine::Node* node);
    static void drag(const engine::Node* from, const engine::Node* to, float seconds = 0.3f);
    static void play(const AutoPlayer::Move& move);

    static inline float untilFrame = kFrame;  // longer where nobody looks at the movements
    static inline bool isDrawn = true;        // pictures that nobody sees take most of a frame
    static inline bool isDiskSlow = false;    // then the game plays on while it writes
    engine::Size frameSize{720, 1280};        // for SetUp
    engine::Node* stage = nullptr;            // of `open`
    TemporaryFolder folder;
    GameApplication game;
};

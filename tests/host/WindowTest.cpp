#include <GLES2/gl2.h>
#include <SDL.h>
#include <gtest/gtest.h>

#include <array>
#include <fstream>
#include <memory>
#include <string>
#include <vector>

#include "engine/platform/TextInput.h"
#include "engine/platform/Window.h"
#include "engine/scene/Director.h"
#include "engine/scene/Layer.h"
#include "engine/scene/Scene.h"
#include "engine/scene/View.h"
#include "engine/support/TemporaryFolder.h"
#include "host/Script.h"

using namespace engine;

namespace {

using Lines = std::vector<std::string>;
Lines heard;

std::string place(Vec2 point) {
    return std::to_string(std::lround(point.x)) + ',' + std::to_string(std::lround(point.y));
}

class Listener : public Layer {
public:
    bool onTouchBegan(Touch* touch, Event*) override {
        heard.push_back("began " + place(touch->getLocation()));
        return true;
    }
    void onTouchMoved(Touch* touch, Event*) override { last = touch->getLocation(); }
    void onTouchEnded(Touch* touch, Event*) override {
        heard.push_back("ended " + place(touch->getLocation()));
    }
    void onTouchCancelled(Touch*, Event*) override { heard.emplace_back("cancelled"); }
    bool onWheel(Vec2 at, Vec2 notches) override {
        heard.push_back("turned " + place(at) + " by " + place(notches * 10));
        return true;
    }
    void onKeyPressed(KeyCode key, Event*) override {
        heard.push_back("pressed " + std::to_string(int(key)));
    }
    void onKeyReleased(KeyCode key, Event*) override {
        heard.push_back("released " + std::to_string(int(key)));
    }

    Vec2 last;
};

class Game : public Application {
public:
    bool applicationDidFinishLaunching() override { return true; }
    void applicationDidEnterBackground() override {
        heard.emplace_back("background");
        Director::shared().pause();
    }
    void applicationWillEnterForeground() override {
        heard.emplace_back("foreground");
        Director::shared().resume();
    }
    void applicationWillResignActive() override { heard.emplace_back("focus lost"); }
    void applicationDidBecomeActive() override { heard.emplace_back("focus gained"); }
};

// One window for all tests, as in the game.
class WindowInputTest : public testing::Test {
protected:
    void SetUp() override {
        static const std::unique_ptr<Window> window = Window::open({.size = {720, 1280}, .offscreen = true});
        ASSERT_TRUE(window) << "drawing offscreen needs a driver";
        Director& director = Director::shared();
        director.setView(View::create("Test"));
        director.getView()->setFrameSize(window->getFrameSize());
        Scene* scene = Scene::create();
        listener = new Listener;
        listener->init();
        listener->listenToTouches(true, true);
        listener->listenToKeys();
        scene->addChild(listener);
        listener->release();
        director.replaceScene(scene);
        director.frame(0);
        heard.clear();
    }
    void TearDown() override {
        Director::shared().resume();
        Director::shared().shutDown();
    }

    static constexpr float kFrame = 1 / 60.0f;

    // Answers whether every step could be done.
    static bool play(const char* steps) {
        const TemporaryFolder folder;
        const std::string file = folder.path() + "play.txt";
        std::ofstream(file) << steps;
        host::Script script;
        EXPECT_TRUE(script.load(file));
        for (int frames = 0; !script.isFinished() && frames < 1000; ++frames) {
            script.play(kFrame);
            Director::shared().frame(kFrame);
        }
        return !script.hasFailed();
    }
    static std::array<uint8_t, 4> picture() {  // one pixel of the next
        std::array<uint8_t, 4> pixel{};
        Window::current()->beforePresent = [&] {
            glReadPixels(9, 9, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, pixel.data());
        };
        Director::shared().frame(kFrame);
        Window::current()->beforePresent = nullptr;
        return pixel;
    }
    static void setFocus(bool focused) {
        SDL_Event focus{};
        focus.type = SDL_WINDOWEVENT;
        focus.window.event = focused ? SDL_WINDOWEVENT_FOCUS_GAINED : SDL_WINDOWEVENT_FOCUS_LOST;
        push(focus);
    }
    static void push(SDL_Event event) {
        SDL_PushEvent(&event);
        Director::shared().frame(1.0f / 60);
    }

    Game game;
    Listener* listener = nullptr;
};

TEST_F(WindowInputTest, ReachesTheSceneInPoints) {
    play("tap 100 200\ndrag 10 20 300 400 0.2\nkey back");
    EXPECT_EQ(heard, (Lines{"began 100,200", "ended 100,200", "began 10,20", "ended 300,400", "pressed 6",
                            "released 6"}));
}

TEST_F(WindowInputTest, PlaysTwoFingersAroundAPoint) {
    play("pinch 240 400 100 200 0.1");
    EXPECT_EQ(heard, (Lines{"began 290,400", "began 190,400", "ended 340,400", "ended 140,400"}));
}

TEST_F(WindowInputTest, AHeldFingerStaysUntilItIsReleasedOrTheAppIsLeft) {
    play("hold 10 20\ntap 100 200\nrelease 30 40");
    EXPECT_EQ(heard, (Lines{"began 10,20", "began 100,200", "ended 100,200", "ended 30,40"}));
    heard.clear();
    play("hold 10 20\nbackground\nforeground\nrelease 30 40");
    EXPECT_EQ(heard, (Lines{"began 10,20", "cancelled", "background", "foreground"}));
}

TEST_F(WindowInputTest, FindsNodesByNameOrClass) {
    const auto add = [&](const char* name, Vec2 place) {
        Node* node = Node::create();
        node->setContentSize({20, 10});
        node->setPosition(place);
        listener->addChild(node, 0, name);
        return node;
    };
    add("Shop", {100, 200});
    add("Shop", {600, 200});  // out of sight
    add("Shelf", {300, 400})->setVisible(false);
    listener->scheduleOnce("late", 0.5f, [&](float) { add("Shelf", {50, 60}); });

    EXPECT_TRUE(play("tap Shop\nuntil Shelf 2\ndrag Shelf Shop\ntap Listener"));
    EXPECT_EQ(heard, (Lines{"began 110,205", "ended 110,205", "began 60,65", "ended 110,205", "began 240,427",
                            "ended 240,427"}));
    heard.clear();
    for (const char* steps :
         {"until Counter 0.5\ntap 1 1", "tap Counter\ntap 1 1", "drag Shop Counter\ntap 1 1"})
        EXPECT_FALSE(play(steps)) << steps;
    EXPECT_TRUE(heard.empty());
}

TEST_F(WindowInputTest, TellsOfTheWheelAndNeverOfATouch) {
    play("wheel 240 400 -1\nwheel Listener 0.3");
    SDL_SetModState(KMOD_SHIFT);
    play("wheel 240 400 -1");
    SDL_SetModState(KMOD_NONE);
    EXPECT_EQ(heard, (Lines{"turned 240,400 by 0,-10", "turned 240,427 by 0,3", "turned 240,400 by 10,0"}));
}

// 360 x 640 pixels from the upper left corner are the middle of 480 x 853.33 points.
TEST_F(WindowInputTest, LendsTheMouseASecondFinger) {
    SDL_SetModState(KMOD_CTRL);
    SDL_Event button{};
    button.type = SDL_MOUSEBUTTONDOWN;
    button.button.button = SDL_BUTTON_LEFT;
    button.button.x = 360;
    button.button.y = 640;
    push(button);
    SDL_SetModState(KMOD_NONE);
    button.type = SDL_MOUSEBUTTONUP;
    push(button);
    EXPECT_EQ(heard, (Lines{"began 300,427", "began 180,427", "ended 300,427", "ended 180,427"}));
}

TEST_F(WindowInputTest, KeepsTypedKeysFromTheGame) {
    struct Name : TextInput::Receiver {
        void insertText(std::string_view typed) override { text += typed; }
        void deleteBackward() override { text += '<'; }
        void finishText() override { text += '.'; }
        std::string text;
    } name;
    TextInput::shared().open(&name, {});
    play("type Zoë 🍰\nkey back");
    EXPECT_EQ(name.text, "Zoë 🍰.");
    EXPECT_TRUE(heard.empty());
}

TEST_F(WindowInputTest, EndsAnEditBeforeTheGameSaves) {
    struct Name : TextInput::Receiver {
        void insertText(std::string_view) override {}
        void deleteBackward() override {}
        void finishText() override { heard.emplace_back("finished"); }
    } name;
    TextInput::shared().open(&name, {});
    play("background\nforeground");
    EXPECT_EQ(heard, (Lines{"finished", "background", "foreground"}));
    TextInput::shared().close(&name);
}

TEST_F(WindowInputTest, EndsAnEditWhoseKeyboardThePhoneHasPutAway) {
    struct Name : TextInput::Receiver {
        void insertText(std::string_view) override {}
        void deleteBackward() override {}
        void finishText() override {}
    } name;
    TextInput::shared().open(&name, {});
    SDL_StopTextInput();  // all that comes of the back button there
    Director::shared().frame(kFrame);
    EXPECT_FALSE(TextInput::shared().isOpen());
}

TEST_F(WindowInputTest, HearsNothingUnderACover) {
    const auto game = picture();
    const auto title = [] { return std::string(SDL_GetWindowTitle(SDL_GL_GetCurrentWindow())); };
    play("tap 100 200");
    Window::current()->cover("A page");
    EXPECT_EQ(title(), "A page");
    play("tap 100 200\nwheel 100 200 1\nkey back");
    EXPECT_NE(picture(), game);
    Window::current()->uncover();
    EXPECT_EQ(title(), "Test");
    play("tap 100 200");
    EXPECT_EQ(picture(), game);
    EXPECT_EQ(heard, (Lines{"began 100,200", "ended 100,200", "focus lost", "focus gained", "began 100,200",
                            "ended 100,200"}));
}

// SDL replaces the context that a phone took away in the background, and says so after the way back.
TEST_F(WindowInputTest, ReturnsToAContextThatItKnows) {
    listener->addChild(ColorLayer::create({40, 80, 120, 255}));
    const auto before = picture();
    play("background");
    SDL_Event event{};
    event.type = SDL_WINDOWEVENT;
    event.window.event = SDL_WINDOWEVENT_RESTORED;
    SDL_PushEvent(&event);
    const SDL_GLContext lost = SDL_GL_GetCurrentContext();
    SDL_GL_CreateContext(SDL_GL_GetCurrentWindow());
    SDL_GL_DeleteContext(lost);
    event.type = SDL_RENDER_DEVICE_RESET;
    SDL_PushEvent(&event);
    Director::shared().frame(0);
    EXPECT_EQ(picture(), before);
}

TEST_F(WindowInputTest, StaysWithoutFocusWhenItsCoverGoesWhileThePlayerIsElsewhere) {
    Window::current()->cover("A page");
    setFocus(false);
    Window::current()->uncover();
    EXPECT_EQ(heard, Lines{"focus lost"});
    setFocus(true);
    EXPECT_EQ(heard, (Lines{"focus lost", "focus gained"}));
}

TEST_F(WindowInputTest, SavesOnItsWayOut) {
    play("background\nwait 0.1\nbackground\nforeground\nquit");
    EXPECT_EQ(heard, (Lines{"background", "foreground", "background"}));
}

}  // namespace

#include "engine/text/EditBox.h"

#include <gtest/gtest.h>

#include "engine/platform/WindowInput.h"
#include "engine/scene/Layer.h"
#include "engine/support/Stage.h"

using namespace engine;

namespace {

class EditBoxTest : public Stage, public EditBoxDelegate {
protected:
    void SetUp() override {
        Stage::SetUp();
        box = EditBox::create({100, 20});
        box->setPosition(200, 200);
        box->setDelegate(this);
        scene->addChild(box);
    }
    void TearDown() override {
        box = nullptr;
        Stage::TearDown();
    }

    void editBoxEditingDidBegin(EditBox*) override { heard += "b"; }
    void editBoxReturn(EditBox* from) override {
        heard += "r";
        if (!removesOnReturn) return;
        from->removeFromParent();
        ReleasePool::shared().drain();
        EXPECT_FALSE(from->isEditing());  // it lives until the call returns
    }

    Ptr<EditBox> box;
    std::string heard;
    bool removesOnReturn = false;
};

}  // namespace

TEST_F(EditBoxTest, ReportsOneBeginAndOneReturnHoweverItEnds) {
    const Ptr<EditBox> other = EditBox::create({50, 20});
    scene->addChild(other);
    const struct {
        const char* way;
        std::function<void()> end;
    } ways[] = {
        {"return key, Escape, lost focus", [] { TextInput::shared().finish(); }},
        {"touch elsewhere",
         [&] {
             tap({50, 50});
         }},
        {"mouse wheel",
         [] {
             Director::shared().events().wheelTurned({50, 50}, {0, 1});
         }},
        {"another box", [&] { other->openKeyboard(); }},
        {"removal", [&] { box->removeFromParent(); }},
    };
    for (const auto& [way, end] : ways) {
        heard.clear();
        tap({200, 200});
        tap({201, 201});
        EXPECT_EQ(heard, "b") << way;
        EXPECT_TRUE(box->isEditing()) << way;
        end();
        EXPECT_EQ(heard, "br") << way;
        EXPECT_FALSE(box->isEditing()) << way;
        tap({50, 50});
        TextInput::shared().finish();
        EXPECT_EQ(heard, "br") << way;
    }
    box->openKeyboard();  // it is in no scene any more
    EXPECT_EQ(heard, "br");
}

TEST_F(EditBoxTest, MayBeDestroyedByItsOwnReturn) {
    removesOnReturn = true;
    EditBox* const raw = box;
    box = nullptr;
    frame();
    raw->openKeyboard();
    tap({50, 50});
    EXPECT_EQ(heard, "br");
    EXPECT_EQ(scene->getChildrenCount(), 0);
}

TEST_F(EditBoxTest, KeysTypedIntoItReachNobodyElse) {
    struct Window : Layer {
        void onKeyPressed(KeyCode, Event*) override { ++keys; }
        void onKeyReleased(KeyCode, Event*) override { ++keys; }
        int keys = 0;
    };
    const Ptr<Window> window = create<Window>();
    window->listenToKeys();
    scene->addChild(window);

    WindowInput input(nullptr);
    const auto press = [&](SDL_Keycode key) {
        for (const Uint32 type : {SDL_KEYDOWN, SDL_KEYUP}) {
            SDL_Event event{};
            event.type = type;
            event.key.keysym.sym = key;
            input.handle(event);
        }
    };
    box->openKeyboard();
    press(SDLK_a);
    press(SDLK_ESCAPE);
    EXPECT_EQ(heard, "br");
    EXPECT_EQ(window->keys, 0);
    press(SDLK_ESCAPE);
    EXPECT_EQ(heard, "br");
    EXPECT_EQ(window->keys, 2);
}

TEST_F(EditBoxTest, TakesWhatItAllows) {
    TextInput& input = TextInput::shared();
    box->setMaxLength(5);
    box->openKeyboard();
    input.insert("Zoë\n");
    input.setUnfinished("に");
    EXPECT_EQ(box->getString(), "Zoë");
    input.insert("日本語");
    EXPECT_EQ(box->getString(), "Zoë日本");
    input.deleteBackward();
    EXPECT_EQ(box->getString(), "Zoë日");
    box->setString(box->getString());
    EXPECT_EQ(box->getString(), "Zoë日");

    box->setInputMode(EditBox::InputMode::Numeric);
    box->setString("");
    input.deleteBackward();
    input.insert("-1x2-");
    EXPECT_EQ(box->getString(), "-12");
}

TEST_F(EditBoxTest, KeepsAnUnfinishedSyllableOnce) {
    TextInput& input = TextInput::shared();
    const Ptr<EditBox> other = EditBox::create({50, 20});
    scene->addChild(other);
    box->openKeyboard();
    input.setUnfinished("하");
    input.insert("하");
    input.setUnfinished("나");
    tap({50, 50});
    EXPECT_EQ(box->getString(), "하나");

    other->openKeyboard();
    input.insert("나");  // the input method has finished it, too
    EXPECT_EQ(other->getString(), "");
    for (const char* const step : {"ㄴ", "나"}) input.setUnfinished(step);
    input.insert("나");
    EXPECT_EQ(other->getString(), "나");
    input.finish();
    EXPECT_EQ(other->getString(), "나");

    box->openKeyboard();
    input.setUnfinished("n");
    input.finish();
    box->openKeyboard();
    input.keyPressed();
    input.insert("n");
    EXPECT_EQ(box->getString(), "하나nn") << "typed anew";
}

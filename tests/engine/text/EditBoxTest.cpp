#include "engine/text/EditBox.h"

#include <gtest/gtest.h>

#include "engine/input/EventDispatcher.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"

using namespace engine;

namespace {

class EditBoxTest : public testing::Test, public EditBoxDelegate {
protected:
    EditBoxTest() : scene(Scene::create()), box(EditBox::create({100, 20})) {
        box->setPosition(200, 200);
        box->setDelegate(this);
        scene->addChild(box);
        director.replaceScene(scene);
        director.frame(0.1f);
    }
    ~EditBoxTest() override {
        scene = nullptr;
        box = nullptr;
        director.shutDown();
    }

    void editBoxEditingDidBegin(EditBox*) override { heard += "b"; }
    void editBoxReturn(EditBox* from) override {
        heard += "r";
        if (removesOnReturn) from->removeFromParent();
    }

    void tap(Vec2 location) {
        director.events().touchBegan(0, location);
        director.events().touchEnded(0, location);
    }

    Director& director = Director::shared();
    Ptr<Scene> scene;
    Ptr<EditBox> box;
    std::string heard;
    bool removesOnReturn = false;
};

}  // namespace

TEST_F(EditBoxTest, reportsOneBeginAndOneReturnHoweverItEnds) {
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

TEST_F(EditBoxTest, mayBeDestroyedByItsOwnReturn) {
    removesOnReturn = true;
    EditBox* const raw = box;
    box = nullptr;
    raw->openKeyboard();
    tap({50, 50});
    EXPECT_EQ(heard, "br");
    EXPECT_EQ(scene->getChildrenCount(), 0);
}

TEST_F(EditBoxTest, takesWhatItAllows) {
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

    box->setInputMode(EditBox::InputMode::Numeric);
    box->setString("");
    input.deleteBackward();
    input.insert("-1x2-");
    EXPECT_EQ(box->getString(), "-12");
}

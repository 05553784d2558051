/*
 * Checks how a view fits its design size into the frame and that a scissor rectangle given in
 * design units cuts the right pixels. The first test is plain arithmetic; the second draws through
 * real GL commands, reads pixels back and is skipped where no GL context can be made.
 */
#include "engine/scene/View.h"

#include <GLES2/gl2.h>

#include "engine/draw/Renderer.h"
#include "engine/scene/Layer.h"
#include "engine/support/GlContext.h"
#include "engine/support/Stage.h"

using namespace engine;

TEST(View, ShowsTheWholeDesignCentred) {
    View* view = View::create("Test");
    view->setFrameSize({400, 400});
    view->setDesignSize({100, 200});
    // The smaller of 400 / 100 and 400 / 200. The picture is then 200 wide, which leaves 100 on
    // each side.
    EXPECT_EQ(view->getScale(), 2);
    EXPECT_EQ(view->getViewportRect(), Rect(100, 0, 200, 400));
    EXPECT_EQ(view->frameToWorld({100, 400}), Vec2{});
    // Frame points count downwards from the top, world points upwards: (300 - 100) / 2 = 100 and
    // (400 - 100) / 2 = 150.
    EXPECT_EQ(view->frameToWorld({300, 100}), (Vec2{100, 150}));

    // An empty size is ignored and the old one stays, so the scale below is 400 / 400.
    view->setFrameSize({0, 0});  // minimised
    EXPECT_EQ(view->getFrameSize(), (Size{400, 400}));
    view->setDesignSize({400, 400});
    EXPECT_EQ(view->getScale(), 1);
}

namespace {

const Color4 red{255, 0, 0, 255}, green{0, 255, 0, 255}, blue{0, 0, 255, 255};

// Clips its children as the game's views do: straight in GL, between two commands.
class Clip : public Node {
public:
    static Clip* create() { return engine::create<Clip>(); }
    void visit(Renderer& renderer, const Transform& parentTransform, uint32_t parentFlags) override {
        View* view = Director::shared().getView();
        // Runs when the commands are carried out, not during the visit, so the results are there
        // only after the frame.
        before_.call = [this, view] {
            glEnable(GL_SCISSOR_TEST);
            view->setScissorRect({25, 50, 50, 100});
            wasEnabled = view->isScissorEnabled();
            inForce = view->getScissorRect();
        };
        after_.call = [] { glDisable(GL_SCISSOR_TEST); };
        // The renderer gets the address of a member, so the node has to live until the frame is
        // drawn. The children's commands must lie between the two.
        renderer.addCommand(0, &before_);
        Node::visit(renderer, parentTransform, parentFlags);
        renderer.addCommand(0, &after_);
    }

    bool wasEnabled = false;
    Rect inForce;

private:
    CustomCommand before_, after_;
};

}  // namespace

TEST_F(Stage, ScissorClipsWhatLiesBetweenTheCommands) {
    if (!GlContext::make()) GTEST_SKIP() << "no GL driver";
    View* view = View::create("Test");
    view->setFrameSize({GlContext::side, GlContext::side});
    view->setDesignSize({100, 200});
    director.setView(view);
    Clip* clip = Clip::create();
    ColorLayer* above = ColorLayer::create(blue, {10, 10});
    scene->addChild(ColorLayer::create(green));
    scene->addChild(clip);
    scene->addChild(above);
    clip->addChild(ColorLayer::create(red));
    frame();

    // The 50 is the border to the left of the centred design.
    const auto shown = [](Vec2 world) { return GlContext::at(50 + world.x, world.y); };
    EXPECT_TRUE(clip->wasEnabled);
    EXPECT_EQ(clip->inForce, Rect(25, 50, 50, 100));
    EXPECT_EQ(shown({26, 51}), red);
    EXPECT_EQ(shown({74, 149}), red);
    // One point just beyond each edge of the box, which reaches from 25 to 75 and from 50 to 150.
    for (const Vec2 outside : {Vec2{24, 51}, Vec2{76, 51}, Vec2{26, 49}, Vec2{26, 151}})
        EXPECT_EQ(shown(outside), green);
    // Outside the box but drawn after the clip, so it shows that the scissor was switched off
    // again.
    EXPECT_EQ(shown({5, 5}), blue);
    EXPECT_EQ(shown({-5, 5}), (Color4{0, 0, 0, 255}));  // the border
}

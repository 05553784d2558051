/*
 * Drives framework actions by hand on a node: startWithTarget fixes the starting state, then
 * update takes a fraction of the duration and step takes elapsed time. No scheduler runs, so the
 * node can be moved or inspected between two calls. The call actions are judged by their reference
 * counts as well.
 */
#include <gtest/gtest.h>

#include "engine/base/Create.h"
#include "engine/scene/Node.h"
#include "framework/action/TDActions.h"

using namespace tandrel2d;
using engine::Node;
using engine::Ref;
using engine::Vec2;

TEST(TDActions, MovesAlongOneAxisCarryOutsideMovesOver) {
    Node node;
    node.setPosition(50, 100);
    TDMoveY* move = TDMoveY::create(1, 300);
    move->startWithTarget(&node);
    move->update(0.5f);
    EXPECT_EQ(node.getPosition(), (Vec2{50, 200}));
    node.setPosition(70, 210);
    // The end is not plainly 300: the 10 that setPosition added to the 200 reached so far is kept,
    // giving 300 + 10 = 310.
    move->update(1);
    EXPECT_EQ(node.getPosition(), (Vec2{70, 310}));
}

TEST(TDActions, MoveToCanBeAimedAnew) {
    Node node;
    TDMoveTo* move = TDMoveTo::create(1, {100, 0});
    move->startWithTarget(&node);
    move->set({20, 20}, {120, 20});
    move->update(0.5f);
    EXPECT_EQ(node.getPosition(), (Vec2{70, 20}));
    EXPECT_EQ(move->getEndPosition(), (Vec2{120, 20}));
}

TEST(TDActions, CallsKeepTheirObjects) {
    const auto first = engine::make<Ref>(), second = engine::make<Ref>();
    {
        int calls = 0;
        TDCallFuncO2* call =
            TDCallFuncO2::create([&](Ref* a, Ref* b) { calls += a == first && b == second; }, first, second);
        TDCallFuncO2* copy = call->clone();
        // One reference comes from make, one from the call and one from its clone.
        EXPECT_EQ(first->referenceCount(), 3);
        call->execute();
        copy->execute();
        EXPECT_EQ(calls, 2);
        TDCallFuncO::create(nullptr, nullptr)->execute();
    }
    engine::ReleasePool::shared().drain();
    EXPECT_EQ(first->referenceCount(), 1);
    EXPECT_EQ(second->referenceCount(), 1);
}

TEST(TDActions, PopUpOvershootsAndSettles) {
    Node node;
    engine::Action* pop = TDActionCommon::popUp(1);
    pop->startWithTarget(&node);
    for (const auto& [step, scale] : {std::pair{0.2f, 1.1f}, {0.15f, 0.9f}, {0.2f, 1.0f}}) {
        pop->step(step);
        EXPECT_NEAR(node.getScale(), scale, 1e-4f);
    }
}

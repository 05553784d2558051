/*
 * Steps particle systems and motion streaks by hand with fixed time steps and checks how many
 * particles or points are alive after each stretch. No scene or frame loop takes part: the tests
 * call update() directly, so the counts follow from rate, life and elapsed time.
 */
#include <gtest/gtest.h>

#include "engine/particle/MotionStreak.h"
#include "engine/particle/ParticleSystem.h"

using namespace engine;

TEST(ParticleSystem, KeepsToItsRateItsMaximumAndItsDuration) {
    ValueMap description{{"duration", 1.0}, {"rate", 10.0}, {"maximum", 8}, {"life", 0.5}};
    const Ptr<ParticleSystem> system = ParticleSystem::create(description, "Particle/");
    // Four steps make 0.5 s, and 10 a second gives 5 particles, still below the maximum of 8.
    for (int i = 0; i < 4; ++i) system->update(0.125f);
    EXPECT_EQ(system->getParticleCount(), 5);
    for (int i = 0; i < 4; ++i) system->update(0.125f);
    EXPECT_EQ(system->getParticleCount(), 5) << "as many go as come";
    // Another 0.625 s outlasts the life of 0.5 s of the last ones born.
    for (int i = 0; i < 5; ++i) system->update(0.125f);
    EXPECT_EQ(system->getParticleCount(), 0) << "it ended after a second";

    description["duration"] = -1;
    description["rate"] = 1e9;
    const Ptr<ParticleSystem> many = ParticleSystem::create(description, "Particle/");
    // 1e9 a second for 10 s would be 1e10 births, more than a 32-bit int holds; the maximum must
    // cap them.
    many->update(10);
    EXPECT_EQ(many->getParticleCount(), 8);
    EXPECT_EQ(ParticleSystem::create({}, "Particle/"), nullptr);
}

TEST(MotionStreak, FollowsThePositionAndFades) {
    struct Streak : MotionStreak {
        using MotionStreak::points_;
        using MotionStreak::vertices_;
    };
    const Ptr<Texture> texture = create<Texture>(4, 4);
    const Ptr<Streak> streak =
        create<Streak>(1.0f, MotionStreak::defaultSegment, 10.0f, Color3::white, texture.get());
    streak->update(0.25f);
    EXPECT_TRUE(streak->points_.empty()) << "not placed yet";
    for (const float x : {0.0f, 1.0f, 20.0f}) {  // the second is nearer than a fifth of the stroke
        streak->setPosition(x, 0);
        streak->update(0.25f);
    }
    ASSERT_EQ(streak->points_.size(), 2u);
    EXPECT_EQ(streak->vertices_[2].position, (Vec2{20, 5}));
    EXPECT_EQ(streak->vertices_[3].position, (Vec2{20, -5}));
    // The first point has aged two steps of 0.25 s out of a fade of 1 s, so half of 255 is left.
    EXPECT_EQ(streak->vertices_[0].color.a, 127);
    streak->update(0.5f);
    EXPECT_EQ(streak->points_.size(), 1u);
    EXPECT_EQ(streak->vertices_[0].position, (Vec2{20, 5}));
    EXPECT_EQ(MotionStreak::create(1, 1, 1, Color3::white, static_cast<Texture*>(nullptr)), nullptr);
}

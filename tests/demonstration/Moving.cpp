#include <cmath>
#include <numbers>

#include "demonstration/Cards.h"
#include "engine/action/Composite.h"
#include "engine/action/IntervalActions.h"
#include "engine/draw/NineSlice.h"
#include "engine/files/PropertyList.h"
#include "engine/particle/MotionStreak.h"
#include "engine/particle/ParticleSystem.h"
#include "engine/skeleton/SkeletonNode.h"
#include "engine/text/Label.h"

using namespace engine;
using cards::show;

namespace {

constexpr const char* kSpark = "Particle/Effect_MonthlyBonus_Lizi1.png";
constexpr float kDesignUnit = 1 / 3.375f;  // points; skeletons are drawn in design units

SkeletonNode* load(const std::string& path) {
    SkeletonAtlas* const atlas = SkeletonAtlas::create(path + ".atlas");
    return SkeletonNode::create(atlas ? Skeleton::create(atlas, path + ".skel", kDesignUnit) : nullptr);
}

SkeletonNode* customer(int number) {
    const std::string name = "MainOrderRole_" + std::to_string(number);
    return load("Spine/Merge/MergeRole/" + name + "/" + name);
}

// A star that draws its way through the card.
MotionStreak* comet() {
    MotionStreak* const streak = MotionStreak::create(0.8f, -1, 12, {255, 120, 30}, kSpark);
    const float radius = 34;
    streak->runAction(
        Repeat::create(FloatAction::create(2.4f, 0, 2 * std::numbers::pi_v<float>, [=](float angle) {
            streak->setPosition(404 + radius * std::sin(angle), 66 + 0.7f * radius * std::sin(2 * angle));
        })));
    return streak;
}

}  // namespace

void addSkeletons(Node& card) {
    struct Role {
        int number;
        const char* first;  // played once, then the second for ever
        const char* second;
        bool mirrored;
    };
    constexpr float kSize = 0.62f;
    constexpr Role kRoles[] = {
        {1, "Show", "Idle", false}, {2, "Complete", "CompleteIdle", false}, {7, "Show", "Idle", true}};
    float x = 50;
    for (const auto& [number, first, second, mirrored] : kRoles) {
        SkeletonNode* const node = customer(number);
        if (!node) continue;
        node->play(first, false);
        node->queue(second, true);
        node->setScale(mirrored ? -kSize : kSize, kSize);
        show(card, node, {x, 18}, second + std::string(mirrored ? ", mirrored" : ""));
        x += 84;
    }
    if (SkeletonNode* const grill = load("Spine/Merge/ItemCookware/GrillLv5/GrillLv5")) {
        grill->play("CookBegin", false);
        grill->queue("CookIdle", true);
        show(card, grill, {310, 60}, "CookIdle");
    }
    NineSlice* const night = NineSlice::createWithSpriteFrameName("Common/panelBg.png");
    night->setPreferredSize({100, 100});
    show(card, night, {404, 66});
    const ValueMap sparks = readPropertyMap("Particle/Effect_MonthlyBonus_Lizi1.plist");
    if (ParticleSystem* const system = ParticleSystem::create(sparks, "Particle/")) {
        system->setScale(0.2f);
        show(card, system, {404, 66});
    }
    card.addChild(comet());
}

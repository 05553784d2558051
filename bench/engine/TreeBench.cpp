#include <benchmark/benchmark.h>

#include <string>

#include "engine/Allocations.h"
#include "engine/action/Composite.h"
#include "engine/action/IntervalActions.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/skeleton/SkeletonNode.h"
#include "engine/text/Label.h"

using namespace engine;

namespace {

constexpr int kNodes = 2000, kBranch = 20, kActions = 300, kLabels = 60, kSkeletons = 20, kBones = 30;
constexpr float kStep = 1 / 60.0f;

// A chain of bones that all turn, each with a picture.
SkeletonData makeWorm() {
    SkeletonData data;
    SkeletonAnimation turn{.name = "turn", .duration = 1};
    data.skins = {{"default", {}}};
    for (int i = 0; i < kBones; ++i) {
        const std::string name = std::to_string(i);
        data.bones.push_back({.name = name, .parent = i - 1, .x = 5});
        data.slots.push_back({.name = name, .bone = i, .attachment = "link"});
        data.skins[0].attachments.push_back(
            {.slot = i, .name = "link", .region = "link", .width = 8, .height = 8});
        turn.tracks.push_back(
            {SkeletonTrack::Kind::Rotate, i, {{0, {0}, {}}, {0.5f, {10}, {}}, {1, {0}, {}}}});
    }
    data.animations = {turn};
    return data;
}

Scene* makeScene() {
    Scene* scene = Scene::create();
    Node* branch = nullptr;
    for (int i = 0; i < kNodes - kLabels - kSkeletons; ++i) {
        Node* node = Node::create();
        if (i % kBranch == 0) scene->addChild(branch = node);
        else branch->addChild(node, i % 3 - 1);
        if (i < kActions)
            node->runAction(Repeat::create(
                Sequence::create(MoveBy::create(0.3f, {30, 10}), MoveBy::create(0.3f, {-30, -10}))));
    }
    for (int i = 0; i < kLabels; ++i) {
        Label* label = Label::createWithSystemFont("Order " + std::to_string(i), "Arial", 20);
        label->setPosition(i * 7, i * 13);
        scene->addChild(label);
    }
    const Sheet sheet{"none.png", 16, 16, {{"link", 0, 0, 16, 16, 0, 0, 16, 16}}};
    SkeletonAtlas* atlas = create<SkeletonAtlas>(sheet, nullptr);
    Skeleton* worm = create<Skeleton>(atlas, makeWorm(), 1.0f);
    for (int i = 0; i < kSkeletons; ++i) {
        SkeletonNode* node = SkeletonNode::create(worm);
        node->setPosition(200, i * 40);
        node->play("turn", true);
        scene->addChild(node);
    }
    return scene;
}

// A busy screen in a steady frame: step, visit and fill the buffers, without the graphics card.
void Tree(benchmark::State& state) {
    Director& director = Director::shared();
    director.replaceScene(makeScene());
    for (int i = 0; i < 120; ++i) director.frame(kStep);  // buffers grow to their size
    const uint64_t before = countAllocations();
    for (auto _ : state) director.frame(kStep);
    const uint64_t allocations = countAllocations() - before;
    if (allocations > 0)
        state.SkipWithError(("A steady frame allocates: " + std::to_string(allocations)).c_str());
    director.shutDown();
}
BENCHMARK(Tree)->Unit(benchmark::kMicrosecond);

}  // namespace

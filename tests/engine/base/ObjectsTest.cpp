#include <gtest/gtest.h>

#include <map>
#include <random>
#include <thread>

#include "engine/base/Color.h"
#include "engine/base/Create.h"
#include "engine/base/Geometry.h"
#include "engine/base/Map.h"
#include "engine/base/Random.h"
#include "engine/base/Vector.h"

namespace {

struct Counted : engine::Ref {
    bool init(int* alive = nullptr) {
        counter = alive;
        if (counter) ++*counter;
        return true;
    }
    ~Counted() override {
        if (counter) --*counter;
    }
    int* counter = nullptr;
};

}  // namespace

TEST(Objects, CopiesCountForThemselves) {
    Counted value;
    value.retain();
    const Counted copy = value;
    EXPECT_EQ(copy.referenceCount(), 1);
    EXPECT_EQ(value.referenceCount(), 2);
}

TEST(Objects, PoolKeepsUntilDrained) {
    int alive = 0;
    Counted* object = engine::create<Counted>(&alive);
    EXPECT_EQ(object->referenceCount(), 1);
    EXPECT_EQ(alive, 1);
    engine::ReleasePool::shared().drain();
    EXPECT_EQ(alive, 0);
}

TEST(Objects, ScopeKeepsThroughTheFramesOfTheGameThread) {
    int alive = 0;
    {
        const engine::ReleaseScope scope;
        engine::create<Counted>(&alive);
        std::thread([] { engine::ReleasePool::shared().drain(); }).join();
        EXPECT_EQ(alive, 1);
    }
    EXPECT_EQ(alive, 0);
}

TEST(Objects, MapTakesTheSameObjectAgain) {
    int alive = 0;
    engine::Map<std::string, Counted*> map;
    map.insert("key", engine::create<Counted>(&alive));
    engine::ReleasePool::shared().drain();
    map.insert("key", map.find("key"));
    EXPECT_EQ(alive, 1);
    EXPECT_EQ(map.find("key")->referenceCount(), 1);
    map.erase("key");
    EXPECT_EQ(alive, 0);
}

// Against the standard map, through growth, replacement and removal in any order.
template <class K>
void expectToWorkLikeAStandardMap(K (*keyOf)(int)) {
    std::mt19937 random(1);
    engine::Map<K, Counted*> map;
    std::map<K, Counted*> expected;
    for (int step = 0; step < 20000; ++step) {
        const K key = keyOf(random() % 300);
        if (random() % (step / 5000 % 2 == 0 ? 4 : 2) != 0) {
            Counted* object = engine::create<Counted>();
            map.insert(key, object);
            expected[key] = object;
        } else {
            ASSERT_EQ(map.erase(key), expected.erase(key) == 1);
        }
        ASSERT_EQ(map.size(), expected.size());
        const K other = keyOf(random() % 300);
        const auto found = expected.find(other);
        ASSERT_EQ(map.find(other), found == expected.end() ? nullptr : found->second);
    }
    for (const auto& [key, object] : map) EXPECT_EQ(expected[key], object);
}

TEST(Objects, MapFindsWhatItHolds) {
    expectToWorkLikeAStandardMap<int>([](int i) { return i * 1024; });
    expectToWorkLikeAStandardMap<std::string>([](int i) { return "key " + std::to_string(i); });
}

TEST(Objects, ListAppendsItselfAndReleases) {
    int alive = 0;
    engine::Vector<Counted*> list;
    list.append(engine::create<Counted>(&alive));
    list.append(list);
    engine::ReleasePool::shared().drain();
    EXPECT_EQ(list.size(), 2u);
    EXPECT_TRUE(list.remove(list.first()));
    EXPECT_EQ(alive, 1);
    list.clear();
    EXPECT_EQ(alive, 0);
}

TEST(Geometry, FlatTransformMapsBackToZero) {
    const engine::Transform flat{0, 0, 0, 0, 30, 40};
    EXPECT_EQ(flat.inverse().apply(engine::Vec2{30, 40}), (engine::Vec2{0, 0}));
}

// The generator's first outputs end in the bits 1100, 0110, 1110, 1001 and 1100.
TEST(Random, WholeNumbersTakeTheLowBitsOfOneOutput) {
    engine::Random& random = engine::Random::shared();
    random.seed(5489);
    EXPECT_EQ(random.below(10), 6u);  // 12 was too large
    EXPECT_EQ(random.below(4), 2u);
    EXPECT_EQ(random.below(1), 0u);  // draws nothing
    EXPECT_EQ(random.between(-3, 1), -2);
    EXPECT_EQ(random.next(), 545404204u);
}

#include <gtest/gtest.h>

#include "engine/base/Color.h"
#include "engine/base/Create.h"
#include "engine/base/Geometry.h"
#include "engine/base/Map.h"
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

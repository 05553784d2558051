/*
 * Writes skeleton data to bytes, reads them back and compares, then checks that the reader refuses
 * shortened bytes and data with wrong numbers. The three tests start from the same sample().
 * Damage is done at two places: to the finished bytes, or to the data before it goes through the
 * writer.
 */
#include "engine/skeleton/SkeletonFormat.h"

#include <gtest/gtest.h>

#include <functional>
#include <limits>

namespace engine {
namespace {

// Two bones and two slots make 0 and 1 the valid indices, so the cases below use 2 or -1 as an
// index that leads nowhere. The empty skin, the slot without a picture and the empty draw order at
// time 1 have to survive the round trip too.
SkeletonData sample() {
    SkeletonData data;
    data.bones = {{"root"}, {"arm", 0, 10, 20, 45, 2, 0.5f}};
    data.slots = {{"sleeve", 1, {1, 2, 3, 4}, true, "red"}, {"hand", 1, {}, false, ""}};
    data.skins = {{"default", {{0, "red", "sleeve_red", 1, 2, 3, 40, 50}}}, {"En", {}}};
    // The values -1 and 2 in this curve have to be accepted, whereas x1 = 2 is refused further
    // down.
    const SkeletonCurve curve{SkeletonCurve::Kind::Bezier, 0.2f, -1, 0.8f, 2};
    data.animations = {{"Wave",
                        1.5f,
                        {{SkeletonTrack::Kind::Rotate, 1, {{0, {30}, curve}, {1.5f, {-30}, {}}}},
                         {SkeletonTrack::Kind::Color, 0, {{0.5f, {1, 1, 1, 0}, {}}}}},
                        {{0.5f, 1, "red"}},
                        {{0, {1, 0}}, {1, {}}}}};
    return data;
}

TEST(SkeletonFormat, KeepsEverything) {
    std::string problem;
    EXPECT_EQ(readSkeleton(writeSkeleton(sample()), problem), sample()) << problem;
}

// Under the sanitisers this also shows that no length is trusted.
TEST(SkeletonFormat, SurvivesCutAndBentFiles) {
    const std::string good = writeSkeleton(sample());
    std::string problem;
    // Stops one short of the full size, because the whole file is valid; size 0 covers the empty
    // file.
    for (std::size_t size = 0; size < good.size(); ++size)
        EXPECT_FALSE(readSkeleton(std::string_view(good).substr(0, size), problem)) << size;
    for (std::size_t i = 0; i < good.size(); ++i) {
        std::string bent = good;
        // The result is ignored: a changed byte may still leave a readable skeleton, so the test
        // asks just that the reader returns.
        bent[i] = static_cast<char>(0xff);
        readSkeleton(bent, problem);
    }
}

TEST(SkeletonFormat, RefusesWrongNumbers) {
    const struct {
        const char* name;
        std::function<void(SkeletonData&)> spoil;
    } cases[] = {
        {"bone before its parent", [](SkeletonData& data) { data.bones[1].parent = 1; }},
        {"second root", [](SkeletonData& data) { data.bones[1].parent = -1; }},
        {"slot without bone", [](SkeletonData& data) { data.slots[0].bone = 2; }},
        {"picture without slot", [](SkeletonData& data) { data.skins[0].attachments[0].slot = -1; }},
        {"track without bone", [](SkeletonData& data) { data.animations[0].tracks[0].target = 2; }},
        {"key after the end", [](SkeletonData& data) { data.animations[0].tracks[0].keys[1].time = 2; }},
        {"falling times", [](SkeletonData& data) { data.animations[0].tracks[0].keys[0].time = 1.6f; }},
        {"slot twice in an order",
         [](SkeletonData& data) {
             // An order may name a slot once; this one names slot 1 twice and leaves out slot 0.
             data.animations[0].orders[0].slots = {1, 1};
         }},
        {"no number", [](SkeletonData& data) { data.bones[0].x = std::numeric_limits<float>::quiet_NaN(); }},
        {"curve backwards in time",
         [](SkeletonData& data) { data.animations[0].tracks[0].keys[0].curve.x1 = 2; }},
    };
    // Each case spoils a fresh sample, so one fault cannot hide behind another. The message starts
    // empty, so its text must come from this read.
    for (const auto& each : cases) {
        SkeletonData data = sample();
        each.spoil(data);
        std::string problem;
        EXPECT_FALSE(readSkeleton(writeSkeleton(data), problem)) << each.name;
        EXPECT_FALSE(problem.empty()) << each.name;
    }
}

}  // namespace
}  // namespace engine

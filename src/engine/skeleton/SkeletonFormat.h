#pragma once

#include <array>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Color.h"

namespace engine {

// The skeleton format. A skeleton is three files of one name: `.skel`, the data below in binary form;
// `.atlas`, a sprite-sheet list as SheetFormat.h describes it; and the one texture that this list names. The
// content compiler writes them, the skeleton loader reads them, and this is their one description.
//
// Lengths are design units with y upwards, angles are degrees counter-clockwise, times are seconds. A texture
// may have fewer pixels than its picture has units: regions give their size themselves.
//
// In the file, numbers stand in little-endian order: floats and ints in four bytes, counts as ints before
// their items, texts as a count of bytes and the bytes, flags and kinds in one byte. The members follow in
// the order in which they are declared here, after the letters "VSKL" and an int with the version.

// Bones stand behind their parents in the list; the first is the root. Position, rotation and scale are
// relative to the parent, and a bone passes all of them on to its children.
struct SkeletonBone {
    std::string name;
    int parent = -1;
    float x = 0, y = 0, rotation = 0, scaleX = 1, scaleY = 1;

    bool operator==(const SkeletonBone&) const = default;
};

// A place for one picture on a bone. Slots are drawn in the order of the list, the last on top.
struct SkeletonSlot {
    std::string name;
    int bone = 0;
    Color4 color{};
    // Adds its light to what lies behind: with premultiplied colours, draw it with alpha 0.
    bool additive = false;
    std::string attachment;  // shown at rest; empty: nothing

    bool operator==(const SkeletonSlot&) const = default;
};

// A picture in a slot: `width` x `height` units for the whole, untrimmed region, its middle at (x, y) of the
// bone.
struct SkeletonAttachment {
    int slot = 0;
    std::string name;    // what slots and keys call it
    std::string region;  // frame of the atlas
    float x = 0, y = 0, rotation = 0, width = 0, height = 0;

    bool operator==(const SkeletonAttachment&) const = default;
};

// An attachment is looked for in the skin that the node wears, then in the first skin of the list, "default".
struct SkeletonSkin {
    std::string name;
    std::vector<SkeletonAttachment> attachments;

    bool operator==(const SkeletonSkin&) const = default;
};

// How values go from one key to the next.
struct SkeletonCurve {
    enum class Kind : unsigned char { Linear, Stepped, Bezier };

    Kind kind = Kind::Linear;
    // Bézier: the inner control points of a curve from (0, 0) to (1, 1), x for time and y for progress.
    float x1 = 0, y1 = 0, x2 = 1, y2 = 1;

    bool operator==(const SkeletonCurve&) const = default;
};

struct SkeletonKey {
    float time = 0;
    std::array<float, 4> values{};
    SkeletonCurve curve;  // towards the next key

    bool operator==(const SkeletonKey&) const = default;
};

// Keys of one property, by rising time. Before the first key its values hold, after the last key the last
// ones.
struct SkeletonTrack {
    enum class Kind : unsigned char {
        Rotate,     // of a bone: degrees added to its rotation at rest
        Translate,  // of a bone: x and y added to its position at rest
        Scale,      // of a bone: x and y multiply its scale at rest
        Color,      // of a slot: red, green, blue, alpha from 0 to 1, in place of its colour at rest
    };

    Kind kind = Kind::Rotate;
    int target = 0;  // index of the bone or slot
    std::vector<SkeletonKey> keys;

    bool operator==(const SkeletonTrack&) const = default;
};

// Changes a slot's picture at a time; an empty name shows nothing.
struct SkeletonAttachmentKey {
    float time = 0;
    int slot = 0;
    std::string attachment;

    bool operator==(const SkeletonAttachmentKey&) const = default;
};

// All slots in their new order, the last on top; an empty order is the one at rest.
struct SkeletonOrderKey {
    float time = 0;
    std::vector<int> slots;

    bool operator==(const SkeletonOrderKey&) const = default;
};

// What an animation has no keys for stays at rest.
struct SkeletonAnimation {
    std::string name;
    float duration = 0;
    std::vector<SkeletonTrack> tracks{};               // at most one for each kind and target
    std::vector<SkeletonAttachmentKey> attachments{};  // by rising time
    std::vector<SkeletonOrderKey> orders{};            // by rising time

    bool operator==(const SkeletonAnimation&) const = default;
};

struct SkeletonData {
    std::vector<SkeletonBone> bones;
    std::vector<SkeletonSlot> slots;
    std::vector<SkeletonSkin> skins;
    std::vector<SkeletonAnimation> animations;

    bool operator==(const SkeletonData&) const = default;
};

std::string writeSkeleton(const SkeletonData& data);

// None for damaged data; `problem` then says what is wrong with it. In the answer every index points to
// something that is there, every number is finite, and every list of keys rises in time within its animation.
std::optional<SkeletonData> readSkeleton(std::string_view bytes, std::string& problem);

}  // namespace engine

/*
 * Converts skeleton data to bytes and back with one set of exchange templates, which append when
 * given a Writer and fill in values when given a Reader. A Reader that runs short remembers it and
 * refuses everything after, so the templates need no error handling and readSkeleton asks once at
 * the end. Only complete data goes on to findFault, which checks indices, numbers and key times.
 * Users of the result can therefore index its lists without checking again.
 */
#include "engine/skeleton/SkeletonFormat.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <cstdint>
#include <cstring>
#include <type_traits>

namespace engine {
namespace {

static_assert(std::endian::native == std::endian::little, "numbers are copied as they stand in memory");

constexpr std::string_view kMark = "VSKL";
// readSkeleton accepts exactly this number, so raising it turns away all files written before.
// Raise it whenever the members or their order change.
constexpr int kVersion = 1;

// Writer and Reader offer the same calls, so that the order of the members is written down once for both.
class Writer {
public:
    std::string bytes;

    bool good() const { return true; }
    // The pointer is not const only to match Reader::raw; nothing is written through it.
    void raw(void* value, std::size_t size) { bytes.append(static_cast<const char*>(value), size); }
    // "abc" takes seven bytes: the count 3 in four, then the letters, with no end mark.
    void text(std::string& value) {
        int size = value.size();
        raw(&size, sizeof size);
        bytes += value;
    }
};

class Reader {
public:
    explicit Reader(std::string_view bytes) : rest_(bytes) {}

    // False once something was missing; what is read then stays as it was.
    bool good() const { return good_; }
    bool atEnd() const { return rest_.empty(); }
    void raw(void* value, std::size_t size) {
        if (!has(size)) return;
        std::memcpy(value, rest_.data(), size);
        rest_.remove_prefix(size);
    }
    void text(std::string& value) {
        int size = 0;
        raw(&size, sizeof size);
        // If the count itself was missing, size is still 0, and has(0) refuses because good_ is
        // already false.
        if (size < 0 || !has(size)) return fail();
        value = rest_.substr(0, size);
        rest_.remove_prefix(size);
    }

private:
    void fail() { good_ = false; }
    // Answers with good_ instead of the comparison, so that after one failure a shorter item that
    // would still fit is refused too. Otherwise reading would go on out of step.
    bool has(std::size_t size) {
        if (size > rest_.size()) fail();
        return good_;
    }

    std::string_view rest_;
    bool good_ = true;
};

// Takes as many bytes as the type has in memory: four for an int or float, one for the kinds,
// which are based on unsigned char.
template <class File, class T>
requires std::is_arithmetic_v<T> || std::is_enum_v<T>
void exchange(File& file, T& value) { file.raw(&value, sizeof value); }

// A damaged byte must not end up in a bool.
template <class File>
void exchange(File& file, bool& value) {
    // Starts from the present value, so a failed read leaves the flag as it was.
    uint8_t byte = value;
    exchange(file, byte);
    value = byte != 0;
}

template <class File>
void exchange(File& file, std::string& value) {
    file.text(value);
}

template <class File, class T>
void exchange(File& file, std::vector<T>& items);

// The fold over the comma runs from left to right, so the order of the arguments is the order in
// the file.
template <class File, class... Members>
void exchangeAll(File& file, Members&... members) {
    (exchange(file, members), ...);
}

template <class File>
void exchange(File& file, SkeletonBone& bone) {
    exchangeAll(file, bone.name, bone.parent, bone.x, bone.y, bone.rotation, bone.scaleX, bone.scaleY);
}

template <class File>
void exchange(File& file, SkeletonSlot& slot) {
    // Going component by component keeps the file independent of the layout of Color4.
    Color4& color = slot.color;
    exchangeAll(file, slot.name, slot.bone, color.r, color.g, color.b, color.a, slot.additive,
                slot.attachment);
}

template <class File>
void exchange(File& file, SkeletonAttachment& picture) {
    exchangeAll(file, picture.slot, picture.name, picture.region, picture.x, picture.y, picture.rotation,
                picture.width, picture.height);
}

template <class File>
void exchange(File& file, SkeletonSkin& skin) {
    exchangeAll(file, skin.name, skin.attachments);
}

template <class File>
void exchange(File& file, SkeletonKey& key) {
    exchange(file, key.time);
    // All four values are stored without a count, even where a track uses fewer. A key thus takes
    // 4 + 16 + 1 + 16 = 37 bytes.
    for (float& value : key.values) exchange(file, value);
    exchangeAll(file, key.curve.kind, key.curve.x1, key.curve.y1, key.curve.x2, key.curve.y2);
}

template <class File>
void exchange(File& file, SkeletonTrack& track) {
    exchangeAll(file, track.kind, track.target, track.keys);
}

template <class File>
void exchange(File& file, SkeletonAttachmentKey& key) {
    exchangeAll(file, key.time, key.slot, key.attachment);
}

template <class File>
void exchange(File& file, SkeletonOrderKey& key) {
    exchangeAll(file, key.time, key.slots);
}

template <class File>
void exchange(File& file, SkeletonAnimation& animation) {
    exchangeAll(file, animation.name, animation.duration, animation.tracks, animation.attachments,
                animation.orders);
}

// The list grows item by item: a damaged count ends with the file and never asks for much memory.
template <class File, class T>
void exchange(File& file, std::vector<T>& items) {
    int count = items.size();
    exchange(file, count);
    // A count of a billion with ten bytes left stops at the first item that cannot be read
    // completely. That item stays in the list half filled, but readSkeleton then discards
    // everything.
    for (int i = 0; i < count && file.good(); ++i) {
        // Adds items only when reading into a shorter list; a Writer's count is the list's own
        // size.
        if (i == static_cast<int>(items.size())) items.emplace_back();
        exchange(file, items[i]);
    }
}

template <class File>
void exchange(File& file, SkeletonData& data) {
    exchangeAll(file, data.bones, data.slots, data.skins, data.animations);
}

template <class T>
bool pointsInto(int index, const std::vector<T>& items) {
    return index >= 0 && index < static_cast<int>(items.size());
}

template <class... Floats>
bool areFinite(Floats... values) {
    return (std::isfinite(values) && ...);
}

// Starting from 0 refuses negative times, while equal times may follow each other: 0, 0.5, 0.5, 1
// passes for a duration of 1, but 0.5, 0.2 does not.
template <class Key>
bool risesWithin(const std::vector<Key>& keys, float duration) {
    float last = 0;
    for (const Key& key : keys) {
        if (!(key.time >= last && key.time <= duration)) return false;  // also refuses what is no number
        last = key.time;
    }
    return true;
}

// With x1 and x2 between 0 and 1, time never runs backwards along the curve, so each time has one
// progress; y may overshoot. The comparisons in isShare already fail for NaN, so only y needs the
// check for finite numbers. Linear and stepped curves have to pass as well.
bool isSound(const SkeletonCurve& curve) {
    const auto isShare = [](float x) { return x >= 0 && x <= 1; };
    return curve.kind <= SkeletonCurve::Kind::Bezier && isShare(curve.x1) && isShare(curve.x2) &&
           areFinite(curve.y1, curve.y2);
}

bool isSound(const SkeletonTrack& track, const SkeletonData& data) {
    // The kind comes first because it decides which list the target points into. Color has to
    // remain the last kind for this comparison to hold. An empty track is refused, so a first key
    // always exists.
    if (track.kind > SkeletonTrack::Kind::Color || track.keys.empty()) return false;
    const bool ofSlot = track.kind == SkeletonTrack::Kind::Color;
    if (ofSlot ? !pointsInto(track.target, data.slots) : !pointsInto(track.target, data.bones)) return false;
    return std::ranges::all_of(track.keys, [](const SkeletonKey& key) {
        return isSound(key.curve) &&
               std::ranges::all_of(key.values, [](float value) { return std::isfinite(value); });
    });
}

// Every slot once.
bool isOrder(const std::vector<int>& order, const std::vector<SkeletonSlot>& slots) {
    if (order.empty()) return true;
    std::vector<bool> seen(slots.size());
    for (const int slot : order) {
        if (!pointsInto(slot, slots) || seen[slot]) return false;
        seen[slot] = true;
    }
    // The loop has ruled out repeats and wrong indices, so an equal size means that no slot is
    // absent. With three slots {2, 0, 1} passes, {2, 2, 0} fails in the loop and {2, 0} fails
    // here.
    return order.size() == slots.size();
}

bool isSound(const SkeletonAnimation& animation, const SkeletonData& data) {
    if (!areFinite(animation.duration) || !risesWithin(animation.attachments, animation.duration) ||
        !risesWithin(animation.orders, animation.duration))
        return false;
    for (const SkeletonTrack& track : animation.tracks)
        if (!isSound(track, data) || !risesWithin(track.keys, animation.duration)) return false;
    // The attachment's name is not checked: Skeleton::init turns an unknown one into none.
    for (const SkeletonAttachmentKey& key : animation.attachments)
        if (!pointsInto(key.slot, data.slots)) return false;
    return std::ranges::all_of(animation.orders,
                               [&](const SkeletonOrderKey& key) { return isOrder(key.slots, data.slots); });
}

// The name of the first thing that is wrong, or nothing.
std::string findFault(const SkeletonData& data) {
    // Skeleton falls back to the first skin, so there must be one.
    if (data.bones.empty() || data.skins.empty()) return "no bones or no skins";
    for (int i = 0; const SkeletonBone& bone : data.bones) {
        // The first bone must have parent -1 and each later one an earlier bone: bone 2 may hang
        // on 0 or 1. This rules out cycles and second roots, and one pass in list order meets
        // every parent before its children.
        if (bone.parent < (i == 0 ? -1 : 0) || bone.parent >= i) return "parent of bone " + bone.name;
        if (!areFinite(bone.x, bone.y, bone.rotation, bone.scaleX, bone.scaleY)) return "bone " + bone.name;
        ++i;
    }
    for (const SkeletonSlot& slot : data.slots)
        if (!pointsInto(slot.bone, data.bones)) return "bone of slot " + slot.name;
    for (const SkeletonSkin& skin : data.skins)
        for (const SkeletonAttachment& picture : skin.attachments)
            if (!pointsInto(picture.slot, data.slots) ||
                !areFinite(picture.x, picture.y, picture.rotation, picture.width, picture.height))
                return "attachment " + picture.name + " of skin " + skin.name;
    for (const SkeletonAnimation& animation : data.animations)
        if (!isSound(animation, data)) return "animation " + animation.name;
    return {};
}

}  // namespace

std::string writeSkeleton(const SkeletonData& data) {
    Writer file;
    file.bytes = kMark;
    int version = kVersion;
    SkeletonData copy = data;  // the shared description of the members works on changeable ones
    exchangeAll(file, version, copy);
    // The move is explicit because a member of a local object would otherwise be copied on return.
    return std::move(file.bytes);
}

// Leaves `problem` untouched on success.
std::optional<SkeletonData> readSkeleton(std::string_view bytes, std::string& problem) {
    const auto refuse = [&problem](std::string why) {
        problem = std::move(why);
        return std::nullopt;
    };
    if (!bytes.starts_with(kMark)) return refuse("no skeleton file");
    Reader file(bytes.substr(kMark.size()));
    int version = 0;
    exchange(file, version);
    // Checked before the data, whose layout is known only for this version. A file that ends
    // inside the number leaves it at 0 and is refused here too.
    if (version != kVersion) return refuse("unknown version " + std::to_string(version));
    SkeletonData data;
    exchange(file, data);
    // Left-over bytes count as damage too: they reveal a count that is too small, which the Reader
    // alone would not notice.
    if (!file.good() || !file.atEnd()) return refuse("the file's length does not fit its content");
    const std::string fault = findFault(data);
    if (!fault.empty()) return refuse("wrong numbers: " + fault);
    return data;
}

}  // namespace engine

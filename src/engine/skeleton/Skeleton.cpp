/*
 * Turns an atlas list and a skeleton file into tables that are read by index while drawing. The
 * create functions read and check a file, log what is wrong and return null; init then scales the
 * lengths, places the pictures and resolves attachment names to looks. Its order matters: lengths
 * are scaled before pictures are placed, and looks are numbered before rest poses and keys refer
 * to them. A look leads through skinLooks_ to an entry of pictures_.
 */
#include "engine/skeleton/Skeleton.h"

#include <algorithm>
#include <numbers>

#include "engine/base/Create.h"
#include "engine/base/Log.h"
#include "engine/draw/TextureCache.h"
#include "engine/files/Files.h"

namespace engine {
namespace {

template <class T>
int indexOf(const std::vector<T>& items, std::string_view name) {
    // The first match wins when a name occurs twice.
    const auto found = std::ranges::find(items, name, &T::name);
    return found == items.end() ? Skeleton::none : found - items.begin();
}

void report(std::string_view what, std::string_view file, std::string_view problem) {
    log(std::string(what).append(file).append(problem.empty() ? "" : ": ").append(problem));
}

}  // namespace

SkeletonAtlas* SkeletonAtlas::create(std::string_view file) {
    const std::optional<std::string> list = Files::shared().read(file);
    std::string problem;
    std::optional<Sheet> sheet = list ? readSheet(*list, problem) : std::nullopt;
    if (!sheet) {
        report(list ? "Damaged atlas: " : "Missing atlas: ", file, problem);
        return nullptr;
    }
    // Without a slash, rfind gives npos, and npos + 1 wraps to 0, so the folder is empty.
    // "ui/hero.atlas" gives "ui/".
    const std::string folder(file.substr(0, file.rfind('/') + 1));
    Texture* texture = TextureCache::shared().load(folder + sheet->texture);
    return texture ? engine::create<SkeletonAtlas>(std::move(*sheet), texture) : nullptr;
}

bool SkeletonAtlas::init(Sheet sheet, Texture* texture) {
    sheet_ = std::move(sheet);
    texture_ = texture;
    return true;
}

Skeleton* Skeleton::create(SkeletonAtlas* atlas, std::string_view file, float scale) {
    if (!atlas) return nullptr;
    const std::optional<std::string> bytes = Files::shared().read(file);
    std::string problem;
    std::optional<SkeletonData> data = bytes ? readSkeleton(*bytes, problem) : std::nullopt;
    if (!data) {
        report(bytes ? "Damaged skeleton: " : "Missing skeleton: ", file, problem);
        return nullptr;
    }
    return engine::create<Skeleton>(atlas, std::move(*data), scale);
}

bool Skeleton::init(SkeletonAtlas* atlas, SkeletonData data, float scale) {
    atlas_ = atlas;
    data_ = std::move(data);
    // Must come before place, which computes the corners from these lengths.
    scaleLengths(scale);

    skinLooks_.resize(data_.skins.size());
    for (std::size_t skin = 0; skin < data_.skins.size(); ++skin) {
        for (const SkeletonAttachment& attachment : data_.skins[skin].attachments) {
            const auto& frames = atlas->getSheet().frames;
            const auto frame = std::ranges::find(frames, attachment.region, &SheetFrame::name);
            // Only this attachment is left out; the skeleton still loads. Its skin can still get
            // the first skin's picture for the same look below.
            if (frame == frames.end()) {
                report("Missing region of a skeleton: ", attachment.region, {});
                continue;
            }
            int look = findLook(attachment.slot, attachment.name);
            if (look == none) {
                look = looks_.size();
                // The look keeps a view of the name inside data_, so the attachments must not
                // change from here on.
                looks_.emplace_back(attachment.slot, attachment.name);
            }
            auto& looks = skinLooks_[skin];
            // The row grows only as far as the looks known so far, with gaps set to none. If the
            // first skin has looks 0 and 1 and the second only look 2, their rows are {0, 1} and
            // {none, none, 2}.
            looks.resize(std::max(looks.size(), looks_.size()), none);
            looks[look] = pictures_.size();
            pictures_.push_back(place(attachment, *frame));
        }
    }
    // The first skin's row gets its full length first, so the others can read any look from it. In
    // the example above the rows become {0, 1, none} and {0, 1, 2}.
    for (auto& looks : skinLooks_) {
        looks.resize(looks_.size(), none);
        for (std::size_t look = 0; look < looks.size(); ++look)
            if (looks[look] == none) looks[look] = skinLooks_.front()[look];
    }

    // A name that no skin has a picture for gives none, and the slot then shows nothing.
    for (int slot = 0; const SkeletonSlot& each : data_.slots)
        restLooks_.push_back(findLook(slot++, each.attachment));
    // One row for each animation, in the order of data_.animations; getLook relies on that.
    for (const SkeletonAnimation& animation : data_.animations) {
        std::vector<int>& looks = keyLooks_.emplace_back();
        for (const SkeletonAttachmentKey& key : animation.attachments)
            looks.push_back(findLook(key.slot, key.attachment));
    }
    return true;
}

// Angles, scale factors and colours are no lengths and stay as they are, so of the tracks only
// Translate is touched. The change is made in place and would add up if repeated.
void Skeleton::scaleLengths(float scale) {
    for (SkeletonBone& bone : data_.bones) bone.x *= scale, bone.y *= scale;
    for (SkeletonSkin& skin : data_.skins)
        for (SkeletonAttachment& picture : skin.attachments)
            for (float* length : {&picture.x, &picture.y, &picture.width, &picture.height}) *length *= scale;
    for (SkeletonAnimation& animation : data_.animations)
        for (SkeletonTrack& track : animation.tracks)
            if (track.kind == SkeletonTrack::Kind::Translate)
                for (SkeletonKey& key : track.keys) key.values[0] *= scale, key.values[1] *= scale;
}

Skeleton::Picture Skeleton::place(const SkeletonAttachment& attachment, const SheetFrame& frame) const {
    // The trimmed part of the region, measured from its middle.
    const float unitX = attachment.width / std::max(frame.fullWidth, 1);
    // The lower bound of 1 avoids a division by zero for an empty frame. A 100 units wide
    // attachment on a 50 pixels wide region has 2 units a pixel; with 10 pixels trimmed on the
    // left and 20 kept, it reaches from 20 - 50 = -30 to 10.
    const float unitY = attachment.height / std::max(frame.fullHeight, 1);
    const float left = frame.left * unitX - attachment.width / 2;
    // Counted down from the upper edge, because frame.top grows downwards while bone space has y
    // upwards.
    const float top = attachment.height / 2 - frame.top * unitY;
    const float right = left + frame.width * unitX;
    const float bottom = top - frame.height * unitY;

    const float angle = attachment.rotation * std::numbers::pi_v<float> / 180;
    const float cosine = std::cos(angle), sine = std::sin(angle);
    // Turns the picture about its own middle, then moves that middle to its place on the bone.
    const Transform toBone{cosine, sine, -sine, cosine, attachment.x, attachment.y};

    const Sheet& sheet = atlas_->getSheet();
    const float u = frame.x / static_cast<float>(sheet.width);
    const float v = frame.y / static_cast<float>(sheet.height);
    const float u2 = u + frame.textureWidth() / static_cast<float>(sheet.width);
    const float v2 = v + frame.textureHeight() / static_cast<float>(sheet.height);

    Picture picture;
    // Lower left, lower right, upper left, upper right. The texture coordinates below pair with
    // the corners by index, so both orders have to change together.
    picture.corners = {toBone.apply(Vec2{left, bottom}), toBone.apply(Vec2{right, bottom}),
                       toBone.apply(Vec2{left, top}), toBone.apply(Vec2{right, top})};
    // Turned clockwise, the picture's left edge is the upper one of the texture.
    if (frame.rotated) picture.texCoords = {Vec2{u, v}, Vec2{u, v2}, Vec2{u2, v}, Vec2{u2, v2}};
    else picture.texCoords = {Vec2{u, v2}, Vec2{u2, v2}, Vec2{u, v}, Vec2{u2, v}};
    return picture;
}

int Skeleton::findBone(std::string_view name) const { return indexOf(data_.bones, name); }
int Skeleton::findSlot(std::string_view name) const { return indexOf(data_.slots, name); }
int Skeleton::findSkin(std::string_view name) const { return indexOf(data_.skins, name); }

const SkeletonAnimation* Skeleton::findAnimation(std::string_view name) const {
    const int index = indexOf(data_.animations, name);
    // Points into data_, so it is valid only as long as this skeleton lives.
    return index == none ? nullptr : &data_.animations[index];
}

int Skeleton::findLook(int slot, std::string_view name) const {
    const auto found = std::ranges::find(looks_, Look(slot, name));
    return found == looks_.end() ? none : found - looks_.begin();
}

int Skeleton::getLook(const SkeletonAnimation& animation, std::size_t attachmentKey) const {
    // The index comes from the address: the animation must be the element of this skeleton's own
    // list, as findAnimation returns it, not a copy.
    return keyLooks_[&animation - data_.animations.data()][attachmentKey];
}

// There are two ways to show nothing: the slot has no look, or neither this skin nor the first has
// a picture for it. The skin must be a real index, not the none of findSkin.
const Skeleton::Picture* Skeleton::getPicture(int skin, int look) const {
    if (look == none) return nullptr;
    const int picture = skinLooks_[skin][look];
    return picture == none ? nullptr : &pictures_[picture];
}

}  // namespace engine

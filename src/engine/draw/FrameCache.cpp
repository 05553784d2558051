#include "engine/draw/FrameCache.h"

#include "engine/base/Log.h"
#include "engine/draw/SheetFormat.h"
#include "engine/draw/TextureCache.h"
#include "engine/files/Files.h"

namespace engine {
namespace {

SpriteFrame* makeFrame(const SheetFrame& frame, Texture* texture) {
    const auto points = [scale = texture->getContentScale()](int pixels) { return pixels / scale; };
    const Size size{points(frame.width), points(frame.height)},
        whole{points(frame.fullWidth), points(frame.fullHeight)};
    const Vec2 offset{points(frame.left) + size.width / 2 - whole.width / 2,
                      whole.height / 2 - points(frame.top) - size.height / 2};
    return SpriteFrame::create(texture, {points(frame.x), points(frame.y), size.width, size.height},
                               frame.rotated, offset, whole);
}

}  // namespace

FrameCache& FrameCache::shared() {
    static FrameCache* cache = new FrameCache;  // never destroyed: sprites may go at process end
    return *cache;
}

void FrameCache::addFrames(std::string_view list) {
    const std::optional<std::string> text = Files::shared().read(list);
    if (!text) return log("Sheet not found: " + std::string(list));
    std::string problem;
    const std::optional<Sheet> sheet = readSheet(*text, problem);
    if (!sheet) return log("Sheet cannot be read: " + std::string(list) + ": " + problem);

    // Known by the list's name as it was asked for, so that the texture can be removed by the same.
    const std::string folder(list.substr(0, list.rfind('/') + 1));
    const Ptr<Texture> texture = TextureCache::shared().load(folder + sheet->texture);
    if (!texture) return;
    removeFrames(list);
    Frames& frames = sheets_[std::string(list)];
    for (const SheetFrame& frame : sheet->frames) {
        frames.emplace_back(frame.name, makeFrame(frame, texture));
        frames_.insert(frame.name, frames.back().second);
    }
}

void FrameCache::removeFrames(std::string_view list) {
    const auto sheet = sheets_.extract(std::string(list));
    if (sheet.empty()) return;
    for (const auto& [name, frame] : sheet.mapped())
        if (frames_.find(name) == frame) frames_.erase(name);  // another sheet may have taken the name
}

}  // namespace engine

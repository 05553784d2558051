#pragma once

#include <array>
#include <string_view>

#include "engine/base/Geometry.h"
#include "engine/base/Ptr.h"
#include "engine/draw/SheetFormat.h"
#include "engine/draw/Texture.h"
#include "engine/skeleton/SkeletonFormat.h"

namespace engine {

// The pictures of a skeleton: their list and the one texture that it names.
class SkeletonAtlas : public Ref {
public:
    // Null when the list or its texture is missing or damaged.
    static SkeletonAtlas* create(std::string_view file);
    bool init(Sheet sheet, Texture* texture);

    const Sheet& getSheet() const { return sheet_; }
    Texture* getTexture() const { return texture_; }

private:
    Sheet sheet_;
    Ptr<Texture> texture_;
};

// What all nodes of one skeleton share. Every node retains it, so unloading a file never takes away what is
// shown.
class Skeleton : public Ref {
public:
    // A picture ready to draw: its corners in the space of its bone, in the order of Renderer::addQuad.
    struct Picture {
        std::array<Vec2, 4> corners;
        std::array<Vec2, 4> texCoords;
    };
    static constexpr int none = -1;

    // `scale` leads from design units to points. Null when the file is missing or damaged.
    static Skeleton* create(SkeletonAtlas* atlas, std::string_view file, float scale);
    bool init(SkeletonAtlas* atlas, SkeletonData data, float scale);

    const SkeletonData& getData() const { return data_; }  // lengths in points
    Texture* getTexture() const { return atlas_->getTexture(); }

    // Indices in the lists of the data, or none.
    int findBone(std::string_view name) const;
    int findSlot(std::string_view name) const;
    int findSkin(std::string_view name) const;
    const SkeletonAnimation* findAnimation(std::string_view name) const;  // null for an unknown one

    // A look is what a slot can be told to show: a pair of slot and attachment name, numbered over all skins.
    // Which picture that means depends on the skin.
    int getLookAtRest(int slot) const { return restLooks_[slot]; }
    int getLook(const SkeletonAnimation& animation, std::size_t attachmentKey) const;
    const Picture* getPicture(int skin, int look) const;  // null: nothing to show

private:
    using Look = std::pair<int, std::string_view>;

    void scaleLengths(float scale);
    int findLook(int slot, std::string_view name) const;
    Picture place(const SkeletonAttachment& attachment, const SheetFrame& frame) const;

    Ptr<SkeletonAtlas> atlas_;
    SkeletonData data_;
    std::vector<Look> looks_;
    std::vector<int> restLooks_;
    std::vector<std::vector<int>> keyLooks_;   // by animation and attachment key
    std::vector<std::vector<int>> skinLooks_;  // by skin and look: index of a picture
    std::vector<Picture> pictures_;
};

}  // namespace engine

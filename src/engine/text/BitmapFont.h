#pragma once

#include <map>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/Ptr.h"
#include "engine/draw/Texture.h"
#include "engine/text/Shaping.h"

namespace engine {

// A font of finished pictures: a `.fnt` text file and the textures that it names. Shared; its textures stay
// loaded as long as a label uses it.
class BitmapFont : public Ref {
public:
    struct Letter {
        Rect part;    // of the texture, in pixels from the upper left corner
        Vec2 offset;  // from the pen and the top of the line to the upper left corner, y downwards
        float advance = 0;
        std::size_t page = 0;
    };

    static BitmapFont* named(std::string_view file);  // null when the file or a texture is missing

    // Reads the description alone. False when it holds no letters or sizes that cannot be.
    bool parse(std::string_view text);

    float getPixelSize() const { return size_; }
    float getPointSize() const;
    float getAscent() const { return base_ / size_; }            // ems
    float getLineHeight() const { return lineHeight_ / size_; }  // ems
    const std::vector<std::string>& getPageFiles() const { return pageFiles_; }

    const Letter* find(char32_t letter) const;
    Texture* getTexture(std::size_t page) const {
        return page < textures_.size() ? textures_[page].get() : nullptr;
    }

    // A letter that the font lacks shows nothing and takes no room.
    void shape(std::u32string_view text, LineBreaking breaking, ShapedText& result) const;

private:
    bool init(std::string_view file);
    void readLine(std::string_view line);

    float size_ = 0, lineHeight_ = 0, base_ = 0;
    std::unordered_map<char32_t, Letter> letters_;
    std::map<std::pair<char32_t, char32_t>, float> kernings_;
    std::vector<std::string> pageFiles_;
    std::vector<Ptr<Texture>> textures_;
};

}  // namespace engine

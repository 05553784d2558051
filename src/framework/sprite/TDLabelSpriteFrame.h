#pragma once

#include <string>

#include "engine/scene/Node.h"
#include "engine/text/TextNode.h"

namespace engine {
class Sprite;
}

namespace tandrel2d {

// A text of pictures: the character 7 shows the frame prefix + second prefix + "7.png" of a loaded sheet.
// Characters without a frame leave a space. Lines start at the left, parted by line breaks.
class TDLabelSpriteFrame : public engine::Node, public engine::TextNode {
public:
    static TDLabelSpriteFrame* create(const std::string& text, const std::string& prefix,
                                      const std::string& secondPrefix = "") {
        return engine::create<TDLabelSpriteFrame>(text, prefix, secondPrefix);
    }
    bool init(const std::string& text, const std::string& prefix) { return init(text, prefix, ""); }
    bool init(const std::string& text, const std::string& prefix, const std::string& secondPrefix);

    void setString(const std::string& text) override;
    const std::string& getString() const override { return text_; }

    void setCharacterOffset(engine::Vec2 offset);  // gaps between characters and between lines
    void setIgnoreSpaceCharacter(bool ignore);
    bool getIgnoreSpaceCharacter() const { return ignoreSpaces_; }
    // 0: as wide as the widest character before it in its line.
    void setSpaceCharacterWidth(float width);
    float getSpaceCharacterWidth() const { return spaceWidth_; }
    void setPerfectWidth(float width);  // shrinks what is wider; 0: no limit
    void setPrefixString(const std::string& prefix);
    const std::string& getPrefixString() const { return prefix_; }

protected:
    void updateContent();
    void createContent();

private:
    using engine::Node::init;

    engine::Sprite* showCharacter(int index, const std::string& character);
    void fitWidth();

    std::string text_, prefix_, secondPrefix_;
    std::u32string characters_;
    engine::Vec2 characterOffset_;
    bool ignoreSpaces_ = false;
    float spaceWidth_ = 0, perfectWidth_ = 0;
    engine::Ptr<engine::Node> glyphs_;  // one sprite a character, tagged with its index
};

}  // namespace tandrel2d

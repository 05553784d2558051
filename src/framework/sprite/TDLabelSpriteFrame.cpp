#include "framework/sprite/TDLabelSpriteFrame.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "engine/draw/FrameCache.h"
#include "engine/draw/Sprite.h"
#include "framework/value/TDNumber.h"

namespace tandrel2d {

using engine::Sprite;

bool TDLabelSpriteFrame::init(const std::string& text, const std::string& prefix,
                              const std::string& secondPrefix) {
    if (!Node::init()) return false;
    glyphs_ = Node::create();
    if (!glyphs_) return false;
    addChild(glyphs_);
    setAnchorPoint({0.5f, 0.5f});
    setCascadeColorEnabled(true);
    glyphs_->setCascadeColorEnabled(true);
    prefix_ = prefix;
    secondPrefix_ = secondPrefix;
    setString(text);
    return true;
}

void TDLabelSpriteFrame::setString(const std::string& text) {
    if (text == text_) return;
    text_ = text;
    if (auto characters = engine::toCodePoints(text)) characters_ = std::move(*characters);
    updateContent();
}

void TDLabelSpriteFrame::setPrefixString(const std::string& prefix) {
    if (prefix == prefix_) return;
    prefix_ = prefix;
    updateContent();
}

void TDLabelSpriteFrame::setCharacterOffset(engine::Vec2 offset) {
    if (offset == characterOffset_) return;
    characterOffset_ = offset;
    updateContent();
}

void TDLabelSpriteFrame::setIgnoreSpaceCharacter(bool ignore) {
    if (ignore == ignoreSpaces_) return;
    ignoreSpaces_ = ignore;
    updateContent();
}

void TDLabelSpriteFrame::setSpaceCharacterWidth(float width) {
    if (TDNumber::isFloatEqual(width, spaceWidth_)) return;
    spaceWidth_ = width;
    updateContent();
}

void TDLabelSpriteFrame::setPerfectWidth(float width) {
    perfectWidth_ = width;
    fitWidth();
}

void TDLabelSpriteFrame::fitWidth() {
    if (perfectWidth_ <= 0) return;
    const float width = getContentSize().width;
    setScale(width > 0 ? std::min(perfectWidth_ / width, 1.0f) : 1);
}

void TDLabelSpriteFrame::updateContent() {
    for (Node* glyph : glyphs_->getChildren()) glyph->setVisible(false);
    createContent();
    fitWidth();
}

// The sprite of an earlier text is used again. Null without a frame.
Sprite* TDLabelSpriteFrame::showCharacter(int index, const std::string& character) {
    engine::SpriteFrame* frame =
        engine::FrameCache::shared().find(prefix_ + secondPrefix_ + character + ".png");
    if (!frame) return nullptr;
    auto* sprite = dynamic_cast<Sprite*>(glyphs_->getChildByTag(index));
    if (sprite) {
        sprite->setSpriteFrame(frame);
        sprite->setVisible(true);
        sprite->setOpacity(255);
    } else {
        sprite = Sprite::createWithSpriteFrame(frame);
        if (!sprite) return nullptr;
        sprite->setAnchorPoint({0, 0});
        glyphs_->addChild(sprite, 0, index);
    }
    return sprite;
}

void TDLabelSpriteFrame::createContent() {
    if (characters_.empty()) return setContentSize(engine::Size::zero);

    struct Line {
        float pen = 0, width = 0, tallest = 0, widest = 0;
    } line;
    float baseline = 0, width = 0, firstHeight = -1;
    for (std::size_t i = 0; i < characters_.size(); ++i) {
        if (characters_[i] == U'\n') {
            width = std::max(width, line.width);
            if (firstHeight < 0) firstHeight = line.tallest;
            baseline -= line.tallest + characterOffset_.y;
            line = {};
            continue;
        }
        const auto character = engine::toUtf8({&characters_[i], 1});
        if (!character) continue;
        Sprite* glyph = characters_[i] == U' ' ? nullptr : showCharacter(i, *character);
        if (glyph) {
            const engine::Size size = glyph->getContentSize();
            glyph->setPosition(line.pen, baseline);
            line.tallest = std::max(line.tallest, size.height);
            line.widest = std::max(line.widest, size.width);
            line.width = line.pen + size.width;
            line.pen = line.width + characterOffset_.x;
        } else if (!ignoreSpaces_) {
            const float space = spaceWidth_ > 0 ? spaceWidth_ : line.widest;
            line.pen += space;
            line.width += space;
        }
    }
    if (firstHeight < 0) firstHeight = line.tallest;
    const float height = firstHeight - baseline;
    glyphs_->setPositionY(height - firstHeight);
    setContentSize({std::max(width, line.width), height});
}

}  // namespace tandrel2d

#pragma once

#include <string_view>

#include "engine/draw/Renderer.h"
#include "engine/draw/SpriteFrame.h"
#include "engine/scene/Node.h"

namespace engine {

// A picture in the scene. The init functions answer false for a missing file, texture or frame; the same object can
// then be initialised again, also as an empty sprite, which has no size and draws nothing.
class Sprite : public Node {
public:
    static Sprite* create();
    static Sprite* create(std::string_view file);
    static Sprite* createWithTexture(Texture* texture);
    static Sprite* createWithSpriteFrame(SpriteFrame* frame);
    static Sprite* createWithSpriteFrameName(std::string_view name);

    bool init() override;
    virtual bool initWithFile(std::string_view file);
    virtual bool initWithFile(std::string_view file, const Rect& rect);
    virtual bool initWithTexture(Texture* texture);
    virtual bool initWithTexture(Texture* texture, const Rect& rect, bool rotated = false);
    virtual bool initWithSpriteFrame(SpriteFrame* frame);
    virtual bool initWithSpriteFrameName(std::string_view name);

    // A missing name or frame keeps the picture that is shown.
    virtual void setSpriteFrame(SpriteFrame* frame);
    virtual void setSpriteFrame(std::string_view name);
    SpriteFrame* getSpriteFrame() const { return frame_; }
    bool isShowing(const SpriteFrame* frame) const;

    Texture* getTexture() const { return texture_; }
    virtual void setTexture(Texture* texture);
    Rect getTextureRect() const { return rect_; }
    virtual void setTextureRect(const Rect& rect, bool rotated, Size untrimmedSize);

    bool isFlippedX() const { return flippedX_; }
    bool isFlippedY() const { return flippedY_; }
    void setFlippedX(bool flipped);
    void setFlippedY(bool flipped);

    Blend getBlend() const { return blend_; }
    void setBlend(Blend blend) { blend_ = blend; }
    Program* getProgram() const;  // the standard one unless set
    void setProgram(Program* program);
    ProgramState* getProgramState() const;
    void setProgramState(ProgramState* state);  // uniform values of this node alone

    void draw(Renderer& renderer, const Transform& transform, uint32_t flags) override;

protected:
    Ptr<Texture> texture_;
    Ptr<SpriteFrame> frame_;
    Rect rect_;
    bool rotated_ = false;
    Vec2 offset_;
    bool flippedX_ = false, flippedY_ = false;
    Blend blend_;
    Ptr<Program> program_;
    Ptr<ProgramState> programState_;
};

}  // namespace engine

#pragma once

#include "engine/draw/Sprite.h"

namespace engine {

// A picture that is cut into nine parts, so that it can take any size: corners keep theirs, edges stretch one
// way, the centre both ways. The centre is given in points from the upper left corner of the untrimmed
// picture; a zero rectangle stands for the middle 4 x 4.
//
// Until a preferred size is set it has the picture's own. Below the size of the corners these shrink.
class NineSlice : public Sprite {
public:
    static NineSlice* create();
    static NineSlice* create(const Rect& centre, std::string_view file);
    static NineSlice* createWithTexture(Texture* texture, const Rect& rect, const Rect& centre);
    static NineSlice* createWithSpriteFrame(SpriteFrame* frame, const Rect& centre = {});
    static NineSlice* createWithSpriteFrameName(std::string_view name, const Rect& centre = {});

    using Sprite::initWithFile;
    using Sprite::initWithSpriteFrame;
    using Sprite::initWithSpriteFrameName;
    using Sprite::initWithTexture;
    bool initWithFile(const Rect& centre, std::string_view file);
    bool initWithTexture(Texture* texture, const Rect& rect, const Rect& centre);
    bool initWithSpriteFrame(SpriteFrame* frame, const Rect& centre);
    bool initWithSpriteFrameName(std::string_view name, const Rect& centre);

    void setCentre(const Rect& centre);

    // The content size from now on, whatever picture is shown.
    void setPreferredSize(const Size& size);

protected:
    void pictureChanged(Size size) override;
    void buildMesh() const override;

private:
    Rect centre_;
    bool hasPreferredSize_ = false;
};

}  // namespace engine

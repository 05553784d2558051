#pragma once

#include <string>
#include <string_view>

#include "engine/base/Create.h"
#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"

namespace engine {

// The window's drawing surface and how the scene fits on it: the whole design area is shown, scaled uniformly
// and centred, never cropped. Frame sizes are in pixels of the surface, all else in points.
class View : public Ref {
public:
    // Takes the frame size from the host's window. A title is all that a phone's view needs.
    static View* create(std::string_view title);
    static constexpr Size defaultDesignSize{480, 2560.0f / 3};  // until the game fits its own
    bool init(std::string_view title);

    const std::string& getTitle() const { return title_; }
    Size getFrameSize() const { return frameSize_; }
    void setFrameSize(Size pixels);  // a side of 0 (minimised) keeps the last real size

    Size getDesignSize() const { return designSize_; }
    void setDesignSize(Size points);

    float getScale() const { return scale_; }           // frame pixels a point, the same on both axes
    Rect getViewportRect() const { return viewport_; }  // in frame pixels
    Rect getVisibleRect() const { return {Vec2{}, designSize_}; }

    Vec2 frameToWorld(Vec2 pixel) const;  // from the upper left corner of the frame, y downwards

    // The scissor test as it is really in force; game code also switches it directly.
    bool isScissorEnabled() const;
    Rect getScissorRect() const;  // points
    void setScissorRect(const Rect& rect);

private:
    void fit();

    std::string title_;
    Size frameSize_, designSize_ = defaultDesignSize;
    float scale_ = 1;
    Rect viewport_;
};

}  // namespace engine

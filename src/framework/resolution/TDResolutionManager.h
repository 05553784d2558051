#pragma once

#include <string>

#include "engine/base/Vector.h"
#include "framework/resolution/TDResolution.h"

namespace tandrel2d {

// Decides which resolution type the screen is laid out as, and answers the questions that follow from it.
// Layouts are 480 points wide on the short side; the content scale leads from there to the pixels of the
// fitted definition. First used once the window's view exists; lives until the process ends.
class TDResolutionManager : public engine::Ref {
public:
    static TDResolutionManager* sharedInstance();
    TDResolutionManager();

    static bool isLandscapeOrientation();
    static engine::Vector<TDResolution*> getDefaultSupportResolutions();

    TDResolutionType getResolutionType() const { return type_; }
    // Its aspect class, 1 to 7.
    TDResolutionType getFitResolutionType() const { return getFitResolutionType(type_); }
    float getFitContentScale() const { return contentScale_; }
    TDDefinitionType getDefinition() const { return TDResolution::getDefinition(type_); }
    std::string getDefinitionName() const;  // "720P"

    static TDResolutionType getFitResolutionType(TDResolutionType type);
    static float getFitContentScale(TDResolutionType type);
    static float getFitContentScale(TDDefinitionType definition);
    // How much larger full-screen art drawn for a definition must be shown; without one, art of 720 pixels.
    float getFitBackgroundNodeScale() const;
    float getFitBackgroundNodeScale(TDDefinitionType definition) const;

    // The part of the window that no cut-out covers, and its distances from the window's edges.
    static engine::Rect getSafeWinRect();
    static float getSafeTopEdge();
    static float getSafeBottomEdge();
    static float getSafeLeftEdge();
    static float getSafeRightEdge();
    static float getSafeLeftRightMaxEdge();

    const engine::Vector<TDResolution*>& getSupportResolutions() const { return supported_; }
    void setSupportResolutions(const engine::Vector<TDResolution*>& resolutions);
    void addSupportResolution(TDResolution* resolution);
    void addSupportResolutionType(TDResolutionType type);
    bool isSupportResolution(const TDResolution* resolution) const;
    bool isSupportResolutionType(TDResolutionType type) const;

    // The continuous layout lets the long side follow the screen between two aspect classes.
    bool isEnableContinuousLayout() const { return continuous_; }
    TDResolutionType getMinContinuousResolution() const { return minimum_; }
    TDResolutionType getMaxContinuousResolution() const { return maximum_; }
    void enableContinuousLayout(TDResolutionType minimum, TDResolutionType maximum, bool refit);
    void disableContinuousLayout(bool refit);

    // Lays out for a size other than the window's; the zero size ends this.
    void enableTestFrameSize(engine::Size size);
    engine::Size getEnableTestFrameSize() const { return testFrameSize_; }

    void fitResolution();
    void fitResolution(TDResolutionType type);

    engine::Size getSystemFrameSize() const;
    engine::Size getContinuousFrameSize() const;
    engine::Size getDesignResolutionSize() const;
    float getPortraitScreenRatio() const;

private:
    struct Bounds {
        float low, high;  // of the long side, in points
    };
    Bounds continuousBounds() const;
    void continuousFitResolution();
    void sparseFitResolution();

    TDResolutionType type_ = kResolution720x1280;
    float contentScale_ = 1;
    engine::Vector<TDResolution*> supported_;
    bool continuous_ = true;
    TDResolutionType minimum_ = kResolution480x640, maximum_ = kResolution480x1152;
    engine::Size testFrameSize_;
    engine::Size lastFrameSize_{720, 1280};  // stands in while a minimised or new window has no size
};

}  // namespace tandrel2d

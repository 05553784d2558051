#pragma once

#include <functional>
#include <string>

#include "engine/draw/ProgressTimer.h"
#include "framework/sprite/TDLabelSpriteFrame.h"
#include "ui/Scale9SpriteExt.h"

// What a bar is made of; every piece can be missing. Lengths are design units, but for the label's offset.
struct _ProgressOptions {
    std::string backgroundFrame{};  // as high as the frame
    std::string previewFrame{};     // shows how far the bar will come
    std::string barFrame{};         // stretches
    std::string timerFrame{};       // is uncovered
    std::string labelPrefix{};      // of the digits' frames
    engine::Size labelOffset{};     // between the digits, in points
    engine::Size contentSize{};     // without a background
    int backgroundWidth = 0;
    int barWidth = 0;  // of the full bar
    int labelWidth = 0;
    int minBarWidth = 0;  // of a bar that has begun
};

// A bar with its "3/10".
class ProgressNode : public engine::Node {
public:
    static ProgressNode* create(const _ProgressOptions& options) {
        return engine::create<ProgressNode>(options);
    }
    bool init(const _ProgressOptions& options);

    std::function<void()> didUpdateCallback;  // an animated change has ended

    // Both answer how many seconds the change takes.
    float updateProgress(int count, int target, bool animated);
    float updateProgress(float fraction, bool animated);
    void updatePreviewProgress(float fraction);
    Scale9SpriteExt* getPreviewProgressSprite() const { return preview_; }

    int getCount() const { return count_; }
    int getTarget() const { return target_; }
    float getProgress() const { return progress_; }

private:
    using engine::Node::init;

    float moveTo(float fraction, std::function<void()> done);
    bool isMovingTo(float fraction) const;
    void showCount(int count);
    void showFraction(float fraction);
    void onProgressChanged(float fraction);
    void didUpdateProgress();

    int count_ = 0, target_ = 0;
    float progress_ = 0;
    _ProgressOptions options_;
    engine::Ptr<Scale9SpriteExt> preview_, bar_;
    engine::Ptr<engine::ProgressTimer> timer_;
    engine::Ptr<tandrel2d::TDLabelSpriteFrame> label_;
};

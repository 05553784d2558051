#pragma once

#include "data/merge/MergeGuideManager.h"
#include "ui/AlertBoard.h"

class MergeGuideLayer;

// A window that explains itself with a guide.
class GuidedAlert : public AlertBoard {
public:
    using AlertBoard::AlertBoard;
    ~GuidedAlert() override;

protected:
    // On top of the window, which waits for its end. The caller names the controls that the steps need and
    // starts it. Null without a guide, and while one runs.
    MergeGuideLayer* addGuideLayer(MergeGuideData* guide);
    MergeGuideLayer* getGuideLayer() const { return guide_; }

private:
    void didEndGuide(MergeGuideID guideID);

    engine::Ptr<MergeGuideLayer> guide_;
    Hold guideHold_;
};

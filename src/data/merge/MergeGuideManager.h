#pragma once

#include <vector>

#include "common/SavedRecord.h"
#include "config/MergeGuideCfg.h"
#include "engine/base/Ptr.h"

// A guide that runs: which step it has reached, and what the player may touch.
class MergeGuideData : public engine::Ref {
public:
    static MergeGuideData* createWithID(MergeGuideID guideID);  // null without a file of steps

    MergeGuideData(MergeGuideID guideID, MergeGuideCfg* cfg) : guideID_(guideID), cfg_(cfg) {}

    MergeGuideID getGuideID() const { return guideID_; }
    MergeGuideCfg* getGuideCfg() const { return cfg_; }
    MergeGuideStepCfg* currentStepCfg() const { return cfg_->getGuideStepCfg(step_); }
    MergeGuideStepCfg* nextStepCfg();  // goes on; null at the end

    bool canTouchBeganAt(int row, int col) const;
    bool canTouchEndedAt(int row, int col) const;
    bool canTapToContinue() const { return currentStepCfg() && currentStepCfg()->isTapToContinue(); }
    bool isGuideMerge() const { return currentStepCfg() && currentStepCfg()->isGuideMerge(); }

private:
    MergeGuideID guideID_;
    engine::Ptr<MergeGuideCfg> cfg_;  // its own: the screens move its tiles
    int step_ = 0;
};

// Which guides the player has seen, and when each may start.
class MergeGuideManager : public SavedRecord {
public:
    static constexpr const char* kCoderKey_FinishedGuideIDs = "1";
    static constexpr const char* kCoderKey_ShowNewPlayerGuide = "2";

    MergeGuideManager();

    // The guide, when it may start now. Some moments pass: their guides then count as finished.
    MergeGuideData* checkGuide(MergeGuideID guideID);
    bool isGuideFinished(MergeGuideID guideID) const;
    void didFinishGuide(MergeGuideID guideID);
    bool checkBuildButtonGuide(MergeGuideID guideID);
    bool checkTaskAlertButtonGuide(MergeGuideID guideID);

    bool showNewPlayerGuide() const { return showNewPlayerGuide_; }
    void disableNewPlayerGuide();

    void encodeWithCoder(tandrel2d::TDCoder* coder) override;
    void initWithCoder(tandrel2d::TDCoder* coder) override;

private:
    enum class Answer { Later, Start, Missed };

    Answer ruleFor(MergeGuideID guideID) const;
    Answer buildStepRule(MergeGuideID guideID, int buildStep, bool endsWithLevels) const;
    bool checkBuildStep(MergeGuideID guideID, int buildStep, bool endsWithLevels);

    std::vector<MergeGuideID> finished_;
    bool showNewPlayerGuide_ = true;
};

#pragma once

#include <string>

#include "ui/LabelAnimated.h"

// What the main character says: her portrait beside a speech bubble.
class GuideInfoNode : public engine::Node {
public:
    static GuideInfoNode* create() { return engine::create<GuideInfoNode>(); }
    bool init() override;

    // Letters can come one after another. Marked parts stand between two '#'.
    void updateContent(const std::string& text, bool typing);
    void updateContent(const std::string& text, const std::string& highlight, bool typing);
    void stopUpdatingContent();  // all letters are there at once
    bool isUpdatingContent() const { return isUpdating_; }

private:
    void type();

    engine::Ptr<LabelAnimated> content_;
    bool isUpdating_ = false;
};

#include "debug/Gallery.h"
#include "debug/Shelf.h"
#include "merge/game/GuideInfoNode.h"

using namespace engine;

namespace {

constexpr float kRow = 520;
constexpr int kGuidesEach = 5;

// What the main character says in some guides, below one another. Not every number has a text.
Node* speeches(const std::vector<std::string>& keys) {
    Shelf* const shelf = Shelf::create();
    shelf->load("GuideNode/GuideNode");
    for (const std::string& key : keys) {
        const std::string speech = text("MergeGuide_" + key, kMergeTextFile);
        if (speech.empty()) continue;
        GuideInfoNode* const bubble = GuideInfoNode::create();
        bubble->updateContent(speech, false);
        shelf->row({bubble}, kRow);
    }
    return shelf;
}

GalleryEntry firstSteps(int first) {
    return {"Guides" + std::to_string(first), [first] {
                std::vector<std::string> keys;
                for (int i = 0; i < kGuidesEach; ++i) keys.push_back(std::to_string(first + i) + "_1");
                return speeches(keys);
            }};
}

}  // namespace

std::vector<GalleryEntry> Gallery::guides() {
    return {
        firstSteps(1),
        firstSteps(6),
        firstSteps(11),
        firstSteps(16),
        firstSteps(21),
        firstSteps(26),
        firstSteps(31),
        firstSteps(36),
        firstSteps(41),
        firstSteps(46),
        {"GuidesEnergyBoostX2",
         [] {
             return speeches({"53_1", "53_2", "53_3"});
         }},
        {"GuidesEnergyBoostX4",
         [] {
             return speeches({"54_1", "54_2", "54_3"});
         }},
    };
}

#include "merge/iteminfo/CookHelpAlert.h"

using namespace engine;

namespace {

constexpr uint8_t kShadow = 242;  // hides the recipe below, whose text would run into ours

constexpr TextLook kBubble{.size = 54, .color = 0xa85034ff};

void addHand(Node* tip, Vec2 at) { put(tip, frame("Common/hand.png"), anchor::middle, at)->setScale(0.58f); }

}  // namespace

CookHelpAlert::CookHelpAlert() : StagedAlert(3240, {"MergeLayer/Alert/CookHelpAlert", kStepsSheet}) {
    look_.shadow = kShadow;
}

bool CookHelpAlert::createView() {
    if (!StagedAlert::createView()) return false;
    stage(frame("CookHelpAlert/titleBg.png"), {0, 1340});
    stageTitle(text("CookHelpAlert.Title", kMergeTextFile), 1340);

    Node* const cook = picture("MergeLayer/Alert/CookTip_2.webp");
    SpriteExt* const bubble = put(cook, frame("CookHelpAlert/bubble.png"), anchor::middle, {208, 155});
    put(bubble, label(text("RestaurantHelp.Cook", kMergeTextFile), kBubble, {170}), anchor::middle, {0, 18});
    addHand(cook, {262, 66});
    Node* const serve = picture("MergeLayer/Alert/CookTip_3.webp");
    addHand(serve, {-51, -120});
    const auto words = [](const char* key) { return text(key, kMergeTextFile); };
    stageSteps({{{picture("MergeLayer/Alert/CookTip_1.webp"), words("CookHelpAlert.Tip1")},
                 {cook, words("CookHelpAlert.Tip2")},
                 {serve, words("CookHelpAlert.Tip3")}}},
               -40);
    stageTapToContinue(style::tapHint, -1414);
    return true;
}

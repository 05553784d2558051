#include "merge/iteminfo/CookHelpAlert.h"

using namespace engine;

namespace {

constexpr uint8_t kShadow = 242;  // hides the recipe below, whose text would run into ours

constexpr const char* kArrow = "RestaurantHelpAlert/arrow.png";
constexpr TextLook kTip = style::helpTip.sized(63);
constexpr TextLook kBubble{.size = 54, .color = 0xa85034ff};

LocalizedLabel* tipText(const char* key) { return label(text(key, kMergeTextFile), kTip, {875, 150}); }

void addHand(Node* tip, Vec2 at) { put(tip, frame("Common/hand.png"), anchor::middle, at)->setScale(0.58f); }

}  // namespace

CookHelpAlert::CookHelpAlert()
    : StagedAlert(3240, {"MergeLayer/Alert/CookHelpAlert",
                         "RestaurantLayer/RestaurantHelpAlert/RestaurantHelpAlert"}) {
    look_.shadow = kShadow;
}

bool CookHelpAlert::createView() {
    if (!StagedAlert::createView()) return false;
    stage(frame("CookHelpAlert/titleBg.png"), {0, 1340});
    stageTitle(text("CookHelpAlert.Title", kMergeTextFile), 1340);

    stage(tip("MergeLayer/Alert/CookTip_1.webp", {}, tipText("CookHelpAlert.Tip1"), {0, -295}), {-199, 866});
    stage(arrow(kArrow, -28), {380, 438});

    Node* const cook = stage(
        tip("MergeLayer/Alert/CookTip_2.webp", {}, tipText("CookHelpAlert.Tip2"), {0, -227}), {209, 31});
    addHand(cook, {325, -91});
    SpriteExt* const bubble = put(cook, frame("CookHelpAlert/bubble.png"), anchor::middle, {208, 155});
    put(bubble, label(text("RestaurantHelp.Cook", kMergeTextFile), kBubble, {170}), anchor::middle, {0, 18});
    stage(arrow(kArrow, 82), {366, -458});

    Node* const serve =
        stage(tip("MergeLayer/Alert/CookTip_3.webp", {}, tipText("CookHelpAlert.Tip3"), {0, -314}),
              {-205, -693}, 0.1f);
    addHand(serve, {-51, -120});
    stageTapToContinue(style::tapHint, -1414);
    return true;
}

#include "liveops/flambe/FireModeHelpAlert.h"

#include "liveops/flambe/FlambeClock.h"

using namespace engine;
using namespace tandrel2d;

// Places are measured from the middle of the page, heights within a tip from its foot.
struct FireModeHelpAlert::Tip {
    const char* text;
    const char* picture;
    Size size;
    Vec2 at;
    float textTop;
    Size textFit;
    float titleY = 0, clockY = 0;  // of the one that shows the fire
};

namespace {

constexpr TextLook kInfo{.size = 70, .color = 0xffb623ff, .outline = 0x872f00ff, .outlineWidth = 3};
constexpr TextLook kTip{.size = 70, .outline = 0xd65528ff, .outlineWidth = 3};
constexpr float kTipLineGap = -10;
constexpr float kTitleMargin = 35;  // on both sides, within the picture
constexpr int kSampleSeconds = 7199;

struct Arrow {
    Vec2 at;
    float rotation;
};
constexpr Arrow kArrows[] = {{{400, 320}, 0}, {{400, -580}, 65}, {{-400, -580}, 175}};

}  // namespace

FireModeHelpAlert::FireModeHelpAlert(bool isRelay)
    : StagedAlert(3000, {"MergeLayer/Alert/FireModeHelpAlert", FlambeClock::kSheet}), isRelay_(isRelay) {}

bool FireModeHelpAlert::createView() {
    static constexpr Tip kRelay[] = {
        {"Tip1", "1", {630, 730}, {0, 660}, 55, {600, 140}},
        {"Tip2Combo", "5", {550, 500}, {490, -80}, 40, {600, 150}, 245, 120},
        {"Tip3Combo", "7", {650, 700}, {0, -790}, 205, {700, 150}},
        {"Tip4Combo", "6", {735, 535}, {-420, -50}, 50, {700, 150}},
    };
    static constexpr Tip kFiveFires[] = {
        {"Tip1", "1", {630, 730}, {0, 660}, 55, {600, 140}},
        {"Tip2Fire", "2", {550, 500}, {490, -105}, 100, {600, 150}},
        {"Tip3Fire", "3", {650, 700}, {0, -720}, 70, {700, 150}, 405, 300},
        {"Tip4Fire", "4", {735, 535}, {-420, -50}, 110, {700, 150}},
    };
    if (!StagedAlert::createView()) return false;
    stageTitle(getTitle(), 1340);
    stage(label(text("FireModeHelpAlert.Info", kMergeTextFile), kInfo, {950, 180}), {0, 1130}, 0.1f);
    const Tip* const tips = isRelay_ ? kRelay : kFiveFires;
    stage(createTip(tips[0]), tips[0].at);
    for (int i = 0; i < 3; ++i) {
        stage(frame("FireModeHelpAlert/icon_arrow.png"), kArrows[i].at)->setRotation(kArrows[i].rotation);
        stage(createTip(tips[i + 1]), tips[i + 1].at);
    }
    stageTapToContinue(kTip.sized(86), -1265);
    return true;
}

Node* FireModeHelpAlert::createTip(const Tip& tip) {
    Node* const node = group(tip.size);
    put(node, picture(std::string("MergeLayer/Alert/FireModeTip_") + tip.picture + ".webp"), anchor::middle);
    if (tip.clockY > 0) addFire(node, tip);
    LocalizedLabel* const words =
        label(text(std::string("FireModeHelpAlert.") + tip.text, kMergeTextFile), kTip, tip.textFit);
    words->setLineKerning(design(kTipLineGap));
    put(node, words, anchor::bottom, {0, tip.textTop})->setAnchorPoint(anchor::top);
    return node;
}

void FireModeHelpAlert::addFire(Node* node, const Tip& tip) const {
    const TextLook look{.size = {120,
                                 {{kLanguageSimplifiedChinese, 100},
                                  {kLanguageTraditionalChinese, 100},
                                  {kLanguageKorean, 100},
                                  {kLanguageThai, 105}}},
                        .color = 0xfff045ff,
                        .outline = isRelay_ ? 0x2d56bdffu : 0xd81e03ffu,
                        .outlineWidth = 6};
    put(node, label(getTitle(), look, {tip.size.width - 2 * kTitleMargin}), anchor::bottom, {0, tip.titleY});
    FlambeClock* const clock = FlambeClock::create(isRelay_, 60, 3);
    clock->showSeconds(kSampleSeconds);
    put(node, clock, anchor::bottom, {0, tip.clockY});
}

std::string FireModeHelpAlert::getTitle() const {
    return text(isRelay_ ? "FireModeHelpAlert.Title1" : "FireModeHelpAlert.Title2", kMergeTextFile);
}

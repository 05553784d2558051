#include "liveops/leaderboard/LeaderboardHelpAlert.h"

#include "engine/action/Composite.h"
#include "engine/action/Easing.h"
#include "engine/action/InstantActions.h"
#include "engine/action/IntervalActions.h"
#include "ui/CommonItems.h"
#include "ui/Look.h"

using namespace engine;
using namespace tandrel2d;

namespace {

struct Tip {
    const char *picture, *text;
};
constexpr int kPages = 2, kTips = 3;
constexpr Tip kPageTips[kPages][kTips] = {
    {{"order_medal", "Medals"}, {"ranking", "Ranking"}, {"rewards", "RankRewards"}},
    {{"order_star", "Stars"}, {"tray", "Trays"}, {"rewards", "Rewards"}},
};

// From the lower left corner of a page.
constexpr Size kPage{1620, 1950};
constexpr float kPageY = 510;
struct Slot {
    Vec2 pictureAt, textAt;
    float textWidth;
};
constexpr Slot kSlots[kTips] = {
    {{520, 1590}, {440, 1255}, 700}, {{1160, 995}, {1130, 680}, 860}, {{500, 370}, {500, 170}, 880}};
constexpr float kTextHeight = 150;
constexpr float kSecondPageLift = 15;  // of the picture in the middle
constexpr Vec2 kArrows[] = {{1010, 1350}, {1010, 470}};

constexpr float kTitleY = 2660, kDotsY = 485, kDotPitch = 90, kButtonY = 245;
constexpr TextLook kText{.size = 70, .outline = 0x312414ff, .outlineWidth = 2};

constexpr float kFade = 0.25f, kFirstScale = 0.94f;

}  // namespace

LeaderboardHelpAlert::LeaderboardHelpAlert()
    : AlertBoard({.size = {1620, 2880}, .sheets = {"LiveOps/Leaderboard/LeaderboardHelpAlert"}}, None) {}

bool LeaderboardHelpAlert::createView() {
    if (!AlertBoard::createView()) return false;
    put(this, label(text("HowToPlay.title"), style::helpTitle, {1300}), anchor::bottom, {0, kTitleY});
    pages_ = TDScrollPageLayer::create(design(kPage), design(kPage), kPages);
    pages_->willMoveToPageCallback = [this](TDScrollPageLayer*, int page) { updatePageDots(page); };
    put(this, pages_.get(), anchor::bottomLeft, {0, kPageY})->setAnchorPoint(anchor::bottomLeft);
    for (int i = 0; i < kPages; ++i) {
        Node* const page = put(pages_.get(), createPage(i), anchor::bottomLeft, {kPage.width * i, 0});
        page->setAnchorPoint(anchor::bottomLeft);
        dots_[i] = put(this, frame("LeaderboardHelpAlert/dot.png"), anchor::bottom,
                       Vec2{0, kDotsY} + centredPlace(i, kPages, kPages, {kDotPitch, 0}));
    }
    updatePageDots(0);
    put(menu_.get(), CommonTitleItem::createWide(text("Common.OK"), onClick([this] { dismissAlert(); }), 700),
        anchor::bottom, {0, kButtonY});
    return true;
}

Node* LeaderboardHelpAlert::createPage(int index) {
    Node* const page = group(kPage);
    for (int i = 0; i < kTips; ++i) {
        const Tip& tip = kPageTips[index][i];
        const Slot& slot = kSlots[i];
        const float lift = index == 1 && i == 1 ? kSecondPageLift : 0;
        put(page, picture(std::string("LiveOps/Leaderboard/") + tip.picture + ".webp"), anchor::bottomLeft,
            slot.pictureAt + Vec2{0, lift});
        put(page,
            label(text(std::string("LeaderboardHelp.") + tip.text), kText, {slot.textWidth, kTextHeight}),
            anchor::bottomLeft, slot.textAt);
    }
    put(page, frame("LeaderboardHelpAlert/arrow.png"), anchor::bottomLeft, kArrows[0]);
    put(page, frame("LeaderboardHelpAlert/arrow.png"), anchor::bottomLeft, kArrows[1])->setFlippedX(true);
    return page;
}

void LeaderboardHelpAlert::updatePageDots(int page) {
    for (int i = 0; i < kPages; ++i)
        dots_[i]->setSpriteFrame(i == page ? "LeaderboardHelpAlert/dot_selected.png"
                                           : "LeaderboardHelpAlert/dot.png");
}

void LeaderboardHelpAlert::runShowAlertAction(Animation) {
    const float scale = alertContainerScale();
    showShadowLayer(true);
    layerContainer_->setScale(scale * kFirstScale);
    layerContainer_->setOpacity(0);
    layerContainer_->runAction(Sequence::create(
        Together::create(Ease::create(ScaleTo::create(kFade, scale), ease::sineOut), FadeTo::in(kFade)),
        Call::create([this] { showActionDone(); })));
}

void LeaderboardHelpAlert::runDismissAlertAction(Animation, bool done) {
    layerContainer_->runAction(Sequence::create(FadeTo::out(kFade), Call::create([this, done] {
                                                    if (done) dismissActionDone();
                                                })));
}

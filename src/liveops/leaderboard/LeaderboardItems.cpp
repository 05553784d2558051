#include "liveops/leaderboard/LeaderboardItems.h"

#include <algorithm>

#include "data/Current.h"
#include "data/merge/LeaderboardData.h"
#include "engine/action/Composite.h"
#include "engine/action/Easing.h"
#include "engine/action/IntervalActions.h"
#include "framework/view/Tell.h"
#include "ui/NodeUtil.h"

using namespace engine;
using namespace tandrel2d;
using current::leaderboard;

// Places are measured from the lower left corner.
struct LeaderboardEntryNode::Look {
    const char* background;
    float rankY;
    float medalScale;
    Vec2 medalAt;
    const char* digits;
    Vec2 countAt;
    float countWidth;
    float timeSize;
    uint32_t timeColor;
    float timeY;
};

namespace {

constexpr float kRankWidth = 65, kTimeX = 146, kTimeWidth = 215;
constexpr float kPulse = 1.21f, kPulseTime = 0.1f;

constexpr Size kPanelSize{320, 374};
constexpr Vec2 kCardAt{12, 0};

TDLabelSpriteFrame* digits(const char* kind, float width) {
    auto* const label = TDLabelSpriteFrame::create("", std::string("LeaderboardEntry/") + kind + "/");
    label->setPerfectWidth(design(width));
    return label;
}

}  // namespace

// --- The card ---

bool LeaderboardEntryNode::init(bool main) {
    static constexpr Look kMain{.background = "LeaderboardEntry/main.png",
                                .rankY = 202,
                                .medalScale = 0.3f,
                                .medalAt = {83, 112},
                                .digits = "MainMedals",
                                .countAt = {173, 112},
                                .countWidth = 125,
                                .timeSize = 55,
                                .timeColor = 0xac6231ff,
                                .timeY = 51};
    static constexpr Look kPanel{.background = "LeaderboardEntry/panel.png",
                                 .rankY = 222,
                                 .medalScale = 0.38f,
                                 .medalAt = {66, 103},
                                 .digits = "PanelMedals",
                                 .countAt = {181, 102},
                                 .countWidth = 155,
                                 .timeSize = 46,
                                 .timeColor = 0x863b0eff,
                                 .timeY = 50};
    look_ = main ? &kMain : &kPanel;
    sheet_.load("LiveOps/Leaderboard/LeaderboardEntry", kTextureWebp);
    SpriteExt* const background = frame(look_->background);
    setContentSize(background->getContentSize());
    put(this, background, anchor::middle);
    rank_ = put(this, digits("Rank", kRankWidth), anchor::bottom, {0, look_->rankY});
    medalIcon_ = put(this, frame("LeaderboardEntry/medal.png"), anchor::bottomLeft, look_->medalAt);
    medalIcon_->setScale(look_->medalScale);
    medals_ = put(this, digits(look_->digits, look_->countWidth), anchor::bottomLeft, look_->countAt);
    timer_ = put(this,
                 TimerLabel::create(
                     {.fontSize = look_->timeSize, .color = look_->timeColor, .width = design(kTimeWidth)}),
                 anchor::bottomLeft, {kTimeX, look_->timeY});
    updateEntry();
    return true;
}

void LeaderboardEntryNode::updateEntry() {
    const int seconds = leaderboard().getRemainSeconds();  // may end the round
    if (leaderboard().getRound() != collectRound_) {
        collectRound_ = leaderboard().getRound();
        pendingMedals_ = 0;
    }
    const int64_t medals = std::max<int64_t>(leaderboard().getMedals() - pendingMedals_, 0);
    const auto ranking = leaderboard().getRanking();
    const auto better = std::ranges::count_if(
        ranking, [medals](const auto& entry) { return entry.id > 0 && entry.medals > medals; });
    rank_->setString(std::to_string(leaderboard().isExpired() ? leaderboard().getFinalRank() : better + 1));
    medals_->setString(std::to_string(medals));
    seconds < 0 ? timer_->showNoNetwork() : timer_->updateTimerLabel(seconds);
}

Vec2 LeaderboardEntryNode::getCollectPosition() const { return NodeUtil::convertToWorldSpace(medalIcon_); }

void LeaderboardEntryNode::beginCollect(int medals) {
    if (leaderboard().getRound() != collectRound_) pendingMedals_ = 0;
    collectRound_ = leaderboard().getRound();
    pendingMedals_ += medals;
    updateEntry();
}

void LeaderboardEntryNode::finishCollect(int medals, int round) {
    if (round != leaderboard().getRound()) return;
    pendingMedals_ = std::max<int64_t>(pendingMedals_ - medals, 0);
    updateEntry();
    const auto zoom = [this](float factor, ease::Curve curve) {
        return Ease::create(ScaleTo::create(kPulseTime, look_->medalScale * factor), std::move(curve));
    };
    medalIcon_->stopAllActions();
    medalIcon_->setScale(look_->medalScale);
    medalIcon_->runAction(Sequence::create(zoom(kPulse, ease::sineOut), zoom(1, ease::sineIn)));
}

// --- The button ---

bool LeaderboardItem::init() {
    const Ptr<LeaderboardEntryNode> entry = LeaderboardEntryNode::create(true);
    const Size size = entry->getContentSize() * kDesignScale;
    if (!MainMenuItem::init({.button = SideButton::Leaderboard, .size = size})) return false;
    entry_ = put(this, entry.get(), anchor::middle);
    return true;
}

void LeaderboardItem::updateMenuItem() {
    if (entry_) entry_->updateEntry();  // none while the button is built
}

void LeaderboardItem::onEnter() {
    MainMenuItem::onEnter();
    updateMenuItem();
    schedule(&LeaderboardItem::tick, 1);
}

void LeaderboardItem::tick(float) {
    updateMenuItem();
    tell(tickCallback);
}

// --- The panel ---

LeaderboardPanel* LeaderboardPanel::create(const Callback& callback) {
    return createWith<LeaderboardPanel>([&](LeaderboardPanel& panel) { return panel.initPanel(callback); });
}

bool LeaderboardPanel::initPanel(const Callback& callback) {
    if (!MergeLiveOpsPanel::initPanel(kPanelLeaderboard, kPanelSize, callback)) return false;
    setZoomActionEnable(false);
    entry_ = put(this, LeaderboardEntryNode::create(false), anchor::bottomLeft, kCardAt);
    entry_->setAnchorPoint(anchor::bottomLeft);
    return true;
}

void LeaderboardPanel::updatePanel(bool) {
    entry_->updateEntry();
    const bool isExpired = leaderboard().isExpired(), hasEnded = isExpired && !isExpired_;
    isExpired_ = isExpired;
    if (hasEnded) tell(expiredCallback);
}

void LeaderboardPanel::onEnter() {
    MergeLiveOpsPanel::onEnter();
    updatePanel(false);
    schedule(&LeaderboardPanel::tick, 1);
}

void LeaderboardPanel::tick(float) {
    updatePanel(false);
    tell(tickCallback);
}

#include "liveops/leaderboard/LeaderboardAlert.h"

#include "config/MergeConfig.h"
#include "data/Current.h"
#include "liveops/leaderboard/LeaderboardHelpAlert.h"
#include "ui/ClaimRewardsLayer.h"
#include "ui/NodeUtil.h"
#include "ui/UISpineAnimation.h"

using namespace engine;
using namespace tandrel2d;
using current::leaderboard;

namespace {

// Places are measured from the lower left corner.
struct Place {
    Vec2 at;
    float scale;
};
constexpr Place kStars[] = {{{810, 2690}, 1},
                            {{620, 2660}, 0.76f},
                            {{1000, 2660}, 0.76f},
                            {{470, 2620}, 0.68f},
                            {{1150, 2620}, 0.68f}};

constexpr TextLook kTitle{
    .size = 110, .color = 0xfcff00ff, .outline = 0x990019ff, .shadow = 0x6c0012ff, .shadowOffset = {0, -4}};
constexpr Vec2 kTitleAt{810, 2480}, kTimerBackgroundAt{810, 2324}, kClockAt{655, 2324}, kTimerAt{840, 2329};

struct ChestPlace {
    int stars;
    float scale;
    Vec2 at, lockAt;
};
constexpr ChestPlace kChests[] = {{1, 0.38f, {422, 2014}, {422, 1851}},
                                  {3, 0.44f, {766, 2056}, {766, 1872}},
                                  {5, 0.5f, {1154, 2112}, {1154, 1892}}};
constexpr TextLook kNeed{.size = 46, .color = 0xffe9c4ff};
constexpr Color3 kLocked{0xb3, 0xb3, 0xb3};
constexpr int kLockZOrder = 11;  // above the buttons

constexpr Size kCornerBox{140, 234};
constexpr Vec2 kHelpAt{110, 2234}, kCloseAt{1510, 2234}, kRankingAt{160, 310}, kPlayAt{810, 190};

constexpr int kTipZOrder = 20;
constexpr float kTipLift = 30;

SpriteExt* createLock(int stars) {
    SpriteExt* const lock = frame("LeaderboardAlert/lock.png");
    put(lock, label(text("Leaderboard.Need"), kNeed, {140}), anchor::bottomLeft, {105, 52});
    put(lock, frame("LeaderboardAlert/need" + std::to_string(stars) + ".png"), anchor::bottomLeft, {196, 52});
    put(lock, frame("LeaderboardAlert/need_star.png"), anchor::bottomLeft, {245, 52});
    return lock;
}

}  // namespace

LeaderboardAlert* LeaderboardAlert::create() {
    return leaderboard().isOpen() ? createAlert<LeaderboardAlert>() : nullptr;
}

LeaderboardAlert::LeaderboardAlert()
    : AlertBoard({.size = {1620, 2880},
                  .close = "LeaderboardAlert/close.png",
                  .closeAt = kCloseAt,
                  .closeBox = kCornerBox,
                  .sheets = {"LiveOps/Leaderboard/LeaderboardAlert", "Common/RewardNode"}}),
      round_(leaderboard().getRound()),
      displayedStars_(leaderboard().getDisplayedStars()) {}

// --- The view ---

bool LeaderboardAlert::createView() {
    if (!AlertBoard::createView()) return false;
    // It reaches beyond the page, for longer and wider screens.
    put(this, picture("LiveOps/Leaderboard/LeaderboardAlertBg.webp"), anchor::middle, {}, -1);
    createStars();
    put(this, label(text("Leaderboard.Title"), kTitle, {860}), anchor::bottomLeft, kTitleAt);
    createTimer();
    for (int i = 0; i < std::ssize(chests_); ++i) createChest(i);
    refreshChests();
    createRanking();
    put(menu_.get(),
        MenuItemSpriteExt::create(frame("LeaderboardAlert/help.png"), onClick([this] {
                                      hideTip();
                                      open(LeaderboardHelpAlert::create());
                                  }),
                                  design(kCornerBox)),
        anchor::bottomLeft, kHelpAt);
    playItem_ = put(menu_.get(),
                    CommonTitleItem::createWide(text("Common.Play"), onClick([this] { onPlayItem(); }), 780),
                    anchor::bottomLeft, kPlayAt);
    followRound();
    return true;
}

void LeaderboardAlert::createStars() {
    for (int i = 0; i < std::ssize(stars_); ++i) {
        stars_[i] = put(this, frame("LeaderboardAlert/star_empty.png"), anchor::bottomLeft, kStars[i].at, 1);
        stars_[i]->setScale(kStars[i].scale);
    }
    refreshStars();
}

void LeaderboardAlert::refreshStars() {
    for (int i = 0; i < displayedStars_; ++i) stars_[i]->setSpriteFrame("LeaderboardAlert/star.png");
}

void LeaderboardAlert::createTimer() {
    put(this, frame("Common/timerBg.png"), anchor::bottomLeft, kTimerBackgroundAt)->setScale(0.83f);
    if (UISpineAnimation* const clock = put(this, skeleton(kSpineClock), anchor::bottomLeft, kClockAt)) {
        clock->setScale(0.55f);
        clock->setAnimation("Idle", true);
    }
    timer_ = put(this, TimerLabel::create({.fontSize = 58, .color = 0x8a4828ff, .width = design(250)}),
                 anchor::bottomLeft, kTimerAt);
}

void LeaderboardAlert::createChest(int index) {
    const ChestPlace& place = kChests[index];
    Chest& chest = chests_[index];
    chest.stars = place.stars;
    chest.plateFrame = "LeaderboardAlert/plate" + std::to_string(index + 1) + ".png";
    chest.plate = frame(chest.plateFrame);
    chest.plate->setScale(place.scale);
    chest.plate->setColor(kLocked);
    Node* const holder = group(chest.plate->getContentSize() * (place.scale * kDesignScale));
    put(holder, chest.plate.get(), anchor::middle);
    chest.button = put(
        menu_.get(), MenuItemSpriteExt::create(holder, nullptr, onClick([this, &chest] { onChest(chest); })),
        anchor::bottomLeft, place.at);
    chest.lock = put(this, createLock(place.stars), anchor::bottomLeft, place.lockAt, kLockZOrder);
}

void LeaderboardAlert::refreshChests() {
    for (const Chest& chest : chests_) {
        const bool isClaimed = leaderboard().isStarRewardClaimed(chest.stars);
        chest.button->setVisible(!isClaimed);
        chest.lock->setVisible(!isClaimed);
        chest.button->setRepeatBonuceAction(!isClaimed && displayedStars_ >= chest.stars);
    }
}

void LeaderboardAlert::createRanking() {
    ranking_ = put(this, LeaderboardRanking::create([this](int rank, const Node* gift) {
                       const LeaderboardCfg* const cfg = MergeConfig::shareInstance()->getLeaderboardCfg();
                       showTip(cfg ? cfg->getRankRewards(rank) : Vector<Reward*>(), gift);
                   }),
                   anchor::bottomLeft, kRankingAt);
    ranking_->setAnchorPoint(anchor::bottomLeft);
    ranking_->beginDragCallback = [this](TDScrollLayer*) { hideTip(); };
    ranking_->show(leaderboard().getDisplayedRank());
    ranking_->centre(ranking_->getPlayerRank());
}

// --- Input ---

void LeaderboardAlert::onPlayItem() {
    hideTip();
    followRound();  // claims when the round has just ended
    if (closingHold_ || showsClaim_) return;
    didClickPlay_ = true;
    dismissAlert();
}

void LeaderboardAlert::onChest(Chest& chest) {
    hideTip();
    if (displayedStars_ < chest.stars || !showStarReward(chest))
        showTip(leaderboard().getStarRewards(chest.stars), chest.button);
}

void LeaderboardAlert::showTip(const Vector<Reward*>& rewards, const Node* at) {
    hideTip();
    Vec2 place = layerContainer_->convertToNodeSpace(NodeUtil::convertToWorldSpace(at));
    if (rewards.empty()) {
        tip_ = TipNode::create({.size = {1100, 220}, .info = text("Leaderboard.ComingSoon"), .fontSize = 48});
    } else {
        tip_ = TipNode::createWithRewards(rewards, "", kDirectionBottom, 0);
        tip_->enlargeSmallIcons();
        place.y += design(kTipLift);
    }
    addChild(tip_, kTipZOrder);
    tip_->showAction(place);
}

void LeaderboardAlert::hideTip() {
    if (const Ptr<TipNode> tip = std::exchange(tip_, nullptr)) tip->removeFromParent();
}

// --- The round goes on ---

void LeaderboardAlert::onEnter() {
    AlertBoard::onEnter();
    schedule(&LeaderboardAlert::followRound, 1);
}

void LeaderboardAlert::followRound(float) {
    if (closingHold_ || isDidDismiss()) return;
    showTime();
    if (leaderboard().getRound() != round_) return dismissAlert();
    const bool isFinished = leaderboard().getState() == kLeaderboardFinished;
    if (isFinished != showsClaim_) {
        showsClaim_ = isFinished;
        playItem_->updateTitle(text(isFinished ? "Common.Claim" : "Common.Play"));
        hideTip();
    }
    if (isRunning()) leaderboard().didShowAlert();
    if (isFinished) claimRankRewards();
}

void LeaderboardAlert::showTime() {
    const int seconds = leaderboard().getRemainSeconds();  // may end the round
    seconds < 0 ? timer_->showNoNetwork() : timer_->updateTimerLabel(seconds);
}

// The presentation shows what has changed before and during it, and how the round has ended.
void LeaderboardAlert::refresh() {
    if (presentationHold_ || closingHold_ || !leaderboard().isActive()) return;
    ranking_->show();
    recordDisplayedRank();
}

void LeaderboardAlert::recordDisplayedRank() {
    if (leaderboard().getDisplayedRank() == ranking_->getPlayerRank()) return;
    leaderboard().didDisplayRank(ranking_->getPlayerRank());
}

// The chests that were never opened come with it.
void LeaderboardAlert::claimRankRewards() {
    if (presentationHold_ || isTestAlert() || getChildByTag(kDefaultAlertTag)) return;
    if (ranking_->getPlayerRank() != leaderboard().getRank()) {  // overtaken at the last moment
        presentationHold_ = hold();
        return startRankPresentation();
    }
    ranking_->show();
    Vector<Reward*> rewards = leaderboard().getRankRewards();
    for (const Chest& chest : chests_)
        if (leaderboard().canClaimStarReward(round_, chest.stars))
            rewards.append(leaderboard().getStarRewards(chest.stars));
    if (!leaderboard().claimRankReward(round_)) return;
    closingHold_ = hold();
    hideTip();
    open(rewards.empty() ? nullptr : ClaimRewardsLayer::create(Reward::combineRewards(rewards)),
         [this] { dismissAlert(); });
}

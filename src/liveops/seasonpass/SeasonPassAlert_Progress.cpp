// Catching up with what was earned, and the windows that follow.
#include <algorithm>
#include <cmath>

#include "common/Scenes.h"
#include "data/Current.h"
#include "engine/action/Composite.h"
#include "engine/action/Easing.h"
#include "engine/action/InstantActions.h"
#include "engine/action/IntervalActions.h"
#include "liveops/seasonpass/SeasonPassAlert.h"
#include "liveops/seasonpass/SeasonPassPurchaseAlert.h"
#include "liveops/seasonpass/SeasonPassWindows.h"
#include "platform/IAPTransaction.h"
#include "ui/NodeUtil.h"
#include "ui/UISpineAnimation.h"

using namespace engine;

namespace {

constexpr float kStep = 0.5f, kLevelTime = 0.38f, kAfterLevels = 1;
// Shared by the bar's counting and the list's move, which follow one another. skipProgress finds
// whichever is running by this tag.
constexpr int kCountingTag = 1;

// The pass is offered at every fifth level.
bool passesOfferLevel(int before, int now) {
    using namespace SeasonPassConstant;
    // Counts the offer levels up to the given one, so a jump across one is noticed too. If the
    // first were 3 and the step 5, levels 3 to 7 would give 1 and level 8 would give 2: going from
    // 6 to 9 makes an offer, from 4 to 7 doesn't.
    const auto offers = [](int level) {
        return level < kVipPassAlertFirstLevel
                   ? 0
                   : 1 + (level - kVipPassAlertFirstLevel) / kVipPassAlertLevelStep;
    };
    return offers(now) > offers(before);
}

}  // namespace

void SeasonPassAlert::showActionDone() {
    IAPAlert::showActionDone();
    checkProgress();
}

// Whatever covers this window, it goes on afterwards. An expired season closes it: the screen pays what is
// left.
void SeasonPassAlert::checkProgress() {
    // A set catchUpHold_ means that a run is under way; starting another would move the same bar
    // twice.
    if (isDidDismiss() || catchUpHold_) return;
    if (hasWindow()) {
        // Asks again through an action instead of calling itself directly, which would never end
        // while the other window is open.
        runAction(Call::create([this] { checkProgress(); }));
        return;
    }
    const SeasonPassData& pass = current::seasonPass();
    if (current::seasonPass().isExpired()) return dismissAlert();
    boxes_ = std::max(0, pass.getEndlessBoxCount() - pass.getMainBoxCountDisplay());
    if (shownLevel_ == pass.getCurrentLevel() && shownPoints_ == pass.getCurrentExp() && boxes_ == 0)
        return checkFollowup();
    catchUpHold_ = hold();
    hideTip();
    runProgressStep();
}

// Fills the bar one stretch at a time and calls itself when each is done: first the levels, then
// the boxes, then the remaining points. From level 4 to level 6 with 30 points, it fills to the
// target of 5, to the target of 6, and then from 0 to 30: three stretches of 0.5 seconds.
void SeasonPassAlert::runProgressStep() {
    const SeasonPassData& pass = current::seasonPass();
    if (shownLevel_ < pass.getCurrentLevel()) {
        return animateProgress(pass.getLevel(shownLevel_ + 1)->getTarget(), [this] {
            shownPoints_ = 0;
            ++shownLevel_;
            runProgressStep();
        });
    }
    if (shownLevel_ >= pass.getMaxLevel() && pass.isSuperPassUnlocked() && boxes_ > 0) {
        return animateProgress(pass.getMaxLevelNeedExp(), [this] {
            shownPoints_ = 0;
            --boxes_;
            runProgressStep();
        });
    }
    if (shownPoints_ == pass.getCurrentExp()) return finishProgress();
    animateProgress(pass.getCurrentExp(), [this] { finishProgress(); });
}

void SeasonPassAlert::animateProgress(int points, std::function<void()> done) {
    const auto from = static_cast<float>(shownPoints_), to = static_cast<float>(points);
    runAction(Sequence::create(FloatAction::create(kStep, from, to,
                                                   [this](float value) {
                                                       shownPoints_ = static_cast<int>(std::round(value));
                                                       updateBar(value);
                                                   }),
                               Call::create([this, points, done = std::move(done)] {
                                   // Sets the exact end value before done runs, since done starts
                                   // the next stretch from shownPoints_.
                                   shownPoints_ = points;
                                   updateBar(points);
                                   done();
                               })),
              kCountingTag);
}

// The list has come to the new levels before they count as reached.
void SeasonPassAlert::finishProgress() {
    updateBar(shownPoints_);
    const bool hasGained = shownLevel_ > listLevel_;
    const int levels = std::max(current::seasonPass().getMaxLevel() - 1, 1);
    // Starts from where the list is now, as the player may have scrolled it.
    const float line = line_->getScaleY(), list = list_->getContentOffset().y;
    // With 30 levels and 7 reached the line ends at 6 / 29, about 0.21. Without a new level both
    // ways are 0 and the time is 0, but the sequence still leads to showReached.
    const float lineWay = hasGained ? static_cast<float>(shownLevel_ - 1) / levels - line : 0;
    const float listWay = hasGained ? getListOffset(shownLevel_) - list : 0;
    const auto follow = [=, this](float part) {
        line_->setScaleY(line + lineWay * part);
        list_->setContentOffset({0, list + listWay * part}, false);
    };
    // Three new levels take 3 * 0.38 = 1.14 seconds.
    const float seconds = kLevelTime * std::max(shownLevel_ - listLevel_, 0);
    line_->setVisible(line + lineWay > 0);
    runAction(Sequence::create(Ease::create(FloatAction::create(seconds, 0, 1, follow), ease::sineInOut),
                               Call::create([this] { showReached(); })),
              kCountingTag);
}

void SeasonPassAlert::showReached() {
    // Raised before refresh, so that the list state differs and the rows are rebuilt as reached
    // before their animations play.
    const int before = std::exchange(listLevel_, shownLevel_);
    const bool hasGained = listLevel_ > before;
    current::seasonPass().didSyned();
    current::seasonPass().didShowMainProgress();
    refresh();
    if (hasGained) {
        playLevelUpAnimations(before);
        // An offer already due is kept until checkFollowup takes it, even if another round of
        // counting comes in between.
        offersPass_ = offersPass_ || passesOfferLevel(before, shownLevel_);
    }
    runAction(after(hasGained ? kAfterLevels : 0, [this] {
        // Released before the call, which would otherwise return at once. That call counts
        // anything earned meanwhile, or goes on to the windows.
        catchUpHold_ = nullptr;
        checkProgress();
    }));
}

bool SeasonPassAlert::skipProgress() {
    if (!getActionByTag(kCountingTag)) return false;
    // Stopping the action also drops its callbacks, so the end values are set here and showReached
    // is called by hand. The pause that showReached starts has no tag, so a further tap doesn't
    // skip it.
    stopActionByTag(kCountingTag);
    const SeasonPassData& pass = current::seasonPass();
    shownLevel_ = pass.getCurrentLevel();
    shownPoints_ = pass.getCurrentExp();
    updateBar(shownPoints_);
    if (shownLevel_ > listLevel_) list_->setContentOffset({0, getListOffset(shownLevel_)}, false);
    showReached();
    return true;
}

// --- One window after another ---

void SeasonPassAlert::checkFollowup() {
    SeasonPassData& pass = current::seasonPass();
    const Vector<Reward*> rewards =
        pass.getEndlessBoxCount() > 0 ? pass.drawEndlessBoxRewards() : Vector<Reward*>{};
    if (!rewards.empty()) {
        current::user().addRewards(rewards, {.scene = kGemBonusSeasonPass, .display = true});
        // Granted and claimed before the window opens, so the way back here doesn't depend on what
        // happens in that window.
        pass.claimEndlessBoxRewards();
        pass.didShowMainProgress();
        UISpineAnimation* const box = skeleton(kSpineSeasonPassBoxReward);
        if (box) {
            // The same 0.4 as the endless icon on the bar, and its place on the screen, so the box
            // seems to come out of the icon.
            box->setScale(0.4f * alertContainerScale());
            box->setPosition(NodeUtil::convertToWorldSpace(endlessIcon_));
        }
        return showRewards(rewards, box);
    }
    // The wish is cleared even if the VIP pass is already there, so it can't turn up again later.
    if (std::exchange(offersPass_, false) && !pass.isVipPassUnlocked()) return showPurchase();
    checkPendingTransaction();
}

void SeasonPassAlert::openChild(AlertBoard* alert) {
    if (!alert || hasWindow()) return;
    hideTip();
    open(alert, [this] {
        if (isDidDismiss()) return;
        // A purchase made in the child gets its thanks first; the catching up resumes when that
        // window closes.
        getPurchasedTransaction() ? didPurchaseCompleted() : checkProgress();
    });
}

void SeasonPassAlert::showPurchase() {
    if (current::seasonPass().isExpired() || current::seasonPass().isSuperPassUnlocked()) return;
    SeasonPassPurchaseAlert* const offer = SeasonPassPurchaseAlert::create(false);
    if (!offer) return;
    offer->didPurchaseCallback = [this](IAPTransaction* transaction) {
        // Only stored for now. The callback in openChild picks it up when the offer has closed,
        // since a new window can't open over it.
        setPurchasedTransaction(transaction);
    };
    openChild(offer);
}

void SeasonPassAlert::showRewards(const Vector<Reward*>& rewards, UISpineAnimation* box) {
    openChild(SeasonPassRewardsAlert::create(rewards, box));
}

void SeasonPassAlert::didPurchaseCompleted() {
    const Ptr<IAPTransaction> transaction = getPurchasedTransaction();
    // Cleared before the thanks window opens; otherwise its closing would find the transaction
    // again and thank once more. The local pointer keeps it alive until then.
    setPurchasedTransaction(nullptr);
    if (transaction) openChild(SeasonPassPurchaseSuccessAlert::createThanks(transaction));
}

void SeasonPassAlert::didPendingPurchaseCompleted(IAPTransaction* transaction) {
    setPurchasedTransaction(transaction);
    didPurchaseCompleted();
}

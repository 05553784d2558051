/*
 * Shows a stretch of the endless sale's steps as cells and moves the chain on when one is claimed.
 * A free step is claimed by its button; a paid one goes through the purchase manager and a
 * thank-you window, and then takes the same path through claimCellReward. That method updates the
 * sale first, lets copies of the rewards pop up, and after a short wait updateCells either slides
 * the cells or opens the next one in place. The sale's index decides throughout which cell is the
 * current one, and claimHold_ spans the time until the cells stand again.
 */
#include "liveops/sales/EndlessSaleBaseAlert.h"

#include <algorithm>

#include "common/Scenes.h"
#include "config/IAPProductCfg.h"
#include "data/Current.h"
#include "engine/action/Composite.h"
#include "engine/action/Easing.h"
#include "engine/action/InstantActions.h"
#include "engine/action/IntervalActions.h"
#include "liveops/sales/EndlessSaleThemes.h"
#include "platform/IAPManager.h"
#include "platform/IAPTransaction.h"
#include "platform/TAEvents.h"
#include "ui/NodeUtil.h"
#include "ui/PurchaseAlert.h"
#include "ui/ResourceManager.h"
#include "ui/TimerPanel.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr int kSixSteps = 6;
constexpr Size kPage{1620, 2880};
constexpr float kPerfectHeight = 3200;
constexpr float kColumnX = 410;

// Times are in seconds. Cells start to slide one kSlideGap after another, so the time a cell
// stands still grows with its place.
constexpr float kUntilSlide = 0.4f, kSlideGap = 0.12f, kSlide = 0.35f;
constexpr float kLeave = 0.3f, kCome = 0.25f;

// What pops up rises after that, and fades on its way.
constexpr float kPopUp = 0.3f, kFadeIn = 0.15f;
// The wait and the fade, 0.2 + 0.2, add up to the rise time of 0.4, so a copy vanishes just as it
// stops.
constexpr float kRise = 200, kRiseTime = 0.4f, kUntilFade = 0.2f, kFadeOut = 0.2f;

constexpr TextLook kLocked{.size = 90, .outline = 0x404040ff, .shadow = 0x00000099};

// Expects a node with scale and opacity 0. It takes 0.7 seconds after the delay, and the node then
// removes itself, so nobody has to keep track of it.
Action* popUp(float delay) {
    return Sequence::create(
        Delay::create(delay),
        Together::create(Ease::create(ScaleTo::create(kPopUp, 1), ease::backOut),
                         Ease::create(FadeTo::in(kFadeIn), ease::sineOut)),
        Together::create(
            Ease::create(MoveBy::create(kRiseTime, {0, design(kRise)}), ease::sineIn),
            Sequence::create(Delay::create(kUntilFade), Ease::create(FadeTo::out(kFadeOut), ease::sineIn))),
        RemoveSelf::create());
}

}  // namespace

EndlessSaleBaseAlert* EndlessSaleBaseAlert::create(EndlessSaleID theme) {
    const Theme* const found = Theme::find(theme);
    return found ? createAlert<EndlessSaleBaseAlert>(*found) : nullptr;
}

// theme_ is a reference, so the theme must outlive the window.
EndlessSaleBaseAlert::EndlessSaleBaseAlert(const Theme& theme)
    : IAPAlert({.size = kPage,
                .close = "EndlessSaleAlert/button_close_" + std::to_string(theme.closeButton) + ".png",
                .closeAt = theme.closeAt,
                .perfectHeight = kPerfectHeight,
                .sheets = {"Alert/EndlessSaleAlert/EndlessSaleAlert"}}),
      theme_(theme),
      sale_(&current::endlessSale()) {}

// The cells' pictures; the others go by themselves.
EndlessSaleBaseAlert::~EndlessSaleBaseAlert() {
    ResourceManager::removeTextureForKey(pictureOf(getCellRole()));
    ResourceManager::removeTextureForKey(pictureOf(getCellRole() + 1));
}

bool EndlessSaleBaseAlert::createView() {
    if (!IAPAlert::createView()) return false;
    createHead();
    createTimer();
    createCells();
    return true;
}

// With pictures 5 and role 3 this gives EndlessSaleBg_5_3.webp in the folder of the alert.
std::string EndlessSaleBaseAlert::pictureOf(int role) const {
    return "Alert/EndlessSaleAlert/EndlessSaleBg_" + std::to_string(theme_.pictures) + "_" +
           std::to_string(role) + ".webp";
}

void EndlessSaleBaseAlert::createHead() {
    Node* const head = put(this, picture(pictureOf(1)), anchor::bottom, {0, theme_.headY}, -1);
    LocalizedLabel* const title =
        label(text(theme_.title), theme_.titleLook.sized(theme_.titleSize), {theme_.titleWidth});
    // The title is a child of the head picture and moves with headY, while the info text below
    // hangs on the window itself.
    put(head, title, anchor::bottom, {0, theme_.titleY});
    if (theme_.archRadius > 0) title->setArched(design(theme_.archRadius), 1, theme_.archDirection);
    put(this, label(text("EndlessSale.info"), theme_.infoLook, {1450}), anchor::bottom, {0, theme_.infoY});
    if (getCellCount() == kSixSteps) put(this, picture(pictureOf(2)), anchor::bottom, {0, theme_.bodyY}, -1);
}

void EndlessSaleBaseAlert::createTimer() {
    const Theme::Timer& look = theme_.timer;
    // Asked again for each reading, so the clock follows the sale's data.
    const auto seconds = [this] { return sale_->getRemainSeconds(); };
    const _TimerOptions options{.fontSize = look.fontSize,
                                .color = look.color,
                                .outline = look.outline,
                                .outlineWidth = look.outline ? 4.0f : 0,
                                .width = design(look.width)};
    Node* timer = nullptr;
    // A plain label and a badge take the theme's text options; the Panel style uses the panel's
    // own defaults and ignores them.
    if (look.style == Theme::Timer::Plain) {
        TimerLabel* const plain = TimerLabel::create(options);
        plain->countDown(seconds);
        timer = plain;
    } else if (look.style == Theme::Timer::Panel) {
        timer = TimerPanel::create({}, seconds);
    } else {
        timer = TimerPanel::create({.frame = "EndlessSaleAlert/timeBg_" + std::to_string(look.badge) + ".png",
                                    .text = options,
                                    .clockScale = 0.65f,
                                    .clockAt = {look.clockX, 0},
                                    .textAt = look.textAt},
                                   seconds);
    }
    put(this, timer, anchor::bottomLeft, look.at, 1);
}

// --- The steps ---

int EndlessSaleBaseAlert::getCellCount() const { return theme_.steps; }

// Six-step themes number their pictures 1 for the head, 2 for the body, 3 for a cell and 4 for a
// locked cell. The others have no body picture, so their cells use 2 and 3.
int EndlessSaleBaseAlert::getCellRole() const { return getCellCount() == kSixSteps ? 3 : 2; }

// Rows of two wind, so that each step stands beside the next one.
Vec2 EndlessSaleBaseAlert::getCellPosition(int place) const {
    // The middle is 810, so the columns lie at 400 and 1220. Only row 1 is mirrored: places 0 and
    // 1 run left to right, 2 and 3 right to left, 4 and 5 left to right again. With other counts
    // each step has a row to itself.
    const float middle = kPage.width / 2;
    if (getCellCount() != kSixSteps) return {middle, theme_.firstRowY - theme_.rowStep * place};
    const int row = place / 2;
    const bool isRight = (place % 2 == 1) != (row == 1);
    return {middle + (isRight ? kColumnX : -kColumnX), theme_.firstRowY - theme_.rowStep * row};
}

EndlessSaleCell* EndlessSaleBaseAlert::createCell(int step) {
    EndlessSaleReward* const reward = sale_->getReward(step);
    // Callers rely on this null to notice the end of the chain.
    if (!reward) return nullptr;
    const Theme::Cells& look = theme_.cells;
    const bool hasRow = getCellCount() != kSixSteps;  // to itself
    EndlessSaleCell* const cell = EndlessSaleCell::create(
        {.buttonWidth = look.buttonWidth,
         .buttonPositionY = look.buttonY,
         .buttonScale = look.buttonScale,
         .rewardSpacing = hasRow ? 60.0f : 40,
         .rewardPositionY = look.rewardY,
         .rewardPerfectWidth = hasRow ? 1200.0f : 600,
         .background = pictureOf(getCellRole()),
         .lockedBackground = look.hasLockedPicture ? pictureOf(getCellRole() + 1) : ""},
        reward);
    cell->purchaseCallback = [this](IAPProduct* product) { purchase(product); };
    cell->claimCallback = [this](EndlessSaleCell* claimed) { claimCellReward(claimed); };
    cell->lockedInfoCallback = [this] { showLockedInfo(); };
    return cell;
}

// From the current step on, at the end of the chain the last ones.
void EndlessSaleBaseAlert::createCells() {
    // With a last index of 29 and six cells, index 10 shows steps 10 to 15, but index 27 starts at
    // min(27, 24) = 24, which keeps the window full. The current step then stands further down.
    const int first = std::min(sale_->getIndex(), sale_->getMaxIndex() - getCellCount() + 1);
    for (int i = 0; i < getCellCount(); ++i) {
        EndlessSaleCell* const cell = createCell(first + i);
        if (!cell) continue;
        // Later steps get a lower order, so an earlier cell covers a later one where they overlap.
        put(this, cell, anchor::bottomLeft, getCellPosition(i), 100 - (first + i));
        cells_.append(cell);
    }
}

EndlessSaleCell* EndlessSaleBaseAlert::getCurrentCell() const {
    for (EndlessSaleCell* const cell : cells_)
        if (cell->getEndlessSaleReward()->getIndex() == sale_->getIndex()) return cell;
    // Happens when the sale's index has passed the steps shown, so callers check for null.
    return nullptr;
}

// --- Claiming ---

void EndlessSaleBaseAlert::claimCellReward(EndlessSaleCell* cell) {
    const EndlessSaleReward* const step = cell->getEndlessSaleReward();
    // Drops taps on claimed or locked steps and on a cell that is no longer the current one, so a
    // repeated tap or a purchase reported twice does not claim again.
    if (step->isClaimed() || step->isLocked() || cell != getCurrentCell()) return;
    // The sale is updated before any animation, so the claim does not depend on the window staying
    // open.
    sale_->claimReward();
    cell->claimReward();
    runClaimRewardsAnimation(cell);
    // updateCells clears this when it opens the next cell in place, and slideCells when the new
    // cell has arrived or there is none.
    claimHold_ = hold();
    runAction(after(kUntilSlide, [this] { updateCells(); }));
}

void EndlessSaleBaseAlert::runClaimRewardsAnimation(EndlessSaleCell* cell) {
    float delay = 0;
    const auto& rewards = cell->getEndlessSaleReward()->getRewards();
    for (int i = 0; i < rewards.size(); ++i) {
        // The copies belong to the window and not to the cell, which may shrink and go while they
        // still rise. Order 200 puts them above the cells, whose orders start at 100 and fall.
        RewardNode* const copy = put(this, RewardNode::create(rewards[i], true), anchor::middle, {}, 200);
        // The same index fits both lists because the cell creates its reward nodes in the order of
        // the rewards.
        const Vec2 middle = NodeUtil::convertToWorldSpace(cell->getRewardNodes()[i]);
        // The converted point is already in engine units, so only the offset of 200 goes through
        // design().
        copy->setPosition(layerContainer_->convertToNodeSpace(middle) + design(Vec2{0, 200}));
        copy->setOpacity(0);
        copy->setScale(0);
        copy->runAction(popUp(delay));
        delay += 0.1f;
    }
}

void EndlessSaleBaseAlert::updateCells() {
    // The player may have closed the window during the wait.
    if (isDidDismiss()) return;
    // With a last index of 29 and six cells, index 24 still slides, since 24 + 5 = 29 is a step to
    // bring in. At 25 the cells stay where they are, which matches the limit in createCells.
    if (sale_->getIndex() + getCellCount() - 1 <= sale_->getMaxIndex()) return slideCells();
    if (EndlessSaleCell* const next = getCurrentCell()) {
        next->unlockCellCg();
        next->unlockCell();
    }
    claimHold_ = nullptr;
}

void EndlessSaleBaseAlert::slideCells() {
    // The Ptr keeps the cell alive once it has left the list. Removing it first also makes each
    // remaining index equal to the cell's new place.
    const Ptr<EndlessSaleCell> gone = cells_.first();
    cells_.removeAt(0);
    gone->runAction(Sequence::create(
        Together::create(Ease::create(ScaleTo::create(kLeave, 0), ease::sineOut), FadeTo::out(kLeave)),
        RemoveSelf::create()));
    const auto slideTo = [this](int place, float seconds) {
        return Ease::create(MoveTo::create(seconds, design(getCellPosition(place))), ease::sineInOut);
    };
    for (int i = 0; i < cells_.size(); ++i)
        cells_[i]->runAction(Sequence::create(Delay::create(kSlideGap * i), slideTo(i, kSlide),
                                              Call::create([this, cell = cells_[i]] {
                                                  // The button opens only when the cell has arrived,
                                                  // while its picture already starts to brighten with
                                                  // the slide, a few lines below.
                                                  if (cell == getCurrentCell()) cell->unlockCell();
                                              })));
    if (EndlessSaleCell* const next = getCurrentCell()) next->unlockCellCg();

    // The index was moved on by the claim, so this is the step after the last one shown: index 1
    // with six cells asks for step 6.
    const int place = getCellCount() - 1, step = sale_->getIndex() + place;
    EndlessSaleCell* const cell = createCell(step);
    if (!cell) {
        claimHold_ = nullptr;
        return;
    }
    // The new cell comes from the right in the grid of two columns, and from below in the single
    // column.
    const Vec2 from = getCellCount() == kSixSteps ? Vec2{400, 0} : Vec2{0, -500};
    put(this, cell, anchor::bottomLeft, getCellPosition(place) + from, 100 - step);
    cells_.append(cell);
    cell->setVisible(false);
    cell->setScale(0);
    // The newcomer arrives last, so the hold can end with it: with six cells it stands after 0.6 +
    // 0.25 = 0.85 seconds, the one before it after 0.48 + 0.35 = 0.83.
    cell->runAction(Sequence::create(
        Delay::create(kSlideGap * place), Show::create(),
        Together::create(slideTo(place, kCome), Ease::create(ScaleTo::create(kCome, 1), ease::sineInOut)),
        Call::create([this] { claimHold_ = nullptr; })));
}

void EndlessSaleBaseAlert::showLockedInfo() {
    // Created at the first tap on a locked step and used again for later ones.
    if (!lockedInfo_) {
        LocalizedLabel* const info = label(text("EndlessSale.unlockTip"), kLocked, {1400, 200});
        info->setLineKerning(design(-15));
        lockedInfo_ = put(this, info, anchor::middle, {}, 2000);
    }
    floatAway(lockedInfo_, {0, -400});
}

// --- Purchases ---

void EndlessSaleBaseAlert::purchase(IAPProduct* product) {
    const TAPayScene scene = getCellCount() == kSixSteps ? kPaySceneEndlessSale6 : kPaySceneEndlessSale3;
    const Ptr<TAEventPay> event = make<TAEventPay>(product, scene);
    IAPManager::sharedInstance()->purchaseProduct(product, event);
}

bool EndlessSaleBaseAlert::isCanHandleProduct(IAPProductCfg* product) {
    // Accepts the product of any endless sale, not just those in the cells shown; null is refused.
    return product && product->isEndlessSale();
}

void EndlessSaleBaseAlert::updateProductPrice() {
    for (EndlessSaleCell* const cell : cells_) cell->updatePriceLabel();
}

// The window stays. The step that was bought is claimed once the player has read the notice.
void EndlessSaleBaseAlert::didPurchaseCompleted() {
    if (!getPurchasedTransaction()) return;
    // The transaction is cleared only when the notice closes, because createThanks needs it
    // before. The claim comes after that, so the cells do not move behind the notice.
    open(createThanks(getPurchasedTransaction()), [this] {
        setPurchasedTransaction(nullptr);
        claimPurchase();
    });
}

AlertBoard* EndlessSaleBaseAlert::createThanks(IAPTransaction* transaction) {
    // Being static, this can't use sale_. Without a list of paid rewards it falls back to a notice
    // made from the product's id.
    const Vector<Reward*>& paid = current::endlessSale().getPaidRewards();
    if (paid.empty()) return PurchaseAlert::createWithProductID(transaction->getProductID(), true);
    return PurchaseSuccessLayer::create(paid);
}

void EndlessSaleBaseAlert::claimPurchase() {
    // Does nothing unless the current step is bought and its cell is shown, so it may be called at
    // any time.
    EndlessSaleCell* const cell = sale_->isStepPurchased() ? getCurrentCell() : nullptr;
    if (cell) claimCellReward(cell);
}

void EndlessSaleBaseAlert::didPendingPurchaseCompleted(IAPTransaction* transaction) {
    // Must be set first, since didPurchaseCompleted returns at once without a transaction.
    setPurchasedTransaction(transaction);
    didPurchaseCompleted();
}

void EndlessSaleBaseAlert::showActionDone() {
    IAPAlert::showActionDone();
    claimPurchase();  // that was told on another screen
    checkPendingTransaction();
}

/*
 * Plays the celebration of a finished order level as a chain of timed steps. step_ moves from
 * kPlate through kRewards and kClaimed to kDone, and decides what a tap, the back key or the skip
 * button may do at that moment. The plate opens, the rewards appear and wait to be claimed, then
 * the hat turns its number from the old level to the new. Skipping sets isSkipped_, which later
 * steps check, since delayed calls already under way go on running. On leaving, the place of the
 * hat is handed to onCollectChefHat.
 */
#include "merge/orders/ClaimPlateRewardsLayer.h"

#include <algorithm>

#include "common/CommonUtil.h"
#include "data/Current.h"
#include "engine/action/Composite.h"
#include "engine/action/Easing.h"
#include "engine/action/InstantActions.h"
#include "engine/action/IntervalActions.h"
#include "engine/scene/Director.h"
#include "framework/sprite/TDLabelSpriteFrame.h"
#include "ui/UISpineLoader.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr float kHeight = 3240;

// --- The plate rises, flies past the middle and settles there.
constexpr float kPlateTime = 1.767f;
// The plate is at rest after 0.167 + 0.2 + 0.233 + 0.134 = 0.734 seconds, about one second before
// kPlateTime brings the rewards.
constexpr float kUntilPlateRise = 0.167f, kPlateRise = 122, kPlateRiseTime = 0.2f;
constexpr float kPlateDip = 6, kPlateFlight = 0.233f, kPlateSettle = 0.134f;

// --- Rewards
constexpr float kCharacterX = 900, kCharacterMove = 0.27f, kCharacterFade = 0.13f;
constexpr float kRewardsY = 150;
constexpr float kRewardsSwell = 0.133f, kRewardsSettle = 0.134f;
constexpr float kUntilClaim = 0.25f, kUntilShown = 0.8f, kUntilTitle = 0.067f;
constexpr float kShrink = 0.3f, kUntilHat = 1;

// --- The hat
constexpr const char* kLevelDigits = "MergeTargetAlert/TopNumber/";
constexpr float kTurn = 0.6333f;  // the old number gives way to the new one
constexpr float kNewAppears = 0.4333f, kTitleAppears = 0.7333f;
constexpr float kUntilUpgradeSound = 0.3f;
constexpr float kUntilShine = 0.7f, kShineFade = 0.4f;
constexpr float kUntilLevelUp = 0.734f, kLevelUpRise = 0.2f, kLevelUpDrop = 0.166f, kLevelUpSettle = 0.167f;
constexpr float kFlight = 1.234f;  // of the hat to its counter

// --- What leaves with the hat
constexpr float kSkipFade = 0.2f, kFireworkFade = 0.2f, kShineShrink = 0.5f;
constexpr float kLevelUpHold = 0.1f, kLevelUpFade = 0.1f, kUntilFlight = 0.2f;

constexpr float kArc = 2500;
constexpr TextLook kTitle{.size = 130, .color = 0xf8fdffff, .outline = 0xb94306ff, .outlineWidth = 5};
constexpr TextLook kLevelUp{.size = 130, .color = 0xf8fdffff, .outline = 0xb94206ff, .outlineWidth = 8};
constexpr TextLook kNewLevel{.size = 160,
                             .outline = 0x722f21ff,
                             .outlineWidth = 2,
                             .shadow = 0xe95d00ff,
                             .shadowOffset = {0, -9},
                             .shadowBlur = 3,
                             .gradientTop = 0xffff5fff,
                             .gradientBottom = 0xffc100ff};

constexpr float kTapY = -620;  // between the plate and the characters
constexpr float kUntilTap = 0.8f, kTapFade = 0.3f;

constexpr float kSkipMargin = 85, kSkipBottom = 60;

LocalizedLabel* archedLabel(const char* key, const TextLook& look, float width) {
    LocalizedLabel* const made = label(text(key, kMergeTextFile), look, {width});
    made->setArched(design(kArc), 1, -1);
    return made;
}

Node* levelDigits(int level) { return TDLabelSpriteFrame::create(std::to_string(level), kLevelDigits); }

Action* fade(float seconds) { return Ease::create(FadeTo::out(seconds), ease::sineInOut); }

}  // namespace

// The old level is noted here, before claimCallback runs, because the order level may have gone up
// by the time the hat shows it.
ClaimPlateRewardsLayer::ClaimPlateRewardsLayer(const Vector<Reward*>& rewards, UISpineAnimation* plate)
    : ClaimRewardsLayer(rewards, plate, kHeight), oldLevel_(current::merge().getOrderLevel()) {
    look_.sheets = {"MergeLayer/Alert/MergeTargetAlert"};
}

ClaimPlateRewardsLayer::~ClaimPlateRewardsLayer() {
    UISpineLoader::sharedInstance()->unload(kSpineLevelCompletePlate);
}

// --- Rewards ---

void ClaimPlateRewardsLayer::runShowAlertAction(Animation) {
    showShadowLayer(true);
    createStarlightAnimation();
    // Must come before the rewards: showRewards() and runDismissAlertAction() use skipItem_
    // without a null check.
    createSkipButton();
    // Without a plate there is nothing to wait for, and the two characters stay away as well.
    if (!source_) return showRewards();
    openPlate();
    leftCharacter_ = addCharacter("1", -kCharacterX);
    rightCharacter_ = addCharacter("2", look_.size.width + kCharacterX);
    runAction(after(kPlateTime, [this] { showRewards(); }));
}

void ClaimPlateRewardsLayer::openPlate() {
    // While the plate has no parent its position is a world position, so it is converted before
    // addChild() makes it relative to the new parent.
    const Vec2 start = layerContainer_->convertToNodeSpace(source_->getPosition());
    const Vec2 middle = layerContainer_->getContentSize().corner() / 2;
    source_->setPosition(start);
    addChild(source_);
    playEffect(kSoundPlate);
    source_->setAnimation("Open", false);
    // Up by 122, over to 6 below the middle, then up onto it. The targets are absolute, so the
    // plate ends in the middle wherever it started.
    source_->runAction(Sequence::create(
        Delay::create(kUntilPlateRise),
        Ease::create(MoveTo::create(kPlateRiseTime, start + design(Vec2{0, kPlateRise})), ease::sineIn),
        Ease::create(MoveTo::create(kPlateFlight, middle - design(Vec2{0, kPlateDip})), ease::sineInOut),
        MoveTo::create(kPlateSettle, middle)));
}

// They come in from both sides and stand at the lower edge of the screen.
UISpineAnimation* ClaimPlateRewardsLayer::addCharacter(const std::string& number, float fromX) {
    UISpineAnimation* const character =
        put(this, skeleton(kSpineUpgradeRewardCharacters), anchor::bottomLeft, {fromX, 0}, 1);
    // The callers keep the null, and claimMenuItemAction() skips it later.
    if (!character) return nullptr;
    // The lower edge of the screen is y = 0 in the world; this is the same height as the container
    // sees it.
    const float y = layerContainer_->convertToNodeSpace({}).y;
    character->setPositionY(y);
    character->setOpacity(0);
    character->setAnimation("Show" + number, false);
    character->addAnimation("Idle" + number, true);
    // Both characters stop at the same x, the middle; only the side they come from and the number
    // of their animation differ.
    const Vec2 place{layerContainer_->getContentSize().width / 2, y};
    character->runAction(Together::create(Ease::create(MoveTo::create(kCharacterMove, place), ease::sineOut),
                                          FadeTo::in(kCharacterFade)));
    return character;
}

void ClaimPlateRewardsLayer::showRewards() {
    showStarlightAnimation();
    items_ = addRewards();
    items_->setPositionY(items_->getPositionY() + design(kRewardsY));
    // The shines go into items_ too, so that node positions fit as they are and the swelling below
    // carries them along.
    for (RewardNode* const node : rewardNodes_) createRewardItemShine(items_, node->getPosition());
    showTitle();
    showSubtitle();
    showInfo();
    items_->setScale(0.5f);
    items_->runAction(Sequence::create(Ease::create(ScaleTo::create(kRewardsSwell, 1.1f), ease::sineOut),
                                       Ease::create(ScaleTo::create(kRewardsSettle, 1), ease::sineInOut)));
    playEffect(kSoundReward);
    // Until this runs step_ is still kPlate, so a tap in the first quarter of a second, perhaps
    // meant for the plate, claims nothing.
    runAction(after(kUntilClaim, [this] {
        if (isDidDismiss()) return;
        step_ = kRewards;
        answer();
        showTapHint();
        // Whoever comes from level 1 gets no skip button and sees the whole celebration.
        skipItem_->setVisible(oldLevel_ != 1);
        skipItem_->setEnabled(oldLevel_ != 1);
    }));
    runAction(after(kUntilShown, [this] { showActionDone(); }));
}

void ClaimPlateRewardsLayer::showTitle() {
    runAction(after(kUntilTitle, [this] { createTitleAnimation(); }));
}

void ClaimPlateRewardsLayer::createTitleAnimation() {
    title_ = put(this, skeleton(kSpineLevelCompleteTitle), anchor::middle, {0, 30});
    // The base version has to be named: a plain showTitle() would come back here after its delay,
    // again and again.
    if (!title_) return ClaimRewardsLayer::showTitle();
    title_->setAnimation("Show", false);
    // The text and the number hang on bones of the title's skeleton, so they move with its
    // animation.
    FollowSpineBone* const title = FollowSpineBone::create(title_, "MainTitle");
    title_->addChild(title, 1);
    put(title, archedLabel("ClaimPlateRewardsLayer.Title", kTitle, 1200), anchor::bottomLeft, {0, 25});
    FollowSpineBone* const level = FollowSpineBone::create(title_, "CookLevel");
    title_->addChild(level, 1);
    put(level, levelDigits(oldLevel_), anchor::bottomLeft);
}

// --- Claiming ---

// For who doesn't go on by himself.
void ClaimPlateRewardsLayer::showTapHint() {
    // Made once and used twice: while the rewards wait, and again when the hat is done. Each time
    // it starts out transparent.
    if (!tapHint_) tapHint_ = put(this, tapHint(), anchor::middle, {0, kTapY}, 5);
    tapHint_->setOpacity(0);
    tapHint_->runAction(Sequence::create(Delay::create(kUntilTap), FadeTo::in(kTapFade)));
}

void ClaimPlateRewardsLayer::hideTapHint() {
    if (!tapHint_) return;
    // The delayed fade-in may still be pending and would bring the hint back after it was hidden.
    tapHint_->stopAllActions();
    tapHint_->runAction(FadeTo::out(kTapFade));
}

void ClaimPlateRewardsLayer::onTouchEnded(Touch*, Event*) {
    if (!isEnabled()) return;
    // A tap anywhere closes the layer at the end. Before that it counts as a claim, which is
    // ignored unless the rewards are waiting.
    if (step_ == kDone) dismissAlert();
    else claimMenuItemAction(this);
}

void ClaimPlateRewardsLayer::onKeyBackClicked() {
    // Before the end the back key does nothing; it doesn't claim either.
    if (step_ == kDone) AlertBoard::onKeyBackClicked();
}

void ClaimPlateRewardsLayer::claimMenuItemAction(Ref* sender) {
    // One claim only: the step changes before the callback runs, so a second tap, or a call from
    // inside the callback, stops here.
    if (step_ != kRewards) return;
    step_ = kClaimed;
    if (claimCallback) claimCallback(sender);
    flyRewards();
    hideTapHint();
    // The casts give the list a single element type. Any of these can be missing, for instance
    // when there was no plate.
    for (Node* const node : {static_cast<Node*>(source_), static_cast<Node*>(leftCharacter_),
                             static_cast<Node*>(rightCharacter_), stage_.get(), static_cast<Node*>(title_),
                             static_cast<Node*>(starlight_)})
        if (node) shrinkAway(node);
    runAction(after(kUntilHat, [this] { showHat(); }));
}

void ClaimPlateRewardsLayer::shrinkAway(Node* node) {
    // A scaling or fade still running would work against the new one. The target follows from the
    // present scale, so a node at 0.5 shrinks to 0.3.
    node->stopAllActions();
    node->runAction(
        Together::create(Ease::create(ScaleTo::create(kShrink, 0.6f * node->getScale()), ease::sineInOut),
                         Ease::create(FadeTo::out(kShrink), ease::sineOut)));
}

// --- The hat ---

void ClaimPlateRewardsLayer::showHat() {
    // Skip was tapped while the rewards were waiting or flying. They had their second to fly, and
    // now the hat is left out.
    if (isSkipped_) return endAtOnce();
    createLevelUpTitle();
    firework_ = put(this, skeleton(kSpineChefHatUpgradeFirework), anchor::middle, {}, 1);
    if (firework_) {
        firework_->setAnimation("Fall", false);
        firework_->addAnimation("Idle", true);
    }
    shine_ = put(this, skeleton(kSpineRewardItemShine), anchor::middle, {0, 200}, 2);
    if (shine_) {
        shine_->setScale(3);
        shine_->setOpacity(0);
        shine_->setAnimation("Idle", true);
        shine_->runAction(Sequence::create(Delay::create(kUntilShine), FadeTo::in(kShineFade)));
    }
    createHat();
}

void ClaimPlateRewardsLayer::createLevelUpTitle() {
    levelUpTitle_ =
        put(this, archedLabel("LevelUp.NewChefLevel", kNewLevel, 1200), anchor::middle, {0, 800}, 5);
    // The label may already be scaled, so the steps below multiply this value and don't set sizes
    // of their own.
    const float scale = levelUpTitle_->getScale();
    levelUpTitle_->setScale(0.5f * scale);
    levelUpTitle_->setOpacity(0);
    const Vec2 middle = layerContainer_->getContentSize().corner() / 2;
    // One move of the title: a height above the middle and a size, reached together.
    const auto step = [&](float seconds, float y, float size, ease::Curve curve) {
        return Ease::create(Together::create(MoveTo::create(seconds, middle + design(Vec2{0, y})),
                                             ScaleTo::create(seconds, size * scale)),
                            std::move(curve));
    };
    // Invisible for 0.734 seconds, then there at once: up to 1140, back to 1063 and to rest at
    // 1090, while the size goes 1.1, 0.95, 1. It stands still after about 1.27 seconds.
    levelUpTitle_->runAction(Sequence::create(
        Delay::create(kUntilLevelUp), FadeTo::in(0), step(kLevelUpRise, 1140, 1.1f, ease::sineOut),
        step(kLevelUpDrop, 1063, 0.95f, ease::sineInOut), step(kLevelUpSettle, 1090, 1, ease::sineInOut)));
}

void ClaimPlateRewardsLayer::createHat() {
    hat_ = put(this, skeleton(kSpineChefHatUpgrade), anchor::middle, {}, 3);
    // Without the hat no animation would ever report its end, so the last step starts right away
    // and the player can leave.
    if (!hat_) return showDone();
    // The number must go up even if the stored level hasn't yet. From old level 4, a stored 4 or 5
    // gives 5, and a stored 6 gives 6.
    const int newLevel = std::max(current::merge().getOrderLevel(), oldLevel_ + 1);
    // The old number goes at 0.6333 seconds, just when the second new one appears; the first new
    // one has been there since 0.4333.
    addToHat("OldLevel", levelDigits(oldLevel_))
        ->runAction(Sequence::create(Delay::create(kTurn), Show::hide()));
    showLater(addToHat("NewLevel1", levelDigits(newLevel)), kNewAppears);
    showLater(addToHat("NewLevel2", levelDigits(newLevel)), kTurn);
    Node* const title = archedLabel("LevelUp.LevelUp", kLevelUp, 900);
    showLater(addToHat("LevelUP", title), kTitleAppears);
    // Only after addToHat(), whose put() places the title itself.
    title->setPositionY(design(15));

    runAction(after(kUntilUpgradeSound, [this] {
        // The delay runs on the layer, not on the hat, so it outlasts a skip and has to check for
        // one.
        if (!isSkipped_) playEffect(kSoundUpgrade);
    }));
    // Set before the animation starts, so that its end can't be missed.
    hat_->setCompletionListener([this](const SkeletonEntry&) { showDone(); });
    hat_->setAnimation("Show", false);
}

Node* ClaimPlateRewardsLayer::addToHat(const char* slot, Node* content) {
    FollowSpineBone* const holder = FollowSpineBone::create(hat_, slot, true);
    hat_->addChild(holder, 1);
    put(static_cast<Node*>(holder), content, anchor::bottomLeft);
    // The holder is returned, not the content, so callers show and hide the node that follows the
    // bone.
    return holder;
}

void ClaimPlateRewardsLayer::showLater(Node* node, float seconds) {
    node->setVisible(false);
    node->runAction(Sequence::create(Delay::create(seconds), Show::create()));
}

void ClaimPlateRewardsLayer::showDone() {
    step_ = kDone;
    showTapHint();
}

// --- Leaving ---

void ClaimPlateRewardsLayer::runDismissAlertAction(Animation, bool done) {
    skipItem_->setEnabled(false);
    skipItem_->runAction(FadeTo::out(kSkipFade));
    hideTapHint();
    // This and the next nodes exist only once the hat step has begun, and the layer can be closed
    // without it.
    if (levelUpTitle_) {
        levelUpTitle_->stopAllActions();
        // Held for 0.1 seconds and faded for 0.1, so the title is gone when the hat is handed over
        // at 0.2.
        levelUpTitle_->runAction(Sequence::create(Delay::create(kLevelUpHold), fade(kLevelUpFade)));
    }
    if (shine_) {
        shine_->stopAllActions();
        shine_->runAction(Together::create(ScaleTo::create(kShineShrink, 0.3f * shine_->getScale()),
                                           FadeTo::out(kShineShrink)));
    }
    if (firework_) {
        firework_->stopAllActions();
        firework_->runAction(FadeTo::out(kFireworkFade));
    }
    runAction(after(kUntilFlight, [this] {
        // The receiver gets a world position, since it doesn't know this layer's space. Without a
        // hat the layer's own place has to do.
        const Vec2 place = hat_ ? hat_->convertToWorldSpace({}) : NodeUtil::convertToWorldSpace(this);
        if (hat_) hat_->setVisible(false);
        if (onCollectChefHat) onCollectChefHat(place);
    }));
    // The layer stays until 1.234 seconds, about one second after the hat was handed over, and
    // then reports the end.
    if (done) runAction(after(kFlight, [this] { dismissActionDone(); }));
}

// --- Skipping ---

void ClaimPlateRewardsLayer::createSkipButton() {
    Menu* const menu = Menu::create();
    menu->setPosition(Vec2());
    addChildInLayer(menu, 10);
    skipItem_ =
        MenuItemSpriteExt::create(picture("MergeLayer/Alert/ClaimPlateRewardsLayer/CookLevelSkip.png"),
                                  nullptr, [this](Ref*) { skipMenuItemAction(); });
    // Hidden and disabled until showRewards() has opened the claim.
    skipItem_->setVisible(false);
    skipItem_->setEnabled(false);
    const Size window = Director::shared().getWinSize(), size = skipItem_->getContentSize();
    // The place is the middle of the button in window coordinates, hence the half sizes. At the
    // bottom the larger of the margin and the safe edge counts. The setPosition() below replaces
    // the corner that put() chose.
    const Vec2 place{window.width - design(kSkipMargin) - size.width / 2,
                     std::max(design(kSkipBottom), CommonUtil::getSafeBottomEdge()) + size.height / 2};
    put(menu, skipItem_.get(), anchor::bottomLeft)->setPosition(menu->convertToNodeSpace(place));
}

void ClaimPlateRewardsLayer::skipMenuItemAction() {
    // std::exchange() sets the flag and returns its old value, so a second tap ends here.
    if (isDidDismiss() || std::exchange(isSkipped_, true)) return;
    playEffect(kSoundButtonClick);
    skipItem_->setEnabled(false);
    // Waiting rewards are claimed first, so skipping doesn't lose them. Between the claim and the
    // hat nothing more happens here: the flag is enough, and showHat() reads it.
    if (step_ == kRewards) claimMenuItemAction(skipItem_);
    else if (hat_ || step_ == kDone) endAtOnce();
}

void ClaimPlateRewardsLayer::endAtOnce() {
    if (hat_) {
        // Otherwise the end of the hat's animation could still call showDone() and bring the tap
        // hint back.
        hat_->setCompletionListener(nullptr);
        hat_->setTimeScale(0);
    }
    for (Node* const node : {static_cast<Node*>(hat_), static_cast<Node*>(levelUpTitle_),
                             static_cast<Node*>(shine_), static_cast<Node*>(firework_)})
        if (node) node->setVisible(false);
    step_ = kDone;
    dismissAlert();
}

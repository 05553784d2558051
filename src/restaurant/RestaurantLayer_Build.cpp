// A build step: its payment, the work on the map, the rewards that fly, and what follows.
#include <algorithm>

#include "common/Scenes.h"
#include "config/DataConfig.h"
#include "data/Current.h"
#include "data/events/MergeSaleData.h"
#include "data/merge/MergeStoreData.h"
#include "data/merge/MergeTempInventoryData.h"
#include "data/player/RestaurantBuildData.h"
#include "engine/action/Composite.h"
#include "engine/action/Easing.h"
#include "engine/action/InstantActions.h"
#include "engine/action/IntervalActions.h"
#include "framework/action/TDActions.h"
#include "framework/value/TDRandom.h"
#include "merge/game/MergeGameLayer.h"
#include "merge/game/MergeGuideLayer.h"
#include "platform/SoundManager.h"
#include "restaurant/ComingSoonAlert.h"
#include "restaurant/HomeMenuItems.h"
#include "restaurant/RestaurantBuildingLayer.h"
#include "restaurant/RestaurantCompleteAlert.h"
#include "restaurant/RestaurantHelpAlert.h"
#include "restaurant/RestaurantLayer.h"
#include "restaurant/RestaurantTaskAlert.h"
#include "restaurant/RestaurantUnlockAlert.h"
#include "ui/ClaimChestLayer.h"
#include "ui/MergeItemRes.h"
#include "ui/UISpineLoader.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr int kShineTag = 15003, kSoundsTag = 15004;
constexpr float kSoundsDelay = 0.461f;
constexpr float kShineBeforeEnd = 1.2f;

constexpr int kBarZOrder = 21;
constexpr float kBarHeight = 300, kBarSlide = 0.5f;

constexpr float kRewardDelay = 0.35f, kItemInterval = 0.04f;
constexpr float kRewardPitch = 80;
constexpr float kItemSpread = 0.25f, kItemFlight = 0.45f, kItemScale = 1.2f;
constexpr float kCoinSpread = 0.15f, kCoinFlight = 0.45f, kCoinScale = 1.2f;

}  // namespace

bool RestaurantLayer::isFinished() const {
    const RestaurantBuildData& build = current::restaurants();
    return build.getRestaurantID() > restaurantID_ || !build.getCurrentStepCfg();
}

// --- The task ---

// In the tutorial this button lies above the guide, which goes on in the window.
void RestaurantLayer::restaurantTaskAction() {
    removeGuideLayer();
    if (isFinished()) show(ComingSoonAlert::create());
    else showRestaurantTaskAlert();
}

bool RestaurantLayer::showRestaurantTaskAlert() {
    taskAlert_ = RestaurantTaskAlert::create();
    if (!taskAlert_) return false;
    taskAlert_->startCallback = [this] {
        if (isGuideShowing()) getGuideLayer()->didClickTaskAlertButton();
        isTooDear_ = !isUpgrading_ && !startRestaurantTask();
        return true;
    };
    taskAlert_->didShowCallback = [this](AlertBoard*) { checkTaskButtonGuide(); };
    return show(taskAlert_, [this] {
        taskAlert_ = nullptr;
        if (std::exchange(isTooDear_, false)) showRestaurantHelpAlert();
    });
}

void RestaurantLayer::showRestaurantHelpAlert() {
    RestaurantHelpAlert* const alert = RestaurantHelpAlert::create();
    if (alert) {
        alert->setKeyBackEnabled(false);
        alert->cookCallback = [this, alert] {
            alert->didDismissCallback = [this](AlertBoard*) { leaveFor(MergeGameLayer::scene()); };
        };
    }
    show(alert);
}

bool RestaurantLayer::startRestaurantTask() {
    RestaurantBuildData& build = current::restaurants();
    RestaurantStepCfg* const step = build.getCurrentStepCfg();
    const Vector<Reward*> rewards = build.getUpgradeRewards();
    if (!build.canUpgrade()) return false;
    isUpgrading_ = hasBuilt_ = true;
    holdForPopups();
    build.upgradeBuilding();
    upgradeRewards_ = rewards;
    if (current::store().isBuildStepAfterStoreUnlock(step->getRestaurantID(), step->getChestID(),
                                                     step->getStep()))
        current::merge().getBeginSaleData()->activate();
    buildingLayer_->upgradeSlot(step);
    return true;
}

// --- The work ---

void RestaurantLayer::followBuildingLayer() {
    buildingLayer_->buildCallback = [this] {
        playEffect(kSoundButtonClick);
        showRestaurantTaskAlert();
    };
    buildingLayer_->upgradeBeganCallback = [this](RestaurantStepCfg* step) {
        people_->prepareMainRoleActionLayout(step);
        hiddenUILayer(true, true);
        slideBlackBars(true);
    };
    buildingLayer_->buildFocusedCallback = [this](RestaurantStepCfg* step) {
        playRestaurantBuildSounds(step);
    };
    buildingLayer_->renovateBeganCallback = [this](RestaurantStepCfg* step, float seconds) {
        people_->playMainRoleAction(step, seconds);
        if (seconds > 0) playBuildShine(seconds);
    };
    buildingLayer_->upgradeEndedCallback = [this](RestaurantStepCfg*, Vec2 from) {
        showUILayer(true, true);
        slideBlackBars(false);
        updateHint();
        people_->updateCustomers();
        runCollectUpgradeRewards(from);
    };
}

void RestaurantLayer::slideBlackBars(bool in) {
    const Size window = getContentSize(), size{window.width, design(kBarHeight)};
    const auto slide = [&](Ptr<ColorLayer>& bar, float outside, float inside) {
        if (!bar) {
            bar = ColorLayer::create({0, 0, 0, 255}, size);
            addChild(bar, kBarZOrder);
        }
        if (in) bar->setPosition(0, outside);
        bar->stopAllActions();
        bar->runAction(Ease::create(TDMoveY::create(kBarSlide, in ? inside : outside), ease::sineOut));
    };
    slide(topBlackBar_, window.height, window.height - size.height);
    slide(bottomBlackBar_, -size.height, 0);
}

void RestaurantLayer::playRestaurantBuildSounds(const RestaurantStepCfg* step) {
    stopActionByTag(kSoundsTag);
    Vector<Action*> sounds{Delay::create(kSoundsDelay)};
    int heard = 0;
    for (const RestaurantBuildSoundEvent& event : step->getBuildSoundEvents()) {
        preloadEffect(event.sound);
        sounds.append(Delay::create(static_cast<float>(event.delay - heard) / 1000));
        sounds.append(Call::create([sound = event.sound] { SoundManager::playEffect(sound, false, 0); }));
        heard = event.delay;
    }
    Action* const row = Sequence::create(sounds);
    row->setTag(kSoundsTag);
    runAction(row);
}

void RestaurantLayer::playBuildShine(float renovation) {
    stopActionByTag(kShineTag);
    runAction(after(std::max(renovation - kShineBeforeEnd, 0.0f), [] { playEffect(kSoundBuildShine); }),
              kShineTag);
}

// --- The rewards ---

// Side by side from the place of the work, the chest's coin first. Items wait for one another.
void RestaurantLayer::runCollectUpgradeRewards(Vec2 from) {
    const float pitch = design(kRewardPitch);
    const Vec2 start = from - Vec2{upgradeRewards_.size() * pitch / 2, 0};
    runCollectChestCoinAction(start, kRewardDelay);
    int place = 0, items = 0;
    for (Reward* const reward : std::exchange(upgradeRewards_, {})) {
        const bool isItem = reward->getType() == kRewardItem;
        const float wait = isItem ? static_cast<float>(items) * kItemInterval : 0;
        onCollectItemAction(reward, start + Vec2{++place * pitch, 0}, kRewardDelay + wait);
        if (isItem) items += reward->getCount();
    }
}

void RestaurantLayer::onCollectItemAction(Reward* reward, Vec2 from, float delay) {
    if (reward->getType() == kRewardItem) onCollectItemReward(reward, from, delay);
    else flights().runCollectCurrencyAction(reward, from, delay);
}

// One picture after the other; with the first the items are in the queue.
void RestaurantLayer::onCollectItemReward(Reward* reward, Vec2 from, float delay) {
    const Vec2 start = convertToNodeSpace(from), target = getInventoryPosition();
    const float fit = getFitScale();
    for (int i = 0; i < reward->getCount(); ++i) {
        SpriteExt* const icon = itemPicture(reward->getItemID(), reward->getItemLevel(), fit * kItemScale);
        flights().place(icon, start, icon->getScale());
        icon->setVisible(false);
        const Vec2 aside =
            start + Vec2{TDRandom::randomFloatBetween(10, 80), TDRandom::randomFloatBetween(-80, 80)} * fit;
        icon->runAction(Sequence::create(Delay::create(delay + i * kItemInterval), Show::create(),
                                         Ease::create(MoveTo::create(kItemSpread, aside), ease::sineOut),
                                         Ease::create(Together::create(MoveTo::create(kItemFlight, target),
                                                                       ScaleTo::create(kItemFlight, fit)),
                                                      ease::sineInOut),
                                         Call::create([this, target, fit] {
                                             playEffect(kSoundCoins);
                                             SoundManager::playMatchVibration(false);
                                             flights().runCollectAnimation(target, fit * 0.75f);
                                         }),
                                         RemoveSelf::create()));
    }
    runAction(after(delay + kItemSpread + kItemFlight,
                    [held = Ptr<Reward>(reward)] { current::queue().clearTempReward(held); }));
}

void RestaurantLayer::runCollectChestCoinAction(Vec2 from, float delay) {
    const Vec2 start = convertToNodeSpace(from), target = restingPlace(taskMenuItem_, leftPanel_);
    const float fit = getFitScale();
    SpriteExt* const coin = frame("Common/chestCoin.png");
    flights().place(coin, start, 0);
    const Vec2 aside =
        start + Vec2{TDRandom::randomFloatBetween(-50, 50), TDRandom::randomFloatBetween(-50, 50)} * fit;
    coin->runAction(Sequence::create(
        Delay::create(delay),
        Ease::create(Together::create(MoveTo::create(kCoinSpread, aside),
                                      ScaleTo::create(kCoinSpread, fit * kCoinScale)),
                     ease::sineOut),
        Ease::create(MoveTo::create(kCoinFlight, target), ease::sineInOut), Call::create([this, target, fit] {
            playEffect(kSoundCoins);
            SoundManager::playMatchVibration(false);
            flights().runCollectAnimation(target, fit);
            updateRestaurantTaskMenuItem();
        }),
        RemoveSelf::create()));
}

// --- What follows ---

// A full bar is seen before its chest opens.
void RestaurantLayer::updateRestaurantTaskMenuItem() {
    const bool isChestFull = current::restaurants().getStep() == 1;
    const float seconds = isChestFull ? taskMenuItem_->updateProgressToFull(true) : 0;
    runAction(after(seconds, [this, isChestFull] {
        if (!isFinished()) taskMenuItem_->updateStatus(!isChestFull);
        isUpgrading_ = false;
        checkAutoPopup();
    }));
}

bool RestaurantLayer::checkMainChestOpen() {
    if (!current::restaurants().getUnclaimChestID()) return false;
    const Vector<Reward*> rewards = current::restaurants().getUnclaimChestRewards();
    const auto claim = [rewards](bool display) {
        current::user().addRewards(rewards, {.scene = kGemBonusRestaurant, .display = display});
        current::restaurants().didClaimChestReward();
    };
    UISpineAnimation* const chest = UISpineLoader::sharedInstance()->getAnimation(kSpineRestaurantChest);
    if (chest) chest->setPosition(taskMenuItem_->getChestWorldPosition());
    ClaimRewardsLayer* const layer =
        rewards.empty() ? nullptr : ClaimRestaurantMainChestLayer::create(rewards, chest);
    if (!layer) {
        claim(false);
        return false;
    }
    layer->claimCallback = [claim](Ref*) { claim(true); };
    return show(layer);
}

bool RestaurantLayer::checkRestaurantComplete() {
    if (!current::restaurants().getFinishedID()) return false;
    const bool isSeen = current::restaurants().isCompletionSeen();  // before the game was closed
    show(isSeen ? nullptr : RestaurantCompleteAlert::create(), [this] {
        current::restaurants().didSeeCompletion();
        showNextRestaurantUnlockAlert();
    });
    return true;
}

// The next restaurant has a scene of its own. Behind the last one this stays as it is.
void RestaurantLayer::showNextRestaurantUnlockAlert() {
    const int next = restaurantID_ + 1;
    if (DataConfig::shareInstance()->getRestaurantCfg(next)) {
        showWhenFree(RestaurantUnlockAlert::create(next), [this] {
            current::restaurants().didCelebrate();
            leaveFor(scene(getFromLayerType(), false));
        });
        return;
    }
    showWhenFree(ComingSoonAlert::create(), [this, next] {
        current::restaurants().didCelebrate();
        restaurantID_ = next;
    });
}

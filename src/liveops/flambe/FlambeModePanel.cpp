#include "liveops/flambe/FlambeModePanel.h"

#include "data/Current.h"
#include "data/merge/FlambeModeData.h"
#include "engine/base/Random.h"
#include "engine/draw/ClipNode.h"
#include "engine/scene/Layer.h"
#include "merge/orders/LevelProgress.h"
#include "ui/FlambeModeTimerLabel.h"
#include "ui/Look.h"
#include "ui/NodeUtil.h"
#include "ui/UISpineLoader.h"

using namespace engine;
using namespace tandrel2d;
using current::flambe;

namespace {

constexpr Size kSize{450, 700};
constexpr float kPressed = 0.05f;

// Heights from the foot of the panel.
constexpr float kBackgroundY = 315, kChefY = 115, kFiresY = 158, kProgressY = 60;
constexpr float kFirePitch = 18;           // points
constexpr float kTimeWidth = design(180);  // beside the flame
constexpr int kRelayFire = 2;              // the middle one

constexpr ByLanguage kTimeSize{48,
                               {{kLanguageHindi, 38},
                                {kLanguageSimplifiedChinese, 40},
                                {kLanguageTraditionalChinese, 40},
                                {kLanguageVietnamese, 40},
                                {kLanguageThai, 40},
                                {kLanguageJapanese, 45},
                                {kLanguageKorean, 45}}};

constexpr int kSkeletons[] = {kSpineFlambeChefCharacter, kSpineFlambeCount, kSpineFlambeChef,
                              kSpineFlambeChef + 1};

SpriteExt* piece(const char* name) { return frame(std::string("MergeGameLayer/FlambeMode/") + name); }

UISpineAnimation* skeleton(int fileID) { return UISpineLoader::sharedInstance()->getAnimation(fileID); }

}  // namespace

// --- Building ---

FlambeModePanel* FlambeModePanel::create(const Callback& callback) {
    return createWith<FlambeModePanel>([&](FlambeModePanel& panel) { return panel.initPanel(callback); });
}

FlambeModePanel::~FlambeModePanel() {
    for (const int fileID : kSkeletons) UISpineLoader::sharedInstance()->unload(fileID);
}

bool FlambeModePanel::initPanel(const Callback& callback) {
    if (!MergeLiveOpsPanel::initPanel(kPanelFlambeMode, kSize, callback)) return false;
    setSelectedScaleOffset(kPressed);
    put(this, piece("bg.png"), anchor::bottom, {0, kBackgroundY}, -1);
    createChef();
    createFires();
    createProgress();
    createTimer();
    updatePanel(false);
    return true;
}

// He stands behind the bar.
void FlambeModePanel::createChef() {
    SpriteExt* const bar = put(this, piece("bar.png"), anchor::bottom, {}, 1);
    bar->setAnchorPoint(anchor::bottom);
    const float edge = bar->getContentSize().height / 2;
    const Size size = getContentSize();
    ColorLayer* const seen = ColorLayer::create({255, 255, 255, 255}, {size.width, size.height - edge});
    seen->setPosition(0, edge);
    ClipNode* const clip = ClipNode::create(seen);
    clip->setContentSize(size);
    addChild(clip);

    chef_ = put(clip, skeleton(kSpineFlambeChefCharacter), anchor::bottom, {0, kChefY});
    if (!chef_) return;
    chef_->setAnimation("Idle", true);
    chef_->setCompletionListener([this](const SkeletonEntry& ended) {
        if (ended.getName() == "Idle" && ++idleCount_ > 1) playChefRandomAction();
    });
}

void FlambeModePanel::createFires() {
    fireBar_ = put(this, group({}), anchor::bottom, {0, kFiresY}, 1);
    put(fireBar_.get(), piece("fireStand.png"), anchor::middle);
    for (int i = 0; i < std::ssize(fires_); ++i) {
        Fire& fire = fires_[i];
        fire.slot = put(fireBar_.get(), group({}), anchor::middle);
        fire.slot->setPosition(kFirePitch * (i - kRelayFire), 0);
        put(fire.slot.get(), piece("fireBg.png"), anchor::middle);
        fire.flame = put(fire.slot.get(), piece("fire.png"), anchor::middle);
        if (i + 1 == std::ssize(fires_)) continue;
        fire.charge = put(fire.slot.get(), skeleton(kSpineFlambeCount), anchor::middle, {}, 1);
        if (!fire.charge) continue;
        fire.charge->setVisible(false);
        fire.charge->setCompletionListener(
            [charge = fire.charge.get()](const SkeletonEntry&) { charge->setVisible(false); });
    }
}

void FlambeModePanel::createProgress() {
    progress_ = put(this,
                    ProgressNode::create({.backgroundFrame = "MergeGameLayer/FlambeMode/progressBg.png",
                                          .barFrame = "MergeGameLayer/FlambeMode/progress.png",
                                          .labelPrefix = "MergeGameLayer/FlambeMode/ProgressNumber/",
                                          .backgroundWidth = 322,
                                          .barWidth = 320}),
                    anchor::bottom, {0, kProgressY}, 1);
    put(this, piece("custom.png"), anchor::bottom, {-153, kProgressY}, 1);
    plate_ = put(this, piece("plate.png"), anchor::bottom, {141, kProgressY + 2}, 1);
}

void FlambeModePanel::createTimer() {
    timerLabel_ = put(this,
                      FlambeModeTimerLabel::create({.fontSize = kTimeSize,
                                                    .color = 0xffffffff,
                                                    .outline = 0x375fe3ff,
                                                    .outlineWidth = 3,
                                                    .width = kTimeWidth}),
                      anchor::bottom, {27, kFiresY}, 2);
    boostIcon_ = put(this, piece("fire.png"), anchor::bottom, {-100, kFiresY}, 2);
}

// --- The chef ---

void FlambeModePanel::playChef(const char* action) {
    if (!chef_) return;
    idleCount_ = 0;
    chef_->setAnimation(action, false);
    chef_->addAnimation("Idle", true);
}

void FlambeModePanel::playChefRandomAction() { playChef(Random::shared().below(2) ? "Smile" : "Think"); }

void FlambeModePanel::updateChef(bool burns) {
    if (!chef_ || chefBurns_ == burns) return;
    const bool hasJustBegun = burns && chefBurns_.has_value();
    chefBurns_ = burns;
    idleCount_ = 0;
    if (!hasJustBegun) return chef_->setAnimation(burns ? "FlambeIdle" : "Idle", true);
    chef_->setAnimation("FlambeBegin", false);
    chef_->addAnimation("FlambeIdle", true);
}

// --- Refreshing ---

// What has come since the last time flares up.
void FlambeModePanel::updatePanel(bool animated) {
    const auto [finished, total] = LevelProgress::current();
    const bool burns = flambe().isBoostActive();
    const std::array now{finished,
                         total,
                         int{burns},
                         int{flambe().isRelayMode()},
                         int{flambe().isActive()},
                         int{flambe().isFiveFireBoostTriggeredThisLevel()},
                         flambe().getFiveFireOrderCount()};
    if (!animated && now == shown_) return;
    const bool hasNew = finished > 0 && (animated || (total == shown_[1] && finished > shown_[0]));
    shown_ = now;
    if (total > 0) progress_->updateProgress(finished, total, hasNew);
    updateChef(burns);
    updateFlames(burns);
    updateTime(burns);
    updateFires(burns, hasNew);
}

void FlambeModePanel::updateFlames(bool burns) {
    const int fileID = kSpineFlambeChef + (flambe().isRelayMode() ? 0 : 1);
    if (burns && (!flames_ || flames_->getFileID() != fileID)) {
        if (flames_) flames_->removeFromParent();
        flames_ = put(this, skeleton(fileID), anchor::bottom, {0, kBackgroundY}, -2);
        if (flames_) flames_->setVisible(false);
    }
    if (!flames_ || flames_->isVisible() == burns) return;
    flames_->setVisible(burns);
    if (!burns) return;
    flames_->setAnimation("Show", false);
    flames_->addAnimation("Idle", true);
}

void FlambeModePanel::updateTime(bool burns) {
    timerLabel_->setVisible(burns);
    boostIcon_->setVisible(burns);
    if (burns) timerLabel_->countDown([this] { return getRemainSeconds(); }, [this] { updatePanel(false); });
}

void FlambeModePanel::updateFires(bool burns, bool hasNew) {
    const bool isRelay = flambe().isRelayMode();
    const bool counts =
        !isRelay && !burns && flambe().isActive() && !flambe().isFiveFireBoostTriggeredThisLevel();
    const int lit = counts ? flambe().getFiveFireOrderCount() : 0;
    fireBar_->setVisible(burns || isRelay || counts);
    for (int i = 0; i < std::ssize(fires_); ++i) {
        const Fire& fire = fires_[i];
        fire.slot->setVisible(counts || (isRelay && !burns && i == kRelayFire));
        fire.flame->setVisible(i < lit);
        if (!fire.charge) continue;
        const bool isNew = hasNew && i == lit - 1;
        fire.charge->setVisible(isNew);
        if (isNew) fire.charge->setAnimation("Charge", false);
    }
}

int FlambeModePanel::getRemainSeconds() { return flambe().getRemainBoostSeconds(); }
Vec2 FlambeModePanel::getPlateWorldPosition() const { return NodeUtil::convertToWorldSpace(plate_); }

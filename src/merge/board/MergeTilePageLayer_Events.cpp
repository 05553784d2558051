// What timers and events report, areas that open, and the fire of flambe mode.

#include <utility>

#include "common/EventManager.h"
#include "data/Current.h"
#include "data/merge/FlambeModeData.h"
#include "data/merge/LeaderboardData.h"
#include "data/merge/MergeInventoryData.h"
#include "engine/base/Random.h"
#include "framework/event/TDEventCenter.h"
#include "merge/board/MergeTilePageLayer.h"
#include "platform/SoundManager.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr float kShineLead = 0.25f;  // until an area opens
constexpr const char* kBreaks[] = {"Break1", "Break2", "Break3"};

// The generator whose first charge a guide waits for.
constexpr ItemID kGuideItem = 1001;
constexpr int kGuideItemLevel = 6;

}  // namespace

void MergeTilePageLayer::listen() {
    TDEventCenter& events = *TDEventCenter::sharedInstance();
    // A timer tells its tile alone, and the board of an event may lie over the kitchen's.
    const auto onTimer = [&](const char* name, bool (MergeItemData::*hasOne)() const,
                             void (MergeTilePageLayer::*handler)(MergeItemNode*)) {
        events.addListener(name, this, [this, hasOne, handler](TDEvent* event) {
            const auto* const tile = dynamic_cast<MergeTilePos*>(event->getUserData());
            MergeItemNode* const node = tile ? getMergeItemNode(tile->getRow(), tile->getCol()) : nullptr;
            if (node && (node->getItemData()->*hasOne)()) (this->*handler)(node);
        });
    };
    onTimer(EventManager::kEventItemChargeFinished, &MergeItemData::isItemProduce,
            &MergeTilePageLayer::onItemChargeFinished);
    onTimer(EventManager::kEventCookwareCookDone, &MergeItemData::isItemCookware,
            &MergeTilePageLayer::onCookwareCookDone);
    onTimer(EventManager::kEventItemUnlockFinished, &MergeItemData::isItemBox,
            &MergeTilePageLayer::onItemUnlockFinished);
    onTimer(EventManager::kEventItemBubbleDisappear, &MergeItemData::isItemBubble,
            &MergeTilePageLayer::checkItemBubbleDisappear);
    events.addListener(EventManager::kEventCheckFlambeMode, this, [this](TDEvent*) { checkFlambeMode(); });
    events.addListener(LeaderboardData::kItemsCleared, this, [this](TDEvent*) { clearLeaderboardItems(); });
}

// --- Timers that have run out ---

void MergeTilePageLayer::onItemChargeFinished(MergeItemNode* node) {
    host_->onProduceCoolDownFinished(node);
    if (!isHeld(node)) startItemAction(node, node->runChargeAction());
    checkProduceNewItem(node->getRow(), node->getCol());
    host_->hiddenItemTipPanel(node);
    if (node->getItemData()->isSameItem(kGuideItem, kGuideItemLevel)) host_->onCheckChargeGuide();
}

void MergeTilePageLayer::onItemUnlockFinished(MergeItemNode* box) {
    if (isHeld(box)) box->updateNode();
    else startItemAction(box, box->runChargeAction());
    page_->checkUnlockingBoxItem();  // another one may begin
    host_->hiddenItemTipPanel(box);
}

void MergeTilePageLayer::onCookwareCookDone(MergeItemNode* cookware) {
    SoundManager::playEffect(kSoundCookDone, false);
    cookware->runAfterCookwareSandglassSpeedUpFinished([this, cookware] {
        if (!isOnBoard(cookware) || !cookware->getItemData()->isCookDone()) return;
        checkItemChecked(cookware);
        host_->onCheckCookDoneGuide();
    });
}

// A round of the leaderboard is over.
void MergeTilePageLayer::clearLeaderboardItems() {
    removeItems(kItemLeaderboardIngredient);
    removeItems(kItemLeaderboardDish);
    for (MergeItemNode* const node : nodesInOrder())
        if (node->getItemData()->isItemCookware()) node->updateNode();
    host_->hiddenItemCookPanel();
}

// --- Areas ---

bool MergeTilePageLayer::getAreaLockTagWorldPosition(int areaLevel, Vec2& position) const {
    return itemLayer_->getAreaLockTagWorldPosition(areaLevel, position);
}

void MergeTilePageLayer::runAreaUnlockShineAction(Vec2 position) {
    play(kSpineAreaUnlockShine, "Show", convertToNodeSpace(position), kZText);
    runLater(kShineLead, [this] { checkAreaLock(); });
}

void MergeTilePageLayer::checkAreaLock() {
    for (const MergeItemData* const item : rules_.openAreas()) {
        MergeItemNode* const node = nodeOf(item);
        playOnTile(kSpineAreaUnlock, kBreaks[Random::shared().below(std::size(kBreaks))], node);
        node->runAreaUnlockAction(0);
    }
    for (int level = current::merge().getOrderLevel(); level > 0; --level) itemLayer_->unlockAreaTag(level);
}

// --- The fire of flambe mode ---

void MergeTilePageLayer::checkFlambeMode() {
    page_->checkFlambeMode();
    for (const auto& [key, node] : itemLayer_->getItemNodes()) node->updateNode();
    current::inventory().checkFlambeMode();
    host_->checkFlambeMode();
}

// Events tell when it is lit or handed on. It goes out by itself.
void MergeTilePageLayer::followFire(float) {
    const bool burns = current::flambe().isBoostActive();
    if (std::exchange(didBurn_, burns) && !burns) checkFlambeMode();
}

void MergeTilePageLayer::prepareFlambeModeCharge() {
    for (const auto& [key, node] : itemLayer_->getItemNodes())
        if (node->getItemData()->isAccelerateModeActive()) node->prepareFlambeModeCharge();
}

void MergeTilePageLayer::playFlambeModeCharge() {
    const bool isRelay = current::flambe().isRelayMode();
    const int file = isRelay ? kSpineFlambeCharge : kSpineFlambeCharge + 1;
    for (const auto& [key, node] : itemLayer_->getItemNodes())
        if (node->getItemData()->isAccelerateModeActive() && node->playFlambeModeCharge() &&
            !play(file, "Show", node->getPosition(), kZEffect))
            node->finishFlambeModeCharge();
}

#include "merge/board/MergeTilePageLayer.h"

#include "data/Current.h"
#include "data/merge/LeaderboardData.h"
#include "data/merge/MergeInventoryData.h"
#include "framework/event/TDEventCenter.h"
#include "merge/board/ItemMotion.h"
#include "merge/board/MergeTileLayer.h"
#include "ui/Look.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr float kEffectRest = 0.2f;  // that an effect stays after its end

// Who holds a board without listening to it.
MergeBoardHost* nobody() {
    struct Nobody final : MergeBoardHost {};
    static Nobody host;
    return &host;
}

}  // namespace

MergeTilePageLayer::MergeTilePageLayer() : host_(nobody()) {}
MergeTilePageLayer::~MergeTilePageLayer() = default;

MergeTilePageLayer* MergeTilePageLayer::create(MergeTilePageData* page) {
    return createWith<MergeTilePageLayer>(
        [page](MergeTilePageLayer& board) { return board.initLayer(page); });
}

bool MergeTilePageLayer::initLayer(MergeTilePageData* page) {
    if (!page) return false;
    page_ = page;
    rules_ = MergeRules(page);
    finder_ = MergeMatrixHint::create(page);
    page->resetItemStatus();
    page->setSelectedItem(nullptr);

    ignoreAnchorForPosition(false);
    setContentSize(page->getTilePageContentSize());
    put(this, MergeTileLayer::create(page), anchor::middle, {}, kZTiles);
    itemLayer_ = put(this, MergeItemLayer::create(page), anchor::middle, {}, kZItems);
    if (!page->isLiveOps()) {
        current::inventory().clearPopItemDatas();  // they have their nodes already
        checkAllTiles();
    }
    return true;
}

void MergeTilePageLayer::setHost(MergeBoardHost* host) { host_ = host ? host : nobody(); }

void MergeTilePageLayer::onEnter() {
    Layer::onEnter();
    schedule(&MergeTilePageLayer::checkHint, 0);
    if (page_->isLiveOps()) {
        runAction(Call::create([this] { checkAllTiles(); }));
        return;
    }
    listen();
    schedule(&MergeTilePageLayer::followFire, 0);
    const LeaderboardState state = current::leaderboard().getState();
    if (state == kLeaderboardFinished || state == kLeaderboardClaimed) clearLeaderboardItems();
}

void MergeTilePageLayer::onExit() {
    clearTileTouch();
    unselectItemNode(false);
    TDEventCenter::sharedInstance()->removeListener(this);
    Layer::onExit();
}

void MergeTilePageLayer::checkAllTiles() {
    for (int row = 0; row < page_->getMaxTileHeight(); ++row)
        for (int col = 0; col < page_->getMaxTileWidth(); ++col) checkProduceNewItem(row, col);
}

Vec2 MergeTilePageLayer::getTilePositionForWorldSpace(int row, int col) const {
    return convertToWorldSpace(getTilePosition(row, col));
}

// --- Nodes ---

MergeItemNode* MergeTilePageLayer::nodeOf(const MergeItemData* item) const {
    return item ? itemLayer_->getItemNode(item->getTilePosKey()) : nullptr;
}

bool MergeTilePageLayer::isOnBoard(const MergeItemNode* node) const {
    return node && nodeOf(node->getItemData()) == node;
}

MergeTilePageLayer::Nodes MergeTilePageLayer::nodesInOrder() const {
    Nodes nodes;
    for (int row = 0; row < page_->getMaxTileHeight(); ++row)
        for (int col = 0; col < page_->getMaxTileWidth(); ++col)
            if (MergeItemNode* const node = getMergeItemNode(row, col)) nodes.append(node);
    return nodes;
}

MergeItemNode* MergeTilePageLayer::addNode(MergeItemData* item) {
    MergeItemNode* const node = MergeItemNode::createWithData(item);
    itemLayer_->addItemNodeInLayer(node);
    itemLayer_->setItemNode(node);
    checkOrderNeedReminder(node);
    return node;
}

void MergeTilePageLayer::letGo(MergeItemNode* node, bool updatesInfo) {
    const Ptr<MergeItemNode> held = node;
    if (isOnBoard(node)) itemLayer_->removeItemNode(node);
    itemLayer_->hiddenCheckedBg(node->getRow(), node->getCol());
    while (busy_.remove(node)) {
    }
    node->setStatus(kItemStatusIdle);
    if (isHeld(node)) forgetTouch();
    if (dragTarget_ == node) setDragTarget(nullptr);
    if (selected_ == node) unselectItemNode(updatesInfo);
}

// --- Movements ---

void MergeTilePageLayer::startItemAction(MergeItemNode* node, float seconds) {
    beginItemAction(node);
    runLater(seconds, [this, held = Ptr<MergeItemNode>(node)] { itemActionDidFinished(held); });
}

void MergeTilePageLayer::beginItemAction(MergeItemNode* node) {
    stopHint();
    busy_.append(node);
    if (node->getStatus() == kItemStatusDragged && isHeld(node)) return;  // the finger keeps it
    node->setStatus(kItemStatusBusy);
    itemLayer_->reorderItemNodeActioning(node);
}

void MergeTilePageLayer::itemActionDidFinished(MergeItemNode* node) {
    if (!busy_.remove(node) || busy_.contains(node)) return;  // it has left, or does something else still
    if (node->getStatus() != kItemStatusBusy) return;
    node->setStatus(kItemStatusIdle);
    itemLayer_->reorderItemNodeNormal(node);
    checkItemBubbleDisappear(node);
    checkProduceNewItem(node->getRow(), node->getCol());
}

void MergeTilePageLayer::runLater(float seconds, std::function<void()> call) {
    if (seconds <= 0) return call();
    runAction(after(seconds, std::move(call)));
}

// --- Effects ---

// False without its files.
bool MergeTilePageLayer::play(int fileID, const char* animation, Vec2 place, ZOrder zOrder, float from) {
    UISpineAnimation* const effect =
        put(this, UISpineLoader::sharedInstance()->getAnimation(fileID), anchor::middle, {}, zOrder);
    if (!effect) return false;
    effect->setPosition(place);
    playOnce(effect, animation, kEffectRest);
    if (from > 0) effect->setCurrentTrackProgress(from / effect->getAnimationDuration(animation));
    return true;
}

void MergeTilePageLayer::playOnTile(int fileID, const char* animation, const MergeItemNode* node,
                                    float from) {
    play(fileID, animation, getTilePosition(node->getRow(), node->getCol()), kZEffect, from);
}

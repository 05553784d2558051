// Where the customers stand, and what of the strip is seen.
#include <algorithm>
#include <cmath>

#include "data/Current.h"
#include "data/merge/FlambeModeData.h"
#include "merge/orders/MergeOrderLayer.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr float kCardWidth = 500;
constexpr float kLockPanelY = 65;
constexpr float kBelow = 100;         // that cards may draw below the strip
constexpr float kScrollSpeed = 1000;  // a second
constexpr float kShortestScroll = 0.5f, kLongestScroll = 1;

}  // namespace

// --- The view ---

void MergeOrderContainer::setScrollWidth(float width) {
    container->setContentSize({width, getContentSize().height});
    stopRelocate();
    const float target = getTargetOffset().x;
    if (!shouldRelocateX() || within(target) == target || !touches.empty()) return;
    stopScrollDecelerating();
    stopScrollAction();
    relocateContainerX(isRunning());
}

void MergeOrderContainer::scrollTo(float x) {
    const float target = within(x);
    const float way = std::abs(target - getContentOffset().x);
    if (way == 0 || isTouched()) return;
    setContentOffset({target, 0}, std::clamp(way / design(kScrollSpeed), kShortestScroll, kLongestScroll));
}

Rect MergeOrderContainer::getWorldClipBoundRect() {
    Rect rect = TDScrollLayer::getWorldClipBoundRect();
    const float below = convertToWorldSpace({}).y - convertToWorldSpace({0, -design(kBelow)}).y;
    rect.y -= below;
    rect.height += below;
    return rect;
}

// --- Groups ---

// Served customers stay where they are until they have gone.
MergeOrderLayer::Group MergeOrderLayer::groupOf(const MergeOrderPanel* card, Group present) {
    switch (card->getOrderStatus()) {
        case kOrderReady: return kReady;
        case kOrderCooking: return kCooking;
        case kOrderIncomplete: return kOpen;
        default: return present;
    }
}

void MergeOrderLayer::sortOrderPanels() {
    if (std::ranges::all_of(groups_, &Cards::empty)) {
        createGroups();
        layOutOrderPanels(false);
        return;
    }
    MergeOrderPanel* const lit = updateOrderPanelGroups();
    layOutOrderPanels(isRunning());
    if (lit) scrollToOrderPanel(lit);
}

// As the player last saw them.
void MergeOrderLayer::createGroups() {
    cards_.sort([](const auto* a, const auto* b) { return a->getPanelPriority() > b->getPanelPriority(); });
    for (MergeOrderPanel* const card : cards_) groups_[groupOf(card, kOpen)].append(card);
    sortUncheckedPanelsByEnergyConsume();
}

// Those who were easiest to serve stand first.
void MergeOrderLayer::sortUncheckedPanelsByEnergyConsume() {
    const MergeOrderManager::OrderEnergies energies = orders_->getOrderEnergyConsumes();
    const auto rank = [&](const MergeOrderPanel* card) {
        const auto found = energies.find(card->getOrderData());
        return std::pair(found == energies.end() ? 0 : found->second, card->getOrderID());
    };
    groups_[kOpen].sort([&](const auto* a, const auto* b) { return rank(a) < rank(b); });
}

// The one who can be served now, else the first whose dishes cook now.
MergeOrderPanel* MergeOrderLayer::updateOrderPanelGroups() {
    MergeOrderPanel* lit[kGroupCount] = {};
    for (const Group from : {kReady, kOpen, kCooking}) {
        for (MergeOrderPanel* const card : Cards(groups_[from])) {
            const Group to = groupOf(card, from);
            if (to == from) continue;
            moveToGroup(card, from, to);
            if (!lit[to]) lit[to] = card;
        }
    }
    return lit[kReady] ? lit[kReady] : lit[kCooking];
}

void MergeOrderLayer::moveToGroup(MergeOrderPanel* card, Group from, Group to) {
    const Ptr<MergeOrderPanel> held = card;
    groups_[from].remove(card);
    Cards& group = groups_[to];
    int index = group.size();
    if (to == kOpen)
        for (index = 0; index < static_cast<int>(group.size()); ++index)
            if (group[index]->getOrderID() >= card->getOrderID()) break;
    group.insert(index, card);
}

// --- Places ---

MergeOrderLayer::Cards MergeOrderLayer::getCardsInOrder() const {
    Cards all;
    for (const Cards& group : groups_) all.append(group);
    return all;
}

float MergeOrderLayer::getFrontWidth() const {
    return row_.getWidth() + (isLockShown() ? lockPanel_->getContentSize().width : 0);
}

float MergeOrderLayer::getOrderPanelPositionX(int index) const {
    return getFrontWidth() + (index + 0.5f) * design(kCardWidth);
}

bool MergeOrderLayer::layOutOrderPanels(bool isSeen) {
    if (lockPanel_)
        glideTo(lockPanel_, {row_.getWidth() + lockPanel_->getContentSize().width / 2, design(kLockPanelY)},
                isSeen);
    for (const Group group : {kReady, kCooking, kOpen}) {
        int priority = group == kOpen ? 0 : groups_[group].size();
        for (MergeOrderPanel* const card : groups_[group]) {
            card->setPanelPriority(priority > 0 ? priority-- : 0);
            card->setLocalZOrder(kGroupCount - group);  // who is called to the front passes before the others
        }
    }
    bool moves = false;
    for (int index = 0; MergeOrderPanel* const card : getCardsInOrder()) {
        const float x = getOrderPanelPositionX(index++);
        moves |= card->getPositionX() != x;
        if (isSeen) card->runMoveAction(x);
        else card->standAt(x);
    }
    return moves;
}

void MergeOrderLayer::updateScrollSizeWidth() {
    const float width = getOrderPanelPositionX(cards_.size()) - design(kCardWidth) / 2;
    // However few they are, the view can begin past the events.
    container_->setScrollWidth(std::max(width, getContentSize().width - getMainPanelsOffset()));
}

// --- Scrolling ---

void MergeOrderLayer::scrollToOrderPanel(const MergeOrderPanel* card) {
    container_->scrollTo(getOffsetOf(card));
}

// The first ones are seen beside the panels, which nothing cuts; all others in the middle.
float MergeOrderLayer::getOffsetOf(const MergeOrderPanel* card) const {
    const float x = getOrderPanelPositionX(getCardsInOrder().indexOf(card));
    const float width = container_->getContentSize().width, main = getMainPanelsOffset();
    return x + main + design(kCardWidth) / 2 <= width ? main : width / 2 - x;
}

// The view starts at the first of these, past the events.
float MergeOrderLayer::getMainPanelsOffset() const {
    const float x = -row_.getLeftEdge(kPanelBuilding);
    // Nothing else says why nobody comes.
    return isLockShown() ? std::min(x, container_->getContentSize().width - getFrontWidth()) : x;
}

// Before the next layout: what stands at the view's left edge stays there, whatever comes or goes beside it.
void MergeOrderLayer::holdView() {
    const float edge = -container_->getTargetOffset().x, way = row_.follow(edge) - edge;
    container_->shiftContentOffset({-way, 0});
    for (Node* const panel : menu_->getChildren()) panel->setPositionX(panel->getPositionX() + way);
    for (MergeOrderPanel* const card : cards_) card->setPositionX(card->getPositionX() + way);
}

void MergeOrderLayer::scrollToMainPanels() {
    row_.layOut(false);
    layOutOrderPanels(false);
    jumpTo(getMainPanelsOffset());
}

void MergeOrderLayer::revealOrderPanel(const MergeOrderPanel* card) {
    const float half = design(kCardWidth) / 2, width = container_->getContentSize().width;
    const float x = getOrderPanelPositionX(getCardsInOrder().indexOf(card));
    const float seenAt = x + container_->getContentOffset().x;
    if (seenAt < half || seenAt > width - half) jumpTo(getOffsetOf(card));
}

void MergeOrderLayer::jumpTo(float x) { container_->setContentOffset({container_->within(x), 0}, false); }

void MergeOrderLayer::scrollToFlambeModeOrder() {
    if (!current::flambe().isRelayMode() || !current::flambe().isBoostActive()) return;
    for (const MergeOrderPanel* const card : cards_)
        if (current::flambe().isOrderIDAccelerated(card->getOrderID())) return scrollToOrderPanel(card);
}

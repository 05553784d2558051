/*
 * Builds bubbles with an arrow, holding a text or a grid of rewards, and keeps them on the screen.
 * The reward form of initNode works out the size first and then calls the plain form, which reads
 * that size for the background, the arrow and the text. The anchor lies on the side of the arrow,
 * so the node's position is the tip; setPosition then slides the anchor along that side when the
 * bubble would cross a screen margin.
 */
#include "ui/TipNode.h"

#include <algorithm>

#include "common/CommonUtil.h"
#include "engine/action/Composite.h"
#include "engine/action/InstantActions.h"
#include "engine/scene/Director.h"
#include "ui/MotionActions.h"

using namespace engine;

namespace {

constexpr float kScreenMargin = 50;
constexpr float kInfoMargin = 80;
constexpr TextLook kInfo{.color = 0xcb634dff, .shadow = 0xfff4e2bf, .shadowOffset = {0, -2}};

constexpr float kReward = 230, kRewardScale = 0.8f, kRewardLift = 15;
constexpr float kRewardMargin = 80, kTitleGap = 20, kTitleHeight = 160;

// By direction, from top on: where the arrow points, and how it is turned.
constexpr struct {
    // Half of this step added to the middle gives the middle of that side: for the top, {0.5, 0.5}
    // + {0, 0.5} = {0.5, 1}.
    Vec2 way;
    float rotation;
} kArrows[] = {{{0, 1}, 180}, {{-1, 0}, 90}, {{0, -1}, 0}, {{1, 0}, -90}};

// Directions start at 1 and the table at 0. The value must be one of the four, as nothing checks
// it here.
Vec2 wayOf(DirectionType direction) { return kArrows[direction - 1].way; }

// Up to five rewards share one row, six make two rows of three, and more go in rows of four. An
// empty list still gives 1, because initNode divides by the result.
int columnsFor(int rewards) { return rewards < 6 ? std::max(rewards, 1) : rewards == 6 ? 3 : 4; }

}  // namespace

TipNode* TipNode::create(const _TipOptions& options) {
    const Ptr<TipNode> tip = Ptr<TipNode>::adopt(new TipNode(options));
    return tip->initNode() ? pooled(tip) : nullptr;
}

TipNode* TipNode::createWithRewards(const Vector<Reward*>& rewards, const _TipOptions& options) {
    const Ptr<TipNode> tip = Ptr<TipNode>::adopt(new TipNode(options));
    return tip->initNode(rewards) ? pooled(tip) : nullptr;
}

TipNode* TipNode::create(Size size, DirectionType direction) {
    return create({.direction = direction, .size = size});
}

TipNode* TipNode::createWithInfo(const std::string& info, Size size, DirectionType direction) {
    return create({.direction = direction, .size = size, .info = info, .fontSize = 70});
}

TipNode* TipNode::createWithRewards(const Vector<Reward*>& rewards, const std::string& title,
                                    DirectionType direction, int minWidth) {
    return createWithRewards(rewards, {.direction = direction,
                                       .info = title,
                                       .fontSize = 60,
                                       .minWidth = minWidth,
                                       .sideEdge = 34,
                                       .topBottomEdge = 34,
                                       .background = "Common/RewardPreviewBg.png",
                                       .arrow = "Common/RewardPreviewArrow.png"});
}

// --- Bubble ---

bool TipNode::isUpright() const { return wayOf(options_.direction).x == 0; }

float TipNode::getEdgeSize() const {
    return design(isUpright() ? options_.topBottomEdge : options_.sideEdge);
}

bool TipNode::initNode() {
    const Vec2 way = wayOf(options_.direction), edge = way * getEdgeSize();
    // Only the axis of the arrow grows. With the default bottom arrow the node is 32 design units
    // taller than the background.
    setContentSize({getWidth() + std::abs(edge.x), getHeight() + std::abs(edge.y)});
    setAnchorPoint(anchor::middle + way / 2);

    background_ = options_.centre == Rect() ? stretched(options_.background, options_.size)
                                            : Scale9SpriteExt::createWithSpriteFrameName(
                                                  options_.background, design(options_.centre));
    background_->setPreferredSize({getWidth(), getHeight()});
    // Shifts the background away from the arrow by half the edge, 16 up for an edge of 32 at the
    // bottom. `edge` is already scaled by design(), and kDesignScale turns it back into the design
    // units that put expects.
    put(this, background_.get(), anchor::middle, edge * -kDesignScale / 2);
    if (!options_.arrow.empty()) createArrow();
    // The reward form has made its title by now, and createInfo would replace it.
    if (!label_ && !options_.info.empty() && options_.fontSize > 0) createInfo();
    return true;
}

void TipNode::createArrow() {
    const auto& [way, rotation] = kArrows[options_.direction - 1];
    arrow_ = put(this, frame(options_.arrow), anchor::middle + way / 2);
    arrow_->setRotation(rotation);
    // Pulls the arrow inwards by half its height, which lies along `way` after each of the four
    // turns, so that its tip meets the border of the node.
    arrow_->setPosition(arrow_->getPosition() - way * (arrow_->getContentSize().height / 2));
}

void TipNode::createInfo() {
    // The margin is the total of both sides: a bubble of 300 by 200 leaves 220 by 120 for the
    // text.
    const Size room{options_.size.width - kInfoMargin, options_.size.height - kInfoMargin};
    label_ = LocalizedLabel::create(options_.info, options_.fontSize, 0);
    applyLook(label_, kInfo);
    label_->setLineKerning(-2);
    label_->setPerfectDimension(design(room));
    put(background_.get(), label_.get(), anchor::middle);
}

// --- Rewards ---

bool TipNode::initNode(const Vector<Reward*>& rewards) {
    const int count = rewards.size(), columns = columnsFor(count);
    // Rounds up: seven rewards in four columns give 6 / 4 + 1 = 2 rows. No rewards still give one
    // row.
    const int rows = std::max(count - 1, 0) / columns + 1;
    const Size grid{columns * kReward, rows * kReward};
    const float width = std::max(grid.width, static_cast<float>(options_.minWidth));
    // Has to be set before initNode() reads it. Seven rewards with a small minWidth make a grid of
    // 920 by 460 and a bubble of 1000 by 540, before any title.
    options_.size = {width + kRewardMargin, grid.height + kRewardMargin};

    float titleHeight = 0;
    if (!options_.info.empty() && options_.fontSize > 0) {
        label_ = LocalizedLabel::create(options_.info, options_.fontSize, 0);
        label_->setLabelColor(kInfo.color);
        label_->setLineKerning(design(-10));
        label_->setPerfectDimension(design(Size{width, kTitleHeight}));
        titleHeight = label_->getContentSize().height * kDesignScale;
        options_.size.height += titleHeight + kTitleGap;
    }
    if (!initNode()) return false;
    // Leaves half the margin above the title: at a height of 100 its centre is 90 below the top,
    // so it covers 40 to 140.
    if (label_) put(background_.get(), label_.get(), anchor::top, {0, -(kRewardMargin + titleHeight) / 2});

    // Centres the grid in what the title leaves free. For a title of 100 the grid moves down by
    // 60, which keeps 20 between them and 40 below.
    const float middle = label_ ? -(titleHeight + kTitleGap) / 2 : 0;
    for (int i = 0; i < count; ++i) {
        RewardNode* const node = RewardNode::create(rewards[i], true);
        const Vec2 place =
            centredPlace(i, count, columns, {kReward, kReward}) + Vec2{0, middle + kRewardLift};
        put(background_.get(), node, anchor::middle, place)->setScale(kRewardScale);
        rewardNodes_.append(node);
    }
    return true;
}

void TipNode::scaleRewardIcons(float factor) {
    for (RewardNode* const node : rewardNodes_) node->scaleRewardIcon(factor);
}

void TipNode::scaleRewardIcon(RewardType type, ItemID itemID, float factor) {
    for (RewardNode* const node : rewardNodes_)
        if (node->getType() == type && node->getReward()->getItemID() == itemID)
            node->scaleRewardIcon(factor);
}

void TipNode::enlargeSmallIcons() {
    for (RewardNode* const node : rewardNodes_) node->enlargeSmallIcon();
}

// --- Place ---

void TipNode::setPosition(Vec2 position) {
    Node::setPosition(position);
    // A side of zero would be a divisor in keepOnScreen, and a scale of zero has no inverse for
    // the conversion to node space.
    if (getWidth() > 0 && getHeight() > 0 && getScale() != 0) keepOnScreen();
}

// Moves the anchor along the bubble, so that the arrow stays on its point.
void TipNode::keepOnScreen() {
    const Size screen = Director::shared().getWinSize();
    const float margin = design(kScreenMargin);
    // Starts from the centred anchor each time, so the result doesn't depend on an earlier shift;
    // both conversions below measure from it.
    setAnchorPoint(anchor::middle + wayOf(options_.direction) / 2);
    const Vec2 low = convertToNodeSpace({margin, CommonUtil::getSafeBottomEdge() + margin});
    const Vec2 high =
        convertToNodeSpace({screen.width - margin, screen.height - CommonUtil::getSafeTopEdge() - margin});

    // Gives the anchor along one side from the screen limits in node space. With a length of 400
    // and `low` at 40, the bubble sticks out by 40 and the anchor becomes 0.4, which moves it 40
    // inwards. If it sticks out at both ends, the low end wins.
    const auto shared = [](float length, float low, float high) {
        const float beyond = low > 0 ? -low : length > high ? length - high : 0;
        return 0.5f + beyond / length;
    };
    const Size size = getContentSize();
    if (isUpright()) {
        setAnchorPoint({shared(size.width, low.x, high.x), getAnchorPoint().y});
        if (arrow_) arrow_->setPositionX(getAnchorInPoints().x);
    } else {
        setAnchorPoint({getAnchorPoint().x, shared(size.height, low.y, high.y)});
        if (arrow_) arrow_->setPositionY(getAnchorInPoints().y);
    }
}

void TipNode::showAction(Vec2 position) {
    // The place is worked out at the final scale, since setPosition skips the screen check at
    // scale 0. Only then does the bubble shrink to nothing to grow from there.
    setScale(fitScale_);
    setPosition(position);
    setScale(0);
    setOpacity(0);
    stopAllActions();
    runAction(growIn(fitScale_));
}

void TipNode::hiddenAction() {
    // A growth still under way would change the scale at the same time as the shrinking.
    stopAllActions();
    runAction(Sequence::create(shrinkOut(), RemoveSelf::create()));
}

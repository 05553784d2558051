/*
 * Builds a window that shows the current order level, the progress within it, the fires of flambe
 * mode and the rewards to come. createView() reads all this from the current game data and hangs
 * the parts on the board; a part that has nothing to show is left out. The reward nodes and the
 * stand know nothing of the alert: they report taps through callbacks that it sets after creating
 * them, and the alert opens the further windows.
 */
#include "merge/orders/MergeTargetAlert.h"

#include <algorithm>

#include "config/MergeConfig.h"
#include "data/Current.h"
#include "data/merge/FlambeModeData.h"
#include "data/merge/MergeData.h"
#include "framework/sprite/TDLabelSpriteFrame.h"
#include "liveops/flambe/FireModeHelpAlert.h"
#include "merge/iteminfo/MergeItemInfoAlert.h"
#include "merge/orders/LevelProgress.h"
#include "ui/GridNode.h"
#include "ui/Look.h"
#include "ui/MergeItemRes.h"
#include "ui/ProgressNode.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr TextLook kTitle{.size = 130, .color = 0xf8fdffff, .outline = 0xb94206ff, .outlineWidth = 8};
constexpr ByLanguage kTitleArc{3000, {{kLanguageRussian, 4500}}};
constexpr ByLanguage kTitleY{-525, {{kLanguageHindi, -535}}};
// Two lines of high letters use the room around them.
constexpr ByLanguage kInfoHeight{200, {{kLanguageThai, 260}, {kLanguageHindi, 260}}};

// In design units. The widths are made of columns and margin, 225 + 80 = 305 and 2 * 225 + 80 =
// 530, so a change to kReward or kBubbleMargin has to reach them too.
constexpr float kReward = 225, kOneColumn = 305, kTwoColumns = 530, kBubbleMargin = 80;
constexpr int kColumns = 2;
constexpr int kFiveFires = 5;
constexpr const char* kInfoButton = "MergeTargetAlert/button_info.png";
constexpr Size kInfoButtonBox{90, 90};

Node* digits(const std::string& text, const char* kind) {
    return TDLabelSpriteFrame::create(text, std::string("MergeTargetAlert/") + kind + "/");
}

// At a place in its parent.
void addInfoButton(Node* parent, Vec2 corner, Vec2 offset, std::function<void()> call) {
    // The menu covers the parent from its origin, so corner and offset count from the parent's own
    // corners. The parent needs its content size before this is called.
    Menu* const menu = Menu::create();
    menu->setPosition(Vec2());
    menu->setContentSize(parent->getContentSize());
    parent->addChild(menu);
    put(menu, MenuItemSpriteExt::create(kInfoButton, onClick(std::move(call)), design(kInfoButtonBox)),
        corner, offset);
}

}  // namespace

MergeTargetAlert::MergeTargetAlert()
    : AlertBoard({.background = "MergeLayer/Alert/MergeTargetAlertBg.webp",
                  .size = {1620, 2525},
                  .close = "MergeTargetAlert/button_close.png",
                  .closeAt = {1505, 1870},
                  .offset = {0, 150},
                  .sheets = {"MergeLayer/Alert/MergeTargetAlert"}}) {}

bool MergeTargetAlert::createView() {
    if (!AlertBoard::createView()) return false;
    createTitle();
    put(this, digits(std::to_string(current::merge().getOrderLevel()), "TopNumber"), anchor::top, {0, -295});
    createCookProgress();
    createStand();
    // No config for the present level is taken as the end of the levels: the text changes and the
    // reward panel is left out.
    const bool hasNext = MergeConfig::shareInstance()->getCookLevelCfg(current::merge().getOrderLevel());
    const char* const info = hasNext ? "MergeTargetAlert.Info" : "ItemInfoPanel.MaxLevel";
    put(this, label(text(info, kMergeTextFile), style::info.sized(90), {1100, kInfoHeight}), anchor::bottom,
        {0, 230});
    if (hasNext) createRewardPanel();
    return true;
}

void MergeTargetAlert::createTitle() {
    LocalizedLabel* const title = label(text("MergeTargetAlert.Title", kMergeTextFile), kTitle, {950});
    title->setArched(design(kTitleArc), 1, -1);
    put(this, title, anchor::top, {0, kTitleY});
}

void MergeTargetAlert::createCookProgress() {
    const auto [finished, total] = LevelProgress::current();
    // Without a total there is no share to show, and the division below would have no meaning.
    if (total == 0) return;
    ProgressNode* const bar = put(this,
                                  ProgressNode::create({.backgroundFrame = "MergeTargetAlert/progressBg.png",
                                                        .barFrame = "MergeTargetAlert/progress_bar.png",
                                                        .backgroundWidth = 1020,
                                                        .barWidth = 1000}),
                                  anchor::bottom, {0, 490});
    // The cast keeps the fraction: 3 of 8 fills 0.375 of the bar, and the label reads 3|8.
    bar->updateProgress(static_cast<float>(finished) / total, false);
    put(bar, digits(std::to_string(finished) + "|" + std::to_string(total), "ProgressNumber"),
        anchor::middle);
    put(bar, frame("MergeTargetAlert/people.png"), anchor::left, {0, 28});
    put(bar, frame("MergeTargetAlert/dish.png"), anchor::right, {0, 28});
}

void MergeTargetAlert::createRewardPanel() {
    const Vector<Reward*> rewards = current::merge().getCookLevelRewards(current::merge().getOrderLevel());
    const int count = rewards.size();
    if (count == 0) return;

    // Adding one before the whole-number division rounds up for two columns: 3 rewards give 4 / 2
    // = 2 rows and a bubble 2 * 225 + 80 = 530 high. For another number of columns the one would
    // have to become kColumns - 1.
    const auto rows = static_cast<float>((count + 1) / kColumns);
    const Size size{count == 1 ? kOneColumn : kTwoColumns, rows * kReward + kBubbleMargin};
    Node* const bubble =
        put(this, stretched("MergeTargetAlert/bubble_frame.png", size), anchor::bottomLeft, {1465, 660});
    // Held by its lower right corner, the bubble grows to the left and upwards with more rewards,
    // so the arrow can keep a fixed place.
    bubble->setAnchorPoint(anchor::bottomRight);
    for (int i = 0; i < count; ++i) {
        MergeTargetRewardNode* const node = MergeTargetRewardNode::create(rewards[i]);
        node->onClickItemInfo = [this](ItemID itemID, int level) { showItemInfoAlert(itemID, level); };
        put(bubble, node, anchor::topLeft, gridPlace(i, kColumns, {kReward, kReward}) + Vec2{40, -40});
    }
    put(this, frame("MergeTargetAlert/bubble_arrow.png"), anchor::bottomLeft, {1325, 630})
        ->setAnchorPoint(anchor::bottom);
}

void MergeTargetAlert::createStand() {
    FlambeModeData& flambe = current::flambe();
    // No stand once the boost has been triggered on this level, nor while one is running.
    if (!flambe.isActive() || flambe.isFiveFireBoostTriggeredThisLevel() || flambe.isBoostActive()) return;
    MergeTargetStand* const stand =
        MergeTargetStand::create(flambe.isRelayMode() ? 1 : kFiveFires, flambe.getFiveFireOrderCount());
    stand->onShowHelp = [this] { showHelpAlert(); };
    put(this, stand, anchor::bottomLeft, {530, 813});
}

void MergeTargetAlert::showItemInfoAlert(ItemID itemID, int itemLevel) {
    open(MergeItemInfoAlert::create(itemID, itemLevel, false, false));
}

void MergeTargetAlert::showHelpAlert() { open(FireModeHelpAlert::create(current::flambe().isRelayMode())); }

// --- A reward ---

MergeTargetRewardNode* MergeTargetRewardNode::create(Reward* reward) {
    return createWith<MergeTargetRewardNode>(
        [reward](MergeTargetRewardNode& node) { return node.init(reward); });
}

bool MergeTargetRewardNode::init(Reward* reward) {
    if (!reward) return false;
    reward_ = reward;
    sheet_.load("Common/RewardNode", kTextureWebp);
    // Set before the children, because the info button's menu and the limit for the count below
    // are measured from this box. It is 15 units larger than the cell that the bubble gives it.
    setContentSize(design(Size{240, 240}));
    setCascadeColorEnabled(true);
    switch (reward->getType()) {
        case kRewardItem:
            put(this, itemPicture(reward->getItemID(), reward->getItemLevel()), anchor::middle);
            createInfoButton();
            break;
        case kRewardDiamond: put(this, frame("Common/icon_diamond.png"), anchor::middle); break;
        case kRewardEnergy: put(this, frame("Common/icon_energy.png"), anchor::middle); break;
        default: break;
    }
    auto* const count = TDLabelSpriteFrame::create("x" + std::to_string(reward->getCount()),
                                                   "MergeTargetAlert/RewardNumber/");
    count->setCharacterOffset(design(Vec2{-5, 0}));
    put(this, count, anchor::bottomRight, {-60, 50});
    // Three digits would lie on the bubble's edge.
    const float rightmost = getContentSize().width - count->getContentSize().width / 2;
    // In design units, a count 140 wide may have its middle at 240 - 70 = 170 at most, so it moves
    // left from 180. One 100 wide could go as far as 190 and stays where it is.
    count->setPositionX(std::min(count->getPositionX(), rightmost));
    return true;
}

void MergeTargetRewardNode::createInfoButton() {
    addInfoButton(this, anchor::topRight, {-45, -55}, [this] {
        // Checked at the tap, since the owner sets the callback only after create().
        if (onClickItemInfo) onClickItemInfo(reward_->getItemID(), reward_->getItemLevel());
    });
}

// --- The fires ---

bool MergeTargetStand::init(int fireCount, int litCount) {
    SpriteExt* const stand = frame("MergeTargetAlert/stand.png");
    setContentSize(stand->getContentSize());
    put(this, stand, anchor::middle);
    addInfoButton(this, anchor::topLeft, {20, -5}, [this] {
        if (onShowHelp) onShowHelp();
    });
    Vector<Node*> fires;
    // Fires are lit from the first on: with five fires and a count of 2, the first two burn. A
    // count above fireCount lights them all.
    for (int i = 0; i < fireCount; ++i)
        fires.append(frame(i < litCount ? "MergeTargetAlert/fire_on.png" : "MergeTargetAlert/fire_off.png"));
    if (fires.empty()) return true;
    put(this, GridNode::createWithNodes(design(15), fires), anchor::middle)->setPerfectWidth(design(435));
    return true;
}

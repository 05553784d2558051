// The levels of the season.
#include <algorithm>

#include "common/Scenes.h"
#include "data/Current.h"
#include "engine/action/Composite.h"
#include "engine/action/IntervalActions.h"
#include "liveops/seasonpass/SeasonPassAlert.h"

using namespace engine;
using namespace tandrel2d;

namespace {

// The same size as the scroll layer made in createView; the offsets and the test for visible rows
// rely on the two being equal.
constexpr Size kView{1380, 1780};
// Space for the headers above the rows and the endless card below them. The last row stands at
// 1280 - 190 = 1090, whatever the number of levels.
constexpr float kRow = SeasonPassLevelRow::kHeight, kAroundRows = 1280, kTop = 190;
constexpr int kFirstScrolled = 3;  // the levels below are seen from the top
constexpr float kGlow = 1.2f;      // the light behind the endless box, up or down

constexpr TextLook kMessage{.size = 60, .outline = 0x4430daff};

float heightOf(int levels) { return kRow * levels + kAroundRows; }

void addPossibleRewards(Node* plate) {
    const Vector<Reward*>& rewards = current::seasonPass().getEndlessBoxRewards();
    for (int i = 0; i < rewards.size(); ++i) {
        RewardNode* const reward = RewardNode::create(rewards[i], false);
        reward->setScale(0.55f);
        put(plate, reward, anchor::bottomLeft, Vec2{81, 495} + gridPlace(i, 3, {200, 150}));
    }
    put(plate, label(season::text("EndlessRandomReward"), {.size = 52, .color = 0xbe714fff}, {630, 130}),
        anchor::bottomLeft, {381, ByLanguage(120, {{kLanguageHindi, 115}})});
}

}  // namespace

// An offset of 0 shows the foot of the list, and the most negative one its top. Level 1 gives the
// top and each further level adds one row, so level 4 lies three rows further down. The cap at 0
// keeps the list from running past its foot. Levels count from 1; a 0 would give an offset beyond
// the top.
float SeasonPassAlert::getListOffset(int level) const {
    const int last = current::seasonPass().getMaxLevel();
    if (level >= last) return 0;
    return design(std::min(0.0f, kView.height - heightOf(last) + kRow * (level - 1)));
}

// Three values for the whole list, then two for each level: 30 levels make 63. Whatever changes
// how a row or header is built belongs in here, or refresh will keep the old list.
std::vector<int> SeasonPassAlert::getListState() const {
    const SeasonPassData& pass = current::seasonPass();
    std::vector<int> state{listLevel_, pass.isVipPassUnlocked(), pass.isSuperPassUnlocked()};
    for (int level = 1; level <= pass.getMaxLevel(); ++level) {
        const SeasonPassLevel* const data = pass.getLevel(level);
        state.push_back(data->isFreeRewardsClaimed());
        state.push_back(data->isPremiumRewardsClaimed());
    }
    return state;
}

void SeasonPassAlert::createList() {
    hideTip();
    // For levels 1 and 2 the list stays at its top, where the headers are in view.
    const int top = listLevel_ < kFirstScrolled ? 1 : listLevel_;
    // line_ is null until the first build, so later builds keep the place the player has scrolled
    // to. It has to be read before the children are removed.
    const Vec2 offset = line_ ? list_->getContentOffset() : Vec2{0, getListOffset(top)};
    list_->removeAllChildren();
    // The rows belong to the nodes just removed. Emptying the map makes showRows create them again
    // with the present state.
    rows_.clear();
    const int levels = current::seasonPass().getMaxLevel();
    const Size size = design(Size{kView.width, heightOf(levels)});
    listMenu_ = TDScrollMenu::create();
    listMenu_->setContentSize(size);
    put(list_.get(), listMenu_.get(), anchor::bottomLeft)->setAnchorPoint(anchor::bottomLeft);

    createHeaders(heightOf(levels));
    createLine(heightOf(levels));
    createEndlessRewards();
    list_->setScrollSize(size);
    list_->setContentOffset(offset, false);
}

// Only what is in sight is shown, and made when it is first seen.
void SeasonPassAlert::showRows() {
    const int levels = current::seasonPass().getMaxLevel();
    for (int level = 1; level <= levels; ++level) {
        const float y = heightOf(levels) - kTop - kRow * level;
        // The row's height above the foot of the view. One row of margin at either end lets a row
        // appear before it slides in; rows out of sight are hidden but kept.
        const float seenAt = design(y) + list_->getContentOffset().y;
        const bool isSeen = seenAt > -design(kRow) && seenAt < design(kView.height + kRow);
        if (isSeen && !rows_.contains(level)) createRow(level, y);
        if (const auto row = rows_.find(level); row != rows_.end()) row->second.setVisible(isSeen);
    }
}

void SeasonPassAlert::createRow(int level, float y) {
    // Reached is judged by listLevel_, not by the real level, so a row doesn't light up before the
    // list has come to it. The row isn't told of later changes: a new listLevel_ alters the list
    // state, and the rebuilt list makes new rows.
    SeasonPassLevelRow& row =
        rows_.try_emplace(level, list_, listMenu_, y, level, level <= listLevel_).first->second;
    row.claimCallback = [this, level](bool isPremium) { claimLevel(level, isPremium); };
    row.tipCallback = [this](const std::string& tip, const Node* card) {
        const float width = ByLanguage(1000, {{kLanguageKorean, 1020}});
        showTip(TipNode::createWithInfo(tip, {width, 300}, kDirectionBottom), card);
    };
}

void SeasonPassAlert::createHeaders(float height) {
    put(list_.get(), season::passBanner(season::FreePass), anchor::bottomLeft,
        {SeasonPassLevelRow::kFreeX, height - kTop}, 1);
    // The VIP pass alone still leaves an upgrade to buy, so the banner remains a button until the
    // super pass is there.
    if (current::seasonPass().isSuperPassUnlocked()) {
        put(list_.get(), season::passBanner(season::SuperPass), anchor::bottomLeft,
            {SeasonPassLevelRow::kPremiumX, height - kTop}, 1);
    } else {
        MenuItemSpriteExt* const offer = MenuItemSpriteExt::create(
            season::passBanner(season::VipPass), onClick([this] { showPurchase(); }), Size::zero);
        put(listMenu_.get(), offer, anchor::bottomLeft, {SeasonPassLevelRow::kPremiumX, height - kTop}, 1);
    }
    put(list_.get(), picture(seasonPassThemeFile("header_separator"), {kView.width, 10}), anchor::bottomLeft,
        {SeasonPassLevelRow::kNumberX, height - 363});
}

// From the first number to the last, filled as far as levels are reached.
void SeasonPassAlert::createLine(float height) {
    const int levels = current::seasonPass().getMaxLevel();
    // There is one gap fewer than there are numbers. The minimum of 1 avoids dividing by zero when
    // there is a single level.
    const float length = std::max(kRow * static_cast<float>(levels - 1), 1.0f);
    const auto addLine = [&](const std::string& file, float width) {
        Node* const line = put(list_.get(), picture(file, {width, length}), anchor::bottomLeft,
                               {SeasonPassLevelRow::kNumberX, height - 570});
        // With the top held, scaling the height makes the line grow downwards from the first
        // number.
        line->setAnchorPoint(anchor::top);
        return line;
    };
    addLine(seasonPassThemeFile("level_progress_bg"), 84);
    line_ = addLine(season::file("level_progress"), 56);
    // With 30 levels and 4 reached, 3 of 29 gaps are filled, a scale of about 0.10. Levels 0 and 1
    // give nothing above zero, and the line is hidden. finishProgress works out the same share and
    // must stay in step with this.
    const float reached = kRow * (std::min(listLevel_, levels) - 1);
    line_->setScaleY(reached / length);
    line_->setVisible(reached > 0);
}

void SeasonPassAlert::claimLevel(int level, bool isPremium) {
    SeasonPassData& pass = current::seasonPass();
    if (hasWindow() || !isEnabled()) return;
    // The data decides, not the look of the row, which can be older than the last claim.
    if (!(isPremium ? pass.canClaimPremiumRewards(level) : pass.canClaimFreeRewards(level))) return;
    const SeasonPassLevel* const data = pass.getLevel(level);
    // Kept as a copy of the list, since it is still needed for the window after the claim has
    // changed the level.
    const Vector<Reward*> rewards = isPremium ? data->getPremiumRewards() : data->getFreeRewards();
    current::user().addRewards(rewards, {.scene = kGemBonusSeasonPass, .display = true});
    isPremium ? pass.claimPremiumRewards(level) : pass.claimFreeRewards(level);
    showRewards(rewards);
}

void SeasonPassAlert::createEndlessRewards() {
    const SeasonPassData& pass = current::seasonPass();
    // Three cases: boxes can be earned and the card shows what may be in them; the super pass is
    // there but levels are missing; or the pass is missing and a lock is added.
    const bool hasSuper = pass.isSuperPassUnlocked(),
               isOpen = hasSuper && pass.getCurrentLevel() >= pass.getMaxLevel();
    Node* const card = put(list_.get(), stretched("SeasonPassUI/endless_card.png", {1260, 750}),
                           anchor::bottomLeft, {690, 500}, -1);
    put(card, label(season::text("Endless"), {.size = 88, .color = 0x942203ff}, {620}), anchor::bottomLeft,
        {630, ByLanguage(680, {{kLanguageHindi, 670}})});
    Node* const light = put(card, picture(season::file("endless_light")), anchor::bottomLeft, {970, 320});
    light->runAction(
        Repeat::create(Sequence::create(FadeTo::create(kGlow, 150), FadeTo::create(kGlow, 255))));

    MenuItemSpriteExt* const box = MenuItemSpriteExt::create(season::frame("endless"), nullptr, Size::zero);
    // Set after creation because the callback needs the finished item, which is both the place and
    // the owner of the tip.
    box->setCallback(onClick([this, box] {
        showTip(TipNode::createWithRewards(current::seasonPass().getEndlessBoxRewards(),
                                           season::text("EndlessRandomReward"), kDirectionBottom,
                                           ByLanguage(900, {{kLanguageKorean, 930}})),
                box);
    }));
    put(listMenu_.get(), box, anchor::bottomLeft, {1030, 445});
    // Once boxes can be earned, the card itself lists the rewards and the tip isn't needed.
    box->setEnabled(!isOpen);
    if (isOpen)
        return addPossibleRewards(
            put(card, picture(season::file("endless_tips")), anchor::bottomLeft, {400, 325}));
    if (!hasSuper) put(card, season::frame("lock"), anchor::bottomLeft, {1220, 600});
    put(card, label(season::text(hasSuper ? "EndlessReachMax" : "EndlessLocked"), kMessage, {670, 470}),
        anchor::bottomLeft, {390, ByLanguage(325, {{kLanguageHindi, 315}})});
}

// --- Tips ---

void SeasonPassAlert::showTip(TipNode* tip, const Node* over) {
    if (hasWindow() || !isEnabled()) return;
    // Must be worked out before hideTip, which clears tip_. tipOwner_ keeps its old value, so
    // without the test of tip_ a card whose tip has already gone would not open it again. The
    // owner is just compared, not used.
    const bool isSame = tip_ && over == tipOwner_;
    hideTip();
    if (isSame) return;
    tip_ = tip;
    tipOwner_ = over;
    addChild(tip_, 1000);
    const Size size = over->getContentSize();
    Vec2 at = layerContainer_->convertToNodeSpace(over->convertToWorldSpace({size.width / 2, size.height}));
    const float bottom = list_->getPositionY() + design(20), top = bottom + design(kView.height - 40);
    // Holds the tip between 20 and 1760 units of the 1780 high view, even if its card is partly
    // scrolled out.
    at.y = std::max(bottom, std::min(at.y, top));
    tip_->showAction(at);
}

void SeasonPassAlert::hideTip() {
    // tip_ is emptied first, so a second call finds nothing to hide, while the local pointer keeps
    // the node alive for its closing action.
    if (const Ptr<TipNode> tip = std::exchange(tip_, nullptr)) tip->hiddenAction();
}

// --- New levels ---

void SeasonPassAlert::playLevelUpAnimations(int before) {
    // From 4 to 6 this plays on rows 5 and 6. It has to follow the rebuild in refresh, or it would
    // run on rows about to be removed.
    for (int level = before + 1; level <= listLevel_; ++level) {
        const auto row = rows_.find(level);
        if (row != rows_.end() && row->second.isVisible()) row->second.playLevelUp();
    }
}

// The levels of the season.
#include <algorithm>

#include "data/Current.h"
#include "engine/action/Composite.h"
#include "engine/action/Easing.h"
#include "engine/action/IntervalActions.h"
#include "liveops/seasonpass/SeasonPassAlert.h"
#include "ui/UISpineAnimation.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr Size kView{1380, 1780};
constexpr float kRow = 380, kAroundRows = 1280, kTop = 190;
constexpr float kFreeX = 310, kBadgeX = 690, kPremiumX = 1070;
constexpr Vec2 kRewardAt{268, 175};
constexpr Color3 kClaimed{153, 153, 153};
constexpr int kFirstScrolled = 3;  // the levels below are seen from the top
constexpr int kBoxTip = 0;
constexpr float kGlow = 1.2f;  // the light behind the endless box, up or down
constexpr float kBadgeSwell = 0.2f;

constexpr TextLook kMessage{.size = 60, .outline = 0x4430daff};

float heightOf(int levels) { return kRow * levels + kAroundRows; }

void loop(UISpineAnimation* effect, Node* behind, const char* name, bool loops) {
    if (!effect) return;
    put(behind, effect, anchor::middle, {}, -1);
    effect->setAnimation(name, loops, !loops);
}

}  // namespace

float SeasonPassAlert::getListOffset(int level) const {
    const int last = current::seasonPass().getMaxLevel();
    if (level >= last) return 0;
    return design(std::min(0.0f, kView.height - heightOf(last) + kRow * (level - 1)));
}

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
    const int top = listLevel_ < kFirstScrolled ? 1 : listLevel_;
    const Vec2 offset = line_ ? list_->getContentOffset() : Vec2{0, getListOffset(top)};
    list_->removeAllChildren();
    badges_.clear();
    cards_.clear();
    claims_.clear();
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
        const float seenAt = design(y) + list_->getContentOffset().y;
        const bool isSeen = seenAt > -design(kRow) && seenAt < design(kView.height + kRow);
        if (isSeen && !badges_.contains(level)) {
            addRewardCard(level, false, y);
            addRewardCard(level, true, y);
            createBadge(level, y);
        }
        const auto show = [level, isSeen](const auto& nodes) {
            for (const int key : {level, -level})
                if (const auto found = nodes.find(key); found != nodes.end())
                    found->second->setVisible(isSeen);
        };
        show(badges_);
        show(cards_);
        show(claims_);
    }
}

void SeasonPassAlert::createHeaders(float height) {
    put(list_.get(), season::passBanner(season::FreePass), anchor::bottomLeft, {kFreeX, height - kTop}, 1);
    if (current::seasonPass().isSuperPassUnlocked()) {
        put(list_.get(), season::passBanner(season::SuperPass), anchor::bottomLeft,
            {kPremiumX, height - kTop}, 1);
    } else {
        MenuItemSpriteExt* const offer = MenuItemSpriteExt::create(
            season::passBanner(season::VipPass), onClick([this] { showPurchase(); }), Size::zero);
        put(listMenu_.get(), offer, anchor::bottomLeft, {kPremiumX, height - kTop}, 1);
    }
    put(list_.get(), picture(seasonPassThemeFile("header_separator"), {kView.width, 10}), anchor::bottomLeft,
        {kBadgeX, height - 363});
}

// From the first badge to the last, filled as far as levels are reached.
void SeasonPassAlert::createLine(float height) {
    const int levels = current::seasonPass().getMaxLevel();
    const float length = std::max(kRow * static_cast<float>(levels - 1), 1.0f);
    const auto addLine = [&](const std::string& file, float width) {
        Node* const line =
            put(list_.get(), picture(file, {width, length}), anchor::bottomLeft, {kBadgeX, height - 570});
        line->setAnchorPoint(anchor::top);
        return line;
    };
    addLine(seasonPassThemeFile("level_progress_bg"), 84);
    line_ = addLine(season::file("level_progress"), 56);
    const float reached = kRow * (std::min(listLevel_, levels) - 1);
    line_->setScaleY(reached / length);
    line_->setVisible(reached > 0);
}

void SeasonPassAlert::createBadge(int level, float y) {
    const bool isLocked = listLevel_ < level;
    SpriteExt* const badge = put(list_.get(), season::frame(isLocked ? "level_locked" : "level"),
                                 anchor::bottomLeft, {kBadgeX, y}, 1);
    TDLabelSpriteFrame* const number =
        TDLabelSpriteFrame::create(std::to_string(level), isLocked ? "SeasonPassNumbers/LevelNumber2/"
                                                                   : "SeasonPassNumbers/LevelNumber1/");
    number->setPerfectWidth(design(80));
    put(badge, number, anchor::middle);
    badges_[level] = badge;
}

// --- Cards ---

void SeasonPassAlert::addRewardCard(int level, bool isPremium, float y) {
    const SeasonPassLevel* const data = current::seasonPass().getLevel(level);
    if (!data) return;
    const SeasonPassData& pass = current::seasonPass();
    const bool isClaimed = isPremium ? data->isPremiumRewardsClaimed() : data->isFreeRewardsClaimed();
    const bool canClaim = isPremium ? pass.canClaimPremiumRewards(level) : pass.canClaimFreeRewards(level);
    const Vector<Reward*>& rewards = isPremium ? data->getPremiumRewards() : data->getFreeRewards();
    const float x = isPremium ? kPremiumX : kFreeX;

    MenuItemSpriteExt* const card = MenuItemSpriteExt::create(
        season::frame(isPremium ? "premium_card" : "free_card"), nullptr, Size::zero);
    card->setCallback(onClick([this, level, isPremium, card] { showLevelTip(level, isPremium, card); }));
    card->setSelectedScaleOffset(0.02f);
    card->setCascadeColorEnabled(true);
    put(listMenu_.get(), card, anchor::bottomLeft, {x, y});
    const int key = isPremium ? -level : level;
    cards_[key] = card;
    if (isPremium && !isClaimed) loop(skeleton(kSpineSeasonPassMain), card, "PremiumRewards", true);

    if (rewards.size() == 1) {
        RewardNode* const reward = RewardNode::create(rewards.first(), false);
        season::scaleIcon(reward);
        put(card, reward, anchor::bottomLeft, kRewardAt);
        TDLabelSpriteFrame* const count = TDLabelSpriteFrame::create(
            "x" + std::to_string(rewards.first()->getCount()), "SeasonPassNumbers/RewardNumber/");
        count->setPerfectWidth(design(220));
        put(card, count, anchor::bottomLeft, {460, 105})->setAnchorPoint(anchor::right);
    } else {
        put(card, season::rewardGroup(rewards, {420, 220}), anchor::bottomLeft, kRewardAt);
    }

    if (isClaimed) {
        card->setColor(kClaimed);
        put(card, season::frame("reward_claimed"), anchor::middle, {163, -93});
    } else if (isPremium && !pass.isVipPassUnlocked()) {
        put(card, season::frame("lock"), anchor::middle, {205, 125});
    } else if (canClaim && listLevel_ >= level) {
        CommonTitleItem* const claim =
            CommonTitleItem::create(onClick([this, level, isPremium] { claimLevel(level, isPremium); }),
                                    {.normalFrame = "MergeInventoryAlert/button_green_1.png",
                                     .selectedFrame = "MergeInventoryAlert/button_green_2.png",
                                     .title = season::text("Claim"),
                                     .fontSize = 65,
                                     .width = 271,
                                     .titleWidth = 217});
        claims_[key] = put(listMenu_.get(), claim, anchor::bottomLeft, {x, y - 140}, 1);
        card->setEnabled(false);
    }
}

void SeasonPassAlert::claimLevel(int level, bool isPremium) {
    SeasonPassData& pass = current::seasonPass();
    if (hasWindow() || !isEnabled()) return;
    if (!(isPremium ? pass.canClaimPremiumRewards(level) : pass.canClaimFreeRewards(level))) return;
    const SeasonPassLevel* const data = pass.getLevel(level);
    const Vector<Reward*> rewards = isPremium ? data->getPremiumRewards() : data->getFreeRewards();
    current::user().addRewards(rewards, {.scene = kGemBonusSeasonPass, .display = true});
    isPremium ? pass.claimPremiumRewards(level) : pass.claimFreeRewards(level);
    DataManager::saveUserData();
    showRewards(rewards);
}

void SeasonPassAlert::createEndlessRewards() {
    const SeasonPassData& pass = current::seasonPass();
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
    const auto tip = [] {
        return TipNode::createWithRewards(current::seasonPass().getEndlessBoxRewards(),
                                          season::text("EndlessRandomReward"), kDirectionBottom,
                                          ByLanguage(900, {{kLanguageKorean, 930}}));
    };
    box->setCallback(onClick([this, tip, box] { showTip(kBoxTip, tip, box); }));
    put(listMenu_.get(), box, anchor::bottomLeft, {1030, 445});
    box->setEnabled(!isOpen);
    if (!isOpen) {
        if (!hasSuper) put(card, season::frame("lock"), anchor::bottomLeft, {1220, 600});
        put(card, label(season::text(hasSuper ? "EndlessReachMax" : "EndlessLocked"), kMessage, {670, 470}),
            anchor::bottomLeft, {390, ByLanguage(325, {{kLanguageHindi, 315}})});
        return;
    }
    Node* const plate = put(card, picture(season::file("endless_tips")), anchor::bottomLeft, {400, 325});
    const Vector<Reward*>& rewards = pass.getEndlessBoxRewards();
    for (int i = 0; i < rewards.size(); ++i) {
        RewardNode* const reward = RewardNode::create(rewards[i], false);
        reward->setScale(0.55f);
        put(plate, reward, anchor::bottomLeft, Vec2{81, 495} + gridPlace(i, 3, {200, 150}));
    }
    put(plate, label(season::text("EndlessRandomReward"), {.size = 52, .color = 0xbe714fff}, {630, 130}),
        anchor::bottomLeft, {381, ByLanguage(120, {{kLanguageHindi, 115}})});
}

// --- Tips ---

void SeasonPassAlert::showLevelTip(int level, bool isPremium, Node* card) {
    const SeasonPassData& pass = current::seasonPass();
    const SeasonPassLevel* const data = pass.getLevel(level);
    const bool isReached = level <= pass.getCurrentLevelDisplay(),
               needsPass = isPremium && !pass.isVipPassUnlocked();
    const bool isClaimed = isPremium ? data->isPremiumRewardsClaimed() : data->isFreeRewardsClaimed();
    const char* const key = !isReached  ? (needsPass ? "Tip_2" : "Tip_1")
                            : isClaimed ? "Tip_4"
                            : needsPass ? "Tip_3"
                                        : nullptr;
    if (!key) return;
    const auto create = [key] {
        const float width = ByLanguage(1000, {{kLanguageKorean, 1020}});
        return TipNode::createWithInfo(season::text(key), {width, 300}, kDirectionBottom);
    };
    showTip(isPremium ? -level : level, create, card);
}

void SeasonPassAlert::showTip(int key, const std::function<TipNode*()>& create, const Node* over) {
    if (hasWindow() || !isEnabled()) return;
    const bool isSame = tip_ && tipKey_ == key;
    hideTip();
    if (isSame) return;
    tip_ = create();
    tipKey_ = key;
    addChild(tip_, 1000);
    const Size size = over->getContentSize();
    Vec2 at = layerContainer_->convertToNodeSpace(over->convertToWorldSpace({size.width / 2, size.height}));
    const float bottom = list_->getPositionY() + design(20), top = bottom + design(kView.height - 40);
    at.y = std::max(bottom, std::min(at.y, top));
    tip_->showAction(at);
}

void SeasonPassAlert::hideTip() {
    if (const Ptr<TipNode> tip = std::exchange(tip_, nullptr)) tip->hiddenAction();
}

// --- New levels ---

void SeasonPassAlert::playLevelUpAnimations(int before) {
    const auto shine = [this](int card) {
        loop(skeleton(kSpineSeasonPassMain), cards_[card], "LevelUpReward", false);
        if (const auto claim = claims_.find(card); claim != claims_.end()) claim->second->showAction(0);
    };
    for (int level = before + 1; level <= listLevel_; ++level) {
        const auto found = badges_.find(level);
        if (found == badges_.end() || !found->second->isVisible()) continue;
        Node* const badge = found->second;
        loop(skeleton(kSpineSeasonPassMain), badge, "LevelUp", false);
        badge->runAction(Sequence::create(Ease::create(ScaleTo::create(kBadgeSwell, 1.2f), ease::sineOut),
                                          Ease::create(ScaleTo::create(kBadgeSwell, 1), ease::sineOut)));
        shine(level);
        if (current::seasonPass().isVipPassUnlocked()) shine(-level);
    }
}

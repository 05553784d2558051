#include "liveops/leaderboard/LeaderboardRanking.h"

#include <algorithm>

#include "config/MergeConfig.h"
#include "data/Current.h"
#include "data/player/ProfileData.h"
#include "engine/action/Composite.h"
#include "engine/action/Easing.h"
#include "engine/action/InstantActions.h"
#include "framework/AppConstants.h"
#include "main/ProfileNode.h"
#include "ui/Look.h"
#include "ui/MenuItemSpriteExt.h"
#include "ui/RewardNode.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr Size kView{1300, 1410}, kContent{1300, 2700}, kRow{1300, 260};
constexpr float kFirstRowY = 2570, kPitch = 270;

// Within a row, from its lower left corner.
constexpr Vec2 kRankAt{120, 130}, kProfileAt{320, 130}, kNameAt{440, 130};
constexpr Vec2 kMedalBackgroundAt{890, 130}, kMedalAt{760, 130}, kMedalsAt{925, 130};
constexpr Vec2 kRewardAt{1175, 155}, kRewardCountAt{1175, 75}, kGiftAt{1175, 130};
constexpr Size kMedalBackground{300, 97}, kGiftBox{210, 240};
constexpr float kProfileScale = 5 / 6.0f, kRewardScale = 0.8f;
constexpr float kNameSize = 56, kNameWidth = 240, kMedalsWidth = 195, kRewardCountWidth = 175;
constexpr uint32_t kNameColor = 0x8a4828ff, kOwnNameColor = 0x016d6cff;
constexpr const char* kSystemFont = "Arial-BoldMT";  // has the letters of all names

constexpr int kMedalists = 3;    // have a badge and a gift
constexpr int kLooksARound = 7;  // by which opponents change their pictures from round to round

constexpr float kLift = 0.12f, kLiftedScale = 1.03f, kMoveAPlace = 0.28f, kSettle = 0.15f;
constexpr int kRestingZOrder = 0, kMovingZOrder = 1;

Vec2 placeOf(int rank) { return design(Vec2{kContent.width / 2, kFirstRowY - kPitch * (rank - 1)}); }

std::string piece(const std::string& name) { return "LeaderboardAlert/" + name; }

TDLabelSpriteFrame* digits(const std::string& text, const char* kind, float width = 0) {
    TDLabelSpriteFrame* const label = TDLabelSpriteFrame::create(text, piece(kind) + "/");
    label->setPerfectWidth(design(width));
    return label;
}

// An opponent keeps one look for a round.
template <class ID>
ID lookOf(int id, const std::vector<ID>& looks) {
    if (looks.empty()) return 1;
    const int index = std::max(current::leaderboard().getRound() - 1, 0) * kLooksARound + id - 1;
    return looks[index % std::ssize(looks)];
}

}  // namespace

// --- A row ---

bool LeaderboardRow::init(int id) {
    id_ = id;
    const bool isPlayer = id == 0;
    setContentSize(design(kRow));
    setAnchorPoint(anchor::middle);
    put(this, stretched(piece(isPlayer ? "row_self.png" : "row.png"), kRow), anchor::middle);
    put(this, createProfile(), anchor::bottomLeft, kProfileAt)->setScale(kProfileScale);
    put(this, createName(), anchor::bottomLeft, kNameAt)->setAnchorPoint(anchor::left);
    put(this, stretched(piece(isPlayer ? "medal_bg_self.png" : "medal_bg.png"), kMedalBackground),
        anchor::bottomLeft, kMedalBackgroundAt);
    put(this, frame(piece("medal.png")), anchor::bottomLeft, kMedalAt);
    medals_ = put(this, digits("0", isPlayer ? "MedalsSelf" : "Medals", kMedalsWidth), anchor::bottomLeft,
                  kMedalsAt);
    menu_ = TDScrollMenu::create();
    menu_->setContentSize(getContentSize());
    addChild(menu_, 1);
    return true;
}

Node* LeaderboardRow::createProfile() const {
    if (id_ == 0) return ProfileNode::create();
    const ProfileData& profile = current::profile();
    return ProfileNode::create(lookOf(id_, profile.getAvatarIDList()), lookOf(id_, profile.getFrameIDList()));
}

Node* LeaderboardRow::createName() const {
    const std::string& name = id_ == 0 ? current::profile().getUserName()
                                       : current::leaderboard().getOpponents().getBotNames()[id_ - 1];
    const bool isPlain =
        std::ranges::all_of(name, [](char c) { return static_cast<unsigned char>(c) < 0x80; });
    LabelExt* const label = id_ > 0 && isPlain
                                ? LabelExt::createWithTTF(name, kDefaultFontName, design(kNameSize))
                                : LabelExt::createWithSystemFont(name, kSystemFont, design(kNameSize));
    label->setLabelColor(id_ == 0 ? kOwnNameColor : kNameColor);
    label->setPerfectWidth(design(kNameWidth));
    return label;
}

void LeaderboardRow::setRank(int rank) {
    if (rank == rank_) return;
    rank_ = rank;
    if (place_) place_->removeFromParent();
    menu_->removeAllChildren();
    place_ = put(this, group(kRow), anchor::middle);
    Node* const badge =
        rank <= kMedalists ? frame(piece("rank" + std::to_string(rank) + ".png"))
                           : static_cast<Node*>(digits(std::to_string(rank), id_ == 0 ? "RankSelf" : "Rank"));
    put(place_.get(), badge, anchor::bottomLeft, kRankAt);
    addRewards();
}

void LeaderboardRow::addRewards() {
    if (rank_ <= kMedalists) {
        MenuItemSpriteExt* const gift = MenuItemSpriteExt::create(
            frame(piece("gift" + std::to_string(rank_) + ".png")), nullptr, design(kGiftBox));
        gift->setCallback(onClick([this, gift] { onGift(rank_, gift); }));
        put(menu_.get(), gift, anchor::bottomLeft, kGiftAt);
        return;
    }
    const LeaderboardCfg* const cfg = MergeConfig::shareInstance()->getLeaderboardCfg();
    const Vector<Reward*> rewards = cfg ? cfg->getRankRewards(rank_) : Vector<Reward*>();
    if (rewards.empty()) return;
    put(place_.get(), RewardNode::create(rewards.first(), false), anchor::bottomLeft, kRewardAt)
        ->setScale(kRewardScale);
    put(place_.get(),
        digits("x" + std::to_string(rewards.first()->getCount()), "RewardCount", kRewardCountWidth),
        anchor::bottomLeft, kRewardCountAt);
}

// --- All rows ---

LeaderboardRanking* LeaderboardRanking::create(std::function<void(int, const Node*)> onGift) {
    return createWith<LeaderboardRanking>([&](LeaderboardRanking& ranking) {
        if (!ranking.init(design(kView), design(kContent))) return false;
        ranking.setDirection(kDirectionVertical);
        for (int id = 0; id < std::ssize(ranking.rows_); ++id) {
            ranking.rows_[id] = LeaderboardRow::create(id);
            ranking.rows_[id]->onGift = onGift;
            ranking.addChild(ranking.rows_[id]);
        }
        return true;
    });
}

void LeaderboardRanking::show(int playerRank) {
    int rank = 0;
    for (const auto& [id, medals] : current::leaderboard().getRanking()) {
        rows_[id]->setMedals(medals);
        rows_[id]->setRank(++rank);
        rows_[id]->setPosition(placeOf(rank));
    }
    if (playerRank < 1 || playerRank == getPlayerRank()) return;
    slide(playerRank);
    for (LeaderboardRow* const row : rows_) row->setPosition(placeOf(row->getRank()));
}

void LeaderboardRanking::slide(int rank) {
    const int before = getPlayerRank();
    for (LeaderboardRow* const row : rows_) {
        const int other = row->getRank();
        if (other > before && other <= rank) row->setRank(other - 1);
        else if (other < before && other >= rank) row->setRank(other + 1);
    }
    rows_[0]->setRank(rank);
}

float LeaderboardRanking::getScrollOffset(int rank) const {
    return std::clamp(getBoundSize().height / 2 - placeOf(rank).y, minOffsetY(), maxOffsetY());
}

void LeaderboardRanking::centre(int rank) { setContentOffset({0, getScrollOffset(rank)}, false); }

// The ranks change when the row has arrived.
void LeaderboardRanking::movePlayer(int rank, std::function<void()> done) {
    const int before = getPlayerRank(), way = rank > before ? 1 : -1;
    const float offset = getContentOffset().y, newOffset = getScrollOffset(rank);
    const auto move = [=, this](float progress) {
        for (LeaderboardRow* const row : rows_) {
            const int other = row->getRank();
            const bool isPassed = (other - before) * way > 0 && (rank - other) * way >= 0;
            const int target = row == rows_[0] ? rank : isPassed ? other - way : other;
            row->setPosition(placeOf(other) + (placeOf(target) - placeOf(other)) * progress);
        }
        setContentOffset({0, offset + (newOffset - offset) * progress}, false);
    };
    LeaderboardRow* const player = rows_[0];
    player->setLocalZOrder(kMovingZOrder);
    player->runAction(Ease::create(ScaleTo::create(kLift, kLiftedScale), ease::sineOut));
    const float seconds = kMoveAPlace * std::abs(rank - before);
    runAction(Sequence::create(Delay::create(kLift),
                               Ease::create(FloatAction::create(seconds, 0, 1, move), ease::sineInOut),
                               Call::create([this, player, rank] {
                                   slide(rank);
                                   player->runAction(Ease::create(ScaleTo::create(kSettle, 1), ease::sineIn));
                               }),
                               Delay::create(kSettle), Call::create([player, done = std::move(done)] {
                                   player->setLocalZOrder(kRestingZOrder);
                                   done();
                               })));
}

Rect LeaderboardRanking::getWorldClipBoundRect() {
    Rect rect = TDScrollLayer::getWorldClipBoundRect();
    const float more = rect.width * (kLiftedScale - 1);
    rect.x -= more / 2;
    rect.width += more;
    return rect;
}

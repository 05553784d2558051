#pragma once

#include <array>
#include <functional>

#include "data/merge/LeaderboardData.h"
#include "framework/sprite/TDLabelSpriteFrame.h"
#include "framework/view/TDScrollLayer.h"
#include "framework/view/TDScrollMenu.h"

// One cook in the ranking: the player or an opponent.
class LeaderboardRow : public engine::Node {
public:
    static LeaderboardRow* create(int id) { return engine::create<LeaderboardRow>(id); }  // 0: the player
    bool init(int id);

    std::function<void(int rank, const engine::Node* gift)> onGift;

    void setMedals(int64_t medals) { medals_->setString(std::to_string(medals)); }
    void setRank(int rank);
    int getRank() const { return rank_; }

private:
    using engine::Node::init;

    engine::Node* createName() const;
    engine::Node* createProfile() const;
    void addRewards();

    int id_ = 0, rank_ = 0;
    engine::Ptr<tandrel2d::TDLabelSpriteFrame> medals_;
    engine::Ptr<engine::Node> place_;  // what depends on the rank
    engine::Ptr<tandrel2d::TDScrollMenu> menu_;
};

// All cooks of the round, the best on top. The player can stand at an earlier rank, from which he then moves
// to his own.
class LeaderboardRanking : public tandrel2d::TDScrollLayer {
public:
    static LeaderboardRanking* create(std::function<void(int rank, const engine::Node* gift)> onGift);

    void show(int playerRank = 0);  // 0: where he belongs
    int getPlayerRank() const { return rows_[0]->getRank(); }
    void centre(int rank);
    void movePlayer(int rank, std::function<void()> done);

    engine::Rect getWorldClipBoundRect() override;  // the moving row is a little wider

private:
    float getScrollOffset(int rank) const;
    void slide(int rank);  // the player there, those between by one place

    std::array<engine::Ptr<LeaderboardRow>, LeaderboardConstant::kBotCount + 1> rows_;  // by id
};

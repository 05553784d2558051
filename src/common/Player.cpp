#include "common/Player.h"

#include <vector>

namespace {

// A player may be made before main and go after everything else.
std::vector<Player*>& players() {
    static std::vector<Player*>& all = *new std::vector<Player*>;
    return all;
}

}  // namespace

Player::Player() { players().push_back(this); }

Player::~Player() { std::erase(players(), this); }

Player& Player::current() {
    if (!players().empty()) return *players().back();
    static Player nobody;  // lists itself, and stays the first
    return nobody;
}

void Player::addRewards(const engine::Vector<Reward*>& rewards, const RewardOptions& options) {
    for (Reward* reward : rewards) addReward(reward, options);
}

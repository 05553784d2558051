#include "common/Player.h"

#include <vector>

namespace {

// Function statics: a player may be made before main.
std::vector<Player*>& players() {
    static std::vector<Player*> all;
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

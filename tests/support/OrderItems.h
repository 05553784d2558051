#pragma once

#include <map>
#include <vector>

#include "config/LeaderboardOrderGenerator.h"

// Everything that a late player can be asked for, with a plain estimate of its energy: what the order manager
// gives the leaderboard's generator.
std::map<int, LeaderboardOrderGenerator::Item> orderItems();

// Those that may be ordered.
std::vector<int> orderCandidates(const std::map<int, LeaderboardOrderGenerator::Item>& items,
                                 const LeaderboardOrderGenerator::Settings& settings);

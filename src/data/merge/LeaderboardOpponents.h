#pragma once

#include <array>
#include <string>
#include <vector>

#include "framework/coding/TDCoder.h"

namespace LeaderboardConstant {

inline constexpr int kBotCount = 9;
inline constexpr int kBotScoreUnit = 100;  // medals of the player that give each opponent a chance

}  // namespace LeaderboardConstant

// The made-up opponents of a leaderboard round: they score by themselves over the days, and whenever the
// player does.
class LeaderboardOpponents {
public:
    struct RoundTime {
        double begin = 0, end = 0;
    };
    struct BotState {
        int ability = 0;
        int missCount = 0;
        int64_t autoCount = 0;
        // Chance of its own, so that a loaded round goes on as it would have.
        uint32_t scoreRandom = 1, autoRandom = 2;
        int64_t medals = 0;
    };

    void initBots();              // others, without medals
    void beginAgain(double now);  // with their medals, after the clock was set back
    bool updateBots(const RoundTime& round, double now, int64_t playerMedals);  // whether anything changed

    const std::array<BotState, LeaderboardConstant::kBotCount>& getBots() const { return bots_; }
    const std::vector<std::string>& getBotNames() const { return botNames_; }
    static std::vector<std::string> createBotNames();
    void initBotNames() { botNames_ = createBotNames(); }
    bool setBotMedals(int slot, int64_t medals);  // from 1 on; answers whether they had others

    static double nextBotRandom(uint32_t& state);
    static int attemptBot(BotState& bot, bool isAutomatic);  // answers the medals that it wins
    static int64_t getBotAutoCount(int ability, const RoundTime& round, double now);

    void encode(tandrel2d::TDCoder* coder) const;
    void decode(const tandrel2d::TDCoder* coder, int64_t playerMedals);

private:
    static void answer(BotState& bot, int64_t units);

    std::array<BotState, LeaderboardConstant::kBotCount> bots_;
    std::vector<std::string> botNames_;
    int64_t answeredUnits_ = 0;  // of the player's medals
    double lastAnswer_ = -1;
};

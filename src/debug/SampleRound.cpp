/*
 * Puts the leaderboard into the middle of a round by starting a real one, saving it to a coder,
 * overwriting some keys and loading it back. Keys that aren't overwritten keep the values of the
 * fresh round. The keys have to match those that LeaderboardData reads and writes.
 */
#include "debug/SampleRound.h"

#include <algorithm>

#include "common/Times.h"
#include "config/MergeConfig.h"
#include "data/Current.h"
#include "data/merge/LeaderboardData.h"
#include "framework/coding/TDCoder.h"

using namespace engine;
using namespace tandrel2d;

namespace {

// Opponents go down in even steps: 2700, 2400, 2100 and so on. The default 1240 medals fall
// between index 4 with 1500 and index 5 with 1200.
constexpr int64_t kBestOpponent = 2700, kStep = 300;

}  // namespace

// Over the record's saved form: what players need days for has no other door.
void SampleRound::begin() const {
    MergeConfig::shareInstance()->initConfig();
    current::merge().orderUpgrade(MergeConfig::shareInstance()->getMaxOrderLevel() + 1);
    LeaderboardData& board = current::leaderboard();
    const double now = std::max(serverTime(), deviceTime());
    board.startRound(now);
    const Ptr<TDCoder> record = TDCoder::create();
    board.encodeWithCoder(record);
    record->encodeInt64ForKey(medals, "c");
    // Each star takes twice as many orders as the one before: 1 star gives 2, 2 give 6, 3 give 14
    // and 4 give 30.
    record->encodeIntForKey((2 << stars) - 2, "j");  // special orders that are served
    record->encodeIntForKey(displayedStars, "9");
    record->encodeIntForKey(displayedRank, "a");
    record->encodeDoubleForKey(now + secondsLeft, "e");
    if (isFinished) record->encodeIntForKey(kLeaderboardFinished, "1");
    for (int i = 0; i < LeaderboardConstant::kBotCount; ++i)
        record->encodeInt64ForKey(kBestOpponent - kStep * i, "l" + std::to_string(i));
    // Integer division drops the rest: with a unit of 100, 1240 medals make 12, less those still
    // unanswered.
    record->encodeInt64ForKey(medals / LeaderboardConstant::kBotScoreUnit - unanswered, "o");
    if (unanswered > 0) record->encodeDoubleForKey(now, "p");  // of the last answer
    board.initWithCoder(record);
}

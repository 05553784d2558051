/*
 * Plays the made-up opponents of a round by bringing them up to date on request instead of running
 * a timer. updateBots() first makes the attempts that are due by the time elapsed, then lets each
 * opponent answer the medals that the player has won since the last answer. Both ways end in
 * attemptBot(), but draw from separate random states. initBots() must deal out kinds and seeds
 * before a new round is played, and encode() and decode() carry the counts and random states
 * along, so that a loaded round goes on with the same draws.
 */
#include "data/merge/LeaderboardOpponents.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <utility>

#include "common/Lists.h"
#include "common/Records.h"
#include "common/Times.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "framework/localization/TDLanguageManager.h"
#include "framework/plist/TDPlistHelper.h"
#include "framework/value/TDDictionary.h"

using namespace engine;
using namespace tandrel2d;
using namespace LeaderboardConstant;

namespace {

constexpr double kBotCooldown = 100;    // seconds between two answers to the player
constexpr double kBotPointScale = 0.6;  // medals of an attempt, of a unit
constexpr double kBotRandomMin = 0.8, kBotRandomMax = 1.2;
constexpr int kBotMaxMiss = 3;
constexpr double kBotEarlyRatio = 0.35;  // of the round is played at the quicker pace

struct BotAbility {
    int count;  // opponents of this kind in every round
    double zeroChance, missChance, catchUpChance;
    double earlyInterval, lateInterval;  // seconds between attempts of its own
};
// The counts add up to 1 + 2 + 3 + 2 + 1 = 9 and must match kBotCount, because initBots() takes
// one entry of this list for each slot.
constexpr BotAbility kBotAbilities[] = {
    {1, 0.1, 0.05, 0.6, 10800, 14400}, {2, 0.2, 0.1, 0.5, 14400, 21600}, {3, 0.4, 0.2, 0.4, 21600, 28800},
    {2, 0.5, 0.3, 0.3, 28800, 43200},  {1, 0.7, 0.5, 0.2, 43200, 86400},
};

// Nobody earns more medals between two looks; a damaged save must not keep the game busy for hours.
constexpr int64_t kMostUnits = 10000;

constexpr const char* kCoderKey_BotMedals = "l";
constexpr const char* kCoderKey_BotNames = "m";
constexpr const char* kCoderKey_BotAbility = "12";
constexpr const char* kCoderKey_BotMissCount = "13";
constexpr const char* kCoderKey_BotAutoCount = "14";
constexpr const char* kCoderKey_BotScoreRandom = "15";
constexpr const char* kCoderKey_BotAutoRandom = "16";
constexpr const char* kCoderKey_ProcessedScoreUnits = "o";
constexpr const char* kCoderKey_LastBotScoreTime = "p";

// Stops at the largest int64_t instead of overflowing. The medals added must not be negative.
void addMedals(int64_t& sum, int64_t medals) {
    sum = sum > std::numeric_limits<int64_t>::max() - medals ? std::numeric_limits<int64_t>::max()
                                                             : sum + medals;
}

// The names that a language has for opponents.
std::vector<std::string> namesIn(const std::string& languageCode) {
    std::vector<std::string> names;
    const TDDictionary* table =
        TDPlistHelper::createDictionaryWithPlist("Text/Game/GameText-" + languageCode + ".plist");
    // The numbering must have no gaps, as the first missing key ends the list. Empty and repeated
    // names are skipped, and a missing table gives no names.
    for (int i = 1; table; ++i) {
        const TDString* name = table->tryToGetStringValue("Leaderboard.BotName." + toText(i));
        if (!name) break;
        if (!name->empty() && !contains(names, name->getString())) names.push_back(name->getString());
    }
    return names;
}

// A saved state of 0 is refused because the shifts and XORs of nextBotRandom() would turn 0 into 0
// for good.
uint32_t decodeRandom(const TDCoder* coder, const std::string& key, uint32_t fallback) {
    const int64_t state = coder->decodeInt64ForKey(key, fallback);
    return state >= 1 && state <= std::numeric_limits<uint32_t>::max() ? static_cast<uint32_t>(state)
                                                                       : fallback;
}

}  // namespace

// --- Scoring

double LeaderboardOpponents::nextBotRandom(uint32_t& state) {
    // A 32-bit xorshift step: the state passed in is both the source and the new seed, and it must
    // not be 0.
    state ^= state << 13;
    state ^= state >> 17;
    state ^= state << 5;
    // The half keeps the result strictly between 0 and 1, even for the largest state.
    return (state + 0.5) / 4294967296.0;
}

// Timed attempts and answers to the player use separate states, so the number of one kind does not
// shift the draws of the other.
int LeaderboardOpponents::attemptBot(BotState& bot, bool isAutomatic) {
    uint32_t& random = isAutomatic ? bot.autoRandom : bot.scoreRandom;
    if (nextBotRandom(random) < kBotAbilities[bot.ability].zeroChance) return 0;
    const double factor = kBotRandomMin + nextBotRandom(random) * (kBotRandomMax - kBotRandomMin);
    // The factor lies between 0.8 and 1.2, so with a unit of 100 an attempt that succeeds brings
    // 48 to 72 medals.
    return std::max(static_cast<int>(std::lround(factor * kBotPointScale * kBotScoreUnit)), 1);
}

// Counts all attempts due since the round began, not those since the last look, so time away from
// the game is caught up. For the first kind and a round of 259200 seconds, the first 90720 seconds
// give 8.4 and the other 168480 give 11.7, so 20 attempts are due at the end. A round without
// length gives 0.
int64_t LeaderboardOpponents::getBotAutoCount(int ability, const RoundTime& round, double now) {
    const double length = std::max(round.end - round.begin, 0.0);
    const double elapsed = std::clamp(now - round.begin, 0.0, length);
    const double early = kBotEarlyRatio * length;
    const BotAbility& pace = kBotAbilities[ability];
    return static_cast<int64_t>(std::min(elapsed, early) / pace.earlyInterval +
                                std::max(elapsed - early, 0.0) / pace.lateInterval);
}

bool LeaderboardOpponents::updateBots(const RoundTime& round, double now, int64_t playerMedals) {
    // Only full units count: with 250 medals and one unit answered, one is pending and 50 medals
    // wait for the next unit.
    const int64_t pending = playerMedals / kBotScoreUnit - answeredUnits_;
    // The pause between answers does not hold once the round is over, so the last medals of the
    // player are still answered.
    const bool isRested = now >= round.end || lastAnswer_ < 0 || now - lastAnswer_ >= kBotCooldown;
    const bool mayAnswer = pending >= 1 && isRested;

    bool didAttempt = false;
    for (BotState& bot : bots_) {
        // If the due count is below the attempts already made, nothing happens and no medals are
        // taken back.
        const int64_t due = getBotAutoCount(bot.ability, round, now);
        didAttempt |= bot.autoCount < due;
        for (; bot.autoCount < due; ++bot.autoCount) addMedals(bot.medals, attemptBot(bot, true));
        if (mayAnswer) answer(bot, std::min(pending, kMostUnits));
    }
    if (mayAnswer) {
        // All pending units count as answered, even those above kMostUnits, so the rest is not
        // played at the next look.
        answeredUnits_ += pending;
        // Limited to the end of the round, however late the game looks.
        lastAnswer_ = std::min(now, round.end);
    }
    return mayAnswer || didAttempt;
}

void LeaderboardOpponents::answer(BotState& bot, int64_t units) {
    const BotAbility& ability = kBotAbilities[bot.ability];
    for (; units > 0; --units) {
        // A miss is remembered in the opponent, up to three, and carries over to later calls. The
        // next unit that is not missed brings its own attempt and one chance to catch up for each
        // miss: after two misses that makes one to three attempts.
        if (nextBotRandom(bot.scoreRandom) < ability.missChance) {
            bot.missCount = std::min(bot.missCount + 1, kBotMaxMiss);
            continue;
        }
        addMedals(bot.medals, attemptBot(bot, false));
        for (int missed = std::exchange(bot.missCount, 0); missed > 0; --missed)
            if (nextBotRandom(bot.scoreRandom) < ability.catchUpChance)
                addMedals(bot.medals, attemptBot(bot, false));
    }
}

// --- A new round

void LeaderboardOpponents::initBots() {
    // One entry for each opponent, holding the index of its kind: 0, 1, 1, 2, 2, 2, 3, 3, 4 before
    // the shuffle.
    std::vector<int> abilities;
    for (int i = 0; i < static_cast<int>(std::size(kBotAbilities)); ++i)
        abilities.insert(abilities.end(), kBotAbilities[i].count, i);
    shuffle(abilities);
    // Seeds start from 1, as a state of 0 would never change.
    const auto seed = [] { return Random::shared().between(1, std::numeric_limits<int>::max()); };
    for (int slot = 0; slot < kBotCount; ++slot) {
        // Replaces the whole state, so medals, misses and attempts of the last round go back to
        // zero.
        bots_[slot] = {.ability = abilities[slot]};
        bots_[slot].scoreRandom = seed();
        bots_[slot].autoRandom = seed();
    }
    answeredUnits_ = 0;
    lastAnswer_ = -1;
}

void LeaderboardOpponents::beginAgain(double now) {
    forgetLater(lastAnswer_, now);
    // Attempts are counted anew from the start of the round; a count left over would hold them
    // back until the due count passed it. The units already answered stay, so the player's old
    // medals are not answered twice.
    for (BotState& bot : bots_) bot.autoCount = 0;
}

bool LeaderboardOpponents::setBotMedals(int slot, int64_t medals) {
    return std::exchange(bots_[slot - 1].medals, medals) != medals;
}

std::vector<std::string> LeaderboardOpponents::createBotNames() {
    std::vector<std::string> names;
    const std::string code = TDLanguageManager::getLanguageCode(TDLanguageManager::currentGameLanguage());
    if (code != "En") {
        std::vector<std::string> local = namesIn(code);
        // At most two names come from the player's language; English fills up the rest.
        for (int i = Random::shared().between(0, std::min(static_cast<int>(local.size()), 2)); i > 0; --i)
            addOnce(names, takeOne(local));
    }
    std::vector<std::string> english = namesIn("En");
    while (names.size() < kBotCount && !english.empty()) addOnce(names, takeOne(english));
    // The last resort when the lists run short. The number goes on even if a name is already
    // taken, so the loop cannot get stuck on it.
    for (int i = 1; names.size() < kBotCount; ++i) {
        const std::string name = "Chef" + toText(i);
        addOnce(names, name);
    }
    // Mixes the local names in among the English ones, as they were added first.
    shuffle(names);
    return names;
}

// --- Saving

void LeaderboardOpponents::encode(TDCoder* coder) const {
    coder->encodeInt64ForKey(answeredUnits_, kCoderKey_ProcessedScoreUnits);
    coder->encodeDoubleForKey(lastAnswer_, kCoderKey_LastBotScoreTime);
    for (int slot = 0; slot < kBotCount; ++slot) {
        const BotState& bot = bots_[slot];
        const std::string index = toText(slot);
        coder->encodeInt64ForKey(bot.medals, kCoderKey_BotMedals + index);
        coder->encodeIntForKey(bot.ability, kCoderKey_BotAbility + index);
        coder->encodeIntForKey(bot.missCount, kCoderKey_BotMissCount + index);
        coder->encodeInt64ForKey(bot.autoCount, kCoderKey_BotAutoCount + index);
        coder->encodeInt64ForKey(bot.scoreRandom, kCoderKey_BotScoreRandom + index);
        coder->encodeInt64ForKey(bot.autoRandom, kCoderKey_BotAutoRandom + index);
    }
    for (int slot = 0; slot < static_cast<int>(botNames_.size()); ++slot)
        coder->encodeStringForKey(botNames_[slot], kCoderKey_BotNames + toText(slot));
}

void LeaderboardOpponents::decode(const TDCoder* coder, int64_t playerMedals) {
    // More answered units than the player has earned would make pending negative and keep the
    // opponents silent until the player caught up.
    answeredUnits_ = std::clamp<int64_t>(coder->decodeInt64ForKey(kCoderKey_ProcessedScoreUnits, 0), 0,
                                         playerMedals / kBotScoreUnit);
    lastAnswer_ = decodeMoment(coder, kCoderKey_LastBotScoreTime);
    botNames_.clear();
    for (int slot = 0; slot < kBotCount; ++slot) {
        BotState& bot = bots_[slot];
        const std::string index = toText(slot);
        bot.medals = std::max<int64_t>(coder->decodeInt64ForKey(kCoderKey_BotMedals + index, 0), 0);
        // The ability is an index into kBotAbilities, so it has to stay within that table.
        bot.ability = decodeWithin(coder, kCoderKey_BotAbility + index, 0, std::size(kBotAbilities) - 1, 0);
        bot.missCount = std::clamp(coder->decodeIntForKey(kCoderKey_BotMissCount + index, 0), 0, kBotMaxMiss);
        bot.autoCount = std::max<int64_t>(coder->decodeInt64ForKey(kCoderKey_BotAutoCount + index, 0), 0);
        // The fallbacks are 1 to 9 here and 10 to 18 below, so none is 0 and no two states start
        // alike.
        bot.scoreRandom = decodeRandom(coder, kCoderKey_BotScoreRandom + index, slot + 1);
        bot.autoRandom = decodeRandom(coder, kCoderKey_BotAutoRandom + index, slot + 10);
        botNames_.push_back(decodeText(coder, kCoderKey_BotNames + index));
    }
}

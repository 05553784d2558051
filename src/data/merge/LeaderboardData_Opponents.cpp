// The nine opponents: they score by themselves over the days, and whenever the player does.

#include <algorithm>
#include <cmath>
#include <limits>

#include "common/Lists.h"
#include "common/Records.h"
#include "data/merge/LeaderboardData.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "framework/localization/TDLanguageManager.h"
#include "framework/plist/TDPlistHelper.h"
#include "framework/value/TDDictionary.h"

using namespace engine;
using namespace tandrel2d;
using namespace LeaderboardConstant;

namespace {

// Nobody earns more medals between two looks; a damaged save must not keep the game busy for hours.
constexpr int64_t kMostUnits = 10000;

constexpr const char* kCoderKey_BotAbility = "12";
constexpr const char* kCoderKey_BotMissCount = "13";
constexpr const char* kCoderKey_BotAutoCount = "14";
constexpr const char* kCoderKey_BotScoreRandom = "15";
constexpr const char* kCoderKey_BotAutoRandom = "16";
constexpr const char* kCoderKey_ProcessedScoreUnits = "o";
constexpr const char* kCoderKey_LastBotScoreTime = "p";

void addMedals(int64_t& sum, int64_t medals) {
    sum = sum > std::numeric_limits<int64_t>::max() - medals ? std::numeric_limits<int64_t>::max()
                                                             : sum + medals;
}

// The names that a language has for opponents.
std::vector<std::string> namesIn(const std::string& languageCode) {
    std::vector<std::string> names;
    const TDDictionary* table =
        TDPlistHelper::createDictionaryWithPlist("Text/Game/GameText-" + languageCode + ".plist");
    for (int i = 1; table; ++i) {
        const TDString* name = table->tryToGetStringValue("Leaderboard.BotName." + toText(i));
        if (!name) break;
        if (!name->empty() && !contains(names, name->getString())) names.push_back(name->getString());
    }
    return names;
}

uint32_t decodeRandom(const TDCoder* coder, const std::string& key, uint32_t fallback) {
    const int64_t state = coder->decodeInt64ForKey(key, fallback);
    return state >= 1 && state <= std::numeric_limits<uint32_t>::max() ? static_cast<uint32_t>(state)
                                                                       : fallback;
}

}  // namespace

// --- Scoring

double LeaderboardData::nextBotRandom(unsigned int& state) {
    state ^= state << 13;
    state ^= state >> 17;
    state ^= state << 5;
    return (state + 0.5) / 4294967296.0;
}

int LeaderboardData::attemptBot(BotState& bot, bool isAutomatic) {
    uint32_t& random = isAutomatic ? bot.autoRandom : bot.scoreRandom;
    if (nextBotRandom(random) < kBotAbilities[bot.ability].zeroChance) return 0;
    const double factor = kBotRandomMin + nextBotRandom(random) * (kBotRandomMax - kBotRandomMin);
    return std::max(static_cast<int>(std::lround(factor * kBotPointScale * kBotScoreUnit)), 1);
}

int64_t LeaderboardData::getBotAutoCount(int ability, double now) const {
    const double length = std::max(end_ - begin_, 0.0);
    const double elapsed = std::clamp(now - begin_, 0.0, length);
    const double early = kBotEarlyRatio * length;
    const BotAbility& pace = kBotAbilities[ability];
    return static_cast<int64_t>(std::min(elapsed, early) / pace.earlyInterval +
                                std::max(elapsed - early, 0.0) / pace.lateInterval);
}

bool LeaderboardData::updateBots(double now) {
    if (!isActive() || !std::isfinite(now) || now <= 0) return false;
    const int64_t pending = medals_ / kBotScoreUnit - answeredUnits_;
    const bool isRested = now >= end_ || lastAnswer_ < 0 || now - lastAnswer_ >= kBotCooldown;
    const bool mayAnswer = pending >= 1 && isRested;

    bool didAttempt = false;
    const auto attempt = [&](int slot, bool isAutomatic) {
        addMedals(botMedals_[slot], attemptBot(bots_[slot], isAutomatic));
    };
    for (int slot = 0; slot < kBotCount; ++slot) {
        BotState& bot = bots_[slot];
        const BotAbility& ability = kBotAbilities[bot.ability];
        for (const int64_t due = getBotAutoCount(bot.ability, now); bot.autoCount < due; ++bot.autoCount) {
            attempt(slot, true);
            didAttempt = true;
        }
        for (int64_t i = 0; mayAnswer && i < std::min(pending, kMostUnits); ++i) {
            if (nextBotRandom(bot.scoreRandom) < ability.missChance) {
                bot.missCount = std::min(bot.missCount + 1, kBotMaxMiss);
                continue;
            }
            attempt(slot, false);
            for (int missed = std::exchange(bot.missCount, 0); missed > 0; --missed)
                if (nextBotRandom(bot.scoreRandom) < ability.catchUpChance) attempt(slot, false);
        }
    }
    if (mayAnswer) {
        answeredUnits_ += pending;
        lastAnswer_ = std::min(now, end_);
    }
    if (!mayAnswer && !didAttempt) return false;
    dataChanged();
    return true;
}

// --- A new round

void LeaderboardData::initBots() {
    std::vector<int> abilities;
    for (int i = 0; i < static_cast<int>(std::size(kBotAbilities)); ++i)
        abilities.insert(abilities.end(), kBotAbilities[i].count, i);
    shuffle(abilities);
    const auto seed = [] { return Random::shared().between(1, std::numeric_limits<int>::max()); };
    for (int slot = 0; slot < kBotCount; ++slot) {
        bots_[slot] = {.ability = abilities[slot]};
        bots_[slot].scoreRandom = seed();
        bots_[slot].autoRandom = seed();
    }
    answeredUnits_ = 0;
    lastAnswer_ = -1;
    dataChanged();
}

std::vector<std::string> LeaderboardData::createBotNames() const {
    std::vector<std::string> names;
    const std::string code = TDLanguageManager::getLanguageCode(TDLanguageManager::currentGameLanguage());
    if (code != "En") {
        std::vector<std::string> local = namesIn(code);
        for (int i = Random::shared().between(0, std::min(static_cast<int>(local.size()), 2)); i > 0; --i)
            addOnce(names, takeOne(local));
    }
    std::vector<std::string> english = namesIn("En");
    while (names.size() < kBotCount && !english.empty()) addOnce(names, takeOne(english));
    for (int i = 1; names.size() < kBotCount; ++i) {
        const std::string name = "Chef" + toText(i);
        addOnce(names, name);
    }
    shuffle(names);
    return names;
}

void LeaderboardData::initBotNames() {
    botNames_ = createBotNames();
    dataChanged();
}

// --- The ranking

int LeaderboardData::getRank() const {
    return 1 + std::count_if(botMedals_.begin(), botMedals_.end(),
                             [this](int64_t medals) { return medals > medals_; });
}

std::vector<LeaderboardData::Entry> LeaderboardData::getRanking() const {
    std::vector<Entry> ranking = {{0, medals_}};
    for (int slot = 0; slot < kBotCount; ++slot) ranking.push_back({slot + 1, botMedals_[slot]});
    std::stable_sort(ranking.begin(), ranking.end(),
                     [](const Entry& a, const Entry& b) { return a.medals > b.medals; });
    return ranking;
}

bool LeaderboardData::setBotMedals(int round, int slot, int64_t medals) {
    if (!canCollect() || medals < 0 || slot < 1 || slot > kBotCount || round != round_) return false;
    if (botMedals_[slot - 1] == medals) return true;
    botMedals_[slot - 1] = medals;
    dataChanged();
    return true;
}

void LeaderboardData::didDisplayStars(int stars) {
    stars = std::min(stars, getStars());
    if (stars <= displayedStars_) return;
    displayedStars_ = stars;
    dataChanged();
}

void LeaderboardData::didDisplayRank(int rank) {
    if (rank < 1 || rank > kBotCount + 1 || rank == displayedRank_) return;
    displayedRank_ = rank;
    dataChanged();
}

// --- Saving

void LeaderboardData::encodeBots(TDCoder* coder) {
    coder->encodeInt64ForKey(answeredUnits_, kCoderKey_ProcessedScoreUnits);
    coder->encodeDoubleForKey(lastAnswer_, kCoderKey_LastBotScoreTime);
    for (int slot = 0; slot < kBotCount; ++slot) {
        const BotState& bot = bots_[slot];
        const std::string index = toText(slot);
        coder->encodeIntForKey(bot.ability, kCoderKey_BotAbility + index);
        coder->encodeIntForKey(bot.missCount, kCoderKey_BotMissCount + index);
        coder->encodeInt64ForKey(bot.autoCount, kCoderKey_BotAutoCount + index);
        coder->encodeInt64ForKey(bot.scoreRandom, kCoderKey_BotScoreRandom + index);
        coder->encodeInt64ForKey(bot.autoRandom, kCoderKey_BotAutoRandom + index);
    }
}

void LeaderboardData::decodeBots(TDCoder* coder) {
    isCompleting_ = false;
    answeredUnits_ = std::clamp<int64_t>(coder->decodeInt64ForKey(kCoderKey_ProcessedScoreUnits, 0), 0,
                                         medals_ / kBotScoreUnit);
    lastAnswer_ = decodeMoment(coder, kCoderKey_LastBotScoreTime);
    for (int slot = 0; slot < kBotCount; ++slot) {
        BotState& bot = bots_[slot];
        const std::string index = toText(slot);
        bot.ability = decodeWithin(coder, kCoderKey_BotAbility + index, 0, std::size(kBotAbilities) - 1, 0);
        bot.missCount = std::clamp(coder->decodeIntForKey(kCoderKey_BotMissCount + index, 0), 0, kBotMaxMiss);
        bot.autoCount = std::max<int64_t>(coder->decodeInt64ForKey(kCoderKey_BotAutoCount + index, 0), 0);
        bot.scoreRandom = decodeRandom(coder, kCoderKey_BotScoreRandom + index, slot + 1);
        bot.autoRandom = decodeRandom(coder, kCoderKey_BotAutoRandom + index, slot + 10);
    }
}

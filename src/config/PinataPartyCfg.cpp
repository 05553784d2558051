/*
 * Reads the steps of the party from table rows or from a save and checks whether a set of them is
 * complete. A row is turned down on its own only when its rewards do not all parse; numbers and
 * items are judged later by isValidConfig, over all steps together. Loading from a save does not
 * run that check, so it is a separate call.
 */
#include "config/PinataPartyCfg.h"

#include "common/Records.h"
#include "config/MergeConfig.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr const char* kCoderKey_Index = "1";
constexpr const char* kCoderKey_TargetCount = "2";
constexpr const char* kCoderKey_Rewards = "3";

constexpr int kSteps = 8;

// Counts what the text should hold: separators plus one, so "a|b|c" gives 3. A semicolon separates
// only when the text has no bar.
int countEntries(const std::string& text) {
    if (text.empty()) return 0;
    const char separator = text.find('|') == std::string::npos ? ';' : '|';
    return std::ranges::count(text, separator) + 1;
}

// Rewards other than items need just a type and a positive count. Items also need an id and a
// level, and the merge tables are consulted only on request.
bool isValid(const Reward* reward, bool checksItem) {
    if (reward->getType() == kRewardNone || reward->getCount() < 1) return false;
    if (reward->getType() != kRewardItem) return true;
    if (reward->getItemID() == 0 || reward->getItemLevel() < 1) return false;
    return !checksItem ||
           MergeConfig::shareInstance()->getItemCfg(reward->getItemID(), reward->getItemLevel());
}

}  // namespace

// Starts with zeros and no rewards, which isValidConfig refuses until the fields are loaded.
PinataPartyCfg* PinataPartyCfg::create() { return pooled(make<PinataPartyCfg>()); }

PinataPartyCfg* PinataPartyCfg::create(const TDDictionary* cfg) {
    return engine::create<PinataPartyCfg>(cfg);
}

bool PinataPartyCfg::init(const TDDictionary* cfg) {
    const TDString* text = TDDictionary::tryToGetStringValue(cfg, "Rewards");
    if (!text) return false;
    index_ = cfg->tryToGetIntValue("Step");
    targetCount_ = cfg->tryToGetIntValue("Count");
    rewards_ = Reward::parseRewards(text->getString());
    // A shortfall means that some entry was not understood, and the whole row is refused instead
    // of paying less than it lists.
    return rewards_.size() == countEntries(text->getString());
}

bool PinataPartyCfg::isValidConfig(const Map<int, PinataPartyCfg*>& steps, bool checksItems) {
    // Eight entries, with each of the keys 1 to 8 found below, leave no room for gaps or extra
    // steps.
    if (steps.size() != kSteps) return false;
    for (int index = 1; index <= kSteps; ++index) {
        const PinataPartyCfg* step = steps.find(index);
        // The step's own index must agree with the key it is filed under.
        if (!step || step->index_ != index || step->targetCount_ < 1 || step->rewards_.empty()) return false;
        for (const Reward* reward : step->rewards_)
            if (!isValid(reward, checksItems)) return false;
    }
    return true;
}

void PinataPartyCfg::encodeWithCoder(TDCoder* coder) {
    coder->encodeIntForKey(index_, kCoderKey_Index);
    coder->encodeIntForKey(targetCount_, kCoderKey_TargetCount);
    encodeRecords(coder, rewards_, kCoderKey_Rewards);
}

void PinataPartyCfg::initWithCoder(TDCoder* coder) {
    index_ = decodeAmount(coder, kCoderKey_Index);
    targetCount_ = decodeAmount(coder, kCoderKey_TargetCount);
    // The function supplies an empty reward for each saved record to be read into.
    rewards_ = decodeRecords<Reward>(coder, kCoderKey_Rewards, [] { return make<Reward>(); });
}

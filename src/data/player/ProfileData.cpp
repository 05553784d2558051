#include "data/player/ProfileData.h"

#include <algorithm>
#include <limits>
#include <numeric>

#include "common/EventManager.h"
#include "common/FileConfig.h"
#include "common/Lists.h"
#include "common/Records.h"
#include "framework/localization/TDLanguageManager.h"
#include "framework/value/TDRandom.h"

using namespace tandrel2d;

namespace {

constexpr const char* kDefaultName = "Jenney";
constexpr const char* kDefaultNameJapanese = "ジェニー";
constexpr int kFirstUniqueID = 1001;
constexpr int kAvatarCount = 10, kFrameCount = 7;
constexpr int kUniqueChance = 20;  // percent of the others on the ranking who show a unique picture

std::vector<int> upTo(int count) {
    std::vector<int> ids(count);
    std::iota(ids.begin(), ids.end(), 1);
    return ids;
}

void encode(TDCoder* coder, const std::vector<int>& ids, const char* key) {
    if (!ids.empty()) coder->encodeStringForKey(joinInts(ids), key);
}

// A stored list that is empty reads as the one id 0.
void decode(const TDCoder* coder, std::vector<int>& ids, const char* key) {
    const TDString* text = coder->decodeStringForKey(key);
    if (!text) return;
    ids = splitInts(text->getString());
    if (ids.empty()) ids = {0};
}

}  // namespace

bool ProfileData::Album::isLocked(int id) const { return id >= kFirstUniqueID && !contains(unlocked, id); }

bool ProfileData::Album::isNew(int id) const { return contains(news, id); }

int ProfileData::Album::random() const {
    const bool isUnique = !unique.empty() && TDRandom::randomInt(100) < kUniqueChance;
    const std::vector<int>& ids = isUnique ? unique : standard;
    return ids.empty() ? 1 : drawOne(ids);
}

ProfileData::ProfileData() : SavedRecord(FileConfig::kDataFileName_ProfileData) {
    const bool isJapanese = TDLanguageManager::systemLanguage() == kLanguageJapanese;
    userName_ = isJapanese ? kDefaultNameJapanese : kDefaultName;
    avatars_.standard = upTo(kAvatarCount);
    frames_.standard = upTo(kFrameCount);
}

void ProfileData::setUserName(const std::string& name) {
    userName_ = name;
    dataChanged();
}

void ProfileData::setAvatarID(AvatarID avatar) {
    avatarID_ = avatar;
    dataChanged();
}

void ProfileData::setFrameID(FrameID frame) {
    frameID_ = frame;
    dataChanged();
}

void ProfileData::unlock(Album& album, int id) {
    if (!album.isLocked(id)) return;
    album.unlocked.push_back(id);
    album.news.push_back(id);
    isReminderNewProfile_ = true;
    dataChanged();
    EventManager::postEventUnlockNewProfile();
}

void ProfileData::clearReminderNewProfile() {
    if (!isReminderNewProfile_) return;
    isReminderNewProfile_ = false;
    dataChanged();
}

void ProfileData::clearNew(Album& album, int id) {
    const auto found = std::ranges::find(album.news, id);
    if (found == album.news.end()) return;
    album.news.erase(found);
    dataChanged();
}

void ProfileData::encodeWithCoder(TDCoder* coder) {
    coder->encodeStringForKey(userName_, "1");
    coder->encodeIntForKey(avatarID_, "2");
    coder->encodeIntForKey(frameID_, "3");
    encode(coder, avatars_.unlocked, "4");
    encode(coder, frames_.unlocked, "5");
    encode(coder, avatars_.news, "a");
    encode(coder, frames_.news, "b");
    if (isReminderNewProfile_) coder->encodeBoolForKey(true, "c");
}

void ProfileData::initWithCoder(TDCoder* coder) {
    const TDString* name = coder->decodeStringForKey("1");
    userName_ = name ? name->getString() : kDefaultName;
    avatarID_ = decodeWithin(coder, "2", 1, std::numeric_limits<int>::max(), 1);
    frameID_ = decodeWithin(coder, "3", 1, std::numeric_limits<int>::max(), 2);
    decode(coder, avatars_.unlocked, "4");
    decode(coder, frames_.unlocked, "5");
    decode(coder, avatars_.news, "a");
    decode(coder, frames_.news, "b");
    isReminderNewProfile_ = coder->decodeBoolForKey("c", false);
}

#include "data/events/AdData.h"

#include <algorithm>
#include <cmath>

#include "common/FileConfig.h"
#include "common/Lists.h"
#include "common/Records.h"
#include "common/Scenes.h"
#include "config/DataConfig.h"
#include "config/MergeConstant.h"
#include "config/VideoSpinRewardCfg.h"
#include "data/Current.h"
#include "engine/base/Text.h"
#include "framework/event/TDEventCenter.h"
#include "platform/AdManager.h"
#include "platform/AppData.h"
#include "platform/FirebaseConfig.h"
#include "platform/TAManager.h"

using namespace engine;
using namespace tandrel2d;

namespace {

struct Place {
    VideoAdType type;
    const char* limits;  // videos a day, and seconds between two
    const char* remoteKey;
    TAVideoAdScene scene;
};

constexpr Place kPlaces[] = {
    {kVideoAdSpin, "10,300", "video_ads_lucky_Spin", kVideoAdSceneSpin},
    {kVideoAdEnergyStore, "10,300", "video_ads_merge_energy_store", kVideoAdSceneEnergyStore},
    {VideoAdType(15), "10,300", "", kVideoAdScene15},
    {kVideoAdStoreRefresh, "5", "video_ads_merge_store_refresh", kVideoAdSceneStoreRefresh},
    {kVideoAdUnlockBubble, "10", "video_ads_merge_unlock_bubble", kVideoAdSceneUnlockBubble},
    {VideoAdType(18), "5", "", kVideoAdScene18},
    {kVideoAdFreeDiamonds, "10,300", "video_ads_free_diamond", kVideoAdSceneFreeDiamonds},
    {kVideoAdRechargeProducer, "10", "video_ads_merge_produce_accelerate", kVideoAdSceneRechargeProducer},
};
constexpr Place kNoPlace = {kVideoAdNone, "", "", kVideoAdSceneNone};

const Place& placeOf(VideoAdType type) {
    const auto* found =
        std::ranges::find_if(kPlaces, [type](const Place& place) { return place.type == type; });
    return found == std::end(kPlaces) ? kNoPlace : *found;
}

constexpr int kRun = kVideoSpinJackpotCount;  // spins to a jackpot
constexpr double kAutoPopPause = 30 * kSecondsPerMinute;

}  // namespace

// --- One place

VideoAdData::VideoAdData(TDCodingMark* mark, VideoAdType type) : TDCoding(mark), type_(type) {
    init();
    updateConfig();
    TDEventCenter::sharedInstance()->addListener(FirebaseConfig::kFirebaseConfigCallbackEventDidUpdate, this,
                                                 [this](TDEvent*) { updateConfig(); });
}

VideoAdData::~VideoAdData() { TDEventCenter::sharedInstance()->removeListener(this); }

void VideoAdData::init() { updateConfig(placeOf(type_).limits); }

void VideoAdData::updateConfig() {
    const std::string key = placeOf(type_).remoteKey;
    if (!key.empty() && FirebaseConfig::isUpdated()) updateConfig(FirebaseConfig::getStringForKey(key));
}

void VideoAdData::updateConfig(const std::string& text) {
    const std::vector<int> numbers = splitInts(text, ',');
    if (!numbers.empty()) limit_ = std::max(numbers[0], 0);
    if (numbers.size() > 1) coolDown_ = numbers[1];
}

void VideoAdData::didWatchCompleted() {
    checkResetVideoAdsCount();
    count_ = addAmounts(count_, 1);
    lastWatch_.setNow();
    dataChanged();
}

void VideoAdData::resetVideoAdsCount() {
    count_ = 0;
    lastWatch_.clear();
    dataChanged();
}

void VideoAdData::checkResetVideoAdsCount() {
    if (lastWatch_.isSet() && !lastWatch_.isToday()) resetVideoAdsCount();
}

int VideoAdData::getRemainCount() const { return std::max(limit_ - count_, 0); }

int VideoAdData::getRemainSeconds() {
    return lastWatch_.isSet() ? wholeSeconds(coolDown_ - lastWatch_.elapsed(*this)) : 0;
}

int VideoAdData::getResetRemainSeconds() const {
    const double now = deviceTime();
    if (lastWatch_.isSet() && lastWatch_.at < now && !lastWatch_.isToday()) return 0;
    return wholeSeconds(std::ceil(midnight(now, 1) - now));
}

bool VideoAdData::canWatchVideoAd() {
    checkResetVideoAdsCount();
    return getRemainCount() >= 1 && getRemainSeconds() < 1;
}

void VideoAdData::encodeWithCoder(TDCoder* coder) {
    coder->encodeDoubleForKey(lastWatch_.at, kCoderKey_LastWatchTime);
    coder->encodeIntForKey(count_, kCoderKey_WatchCount);
}

void VideoAdData::initWithCoder(TDCoder* coder) {
    lastWatch_.at = decodeMoment(coder, kCoderKey_LastWatchTime, lastWatch_.at);
    // Without a day they would count for ever.
    count_ = lastWatch_.isSet() ? decodeAmount(coder, kCoderKey_WatchCount, count_) : 0;
}

// --- The wheel

void SpinVideoAdData::initJackpotProgress() {
    const int rest = count_ % kRun;
    const bool endedFull = count_ >= getWatchLimited() && count_ >= 1 && rest == 0;
    progress_ = endedFull ? kRun : rest;
}

Reward* SpinVideoAdData::getSpinReward(int segment) const {
    const VideoSpinRewardCfg* cfg = DataConfig::shareInstance()->getVideoSpinRewardCfg();
    return cfg ? cfg->getSpinReward(segment) : nullptr;
}

Vector<Reward*> SpinVideoAdData::getJackpotRewards() const {
    const VideoSpinRewardCfg* cfg = DataConfig::shareInstance()->getVideoSpinRewardCfg();
    return cfg ? cfg->getJackpotRewards() : Vector<Reward*>();
}

void SpinVideoAdData::didClaimJackpotReward() {
    isJackpotVideo_ = false;
    if (count_ >= getWatchLimited()) return;
    progress_ = 0;
    dataChanged();
}

bool SpinVideoAdData::checkAutoPop() {
    if (!autoPop_.isSet()) return true;
    if (autoPop_.elapsed(*this) <= kAutoPopPause) return false;
    if (!autoPop_.isToday()) return true;
    return lastWatch_.isSet() && count_ >= 1 && lastWatch_.elapsed(*this) > kAutoPopPause;
}

void SpinVideoAdData::didAutoPop() {
    autoPop_.setNow();
    dataChanged();
}

void SpinVideoAdData::didWatchCompleted() {
    if (isJackpotVideo_) {
        count_ = addAmounts(count_, 1);
        lastWatch_.at = videoStart_ > 0 ? videoStart_ : deviceTime();
        dataChanged();
    } else {
        VideoAdData::didWatchCompleted();
    }
    progress_ = progress_ >= kRun ? 1 : progress_ + 1;
}

void SpinVideoAdData::resetVideoAdsCount() {
    VideoAdData::resetVideoAdsCount();
    progress_ = 0;
}

int SpinVideoAdData::getRemainCount() const {
    return std::max(VideoAdData::getRemainCount(), std::max(kRun - progress_, 0));
}

void SpinVideoAdData::encodeWithCoder(TDCoder* coder) {
    VideoAdData::encodeWithCoder(coder);
    if (autoPop_.isSet()) coder->encodeDoubleForKey(autoPop_.at, kCoderKey_AutoPopTime);
}

void SpinVideoAdData::initWithCoder(TDCoder* coder) {
    VideoAdData::initWithCoder(coder);
    autoPop_.at = decodeMoment(coder, kCoderKey_AutoPopTime, autoPop_.at);
    initJackpotProgress();
}

// --- All places

AdData::AdData() : SavedRecord(FileConfig::kDataFileName_AdData) {}

VideoAdData* AdData::getVideoAdData(VideoAdType type) {
    Ptr<VideoAdData>& data = videos_[type];
    if (!data && type == kVideoAdSpin) data = make<SpinVideoAdData>(codingMark, type);
    if (!data) data = make<VideoAdData>(codingMark, type);
    return data;
}

SpinVideoAdData* AdData::getSpinVideoAdData() {
    return static_cast<SpinVideoAdData*>(getVideoAdData(kVideoAdSpin));
}

bool AdData::isAdEnabled() const {
    return current::merge().getOrderLevel() >= MergeConstant::kAdsUnlockLevel;
}

bool AdData::isVideoAdActive(VideoAdType type) const {
    const bool isWheelClosed =
        type == kVideoAdSpin && current::merge().getOrderLevel() < MergeConstant::kVideoSpinUnlockLevel;
    return isAdEnabled() && !isWheelClosed;
}

void AdData::videoAdDidCompleted(VideoAdType type) {
    VideoAdData* const data = getVideoAdData(type);
    data->didWatchCompleted();
    TAManager::videoAdCompleted(TAEventVideoAd::create(getTAVideoAdScene(type), data->getWatchCount()));
}

TAVideoAdScene AdData::getTAVideoAdScene(VideoAdType type) const { return placeOf(type).scene; }

bool AdData::showInterstitialAd() const {
    return !AppData::shared()->getAppInfo()->isAdRemoved() && AdManager::showInterstitial(true);
}

void AdData::encodeWithCoder(TDCoder* coder) {
    if (videos_.empty()) return;
    TDDictionary* const places = TDDictionary::create();
    for (const auto& [type, data] : videos_) places->set(data, toText(type));
    coder->encodeDictionaryForKey(places, kCoderKey_VideoAdDatas);
}

void AdData::initWithCoder(TDCoder* coder) {
    const TDDictionary* places = coder->decodeDictionaryForKey(kCoderKey_VideoAdDatas);
    if (!places) return;
    for (const auto& [type, data] : *places)
        if (auto* values = dynamic_cast<TDCoder*>(data.get()))
            getVideoAdData(static_cast<VideoAdType>(parseInt(type)))->initWithCoder(values);
}

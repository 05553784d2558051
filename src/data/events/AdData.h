#pragma once

#include <map>
#include <string>

#include "common/SavedRecord.h"
#include "common/Times.h"
#include "config/Reward.h"
#include "engine/base/Vector.h"
#include "framework/coding/TDCoding.h"

enum TAVideoAdScene : int;

// A place that offers rewarded videos.
enum VideoAdType : int {
    kVideoAdNone = 0,
    kVideoAdSpin = 1,
    kVideoAdEnergyStore = 14,
    kVideoAdStoreRefresh = 16,
    kVideoAdUnlockBubble = 17,
    kVideoAdFreeDiamonds = 19,
    kVideoAdStoreSpecial = 20,
    kVideoAdRechargeProducer = 21,
};

// The rewarded videos of one place: how many a day, and how long to wait between two. Days and waits follow the
// device's clock.
class VideoAdData : public tandrel2d::TDCoding {
public:
    static constexpr const char* kCoderKey_LastWatchTime = "1";
    static constexpr const char* kCoderKey_WatchCount = "2";

    VideoAdData(tandrel2d::TDCodingMark* mark, VideoAdType type);
    ~VideoAdData() override;

    void init();                               // the built-in limits
    void updateConfig();                       // the remote ones, when they have arrived
    void updateConfig(const std::string& text);  // "limit,seconds"

    virtual void didWatchCompleted();
    virtual void resetVideoAdsCount();
    void checkResetVideoAdsCount();  // on a new day
    virtual int getRemainCount() const;
    int getWatchLimited() const { return limit_; }
    int getWatchCD() const { return coolDown_; }
    int getRemainSeconds();             // until the next video
    int getResetRemainSeconds() const;  // until the next day
    bool isActive() const { return true; }
    bool canWatchVideoAd();

    VideoAdType getVideoAdType() const { return type_; }
    double getLastWatchTime() const { return lastWatch_.at; }
    int getWatchCount() const { return count_; }

    void encodeWithCoder(tandrel2d::TDCoder* coder) override;
    void initWithCoder(tandrel2d::TDCoder* coder) override;

protected:
    SavedMoment lastWatch_;
    int count_ = 0;  // today

private:
    const VideoAdType type_;
    int limit_ = 0, coolDown_ = 0;
};

// The videos that turn the wheel. Every fifth one wins the jackpot; a run of five that has begun can always be
// finished.
class SpinVideoAdData : public VideoAdData {
public:
    static constexpr const char* kCoderKey_AutoPopTime = "3";

    using VideoAdData::VideoAdData;

    int getJackpotProgress() const { return progress_; }
    void initJackpotProgress();
    Reward* getSpinReward(int segment) const;
    engine::Vector<Reward*> getJackpotRewards() const;
    void didClaimJackpotReward();

    bool checkAutoPop();
    void didAutoPop();

    // The video that wins the jackpot counts for the day on which it began.
    bool isJackpotVideoAd() const { return isJackpotVideo_; }
    void markJackpotVideoAd() { isJackpotVideo_ = true; }
    void clearJackpotVideoAd() { isJackpotVideo_ = false; }
    void setVideoAdStartTime(double time) { videoStart_ = time; }

    void didWatchCompleted() override;
    void resetVideoAdsCount() override;
    int getRemainCount() const override;
    void encodeWithCoder(tandrel2d::TDCoder* coder) override;
    void initWithCoder(tandrel2d::TDCoder* coder) override;

private:
    int progress_ = 0;
    bool isJackpotVideo_ = false;
    SavedMoment autoPop_;
    double videoStart_ = -1;
};

// All places that offer videos.
class AdData : public SavedRecord {
public:
    static constexpr const char* kCoderKey_VideoAdDatas = "2";

    AdData();

    VideoAdData* getVideoAdData(VideoAdType type);  // made when first asked for
    SpinVideoAdData* getSpinVideoAdData();
    bool isAdEnabled() const;
    bool isVideoAdActive(VideoAdType type) const;
    bool canWatchVideoAd(VideoAdType type) { return isVideoAdActive(type) && getVideoAdData(type)->canWatchVideoAd(); }
    void videoAdDidCompleted(VideoAdType type);
    TAVideoAdScene getTAVideoAdScene(VideoAdType type) const;
    bool showInterstitialAd() const;

    void encodeWithCoder(tandrel2d::TDCoder* coder) override;
    void initWithCoder(tandrel2d::TDCoder* coder) override;

private:
    std::map<int, engine::Ptr<VideoAdData>> videos_;
};

/*
 * Checks the saved record of an installed app: what it keeps over a restart, who may cause it to
 * be loaded, and what it makes of values that cannot be right. start() replaces the record with
 * one loaded from the test's folder, so what a test expects after it must have reached the disk.
 * For bad values, a record is encoded, single keys are overwritten and the same object decodes the
 * result. The last test does this with damaged bytes of a whole archive.
 */
#include "platform/AppData.h"

#include "common/Times.h"
#include "engine/support/Mutate.h"
#include "framework/coding/TDKeyedArchiver.h"
#include "platform/IAPManager.h"
#include "platform/Installation.h"

using namespace tandrel2d;

namespace {

class AppRecord : public Installation {
protected:
    AppInfo& info() { return *app->getAppInfo(); }
    AppSettings& settings() { return *app->getAppSettings(); }
};

// A record's values as a save holds them.
TDCoder* valuesOf(TDCoding& record) {
    // Encodes the record and opens the result as a coder again, so that a test can change single
    // keys and hand it back to initWithCoder.
    return TDCoder::decodeDictionaryToObject(TDCoder::getEncodeObjectDictionary(&record));
}

}  // namespace

TEST_F(AppRecord, KeepsWhatBelongsToTheInstallation) {
    EXPECT_TRUE(info().isFirstLaunch());
    EXPECT_EQ(info().getRatedRestaurantID(), 2);
    EXPECT_TRUE(settings().getIsBackgroundSoundOn() && settings().getIsEffectSoundOn() &&
                settings().getIsNotificaionOn() && settings().getIsHintOn() && settings().getIsVibrationOn());
    EXPECT_EQ(settings().getLanguageSetting(), kLanguageNone);

    app->applicationLaunched();
    // Copied as a number, because start() replaces the record that owns the date.
    const double installed = info().getInstallDate()->getSecondsSince1970();
    // Group 0 leaves the choice open, so 3 is still taken. After that the group is fixed: 1 is
    // ignored, and the restart below finds 3.
    info().setUserGroup(0);
    info().setUserGroup(3);
    info().setUserGroup(1);  // too late
    info().setRatedRestaurantID(4);
    info().setIsAdRemoved(true);
    settings().setIsHintOn(false);
    settings().setLanguageSetting(kLanguageThai);
    app->save();

    start();
    EXPECT_FALSE(info().isFirstLaunch());
    EXPECT_EQ(info().getInstallDate()->getSecondsSince1970(), installed);
    EXPECT_EQ(info().getUserGroup(), 3);
    EXPECT_EQ(info().getRatedRestaurantID(), 4);
    EXPECT_TRUE(info().isAdRemoved());
    EXPECT_FALSE(settings().getIsHintOn());
    EXPECT_TRUE(settings().getIsVibrationOn());
    EXPECT_EQ(settings().getLanguageSetting(), kLanguageThai);

    app->applicationLaunched();
    // Hints are off already and the group is already 3, so neither call changes a value. Neither
    // they nor the second launch may mark the record as one that needs saving.
    settings().setIsHintOn(false);
    info().setUserGroup(2);
    EXPECT_FALSE(app->isCoderNeed()) << "nothing has changed";
}

// A store may be faster than the game.
TEST_F(AppRecord, IsReadForWhoeverAsksBeforeTheGameHasLoadedIt) {
    settings().setIsHintOn(false);
    app->getAppPurchase()->addPurchased(IAPTransaction::create("T", 3));
    app->save();
    // The test lets go of its record, so shared() below has to come up with the saved one by
    // itself.
    app = nullptr;

    AppData::shared()->getAppSettings()->setIsVibrationOn(false);
    EXPECT_FALSE(IAPManager_Android::purchaseCompleted("diamonds", "T", 1, false)) << "it is known";
    EXPECT_TRUE(IAPManager_Android::purchaseCompleted("diamonds", "U", 1, false));
    // Nothing was saved explicitly since the vibration was switched off, yet that change and the
    // purchase "U" must both survive this restart.
    start();
    EXPECT_FALSE(settings().getIsHintOn() || settings().getIsVibrationOn());
    // Only "U" waits. "T" was put among the purchased ones alone, which is enough to refuse it but
    // gives nobody anything.
    EXPECT_EQ(app->getAppPurchase()->getWaiting().size(), 1);
}

TEST_F(AppRecord, RemembersWhenEachNetworkWasFlagged) {
    info().detectedUserANRRate(2);
    EXPECT_FALSE(info().isANRUser());
    EXPECT_EQ(info().getUserANRDetectedTime(), 0);
    const double before = deviceTime();
    info().detectedUserANRRateIronSource(kUserANRFlagged);
    EXPECT_TRUE(info().isANRUser());
    EXPECT_GE(info().getUserANRDetectedTimeIronSource(), before);
    // The two networks keep separate times: a flag from one leaves the other at 0.
    EXPECT_EQ(info().getUserANRDetectedTime(), 0);
    // A rate without the flag ends the state but keeps the time at which it was last set.
    info().detectedUserANRRateIronSource(1);
    EXPECT_FALSE(info().isANRUser());
    EXPECT_GE(info().getUserANRDetectedTimeIronSource(), before) << "of the last flag";
}

TEST_F(AppRecord, ReadsImpossibleNumbersAsDefaults) {
    TDCoder* values = valuesOf(info());
    // These values are out of range for their keys, or text where none belongs. Decoding must
    // replace them one by one and not give up on the record.
    values->encodeDoubleForKey(1e300, "14");
    values->encodeDoubleForKey(-5, "i");
    values->encodeIntForKey(-2, "h");
    values->encodeIntForKey(-7, "l");
    values->encodeIntForKey(0, "m");
    values->encodeStringForKey("true", "2");
    info().initWithCoder(values);
    EXPECT_EQ(info().getInstallDate(), nullptr);
    EXPECT_EQ(info().getUserGroup(), 0);
    EXPECT_EQ(info().getRatedRestaurantID(), 2);
    EXPECT_FALSE(info().isAdRemoved());
    // A value that was refused is not written back either: encoding the record again gives nothing
    // for these two keys.
    for (const char* key : {"h", "i"}) EXPECT_EQ(valuesOf(info())->getEncodeDic()->at(key), nullptr) << key;

    values = valuesOf(settings());
    values->encodeIntForKey(99, "6");
    settings().initWithCoder(values);
    EXPECT_EQ(settings().getLanguageSetting(), kLanguageNone);
}

TEST_F(AppRecord, LivesWithAnyDamage) {
    // Fills the record with entries of several kinds, a product that no table knows and a promised
    // reward among them, so that the damage below can hit each of them.
    IAPTransaction* transaction = IAPTransaction::create("T", "no.such.product");
    app->getAppPurchase()->addPurchased(transaction);
    app->getAppPurchase()->addPending(transaction);
    IAPTransaction* begun = IAPTransaction::create("", 3);
    begun->setPromised({Reward::create(kRewardCoin, 7)});
    app->getAppPurchase()->addBegun(begun);
    app->applicationLaunched();
    const std::string path = folder.path() + "plain.json";
    ASSERT_TRUE(TDKeyedArchiver::archiveObjectToFile(app, path, ""));
    // Nothing is expected of the values here. The test passes if decoding, updating the version
    // and encoding again get through without a crash.
    readMutated(*engine::Files::shared().read(path), [](const std::string& bytes) {
        const engine::Ptr<TDData> data = engine::make<TDData>(bytes);
        const engine::Ptr<AppData> damaged = engine::make<AppData>();
        // Bytes that no longer form an archive give null. The record then stays as it was made,
        // and the steps below still have to work on it.
        if (TDCoder* values = TDKeyedArchiver::unarchiveObjectWithData(data, ""))
            damaged->initWithCoder(values);
        damaged->getAppInfo()->updateVersion();
        valuesOf(*damaged);
    });
}

/*
 * Plays the game's music and effects into SDL's dummy device and checks what is heard, left out or
 * held back. SoundManager turns a wish into a file and a call, while SoundEngine holds the state
 * of the music and learns when the app goes away and returns. Effects are spaced by time, so the
 * tests move a clock by hand. Each test ends the engine, so that its state does not reach the
 * next.
 */
#include <SDL_mixer.h>

#include <chrono>
#include <thread>

#include "common/HandClock.h"
#include "engine/audio/EffectPlayer.h"
#include "engine/base/Create.h"
#include "engine/scene/Application.h"
#include "engine/scene/Director.h"
#include "platform/AppData.h"
#include "platform/SoundManager.h"
#include "support/Loudness.h"
#include "support/Tables.h"

using namespace engine;

namespace {

// The real sounds, played into a device that nobody hears.
class Sound : public HandClock {
protected:
    // The driver must be chosen before SDL opens its audio, so this comes ahead of any sound.
    void SetUp() override {
        ::setenv("SDL_AUDIODRIVER", "dummy", 1);
        openPack();
        // Earlier tests have played too.
        pass(10);
    }
    void TearDown() override { SoundEngine::end(); }

    static SoundEngine& sounds() { return *SoundEngine::sharedInstance(); }
    AppSettings& settings() { return *app->getAppSettings(); }

    Ptr<AppData> app = make<AppData>();
};

constexpr int kNothing = SoundEngine::INVALID_AUDIO_ID;

}  // namespace

TEST_F(Sound, MusicAndEffectsAreHeard) {
    SoundManager::playMapBackground(false);
    EXPECT_TRUE(becomesLoud()) << "music";
    SoundManager::playGameBackground(false);
    EXPECT_EQ(sounds().getCurrentBackground(), kBackgroundGame);
    EXPECT_TRUE(becomesLoud()) << "other music";
    // The music has to be gone before the effect is played, or the loudness measured below could
    // still come from it.
    sounds().stopBackground();
    EXPECT_TRUE(becomesSilent());
    SoundManager::preloadSoundEffects();
    EXPECT_NE(SoundManager::playEffect(kSoundOven, true), kNothing);
    EXPECT_TRUE(becomesLoud()) << "an effect";
}

TEST_F(Sound, AnEffectThatComesTooSoonIsLeftOut) {
    struct Case {
        SoundEffect effect;
        double after;
        bool heard;
    };
    // Each case plays an effect twice with a pause between. Coins are too soon after 0.03 seconds
    // and heard after 0.06, a button click needs more than 0.1 and is heard after 0.25, and the
    // oven has no such limit.
    for (const auto& [effect, after, heard] : {Case{kSoundCoins, 0.03, false},
                                               {kSoundCoins, 0.06, true},
                                               {kSoundButtonClick, 0.1, false},
                                               {kSoundButtonClick, 0.25, true},
                                               {kSoundOven, 0, true}}) {
        EXPECT_NE(SoundManager::playEffect(effect, false), kNothing);
        pass(after);
        EXPECT_EQ(SoundManager::playEffect(effect, false) != kNothing, heard) << effect << " after " << after;
        // Keeps the second sound of one case from counting against the first of the next, as coins
        // and clicks come twice in the list.
        pass(1);
    }
    settings().setIsEffectSoundOn(false);
    // Switched off, the effect is not played but its time is noted. The clock stands still, so the
    // next try comes too soon although effects are on again.
    EXPECT_EQ(SoundManager::playEffect(kSoundReward, false), kNothing);
    settings().setIsEffectSoundOn(true);
    EXPECT_EQ(SoundManager::playEffect(kSoundReward, false), kNothing) << "it counted all the same";
    EXPECT_EQ(SoundManager::playEffect(static_cast<SoundEffect>(2031), false), kNothing);
}

TEST_F(Sound, OneCookwareIsHeardAtATime) {
    SoundManager::playEffect(kSoundPot, true);
    SoundManager::playEffect(kSoundOven, true);
    // The effect may reach its channel a little later, so the loop gives it up to 5000 waits of a
    // millisecond. One busy channel then means that the two cookware sounds did not play together.
    for (int tries = 0; Mix_Playing(-1) < 1 && tries < 5000; ++tries)
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    EXPECT_EQ(Mix_Playing(-1), 1);
}

TEST_F(Sound, MusicFollowsTheSwitchAndTheApp) {
    SoundManager::playMapBackground(false);
    EXPECT_TRUE(sounds().isPlayingBackground());
    SoundEngine::appResignActive();
    // Resigning twice must not need two returns: the single resume below brings the music back.
    SoundEngine::appResignActive();
    EXPECT_FALSE(sounds().isPlayingBackground());
    EXPECT_FALSE(AudioEngineExt::isActive());
    SoundEngine::appResumeActvie();
    EXPECT_TRUE(sounds().isPlayingBackground());
    EXPECT_TRUE(AudioEngineExt::isActive());

    settings().setIsBackgroundSoundOn(false);
    // Resuming does not overrule the player's switch.
    sounds().resumeBackground();
    EXPECT_FALSE(sounds().isPlayingBackground());
    SoundManager::playGameBackground(false);
    EXPECT_FALSE(sounds().isPlayingBackground());
    // A wish for music while it is switched off is not kept as the current one.
    EXPECT_EQ(sounds().getCurrentBackground(), kBackgroundNone);
}

TEST_F(Sound, MusicWantedWhileTheAppIsAwayWaitsForItsReturn) {
    SoundManager::playMapBackground(false);
    SoundEngine::appResignActive();
    // The wish must not start music now, but it replaces the map's: the return below brings the
    // game's music.
    SoundManager::playGameBackground(false);
    EXPECT_FALSE(sounds().isPlayingBackground());
    SoundEngine::appResumeActvie();
    EXPECT_TRUE(sounds().isPlayingBackground());
    EXPECT_EQ(sounds().getCurrentBackground(), kBackgroundGame);
}

// A call, the shade of notifications and another app can come and go in any order.
TEST_F(Sound, MusicRestsUntilNothingKeepsItBack) {
    struct App : Application {
        bool applicationDidFinishLaunching() override { return true; }
        void applicationDidEnterBackground() override { SoundEngine::appResignActive(); }
        void applicationWillEnterForeground() override { SoundEngine::appResumeActvie(); }
        void applicationWillResignActive() override { SoundEngine::appResignActive(); }
        void applicationDidBecomeActive() override { SoundEngine::appResumeActvie(); }
    } phone;
    using Change = void (Application::*)();
    // Each pair begins and ends one reason for silence.
    constexpr std::pair<Change, Change> kReasons[] = {
        {&Application::enterBackground, &Application::enterForeground},
        {&Application::loseFocus, &Application::gainFocus},
        {&Application::loseSound, &Application::gainSound}};
    SoundManager::playMapBackground(false);
    for (const auto& [begin, end] : kReasons)
        for (const auto& [otherBegin, otherEnd] : kReasons) {
            // Left out are a reason paired with itself and lost sound followed by a trip to the
            // background, because coming to the foreground takes the sound back, as shown after
            // the loop. Of nine pairs five remain.
            const bool isSoundBack = begin == kReasons[2].first && otherBegin == kReasons[0].first;
            if (begin == otherBegin || isSoundBack) continue;
            (phone.*begin)();
            (phone.*otherBegin)();
            (phone.*otherEnd)();
            // The second reason is over but the first still holds. Neither a dismissed ad nor a
            // direct call to resume may start the music before it ends.
            sounds().adDidDismiss(nullptr);
            sounds().resumeBackground();
            EXPECT_FALSE(sounds().isPlayingBackground());
            EXPECT_FALSE(AudioEngineExt::isActive());
            (phone.*end)();
            EXPECT_TRUE(sounds().isPlayingBackground());
            EXPECT_TRUE(AudioEngineExt::isActive());
        }

    phone.loseSound();  // to another app, which never gives it back
    phone.enterBackground();
    // No gainSound ever comes, so the return to the foreground has to be enough; otherwise the
    // game would stay silent.
    phone.enterForeground();
    EXPECT_TRUE(sounds().isPlayingBackground());

    SoundEngine::end();
    // The sound is lost after the engine has ended and before music is asked for. That loss still
    // has to hold back the music that is started next.
    phone.loseSound();
    SoundManager::playMapBackground(false);
    EXPECT_FALSE(sounds().isPlayingBackground()) << "the game was started during a call";
    phone.gainSound();
    EXPECT_TRUE(sounds().isPlayingBackground());
}

TEST_F(Sound, MusicFadesIntoOther) {
    SoundManager::playMapBackground(false);
    // The 0.5 is the volume that the new music ends up with, not the length of the fade.
    sounds().fadeToBackground(kBackgroundGame, 0.5f);
    // Eight frames of 0.1 make 0.8 seconds, and the old music is still current. Twelve more make
    // 2.0, and the new one has taken over.
    for (int frame = 0; frame < 8; ++frame) Director::shared().frame(0.1f);
    EXPECT_EQ(sounds().getCurrentBackground(), kBackgroundMap);
    for (int frame = 0; frame < 12; ++frame) Director::shared().frame(0.1f);
    EXPECT_EQ(sounds().getCurrentBackground(), kBackgroundGame);
    EXPECT_FLOAT_EQ(sounds().getBackgroundVolume(), 0.5f);
}

TEST_F(Sound, FilesGoByNumber) {
    EXPECT_EQ(SoundManager::fileWithSoundEffect(kSoundButtonClick), "Sounds_Android/button_click.ogg");
    EXPECT_EQ(SoundManager::fileWithSoundEffect(static_cast<SoundEffect>(2031)), "");
    EXPECT_EQ(SoundManager::fileWithSoundBackground(kBackgroundMap), "Music/music_map.mp3");
    // The number at the end of the name leads to the effect: 9 gives 2009.
    EXPECT_EQ(SoundManager::soundEffectWithFileName("restaurant_build_sfx_9"), 2009);
}

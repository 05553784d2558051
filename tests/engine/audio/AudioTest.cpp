#include <SDL_mixer.h>
#include <gtest/gtest.h>

#include <chrono>
#include <thread>

#include "engine/audio/EffectPlayer.h"
#include "engine/audio/Mixer.h"
#include "engine/audio/MusicPlayer.h"
#include "engine/base/Log.h"
#include "engine/support/Mutate.h"
#include "engine/support/Sounds.h"
#include "engine/support/TemporaryFolder.h"

using namespace engine;

namespace {

struct AudioTest : testing::Test {
    void SetUp() override {
        ::setenv("SDL_AUDIODRIVER", "dummy", 1);
        files.setRoot(folder.path());
        setLogSink([this](std::string_view line) { lines.emplace_back(line); });
    }
    void TearDown() override {
        effects.end();
        music.end();
        setLogSink({});
        files.setRoot(".");
    }
    void put(const std::string& name, const std::string& bytes) {
        ASSERT_TRUE(files.write(folder.path() + name, bytes));
    }

    // Sounding channels, once the decoder has had its time.
    static int countSounding(int expected) {
        for (int tries = 0; Mix_Playing(-1) != expected && tries < 20000; ++tries)
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        return Mix_Playing(-1);
    }

    TemporaryFolder folder;
    Files& files = Files::shared();
    EffectPlayer& effects = EffectPlayer::shared();
    MusicPlayer& music = MusicPlayer::shared();
    std::vector<std::string> lines;
};

}  // namespace

TEST_F(AudioTest, PlaysSilentlyWithoutADevice) {
    ::setenv("SDL_AUDIODRIVER", "broken", 1);
    put("pot.ogg", makeOgg(1));
    EXPECT_NE(effects.play("pot.ogg", true), EffectPlayer::none);
    EXPECT_EQ(countSounding(1), 1);
    EXPECT_EQ(lines, (std::vector<std::string>{"No sound device: playing silently"}));
}

TEST_F(AudioTest, MusicGoesOnWithADeviceThatComesBack) {
    put("soup.mp3", makeMp3(1));
    ASSERT_TRUE(music.play("soup.mp3", true));
    ::setenv("SDL_AUDIODRIVER", "broken", 1);
    EXPECT_FALSE(music.reopen());
    EXPECT_FALSE(music.reopen());
    ::setenv("SDL_AUDIODRIVER", "dummy", 1);
    EXPECT_TRUE(music.reopen());
    EXPECT_TRUE(music.isPlaying());
    music.pause();
    EXPECT_TRUE(music.reopen());
    EXPECT_FALSE(music.isPlaying());
    music.resume();
    EXPECT_TRUE(music.isPlaying());
    music.stop();
    ::setenv("SDL_AUDIODRIVER", "broken", 1);
    EXPECT_FALSE(music.reopen()) << "effects want one, too";
}

TEST_F(AudioTest, EffectsOverlapAndOldIdsStopNothingNew) {
    put("pot.ogg", makeOgg(1));
    const int old = effects.play("pot.ogg", true);
    EXPECT_NE(old, EffectPlayer::none);
    EXPECT_EQ(countSounding(1), 1);
    effects.stop(old);
    EXPECT_EQ(Mix_Playing(-1), 0);

    const int first = effects.play("pot.ogg", true), second = effects.play("pot.ogg", true);
    EXPECT_EQ(countSounding(2), 2);
    effects.stop(old);
    effects.stop(EffectPlayer::none);
    EXPECT_EQ(Mix_Playing(-1), 2);
    effects.unload("pot.ogg");
    effects.stop(first);
    EXPECT_EQ(Mix_Playing(-1), 1);

    effects.enterBackground();
    EXPECT_FALSE(effects.isActive());
    EXPECT_EQ(effects.play("pot.ogg"), EffectPlayer::none);
    effects.pause(second);
    effects.enterForeground();
    EXPECT_EQ(Mix_Paused(-1), 1) << "paused by itself, it rests on";
    effects.resume(second);
    EXPECT_EQ(Mix_Paused(-1), 0);
}

TEST_F(AudioTest, MissingAndDamagedSoundsAreNamedOnce) {
    put("bad.ogg", "OggS and nothing more");
    for (int i = 0; i < 2; ++i) {
        EXPECT_EQ(effects.play("none.ogg"), EffectPlayer::none);
        EXPECT_FALSE(music.play("none.mp3", true));
    }
    effects.play("bad.ogg");
    while (effects.play("bad.ogg") != EffectPlayer::none) std::this_thread::yield();
    EXPECT_EQ(lines, (std::vector<std::string>{"Missing sound: none.ogg", "Missing music: none.mp3",
                                               "Damaged sound: " + folder.path() + "bad.ogg"}));
}

TEST_F(AudioTest, MusicTellsAtOnceWhetherItPlays) {
    put("track.mp3", makeMp3(1));
    EXPECT_FALSE(music.isPlaying());
    music.resume();
    EXPECT_FALSE(music.isPlaying());
    EXPECT_TRUE(music.play("track.mp3", true));
    EXPECT_TRUE(music.isPlaying());
    music.pause();
    EXPECT_FALSE(music.isPlaying());
    music.resume();
    EXPECT_TRUE(music.isPlaying());
    music.setVolume(0.5f);
    EXPECT_EQ(Mix_VolumeMusic(-1), 64);
    music.stop();
    EXPECT_FALSE(music.isPlaying());
}

TEST_F(AudioTest, DamagedSoundsAreHarmless) {
    const std::shared_ptr<Mixer> mixer = Mixer::open();
    readMutated(makeOgg(0.1), [](const std::string& bytes) { decodeEffect(bytes); });
    testing::internal::CaptureStderr();  // the MP3 decoder has much to say
    readMutated(makeMp3(0.1), [&](const std::string& bytes) {
        put("track.mp3", bytes);
        music.play("track.mp3", false);
        music.end();
    });
    testing::internal::GetCapturedStderr();
}

TEST_F(AudioTest, AFasterEffectIsShorter) {
    const std::shared_ptr<Mixer> mixer = Mixer::open();
    const std::shared_ptr<Mix_Chunk> effect = decodeEffect(makeOgg(0.5));
    ASSERT_TRUE(effect);
    for (const double speed : {0.5, 0.979, 1.018, 3.0})
        EXPECT_NEAR(secondsOf(*retuned(*effect, speed)), secondsOf(*effect) / speed, 0.001) << speed;
}

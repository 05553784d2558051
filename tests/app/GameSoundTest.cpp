#include "engine/scene/Scene.h"
#include "platform/AppData.h"
#include "platform/SoundEngine.h"
#include "player/Find.h"
#include "restaurant/HomeMenuItems.h"
#include "support/GameFixture.h"
#include "support/Loudness.h"

using namespace engine;

namespace {

CookMenuItem* wayToTheKitchen() {
    Scene* const scene = Director::shared().getRunningScene();
    return scene ? find<CookMenuItem>(scene).first() : nullptr;
}

}  // namespace

// From the splash to the home screen and into the kitchen.
TEST_F(GameFixture, IsHeard) {
    ASSERT_TRUE(until([] { return wayToTheKitchen() != nullptr; }));
    EXPECT_TRUE(becomesLoud()) << "music";
    wait(3);

    AppData::shared()->getAppSettings()->setIsBackgroundSoundOn(false);
    SoundEngine::sharedInstance()->resumeBackground();
    ASSERT_TRUE(becomesSilent());
    EXPECT_TRUE(becomesLoud([] { tap(wayToTheKitchen()); })) << "a button";
}

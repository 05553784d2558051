#include "app/SplashLayer.h"

#include "common/Constants.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/TextureCache.h"
#include "engine/scene/Director.h"
#include "framework/date/TDDateOnline.h"
#include "framework/resolution/TDResolutionManager.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr const char* kLogo = "Logo/Logo.png";
constexpr float kBootDelay = 0.01f;  // the logo is drawn first

}  // namespace

Scene* SplashLayer::scene(bool testMode) {
    Scene* scene = Scene::create();
    if (SplashLayer* layer = create(testMode)) scene->addChild(layer);
    return scene;
}

bool SplashLayer::init(bool testMode) {
    if (!Layer::init()) return false;
    testMode_ = testMode;
    const Vec2 centre = Director::shared().getWinSize().corner() / 2;

    ColorLayer* white = ColorLayer::create(Color4());
    white->ignoreAnchorForPosition(false);
    white->setPosition(centre);
    addChild(white);

    // The logo keeps its share of the screen in every art class.
    if (Sprite* logo = Sprite::create(kLogo)) {
        const TDDefinitionType definition = TDResolutionManager::sharedInstance()->getDefinition();
        logo->setPosition(centre);
        logo->setScale(TDResolution::getPortraitWidth(definition) /
                       TDResolution::getPortraitWidth(kDefinition1080));
        addChild(logo);
    }
    TextureCache::shared().remove(kLogo);  // nobody shows it again
    return true;
}

void SplashLayer::onEnterTransitionDidFinish() {
    Layer::onEnterTransitionDidFinish();
    scheduleOnce(&SplashLayer::loadGame, kBootDelay);
}

// What the game needs before its first scene, in this order.
void SplashLayer::loadGame(float) { TDDateOnline::updateServerTime(kServerTimeTimeout); }

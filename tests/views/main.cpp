#include "ViewsLayer.h"
#include "app/GameApplication.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "host/Launcher.h"

namespace {

// Starts like the game, with its screen, languages and folders, and shows another scene.
class ViewsApplication : public GameApplication {
public:
    bool applicationDidFinishLaunching() override {
        if (!GameApplication::applicationDidFinishLaunching()) return false;
        engine::Scene* scene = engine::Scene::create();
        scene->addChild(ViewsLayer::create());
        engine::Director::shared().replaceScene(scene);
        return true;
    }
};

}  // namespace

int main(int argumentCount, char** arguments) {
    return host::launch(argumentCount, arguments,
                        [](const auto&) { return std::make_unique<ViewsApplication>(); });
}

#include "app/GameApplication.h"
#include "demonstration/ShowPage.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "host/Launcher.h"

namespace {

// Starts like the game, fitted to the window in the same way, and shows the page in place of the first
// screen.
class Demonstration : public GameApplication {
public:
    bool applicationDidFinishLaunching() override {
        if (!GameApplication::applicationDidFinishLaunching()) return false;
        ShowPage* page = ShowPage::create();
        if (!page) return false;
        engine::Scene* scene = engine::Scene::create();
        scene->addChild(page);
        engine::Director::shared().replaceScene(scene);
        return true;
    }
};

}  // namespace

int main(int argumentCount, char** arguments) {
    return host::launch(argumentCount, arguments,
                        [](const auto&) { return std::make_unique<Demonstration>(); });
}

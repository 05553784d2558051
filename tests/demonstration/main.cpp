#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/scene/View.h"
#include "host/Launcher.h"

using namespace engine;

namespace {

class Demonstration : public Application {
public:
    bool applicationDidFinishLaunching() override {
        Director& director = Director::shared();
        director.setView(View::create("Every kind of node"));
        director.runWithScene(Scene::create());
        return true;
    }
    void applicationDidEnterBackground() override { Director::shared().pause(); }
    void applicationWillEnterForeground() override { Director::shared().resume(); }
};

}  // namespace

int main(int argumentCount, char** arguments) {
    return host::launch(argumentCount, arguments, [] { return std::make_unique<Demonstration>(); });
}

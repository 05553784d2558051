#include "app/GameApplication.h"
#include "host/Launcher.h"

int main(int argumentCount, char** arguments) {
    const auto makeGame = [](const host::LaunchOptions& options) {
        return std::make_unique<GameApplication>(options.developer);
    };
    return host::launch(argumentCount, arguments, makeGame, host::Program::Game);
}

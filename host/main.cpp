#include "app/GameApplication.h"
#include "host/Launcher.h"

int main(int argumentCount, char** arguments) {
    return host::launch(argumentCount, arguments, [](const host::LaunchOptions& options) {
        return std::make_unique<GameApplication>(options.developer);
    });
}

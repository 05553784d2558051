#include "app/GameApplication.h"
#include "host/Launcher.h"

int main(int argumentCount, char** arguments) {
    return host::launch(argumentCount, arguments, [] { return std::make_unique<GameApplication>(); });
}

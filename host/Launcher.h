#pragma once

#include <functional>
#include <memory>

#include "engine/scene/Application.h"
#include "host/LaunchOptions.h"

namespace host {

using MakeApplication = std::function<std::unique_ptr<engine::Application>(const LaunchOptions&)>;

// Only the game itself saves in the player's folder. Tools and the developers' screens change the player at
// will, so they save in `developer/` below it.
enum class Program { Tool, Game };

// A desktop program's whole life: reads its options, starts window and virtual machine, runs the
// application's frames and leaves in order. Answers the exit code: 2 for wrong options or scripts and for a
// folder that another game saves in, 1 when something could not start, a script did not come to its end, or a
// picture or the game could not be saved.
int launch(int argumentCount, char** arguments, const MakeApplication& makeApplication,
           Program program = Program::Tool);

}  // namespace host

#pragma once

#include <functional>
#include <memory>

#include "engine/scene/Application.h"
#include "host/LaunchOptions.h"

namespace host {

using MakeApplication = std::function<std::unique_ptr<engine::Application>(const LaunchOptions&)>;

// A desktop program's whole life: reads its options, starts window and virtual machine, runs the
// application's frames and leaves in order. Answers the exit code: 2 for wrong options or scripts, 1 when
// something could not start or a picture could not be saved.
int launch(int argumentCount, char** arguments, const MakeApplication& makeApplication);

}  // namespace host

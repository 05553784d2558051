#pragma once

#include "engine/base/Map.h"
#include "engine/draw/Program.h"

// The game's own shader programs by number.
class TDShaders : public engine::Ref {
public:
    static constexpr int kVerticalGradient = 1;

    static TDShaders* getInstance();

    engine::Program* createProgram(int index);  // made at its first use; null for an unknown number

private:
    engine::Map<int, engine::Program*> programs_;
};

#pragma once

#include "engine/base/Color.h"
#include "engine/base/Map.h"
#include "engine/draw/Program.h"

// The game's own shader programs by number.
class TDShaders : public engine::Ref {
public:
    static constexpr int kShine = 0, kVerticalGradient = 1, kBlur = 2, kHighlight = 3, kMagnifier = 4;

    static TDShaders* getInstance();

    engine::Program* createProgram(int index);  // made at its first use; null for an unknown number
    void addShader(engine::Program* program, int index) { programs_.insert(index, program); }
    void loadDefaultShaders();  // those that are seen first
    void reloadShader();        // all, after a lost context
    engine::Program* getShader(int index) const { return programs_.find(index); }
    static engine::ProgramState* createShader(int index);  // with values of its own

    // Values for the programs, as their sources use them. Without a state nothing happens.
    struct Shine {
        float width = 0;
        engine::Vec2 from, to;     // the axis of the band, in the world
        engine::Color4 colors[3];  // of its start, middle and end
        engine::Vec3 positions;    // of the colours along the axis
    };
    static void updateShine(const Shine& shine, float time, engine::ProgramState* state);
    static void updateBlur(engine::Vec2 pixel, float radius, float sigma, engine::ProgramState* state);
    static void updateHighlight(float rate, engine::ProgramState* state);
    static void updateMagnifier(float size, engine::ProgramState* state);

private:
    engine::Map<int, engine::Program*> programs_;
};

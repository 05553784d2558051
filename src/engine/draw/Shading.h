#pragma once

#include "engine/base/Ptr.h"
#include "engine/draw/Material.h"
#include "engine/draw/Program.h"

namespace engine {

// What nodes with a picture share: how their triangles are drawn. Each has a blend function, and a shader
// program or a state with uniform values of its own.
class Shading {
public:
    virtual ~Shading() = default;

    Blend getBlend() const { return blend_; }
    void setBlend(Blend blend) { blend_ = blend; }

    Program* getProgram() const { return program_ ? program_.get() : Program::standard(); }
    void setProgram(Program* program) {  // null: the standard one
        // One form of the standard program, so that batches do not break.
        program_ = program == Program::standard() ? nullptr : program;
        programState_ = nullptr;
    }
    ProgramState* getProgramState() const { return programState_; }
    void setProgramState(ProgramState* state) {
        program_ = state ? state->getProgram() : nullptr;
        programState_ = state;
    }

protected:
    Material materialFor(Texture* texture) const { return {texture, program_, programState_, blend_}; }

private:
    Blend blend_;
    Ptr<Program> program_;
    Ptr<ProgramState> programState_;
};

}  // namespace engine

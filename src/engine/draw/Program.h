#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/Ptr.h"
#include "engine/base/Ref.h"

namespace engine {

// A shader program from source texts for GL ES 2, with the attributes a_position, a_texCoord and a_color
// (premultiplied). They may declare the engine's uniforms:
//     uniform mat4 u_projection;           from world points to clip space
//     uniform mat4 u_modelViewProjection;  from the node's own points to clip space
//     uniform sampler2D u_texture;
// A program that declares the second gets its vertices untransformed and is drawn mesh by mesh.
// Fragment sources name no precision: they get the highest that the chip has.
class Program : public Ref {
public:
    // The numbers of the attributes, for drawing by hand.
    enum Attribute : uint32_t { kPosition, kTexCoord, kColor };

    // The engine's own.
    static Program* standard();
    static Program* grey();  // shows a picture without its colours: disabled buttons

    // Null when the sources do not compile; without a GL context that shows at the first use only.
    static Program* create(std::string_view vertexSource, std::string_view fragmentSource);
    Program() = default;
    Program(const Program&) = delete;
    ~Program() override;
    bool init(std::string_view vertexSource, std::string_view fragmentSource);
    bool rebuild();  // from its sources, after a lost context

    bool wantsLocalVertices() const { return localVertices_; }

    void use();                                     // makes it the current program
    int getUniformLocation(std::string_view name);  // -1 when absent
    uint32_t getHandle() const;                     // GL name, 0 when there is none in this context

    // For drawing by hand in a custom command: the values of the engine's uniforms. The program is in use.
    void setMatrices(const Transform& projection, const Transform& modelViewProjection);

private:
    uint32_t handle_ = 0;
    uint32_t context_ = 0;  // the one in which the handle counts
    int projection_ = -1, modelViewProjection_ = -1;
    bool localVertices_ = false;
    std::string vertexSource_, fragmentSource_;
};

// Uniform values of one node; several states share one program.
class ProgramState : public Ref {
public:
    using Value = std::variant<int, float, Vec2, Vec3, std::array<float, 4>>;

    static ProgramState* create(Program* program);  // null without a program
    bool init(Program* program);

    Program* getProgram() const { return program_; }
    void setUniform(std::string_view name, Value value);
    void setUniform(int location, Value value);
    void apply();  // the program is in use

private:
    struct Uniform {
        std::string name;  // empty when it was set by its location
        int location;
        Value value;
    };

    void locate();

    Ptr<Program> program_;
    uint32_t programHandle_ = 0;  // the one in which the locations count
    std::vector<Uniform> uniforms_;
};

}  // namespace engine

#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/Ptr.h"

namespace engine {

// A shader program from source texts with the attributes a_position, a_texCoord and a_color.
class Program : public Ref {
public:
    // The engine's own.
    static Program* standard();
    static Program* grey();  // shows a picture without its colours: disabled buttons

    // Sources may use the built-in uniforms u_projection, u_modelViewProjection and u_texture.
    static Program* create(std::string_view vertexSource, std::string_view fragmentSource);  // null: it does not compile
    ~Program() override;
    bool init(std::string_view vertexSource, std::string_view fragmentSource);
    bool rebuild();  // after a lost context

    // A program whose vertices must arrive untransformed is drawn mesh by mesh.
    bool wantsLocalVertices() const { return localVertices_; }
    void setWantsLocalVertices(bool wants) { localVertices_ = wants; }

    void use() const;
    int getUniformLocation(std::string_view name) const;  // -1 when absent
    uint32_t getHandle() const { return handle_; }

private:
    uint32_t handle_ = 0;
    bool localVertices_ = false;
    std::string vertexSource_, fragmentSource_;
};

// Uniform values of one node; several states share one program.
class ProgramState : public Ref {
public:
    using Value = std::variant<int, float, Vec2, Vec3, std::array<float, 4>>;

    static ProgramState* create(Program* program);
    bool init(Program* program);

    Program* getProgram() const { return program_; }
    void setUniform(std::string_view name, Value value);
    void setUniform(int location, Value value);
    void apply() const;  // the program is in use

private:
    Ptr<Program> program_;
    std::vector<std::pair<int, Value>> values_;
    std::map<std::string, Value, std::less<>> named_;  // kept for a rebuilt program
};

}  // namespace engine

#pragma once

#include <cstdint>

namespace engine {

class Program;
class ProgramState;
class Texture;

// Blend factors by their GL numbers.
struct Blend {
    uint32_t source = 1;            // one
    uint32_t destination = 0x0303;  // one minus source alpha
    bool operator==(const Blend&) const = default;

    static const Blend premultiplied, straight, additive;
};

inline const Blend Blend::premultiplied{};
inline const Blend Blend::straight{0x0302, 0x0303};
inline const Blend Blend::additive{1, 1};

// What must be equal for two meshes to go out in one draw call. Its user keeps the objects alive until the
// frame is drawn.
struct Material {
    Texture* texture = nullptr;     // null: plain colour
    Program* program = nullptr;     // null: the state's, or else the standard program
    ProgramState* state = nullptr;  // uniform values of one node
    Blend blend{};
    bool operator==(const Material&) const = default;
};

}  // namespace engine

#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <span>

#include "engine/base/Color.h"
#include "engine/base/Geometry.h"
#include "engine/draw/Material.h"

namespace engine {

// A corner of a triangle. Colours are premultiplied by their alpha.
struct Vertex {
    Vec2 position;  // world points, unless the material's program wants node space
    Color4 color;
    Vec2 texCoord;  // 0 to 1, the upper left corner of the picture is (0, 0)
};

// Runs a function of its node in the middle of the drawing. The node owns it and queues it anew in every visit.
class CustomCommand {
public:
    std::function<void()> call;
};

// Collects a frame's drawing while the scene is visited and executes it afterwards: by global z-order, in the order of
// arrival among equals. Neighbours of one material go out in one draw call. Buffers are kept from frame to frame.
class Renderer {
public:
    Renderer();
    ~Renderer();

    // Room in the frame's buffers for a mesh, to be filled at once: it is valid until the next call. Indices count from
    // 0 within the mesh. At most 65,536 vertices.
    struct Mesh {
        std::span<Vertex> vertices;
        std::span<uint16_t> indices;
    };
    Mesh addMesh(float globalZOrder, const Material& material, std::size_t vertexCount, std::size_t indexCount);

    // The commonest mesh: four corners, lower left, lower right, upper left, upper right.
    std::span<Vertex, 4> addQuad(float globalZOrder, const Material& material);

    // For programs that read untransformed positions: `transform` leads from the mesh to the world and reaches the
    // program as part of its model-view-projection. Such meshes are not batched with others.
    Mesh addLocalMesh(float globalZOrder, const Material& material, const Transform& transform, std::size_t vertexCount,
                      std::size_t indexCount);

    // Batches are flushed before it. The command must live until the queue has been executed.
    void addCommand(float globalZOrder, CustomCommand* command);

    // Executes at once what is queued.
    void flush();

    struct Statistics {
        int drawCalls = 0;
        int vertices = 0;
    };
    const Statistics& lastFrame() const;

    // The director's part.
    void beginFrame();
    void endFrame();

    // The map from world points to clip space in force: the window's, or a render texture's.
    void setProjection(const Transform& worldToClip);
    const Transform& getProjection() const;

private:
    struct State;
    std::unique_ptr<State> state_;
};

}  // namespace engine

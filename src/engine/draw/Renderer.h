#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <span>
#include <vector>

#include "engine/base/Color.h"
#include "engine/base/Geometry.h"
#include "engine/draw/Material.h"

namespace engine {

// A corner of a triangle. Colours are premultiplied by their alpha.
struct Vertex {
    Vec2 position{};  // world points, unless the material's program wants node space
    Vec2 texCoord{};  // 0 to 1, the upper left corner of the picture is (0, 0)
    Color4 color{};
};

// Channel by channel, 255 standing for 1.
inline Color4 operator*(Color4 a, Color4 b) {
    const auto product = [](int x, int y) { return static_cast<uint8_t>((x * y + 127) / 255); };
    return {product(a.r, b.r), product(a.g, b.g), product(a.b, b.b), product(a.a, b.a)};
}

// A colour as vertices want it.
inline Color4 premultiplied(Color4 color) { return color * Color4(color.a, color.a, color.a, 255); }
inline Color4 premultiplied(Color3 color, uint8_t opacity) { return premultiplied(Color4(color, opacity)); }

// Runs a function of its node in the middle of the drawing. The node owns it and queues it anew in every
// visit.
class CustomCommand {
public:
    std::function<void()> call;
};

// Where drawing goes: pixels of a surface, counted from the lower left corner, and the world that is shown
// there.
struct DrawTarget {
    uint32_t framebuffer = 0;  // GL name, 0 for the window
    Rect viewport;
    Transform worldToClip;

    // Shows the world's part from (0, 0) to `size`.
    static DrawTarget window(const Rect& viewport, Size size) {
        return {0, viewport, {2 / size.width, 0, 0, 2 / size.height, -1, -1}};
    }
    Transform worldToPixels() const {
        return Transform{viewport.width / 2, 0, 0, viewport.height / 2, viewport.midX(), viewport.midY()} *
               worldToClip;
    }
};

// Collects a frame's drawing while the scene is visited and executes it afterwards: by global z-order, in the
// order of arrival among equals. What has one material goes out in one draw call, where nothing that lies
// between shows the difference. Buffers are kept from frame to frame. Without a GL context all that was
// collected is dropped.
class Renderer {
public:
    Renderer();
    ~Renderer();

    // Draws triangles whose positions are points of a node; `transform` leads from there to the world, `tint`
    // multiplies their colours. Right for every material, and the simplest way when a node keeps its
    // vertices.
    void addTriangles(float globalZOrder, const Material& material, const Transform& transform,
                      std::span<const Vertex> vertices, std::span<const uint16_t> indices,
                      Color4 tint = Color4());

    // Room in the frame's buffers for a mesh, to be filled at once: it is valid until the next call. Indices
    // count from 0 within the mesh. At most 65,536 vertices; the answer for more is an empty mesh.
    struct Mesh {
        std::span<Vertex> vertices;
        std::span<uint16_t> indices;
    };
    Mesh addMesh(float globalZOrder, const Material& material, std::size_t vertexCount,
                 std::size_t indexCount);

    // The commonest mesh: four corners, lower left, lower right, upper left, upper right.
    std::span<Vertex, 4> addQuad(float globalZOrder, const Material& material);

    // For programs that read untransformed positions: `transform` leads from the mesh to the world and
    // reaches the program as part of its model-view-projection. Such meshes are not batched with others.
    Mesh addLocalMesh(float globalZOrder, const Material& material, const Transform& transform,
                      std::size_t vertexCount, std::size_t indexCount);

    // Batches are flushed before it. The command must live until the queue has been executed.
    void addCommand(float globalZOrder, CustomCommand* command);

    // Executes at once what is queued.
    void flush();

    // Calls it once when the window's queue has been drawn next.
    void callAfterDrawing(std::function<void()> call) { afterDrawing_.push_back(std::move(call)); }

    struct Statistics {
        int drawCalls = 0;
        int vertices = 0;
    };
    const Statistics& lastFrame() const { return lastFrame_; }

    // The director's part. `window` tells where the scene lies in the window; what is around it stays black.
    void beginFrame(const DrawTarget& window);
    void endFrame();
    // Whoever leaves the tree meanwhile must live until the frame is over.
    bool isDrawing() const { return inFrame_ || depth_ > 0; }

    // Draws elsewhere for a while: what is queued between the two goes there at the end, before all that
    // waits for the present target. They may be nested.
    void beginTarget(const DrawTarget& target);
    void endTarget();

    // What is in force. Scissor rectangles are converted by its worldToPixels.
    const DrawTarget& getTarget() const;

    // How many stencil clips lie around what is being executed; pixels inside them hold this number.
    int getStencilDepth() const { return stencilDepth_; }
    void setStencilDepth(int depth) { stencilDepth_ = depth; }

private:
    struct Draw;
    struct Queue;
    struct Level;

    Level& level() const;
    void execute(Level& level);
    static void prepare(Level& level, const Draw& draw, const Draw* previous);

    // The window is the first; each further one is drawn elsewhere, or queued by a command while it runs.
    std::vector<std::unique_ptr<Level>> levels_;
    std::size_t depth_ = 0;
    bool inFrame_ = false;
    int stencilDepth_ = 0;
    Statistics running_, lastFrame_;
    std::vector<std::function<void()>> afterDrawing_;
};

}  // namespace engine

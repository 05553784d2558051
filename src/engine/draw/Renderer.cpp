/*
 * Collects triangles and commands in a queue, arranges them into few draw calls and sends them to
 * GL when flushed. The add methods write into the queue of the present level; flush closes the
 * last mesh, has the queue sorted and joined, uploads it as one stream and walks through the
 * draws, changing only the GL state that differs. Levels form a stack indexed by depth_:
 * beginTarget and the running of commands each go one deeper, so nested drawing has a queue of its
 * own. Calls to beginTarget and endTarget must pair, and a frame runs from beginFrame to endFrame.
 */
#include "engine/draw/Renderer.h"

#include <GLES2/gl2.h>

#include <algorithm>
#include <cstddef>
#include <limits>
#include <numeric>

#include "engine/draw/Graphics.h"
#include "engine/draw/Image.h"
#include "engine/draw/Program.h"
#include "engine/draw/Texture.h"

namespace engine {
namespace {

constexpr std::size_t kMostVertices = 65536;  // that a 16-bit index can reach
constexpr uint32_t kNoTransform = UINT32_MAX;
// Ends a chain of draws linked by their next numbers.
constexpr uint32_t kNone = UINT32_MAX;
constexpr int kFarthestBack = 64;  // batches that a draw may pass on its way to its like
constexpr float kInfinity = std::numeric_limits<float>::infinity();

// What triangles cover of the world.
struct Cover {
    // Starts inside out, so the first add takes over the other's edges and an empty cover overlaps
    // nothing.
    float left = kInfinity, bottom = kInfinity, right = -kInfinity, top = -kInfinity;

    static constexpr Cover everything() { return {-kInfinity, -kInfinity, kInfinity, kInfinity}; }
    // Neighbours that only share an edge share no pixel.
    bool overlaps(const Cover& other) const {
        // Strict comparisons keep neighbours apart: for 0 to 10 beside 10 to 20, 10 < 10 is false.
        return left < other.right && other.left < right && bottom < other.top && other.bottom < top;
    }
    void add(const Cover& other) {
        left = std::min(left, other.left);
        bottom = std::min(bottom, other.bottom);
        right = std::max(right, other.right);
        top = std::max(top, other.top);
    }
};

// Grows and never shrinks; what it holds is written by its users.
template <class T>
class Buffer {
public:
    // The span is good only until the next add, which may move the storage. Growth at least
    // doubles: with 100 items of which 90 are used, adding 20 makes room for 200.
    std::span<T> add(std::size_t count) {
        if (size_ + count > items_.size()) items_.resize(std::max(size_ + count, 2 * items_.size()));
        const std::span<T> room(items_.data() + size_, count);
        size_ += count;
        return room;
    }
    T* data() { return items_.data(); }
    std::size_t size() const { return size_; }
    // Keeps the storage for the next round, old values included.
    void clear() { size_ = 0; }

private:
    std::vector<T> items_;
    std::size_t size_ = 0;
};

// A pair of GL buffers that takes new contents for every queue.
class Stream {
public:
    Stream() = default;
    Stream(const Stream&) = delete;
    ~Stream() {
        // Names count only in the context that made them; in another one they could be somebody
        // else's buffers.
        if (context_ && context_ == Graphics::context()) glDeleteBuffers(2, names_);
    }
    void bind() {
        // True at the first use and after a lost context, whose buffers went with it.
        if (context_ != Graphics::context()) {
            glGenBuffers(2, names_);
            context_ = Graphics::context();
        }
        glBindBuffer(GL_ARRAY_BUFFER, names_[0]);
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, names_[1]);
    }
    // Hands GL whole new stores instead of overwriting, so the driver need not wait for draws that
    // still read the old ones. Both buffers stay bound for the draws that follow.
    void fill(std::span<const Vertex> vertices, std::span<const uint16_t> indices) {
        bind();
        glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(vertices.size_bytes()), vertices.data(),
                     GL_STREAM_DRAW);
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices.size_bytes()), indices.data(),
                     GL_STREAM_DRAW);
    }

private:
    GLuint names_[2] = {};
    uint32_t context_ = 0;
};

// Plain colour is the colour of this one pixel.
Texture* whitePixel() {
    // Made at the first call and kept from then on. The refill writes the pixel again in a new
    // context.
    static Texture* const texture = [] {
        Image image;
        image.init(1, 1);
        std::ranges::fill(image.pixels(), uint8_t(255));
        Texture* white = new Texture;
        white->init(image);
        white->setRefill([](Texture& self) {
            constexpr uint8_t pixel[] = {255, 255, 255, 255};
            self.write(0, 0, 1, 1, pixel);
        });
        return white;
    }();
    return texture;
}

Program* programOf(const Material& material) {
    // The material's own program goes before that of its state, and the standard one serves when
    // neither is set.
    if (material.program) return material.program;
    return material.state ? material.state->getProgram() : Program::standard();
}

// Straight colours count by their alpha; alpha itself does not, or it would come out too low in render
// textures.
void setBlend(Blend blend) {
    // Alpha 0.5 over an empty target must leave 0.5. With GL_SRC_ALPHA for the alpha channel too,
    // it would be 0.5 * 0.5 = 0.25.
    const GLenum alphaSource = blend.source == GL_SRC_ALPHA ? GL_ONE : blend.source;
    glBlendFuncSeparate(blend.source, blend.destination, alphaSource, blend.destination);
}

// Indices count from the start of a page, and ES 2 has no draw call that adds a base vertex, so
// the pointers themselves move. They refer to the array buffer bound at this moment, so the stream
// must be bound before.
void pointAttributesAt(uint32_t page) {
    const auto offset = [page](std::size_t member) {
        return reinterpret_cast<const void*>(page * sizeof(Vertex) + member);
    };
    glVertexAttribPointer(Program::kPosition, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex),
                          offset(offsetof(Vertex, position)));
    glVertexAttribPointer(Program::kTexCoord, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex),
                          offset(offsetof(Vertex, texCoord)));
    glVertexAttribPointer(Program::kColor, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Vertex),
                          offset(offsetof(Vertex, color)));
}

// The scissor and stencil tests around a drawing into another target.
struct SavedTests {
    GLboolean scissor = GL_FALSE, stencil = GL_FALSE;
    // Not touched by save and restore, which run only with a context; beginTarget and endTarget
    // carry it themselves.
    int stencilDepth = 0;

    void save() {
        scissor = glIsEnabled(GL_SCISSOR_TEST);
        stencil = glIsEnabled(GL_STENCIL_TEST);
        glDisable(GL_SCISSOR_TEST);
        glDisable(GL_STENCIL_TEST);
    }
    void restore() const {
        (scissor ? glEnable : glDisable)(GL_SCISSOR_TEST);
        (stencil ? glEnable : glDisable)(GL_STENCIL_TEST);
    }
};

void use(const DrawTarget& target) {
    glBindFramebuffer(GL_FRAMEBUFFER, target.framebuffer);
    const Rect area = target.viewport.rounded();
    glViewport(static_cast<GLint>(area.x), static_cast<GLint>(area.y), static_cast<GLsizei>(area.width),
               static_cast<GLsizei>(area.height));
}

}  // namespace

// Triangles of one material, or a command.
struct Renderer::Draw {
    float globalZOrder = 0;
    Material material{};
    CustomCommand* command = nullptr;
    uint32_t page = 0;  // the vertex from which the indices count
    uint32_t firstIndex = 0, indexCount = 0;
    uint32_t transform = kNoTransform;  // of a mesh with untransformed vertices
    uint32_t next = kNone;              // of the same batch
    Cover cover{};

    // Whether the other one, which follows at once, may go out in the same call.
    bool accepts(const Draw& next) const {
        // One call has one set of matrices, so a mesh with its own transform always goes alone; it
        // also has one set of attribute pointers, hence the same page. The z order is left to the
        // callers to check.
        return !command && !next.command && transform == kNoTransform && next.transform == kNoTransform &&
               page == next.page && material == next.material;
    }
};

// What waits for its drawing.
struct Renderer::Queue {
    Buffer<Vertex> vertices;
    Buffer<uint16_t> indices;
    std::vector<Draw> draws;
    std::vector<Transform> transforms;
    uint32_t page = 0;
    bool sorted = true;

    // The indices of the last mesh still count from 0 until the next one comes.
    uint32_t openIndices = 0, openVertex = 0;

    // Draws that go out in one call.
    struct Batch {
        // The ends of a chain through Draw::next; the cover is the box round all its draws.
        uint32_t first = 0, last = 0;
        Cover cover;
    };

    // Kept for arranging.
    std::vector<uint32_t> order;
    std::vector<Batch> batches;
    // Swapped with the live draws and indices after joining, so both pairs keep their storage.
    std::vector<Draw> arrangedDraws;
    Buffer<uint16_t> arrangedIndices;

    // Callers write indices from 0 after addMesh has returned, so the shift to the mesh's place in
    // the page waits until here. With 100 vertices before it, 0, 1, 2 become 100, 101, 102. It
    // must run before anything reads the indices or adds more.
    void closeMesh() {
        if (openVertex)
            for (std::size_t i = openIndices; i < indices.size(); ++i)
                indices.data()[i] = static_cast<uint16_t>(indices.data()[i] + openVertex);
        openVertex = 0;
        openIndices = indices.size();
    }

    // Makes a place for a new draw's vertices and answers their first number within the page.
    uint32_t place(std::size_t vertexCount) {
        // With 65530 vertices in the page, 10 more would pass 65536, so a new page starts at 65530
        // and the answer is 0. Filling up to exactly 65536 still fits.
        if (vertices.size() - page + vertexCount > kMostVertices) page = vertices.size();
        return vertices.size() - page;
    }

    void append(const Draw& draw) {
        if (!draws.empty()) {
            Draw& last = draws.back();
            // A new mesh's indices start right where the last draw's end, so lengthening that draw
            // takes them in.
            if (draw.globalZOrder == last.globalZOrder && last.accepts(draw)) {
                last.indexCount += draw.indexCount;
                return;
            }
            // Stays true while no draw lies further back than the one before it, which spares
            // arrange the sort.
            sorted = sorted && draw.globalZOrder >= last.globalZOrder;
        }
        draws.push_back(draw);
    }

    Mesh addMesh(Draw draw, std::size_t vertexCount, std::size_t indexCount) {
        closeMesh();
        // An empty mesh tells the caller that nothing was queued, whether there was nothing to
        // draw or more vertices than an index can reach.
        if (vertexCount > kMostVertices || !vertexCount || !indexCount) return {};
        // Must come before the page is read, since place may start a new one.
        openVertex = place(vertexCount);
        draw.page = page;
        draw.firstIndex = openIndices;
        draw.indexCount = indexCount;
        append(draw);
        return {vertices.add(vertexCount), indices.add(indexCount)};
    }

    // Brings the draws into their order and joins those of one material, also over others that lie between
    // them, as long as they cover none of these: nobody sees which of two pictures apart came first.
    void arrange() {
        order.resize(draws.size());
        std::iota(order.begin(), order.end(), 0u);
        if (!sorted) {
            std::sort(order.begin(), order.end(), [this](uint32_t a, uint32_t b) {
                const float first = draws[a].globalZOrder, second = draws[b].globalZOrder;
                // std::sort does not keep equals in order, so the number decides between them and
                // the earlier draw stays below.
                return first != second ? first < second : a < b;
            });
        }
        batches.clear();
        for (const uint32_t number : order) {
            Draw& draw = draws[number];
            // Only now are the positions certain, because callers fill their spans after the draw
            // was queued.
            draw.cover = coverOf(draw);
            // Pictures of materials X, Y, X become two batches when the last X does not touch Y;
            // otherwise they stay three.
            Batch* const like = findLike(draw);
            if (like) {
                draws[like->last].next = number;
                like->last = number;
                like->cover.add(draw.cover);
            } else {
                batches.push_back({number, number, draw.cover});
            }
        }
        // When nothing was moved or joined, the draws and their indices already lie as needed and
        // the copying is left out.
        if (!sorted || batches.size() < draws.size()) joinBatches();
    }

    // A command may do anything, and an untransformed mesh may lie anywhere.
    Cover coverOf(const Draw& draw) {
        // An endless cover lets no later draw slip past to an earlier batch.
        if (draw.command || draw.transform != kNoTransform) return Cover::everything();
        Cover cover;
        const Vertex* const corners = vertices.data() + draw.page;
        const uint16_t* const index = indices.data() + draw.firstIndex;
        for (uint32_t i = 0; i < draw.indexCount; ++i) {
            const Vec2 place = corners[index[i]].position;
            cover.add({place.x, place.y, place.x, place.y});
        }
        return cover;
    }

    // The batch that the draw may join, null when it needs one of its own.
    Batch* findLike(const Draw& draw) {
        const int count = static_cast<int>(batches.size());
        // Goes from the newest batch backwards, over a limited number, which bounds the work when
        // many materials alternate.
        for (int i = count - 1; i >= std::max(count - kFarthestBack, 0); --i) {
            // Asked before the overlap, since a draw may cover its own kind: it joins at the end
            // of the chain and still comes later. The first draw can answer for the batch because
            // all in it agree.
            if (draws[batches[i].first].accepts(draw)) return &batches[i];
            // Joining anything further back would put this draw under a picture that it should
            // cover.
            if (touches(batches[i], draw)) return nullptr;
        }
        return nullptr;
    }

    bool touches(const Batch& batch, const Draw& draw) const {
        if (!batch.cover.overlaps(draw.cover)) return false;
        // The common box may span a gap: parts at 0 to 10 and 90 to 100 make a box of 0 to 100,
        // yet a draw at 40 to 50 touches neither. So the parts are asked one by one.
        uint32_t part = batch.first;
        while (part != kNone && !draws[part].cover.overlaps(draw.cover)) part = draws[part].next;
        return part != kNone;
    }

    void joinBatches() {
        arrangedDraws.clear();
        arrangedIndices.clear();
        for (const Batch& batch : batches) {
            // Takes material, page and z order from the first draw; the indices are then gathered
            // so that one call finds them side by side. The vertices stay where they are.
            Draw whole = draws[batch.first];
            whole.firstIndex = arrangedIndices.size();
            whole.indexCount = 0;
            for (uint32_t number = batch.first; number != kNone; number = draws[number].next) {
                const Draw& part = draws[number];
                std::copy_n(indices.data() + part.firstIndex, part.indexCount,
                            arrangedIndices.add(part.indexCount).data());
                whole.indexCount += part.indexCount;
            }
            arrangedDraws.push_back(whole);
        }
        std::swap(draws, arrangedDraws);
        std::swap(indices, arrangedIndices);
    }

    void clear() {
        vertices.clear();
        indices.clear();
        draws.clear();
        transforms.clear();
        page = openIndices = openVertex = 0;
        sorted = true;
    }
};

// Each level has its own queue and GL buffers, so drawing inside a command or target leaves those
// of the level outside alone while it is still being walked through.
struct Renderer::Level {
    Queue queue;
    Stream stream;
    DrawTarget target;
    SavedTests saved;
};

// Levels sit behind pointers, so a reference to one stays good when the vector grows.
Renderer::Renderer() { levels_.push_back(std::make_unique<Level>()); }
Renderer::~Renderer() = default;

Renderer::Level& Renderer::level() const { return *levels_[depth_]; }
const DrawTarget& Renderer::getTarget() const { return level().target; }

void Renderer::addTriangles(float globalZOrder, const Material& material, const Transform& transform,
                            std::span<const Vertex> vertices, std::span<const uint16_t> indices,
                            Color4 tint) {
    // A program that transforms the vertices itself gets them as they are, with the transform kept
    // beside the draw.
    const bool local = programOf(material)->wantsLocalVertices();
    const Mesh mesh = local ? addLocalMesh(globalZOrder, material, transform, vertices.size(), indices.size())
                            : addMesh(globalZOrder, material, vertices.size(), indices.size());
    if (mesh.vertices.empty()) return;
    std::ranges::copy(indices, mesh.indices.begin());
    std::ranges::copy(vertices, mesh.vertices.begin());
    if (!local)
        for (Vertex& vertex : mesh.vertices) vertex.position = transform.apply(vertex.position);
    if (tint != Color4())
        for (Vertex& vertex : mesh.vertices) vertex.color = vertex.color * tint;
}

Renderer::Mesh Renderer::addMesh(float globalZOrder, const Material& material, std::size_t vertexCount,
                                 std::size_t indexCount) {
    return level().queue.addMesh({.globalZOrder = globalZOrder, .material = material}, vertexCount,
                                 indexCount);
}

std::span<Vertex, 4> Renderer::addQuad(float globalZOrder, const Material& material) {
    Queue& queue = level().queue;
    const Mesh mesh = queue.addMesh({.globalZOrder = globalZOrder, .material = material}, 4, 6);
    // Two triangles that share the edge from 1 to 2, so 0 and 3 are opposite corners.
    constexpr uint16_t corners[] = {0, 1, 2, 2, 1, 3};
    // The final numbers are written at once: a quad at vertex 8 gets 8, 9, 10, 10, 9, 11. Setting
    // openVertex to 0 afterwards keeps closeMesh from shifting them a second time.
    for (int i = 0; i < 6; ++i) mesh.indices[i] = static_cast<uint16_t>(corners[i] + queue.openVertex);
    queue.openVertex = 0;
    return mesh.vertices.first<4>();
}

Renderer::Mesh Renderer::addLocalMesh(float globalZOrder, const Material& material,
                                      const Transform& transform, std::size_t vertexCount,
                                      std::size_t indexCount) {
    Queue& queue = level().queue;
    queue.transforms.push_back(transform);
    // A number instead of a pointer, because the vector may move as it grows.
    const auto number = static_cast<uint32_t>(queue.transforms.size() - 1);
    return queue.addMesh({.globalZOrder = globalZOrder, .material = material, .transform = number},
                         vertexCount, indexCount);
}

void Renderer::addCommand(float globalZOrder, CustomCommand* command) {
    level().queue.closeMesh();
    // Only the pointer is queued, so the command must live until the flush.
    level().queue.append({.globalZOrder = globalZOrder, .command = command});
}

void Renderer::flush() {
    Level& present = level();
    present.queue.closeMesh();
    if (Graphics::hasContext() && !present.queue.draws.empty()) execute(present);
    // Emptied without a context too, or the queue would grow from frame to frame.
    present.queue.clear();
    // Calls that wait for the drawing run only at the outermost level, not after a command or a
    // target.
    if (depth_ > 0) return;
    // The list is taken out first, so a call may ask for another one, which then waits for the
    // next flush.
    for (const auto& call : std::exchange(afterDrawing_, {})) call();
}

// Brings GL from the state of the previous draw, null when it is unknown, to that of the next.
void Renderer::prepare(Level& level, const Draw& draw, const Draw* previous) {
    const Material& material = draw.material;
    // Nothing is known about GL's state here, so everything that the draws rely on is set anew.
    if (!previous) {
        level.stream.bind();
        for (const GLuint attribute : {Program::kPosition, Program::kTexCoord, Program::kColor})
            glEnableVertexAttribArray(attribute);
        glActiveTexture(GL_TEXTURE0);
        glEnable(GL_BLEND);
    }
    if (!previous || previous->page != draw.page) pointAttributesAt(draw.page);
    if (!previous || previous->material.texture != material.texture)
        (material.texture ? material.texture : whitePixel())->bind();
    if (!previous || previous->material.blend != material.blend) setBlend(material.blend);
    // The uniforms still hold when program, state and transform are all the same as before.
    if (previous && previous->material.program == material.program &&
        previous->material.state == material.state && previous->transform == draw.transform)
        return;
    Program* const program = programOf(material);
    const Transform& toClip = level.target.worldToClip;
    // Has to come first, as GL sets uniforms in the program in use.
    program->use();
    program->setMatrices(
        toClip, draw.transform == kNoTransform ? toClip : toClip * level.queue.transforms[draw.transform]);
    if (material.state) material.state->apply();
}

void Renderer::execute(Level& level) {
    Queue& queue = level.queue;
    // Before the upload, because joining replaces the index buffer.
    queue.arrange();
    level.stream.fill({queue.vertices.data(), queue.vertices.size()},
                      {queue.indices.data(), queue.indices.size()});
    running_.vertices += queue.vertices.size();

    // Commands may draw in their turn: what they queue goes out as soon as they return.
    ++depth_;
    if (levels_.size() == depth_) levels_.push_back(std::make_unique<Level>());
    // What a command queues goes to the same target and needs the same matrix.
    this->level().target = level.target;

    const Draw* previous = nullptr;
    for (const Draw& draw : queue.draws) {
        if (draw.command) {
            if (const auto call = draw.command->call) call();
            // Sends out what the command queued, before the next draw of this level, which keeps
            // the order.
            flush();
            // The command may have changed any GL state, and a nested flush binds another stream.
            previous = nullptr;
            continue;
        }
        prepare(level, draw, previous);
        // The last argument is an offset in bytes into the bound index buffer: index 6 lies at
        // byte 12.
        glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(draw.indexCount), GL_UNSIGNED_SHORT,
                       reinterpret_cast<const void*>(draw.firstIndex * sizeof(uint16_t)));
        ++running_.drawCalls;
        previous = &draw;
    }
    --depth_;
}

void Renderer::beginFrame(const DrawTarget& window) {
    inFrame_ = true;
    running_ = {};
    stencilDepth_ = 0;
    level().target = window;
    if (!Graphics::hasContext()) return;
    use(window);
    // The scissor test and the masks below also limit glClear, so they are reset before it.
    glDisable(GL_SCISSOR_TEST);
    glDisable(GL_STENCIL_TEST);
    glDisable(GL_DEPTH_TEST);
    glStencilMask(0xff);
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
}

void Renderer::endFrame() {
    flush();
    // Copied after the flush, which still adds to the counts.
    lastFrame_ = running_;
    inFrame_ = false;
}

void Renderer::beginTarget(const DrawTarget& target) {
    // What the outer level has queued stays there and goes out later, so the new target's picture
    // is finished first.
    ++depth_;
    if (levels_.size() == depth_) levels_.push_back(std::make_unique<Level>());
    level().target = target;
    // Clips inside the target count from 0, apart from those around it.
    level().saved.stencilDepth = std::exchange(stencilDepth_, 0);
    if (!Graphics::hasContext()) return;
    level().saved.save();
    use(target);
}

void Renderer::endTarget() {
    if (depth_ == 0) return;
    // Must run while the target is still bound and its level is the present one.
    flush();
    stencilDepth_ = level().saved.stencilDepth;
    if (Graphics::hasContext()) {
        level().saved.restore();
        // Returns to the framebuffer and viewport of the level outside.
        use(levels_[depth_ - 1]->target);
    }
    --depth_;
}

}  // namespace engine

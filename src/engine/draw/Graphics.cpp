#include "engine/draw/Graphics.h"

#include "engine/draw/Program.h"

namespace engine {
namespace {

uint32_t contextCount = 0;
std::function<void()> rebuildPrograms;

}  // namespace

uint32_t Graphics::context_ = 0;

void Graphics::contextCreated() {
    context_ = ++contextCount;
    Program::standard()->rebuild();
    Program::grey()->rebuild();
    if (const auto rebuild = rebuildPrograms; rebuild && contextCount > 1) rebuild();
}

void Graphics::contextLost() { context_ = 0; }

void Graphics::setProgramRebuilder(std::function<void()> rebuild) { rebuildPrograms = std::move(rebuild); }

}  // namespace engine

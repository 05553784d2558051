#pragma once

#include <cstdint>
#include <functional>

namespace engine {

// The GL context as the drawing classes see it. Without one (tests of rules, a lost context) textures and
// programs remember what they are made of, and the renderer drops what it collects.
//
// GL objects belong to the context in which they were made. Each remembers its number and makes itself anew
// at its first use under another one: the engine's programs at once, textures when they are next drawn.
class Graphics {
public:
    static bool hasContext() { return context_ != 0; }
    static uint32_t context() { return context_; }  // numbered from 1 on, 0 for none

    // The host's part. A new context may follow a lost one, or come without notice of a loss.
    static void contextCreated();
    static void contextLost();

    // Called when programs must be built again: after the engine's own, before any texture.
    static void setProgramRebuilder(std::function<void()> rebuild);

private:
    static uint32_t context_;
};

}  // namespace engine

/*
 * Sets up an offscreen SDL window with an OpenGL ES 2 context, describes it as a draw target and
 * reads single pixels from it.
 */
#include "engine/support/GlContext.h"

#include <GLES2/gl2.h>
#include <SDL.h>

#include "engine/draw/Graphics.h"

bool GlContext::make() {
    // The static runs this once per program, and a failure is remembered as well.
    static const bool made = [] {
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
        if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return false;
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
        SDL_GL_SetAttribute(SDL_GL_ALPHA_SIZE, 8);
        SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);
        SDL_Window* window = SDL_CreateWindow("", 0, 0, side, side, SDL_WINDOW_OPENGL);
        if (!window || !SDL_GL_CreateContext(window)) return false;
        // Comes after SDL_GL_CreateContext, which also makes the new context current.
        engine::Graphics::contextCreated();
        return true;
    }();
    return made;
}

engine::DrawTarget GlContext::target() {
    return engine::DrawTarget::window({0, 0, side, side}, {side / 2, side / 2});
}

engine::Color4 GlContext::at(float x, float y) {
    uint8_t pixel[4] = {};
    // Two pixels per point: (10, 20) reads pixel (20, 40) of the framebuffer bound at the moment.
    glReadPixels(static_cast<int>(x * 2), static_cast<int>(y * 2), 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, pixel);
    return {pixel[0], pixel[1], pixel[2], pixel[3]};
}

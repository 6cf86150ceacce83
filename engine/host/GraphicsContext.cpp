/*
 * Opens an SDL window, an OpenGL ES 2 context in it and then Graphics, and closes them in the
 * opposite order. When a step fails, the constructor itself clears up and throws.
 */
#include "engine/host/GraphicsContext.h"

#include <SDL.h>
#ifdef __GLIBC__
#include <malloc.h>
#endif

#include <stdexcept>

#include "engine/drawing/frame/Graphics.h"
#include "engine/host/DriverLeaks.h"

namespace engine {

GraphicsContext::GraphicsContext(const std::string& title, int width, int height, unsigned flags)
{
#ifdef __GLIBC__
    // What decoded pictures and songs took goes back to the system as soon as it is free.
    mallopt(M_MMAP_THRESHOLD, 1 << 20);
    mallopt(M_ARENA_MAX, 2);
#endif
    DriverLeaks ignored;
    // SDL uses these when it creates the window and the context, so they have to be set first.
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
    SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);
    window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                              flags | SDL_WINDOW_OPENGL);
    if (window) context = SDL_GL_CreateContext(window);
    // Read before Close, whose SDL calls could replace the message. Empty when only Graphics
    // failed.
    std::string fault = context ? "" : SDL_GetError();
    if (context && Graphics::Open()) return;
    // The destructor doesn't run for a constructor that throws.
    Close();
    throw std::runtime_error("OpenGL ES 2 cannot be used here" + (fault.empty() ? "" : ": " + fault));
}

GraphicsContext::~GraphicsContext()
{
    Graphics::Close();
    Close();
}

void GraphicsContext::Close()
{
    // Either can be null after a failed start. The context goes before its window.
    if (context) SDL_GL_DeleteContext(context);
    if (window) SDL_DestroyWindow(window);
}

}  // namespace engine

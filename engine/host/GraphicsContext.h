#pragma once
#include <string>

struct SDL_Window;

namespace engine {

/// A window with an OpenGL ES 2 context, which `Graphics` draws into as long as this lives.
class GraphicsContext {
public:
    /// `flags` are SDL's for the window. Throws `std::runtime_error` with one line when it cannot be had.
    GraphicsContext(const std::string& title, int width, int height, unsigned flags);
    ~GraphicsContext();
    GraphicsContext(const GraphicsContext&) = delete;
    GraphicsContext& operator=(const GraphicsContext&) = delete;

    SDL_Window* Window() const { return window; }

private:
    void Close();

    SDL_Window* window = nullptr;
    void* context = nullptr;
};

}  // namespace engine

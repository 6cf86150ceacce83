#include <SDL.h>

#include <cstdio>
#include <exception>

#include "app/Start.h"
#include "engine/files/Files.h"
#include "engine/host/Window.h"

// SDL renames main() where a phone calls the game as a library.
int main(int, char**)
{
    try {
        engine::Files::SetFolders(app::DataFolder(), engine::Files::HomeFolder());
        engine::Window::Run(app::Title, app::StartGame);
        return 0;
    } catch (const std::exception& fault) {
        std::fprintf(stderr, "%s\n", fault.what());
        return 1;
    }
}

// Makes the sound file that the game plays from its recipe.
#include <filesystem>
#include <fstream>
#include <iostream>
#include <iterator>

#include "tools/sounds/synth/OggFile.h"
#include "tools/sounds/synth/Recipe.h"

// Ends with 2 when the call is wrong and with 1 when reading, rendering or writing fails.
int main(int argc, char** argv)
{
    if (argc != 3) {
        std::cerr << "usage: render_sound RECIPE.txt SOUND.ogg\n";
        return 2;
    }
    try {
        std::ifstream file(argv[1]);
        if (!file) throw std::runtime_error(std::string(argv[1]) + ": cannot be read");
        std::string recipe{std::istreambuf_iterator<char>(file), {}};
        // The path goes along as the name that a fault in the recipe carries before its line
        // number.
        sounds::Sound sound = sounds::RenderRecipe(recipe, argv[1]);
        std::filesystem::create_directories(std::filesystem::path(argv[2]).parent_path());
        // Writing comes last, so a faulty recipe leaves an older sound file untouched.
        sounds::WriteOgg(sound, argv[2]);
    } catch (const std::exception& fault) {
        std::cerr << fault.what() << '\n';
        return 1;
    }
}

// art_tool ART OUT CACHE           renders all of ART and writes the atlas to OUT
// art_tool --sheet ART FILE [NAME...]  draws the pictures whose names begin so side by side, to look at them

#include <cstdio>
#include <exception>
#include <string>
#include <vector>

#include "Atlas.h"
#include "Sheet.h"

int main(int count, char** values)
{
    constexpr double Scale = 1.25;  // pixels for each design pixel
    const std::vector<std::string> arguments(values + 1, values + count);
    try {
        if (arguments.size() >= 3 && arguments[0] == "--sheet") {
            std::vector<art::Source> sources = art::ReadSources(arguments[1]);
            std::erase_if(sources, [&](const art::Source& source) {
                for (size_t i = 3; i < arguments.size(); ++i)
                    if (source.name.starts_with(arguments[i])) return false;
                return arguments.size() > 3;
            });
            const std::string cache = arguments[2] + ".cache";
            art::WriteSheet(art::Render(sources, Scale, cache), arguments[2]);
            std::filesystem::remove_all(cache);
        } else if (arguments.size() == 3) {
            art::WriteAtlas(art::Render(art::ReadSources(arguments[0]), Scale, arguments[2]), arguments[1],
                            arguments[2]);
        } else {
            std::fputs("usage: art_tool ART OUT CACHE\n       art_tool --sheet ART FILE [NAME...]\n", stderr);
            return 2;
        }
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}

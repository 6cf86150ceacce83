// land_tool LAND ART WORK            draws the land of a text file into the game's art folder; its name begins with NNN
// land_tool --finish FLYERS ART WORK NNN...
//                                    when all lands are drawn: the thumbnails, what flies, and the list of pictures
// land_tool --svg LAND               writes a land as SVG to the standard output

#include <cstdio>
#include <exception>
#include <string>

#include "tools/lands/Album.h"
#include "tools/lands/Land.h"

int main(int count, char** values)
{
    constexpr double FlyerScale = 1.5;  // pixels for each design pixel, as in the rest of the art
    const std::vector<std::string> arguments(values + 1, values + count);
    try {
        if (arguments.size() == 2 && arguments[0] == "--svg") {
            std::puts(lands::ComposeLand(arguments[1]).svg.c_str());
        } else if (arguments.size() > 4 && arguments[0] == "--finish") {
            std::vector<art::Picture> flyers;
            for (const lands::Flyer& flyer : lands::ComposeFlyers(arguments[1])) {
                flyers.emplace_back().name = flyer.name;
                art::Draw(flyer.svg, FlyerScale, flyers.back());
            }
            lands::Album(arguments[2], arguments[3]).Finish({arguments.begin() + 4, arguments.end()}, flyers);
        } else if (arguments.size() == 3) {
            const std::filesystem::path file = arguments[0];
            lands::Album(arguments[1], arguments[2])
                .AddLand(file.filename().string().substr(0, 3), lands::Daylight(lands::ComposeLand(file)));
        } else {
            std::fputs(
                "usage: land_tool LAND ART WORK\n       land_tool --finish FLYERS ART WORK NNN...\n"
                "       land_tool --svg LAND\n",
                stderr);
            return 2;
        }
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}

#pragma once
#include <filesystem>
#include <string>
#include <vector>

#include "tools/art/Picture.h"
#include "tools/lands/Daylight.h"

namespace lands {

/// The pictures of all lands as the game finds them: for land NNN there are the sprites NewMapAssets/NewMapNNN,
/// NewMapGameNNN (behind a board), ThumbnailNNN and ThumbnailNNN_locked; what flies is there by its own name.
class Album {
public:
    /// `out`: the game's art folder. `work`: for what is kept between the two steps.
    Album(std::filesystem::path out, std::filesystem::path work) : out(std::move(out)), work(std::move(work)) {}

    void AddLand(const std::string& number, const Daylight& land) const;
    /// When all lands are there: the pages of thumbnails and of `flyers`, and the list of all pictures.
    void Finish(const std::vector<std::string>& numbers, const std::vector<art::Picture>& flyers) const;

private:
    std::filesystem::path out, work;
};

}  // namespace lands

/*
 * Converts between levels and episodes by arithmetic on a short table of groups, and builds the
 * picture names and titles of an episode. OfLevel and Levels both pick the last group that has
 * begun, so the rows of the table must stay ascending.
 */
#include "game/map/Episodes.h"

#include <algorithm>

#include "engine/files/Texts.h"
#include "game/Prelude.h"

namespace game {

namespace {

/// Episodes of equal length that follow one another.
struct Group {
    int firstEpisode, firstLevel, length;
};
constexpr Group Groups[] = {{1, 1, 20}, {11, 201, 40}, {14, 321, 30}, {15, 351, 50}};

std::string PictureName(const char* kind, int episode)
{
    std::string number = std::to_string(episode);
    // Pads to three digits, 7 to "007". A number of more than three characters would make the
    // unsigned subtraction wrap.
    return "NewMapAssets/" + std::string(kind) + std::string(3 - number.size(), '0') + number;
}

}  // namespace

int Episodes::OfLevel(int level)
{
    const Group* group = Groups;
    for (const Group& later : Groups)
        if (level >= later.firstLevel) group = &later;
    // Level 250 falls into the group from 201: 11 + 49 / 40 gives episode 12. Levels goes the
    // other way: 201 + 1 * 40 gives 241, so episode 12 runs to 280.
    int episode = group->firstEpisode + (level - group->firstLevel) / group->length;
    return std::clamp(episode, 1, Count);
}

LevelRange Episodes::Levels(int episode)
{
    episode = std::clamp(episode, 1, Count);
    const Group* group = Groups;
    for (const Group& later : Groups)
        if (episode >= later.firstEpisode) group = &later;
    int first = group->firstLevel + (episode - group->firstEpisode) * group->length;
    return {first, first + group->length - 1};
}

std::string Episodes::Title(int episode)
{
    return Texts::Get(episode > 0 ? "EpisodeTitle_" + std::to_string(episode) : "ChampionsLeague");
}

std::string Episodes::Picture(int episode)
{
    return PictureName("NewMap", episode);
}

std::string Episodes::Movers(int episode)
{
    return PictureName("Movers", episode);
}

std::string Episodes::BoardBackground(int episode)
{
    return PictureName("NewMapGame", episode);
}

std::string Episodes::Thumbnail(int episode, bool isLocked)
{
    return PictureName("Thumbnail", episode) + (isLocked ? "_locked" : "");
}

}  // namespace game

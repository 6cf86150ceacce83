/*
 * Holds the fixed list of badge names and turns a name into its picture, with a plain team icon
 * for names outside the list.
 */
#include "game/social/badges/Badges.h"

#include <algorithm>

#include "engine/core/Random.h"

namespace game {

const std::vector<std::string>& Badges::All()
{
    static const std::vector<std::string> names{"Anchor", "Bee",   "Cactus", "Comet", "Crown", "Dragon",
                                                "Fox",    "Ghost", "Leaf",   "Lion",  "Moon",  "Owl",
                                                "Rocket", "Shark", "Star",   "Wave"};
    return names;
}

const std::string& Badges::GetRandomBadge()
{
    // Relies on a random value from 0 to below 1: with 16 names 0.5 gives index 8, "Leaf", while 1
    // would read past the end.
    return All()[std::size_t(Random::Aside() * double(All().size()))];
}

SpriteRef Badges::GetBadge(const std::string& name)
{
    bool isKnown = std::ranges::find(All(), name) != All().end();
    return Sprites::Get(isKnown ? "badges/" + name : "ui/icon_team");
}

SpriteRef Badges::Blank()
{
    return Sprites::Get("badges/blank");
}

}  // namespace game

/*
 * Answers who plays a motif's roles and puts the pieces into its name and idea, relying on
 * Players[i] playing Roles[i].
 */
#include "tools/levels/compose/Cast.h"

#include <algorithm>

namespace compose {

const Piece* Cast::PlayerOf(char role) const
{
    const Motif::Role* found = Played->FindRole(role);
    return found ? Players[std::size_t(found - Played->Roles.data())] : nullptr;
}

int Cast::ColorOf(char role) const
{
    int color = 0;
    // Only roles with a colour of their own move the count on. With a crate, a coloured crate and
    // a potion, neither of the last two having all colours, the results are -1, 0 and 1.
    for (std::size_t i = 0; i < Players.size(); ++i) {
        const bool hasOne = Players[i]->Colors > 0 && !Played->Roles[i].HasAllColors;
        if (Played->Roles[i].Letter == role) return hasOne ? color : -1;
        color += hasOne;
    }
    return -1;
}

std::string Cast::Name() const
{
    std::string name = Played->Name;
    const char* separator = ": ";
    for (std::size_t i = 0; i < Players.size(); ++i) {
        // A piece that plays several roles is named once.
        if (std::find(Players.begin(), Players.begin() + long(i), Players[i]) != Players.begin() + long(i)) continue;
        name += separator + Players[i]->Plural();
        separator = ", ";
    }
    return name;
}

std::string Cast::Idea() const
{
    std::string idea = Played->Idea;
    for (std::size_t i = 0; i < Players.size(); ++i) {
        const std::string mark = std::string("{") + Played->Roles[i].Letter + "}";
        for (std::size_t at = idea.find(mark); at != idea.npos; at = idea.find(mark))
            idea.replace(at, mark.size(), Players[i]->Plural());
    }
    // A sentence may begin with a mark, and plurals are mostly in small letters.
    if (!idea.empty() && idea[0] >= 'a' && idea[0] <= 'z') idea[0] += 'A' - 'a';
    return idea;
}

}  // namespace compose

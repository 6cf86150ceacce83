/*
 * Writes a draft out as the text of a level source, head first, then the groups, the refill and
 * the board. A level for use in the program is made by parsing that same text, so it goes through
 * the same reader as a level source does.
 */
#include "tools/levels/compose/Draft.h"

#include <algorithm>

#include "game/levelfile/LevelSource.h"
#include "tools/levels/compose/Text.h"

namespace compose {

namespace {

std::string Rows(const std::vector<std::vector<std::string>>& rows)
{
    std::size_t widest = 0;
    for (const auto& row : rows)
        for (const std::string& token : row)
            widest = std::max(widest, token.size());
    std::string text;
    for (const auto& row : rows) {
        // Tokens are padded to the widest one, but to four characters at most: next to one of nine
        // characters, "21" gets two spaces and the long one none.
        std::string line = " ";
        for (const std::string& token : row)
            line += " " + token +
                    std::string(std::min<std::size_t>(widest, 4) - std::min<std::size_t>(token.size(), 4), ' ');
        text += line.substr(0, line.find_last_not_of(' ') + 1) + "\n";
    }
    return text;
}

}  // namespace

std::string Draft::ToSource() const
{
    std::string text = Text("# Composed. ", Idea, "\nname   ", Name, "\nmoves  ", Moves, "\n");
    for (const DraftGoal& goal : Goals)
        text += Text("goal   ", goal.Name, " ", goal.Count, "\n");
    text += Text("stars  ", Stars[0], " ", Stars[1], " ", Stars[2], "\n");
    if (HasPotions) {
        // Potions count the colours from 0 and the cubes' group from 1, so colour 3 is written as
        // 2 here and as 3 below.
        text += "potions";
        for (int color : Colors)
            text += Text(" ", color - 1);
        text += "\n";
    }
    text += "group  1 :";
    for (int color : Colors)
        text += Text(" ", color, "*1");
    text += "\n";
    for (const std::string& group : Groups)
        text += group + "\n";

    if (!Refill.empty()) text += "\nrefill\n" + Rows(Refill);
    return text + "\nboard\n" + Rows(Board);
}

game::LevelMetaData Draft::ToLevel() const
{
    return game::ParseLevelSource(ToSource(), Name);
}

}  // namespace compose

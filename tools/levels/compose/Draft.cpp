#include "tools/levels/compose/Draft.h"

#include <algorithm>

#include "game/levelfile/LevelSource.h"
#include "tools/levels/compose/Text.h"

namespace compose {

std::string Draft::ToSource() const
{
    std::string text = Text("# Composed. ", Idea, "\nname   ", Name, "\nmoves  ", Moves, "\n");
    for (const DraftGoal& goal : Goals)
        text += Text("goal   ", goal.Name, " ", goal.Count, "\n");
    text += Text("stars  ", Stars[0], " ", Stars[1], " ", Stars[2], "\n");
    if (HasPotions) {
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

    std::size_t widest = 0;
    for (const auto& row : Board)
        for (const std::string& token : row)
            widest = std::max(widest, token.size());
    text += "\nboard\n";
    for (const auto& row : Board) {
        std::string line = " ";
        for (const std::string& token : row)
            line += " " + token +
                    std::string(std::min<std::size_t>(widest, 4) - std::min<std::size_t>(token.size(), 4), ' ');
        text += line.substr(0, line.find_last_not_of(' ') + 1) + "\n";
    }
    return text;
}

game::LevelMetaData Draft::ToLevel() const
{
    return game::ParseLevelSource(ToSource(), Name);
}

}  // namespace compose

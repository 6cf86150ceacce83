/*
 * Splits a text of weights at its commas and turns each entry into one BarrelContent, in the order
 * written.
 */
#include "game/levelfile/rules/BarrelWeights.h"

#include <string>

#include "game/core/Numbers.h"
#include "game/levelfile/LevelDataMetaSerializer.h"

namespace game {

std::vector<BarrelContent> ReadBarrelWeights(std::string_view text)
{
    if (text.empty()) return {{ItemType::Rocket, 1}, {ItemType::Bomb, 1}, {ItemType::DiscoBall, 1}};
    std::vector<BarrelContent> contents;
    for (bool more = true; more;) {
        auto comma = text.find(',');
        std::string_view entry = text.substr(0, comma);
        // The loop ends by this flag, not by an empty text, so "b:1," leaves an empty entry, which
        // throws.
        more = comma != text.npos;
        if (more) text.remove_prefix(comma + 1);

        auto colon = entry.find(':');
        // Without a colon, colon + 1 would wrap to 0 and an entry "5" would pass as a weight.
        auto weight = colon == entry.npos ? std::nullopt : ReadInt(entry.substr(colon + 1));
        if (!weight || *weight < 0)
            throw LevelError("barrel weight expected, such as 'b:1': '" + std::string(entry) + "'");
        std::string_view key = entry.substr(0, colon);
        contents.push_back({key == "b"   ? ItemType::Bomb
                            : key == "d" ? ItemType::DiscoBall
                                         : ItemType::Rocket,
                            *weight});
    }
    return contents;
}

}  // namespace game

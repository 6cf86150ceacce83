/*
 * Translates the key and value texts of one tile into typed fields in a single pass. Whole numbers
 * go through ReadWhole, which throws on bad text, while offset and scale fall back to 0 for a part
 * that cannot be read.
 */
#include "game/levelfile/rules/ItemProperties.h"

#include <stdexcept>

#include "game/core/Numbers.h"
#include "game/core/TextParts.h"

namespace game {
namespace {

int ReadWhole(const MapFieldEntry& entry)
{
    if (auto value = ReadInt(entry.value)) return *value;
    throw std::invalid_argument("property '" + entry.key + "' is not a whole number: '" + entry.value + "'");
}

}  // namespace

ItemProperties::ItemProperties(const std::vector<MapFieldEntry>& entries)
{
    // One entry is enough to drop the default Yellow, even one with an unknown key. Only a
    // matchtype entry brings a colour back.
    if (!entries.empty()) MatchType = game::MatchType::None;
    for (const MapFieldEntry& entry : entries) {
        std::string key = LowerCase(entry.key);
        const std::string& value = entry.value;
        if (key == "frame") {
            HasFrame |= value == "1";
        } else if (key == "capacity") {
            Capacity = ReadWhole(entry);
        } else if (key == "order") {
            Order = ReadWhole(entry);
        } else if (key == "direction") {
            int value = ReadWhole(entry);
            // Numbers outside the enumerators become None: 8 is RightDown, 9 is None.
            Direction = value >= 0 && value <= 8 ? game::Direction{value} : game::Direction::None;
        } else if (key == "matchtype") {
            MatchType = AsMatchType(ReadWhole(entry));
        } else if (key == "wall") {
            WallGroup = value;
        } else if (key == "offset") {
            auto colon = value.find(':');
            // Exactly one colon is required. "5" and "1:2:3" leave Offset as it was.
            if (colon == value.npos || value.find(':', colon + 1) != value.npos) continue;
            Offset = {ReadNumber<float>(value.substr(0, colon)).value_or(0),
                      ReadNumber<float>(value.substr(colon + 1)).value_or(0)};
        } else if (key == "scale" && !value.empty()) {
            Scale = ReadNumber<float>(value).value_or(0);
        }
    }
}

}  // namespace game

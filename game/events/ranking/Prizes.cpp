/*
 * Reads the prizes by rank from JSON, all or none: one bad entry throws, and the whole table is
 * refused with a warning.
 */
#include "game/events/ranking/Prizes.h"

#include <nlohmann/json.hpp>
#include <stdexcept>

#include "game/core/logging/LogManager.h"
#include "game/shell/images/SharedImageLibrary.h"

namespace game {

std::optional<Prizes> ReadPrizes(const std::string& json)
{
    try {
        Prizes prizes;
        const auto table = nlohmann::json::parse(json);
        for (const auto& item : table.at("rewards")) {
            int rank = item.at("rank"), amount = item.at("amount"), id = item.at("id");
            auto type = InventoryItemType(id);
            bool isNothing = id == 0;
            // Id 0 means no prize and needs no picture; any other type without one is refused.
            if (rank < 1 || amount < 0 || (!isNothing && !SharedImageLibrary::GetSpriteByInventoryType(type)))
                throw std::invalid_argument("there is no such prize");
            // A rank that comes twice keeps its first prize.
            prizes.try_emplace(rank, isNothing ? Reward{} : Reward{type, amount});
        }
        return prizes;
    } catch (const std::exception& error) {
        LogManager::Warning(LogTags::Events, "The prizes of an event can't be read: {0}", error);
        return {};
    }
}

}  // namespace game

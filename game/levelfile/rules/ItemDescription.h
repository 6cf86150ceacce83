#pragma once

#include <memory>

#include "game/levelfile/rules/ItemProperties.h"
#include "game/levelfile/tiles/GroupId.h"
#include "game/levelfile/tiles/ItemType.h"
#include "game/levelfile/tiles/TiledEditorId.h"

namespace game {

/// What the item factory is asked to create.
struct ItemDescription {
    /// Asks for nothing: Ready is false.
    ItemDescription() = default;
    ItemDescription(game::ItemType type, game::TiledEditorId tile = game::TiledEditorId::None,
                    std::shared_ptr<const ItemProperties> properties = nullptr,
                    game::GroupId group = game::GroupId::None)
        : ItemType(type), TiledEditorId(tile), Properties(std::move(properties)), GroupId(group), Ready(true)
    {
    }

    game::ItemType ItemType = game::ItemType::None;
    game::TiledEditorId TiledEditorId = game::TiledEditorId::None;  ///< items read their colour or variant from it
    std::shared_ptr<const ItemProperties> Properties;               ///< may be null
    game::GroupId GroupId = game::GroupId::None;                    ///< the spawn group that it came from
    bool Ready = false;
};

}  // namespace game

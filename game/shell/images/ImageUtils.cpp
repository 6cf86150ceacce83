/*
 * Makes a sprite of a given design size from bytes or from a data file, which takes the same way
 * once read, so both share one fallback.
 */
#include "game/shell/images/ImageUtils.h"

#include "engine/resources/Resources.h"
#include "game/shell/images/SharedImageLibrary.h"

namespace game {

SpriteRef ImageUtils::AssetToSprite(std::string_view bytes, int width, int height)
{
    SpriteRef picture = bytes.empty() ? nullptr : Sprites::FromBytes(bytes, "picture");
    if (!picture) return SharedImageLibrary::DefaultImage;
    // The size is set on a copy, so the sprite that came from the bytes keeps its own.
    auto sized = std::make_shared<Sprite>(*picture);
    sized->width = float(width);
    sized->height = float(height);
    return sized;
}

SpriteRef ImageUtils::ResourceToSprite(const std::string& path, int width, int height)
{
    return AssetToSprite(Resources::GetText(path), width, height);
}

}  // namespace game

#pragma once
#include <functional>
#include <string>

#include "engine/resources/Resources.h"
#include "engine/routines/Routine.h"
#include "game/Prelude.h"

namespace game {

/// Loads the map's pages from a bundle for each platform. Nothing in the game does so yet.
class AssetBundleUtils {
public:
    /// By the platform's number: 0 and 7 are the developers' machines, 8 and 11 the phones.
    static std::string GetPlatformFolderName(int platform);
    /// `completed` gets the page's template, or null.
    static Routine LoadMapAsset(int mapId, std::function<void(const Template*)> completed);
    static void UnloadAll() { Resources::UnloadUnused(); }
};

}  // namespace game

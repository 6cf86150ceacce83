#pragma once
#include <string>
#include <vector>

#include "engine/drawing/Sprite.h"
#include "game/Prelude.h"

namespace game {

/// The emblems that teams choose from. A team's badge is the name of its picture.
struct Badges {
    static const std::vector<std::string>& All();
    static const std::string& GetRandomBadge();
    /// A plain one for a name that isn't known.
    static SpriteRef GetBadge(const std::string& name);
    /// Where there is no team.
    static SpriteRef Blank();
};

}  // namespace game

#pragma once
#include <vector>

#include "engine/core/Signal.h"
#include "engine/scene/Template.h"
#include "game/Prelude.h"
#include "game/core/PerStart.h"

namespace game {

enum class MapSide { Left = 0, Right = 1 };

class MapDisplayController;

/// Base of the icons around the level button: events, chests, offers. Parts below its object are drawn as one.
class MapDisplay : public Component {
public:
    /// Set by the map from the icon's `MapIcon`.
    MapSide Side = MapSide::Left;
    float HeightOffset = 0;
    Ref<MapDisplayController> Controller;

    /// Shows or hides itself and brings itself up to date. The map asks for it when it has come up, after what it had
    /// to tell, and when the player comes back.
    virtual void Prepare() {}
    /// Stars of the last level, once they have flown into their chest: an icon that counts them too shows it.
    virtual void PlayStarCollectAnimation(int /*stars*/) {}
    /// What a tap opens. Buttons of the icon call `Click`.
    virtual void Open() {}
    /// It may stand at the other side when its own is crowded.
    virtual bool CanBeSwapped() const { return false; }

    void Click();
    /// It was tapped, and opens next.
    Signal<> Clicked;

    /// Above the darkened map, where it alone can be tapped unless it is asleep; or back.
    void BringToFront(bool front, bool isAsleep = false);

    void Created() override;
    void Enabled() override;
    void Disabled() override;
};

/// How an icon gets onto the map.
struct MapIcon {
    /// Has a `MapDisplay`.
    const Template* Icon = nullptr;
    MapSide Side = MapSide::Left;
    /// Lower ones stand higher.
    int Order = 0;
    /// Room above it, in map units.
    float HeightOffset = 0;
    /// Beside the level button instead of in the column at the edge. There each side has room for one at a time.
    bool IsBesideLevelButton = false;
};

/// The icons of all features. Each feature adds its own when it is registered, before the game starts.
class MapIcons {
public:
    static void Add(MapIcon icon);
    static const std::vector<MapIcon>& All() { return all; }

private:
    static inline PerStart<std::vector<MapIcon>> all;
};

}  // namespace game

#pragma once
#include "engine/drawing/TextRenderer.h"
#include "game/Prelude.h"
#include "game/map/hud/displays/MapCoinsDisplay.h"

namespace game {

/// The player's lives at the top of the map, with the time to the next one or that of unlimited lives.
class MapLivesDisplay : public Component {
public:
    Ref<TextRenderer> LivesTimer, LivesCount;
    Ref<Object> UnlimitedLifeImage, AddLivesButton;
    Ref<MapCoinsDisplay> CurrentMapCoinsDisplay;

    void UpdateLives();
    void AddLifes();

    void FirstFrame() override;
    void Paused(bool paused) override;

private:
    Routine UpdateEverySecond();
    void LivesDialogClosed();

    bool hasOpenDialog = false;
};

}  // namespace game

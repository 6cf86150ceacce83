#pragma once
#include "engine/drawing/TextRenderer.h"
#include "game/Prelude.h"

namespace game {

/// The player's coins at the top of the map. Those that still fly towards it don't count yet.
class MapCoinsDisplay : public Component {
public:
    Ref<TextRenderer> CoinText;

    void Refresh();
    void OpenShop();

    void FirstFrame() override { Refresh(); }
    void Update() override;

private:
    int current = -1;
};

}  // namespace game

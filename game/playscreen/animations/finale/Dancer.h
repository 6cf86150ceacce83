#pragma once
#include <string>

#include "engine/drawing/SpriteRenderer.h"
#include "game/Prelude.h"

namespace game {

/// A character that hops, waves and laughs.
class Dancer : public Component {
public:
    /// "pemko", "rudno" or "tazlo". Its feet stand at the place.
    static Dancer& Add(Object& parent, const std::string& character, Vec2 feet, Layer layer, int order);
    /// As long as it is seen.
    void Dance(float delay);
    /// Also while the game's time stands still.
    bool DancesAlways = false;
    void Disabled() override;

private:
    void Laugh(bool on);

    Ref<SpriteRenderer> body;
    Ref<Object> arm;
    SpriteRef calm, happy;
    float armRest = 0;  // degrees
    Vec3 place;
};

}  // namespace game

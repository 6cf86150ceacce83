#pragma once
#include <string>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/TextRenderer.h"
#include "engine/scene/Template.h"
#include "engine/tween/Tween.h"
#include "game/Prelude.h"

namespace game {

/// A message that pops up, floats a little higher and fades. It plays whenever its object comes to life.
class FadingAndFloatingText : public Component {
public:
    static const Template Prefab;

    Ref<TextRenderer> TextItSelf;
    /// Behind the text, as large as it needs.
    Ref<SpriteRenderer> Plate;

    /// World place at which the next one pops up.
    void SetPosition(Vec3 position) { origin = position; }
    /// In place of the one that is up.
    void Show(const std::string& text);
    void DoAnimation();

    void Enabled() override { DoAnimation(); }

private:
    Routine Animate();

    Vec3 origin;
    Run animation;
    Tween sequence;
};

}  // namespace game

#pragma once
#include <string>

#include "engine/drawing/SpriteRenderer.h"
#include "game/Prelude.h"

namespace game {

/// Light around something that is about to go off: it grows, and trembles faster and faster. It goes out with its
/// parent.
class GatheringLight : public Component {
public:
    /// A dark one. `size` is what it grows to, in units.
    static GatheringLight& Add(Object& parent, Color color, float size, int order,
                               const std::string& picture = "effects/light_burst");
    /// Brightest after so many seconds.
    void Gather(float seconds);
    void Update() override;

private:
    void Show();

    Ref<SpriteRenderer> light;
    float brightest = 1;
    float seconds = 1, age = 0;
};

}  // namespace game

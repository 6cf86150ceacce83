#pragma once
#include "engine/drawing/Renderer.h"
#include "engine/drawing/Sprite.h"

namespace engine {

/// Cuts renderers of its layer that ask for it (`masking`): a rectangle, or the visible part of a picture. Masks beside
/// one another add up. One in a `SortingGroup` cuts only what is in that group, which the masks around the group cut
/// further, by the group's own layer and order. Rectangles cost next to nothing, pictures a few draw calls.
class Mask : public Component {
public:
    Layer layer = Layer::Default;
    /// Orders from here to there are cut.
    int lowestOrder = -32768, highestOrder = 32767;
    /// In local units; used when there is no picture.
    Rect area{-0.5f, -0.5f, 1, 1};
    SpriteRef sprite;
    /// Alpha from which on the picture counts as part of the shape.
    float cutoff = 0.5f;

    void Enabled() override;
    void Disabled() override;

private:
    friend class Roster<Mask>;
    int rosterPlace = -1;
};

}  // namespace engine

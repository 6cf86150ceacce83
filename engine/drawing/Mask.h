#pragma once
#include "engine/drawing/Renderer.h"
#include "engine/drawing/Sprite.h"

namespace engine {

/// Cuts renderers of its layer that ask for it (`masking`): a rectangle, or the visible part of a picture.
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
};

}  // namespace engine

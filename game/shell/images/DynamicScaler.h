#pragma once
#include "engine/scene/Object.h"
#include "game/Prelude.h"
#include "game/shell/cameras/CameraHelper.h"

namespace game {

/// Makes a picture as wide as the screen.
class DynamicScaler : public Component {
public:
    /// The picture's, in design pixels.
    float AssetWidth = 1;

    void FirstFrame() override
    {
        Object& object = GetObject();
        float above = object.Parent() ? object.Parent()->WorldScale().x : 1;
        object.SetLocalScale({100 / AssetWidth * CameraHelper::Width / above, object.LocalScale().y, 1});
    }
};

}  // namespace game

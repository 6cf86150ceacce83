#pragma once
#include "engine/drawing/Camera.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/Object.h"
#include "game/Prelude.h"

namespace game {

/// Sizes the scene's camera so that the board's width is always visible, puts the panels at the edges, and tells
/// `CameraHelper`.
class CameraSizer : public Component {
public:
    /// World units that must be visible from left to right.
    float DesiredWidth = 7;
    /// At scale 1. That of the top panel grows by the room for a notch.
    float HeightOfBottomPanel = 1.5f, HeightOfTopPanel = 1.5f;
    Ref<Camera> CurrentMainCamera;
    /// Any of these may be absent.
    Ref<Object> TopPanel, CenterPanel, BottomPanel;
    Ref<SpriteRenderer> CurrentBackgroundSpriteRenderer;
    bool BackgroundScaleToFitWidth = false, ChangeBackgroundPosition = false;
    /// The width there is by the width wanted; below 1 the view was widened.
    float CurrentScale = 1;

    void SetCameraSize();
    virtual void ScalebackgroundSprite();

    void Created() override;

private:
    /// The board stays where it is.
    void Follow();
    void MakeRoomForNotch();

    float notchRoom = 0;
    void Prepare();
    void Publish() const;
};

/// Two pictures, one above the other, from the lower edge.
class GamePlayCameraSizer : public CameraSizer {
public:
    Ref<SpriteRenderer> BackgroundSpriteRenderer1, BackgroundSpriteRenderer2;
    void ScalebackgroundSprite() override;
};

}  // namespace game

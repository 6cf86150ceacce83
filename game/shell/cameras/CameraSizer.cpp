/*
 * Chooses the camera's size so that the panels and the playing width fit the screen, places the
 * panels and the background, and publishes the resulting view in CameraHelper. SetCameraSize runs
 * these steps in order, room for the notch first, since the panel heights enter the size. It runs
 * on creation and again through Follow when the screen changes.
 */
#include "game/shell/cameras/CameraSizer.h"

#include "engine/device/Device.h"
#include "game/shell/cameras/CameraHelper.h"

namespace game {

namespace {

/// The height in design pixels that background pictures are made for.
constexpr float BackgroundPixels = 1024;
constexpr float AspectWithNotch = 0.5f;
/// World units.
constexpr float NotchHeight = 0.6f;

// Leaves the depth as it was; a panel that isn't set is skipped.
void PlacePanel(Ref<Object>& panel, float scale, float x, float y)
{
    if (!panel) return;
    panel->SetLocalScale(scale);
    panel->SetRotation(0);
    panel->SetPosition({x, y, panel->Position().z});
}

}  // namespace

void CameraSizer::Created()
{
    SetCameraSize();
    Device::screenChanged.Listen(*this, &CameraSizer::Follow);
}

void CameraSizer::Follow()
{
    // With no CenterPanel, Prepare doesn't move the board, which thus stays where it is when the
    // screen changes. ViewChanged is sent last, so listeners read the new values.
    Ref<Object> board = std::exchange(CenterPanel, nullptr);
    SetCameraSize();
    CenterPanel = board;
    CameraHelper::ViewChanged();
}

void CameraSizer::MakeRoomForNotch()
{
    const float wanted = CurrentMainCamera->Aspect() < AspectWithNotch ? NotchHeight : 0;
    // Adds only the difference from the room made before, so repeated calls don't pile up: with
    // notchRoom at 0.6, another call on a notched screen adds 0, and a change to a wider one takes
    // the 0.6 off.
    HeightOfTopPanel += wanted - std::exchange(notchRoom, wanted);
}

void CameraSizer::SetCameraSize()
{
    if (!CurrentMainCamera) CurrentMainCamera = GetObject().Get<Camera>();
    MakeRoomForNotch();
    Prepare();
    Publish();
}

void CameraSizer::Prepare()
{
    Camera& camera = *CurrentMainCamera;
    float aspect = camera.Aspect();
    float margin = CameraHelper::IsIpad ? 1.5f : 0.5f;
    // Half the view's height: both panels, a middle part as high as DesiredWidth, and the margin.
    // With panels of 2 and 3, a width of 9 and a margin of 0.5 it is 7.25. At aspect 0.75 the view
    // is 10.875 wide, and panels grow by 1.21 to span it.
    float size = (HeightOfBottomPanel + HeightOfTopPanel + DesiredWidth + margin) / 2;
    CurrentScale = 2 * size * aspect / DesiredWidth;
    float scale = CurrentScale;
    // The view would be narrower than DesiredWidth, so the width decides instead. In the same
    // example at aspect 0.5625 the scale would be 0.91; the size becomes 9 / 1.125 = 8, which
    // shows exactly 9 units across.
    if (CurrentScale < 1) {
        size = DesiredWidth / (2 * aspect);
        scale = 1;
    }
    camera.orthographicSize = size;
    ScalebackgroundSprite();

    Vec3 top = camera.ViewportToWorld({0.5f, 1}), bottom = camera.ViewportToWorld({0.5f, 0});
    // HeightOfTopPanel already contains notchRoom, and adding it again before halving puts the
    // panel wholly below the notch: a panel of 2 with a notch of 0.6 has its middle 1.6 below the
    // edge, and its top 0.6 below.
    PlacePanel(TopPanel, scale, top.x, top.y - (HeightOfTopPanel + notchRoom) * scale / 2);
    PlacePanel(BottomPanel, scale, bottom.x, bottom.y + HeightOfBottomPanel * scale / 2);
    if (CenterPanel) {
        // The board goes midway between the panels; the height set for a panel that isn't there
        // counts by half.
        float upper = top.y - HeightOfTopPanel * (TopPanel ? scale : 0.5f);
        float lower = bottom.y + HeightOfBottomPanel * (BottomPanel ? scale : 0.5f);
        CenterPanel->SetPosition({0, (upper + lower) / 2, 0});
    }
}

void CameraSizer::Publish() const
{
    const Camera& camera = *CurrentMainCamera;
    CameraHelper::CurrentCamera = CurrentMainCamera;
    CameraHelper::Aspect = camera.Aspect();
    CameraHelper::OrtographicSize = camera.orthographicSize;
    CameraHelper::Height = 2 * camera.orthographicSize;
    CameraHelper::Width = CameraHelper::Aspect * CameraHelper::Height;
    CameraHelper::Right = camera.ViewportToWorld({1, 0.5f});
    CameraHelper::Left = camera.ViewportToWorld({0, 0.5f});
    CameraHelper::Top = camera.ViewportToWorld({0.5f, 1});
    CameraHelper::Bottom = camera.ViewportToWorld({0.5f, 0});
    CameraHelper::Center = camera.ViewportToWorld({0.5f, 0.5f});
    CameraHelper::DialogDownY = CameraHelper::Bottom.y - CameraHelper::Height;
    // A 2:3 screen, about 0.6667, is IsIphone4 but not IsIpad, while 3:4 is both. 9:16, 0.5625,
    // lies between the two limits below and is neither shorter nor longer.
    CameraHelper::IsIpad = double(CameraHelper::Aspect) > 0.6676666666666666;
    CameraHelper::IsIphone4 = CameraHelper::Aspect > 0.665f;
    CameraHelper::IsShorterThan16x9 = CameraHelper::Aspect > 0.5635f;
    CameraHelper::IsLongerThan16x9 = CameraHelper::Aspect < 0.5622f;
    CameraHelper::HasNotch = CameraHelper::Aspect < AspectWithNotch;
    CameraHelper::HeightOfCenterPanel = CameraHelper::Height - (HeightOfBottomPanel + HeightOfTopPanel) * CurrentScale;
}

void CameraSizer::ScalebackgroundSprite()
{
    if (!CurrentBackgroundSpriteRenderer) return;
    Camera& camera = *CurrentMainCamera;
    Object& background = CurrentBackgroundSpriteRenderer->GetObject();
    // Makes a picture of BackgroundPixels as high as the view; times the aspect, the same pixels
    // span its width.
    float scale = 2 * camera.orthographicSize * PixelsPerUnit / BackgroundPixels;
    if (BackgroundScaleToFitWidth) scale *= camera.Aspect();
    background.SetLocalScale(scale);
    if (BackgroundScaleToFitWidth && ChangeBackgroundPosition) {
        Vec3 place = background.LocalPosition();
        background.SetLocalPosition({place.x, -(CameraHelper::Height - 16.4f) / 2, place.z});
    }
}

void GamePlayCameraSizer::ScalebackgroundSprite()
{
    if (!BackgroundSpriteRenderer1 || !BackgroundSpriteRenderer2) return;
    Camera& camera = *CurrentMainCamera;
    float scale = 2 * camera.orthographicSize * PixelsPerUnit * camera.Aspect() / BackgroundPixels;
    float half = scale * BackgroundPixels / PixelsPerUnit / 2;
    // The first picture stands on the lower edge of a view centred on 0, and the second right on
    // top of it. With size 8 and aspect 0.5625, half is 4.5, the middles lie at -3.5 and 5.5, and
    // the pictures reach from -8 to 10.
    float y = half - camera.orthographicSize;
    for (auto& picture : {BackgroundSpriteRenderer1, BackgroundSpriteRenderer2}) {
        picture->GetObject().SetLocalScale(scale);
        picture->GetObject().SetPosition({0, y, 10});
        y += 2 * half;
    }
}

}  // namespace game

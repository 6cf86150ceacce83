/*
 * Builds the opening picture from a sky background, rays, two edge pictures and the logo with its
 * shadow, and hands back references to them so that the owner can fade or hide them. The camera
 * passed in must outlive the request only through its Ref, and its view decides where things
 * stand. Edge pictures place themselves in their first frame and again when the view changes.
 */
#include "game/shell/loading/Splash.h"

#include "game/shell/cameras/CameraHelper.h"
#include "game/shell/loading/LoadingLogo.h"
#include "game/shell/screens/Covering.h"

namespace game {

namespace {

/// Keeps a picture as wide as the view at its upper or lower edge.
class EdgePicture : public Component {
public:
    Ref<Camera> camera;
    bool upper = false;

    void FirstFrame() override
    {
        // The picture is in memory only while it is seen.
        auto& picture = *GetObject().Get<SpriteRenderer>();
        // Size and pivot are noted while the sprite is there, because Place may run later when the
        // loading screen has cleared it.
        picture.size = picture.sprite->Size();
        pivot = picture.sprite->pivot.y;
        Place();
        CameraHelper::ViewChanged.Listen(*this, &EdgePicture::Place);
    }

private:
    void Place()
    {
        // Has to come first, as the height below is taken from the object's scale.
        GetObject().Get<Covering>()->Fit();
        auto& picture = *GetObject().Get<SpriteRenderer>();
        float height = picture.size.y * GetObject().LocalScale().y;
        float edge = camera->orthographicSize;
        // With a half view of 10, a height of 4 and a pivot of 0.5, the upper picture stands at 8
        // and the lower at -8, each touching its edge.
        GetObject().SetLocalPosition({0, upper ? edge - (1 - pivot) * height : pivot * height - edge});
    }

    float pivot = 0;
};

SpriteRenderer& AddEdge(Screen& screen, Camera& camera, const char* sprite, bool upper)
{
    auto& picture = screen.Picture(sprite);
    // EdgePicture looks for this component on the same object whenever it places itself.
    auto& covering = picture.GetObject().Add<Covering>();
    covering.camera = camera;
    covering.onlyWidth = true;
    auto& edge = picture.GetObject().Add<EdgePicture>();
    edge.camera = camera;
    edge.upper = upper;
    return picture;
}

}  // namespace

Splash Splash::Build(Screen& screen, Camera& camera)
{
    Splash splash;
    splash.background = screen.Picture("effects/pixel");
    splash.background->color = Theme::GetColor("sky");
    splash.background->GetObject().Add<Covering>().camera = camera;
    splash.rays = screen.Picture("effects/sun_rays", {14, 14});
    splash.rays->SetAlpha(RaysAlpha);
    splash.top = AddEdge(screen, camera, "loading/splash_up", true);
    splash.bottom = AddEdge(screen, camera, "loading/splash_down", false);

    Screen logo = screen.Group({}, "Logo");
    logo.GetObject().Add<LoadingLogo>().CurrentCamera = camera;
    splash.logoShadow = logo.At(0.06f, -0.1f).Picture("loading/logo_shadow");
    splash.logoShadow->SetAlpha(ShadowAlpha);
    splash.logo = logo.Picture("loading/logo");
    return splash;
}

}  // namespace game

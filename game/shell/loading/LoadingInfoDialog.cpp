/*
 * Builds the tip pictures of the loading screen and fits them to its view. Register gives the
 * resources one builder for each tip, so a picture is put together by Build only when its path is
 * asked for. The loading screen then makes an instance, calls Init once the camera has its size,
 * and fades it in and out with Fade. Layout is measured from the view's centre, with the lowest 3
 * units left to the loading text.
 */
#include "game/shell/loading/LoadingInfoDialog.h"

#include <algorithm>
#include <array>

#include "engine/resources/Resources.h"
#include "engine/tween/Tween.h"
#include "game/shell/cameras/CameraHelper.h"
#include "game/shell/screens/Screen.h"

namespace game {

namespace {

/// The strip at the lower edge that the loading text stands on.
constexpr float StripHeight = 3;
constexpr float RaysAlpha = 0.35f;

struct Tip {
    LoadingType type;
    const char *path, *picture, *term;
};

constexpr std::array Tips{
    Tip{LoadingType::Rocket, "Loading/Loading_Rocket", "tips/rocket", "TipRocket"},
    Tip{LoadingType::Bomb, "Loading/Loading_Bomb", "tips/bomb", "TipBomb"},
    Tip{LoadingType::Discoball, "Loading/Loading_Disco", "tips/disco", "TipDisco"},
    Tip{LoadingType::DoubleBomb, "Loading/Loading_DoubleBomb", "tips/double_bomb", "TipDoubleBomb"},
    Tip{LoadingType::DoubleRocket, "Loading/Loading_DoubleRocket", "tips/double_rocket", "TipDoubleRocket"},
    Tip{LoadingType::RocketBomb, "Loading/Loading_RocketBomb", "tips/rocket_bomb", "TipRocketBomb"},
    Tip{LoadingType::RandomRocket, "Loading/Loading_RandomRocket", "tips/random_rocket", "TipRandomRocket"},
    Tip{LoadingType::Pemko, "Loading/Loading_Pemko", "characters/pemko", "TipPemko"},
    Tip{LoadingType::Rudno, "Loading/Loading_Rudno", "characters/rudno", "TipRudno"},
    Tip{LoadingType::Tazlo, "Loading/Loading_Tazlo", "characters/tazlo", "TipTazlo"},
};

void Build(const Tip& tip, Object& object)
{
    auto& info = object.Add<LoadingInfoDialog>();
    Screen screen(object, Layer::Dialogs, 100);
    Screen content = screen.Group({}, "Content");
    info.Content = content.GetObject();
    auto& rays = content.Picture("effects/sun_rays", {12, 12});
    rays.color.a = RaysAlpha;
    // At an even 9 degrees a second a turn ends where it began, so the endless loop shows no jump.
    Tween::Rotate(rays.GetObject(), 360, 40).SetEase(Ease::Linear).SetLoops(-1).SetUnscaled();
    // Stands beside Content, not inside it, so that the scale Init gives the tips leaves its width
    // alone.
    info.BottomSpriteRenderer = screen.Picture("ui/meadow");
    Screen tips = content.Column(6.4f, 0.3f);
    tips.Picture(tip.picture);
    tips.Text(tip.term, "loading", {}, 2);
}

}  // namespace

void LoadingInfoDialog::Register()
{
    // The builder may hold the tip by reference because the table lives as long as the program.
    for (const Tip& tip : Tips)
        Resources::Register(tip.path, [&tip](Object& object) { Build(tip, object); });
}

std::string LoadingInfoDialog::PathOf(LoadingType type)
{
    for (const Tip& tip : Tips)
        if (tip.type == type) return tip.path;
    return "";
}

void LoadingInfoDialog::Init(const Camera& camera)
{
    float height = 2 * camera.orthographicSize, width = height * camera.Aspect();
    if (BackgroundSpriteRenderer) {
        Object& background = BackgroundSpriteRenderer->GetObject();
        if (SingleImage) {
            background.SetLocalScale(width / BackgroundSpriteRenderer->DrawnSize().x);
        } else {
            BackgroundSpriteRenderer->size = {width, height - StripHeight};
            background.SetLocalPosition({0, StripHeight / 2});
        }
    }
    if (BottomSpriteRenderer) {
        // Wider screens see less of its lower part.
        const Vec2 natural = BottomSpriteRenderer->sprite->Size();
        const float drawn = std::max(StripHeight, width * natural.y / natural.x);
        BottomSpriteRenderer->size = {width, drawn};
        // Puts its upper edge at the top of the strip: in a view 20 high, a centred picture 5 high
        // stands at -9.5 and reaches up to -7.
        BottomSpriteRenderer->GetObject().SetLocalPosition({0, StripHeight - (height + drawn) / 2});
    }
    if (Content) {
        constexpr float Filled = 0.94f;
        float scale = CameraHelper::IsIpad ? 0.8f : 1;
        // The tallest column decides. In a view 20 high it may take 0.94 * 17 = 15.98 units, so a
        // column of 20 is scaled to about 0.8; a small one is not enlarged.
        for (Stack* tips : Content->GetAll<Stack>())
            scale = std::min(scale, Filled * (height - StripHeight) / tips->Size().y);
        Content->SetLocalScale(scale);
        Content->SetLocalPosition({0, StripHeight / 2});
    }
}

void LoadingInfoDialog::Fade(float from, float to, float duration)
{
    for (Renderer* part : GetObject().GetAll<Renderer>()) {
        float full = part->GetObject().Name() == "sun_rays" ? RaysAlpha : 1;
        // An earlier fade of this part would otherwise go on writing its alpha against the new
        // one.
        Tween::KillAll(*part);
        part->SetAlpha(from * full);
        Tween::Fade(*part, to * full, duration);
    }
}

}  // namespace game

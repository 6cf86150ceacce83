#include "game/shell/loading/LoadingInfoDialog.h"

#include <array>

#include "engine/files/Resources.h"
#include "engine/tween/Tween.h"
#include "game/shell/cameras/CameraHelper.h"
#include "game/shell/screens/Screen.h"

namespace game {

namespace {

/// The strip at the lower edge that the loading text stands on.
constexpr float StripHeight = 3;

/// What the tip shows: a character, or how many cubes or which pieces make what.
struct Tip {
    LoadingType type;
    const char *path, *term;
    const char* character;
    int cubes;
    std::array<const char*, 2> parts;
    const char* result;
};

constexpr std::array Tips{
    Tip{LoadingType::Rocket, "Loading/Loading_Rocket", "TipRocket", nullptr, 5, {}, "items/rocket_vertical"},
    Tip{LoadingType::Bomb, "Loading/Loading_Bomb", "TipBomb", nullptr, 7, {}, "items/bomb"},
    Tip{LoadingType::Discoball, "Loading/Loading_Disco", "TipDisco", nullptr, 9, {}, "items/disco_blue"},
    Tip{LoadingType::DoubleBomb,
        "Loading/Loading_DoubleBomb",
        "TipDoubleBomb",
        nullptr,
        0,
        {"items/bomb", "items/bomb"},
        "effects/light_burst"},
    Tip{LoadingType::DoubleRocket,
        "Loading/Loading_DoubleRocket",
        "TipDoubleRocket",
        nullptr,
        0,
        {"items/rocket_vertical", "items/rocket_horizontal"},
        "effects/light_burst"},
    Tip{LoadingType::RocketBomb,
        "Loading/Loading_RocketBomb",
        "TipRocketBomb",
        nullptr,
        0,
        {"items/rocket_vertical", "items/bomb"},
        "effects/light_burst"},
    Tip{LoadingType::RandomRocket,
        "Loading/Loading_RandomRocket",
        "TipRandomRocket",
        nullptr,
        0,
        {"items/disco_red", "items/rocket_vertical"},
        "effects/light_burst"},
    Tip{LoadingType::Pemko, "Loading/Loading_Pemko", "TipPemko", "loading/pemko", 0, {}, nullptr},
    Tip{LoadingType::Rudno, "Loading/Loading_Rudno", "TipRudno", "loading/rudno", 0, {}, nullptr},
    Tip{LoadingType::Tazlo, "Loading/Loading_Tazlo", "TipTazlo", "loading/tazlo", 0, {}, nullptr},
};

void ShowCubes(Screen& column, int count)
{
    constexpr std::array Colours{"yellow", "red", "blue", "green", "purple"};
    const char* colour = Colours[std::size_t(count) % Colours.size()];
    for (int left = count; left > 0;) {
        int inRow = std::min(left, count > 5 ? (count + 1) / 2 : count);
        Screen row = column.Row(0);
        for (int i = 0; i < inRow; ++i)
            row.Picture(std::string("items/cube_") + colour);
        left -= inRow;
    }
}

void Build(const Tip& tip, Object& object)
{
    auto& info = object.Add<LoadingInfoDialog>();
    Screen screen(object, Layer::Dialogs, 100);
    info.BottomSpriteRenderer = screen.Picture("effects/pixel");
    info.BottomSpriteRenderer->color = Theme::GetColor("night").WithAlpha(0.75f);

    Screen content = screen.Column(6.4f, 0.45f);
    info.Content = content.GetObject();
    if (tip.character) content.Picture(tip.character);
    if (tip.cubes > 0) ShowCubes(content, tip.cubes);
    if (tip.parts[0]) {
        Screen sum = content.Row(0.3f);
        sum.Picture(tip.parts[0], {1.5f, 1.5f});
        sum.Picture("ui/icon_plus", {0.9f, 0.9f});
        sum.Picture(tip.parts[1], {1.5f, 1.5f});
    }
    if (tip.result) {
        content.Picture("ui/icon_arrow", {0.9f, 0.9f}).GetObject().SetLocalRotation(-90);
        content.Picture(tip.result, {2.2f, 2.2f});
    }
    content.Text(tip.term, "loading", {}, 2);
}

}  // namespace

void LoadingInfoDialog::Register()
{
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
        BottomSpriteRenderer->size = {width, StripHeight};
        BottomSpriteRenderer->GetObject().SetLocalPosition({0, (StripHeight - height) / 2});
    }
    if (Content) {
        if (CameraHelper::IsIpad) Content->SetLocalScale(0.8f);
        Content->SetLocalPosition({0, StripHeight / 2});
    }
}

void LoadingInfoDialog::Fade(float from, float to, float duration)
{
    for (Renderer* part : GetObject().GetAll<Renderer>()) {
        float full = part == BottomSpriteRenderer.Get() ? 0.75f : 1;
        Tween::KillAll(*part);
        part->SetAlpha(from * full);
        Tween::Fade(*part, to * full, duration);
    }
}

}  // namespace game

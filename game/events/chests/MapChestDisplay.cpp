/*
 * Builds a chest icon for the map and animates it. AddTo creates the glow, the tappable chest and
 * both labels and leaves references to the moving parts in the component; ChangeState and PlayHit
 * then switch and tween those parts. Both clear the running animations through ResetOpenAnimations
 * before starting new ones, because the waiting glow and the hit move the same two targets,
 * OuterGlow and Chest.
 */
#include "game/events/chests/MapChestDisplay.h"

#include "engine/input/Collider.h"
#include "engine/tween/Tween.h"
#include "game/events/chests/ChestModel.h"
#include "game/shell/effects/Emitter.h"

namespace game {

namespace {

constexpr float ChestSize = 0.43f, Floor = -0.5f, LabelHeight = -0.78f;
constexpr Vec2 Label{2, 0.56f};

ParticleSystem& AddSparks(Object& parent, int count, float speed)
{
    return AddEmitter(parent,
                      {.Pictures = {"effects/star", "effects/sparkle"},
                       .Count = count,
                       .Lifetime = {0.4f, 0.9f},
                       .Speed = {speed / 3, speed},
                       .Size = {0.15f, 0.4f},
                       .Rotation = 0,
                       .Radius = 0.6f,
                       .Drag = 2,
                       .Colors = {Color::Rgb(0xFFE27A), White},
                       .SizeOverLife = {1, 0.2f}},
                      Layer::Map, 100);
}

}  // namespace

MapChestDisplay& MapChestDisplay::AddTo(Object& icon, ChestKind kind, std::function<void()> onClick)
{
    auto& display = icon.Add<MapChestDisplay>();
    Screen screen(icon, Layer::Map);
    auto& glow = screen.At(0, 0.2f).Picture("effects/light_burst", {4, 4});
    glow.effect.additive = 0.7f;
    glow.GetObject().SetActive(false);
    display.OuterGlow = glow;

    auto& button = screen.At(0, Floor).PictureButton("map/crown_shadow", std::move(onClick), {1.9f, 0.3f});
    button.GetObject().SetName(kind == ChestKind::Star ? "StarChest" : "LevelChest");
    // The picture is just a flat shadow, so the touch area is enlarged to take in the chest above
    // it: from 0.55 below the button to 1.95 above.
    auto& touched = *button.GetObject().Get<Collider>();
    touched.size = {2.1f, 2.5f};
    touched.offset = {0, 0.7f};
    Screen parts = screen.On(button.GetObject());
    // Tweens scale this group around 1, while the model inside keeps ChestSize. That is why a
    // reset to 1 doesn't lose the chest's real size.
    Screen chest = parts.At(0, 0).Group({}, "Place");
    display.Chest = chest.GetObject();
    ChestModel::AddTo(chest, kind).GetObject().SetLocalScale(ChestSize);
    auto& flash = chest.At(0, 0.7f).Picture("effects/glow", {2.4f, 2.4f});
    flash.color = White.WithAlpha(0);
    display.FlashSprite = flash;

    // These parts hang on the button, which already sits at Floor. -0.78 minus -0.5 gives -0.28
    // here, which is LabelHeight on the icon.
    Screen collect = parts.At(0, LabelHeight - Floor).Group(Label, "Collect");
    collect.At(0, 0).Picture("map/capsule", Label);
    display.CollectContainer = collect.GetObject();
    Screen open = parts.At(0, LabelHeight - Floor).Group(Label, "Open");
    open.At(0, 0).Picture("ui/button_green", {1.8f, 0.8f});
    open.At(0, 0.04f).Text("Open", "number", {1.5f, 0.5f});
    display.OpenContent = open.GetObject();
    display.OpenContent->SetActive(false);
    display.OpenParticle = AddSparks(icon, 40, 7);
    display.HitParticle = AddSparks(icon, 12, 3.5f);
    Renderer::MarkDecoration(icon);
    return display;
}

void MapChestDisplay::ChangeState(MapChestState state)
{
    // Stores the new state and compares the old one, so a repeated call leaves a running glow
    // undisturbed.
    if (std::exchange(currentState, state) == state) return;
    ResetOpenAnimations();
    bool isOpen = state == MapChestState::Open;
    OpenContent->SetActive(isOpen);
    CollectContainer->SetActive(!isOpen);
    if (isOpen) PlayGlowAnimation();
}

void MapChestDisplay::ResetOpenAnimations()
{
    // The tweens go first; otherwise they would overwrite the resting values set below.
    Tween::KillAll(*OuterGlow);
    Tween::KillAll(*Chest);
    OuterGlow->GetObject().SetActive(false);
    Chest->SetLocalScale(1);
}

void MapChestDisplay::PlayGlowAnimation()
{
    constexpr float Seconds = 0.6f;
    OuterGlow->GetObject().SetActive(true);
    OuterGlow->SetAlpha(1);
    // Both tweens loop without end and share one duration, so the light (1 to 0.4) and the chest
    // (1 to 0.9) pulse together until they are killed.
    Tween::Fade(*OuterGlow, 0.4f, Seconds).SetEase(Ease::OutSine).SetLoops(-1, Loop::BackAndForth);
    Tween::Scale(*Chest, 0.9f, Seconds).SetEase(Ease::OutSine).SetLoops(-1, Loop::BackAndForth);
}

void MapChestDisplay::PlayHit()
{
    ResetOpenAnimations();
    HitParticle->Play();
    // ResetOpenAnimations doesn't touch the flash. Without this, hits in quick succession would
    // leave several fades working on it.
    Tween::KillAll(*FlashSprite);
    FlashSprite->SetAlpha(0.6f);
    Tween::Fade(*FlashSprite, 0, 0.3f);
    OuterGlow->GetObject().SetActive(true);
    OuterGlow->SetAlpha(1);
    Tween::Fade(*OuterGlow, 0, 0.35f);
    Tween::PunchScale(*Chest, {0.12f, -0.12f}, 0.25f, 2);
}

}  // namespace game

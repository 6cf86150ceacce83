/*
 * Makes an egg of two layers that takes on a colour with the first hit and then gives way only to
 * matches of that colour. InformToBeExplodedByMatch can store the colour of the match beforehand;
 * if none is set when DecreaseLayerCount runs, DrawColor picks one from the level. A short
 * animation follows, in which a blur stands in for the egg, takes the colour and gives way to it
 * again. All of this hangs on `color`, where None means not yet painted.
 */
#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "game/board/falls/ItemGroup.h"
#include "game/core/logging/LogManager.h"
#include "game/items/Kinds.h"
#include "game/items/mechanics/LayeredItem.h"
#include "game/levelfile/tiles/TiledToItemType.h"
#include "game/playscreen/effects/EffectParts.h"
#include "game/playscreen/effects/ParticlePool.h"
#include "game/playscreen/effects/players/TintedParticlePlayers.h"

namespace game {

namespace {

/// The first hit gives it a colour: that of the group beside it, or else one of the level's. Then only groups of that
/// colour break it.
class EasterEggItem : public LayeredItem {
public:
    bool CanExplodeDueToExplodeInNeigbour(MatchType by) const override;
    void InformToBeExplodedByMatch(MatchType by) override;
    void RemoveAllLayers() override;
    void ChangeSorting(Sorting sorting) override;

    /// Seen in its place while it takes its colour; the lines are its children.
    Ref<SpriteRenderer> BlurSpriteRenderer, EggLinesRenderer, EggLinesRenderer2;

protected:
    void DecreaseLayerCount() override;

private:
    MatchType DrawColor() const;
    void PlayTransformationAnimation();
    void ShowBlur(bool on);
    void PlayPaintedEffect() const;
};

// The painted effect starts at 0.15 s and the blur goes at 0.27 s, so the effect is already
// playing for 0.12 s when the egg comes back.
constexpr float BlurSeconds = 0.27f, PaintedDelay = 0.15f;
/// By `MatchType`.
constexpr Color BlurColors[MatchColorCount] = {Color::Rgb(0xFFE806), Color::Rgb(0xFF3636), Color::Rgb(0xA4FFFF),
                                               Color::Rgb(0x13EE54), Color::Rgb(0xDB54FF), Color::Rgb(0xFFA307)};

SpriteRenderer& AddPart(Object& parent, std::string name, std::string_view picture)
{
    return Object::Create(std::move(name), &parent).Add<SpriteRenderer>(Sprites::Get(picture), Layer::Mechanics);
}

const Template EasterEggTemplate("EasterEgg", [](Object& object) {
    auto& egg = object.Add<EasterEggItem>();
    egg.BlurSpriteRenderer = AddPart(AddShape(egg), "Blur", "items/egg_blur");
    AddShadow(egg);
    // Both line sprites hang on the blur, so switching this one object shows or hides all three.
    Object& blur = egg.BlurSpriteRenderer->GetObject();
    egg.EggLinesRenderer = AddPart(blur, "Lines", "items/egg_lines");
    egg.EggLinesRenderer->GetObject().SetLocalPosition({0, -0.32f});
    egg.EggLinesRenderer2 = AddPart(blur, "Lines", "items/egg_lines");
    egg.EggLinesRenderer2->flipX = true;
    blur.SetActive(false);
});
const Template Painted = TintedEffect<EasterEggExplosionParticle>(
    "EasterEggPainted", {Flash(2, 0.3f, White), Wave(1.9f, 0.3f, White), Smoke(6, White), Sparkles(10, {})});
const Template Burst = TintedEffect<EasterEggExplosionParticle>(
    "EasterEggBurst", {Flash(1.6f, 0.2f, White), Chips(14, {}), Chips(4, {White}), Sparkles(5, {White})});

}  // namespace

// The layer that goes last is listed first: the first hit takes the plain egg, the second the
// coloured one. Painted belongs to no layer, so it is named under Particles.
const ItemKind kinds::EasterEgg{
    .Type = ItemType::EasterEgg,
    .GoalPicture = "goals/egg",
    .GoalPictureScale = 1.15f,
    .Traits = {.Score = 500, .CastsShadow = true},
    .Layers = {{"items/egg_*", {AudioTag::EasterEggExplode}, &Burst}, {"items/egg", {AudioTag::EasterEggTransform}}},
    .Resources = {.Prefab = &EasterEggTemplate, .Particles = {&Painted}},
};

bool EasterEggItem::CanExplodeDueToExplodeInNeigbour(MatchType by) const
{
    return color == MatchType::None || color == by;
}

void EasterEggItem::InformToBeExplodedByMatch(MatchType by)
{
    // The first colour stays: a match is ignored once the egg has one, and also when LatestExplode
    // is the current frame.
    if (color == MatchType::None && LatestExplode != Clock::Frame()) color = by;
}

void EasterEggItem::DecreaseLayerCount()
{
    // Has to come before the animation, which uses the colour as an index into BlurColors.
    if (color == MatchType::None) color = DrawColor();
    LayeredItem::DecreaseLayerCount();
    PlayTransformationAnimation();
}

void EasterEggItem::PlayTransformationAnimation()
{
    ShowBlur(true);
    LifeRef<EasterEggItem> self(this);
    Sequence change(*this);
    // The tint and both moves of the lines start at 0 and last equally long, so they run side by
    // side and the sequence ends with them.
    change.Insert(0, Tween::Tint(*BlurSpriteRenderer, BlurColors[int(color)], BlurSeconds));
    for (auto& lines : {EggLinesRenderer, EggLinesRenderer2})
        change.Insert(0, Tween::LocalMoveY(lines->GetObject(), 0.25f, BlurSeconds).SetRelative());
    change.Call(PaintedDelay, [self] { self->PlayPaintedEffect(); });
    change.OnComplete([self] { self->ShowBlur(false); });
}

void EasterEggItem::ShowBlur(bool on)
{
    BlurSpriteRenderer->GetObject().SetActive(on);
    // The egg's own sprite is hidden by its alpha alone, so its object stays active while the blur
    // takes its place.
    CurrentSpriteRenderer->SetAlpha(on ? 0 : 1);
}

void EasterEggItem::PlayPaintedEffect() const
{
    // The cast relies on Painted being a tinted effect; a plain one must not take its place here.
    // A null result stays null through the cast and ends the method below.
    auto* effect =
        static_cast<TintedParticlePlayer*>(ParticlePool::PlayParticle(Painted, GetObject().Position(), false));
    if (!effect) return;
    // Comes before Play, so that the particles start out in the egg's colour.
    effect->SetColor(color);
    effect->Play();
}

void EasterEggItem::ChangeSorting(Sorting sorting)
{
    LayeredItem::ChangeSorting(sorting);
    // One above the egg and the lines one above the blur, or the blur would cover them.
    sorting.ApplyTo(*BlurSpriteRenderer, 1);
    sorting.ApplyTo(*EggLinesRenderer, 2);
    sorting.ApplyTo(*EggLinesRenderer2, 2);
}

void EasterEggItem::RemoveAllLayers()
{
    LayeredItem::RemoveAllLayers();
    // Draws from all match colours, whether or not the level uses them, while DrawColor goes by
    // the level.
    if (color == MatchType::None) color = MatchType(Random::Range(0, MatchColorCount));
}

// Tries a random type from Group1, then a random one of the level's match types, and settles for
// Blue if there are none. Without Group1 it logs an error and returns Blue at once, without a look
// at the match types.
MatchType EasterEggItem::DrawColor() const
{
    auto group = CurrentLevel->CurrentItemGroups.find(GroupId::Group1);
    if (group == CurrentLevel->CurrentItemGroups.end()) {
        LogManager::Error(LogTags::EasterEgg, "Can not find a match from Group!");
        return MatchType::Blue;
    }
    MatchType drawn = TiledToItemType::AsMatchType(group->second->GetRandomItemType());
    if (drawn != MatchType::None) return drawn;
    const auto& inPlay = CurrentLevel->MatchTypes;  // the group drops other pieces, too
    // An empty set has to be caught first, as there would be no element to step to.
    return inPlay.empty() ? MatchType::Blue : *std::next(inPlay.begin(), Random::Range(0, int(inPlay.size())));
}

}  // namespace game

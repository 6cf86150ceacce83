/*
 * Defines the potion, an item whose colour moves on through the level's list. It registers with
 * the level as explosion-aware; ExplosionOccured then takes the next colour and fades the new
 * picture in on a second sprite, Next, which hands it to the main sprite when the tween is killed.
 * The colour and its index in the list belong together, and UpdateView brings both and the picture
 * back in line without a fade.
 */
#include "engine/core/Random.h"
#include "game/items/Kinds.h"
#include "game/items/mechanics/LayeredItem.h"
#include "game/levelfile/tiles/TiledToItemType.h"
#include "game/playscreen/effects/EffectParts.h"
#include "game/playscreen/effects/ParticlePool.h"
#include "game/playscreen/effects/players/TintedParticlePlayers.h"

namespace game {

namespace {

constexpr float TransformSeconds = 0.5f;

/// Takes the next colour of the level after every turn; only a group of its colour, or a blast, breaks it.
class PotionItem : public LayeredItem, public IExplodeAware {
public:
    Ref<SpriteRenderer> Next;  ///< fades in over the old colour; set by the template

    void Setup(const ItemDescription& description) override;
    void OnItemCreated(Level& level) override;
    void UpdateView() override;
    void ExplosionOccured(int movesLeft) override;
    void OnFallEnded() override;
    void ChangeSorting(Sorting sorting) override;

private:
    SpriteRef Picture() const;
    void PlayTransformAnimation();

    int index = 0;  // in the level's list of colours
    Tween transforming;
};

const Template PotionTemplate("Potion", [](Object& object) {
    auto& potion = object.Add<PotionItem>();
    Object& shape = AddShape(potion);
    AddShadow(potion);
    potion.Next = Object::Create("Next", &shape).Add<SpriteRenderer>(nullptr, Layer::Mechanics);
    potion.Next->SetEnabled(false);
});
const Template Changes = TintedEffect<PotionParticlePlayer>(
    "PotionChanges", {Sparkles(4, {}), Chips(2, {}, {"effects/bubble"}), Flash(1.3f, 0.3f, White)});
const Template Burst = TintedEffect<PotionParticlePlayer>(
    "PotionBurst", {Flash(1.8f, 0.2f, White), Blobs(12, {}), GlassChips(6, {White}), Smoke(5, White)});

void PotionItem::Setup(const ItemDescription& description)
{
    LayeredItem::Setup(description);
    color = TiledToItemType::ColorOf(description.TiledEditorId);
}

void PotionItem::OnItemCreated(Level& level)
{
    LayeredItem::OnItemCreated(level);
    level.ExplodeAwareItem.push_back(*this);
    UpdateView();
}

void PotionItem::UpdateView()
{
    // A negative index means that the level's list lacks this colour, so a random one replaces it.
    index = CurrentLevel->GetPotionMatchTypeIndex(color);
    if (index < 0) color = CurrentLevel->GetRandomMatchType(index);
    // The kill handler copies Next's picture to the main sprite, so the tween has to be killed
    // before the right picture is set below.
    transforming.Kill();
    Next->SetEnabled(false);
    CurrentSpriteRenderer->sprite = Picture();
}

SpriteRef PotionItem::Picture() const
{
    // Without a colour it shows the empty potion; otherwise the layer's picture name is combined
    // with the colour.
    return PictureOf(color == MatchType::None ? Kind->Resources.Sprites[0] : Kind->Layers[0].Picture, color);
}

void PotionItem::ExplosionOccured(int)
{
    // While an item lies on its cell the potion skips the change. This has to come before
    // GetNextMatchType is asked.
    if (const Cell* cell = CurrentCell(); cell && cell->HasCellItem()) return;
    MatchType before = std::exchange(color, CurrentLevel->GetNextMatchType(index));
    // If the next colour is the same as the old one, nothing fades and no sound plays.
    if (color != before) PlayTransformAnimation();
}

void PotionItem::PlayTransformAnimation()
{
    // Ends a fade that still runs, so that its handler hands over the previous picture before Next
    // gets the new one.
    transforming.Kill();
    Next->sprite = Picture();
    Next->SetAlpha(0);
    Next->SetEnabled(true);
    // The potion can be gone before the tween is, so the handler holds a life reference and tests
    // it before touching the sprites.
    transforming = Tween::Fade(*Next, 1, TransformSeconds).OnKill([self = LifeRef<PotionItem>(this)] {
        if (!self) return;
        self->CurrentSpriteRenderer->sprite = self->Next->sprite;
        self->Next->SetEnabled(false);
    });
    const auto& sounds = Kind->Resources.AudioClips;
    sounds[std::size_t(Random::Range(0, int(sounds.size())))].Play();
    auto* sparks =
        dynamic_cast<TintedParticlePlayer*>(ParticlePool::PlayParticle(*Kind->Resources.Particles[0], *this, false));
    // Null when no player came or when it is of another class. The colour has changed by then;
    // only the sparks are missing.
    if (!sparks) return;
    // The colour goes in before Play, so that the sparks start in the new one.
    sparks->SetColor(color);
    sparks->Play();
}

void PotionItem::OnFallEnded()
{
    LayeredItem::OnFallEnded();
    static constexpr float Tips[] = {9, -7, 12};
    Rock(*RelativeContainer, Tips[Random::Range(0, int(std::size(Tips)))], 0.1f);
}

void PotionItem::ChangeSorting(Sorting sorting)
{
    LayeredItem::ChangeSorting(sorting);
    // One step above the main sprite, or the fade would be hidden behind it.
    sorting.ApplyTo(*Next, 1);
}

}  // namespace

const ItemKind kinds::Potion{
    .Type = ItemType::Potion,
    .GoalPicture = "goals/potion",
    .Traits = {.Score = 500, .HurtByMatches = Matches::OwnColor, .CastsShadow = true},
    .Layers = {{"items/potion_*", {AudioTag::ItemPotionExplode}, &Burst}},
    .Resources = {.Prefab = &PotionTemplate,
                  .Particles = {&Changes},
                  .AudioClips = {{AudioTag::ItemPotionTranform},
                                 {AudioTag::ItemPotionTranform, "ItemPotionTranform_2"},
                                 {AudioTag::ItemPotionTranform, "ItemPotionTranform_3"}},
                  .Sprites = {"items/potion_empty"}},
};

}  // namespace game

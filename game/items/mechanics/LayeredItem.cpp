/*
 * Keeps a count of the layers left and derives picture, sound and effect from the outermost of
 * them. A hit that the base class accepts takes one layer off and leaves the item standing, until
 * the last layer lets it explode. Since everything is looked up through the count, the order of
 * playing, counting down and redrawing matters.
 */
#include "game/items/mechanics/LayeredItem.h"

#include <algorithm>

#include "game/levelfile/tiles/TiledToItemType.h"
#include "game/playscreen/effects/ParticlePool.h"
#include "game/playscreen/effects/players/TintedParticlePlayers.h"

namespace game {

void LayeredItem::Setup(const ItemDescription& description)
{
    int all = int(Kind->Layers.size()), ofTile = TiledToItemType::LayersOf(description.TiledEditorId);
    // With three layers in the kind, a tile asking for two gets two, one asking for five gets
    // three, and one that gives no number gets all three.
    LayerCount = ofTile > 0 ? std::min(ofTile, all) : all;
    color = TiledToItemType::ColorOf(description.TiledEditorId);
    // A kind hurt by its own colour needs one to compare with, so blue stands in when the tile
    // names none.
    if (color == MatchType::None && Kind->Traits.HurtByMatches == Matches::OwnColor) color = MatchType::Blue;
    ShowLayer();
}

const ItemLayer* LayeredItem::Outermost() const
{
    // Layers are stored from the innermost outwards: a count of 3 means Layers[2]. Null when the
    // count is out of range, as for a kind without layers.
    return LayerCount >= 1 && LayerCount <= int(Kind->Layers.size()) ? &Kind->Layers[LayerCount - 1] : nullptr;
}

ItemLook LayeredItem::GetLook() const
{
    const ItemLayer* layer = Outermost();
    // A '*' in the picture's name marks a coloured layer; others report no colour even if the item
    // has one.
    const bool isColored = layer && layer->Picture.find('*') != layer->Picture.npos && color != MatchType::None;
    return {.Colors = isColored ? std::vector{color} : std::vector<MatchType>()};
}

void LayeredItem::ShowLayer()
{
    const ItemLayer* layer = Outermost();
    if (layer && CurrentSpriteRenderer) CurrentSpriteRenderer->sprite = PictureOf(layer->Picture, color);
}

void LayeredItem::PlaySoundOfLayer() const
{
    if (const ItemLayer* layer = Outermost()) layer->Sound.Play();
}

ParticlePlayer* LayeredItem::PlayEffectOfLayer() const
{
    const ItemLayer* layer = Outermost();
    if (!layer || !layer->Effect) return nullptr;
    ParticlePlayer* effect = ParticlePool::PlayParticle(*layer->Effect, GetObject().Position(), false);
    // The colour is set before Play starts the effect.
    if (auto* tinted = dynamic_cast<TintedParticlePlayer*>(effect)) tinted->SetColor(color);
    if (effect) effect->Play();
    return effect;
}

bool LayeredItem::TryExplode(bool forceSameFrame)
{
    if (!Item::TryExplode(forceSameFrame)) return false;
    // The last layer is not counted down, so the sound and effect of the explosion still find it.
    // RemoveAllLayers relies on this by setting the count to 1.
    if (LayerCount <= 1) return true;
    DecreaseLayerCount();
    // False although the hit took a layer, because the item itself stays.
    return false;
}

void LayeredItem::DecreaseLayerCount()
{
    // Both must run before the count drops, or they would play for the layer beneath.
    PlaySoundOfLayer();
    PlayEffectOfLayer();
    --LayerCount;
    UncoverLayer();
}

void LayeredItem::UncoverLayer()
{
    ShowLayer();
    if (CurrentSpriteRenderer) Tween::PunchScale(CurrentSpriteRenderer->GetObject(), {0.12f, 0.12f}, 0.3f, 4);
}

void LayeredItem::StayInFront(int order, float seconds)
{
    // The given order replaces the current one, while the sorting layer stays.
    ChangeSorting({GetSorting().LayerId, order});
    Tween::After(seconds, [self = LifeRef<LayeredItem>(this)] { self->OnCellChanged(); }, this);
}

void LayeredItem::PlayExplodeAudio()
{
    PlaySoundOfLayer();
}

void LayeredItem::PlayOnExplodeStartedAnimation()
{
    PlayEffectOfLayer();
}

}  // namespace game

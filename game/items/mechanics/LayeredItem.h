#pragma once
#include "game/items/base/ItemParts.h"

namespace game {

class ParticlePlayer;

/// An obstacle that breaks layer by layer. Its kind lists the layers and says who hurts it: most need no class of their
/// own. Tiles may give it a colour, and fewer layers than the kind has.
class LayeredItem : public SpriteBasedItem {
public:
    int LayerCount = 1;

    void Setup(const ItemDescription& description) override;
    MatchType GetWeakColor() const override { return color; }
    ItemLook GetLook() const override;
    bool TryExplode(bool forceSameFrame) override;
    int GetLayerCount() const override { return LayerCount; }
    void RemoveAllLayers() override { LayerCount = 1; }
    void PlayExplodeAudio() override;
    void PlayOnExplodeStartedAnimation() override;

protected:
    /// The outermost layer goes, and the next one shows.
    virtual void DecreaseLayerCount();
    /// The picture of the outermost layer.
    void ShowLayer();
    /// The same, with a jolt.
    void UncoverLayer();
    /// Covers its neighbours for a while, and then takes its place in the row again.
    void StayInFront(int order, float seconds);
    /// Heard and seen when the outermost layer goes.
    void PlaySoundOfLayer() const;
    ParticlePlayer* PlayEffectOfLayer() const;

    MatchType color = MatchType::None;

private:
    const ItemLayer* Outermost() const;
};

/// For a kind of such items: its picture, and a shadow if it casts one.
template <class T = LayeredItem>
Template LayeredItemTemplate(std::string name, const ItemKind& kind)
{
    return Template(std::move(name), [&kind](Object& object) {
        T& item = object.Add<T>();
        AddShape(item);
        if (kind.Traits.CastsShadow) AddShadow(item);
    });
}

}  // namespace game

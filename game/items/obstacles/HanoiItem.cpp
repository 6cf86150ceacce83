/*
 * Builds a tower of four rings, one to a layer, where each layer names the effect that throws its
 * ring off. Ring is the common recipe for the flying ring, and the effects in Rings vary its
 * picture, width and sparkles. The kind lists the layers from the last to go up to the first, so a
 * hit on a full tower plays HanoiRing4 and the final one HanoiBurst. DecreaseLayerCount adds the
 * sway.
 */
#include "game/items/Kinds.h"
#include "game/items/mechanics/LayeredItem.h"
#include "game/playscreen/effects/EffectParts.h"
#include "game/shell/audio/AudioManager.h"

namespace game {

namespace {

/// A tower of rings; each hit throws off the highest.
class HanoiItem : public LayeredItem {
protected:
    void DecreaseLayerCount() override;

private:
    Tween sway;
};

/// Spins up to either side and falls out of sight.
Emitter Ring(std::string_view picture, float width)
{
    // A ring thrown straight up at 6 turns round after 6 / 18 = 0.33 s and is back at its starting
    // height after 0.67 s, which leaves the rest of its 0.9 s for the fall below it.
    return {.Pictures = {picture},
            .Count = 1,
            .Lifetime = 0.9f,
            .Speed = {6, 7.5f},
            .Size = width,
            .Rotation = 0,
            .Spin = {-420, 420},
            .Direction = 90,
            .DirectionSpread = 28,
            .Gravity = 18,
            .AlphaOverLife = {1, 1, 1, 0},
            .Order = 4};
}

const Template HanoiTemplate = LayeredItemTemplate<HanoiItem>("Hanoi", kinds::Hanoi);
const Template Rings[] = {
    Effect("HanoiBurst", {Flash(1.8f, 0.2f, White), Ring("items/hanoi_ring_1", 0.94f),
                          WoodChips(9, {Color::Rgb(0xEFAA5C), Color::Rgb(0xC9783A)}), Sparkles(6, {White})}),
    Effect("HanoiRing2", {Ring("items/hanoi_ring_2", 0.78f), Sparkles(5, {White, Color::Rgb(0x74CBFF)})}),
    Effect("HanoiRing3", {Ring("items/hanoi_ring_3", 0.62f), Sparkles(5, {White, Color::Rgb(0xFFE873)})}),
    Effect("HanoiRing4", {Ring("items/hanoi_ring_4", 0.46f), Sparkles(5, {White, Color::Rgb(0xFF8B7C)})}),
};

}  // namespace

const ItemKind kinds::Hanoi{
    .Type = ItemType::Hanoi,
    .GoalPicture = "goals/hanoi_4",
    .Traits =
        {.Score = 500, .HurtByMatches = Matches::AnyColor, .Falls = false, .Tappable = false, .TakesShadow = true},
    .Layers = {{"items/hanoi_1", {AudioTag::ItemHanoiExplode}, &Rings[0]},
               {"items/hanoi_2", {AudioTag::ItemHanoiTransform}, &Rings[1]},
               {"items/hanoi_3", {AudioTag::ItemHanoiTransform}, &Rings[2]},
               {"items/hanoi_4", {AudioTag::ItemHanoiTransform}, &Rings[3]}},
    .Resources = {.Prefab = &HanoiTemplate},
};

void HanoiItem::DecreaseLayerCount()
{
    LayeredItem::DecreaseLayerCount();
    AudioManager::FilterQueue(AudioTag::ClassicExplode);  // its own sound is enough
    // Towers side by side sway differently.
    static constexpr float Sways[] = {9, -9, 4};
    // Neighbouring cells differ by 1 in X + Y and so get different entries: X 2 and Y 3 give 5 % 3
    // = 2, which is 4 degrees, and the next cell to the right gives 0, which is 9. The tower has
    // to stand in a cell here.
    float degrees = Sways[(CurrentCell()->X + CurrentCell()->Y) % 3];
    // Stops a sway that is still running from the hit before, or two would turn the same container
    // at once.
    sway.Kill();
    Sequence swinging(*RelativeContainer);
    // Four swings of 0.1 s that die away: 9, -5.4, 2.7 and 0 degrees, so that the tower ends
    // upright.
    for (float angle : {degrees, -0.6f * degrees, 0.3f * degrees, 0.f})
        swinging.Append(Tween::Rotate(*RelativeContainer, angle, 0.1f).SetEase(Ease::InOutSine));
    sway = swinging;
}

}  // namespace game

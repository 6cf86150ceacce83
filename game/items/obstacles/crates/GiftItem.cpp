/*
 * Describes a wrapped box that holds still and, once unwrapped, becomes a snow globe that can
 * fall. LayerCount decides the stage: at 2 it is the box, at 1 the globe. Unwrapping, landing and
 * a wrong move end in ShakeSnow, which wakes the snow object that the template leaves inactive.
 */
#include "game/board/falls/FallManager.h"
#include "game/core/PerStart.h"
#include "game/items/Kinds.h"
#include "game/items/mechanics/LayeredItem.h"
#include "game/playscreen/animations/FallListener.h"
#include "game/playscreen/effects/EffectParts.h"
#include "game/playscreen/effects/ParticlePool.h"
#include "game/playscreen/effects/players/SnowParticlePlayer.h"

namespace game {

namespace {

/// A box that stays where it is, until the first hit unwraps the snow globe in it: that one falls.
class GiftItem : public LayeredItem {
public:
    Ref<SnowParticlePlayer> Snow;  ///< set by the template

    bool CanFall() const override { return LayerCount == 1; }
    void OnFallEnded() override;
    void PlayWrongMove() override;
    void ChangeSorting(Sorting sorting) override;

protected:
    void DecreaseLayerCount() override;

private:
    void ShakeSnow();

    Tween bounce;
};

constexpr Color Paper = Color::Rgb(0x26C2B4), Ribbon = Color::Rgb(0xFF4B4B), Glass = Color::Rgb(0xBDEBFF);

// Put together by hand, with a landing animation of its own and a snow object under the shape,
// where it moves along with the globe.
const Template GiftTemplate("Gift", [](Object& object) {
    auto& gift = object.Add<GiftItem>();
    Object& shape = AddShape(gift);
    LandAs<GiftSquashAndStretchOnFall>(gift);
    Object& globe = Object::Create("Snow", &shape);
    globe.SetLocalPosition({0, 0.08f});
    gift.Snow = globe.Add<SnowParticlePlayer>();
    gift.Snow->Reference = Sprites::Get("effects/snow");
    gift.Snow->Count = 14;
    gift.Snow->Radius = 0.38f;
    globe.SetActive(false);
});
const Template Unwrapped =
    Effect("GiftUnwrapped",
           {Flash(1.8f, 0.2f, White), Chips(12, {Paper, Ribbon, White}, {"effects/confetti_1", "effects/confetti_2"}),
            Sparkles(6, {White})});
const Template Burst = Effect("SnowGlobeBurst", {Flash(1.8f, 0.2f, White), Wave(1.8f, 0.3f, Glass),
                                                 GlassChips(11, {Glass, White, Ribbon}), Smoke(6, White)});

}  // namespace

const ItemKind kinds::Gift{
    .Type = ItemType::Gift,
    .GoalPicture = "goals/gift",
    .Traits = {.Score = 500, .HurtByMatches = Matches::AnyColor, .TakesShadow = true},
    .Layers = {{"items/snow_globe", {AudioTag::ItemGiftExplode}, &Burst},
               {"items/gift", {AudioTag::ItemGiftTransform}, &Unwrapped}},
    .Resources = {.Prefab = &GiftTemplate},
};

void GiftItem::DecreaseLayerCount()
{
    // The layer has to go first: CanFall and ShakeSnow both look at LayerCount, and the falls are
    // started because the box may fall from now on.
    LayeredItem::DecreaseLayerCount();
    FallManager::StartRunning();
    ShakeSnow();
}

void GiftItem::ShakeSnow()
{
    if (LayerCount > 1 || !ParticlePool::ShowsEffects) return;
    Snow->GetObject().SetActive(true);
    Snow->Init();
    // Passes the present sorting through again, so that the snow just set up gets its order too.
    ChangeSorting(GetSorting());
    Snow->Shake();
}

void GiftItem::OnFallEnded()
{
    LayeredItem::OnFallEnded();
    static PerStart<int> landed = 0;  // one after the other tips over differently
    static constexpr float Tips[] = {7, -9, 5, -6, 10};
    // Two rocks at once would pull the same container to different angles.
    bounce.Kill();
    // The counter is raised before use, so from 0 the tips run -9, 5, -6, 10, 7 and round again.
    // The gifts share it.
    bounce = Rock(*RelativeContainer, Tips[++landed % std::size(Tips)], 0.09f);
    ShakeSnow();
}

void GiftItem::PlayWrongMove()
{
    LayeredItem::PlayWrongMove();
    ShakeSnow();
}

void GiftItem::ChangeSorting(Sorting sorting)
{
    LayeredItem::ChangeSorting(sorting);
    Snow->UpdateSorting({sorting.LayerId, sorting.Order + 15});
}

}  // namespace game

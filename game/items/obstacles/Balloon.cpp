/*
 * Sets up two kinds of balloon that share one item class and one builder, and differ in their
 * effects and traits. MakeBalloon puts the object together, and the ItemKind tables join its
 * templates to pictures, sounds and bursts. Matches of any colour hurt the plain balloon, but only
 * those of its own colour hurt the coloured one, which can be neither tapped nor hurt by disco
 * balls.
 */
#include "game/items/Kinds.h"
#include "game/items/mechanics/LayeredItem.h"
#include "game/playscreen/animations/FallListener.h"
#include "game/playscreen/effects/EffectParts.h"
#include "game/playscreen/effects/players/TintedParticlePlayers.h"

namespace game {

namespace {

constexpr Color Pink = Color::Rgb(0xFF7FBE);

/// Gives way when something lands on it.
class BalloonItem : public LayeredItem {
public:
    void ReactToUpperFall() override
    {
        if (FallListener) FallListener->EndFall(-1);
    }
    void BringToFront() override { ChangeSorting({GetSorting().LayerId, GetSorting().Order + 120}); }
    // The raise of 120 is not subtracted again; the handler for a changed cell runs instead.
    void SendToBack() override { OnCellChanged(); }
};

void MakeBalloon(Object& object)
{
    auto& balloon = object.Add<BalloonItem>();
    AddShape(balloon);
    LandAs<BalloonSquashAndStretchOnFall>(balloon);
    AddShadow(balloon);
}

// Each kind needs a template of its own, though both are built alike.
const Template BalloonTemplate("Balloon", MakeBalloon), ColoredBalloonTemplate("ColoredBalloon", MakeBalloon);
const Template Pop =
    Effect("BalloonPop", {Flash(1.6f, 0.15f, White), Wave(1.7f, 0.25f, Pink), Scraps(9, {Pink, Color::Rgb(0xFF4FA2)})});
// Unlike in Pop, the wave is white and the scraps name no colours, since this effect is tinted by
// its player.
const Template ColoredPop = TintedEffect<ColoredBalloonParticlePlayer>(
    "ColoredBalloonPop", {Flash(1.6f, 0.15f, White), Wave(1.7f, 0.25f, White), Scraps(10, {}), Sparkles(4, {White})});

}  // namespace

const ItemKind kinds::Balloon{
    .Type = ItemType::Balloon,
    .GoalPicture = "goals/balloon",
    .Traits = {.Score = 500, .HurtByMatches = Matches::AnyColor, .CastsShadow = true},
    .Layers = {{"items/balloon", {AudioTag::ItemBalloon}, &Pop}},
    .Resources = {.Prefab = &BalloonTemplate, .Pooled = 5},
};

const ItemKind kinds::ColoredBalloon{
    .Type = ItemType::ColoredBalloon,
    .GoalPicture = "goals/color_balloon",
    .GoalPictureScale = 1.15f,
    .Traits = {.Score = 500,
               .HurtByMatches = Matches::OwnColor,
               .Tappable = false,
               .HurtByDiscoBalls = false,
               .CastsShadow = true},
    .Layers = {{"items/color_balloon_*", {AudioTag::ItemBalloon}, &ColoredPop}},
    .Resources = {.Prefab = &ColoredBalloonTemplate},
};

}  // namespace game

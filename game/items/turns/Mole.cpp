/*
 * Builds the mole from two sprites, the animal as the shape and its hole as a child of that shape,
 * and defines its kind. Being hit, opening and hiding come from HidingItem; what is added here is
 * the sorting, which has to move both sprites together. The template must set Ground before the
 * first ChangeSorting, which dereferences it.
 */
#include "game/items/Kinds.h"
#include "game/items/turns/HidingItem.h"
#include "game/playscreen/effects/EffectParts.h"

namespace game {

namespace {

/// Looks out of its hole, over the row above.
class MoleItem : public HidingItem {
public:
    void ChangeSorting(Sorting sorting) override;

    Ref<SpriteRenderer> Ground;  ///< set by the template
};

constexpr Color Earth = Color::Rgb(0xA5622F), DarkEarth = Color::Rgb(0x5E2A0B), Fur = Color::Rgb(0x8C6BC8);

const Template MoleTemplate("Mole", [](Object& object) {
    auto& mole = object.Add<MoleItem>();
    Object& ground = Object::Create("Ground", &AddShape(mole));
    mole.Ground = ground.Add<SpriteRenderer>(Sprites::Get("items/mole_hole"), Layer::Mechanics);
});
const Template LooksOut = Effect("MoleLooksOut", {Chips(9, {Earth, DarkEarth}), Smoke(3, Color::Rgb(0xE8C9A4))});
const Template Caught = Effect("MoleCaught", {Flash(1.8f, 0.2f, White), Wave(1.9f, 0.3f, Color::Rgb(0xFFD25A)),
                                              Chips(10, {Earth, DarkEarth, Fur}), Sparkles(8, {White})});

}  // namespace

// It names no resource particles, so HidingItem lets it hide again without an effect.
const ItemKind kinds::Mole{
    .Type = ItemType::Mole,
    .GoalPicture = "goals/mole",
    .Traits = {.Score = 500, .HurtByMatches = Matches::AnyColor, .Falls = false},
    .Layers = {{"items/mole_up", {AudioTag::ItemMole2}, &Caught},
               {"items/mole_down", {AudioTag::ItemMole1}, &LooksOut}},
    .Resources = {.Prefab = &MoleTemplate},
};

void MoleItem::ChangeSorting(Sorting sorting)
{
    // The hole lies one step under the mole and keeps the plain sorting; only the animal stands
    // out by its row.
    sorting.ApplyTo(*Ground, -1);
    const Cell* cell = CurrentCell();
    HidingItem::ChangeSorting(cell ? DefinedSortingsExtensions::StandOut(sorting, cell->Y) : sorting);
}

}  // namespace game

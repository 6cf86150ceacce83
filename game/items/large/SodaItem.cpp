/*
 * Fills a crate with bottles and removes one per accepted hit, until the empty crate explodes.
 * Setup chooses the bottles from the level's tile. Before a hit, one of the two Inform methods
 * records its colour or whether it repeats an earlier blast; ExplodeBy uses that up, lets
 * ChooseBottle pick and TakeOut remove. The list of bottles is the central state: layer count,
 * look, drawing order and the colours that may hit the crate are all read from it.
 */
#include <algorithm>
#include <span>
#include <vector>

#include "engine/core/Random.h"
#include "game/board/level/ScoreManager.h"
#include "game/items/Kinds.h"
#include "game/items/base/ItemParts.h"
#include "game/items/base/SpriteBasedItem.h"
#include "game/items/mechanics/joined/FakeItem.h"
#include "game/items/mechanics/joined/HitMerger.h"
#include "game/levelfile/tiles/TiledToItemType.h"
#include "game/playscreen/effects/EffectParts.h"
#include "game/playscreen/effects/ParticlePool.h"
#include "game/playscreen/effects/players/SodaParticlePlayer.h"
#include "game/playscreen/effects/players/TintedParticlePlayers.h"

namespace game {

namespace {

/// A crate of bottles over four cells. A group beside it takes the bottle of its colour, a blast any of them. The mixed
/// crate holds one bottle of each colour, the coloured one four of the same.
class SodaItem : public SpriteBasedItem {
public:
    struct Bottle {
        MatchType Color = MatchType::None;
        Ref<Object> Shape;
        Ref<SpriteRenderer> Picture;
        Ref<SodaParticlePlayer> Fizz;
    };

    void Setup(const ItemDescription& description) override;
    void AfterPoolInit() override;
    // Both kinds answer with the same type, so a coloured crate passes for Soda wherever the type
    // is asked.
    ItemType GetItemType() const override { return ItemType::Soda; }

    bool CanExplodeDueToExplodeInNeigbour(MatchType color) const override;
    void InformToBeExplodedByMatch(MatchType color) override;
    void InformToBeExplodedBySpecialItem(SpecialItem* by, Direction comingFrom) override;
    bool TryExplode(bool forceSameFrame) override { return ExplodeBy(*this, forceSameFrame); }
    bool ExplodeBy(Item& part, bool forceSameFrame) override;
    void ExplodeByBlasterItem() override;
    // A coloured crate pays if its latest ExplodeBy took a bottle; a mixed one doesn't depend on
    // that.
    bool CanGenerateScoreThisTurn() const override { return isMixed || tookBottle; }
    int GetLayerCount() const override { return int(bottles.size()); }
    Vec3 GetFireworksPositionOffset() const override { return {0.5f, 0.5f}; }

    void PlayExplodeAudio() override;
    void PlayOnExplodeStartedAnimation() override;
    void ChangeSorting(Sorting sorting) override;
    ItemLook GetLook() const override;

    Ref<SpriteRenderer> Front;  ///< hides the feet of the bottles

private:
    void AddBottle(MatchType color, Vec3 place);
    std::size_t ChooseBottle() const;
    void TakeOut(std::size_t index);

    // The order matters: ChangeSorting layers the bottles by index, and a coloured crate gives up
    // its last one first.
    std::vector<Bottle> bottles;  ///< from the back to the front
    bool isMixed = true;
    /// Of the group that hits it; None for a blast.
    MatchType hitBy = MatchType::None;
    HitMerger merger{HitMerger::Window::Stays};
    /// The hit to come belongs to an earlier one. A forced hit only heeds this for special items.
    enum class Repeat { None, OfSpecial, OfOther } repeat = Repeat::None;
    // Starts out true and is cleared at the start of each ExplodeBy, then set again once a bottle
    // is sure to go.
    bool tookBottle = true;
};

constexpr Vec3 Middle{0.5f, 0.5f};
// Must stay above the highest bottle. Five of them reach 50 and their fizz 51.
constexpr int FrontOrder = 60;

struct Place {
    MatchType Color;
    Vec3 Position;
};
// Sorted by falling height, so bottles further down come later and are drawn in front. A new place
// has to keep to this.
constexpr Place Five[] = {{MatchType::Purple, {0.595f, -0.052f}},
                          {MatchType::Red, {-0.583f, -0.057f}},
                          {MatchType::Blue, {0.293f, -0.147f}},
                          {MatchType::Yellow, {-0.293f, -0.161f}},
                          {MatchType::Green, {0.014f, -0.239f}}};
constexpr Place Four[] = {{MatchType::Red, {-0.546f, -0.099f}},
                          {MatchType::Blue, {0.573f, -0.102f}},
                          {MatchType::Yellow, {-0.213f, -0.226f}},
                          {MatchType::Green, {0.232f, -0.236f}}};

enum Sounds { BottleGoes, CrateGoes };
enum Effects { BottleBurst, CrateBurst };

const Template SodaTemplate("Soda", [](Object& object) {
    auto& crate = object.Add<SodaItem>();
    Object& shape = AddShape(crate, "items/soda_back");
    shape.SetLocalPosition(Middle);
    Object& front = Object::Create("Front", &shape);
    front.SetLocalPosition({0, -0.65f});
    crate.Front = front.Add<SpriteRenderer>(nullptr, Layer::Mechanics);
    AddFakeItems(crate, OtherCellsOf(ItemType::Soda));
});
// Glass and sparkles are given no colours here, as TakeOut tints the effect for the bottle.
const Template BottleBursts = TintedEffect<SodaBottleParticlePlayer>(
    "SodaBottleBurst", {Flash(2, 0.2f, White), GlassChips(10, {}), Sparkles(14, {}), Smoke(5, White, 0.9f)});
const Template CrateBursts =
    Effect("SodaCrateBurst", {Flash(3.4f, 0.25f, White), WoodChips(18, {Color::Rgb(0xEFAA5C), Color::Rgb(0xC9783A)}),
                              Smoke(9, Color::Rgb(0xFFE3BE), 1), Sparkles(10, {White})});

ItemKind SodaKind(ItemType type, std::string_view front)
{
    return {.Type = type,
            .Goal = ItemType::Soda,
            .GoalPicture = "goals/soda",
            .Traits = {.Score = 1000,
                       .HurtByMatches = Matches::OwnColor,
                       .Falls = false,
                       .FitsInBubble = false,
                       .PaysEachHit = true},
            .Resources = {.Prefab = &SodaTemplate,
                          .Particles = {&BottleBursts, &CrateBursts},
                          .AudioClips = {{AudioTag::ItemSoda1}, {AudioTag::ItemCrate1}},
                          .Sprites = {front}}};
}

}  // namespace

const ItemKind kinds::Soda = SodaKind(ItemType::Soda, "items/soda_front");
const ItemKind kinds::ColoredSoda = SodaKind(ItemType::ColoredSoda, "items/soda_front_*");

void SodaItem::Setup(const ItemDescription& description)
{
    MatchType color = TiledToItemType::ColorOf(description.TiledEditorId);
    isMixed = color == MatchType::None;
    // A coloured crate and the Soda4 tile use the four places; other mixed crates use five.
    bool holdsFive = isMixed && description.TiledEditorId != TiledEditorId::Soda4;
    for (const Place& place : holdsFive ? std::span<const Place>(Five) : Four)
        AddBottle(isMixed ? place.Color : color, place.Position);
    Front->sprite =
        isMixed && !holdsFive ? Sprites::Get("items/soda_four") : PictureOf(Kind->Resources.Sprites[0], color);
}

void SodaItem::AddBottle(MatchType color, Vec3 place)
{
    Object& shape = Object::Create("Bottle", RelativeContainer.Get());
    shape.SetLocalPosition(place);
    auto& picture = shape.Add<SpriteRenderer>(PictureOf("items/soda_bottle_*", color), Layer::Mechanics);
    bottles.push_back({color, shape, picture, shape.Add<SodaParticlePlayer>()});
}

ItemLook SodaItem::GetLook() const
{
    ItemLook look;
    for (const Bottle& bottle : bottles)
        look.Colors.push_back(bottle.Color);
    return look;
}

void SodaItem::AfterPoolInit()
{
    SpriteBasedItem::AfterPoolInit();
    merger.Reset();
    repeat = Repeat::None;
    tookBottle = true;
}

bool SodaItem::CanExplodeDueToExplodeInNeigbour(MatchType color) const
{
    // A colour whose bottle is gone no longer hurts the crate, so a mixed one grows harder to hit
    // with every bottle taken.
    return std::ranges::find(bottles, color, &Bottle::Color) != bottles.end();
}

void SodaItem::InformToBeExplodedByMatch(MatchType color)
{
    // A group's hit is new by definition, so an answer left from an earlier blast is dropped.
    repeat = Repeat::None;
    hitBy = color;
}

void SodaItem::InformToBeExplodedBySpecialItem(SpecialItem* by, Direction)
{
    // A hit that is no repeat gives None. For a repeat, the presence of a special item decides
    // whether force can still get it through.
    repeat = !merger.Repeats(by) ? Repeat::None : by ? Repeat::OfSpecial : Repeat::OfOther;
    hitBy = MatchType::None;
}

bool SodaItem::ExplodeBy(Item& part, bool forceSameFrame)
{
    tookBottle = false;
    // Read and cleared in one step, so a report holds for one hit and not for those after it.
    Repeat repeats = std::exchange(repeat, Repeat::None);
    // A special item's repeat is refused even when forced, any other repeat only when it isn't.
    if (repeats == Repeat::OfSpecial || (repeats == Repeat::OfOther && !forceSameFrame)) return false;
    if (!Item::TryExplode(forceSameFrame) || bottles.empty()) return false;
    tookBottle = true;
    TakeOut(ChooseBottle());
    RaiseScoreOfBooster(part);
    // For the last bottle the goal isn't lowered here; true tells the caller that the crate is
    // empty.
    if (bottles.empty()) return true;
    CurrentLevel->DecreaseGoal(ItemType::Soda, false);
    return false;
}

std::size_t SodaItem::ChooseBottle() const
{
    auto wanted = std::ranges::find(bottles, hitBy, &Bottle::Color);
    // Blasts set hitBy to None, which matches no bottle in a mixed crate, so they fall through to
    // the random choice.
    if (isMixed && wanted != bottles.end()) return std::size_t(wanted - bottles.begin());
    // A coloured crate gives its frontmost bottle. The list must not be empty, or size() - 1 would
    // wrap around to a huge index; ExplodeBy checks this beforehand.
    return isMixed ? std::size_t(Random::Range(0, int(bottles.size()))) : bottles.size() - 1;
}

void SodaItem::TakeOut(std::size_t index)
{
    // Moved out before the erase, which shifts later bottles down and would leave the index
    // pointing at another one. The ones left keep their order from back to front.
    Bottle taken = std::move(bottles[index]);
    bottles.erase(bottles.begin() + std::ptrdiff_t(index));
    // The false keeps the effect from starting at once, so that it can be given its colour before
    // Play. The position is read while the shape still exists.
    auto* burst = static_cast<SodaBottleParticlePlayer*>(
        ParticlePool::PlayParticle(*Kind->Resources.Particles[BottleBurst], taken.Shape->Position(), false));
    if (burst) {
        burst->SetColor(taken.Color);
        burst->Play();
    }
    taken.Shape->Destroy();
    Kind->Resources.AudioClips[BottleGoes].Play();
    Tween::PunchScale(*RelativeContainer, {0.05f, -0.05f}, 0.3f, 5);
    for (std::size_t i = 0; i < bottles.size(); ++i) {
        Object& shape = *bottles[i].Shape;
        // Hits can follow within the 0.36 seconds of a rattle, and the blaster calls this several
        // times in a row, so the old movement is stopped first.
        Tween::KillAll(shape);
        // Neighbours in the list tilt opposite ways: bottle 0 goes to -9, 6.3, -3.6 and back to 0
        // degrees.
        float degrees = i % 2 ? 9.f : -9.f;
        Sequence rattle(shape);
        for (float angle : {degrees, -0.7f * degrees, 0.4f * degrees, 0.f})
            rattle.Append(Tween::Rotate(shape, angle, 0.09f));
        bottles[i].Fizz->Shake(bottles[i].Color);
    }
}

void SodaItem::ExplodeByBlasterItem()
{
    if (bottles.empty()) return;
    CountOff();
    // Lowers the goal for every bottle but leaves the first one's score to the blaster. A crate
    // with five bottles lowers it five times and raises the score here four times.
    for (bool paidByBlaster = true; !bottles.empty(); paidByBlaster = false) {
        CurrentLevel->DecreaseGoal(ItemType::Soda, false);
        // Takes from the back, where index 0 exists as long as the loop runs; colour and the hit's
        // origin play no part.
        TakeOut(0);
        if (!paidByBlaster) ScoreManager::RaiseScore(GetScore(), GetObject().Position() + Middle);
    }
    StartExplode();
}

void SodaItem::PlayExplodeAudio()
{
    Kind->Resources.AudioClips[CrateGoes].Play();
}

void SodaItem::PlayOnExplodeStartedAnimation()
{
    ParticlePool::PlayParticle(*Kind->Resources.Particles[CrateBurst], GetObject().Position() + Middle);
}

void SodaItem::ChangeSorting(Sorting sorting)
{
    SpriteBasedItem::ChangeSorting(sorting);
    for (std::size_t i = 0; i < bottles.size(); ++i) {
        sorting.ApplyTo(*bottles[i].Picture, 10 * int(i + 1));
        // One above its own bottle and still below the next, which is ten higher: bottle 0 gets 10
        // and its fizz 11, bottle 1 gets 20.
        bottles[i].Fizz->ChangeSorting({sorting.LayerId, sorting.Order + 10 * int(i + 1) + 1});
    }
    sorting.ApplyTo(*Front, FrontOrder);
}

}  // namespace game

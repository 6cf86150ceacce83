/*
 * Picks the ball's colour, sends a ray to each matching cube and bursts what was caught.
 * ExplodeCells leads: it sends the rays one by one and starts an OnRayReached routine beside each,
 * which holds its cube until raysEnded is set. Then DoDiscoExpldoes hits the targets, and DoDie
 * passes the holds on to Die, which lets the board go before the ball is removed. Targets are kept
 * as items, not cells, and CellOf looks up their place anew at each step, as they may move or
 * leave meanwhile.
 */
#include "game/items/specials/DiscoBallItem.h"

#include "engine/core/Random.h"
#include "game/board/falls/FallManager.h"
#include "game/board/level/LevelBuilder.h"
#include "game/board/look/CanCastShadowComponent.h"
#include "game/playscreen/effects/Impact.h"
#include "game/playscreen/effects/ParticlePool.h"
#include "game/playscreen/effects/QuietSounds.h"
#include "game/playscreen/effects/light/GatheringLight.h"
#include "game/playscreen/effects/light/RadialBackdrop.h"
#include "game/playscreen/effects/players/DiscoParticlePlayers.h"
#include "game/shell/audio/AudioManager.h"
#include "game/shell/images/SharedImageLibrary.h"

namespace game {

namespace {

constexpr Vec3 CubeCenterOffset{0, -0.124f, 0};

}  // namespace

const HueColor& HueColor::Of(MatchType color)
{
    static constexpr HueColor Colors[] = {{302, 2, 1.52f},     {360, 1, 1},    {149, 1.02f, 1.45f},
                                          {241, 1.02f, 1.03f}, {40, 1, 0.88f}, {320, 1.26f, 1.6f}};
    // Orange and all values after it share one entry, so None stays within the table.
    return Colors[color < MatchType::Orange ? int(color) : int(MatchType::Orange)];
}

void DiscoBallItem::Setup(const ItemDescription& description)
{
    // The editor's ids for coloured balls follow each other in the order of MatchType:
    // DiscoBallColor1 gives 0, the id two after it gives MatchType 2. An id outside that run means
    // a random colour of the level, or None if there is no level or it lists no colours.
    int color = int(description.TiledEditorId) - int(TiledEditorId::DiscoBallColor1);
    if (color >= 0 && color < MatchColorCount) {
        EffectiveItemType = MatchType(color);
    } else {
        Level* level = LevelBuilder::ActiveLevel();
        std::vector<MatchType> colors;
        if (level) colors.assign(level->MatchTypes.begin(), level->MatchTypes.end());
        EffectiveItemType = colors.empty() ? MatchType::None : colors[Random::Range(0, int(colors.size()))];
    }
    SetTintColor(EffectiveItemType);
}

void DiscoBallItem::SetTintColor(MatchType color)
{
    int index = color < MatchType::Orange ? int(color) : int(MatchType::Orange);
    for (auto& picture : {CurrentSpriteRenderer, ExplodeSpriteRenderer})
        if (picture) picture->sprite = SharedImageLibrary::DiscoBallSprites[index];
    if (!SpeedEffectColor) return;
    const HueColor& hue = HueColor::Of(color);
    SpeedEffectColor->HueShift = float(hue.ChangeHue);
    SpeedEffectColor->Saturation = hue.ColorSaturation;
    SpeedEffectColor->ValueBrightness = hue.Brightness;
    SpeedEffectColor->CallUpdate();
}

void DiscoBallItem::AfterPoolInit()
{
    SpecialItem::AfterPoolInit();
    // Left true from the last use, it would let go of each cube as soon as its ray arrived.
    raysEnded = false;
    if (UseParticle) UseParticle->SetActive(false);
}

void DiscoBallItem::OnItemCreated(Level& level)
{
    SpecialItem::OnItemCreated(level);
    if (CanCastShadowComponent* shadow = GetShadowCaster()) shadow->HideShadow();
}

void DiscoBallItem::OnBeforeRemove()
{
    SpecialItem::OnBeforeRemove();
    for (auto& effect : {StartAnimationParticle, StartExplodeParticle})
        if (effect) effect->Stop();
    if (UseParticle) UseParticle->SetActive(false);
}

void DiscoBallItem::ChangeSorting(Sorting sorting)
{
    SpecialItem::ChangeSorting(sorting);
    if (comboHint && CurrentSpriteRenderer)
        comboHint->SetOrder(CurrentSpriteRenderer->layer, CurrentSpriteRenderer->order - 2);
}

void DiscoBallItem::PlaySpecialItemCreationAnimation()
{
    // The ball may have left during the 0.3 s, so it is reached through a reference that is tested
    // first.
    Tween::After(
        0.3f,
        [self = LifeRef<SpecialItem>(this)] {
            if (self) self->Appear();
        },
        this);
}

// Swaps the resting picture for the working parts. Does nothing if either is missing.
void DiscoBallItem::StartSpinning()
{
    if (!CurrentSpriteRenderer || !UseParticle) return;
    // Read before ExplodeCells changes the sorting. From an order of 3, the working parts get 2002
    // and the ball's own picture 2003, in front of its rays; that picture must be set after the
    // loop, which reaches it as well.
    int order = CurrentSpriteRenderer->order;
    CurrentSpriteRenderer->GetObject().SetActive(false);
    for (Renderer* renderer : UseParticle->GetAll<Renderer>())
        renderer->order = order + 1999;
    if (ExplodeSpriteRenderer) ExplodeSpriteRenderer->order = order + 2000;
    UseParticle->SetLocalScale(0.8f);
    UseParticle->SetActive(true);
    Tween::Scale(*UseParticle, 1.2f, 0.3f).SetEase(Ease::OutBack, 4);
    if (StartAnimationParticle) StartAnimationParticle->Play();
}

Cell* DiscoBallItem::CellOf(const LifeRef<Item>& target)
{
    return target && !target->ReCycled ? target->CurrentCell() : nullptr;
}

// Takes only uncovered items of the ball's colour that no firework rocket is heading for and whose
// cell isn't reserved for a generator. Each one is marked as the disco's at once, before its ray
// is sent. The shuffle makes the rays jump about the board instead of following the grid's order.
std::vector<LifeRef<Item>> DiscoBallItem::FindTargets() const
{
    std::vector<LifeRef<Item>> targets;
    for (Cell* cell : CurrentLevel->CurrentGrid->WalkOnExistings()) {
        Item* item = cell->HasItem() && !cell->HasCellItem() ? cell->CurrentItem() : nullptr;
        if (!item || item->GetMatchType() != EffectiveItemType || !item->CanBeEffectedByDiscoBall() ||
            item->IncomingFireworksRocketCount > 0 || cell->ReservedForGeneratorItem())
            continue;
        item->ToBeExplodedBy = ExplodeReason::Disco;
        targets.push_back(item);
    }
    Random::Shuffle(targets);
    return targets;
}

Routine DiscoBallItem::ExplodeCells()
{
    // Held from the first step, through every wait, until Die drops them.
    Holds holds{ShouldBlockFalls() ? FallManager::BlockFalls() : Hold(), FallManager::MechanicAnimation()};
    Attempt& attempt = *CurrentLevel->Attempt;
    const Vec3 position = CurrentCell()->GetFrozenPosition();
    blastScore = GetScore();
    StartSpinning();
    if (Backdrop) Backdrop->Gather(position, 0.5f);
    ChangeSorting(DefinedSortingsExtensions::GetSorting(DefinedSorting::DiscoBallExplode));
    std::vector<LifeRef<Item>> targets = FindTargets();
    // As long as all the waits up to the burst: 0.1 s, 0.05 s for each ray, 0.5 s and 0.65 s. With
    // 10 targets that is 1.75 s, so a change to one of the waits has to be made here too.
    if (Light) Light->Gather(1.25f + 0.05f * float(targets.size()));
    co_await Seconds{0.1};

    raySounds = GetObject().Add<AudioSource>();
    std::vector<LifeRef<ParticlePlayer>> rays;
    // The step counts the rays sent before this one, so it stays between 0 and 5: four targets get
    // 0, 1, 3 and 4. With no targets the loop is skipped and nothing is divided by zero.
    for (const LifeRef<Item>& target : targets) {
        // Up to an octave, however many there are.
        const int step = int(6 * rays.size() / targets.size());
        // A target that has left still gets an entry, which keeps the steps even, but its ray
        // stays at the ball and no routine waits for it.
        rays.push_back(SendRay(CellOf(target), position + ParticleStartOffset, QuietSounds::PitchOf(step)));
        if (CellOf(target)) attempt.StartRoutine(OnRayReached(target, rays.back()));
        co_await Seconds{0.05};
    }
    co_await Seconds{0.5};
    if (StartExplodeParticle) StartExplodeParticle->Play();
    if (UseParticle) Tween::Scale(*UseParticle, 1.6f, 0.65f).SetEase(Ease::InBack, 2);
    co_await Seconds{0.65};

    if (StartExplodeParticle) StartExplodeParticle->Stop();
    DiscoExplosionParticlePlayer::PlayAt(position, EffectiveItemType);
    co_await NextFrame{};
    // Not earlier: until they burst, the cubes stay in the light.
    for (auto& ray : rays)
        if (ray) ray->HardStop();
    // Wakes every OnRayReached routine that is still holding a cube.
    raysEnded = true;
    if (raySounds) raySounds->Destroy();
    AudioManager::Play(AudioTag::ItemSpecialDiscoExplode, PlayMode::Frame);
    if (Backdrop) Backdrop->Open(0.35f);
    Impact::Play(position, 6, 0.09f);
    ShowShape(false);
    co_await DoDiscoExpldoes(std::move(targets));
    DoDie(std::move(holds));
}

LifeRef<ParticlePlayer> DiscoBallItem::SendRay(const Cell* target, Vec3 from, float pitch)
{
    AudioManager::Play(AudioTag::ItemSpecialDiscoRay, PlayMode::Multiple, raySounds.Get(), 1, pitch);
    auto* ray =
        dynamic_cast<DiscoRayParticlePlayer*>(ParticlePool::PlayParticle(ParticlePool::DiscoRayParticle, from, false));
    if (!ray) return {};
    ray->SetColor(EffectiveItemType);
    ray->Play();
    if (target) {
        // Where the item comes to rest: it may still be falling.
        Vec3 to = target->GetFrozenPosition() + CubeCenterOffset + ParticleEndOffset;
        // Takes exactly as long as OnRayReached waits before it looks for the item.
        Tween::Move(ray->GetObject(), to, RayFlight);
    }
    return ray;
}

// Both references are taken by value, because the routine outlives the pass of the loop that
// started it.
Routine DiscoBallItem::OnRayReached(LifeRef<Item> item, LifeRef<ParticlePlayer> ray)
{
    co_await Seconds{RayFlight};
    const Cell* cell = CellOf(item);
    if (!cell) {
        if (ray) ray->HardStop();
        co_return;
    }
    LifeRef<ParticlePlayer> reached = ParticlePool::PlayParticle(ParticlePool::DiscoRayReachedParticle,
                                                                 cell->GetFrozenPosition() + ParticleStartOffset);
    // Rows are layered by Y: a cube in row 7 is ordered 5 above one in row 2.
    item->ChangeSorting({Layer::Mechanics, RadialBackdrop::LitOrder + cell->Y});
    Ref<Object> shape = item->RelativeContainer;
    Tween wobble;
    if (shape) {
        // Swings to 7 degrees, to -7 and back to 0 in 0.2 s, over and over until it is killed
        // below.
        Sequence turns(*shape);
        turns.Append(Tween::Rotate(*shape, 7, 0.05f));
        turns.Append(Tween::Rotate(*shape, -7, 0.1f));
        turns.Append(Tween::Rotate(*shape, 0, 0.05f));
        wobble = turns.SetLoops(-1);
    }
    co_await Until{[this] { return raysEnded; }};
    wobble.Kill();
    // The wobble can be cut off at any angle, so the shape is set straight by hand. It has its own
    // reference since the item may be gone by now.
    if (shape) shape->SetLocalRotation(0);
    if (item && !item->ReCycled) item->OnCellChanged();
    if (reached) reached->HardStop();
}

Routine DiscoBallItem::DoDiscoExpldoes(std::vector<LifeRef<Item>> caught)
{
    for (const LifeRef<Item>& item : caught)
        HitCell(CellOf(item));
    co_await NextFrame{};
}

void DiscoBallItem::DoDie(Holds holds)
{
    RaiseBlastScore(GetObject().Position());
    CurrentLevel->Attempt->StartRoutine(Die(std::move(holds)));
}

// The board is released 0.4 s after the burst, while the ball itself, already hidden, stays for 3
// s in all.
Routine DiscoBallItem::Die(Holds holds)
{
    LifeRef<SpecialItem> self(this);
    co_await Seconds{0.4};
    holds = {};
    co_await Seconds{2.6};
    if (self) RemoveSelf();
}

}  // namespace game

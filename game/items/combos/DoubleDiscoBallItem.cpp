/*
 * Clears the board in rings that spread from the combination's cell. SetComboGroup first copies
 * the looks of the joined balls; ExplodeCells then lets them dance into one, hides them and hits
 * ring after ring. Falls stay blocked from the build-up until the routine ends, so the board does
 * not shift between two rings.
 */
#include "game/items/combos/DoubleDiscoBallItem.h"

#include "game/board/falls/FallManager.h"
#include "game/board/grid/GridExtensions.h"
#include "game/items/specials/DiscoBallItem.h"
#include "game/playscreen/effects/Impact.h"
#include "game/playscreen/effects/light/GatheringLight.h"
#include "game/playscreen/effects/light/RadialBackdrop.h"
#include "game/playscreen/effects/players/DiscoParticlePlayers.h"
#include "game/shell/audio/AudioManager.h"

namespace game {

void DoubleDiscoBallItem::SetComboGroup(const MatchGroup& group)
{
    ComboItem::SetComboGroup(group);
    auto picture = Balls.begin();
    for (const Cell* cell : group.AllCells) {
        auto* ball = dynamic_cast<DiscoBallItem*>(cell->CurrentItem());
        // Cells without a disco ball are skipped, and further balls are ignored once both pictures
        // are set.
        if (!ball || picture == Balls.end()) continue;
        (*picture++)->sprite = ball->CurrentSpriteRenderer->sprite;
    }
}

Routine DoubleDiscoBallItem::ExplodeCells()
{
    constexpr double SecondsPerRing = 0.11;
    constexpr float BuildUp = 2.3f;
    AudioManager::Play(AudioTag::ComboDiscoDisco, PlayMode::Frame);
    const Vec3 position = CurrentCell()->GetFrozenPosition();
    const auto rings = GridExtensions::GetCircles(*CurrentLevel->CurrentGrid, *CurrentCell());
    blastScore = GetScore();
    co_await NextFrame{};

    if (ExplodeContainer) ExplodeContainer->SetActive(true);
    if (Light) Light->Gather(BuildUp);
    // Four full turns. Each ball turns back by the same amount with the same easing, so it circles
    // the middle while staying upright.
    constexpr float Turns = 4 * 360;
    if (Dance) Tween::Rotate(*Dance, Turns, BuildUp).SetEase(Ease::InQuad);
    for (const Ref<SpriteRenderer>& picture : Balls) {
        Object& ball = picture->GetObject();
        Tween::Rotate(ball, -Turns, BuildUp).SetEase(Ease::InQuad);  // the light stays above it
        Tween::LocalMove(ball, {}, BuildUp).SetEase(Ease::InBack, 2);
        Tween::Scale(ball, 1.5f, BuildUp).SetEase(Ease::InBack, 2);
    }
    if (BackgroundSprite) BackgroundSprite->Gather(position, 0.75f);
    Hold falls = FallManager::BlockFalls();
    co_await Seconds{BuildUp};

    DiscoExplosionParticlePlayer::PlayAt(position, MatchType::None);
    if (ExplodeParticle) ExplodeParticle->Play();
    if (RingParticle) RingParticle->Play();
    if (BackgroundSprite) BackgroundSprite->Open(1);
    ShowShape(false);
    Impact::Play(position, 12, 0.14f);
    co_await Seconds{SecondsPerRing};
    // One pause comes before the first ring and one after each, so ten rings take 11 times 0.11,
    // or 1.21 seconds.
    for (const auto& ring : rings) {
        HitRing(ring);
        co_await Seconds{SecondsPerRing};
    }
    RaiseBlastScore(position);
    AcceptFallsInGroup();
    RemoveAfter(0.5);
}

void DoubleDiscoBallItem::HitRing(const std::vector<Cell*>& cells)
{
    for (Cell* cell : cells) {
        LifeRef<SpecialItem> special = dynamic_cast<SpecialItem*>(cell->CurrentItem());
        // While the flag is set, a special that is hit explodes only itself, as the rings reach
        // the other cells anyway. The life reference is needed because the hit may destroy the
        // special before the flag is reset.
        if (special) special->SpecialItemCanOnlyExplodeSelf = true;
        HitCell(cell);
        if (special) special->SpecialItemCanOnlyExplodeSelf = false;
    }
}

}  // namespace game

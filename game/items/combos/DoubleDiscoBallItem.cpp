#include "game/items/combos/DoubleDiscoBallItem.h"

#include "game/board/falls/FallManager.h"
#include "game/board/grid/GridExtensions.h"
#include "game/playscreen/effects/Impact.h"
#include "game/playscreen/effects/light/RadialBackdrop.h"
#include "game/playscreen/effects/players/DiscoParticlePlayers.h"
#include "game/shell/audio/AudioManager.h"

namespace game {

Routine DoubleDiscoBallItem::ExplodeCells()
{
    constexpr double SecondsPerRing = 0.11;
    AudioManager::Play(AudioTag::ComboDiscoDisco, PlayMode::Frame);
    const Vec3 position = CurrentCell()->GetFrozenPosition();
    const auto rings = GridExtensions::GetCircles(*CurrentLevel->CurrentGrid, *CurrentCell());
    blastScore = GetScore();
    co_await NextFrame{};

    if (ExplodeContainer) ExplodeContainer->SetActive(true);
    for (const Ref<Object>& ball : Balls) {
        Tween::LocalMove(*ball, {}, 2.3f).SetEase(Ease::InBack, 2);
        Tween::Scale(*ball, 1.5f, 2.3f).SetEase(Ease::InBack, 2);
    }
    if (BackgroundSprite) BackgroundSprite->Gather(position, 0.75f);
    Hold falls = FallManager::BlockFalls();
    co_await Seconds{2.3};

    DiscoExplosionParticlePlayer::PlayAt(position, MatchType::None);
    if (ExplodeParticle) ExplodeParticle->Play();
    if (RingParticle) RingParticle->Play();
    if (BackgroundSprite) BackgroundSprite->Open(1);
    ShowShape(false);
    Impact::Play(position, 12, 0.14f);
    co_await Seconds{SecondsPerRing};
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
        if (special) special->SpecialItemCanOnlyExplodeSelf = true;
        HitCell(cell);
        if (special) special->SpecialItemCanOnlyExplodeSelf = false;
    }
}

}  // namespace game

/*
 * Plays two joined bombs as one: swelling, flicker, trembling, then a single hit on the whole
 * area. ExplodeCells is the timeline, and its pauses are matched to the lengths of the tweens and
 * shakes it starts. The visual parts are optional and checked before use, while the hit and the
 * score do not depend on them.
 */
#include "game/items/combos/DoubleBombItem.h"

#include "game/playscreen/effects/Impact.h"
#include "game/playscreen/effects/ParticlePool.h"
#include "game/playscreen/effects/ShakeAnimation.h"
#include "game/playscreen/effects/light/GatheringLight.h"
#include "game/playscreen/effects/light/RadialBackdrop.h"
#include "game/shell/audio/AudioManager.h"

namespace game {

void DoubleBombItem::OnExplodeSelf()
{
    ComboItem::OnExplodeSelf();
    ParticlePool::PlayParticle(ParticlePool::ComboCreationParticle, GetObject().Position());
}

void DoubleBombItem::PlayExplodeParticle()
{
    ParticlePool::PlayParticle(ParticlePool::DoubleBombExplodeParticle, GetObject().Position());
}

Routine DoubleBombItem::ExplodeCells()
{
    AudioManager::Play(AudioTag::ComboBombBomb, PlayMode::Frame);
    // The area and position are taken before the first wait, so the later hit uses the place where
    // the blast began.
    std::vector<Cell*> area = GetNeigbours(3);
    const Vec3 position = CurrentCell()->GetFrozenPosition();
    if (RelativeContainer) RelativeContainer->SetLocalPosition({0, -0.06f});
    if (RelativeContainer) Tween::Scale(*RelativeContainer, 2.1f, 1.4f).SetEase(Ease::InOutBack, 2.5f);
    if (Shadow) {
        Shadow->SetActive(true);
        Tween::Scale(*Shadow, 3.4f, 1.4f).SetEase(Ease::InOutBack, 2.5f);
    }
    if (Backdrop) Backdrop->Gather(position, 0.55f);
    if (Sparks) Sparks->Play();
    if (Light) Light->Gather(2.3f);
    co_await Seconds{1.2};
    for (auto& particle : CloseParticles)
        particle->Stop();
    // Together with the 1.2 seconds before, this makes 1.4, the length of the scaling, so the glow
    // appears just as the swelling ends.
    co_await Seconds{0.2};
    if (GlowSprite) {
        GlowSprite->GetObject().SetActive(true);
        GlowSprite->color = White.WithAlpha(0.5f);
        // A hundred loops of 0.07 seconds last 7 seconds, far longer than the trembling; hiding
        // the shape cuts the flicker off.
        Tween::Fade(*GlowSprite, 1, 0.07f).SetLoops(100, Loop::BackAndForth);
    }
    co_await Seconds{0.1};

    if (Shadow) ShakeAnimation::Shake(*Shadow, 0.7f, 0.06f, 0.06f);
    Kept<ShakeAnimation> trembling;
    if (RelativeContainer) trembling = ShakeAnimation::Shake(*RelativeContainer, 0.7f, 0.06f, 0.06f);
    // Without a container there is no shake, and the empty reference lets the wait pass at once.
    co_await Until{[trembling] { return !trembling || trembling->IsShakedCompleted; }};

    PlayExplodeParticle();
    if (Backdrop) Backdrop->Open(0.35f);
    Impact::Play(position, 10, 0.2f);
    std::vector<Kept<ShakeAnimation>> panels = ShakeAnimation::ShakeScreen(0.4f, 0.2f, 0.2f);
    // The returned holds live in this local until the routine ends, so they outlast the shaking of
    // the screen.
    std::vector<Hold> closed = HitCells(area);
    blastScore += GetScore();
    RaiseBlastScore(position);
    ShowShape(false);
    if (Shadow) Shadow->SetActive(false);
    co_await Seconds{0.41};
    for (const Kept<ShakeAnimation>& panel : panels)
        co_await Until{[panel] { return panel->IsShakedCompleted || !panel.IsAlive(); }};
    RemoveSelf();
}

}  // namespace game

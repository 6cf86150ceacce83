/*
 * Records the target's pose at each update in a ring of `DelayInFrames` slots, at least one, and
 * puts the ghost at the oldest. The ghost stays hidden until the ring is full.
 */
#include "game/shell/motion/BlurFollower.h"

#include <algorithm>

namespace game {

void BlurFollower::Created()
{
    GhostSpriteRenderer->SetEnabled(false);
}

void BlurFollower::Update()
{
    auto delay = std::size_t(std::max(1, DelayInFrames));
    const Object& target = TargetSpriteRenderer->GetObject();
    Pose pose{target.Position(), target.LocalScale(), target.LocalRotation()};
    if (poses.size() < delay)
        poses.push_back(pose);
    else
        poses[next] = pose;
    // Now `next` is the oldest slot: with a delay of 3, the third update fills slot 2 and wraps to
    // 0.
    next = (next + 1) % delay;
    if (poses.size() < delay) return;

    GhostSpriteRenderer->SetEnabled(true);
    const Pose& oldest = poses[next];
    Object& ghost = GhostSpriteRenderer->GetObject();
    ghost.SetPosition(oldest.position + Vec3{0, 0, float(DelayInFrames) / 100});
    ghost.SetLocalRotation(oldest.rotation);
    ghost.SetLocalScale(oldest.scale);
}

}  // namespace game

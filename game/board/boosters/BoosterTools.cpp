/*
 * Provides the shared visuals of boosters: a tool sprite drawn on the UI layer, the particle burst
 * of a hit and a shake of the level's panels.
 */
#include "game/board/boosters/BoosterTools.h"

#include "engine/drawing/SpriteRenderer.h"
#include "game/board/level/LevelBuilder.h"
#include "game/playscreen/effects/ParticlePool.h"

namespace game {

Object& BoosterTools::Make(const char* sprite, Vec3 position)
{
    Object& tool = Object::Create("Booster");
    tool.SetPosition(position);
    tool.Add<SpriteRenderer>(Sprites::Get(sprite), Layer::UI, 310);
    return tool;
}

void BoosterTools::Burst(Vec3 position)
{
    ParticlePool::PlayParticle(ParticlePool::AnvilHitParticle, position);
}

void BoosterTools::ShakeScreen(float duration, float min, float max, ShakeAnimation::Direction direction)
{
    // A panel's Ref can be empty, so each is tested before it is shaken.
    for (const Ref<Object>& panel : LevelBuilder::Instance().ShakePanels)
        if (panel) ShakeAnimation::Shake(*panel, duration, min, max, direction);
}

}  // namespace game

/*
 * Runs a routine that waits until the animator stops, pauses briefly and plays a clip drawn by
 * weight, over and over.
 */
#include "game/shell/motion/PlayRandomSkeletonAnimations.h"

#include <numeric>

#include "engine/core/Random.h"
#include "game/core/identity/Constants.h"

namespace game {

void PlayRandomSkeletonAnimations::Enabled()
{
    if (GetObject().Get<Animator>()) StartRoutine(PlayOn());
}

Routine PlayRandomSkeletonAnimations::PlayOn()
{
    Ref<Animator> animator = GetObject().Get<Animator>();
    while (true) {
        co_await Until{[=] { return !animator || !animator->IsPlaying(); }};
        co_await Constants::PointOneSecond;
        animator->Play(Draw());
    }
}

const std::string& PlayRandomSkeletonAnimations::Draw() const
{
    int drawn = Random::Range(0, std::accumulate(AnimationWeights.begin(), AnimationWeights.end(), 0));
    std::size_t index = 0;
    // Takes off each weight it passes: with weights 1 and 3, a drawn 2 becomes 1 and stops at the
    // second name.
    while (drawn >= AnimationWeights.at(index))
        drawn -= AnimationWeights[index++];
    return AnimationNames.at(index);
}

}  // namespace game

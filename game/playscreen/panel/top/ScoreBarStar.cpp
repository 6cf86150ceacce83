/*
 * Switches the lit picture of a star off for a new attempt and on, with sound and sparks, when the
 * star is won.
 */
#include "game/playscreen/panel/top/ScoreBarStar.h"

#include "engine/tween/Tween.h"
#include "game/core/logging/LogManager.h"
#include "game/shell/audio/AudioManager.h"

namespace game {

void ScoreBarStar::ResetStar()
{
    WinStar->GetObject().SetActive(false);
    if (Particle) Particle->Stop();
}

void ScoreBarStar::PlayWinAnimation(int index)
{
    LogManager::Debug(LogTags::ScoreBarStar, "Playing star {0}", index);
    // One sound for each star, so index must be 0 to 2.
    static constexpr AudioTag Sounds[] = {AudioTag::UiGameplayStar1, AudioTag::UiGameplayStar2,
                                          AudioTag::UiGameplayStar3};
    AudioManager::Play(Sounds[index], PlayMode::Frame);
    Object& star = WinStar->GetObject();
    star.SetActive(true);
    star.SetLocalScale(0.25f);
    // Transparent again, as an earlier win has left it opaque.
    WinStar->color = White.WithAlpha(0);
    Sequence sequence(star);
    sequence.Append(Tween::Scale(star, 1.5f, 0.18f));
    sequence.Join(Tween::Fade(*WinStar, 1, 0.045f));
    sequence.Append(Tween::Scale(star, 0.5f, 0.18f));
    // Holds the particles themselves rather than this star, and does without them if they are
    // gone.
    sequence.Call(0.225f, [particle = Particle] {
        if (particle) particle->Play();
    });
}

}  // namespace game

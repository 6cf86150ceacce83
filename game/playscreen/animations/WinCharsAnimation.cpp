/*
 * Plays the sounds and the pictures of the celebration as two routines side by side, matched only
 * by their waits. The callback rests in onComplete until PlayPictures runs it after 3.2 s; a skip
 * discards it.
 */
#include "game/playscreen/animations/WinCharsAnimation.h"

#include "engine/tween/Tween.h"
#include "game/shell/audio/AudioManager.h"
#include "game/shell/dialogs/DialogLibrary.h"

namespace game {

void WinCharsAnimation::StartWinChars(std::function<void()> completed)
{
    onComplete = std::move(completed);
    AudioManager::PlayStinger(Stingers::StingerCelebration, false);
    StartRoutine(PlaySounds());
    StartRoutine(PlayPictures());
}

Routine WinCharsAnimation::PlaySounds()
{
    co_await Seconds{0.4};
    AudioManager::Play(AudioTag::FireworkUp1, PlayMode::Frame);
    co_await Seconds{0.33};
    AudioManager::Play(AudioTag::FireworkUp2, PlayMode::Frame);
    // The bangs come 1.1, 1.43 and 1.76 s after the start.
    for (double wait : {0.37, 0.33, 0.33}) {
        co_await Seconds{wait};
        AudioManager::Play(AudioTag::FireworkExplode1, PlayMode::Frame);
    }
}

Routine WinCharsAnimation::PlayPictures()
{
    if (DialogLibrary* library = DialogLibrary::InstanceOrNull()) library->ShowDialogBackground(false, 0.5f);
    if (Particles) Particles->SetActive(true);
    if (Characters) {
        Characters->SetActive(true);
        Characters->SetLocalScale(0.4f);
        Tween::Scale(*Characters, 1, 0.5f).SetEase(Ease::OutBack);
        float delay = 0.1f;
        // The dancers start one after another, at 0.1, 0.22 and 0.34 s for three of them. The move
        // is relative, so each hops from its own height.
        for (const Ref<Object>& dancer : Dancers) {
            Tween::LocalMoveY(*dancer, 0.7f, 0.26f)
                .SetRelative()
                .SetDelay(delay)
                .SetEase(Ease::OutQuad)
                .SetLoops(10, Loop::BackAndForth);
            delay += 0.12f;
        }
    }
    co_await Seconds{1};
    if (LevelCompletedTitle) {
        LevelCompletedTitle->SetActive(true);
        LevelCompletedTitle->SetLocalScale(0.2f);
        Tween::Scale(*LevelCompletedTitle, 1, 0.4f).SetEase(Ease::OutBack);
    }
    co_await Seconds{2.2};
    HideCharacters();  // the confetti rains on behind the dialog
    // Emptied before the call, so that it runs once and may itself set a new callback.
    if (auto completed = std::exchange(onComplete, nullptr)) completed();
}

void WinCharsAnimation::HideCharacters()
{
    for (const Ref<Object>& part : {Characters, LevelCompletedTitle})
        if (part) part->SetActive(false);
}

void WinCharsAnimation::SkipAnimation()
{
    // The callback is not run on a skip, so whoever skips must carry on by itself.
    onComplete = nullptr;
    StopRoutines();
    HideCharacters();
    if (Particles) Particles->SetActive(false);
}

}  // namespace game

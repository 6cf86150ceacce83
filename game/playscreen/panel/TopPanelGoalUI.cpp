/*
 * Shows one goal of the level: its picture, the count still open and a check mark at the end. The
 * count and the flying pieces run separately, so reaching zero only starts a routine that waits
 * for flights to drop to zero. Init resets all of this, which lets one object serve goal after
 * goal.
 */
#include "game/playscreen/panel/TopPanelGoalUI.h"

#include "engine/core/Clock.h"
#include "game/board/watch/HintManager.h"
#include "game/playscreen/effects/QuietSounds.h"
#include "game/shell/audio/AudioManager.h"
#include "game/shell/images/SharedImageLibrary.h"

namespace game {

void TopPanelGoalUI::Init(const Goal& goal, bool shouldScaleDown)
{
    // A check still waiting for the previous goal would otherwise appear on the new one.
    StopRoutines();
    hit.Kill();
    GetObject().SetActive(true);
    checkScale = shouldScaleDown ? 0.85f : 1;
    flights = 0;
    played = false;
    lastHit = -1;
    GoalImage->sprite = SharedImageLibrary::GetGoalSpriteByItemType(goal.Type);
    imageScale = SharedImageLibrary::GoalImageScale(goal.Type);
    GoalImage->GetObject().SetLocalScale(imageScale);
    CountText->GetObject().SetActive(true);
    CountText->text = std::to_string(goal.Count);
    CheckImage->SetActive(false);
}

float TopPanelGoalUI::IconScale() const
{
    return imageScale * GetObject().WorldScale().x;
}

void TopPanelGoalUI::UpdateGoalCount(int count, bool skipCheckAnimation)
{
    CountText->text = std::to_string(count);
    if (skipCheckAnimation || count != 0) return;
    CountText->GetObject().SetActive(false);
    if (!played) StartRoutine(PlayGoalCheckAnimation());
}

Routine TopPanelGoalUI::PlayGoalCheckAnimation()
{
    // Marks the check as played before the wait, so another update to zero meanwhile starts no
    // second one.
    if (std::exchange(played, true)) co_return;
    co_await Until{[this] { return flights <= 0; }};
    if (HintManager* hints = HintManager::InstanceOrNull()) hints->UpdateGoalHints();
    CheckImage->SetActive(true);
    CheckImage->SetLocalScale(3);
    AudioManager::Play(AudioTag::UiGoalComplete, PlayMode::Frame);
    Tween::Scale(*CheckImage, checkScale, 0.3f).SetEase(Ease::OutBack, 2);
    co_await Seconds{0.1};
    if (CheckParticle) CheckParticle->Play();
}

void TopPanelGoalUI::PlayGoalCollectHit()
{
    DropFlight();
    if (RingParticle) RingParticle->Play();
    hit.Kill();
    Object& icon = GoalImage->GetObject();
    // Back to the resting scale first, or a punch cut short would leave the icon enlarged for the
    // next.
    icon.SetLocalScale(imageScale);
    hit = Tween::PunchScale(icon, {0.2f, 0.2f, 0}, 0.22f);
    if (flights == 0 && StarParticle) StarParticle->Play();

    constexpr double StillTogether = 0.7;  // seconds between two hits of one series
    // Hits at 10.0, 10.5 and 11.3 seconds give 0, 1 and 0, as the last gap of 0.8 breaks the
    // series.
    hitsInARow = Clock::Time() - lastHit < StillTogether ? hitsInARow + 1 : 0;
    lastHit = Clock::Time();
    QuietSounds::GoalTick(hitsInARow);
}

}  // namespace game

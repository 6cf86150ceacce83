/*
 * Shows one goal as an icon with either its count or a check mark, and answers each arrival with a
 * hit. Init prepares the slot for a goal; after that UpdateGoalCount brings the count and the
 * number of flights, and PlayGoalCollectHit uses that number to tell the last arrival from the
 * others.
 */
#include "game/playscreen/panel/top/TopPanelGoalUI.h"

#include "engine/core/Clock.h"
#include "game/playscreen/effects/QuietSounds.h"
#include "game/shell/audio/AudioManager.h"
#include "game/shell/images/SharedImageLibrary.h"

namespace game {

void TopPanelGoalUI::Init(const Goal& goal, bool shouldScaleDown)
{
    // A check animation still waiting for its sparks would otherwise play them on the new goal.
    StopRoutines();
    hit.Kill();
    GetObject().SetActive(true);
    checkScale = shouldScaleDown ? 0.85f : 1;
    flights = 0;
    isChecked = false;
    // Far enough back that the first hit starts a new series, at 0.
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
    // Taken from imageScale, not from the icon itself, whose scale changes during a hit.
    return imageScale * GetObject().WorldScale().x;
}

void TopPanelGoalUI::UpdateGoalCount(int count, int flightsHere, bool mayGrow)
{
    flights = flightsHere;
    CountText->text = std::to_string(count);
    bool isMet = count == 0 && !mayGrow;
    // The count goes as soon as the goal is met. While flights are on their way, neither count nor
    // check mark is shown.
    CountText->GetObject().SetActive(!isMet);
    if (!isMet && std::exchange(isChecked, false)) CheckImage->SetActive(false);  // more is needed after all
    // The exchange is reached only when the mark is due, so further calls with the same numbers
    // don't play it again.
    if (isMet && flights == 0 && !std::exchange(isChecked, true)) StartRoutine(PlayGoalCheckAnimation());
}

Routine TopPanelGoalUI::PlayGoalCheckAnimation()
{
    CheckImage->SetActive(true);
    CheckImage->SetLocalScale(3);
    AudioManager::Play(AudioTag::UiGoalComplete, PlayMode::Frame);
    Tween::Scale(*CheckImage, checkScale, 0.3f).SetEase(Ease::OutBack, 2);
    co_await Seconds{0.1};
    if (CheckParticle) CheckParticle->Play();
}

void TopPanelGoalUI::PlayGoalCollectHit()
{
    if (RingParticle) RingParticle->Play();
    hit.Kill();
    Object& icon = GoalImage->GetObject();
    // The punch must start from the plain scale, or hits in quick succession would add up.
    icon.SetLocalScale(imageScale);
    hit = Tween::PunchScale(icon, {0.2f, 0.2f, 0}, 0.22f);
    if (flights == 0 && StarParticle) StarParticle->Play();

    constexpr double StillTogether = 0.7;  // seconds between two hits of one series
    // Hits at 10, 10.5, 11 and 12 seconds get the numbers 0, 1, 2 and 0.
    hitsInARow = Clock::Time() - lastHit < StillTogether ? hitsInARow + 1 : 0;
    lastHit = Clock::Time();
    QuietSounds::GoalTick(hitsInARow);
}

}  // namespace game

/*
 * Shows the moves left, the goals and the score of the running attempt, and changes them as the
 * level's signals come in. SceneReloadedSetups has to run first: it clears what the last attempt
 * left, lays out goals and stars, then listens to the new level. The score bar runs after the real
 * score in a tween, and currentStarScore holds the score shown so far; the stars light by that
 * one, so none lights before the fill gets there.
 */
#include "game/playscreen/panel/top/MorvexTopPanel.h"

#include <algorithm>
#include <cmath>

#include "game/board/level/Level.h"
#include "game/playscreen/effects/QuietSounds.h"
#include "game/playscreen/panel/Numbers.h"
#include "game/playscreen/panel/top/ScoreBarStar.h"
#include "game/playscreen/panel/top/TopPanelGoalUI.h"

namespace game {

namespace {

// Where the fill of the score bar stands when it is empty and full.
constexpr float FillStart = -4.7911f, FillEnd = -0.304f, FillDistance = FillEnd - FillStart;
// A star stands 2.56 to the right of the fill's own position at the same fraction. The last star,
// at fraction 1, comes to -2.2311 + 4.4871 = 2.256.
constexpr float StarsStart = FillStart + 2.56f;
/// The stars stand on a curve through these heights.
constexpr float CurveEnds = -2.12f, CurveMiddle = -2.62f;
constexpr float FillDuration = 0.4f, SecondsByMove = 0.09f;

// A quadratic Bézier curve, made by repeated Lerp. It is only drawn towards CurveMiddle and
// doesn't reach it: at 0.5 both a and b are -2.37, and so is the result, while both ends give
// -2.12.
float StarHeight(float fraction)
{
    float a = Lerp(CurveEnds, CurveMiddle, fraction), b = Lerp(CurveMiddle, CurveEnds, fraction);
    return Lerp(a, b, fraction);
}

}  // namespace

void MorvexTopPanel::SceneReloadedSetups(Level& newLevel)
{
    level = &newLevel;
    // Both tweens end before anything is reset, or their next step would write the old score or
    // moves over the new ones.
    starFill.Kill();
    movesRise.Kill();
    currentStarIndex = 0;
    currentStarScore = 0;
    // PlaceGoals writes only the slots in use. The others must be None, since ReceiveGoal tells by
    // it which places may appear.
    GoalTypes.fill(ItemType::None);
    PlaceGoals(newLevel.Goals);
    InitStars(newLevel.Stars);
    // Set directly, not through ChangeMovesLeft, so that a new attempt doesn't count up from the
    // old number.
    UpdateMovesLeft(newLevel.MovesLeft());
    newLevel.MovesChanged.Listen(*this, &MorvexTopPanel::ChangeMovesLeft);
    newLevel.ScoreChanged.Listen(*this, &MorvexTopPanel::UpdateScoreBar);
    newLevel.GoalChanged.Listen(*this, &MorvexTopPanel::UpdateGoalCount);
    newLevel.GoalHit.Listen(*this, &MorvexTopPanel::PlayGoalCollectHit);
}

void MorvexTopPanel::PlaceGoals(const std::vector<Goal>& goals)
{
    int count = std::min(int(goals.size()), GoalSlots);
    // Equal gaps fill a row 3.6 wide around 0. Four goals: (3.6 - 2.8) / 5 = 0.16, the first at
    // 0.35 + 0.16 - 1.8 = -1.29. One goal: a gap of 1.4, which puts it at 0.
    float size = count == GoalSlots ? 0.7f : 0.8f, gap = (3.6f - size * float(count)) / float(count + 1);
    for (int i = 0; i < GoalSlots; ++i) {
        Object& slot = GoalUIList[i]->GetObject();
        slot.SetActive(i < count);
        if (i >= count) continue;
        GoalTypes[i] = goals[i].Type;
        GoalUIList[i]->Init(goals[i], count == GoalSlots);
        slot.SetLocalPosition({size / 2 + size * float(i) + gap * float(i + 1) - 1.8f, slot.LocalPosition().y});
        slot.SetLocalScale(size);
    }
}

void MorvexTopPanel::UpdateMovesLeft(int moves)
{
    movesShown = std::max(0, moves);
    if (MovesLeftText) MovesLeftText->text = FormatInt(movesShown);
}

void MorvexTopPanel::ChangeMovesLeft(int moves)
{
    movesRise.Kill();
    // Fewer moves show at once. After a killed rise, movesShown is the number reached so far, and
    // the next rise goes on from there.
    if (moves <= movesShown) return UpdateMovesLeft(moves);
    MovesParticle->Play();
    auto show = [self = Ref(this), first = movesShown](float value) {
        const int now = int(value);
        if (now == self->movesShown) return;
        self->UpdateMovesLeft(now);
        // From 5 to 10 the ticks are numbered 0 to 4, over 5 * 0.09 = 0.45 seconds. If a step
        // skips a number, its tick is left out.
        QuietSounds::GoalTick(now - first - 1);
    };
    const int more = moves - movesShown;
    movesRise = Tween::Number(float(movesShown), float(moves), SecondsByMove * float(more), show, this);
    movesRise.SetEase(Ease::Linear);
}

void MorvexTopPanel::InitStars(const std::vector<int>& scores)
{
    starScores = scores;
    // The last score fills the bar, so the scores must rise. At least 1 keeps the division below
    // valid.
    float full = float(std::max(1, scores.empty() ? 1 : scores.back()));
    StarFillLayer->SetLocalPosition({FillStart, StarFillLayer->LocalPosition().y});
    for (std::size_t i = 0; i < Stars.size(); ++i) {
        Stars[i]->ResetStar();
        if (i >= scores.size()) continue;
        float fraction = std::clamp(float(scores[i]) / full, 0.f, 1.f);
        Stars[i]->GetObject().SetLocalPosition({StarsStart + fraction * FillDistance, StarHeight(fraction)});
    }
}

void MorvexTopPanel::UpdateScoreBar(int score)
{
    if (starScores.empty()) return;
    starFill.Kill();
    // Points beyond the last star don't move the bar further.
    float to = float(std::clamp(score, 0, std::max(1, starScores.back())));
    starFill = Tween::Number(
                   currentStarScore, to, FillDuration,
                   [self = Ref<MorvexTopPanel>(this)](float value) {
                       if (self) self->OnScoreBarUpdate(value);
                   },
                   this)
                   .SetEase(Ease::Linear)
                   .OnComplete([self = Ref<MorvexTopPanel>(this)] {
                       // Steps light one star at most, so a large gain may leave some due at the
                       // end.
                       if (self) self->LightDueStars();
                   });
}

bool MorvexTopPanel::LightNextStar()
{
    // The index only grows within an attempt, so a star lights once.
    if (currentStarIndex >= int(std::min(Stars.size(), starScores.size())) ||
        currentStarScore < float(starScores[currentStarIndex]))
        return false;
    Stars[currentStarIndex]->PlayWinAnimation(currentStarIndex);
    ++currentStarIndex;
    return true;
}

void MorvexTopPanel::LightDueStars()
{
    while (LightNextStar()) {
    }
}

void MorvexTopPanel::OnScoreBarUpdate(float value)
{
    currentStarScore = value;
    float fraction = std::min(value / float(std::max(1, starScores.back())), 1.f);
    StarFillLayer->SetLocalPosition({FillStart + fraction * FillDistance, StarFillLayer->LocalPosition().y});
    LightNextStar();  // one a step
}

int MorvexTopPanel::FindGoalIndex(ItemType type) const
{
    // Asked for None, it gives the first unused slot.
    auto found = std::find(GoalTypes.begin(), GoalTypes.end(), type);
    return found == GoalTypes.end() ? 0 : int(found - GoalTypes.begin());
}

void MorvexTopPanel::UpdateGoalCount(int slot)
{
    // A level may have more goals than places; those beyond the fourth aren't shown.
    if (slot >= GoalSlots) return;
    const Goal& goal = level->Goals[slot];
    GoalUIList[slot]->UpdateGoalCount(goal.Count, level->GetActiveCollectAnimationsCount(goal.Type),
                                      level->MayGrow(goal));
}

void MorvexTopPanel::PlayGoalCollectHit(int slot)
{
    if (slot < GoalSlots) GoalUIList[slot]->PlayGoalCollectHit();
}

void MorvexTopPanel::EmptyGoals()
{
    // GoalTypes stays as it is, so that ReceiveGoal still knows which slots have a goal.
    for (auto& goal : GoalUIList)
        goal->GetObject().SetActive(false);
}

void MorvexTopPanel::ReceiveGoal(int slot)
{
    Object& place = GoalUIList[slot]->GetObject();
    if (place.IsActive() || GoalTypes[slot] == ItemType::None) return;
    place.SetActive(true);
    GoalUIList[slot]->PlayGoalCollectHit();
}

Vec3 MorvexTopPanel::GoalPosition(int slot) const
{
    return GoalUIList[slot]->GoalImage->GetObject().Position();
}

float MorvexTopPanel::GoalImageScale(int slot) const
{
    return GoalUIList[slot]->IconScale();
}

}  // namespace game

/*
 * Sends a piece only while the level can still collect its goal, then pays 500 points for it where
 * the feeder stands.
 */
#include "game/items/emitters/FeederItem.h"

#include "game/board/level/ScoreManager.h"

namespace game {

namespace {

constexpr int Worth = 500;

}  // namespace

void FeederItem::Emit()
{
    if (!CurrentLevel->CanBeCollected(Kind->Goal)) return;
    // Counted before SendOut: with a goal of 10 and 4 sent, StillNeeded gives 6, even if some are
    // still flying.
    ++CountsOfKind().SentOut;
    StopOtherAnimations();
    SendOut();
    ScoreManager::RaiseScore(Worth, GetObject().Position());
}

int FeederItem::StillNeeded() const
{
    const Goal* goal = CurrentLevel ? CurrentLevel->GetGoalFromItemType(Kind->Goal) : nullptr;
    return goal ? goal->TotalCount - CountsOfKind().SentOut : 0;
}

void FeederItem::PlayThrow()
{
    Sequence bow(*RelativeContainer);
    for (Vec3 scale : {Vec3{1.14f, 0.78f, 1}, Vec3{0.9f, 1.18f, 1}, Vec3{1.05f, 0.95f, 1}, One})
        bow.Append(Tween::Scale(*RelativeContainer, scale, 0.1f));
}

}  // namespace game

#pragma once
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/Template.h"
#include "game/board/level/Level.h"
#include "game/board/look/Sorting.h"
#include "game/core/Hold.h"

namespace game {

class CollectData;
class MorvexTopPanel;
class ParticlePlayer;

/// The flight of a piece to its goal in the panel; the goal decreases when it lands. Pooled.
class CollectAnimation : public Component {
public:
    /// Counts the piece among those in flight and registers the flight with its batch. The sprite may be null: then it
    /// is the goal's icon.
    CollectAnimation& Prepare(Level& level, ItemType goalType, Sorting sorting, SpriteRef sprite, Cell* cell);
    /// Starts in the next frame, when all flights of this one have been given their delays.
    void StartAnimation();
    void InsertDelays(const CollectData& batch);
    /// It travels with the flight and ends with it.
    void SetParticle(ParticlePlayer& particle);
    virtual void UpdateSorting(Sorting sorting);

    // Set by the template; any may be absent.
    Ref<SpriteRenderer> CollectSpriteRenderer;
    Ref<SpriteRenderer> Tail;  ///< of light, on its way to the goal

    // For the way it flies.
    ItemType GoalType = ItemType::None;
    int TopPanelGoalId = 0;
    Ref<Cell> ReferencedCell;
    Vec3 TargetPosition, MiddlePoint;
    float CurveDuration = 0;
    float GoalImageScale = 1;
    float XDelay = 0;  ///< columns from the side that starts
    float YDelay = 0;  ///< rows above the lowest of its column
    Level* CurrentLevel() const { return level; }
    /// Flies over the panel from now on.
    void UpdateSortingAfterDownAnimation();
    /// Along a curve to the goal.
    Tween CurveToGoal(Ease ease);
    void CountAtGoal();
    /// Keeps the cell that it left closed until it takes off.
    void HoldCell(Hold closed) { cell = std::move(closed); }
    void ReleaseCell() { cell.Release(); }
    /// It has arrived: the goal decreases.
    void MoveCompleted();
    void DoRecycle();

    void Disabled() override;

private:
    Routine WaitOneFrameAndStart();
    void MoveTo(Vec3 place);
    void Land();

    Level* level = nullptr;
    Ref<Attempt> attempt;  // the level exists as long as it does
    Hold busy, cell;
    bool isPrepared = false, isInFlight = false, countedAtGoal = false;
    LifeRef<ParticlePlayer> particlePlayer;
};

/// The flight of every piece that has no special one.
const Template& GenericCollectItem();

}  // namespace game

#pragma once
#include "engine/drawing/SpriteRenderer.h"
#include "game/board/Hold.h"
#include "game/board/level/Level.h"
#include "game/board/look/Sorting.h"

namespace game {

class CollectData;
class ParticlePlayer;

/// The flight of a piece to its goal in the panel; the goal decreases when it lands. Pooled.
class CollectAnimation : public Component {
public:
    /// Counts the piece among those in flight and registers the flight with its batch. The sprite
    /// may be null: then it is the goal's icon.
    CollectAnimation& Prepare(Level& level, ItemType goalType, Sorting sorting, SpriteRef sprite, Cell* cell);
    /// Starts in the next frame, when all flights of this one have been given their delays.
    void StartAnimation();
    void InsertDelays(const CollectData& batch);
    void SetParticle(ParticlePlayer& particle);
    virtual void UpdateSorting(Sorting sorting);

    int TopPanelGoalId = 0;
    Ref<Cell> ReferencedCell;
    Vec3 TargetPosition;
    Ref<SpriteRenderer> CollectSpriteRenderer;
};

/// The flight of every piece that has no special one.
const Template& GenericCollectItem();

}  // namespace game

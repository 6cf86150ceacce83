#pragma once
#include <algorithm>

#include "game/board/controllers/ItemGeneratorController.h"
#include "game/items/base/SpriteBasedItem.h"

namespace game {

/// Stands still and is never broken: each hit makes it send something out, as long as its goal needs more. All pieces
/// of the kind count together, so that the fireworks, too, hit them only as often as it helps.
class EmitterItem : public SpriteBasedItem {
public:
    bool TryExplode(bool forceSameFrame) override;
    int GetLayerCount() const override { return std::max(0, StillNeeded()); }
    int GetFireworksPriority() const override;
    int SelectedByFireworks() override;
    void HitByFireworks() override;

protected:
    virtual void Emit() = 0;
    /// By the goal, of what the kind sends out.
    virtual int StillNeeded() const = 0;
    EmitterCounts& CountsOfKind() const;
};

}  // namespace game

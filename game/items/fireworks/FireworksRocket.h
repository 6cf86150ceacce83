#pragma once
#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/particles/ParticleSystem.h"
#include "engine/scene/Template.h"
#include "game/board/controllers/FireworksController.h"
#include "game/core/Hold.h"
#include "game/items/mechanics/sending/Delivery.h"
#include "game/items/mechanics/sending/FlightPath.h"

namespace game {

/// Rises high above the board, and comes down on its target wherever that has fallen meanwhile. Pooled.
class FireworksRocket : public Delivery, public IFireworksRocket {
public:
    static const Template Rocket, Burst;
    /// In one box.
    static constexpr int Count = 3;

    /// Stands in the box, the first one in front.
    void Prepare(Attempt& attempt, Vec3 place, int slot);
    /// It looks for a target once it is in the air.
    void Launch() { StartRoutine(TakeOff()); }

    void AimAt(Item* item, Cell* cell) override;
    bool UpdateRocket() override;
    void RecycleRocket() override;
    void Disabled() override;

    Ref<SpriteRenderer> Picture, Shadow;
    Ref<ParticleSystem> Trail;

private:
    Routine TakeOff();
    Routine LeaveAfterTrail();
    /// Where the target is now, or where it last stood.
    Vec3 FollowTarget();
    void FlyOn(float seconds);
    void Strike();

    Ref<Attempt> attempt;
    LifeRef<Item> target;
    Ref<Cell> targetCell;
    Vec3 end;  ///< of the path, where the target was at first
    FlightPath path;
    bool hasArrived = false;
    Hold busy;
};

}  // namespace game

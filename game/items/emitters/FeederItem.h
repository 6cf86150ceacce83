#pragma once
#include "game/items/mechanics/sending/EmitterItem.h"

namespace game {

/// An emitter whose pieces fly straight to their goal. Each one pays.
class FeederItem : public EmitterItem {
protected:
    void Emit() override;
    int StillNeeded() const override;
    virtual void SendOut() = 0;
    /// Bows to what comes out of it.
    void PlayThrow();
};

}  // namespace game

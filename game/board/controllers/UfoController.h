#pragma once
#include <vector>

#include "game/core/SceneSingleton.h"

namespace game {

class Item;

/// A piece that climbs through the board until it can leave.
struct IUfo {
    virtual ~IUfo() = default;
    /// One cell up, when it is due and nothing blocks it.
    virtual bool TrySwap() = 0;
    virtual void TryFall() = 0;
    virtual void PlaySwapAnimation() = 0;
};

/// Moves the UFOs, in the order in which they came.
class UfoController : public SceneSingleton<UfoController> {
public:
    /// The item is an `IUfo`.
    void RegisterUfoItem(Item& ufo);

    void Update() override;

private:
    std::vector<Ref<Item>> ufos;
};

}  // namespace game

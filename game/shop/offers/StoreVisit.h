#pragma once
#include <string>

#include "engine/routines/Routine.h"
#include "game/Prelude.h"
#include "game/shop/purchases/MorvexBillingHelper.h"

namespace game {

/// Lets the player buy something in the store. Tells him when that can't be done or has failed; what he has received is
/// for the screen to show.
RoutineFor<PurchaseEnd> VisitStore(std::string productId, CoinTable table);

}  // namespace game

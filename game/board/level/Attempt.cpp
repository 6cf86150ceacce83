/*
 * Equips the object of an attempt with the managers and controllers of its board, and puts the two
 * tap listeners on child objects of their own.
 */
#include "game/board/level/Attempt.h"

#include "engine/scene/Object.h"
#include "game/board/boosters/BoosterTapListener.h"
#include "game/board/controllers/BubbleController.h"
#include "game/board/controllers/CollectorItemsController.h"
#include "game/board/controllers/FireworksController.h"
#include "game/board/controllers/ItemGeneratorController.h"
#include "game/board/controllers/UfoController.h"
#include "game/board/falls/FallManager.h"
#include "game/board/input/TapListener.h"
#include "game/board/watch/HintManager.h"
#include "game/items/base/Item.h"

namespace game {

void Attempt::Created()
{
    Object& board = GetObject();
    board.Add<FallManager>();
    board.Add<HintManager>();
    board.Add<BubbleController>();
    board.Add<ItemGeneratorController>();
    board.Add<CollectorItemsController>();
    board.Add<FireworksController>();
    board.Add<UfoController>();
    Object::Create("Taps", &board).Add<TapListener>();
    // Starts inactive, so only normal taps are heard at first; having its own object lets it be
    // switched without touching the other listener.
    Object::Create("BoosterTaps", &board).Add<BoosterTapListener>().GetObject().SetActive(false);
}

}  // namespace game

/*
 * Registers each kind listed in Kinds.inc with its goal picture; KIND turns the entries into
 * pointers for the loop.
 */
#include "game/items/Kinds.h"

#include "game/items/base/ItemResourcesManager.h"
#include "game/shell/images/SharedImageLibrary.h"

namespace game {

void RegisterItems()
{
#define KIND(name) &kinds::name,
    for (const ItemKind* kind : {
#include "game/items/Kinds.inc"
         }) {
        ItemResourcesManager::Register(*kind);
        SharedImageLibrary::SetGoalImage(kind->Type, kind->GoalPicture, kind->GoalPictureScale);
    }
#undef KIND
}

}  // namespace game

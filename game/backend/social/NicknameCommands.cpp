/*
 * Takes in the answer to a nickname change: `NotChanged` alone leaves the user type as it was, and
 * the user is refreshed only on error 0.
 */
#include "game/backend/social/NicknameCommands.h"

#include "game/backend/features/ISocial.h"
#include "game/core/player/InventoryHelper.h"

namespace game {

int ChangeNicknameCommand::Succeeded(const wire::ChangeNicknameResponseMessage& answer)
{
    if (answer.error() != NotChanged) InventoryHelper::Instance().SetUserType(USER_TYPE_NAME_CHANGED, Sync::Known);
    if (answer.error() == 0) ISocial::Get().RefreshUser();
    return answer.error();
}

}  // namespace game

/*
 * Records the server's answer to a change of name: anything but NotChanged uses up the change, and
 * only 0 fires NicknameAccepted.
 */
#include "game/social/names/NicknameCommands.h"

#include "game/core/player/InventoryHelper.h"

namespace game {

int ChangeNicknameCommand::Succeeded(const wire::ChangeNicknameResponseMessage& answer)
{
    if (answer.error() != NotChanged) InventoryHelper::Instance().SetUserType(USER_TYPE_NAME_CHANGED, Sync::Known);
    if (answer.error() == 0) NicknameAccepted();
    return answer.error();
}

}  // namespace game

/*
 * Fills the two messages that reach the support. A letter gathers facts about player and device
 * when it is written, and goes even without a log; an upload exists for its log alone and fails
 * without one.
 */
#include "game/support/SupportCommand.h"

#include "engine/core/Characters.h"
#include "engine/device/Device.h"
#include "engine/files/Files.h"
#include "game/Prelude.h"
#include "game/core/identity/Constants.h"
#include "game/core/identity/Settings.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/identity/UserSettings.h"
#include "game/core/player/InventoryHelper.h"
#include "game/core/player/LevelHelper.h"

namespace game {

void SupportCommand::Write(wire::SendTicketMessage& ticket)
{
    UserIdHelper& user = UserIdHelper::Instance();
    ticket.set_language(FirstCharacters(UserSettings::Instance().GetLanguage(), 10));
    ticket.set_device(Device::Model() + "/" + Device::OperatingSystem());
    ticket.set_platform(FirstCharacters(Device::Platform(), 10));
    // The level after the highest one won: 41 won is sent as "42".
    ticket.set_lastunlockedlevel(std::to_string(LevelHelper::Instance().GetHighestLevelUserWon() + 1));
    ticket.set_coins(InventoryHelper::Instance().GetItemAmount(InventoryItemType::Coins));
    ticket.set_version(Constants::Version);
    ticket.set_paid_user(user.IsPaidUser);
    ticket.set_team_id(int(user.TeamId()));
    ticket.set_team_name(FirstCharacters(user.TeamName(), 20));
    ticket.set_subject(Settings::Get("GameName", "Game") + " Ticket");
    // Cut here as well, since letters don't all come from the dialog with its limited inputs.
    ticket.set_body(FirstCharacters(message, LongestMessage));
    ticket.set_email(FirstCharacters(email, LongestEmail));
    // An empty path or a file that can't be read leaves the field unset.
    if (auto log = pathToZippedFile.empty() ? std::nullopt : Files::Read(pathToZippedFile)) ticket.set_logfile(*log);
}

void UploadLogFileCommand::Write(wire::SendLogFileMessage& log)
{
    auto zip = Files::Read(pathToZippedFile);
    // Ends the command here, so that no message with an empty body goes out.
    if (!zip) throw std::runtime_error("there is no log to send");
    log.set_filename(fileName);
    log.set_body(*zip);
}

}  // namespace game

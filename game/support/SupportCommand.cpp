#include "game/support/SupportCommand.h"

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

std::string SupportCommand::max(const std::string& text, int count)
{
    std::size_t end = 0;
    for (; end < text.size(); ++end)
        if ((text[end] & 0xC0) != 0x80 && count-- == 0) break;  // where a character begins
    return text.substr(0, end);
}

void SupportCommand::Write(wire::SendTicketMessage& ticket)
{
    UserIdHelper& user = UserIdHelper::Instance();
    ticket.set_language(max(UserSettings::Instance().GetLanguage(), 10));
    ticket.set_device(Device::Model() + "/" + Device::OperatingSystem());
    ticket.set_platform(max(Device::Platform(), 10));
    ticket.set_lastunlockedlevel(std::to_string(LevelHelper::Instance().GetHighestLevelUserWon() + 1));
    ticket.set_coins(InventoryHelper::Instance().GetItemAmount(InventoryItemType::Coins));
    ticket.set_version(Constants::Version);
    ticket.set_paid_user(user.IsPaidUser);
    ticket.set_team_id(int(user.TeamId()));
    ticket.set_team_name(max(user.TeamName(), 20));
    ticket.set_subject(Settings::Get("GameName", "Game") + " Ticket");
    ticket.set_body(max(message, LongestMessage));
    ticket.set_email(max(email, LongestEmail));
    if (auto log = pathToZippedFile.empty() ? std::nullopt : Files::Read(pathToZippedFile)) ticket.set_logfile(*log);
}

void UploadLogFileCommand::Write(wire::SendLogFileMessage& log)
{
    auto zip = Files::Read(pathToZippedFile);
    if (!zip) throw std::runtime_error("there is no log to send");
    log.set_filename(fileName);
    log.set_body(*zip);
}

}  // namespace game

/*
 * Makes a team on the server, takes the price in coins once the team is known to exist, and then
 * joins it like any other team. A stored flag bridges the time between request and payment: Run
 * sets it, and Apply pays and clears it. If that news never came, Found settles the debt when the
 * player next turns up in a team.
 */
#include "game/social/actions/CreateTeamAction.h"

#include <stdexcept>

#include "game/core/TextParts.h"
#include "game/core/database/Transaction.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/logging/LogManager.h"
#include "game/core/player/InventoryHelper.h"
#include "game/core/stores/Stored.h"
#include "game/shop/catalogue/SalesData.h"
#include "game/social/SocialHelper.h"
#include "game/social/actions/ChangeTeamAction.h"
#include "game/social/connection/SocialTeamModule.h"
#include "game/social/names/BadWordFilter.h"

namespace game {

namespace {

/// The server was asked for a team, and hasn't said yet whether it made one.
Stored<bool> isUnpaid{"NewTeamUnpaid", false, ClearedBy::AccountChange};

// Clearing the flag and spending the coins belong in one transaction: a flag still set after the
// coins are gone would make Found charge a second time. The price is the one in force now, not
// when the team was asked for.
void Pay()
{
    const int price = SalesData::Instance().TeamCreate.CostInCoins;
    Transaction payment;
    isUnpaid = false;
    const bool isPaid = InventoryHelper::Instance().SpendItemIfPossible(InventoryItemType::Coins, price, Sync::Soon);
    payment.Commit();
    LogManager::Debug(LogTags::SocialTeamModule, " Spent {0} coins for team creation. Result: {1}", price, isPaid);
}

}  // namespace

RoutineFor<bool> CreateTeamAction::Run(Ref<SocialHelper> social, NewTeam team)
{
    if (Trim(team.Name).empty()) {
        SocialHelper::Say("Error_InvalidName");
        co_return false;
    }
    ChangeTeamAction::Forget();
    const SocialReply reply = co_await social->Ask(EventSender::CreatedTeam, [=](SocialTeamModule& server) {
        // Set inside the request, so that giving up at the nickname dialog leaves no debt behind,
        // and before sending, so that a lost answer still does.
        isUnpaid = true;
        return server.RequestCreateTeam(team);
    });
    if (reply.Error) {
        LogManager::Error(LogTags::CreateTeamAction, "Can not create team. Error no: {0} Error Msg: {1}",
                          reply.Error->ErrorNo, reply.Error->ErrorMessage);
        SocialHelper::Say("Error_TryAgain");
        // It may think that he is in one already.
        if (reply.ErrorNo() > 0 && reply.ErrorNo() != SocialError::OtherHost) social->CurrentSession()->TryAgain();
    }
    if (!reply.Ok()) co_return false;

    const std::int64_t id = ComicJson::AsLong(reply.Payload);
    LogManager::Debug(LogTags::BrelmAnalytics, "Event Triggered TeamCreate > TeamId:{0} TeamName:{1} Closed:{2}", id,
                      team.Name, team.IsClosed ? "Closed" : "Open");
    const std::string country = social->CurrentSession()->CurrentSocialUser.value_or(SocialUser()).Country;
    social->ReportName(id, EventSender::CreatedTeam);
    EventSender::SendCreateTeamEvent({.Id = id,
                                      .Name = team.Name,
                                      .Country = country,
                                      .Badge = team.Badge,
                                      .Description = RegexLib::GetAvailableCharacters(team.Description),
                                      .RequiredLevel = team.Level,
                                      .IsClosed = team.IsClosed});
    // The result is that of the joining: false can also mean that the team exists but he couldn't
    // get in yet.
    co_return co_await JoinTeamAction::Run(social, id, {.Type = JoinOrigin::CREATE});
}

void CreateTeamAction::Apply(SocialSession& session, std::int64_t teamId)
{
    // Checked before Pay, so that a bad id costs no coins.
    if (teamId <= 0) throw std::invalid_argument("a new team without an id");
    Pay();
    if (session.CurrentSocialUser) session.CurrentSocialUser->TeamId = teamId;
}

void CreateTeamAction::Found(const Team& team)
{
    // Keeps a team that Apply has paid for from being paid twice, as each join comes through here.
    if (!isUnpaid) return;
    // Leading the team is taken as proof that he made it. Under another leader the open request
    // came to nothing, and the debt is dropped.
    if (team.Manager == UserIdHelper::Instance().UserId())
        Pay();
    else
        isUnpaid = false;
}

}  // namespace game

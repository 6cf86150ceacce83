/*
 * Handles lives between team mates from the player's side: asking for them, giving one, and taking
 * in what the team's server has kept for him. Ask and Help wait for the server's reply and turn
 * refusals into messages or waiting times. TakeInboxItem works through the inbox one item at a
 * time: it books the item in a transaction, answers the server, and requests the next one, which
 * leads to the next call. TakenItems remembers across restarts what was booked, so that an item
 * sent twice is given once.
 */
#include "game/social/actions/LivesActions.h"

#include <algorithm>
#include <stdexcept>

#include "engine/core/Clock.h"
#include "engine/files/Preferences.h"
#include "game/core/TextParts.h"
#include "game/core/database/Transaction.h"
#include "game/core/inbox/InboxDAO.h"
#include "game/core/logging/LogManager.h"
#include "game/core/player/InventoryHelper.h"
#include "game/core/stores/OnceDataHelper.h"
#include "game/core/stores/PlayerPrefsKeys.h"
#include "game/core/stores/Stored.h"
#include "game/map/hud/MapUIAnimationController.h"
#include "game/map/pages/LivesPageController.h"
#include "game/shop/catalogue/SalesData.h"
#include "game/social/SocialHelper.h"
#include "game/social/connection/SocialTeamModule.h"

namespace game {

namespace {

constexpr std::int64_t AskLifeMilliseconds = 4 * 3600 * 1000;
constexpr int PrizeCoins = 10;  // that fly

/// What the player has got from the team's server last. It sends again what it isn't sure to have sent.
struct TakenItems {
    static constexpr char Separator = '\n';
    static constexpr std::size_t Most = 100;
    static inline Stored<std::string> last{"SocialInboxTaken", "", ClearedBy::AccountChange};

    /// False when it is there already.
    static bool Add(const std::string& id)
    {
        // The ids are kept oldest first, and the new one goes to the end.
        std::vector<std::string> ids = Split(last, Separator);
        if (std::ranges::find(ids, id) != ids.end()) return false;
        ids.push_back(id);
        std::string text;
        // Starts at the last 100 ids: with 101 of them i begins at 1 and the oldest is dropped,
        // with 5 it begins at 0. An item whose id has been dropped would count as new again.
        for (std::size_t i = ids.size() - std::min(ids.size(), Most); i < ids.size(); ++i)
            text += (text.empty() ? "" : std::string(1, Separator)) + ids[i];
        last = text;
        return true;
    }
};

void TakeLife(SocialHelper& social, const InboxMessage& item)
{
    InboxDAO& inbox = InboxDAO::Instance();
    inbox.AddEntry(item.FromNick, item.MessageId, item.FromId, InboxDAO::ASK_LIVES_TYPE);
    LogManager::Debug(LogTags::FillInboxAction, "Adding life from {0} Id:{1} Current counts are: Daily:{2} Social:{3}",
                      item.FromNick, item.MessageId, inbox.GetCountByType(InboxDAO::DAILY_BONUS_LIVES_TYPE),
                      inbox.GetCountByType(InboxDAO::ASK_LIVES_TYPE));
    // The entry is in the inbox by now, so an open page counts it too.
    if (auto* page = LivesPageController::InstanceOrNull()) page->UpdateInboxCount();
    social.InboxChanged();
}

void ReportLifeWithoutId(const SocialHelper& social, const std::string& nick)
{
    // One preference for each nick, so that a sender is reported once however often such a life
    // arrives.
    const std::string once = PlayerPrefsKeys::INBOX_ERROR_PREFIX + nick;
    if (nick.empty() || Preferences::GetInt(once) == 1) return;
    Preferences::Set(once, 1);
    const Team* team = social.JoinedTeam();
    EventSender::SendLifeInboxErrorEvent(team ? team->Id : 0, social.CurrentSession()->Host());
}

void TakePrize()
{
    const int coins = SalesData::Instance().TeamPrize.CostInCoins;
    CoinsOnTheWay flying(coins);
    // The coins are given whether or not the map is there; the map merely shows them flying.
    InventoryHelper::Instance().AddItemAmount(InventoryItemType::Coins, coins, Sync::Soon);
    if (auto* map = MapUIAnimationController::InstanceOrNull())
        map->StartCoinCollectAnimation(std::move(flying), PrizeCoins, {});
}

}  // namespace

RoutineFor<bool> LivesActions::Ask(Ref<SocialHelper> social)
{
    const int waiting = InboxDAO::Instance().GetCount();
    // At the limit or above it the server isn't asked at all. The two messages tell a full inbox
    // from one that has gone past the limit.
    if (waiting >= InboxDAO::INBOX_LIVES_SOFT_LIMIT) {
        SocialHelper::Say(waiting == InboxDAO::INBOX_LIVES_SOFT_LIMIT ? "InformInboxMaxLimit"
                                                                      : "InformInboxMoreThanMaxLimit");
        co_return false;
    }
    // Nobody asks twice while the server thinks about it.
    const auto now = std::int64_t(Clock::Utc() * 1000);
    // Set before the request goes out, with the player's own clock: from now until 4 * 3600 * 1000
    // = 14,400,000 milliseconds later. Each failure below has to replace it, or he would be kept
    // waiting for a request that didn't succeed.
    social->Chat().SetAskLifeTime(now, now + AskLifeMilliseconds);
    const SocialReply reply = co_await social->Ask({}, [](SocialTeamModule& team) { return team.RequestLifeHelp(); });
    if (reply.Ok()) {
        EventSender::SendLifeAskEvent(social->Figures(), LifeRequest(reply.Payload).MsgId);
        co_return true;
    }
    if (reply.ErrorNo() == SocialError::AskedTooSoon) {
        // The server's own clock and end of the wait replace the guess made above.
        social->Chat().SetAskLifeTime(reply.Error->ServerTime, reply.Error->Time);
        SocialHelper::Say("Error_Wait");
    } else {
        // Takes the wait back, so that he can ask again at once.
        social->Chat().SetAskLifeTime(0, 0);
        if (reply.Error) SocialHelper::Say("Error_TryAgain");
    }
    co_return false;
}

RoutineFor<bool> LivesActions::Help(Ref<SocialHelper> social, std::int64_t userId)
{
    LogManager::Debug(LogTags::HelpEntry, "User tried to help to {0}", userId);
    const SocialReply reply =
        co_await social->Ask({}, [=](SocialTeamModule& team) { return team.RequestHelpUser(userId); });
    if (reply.Ok()) {
        EventSender::SendLifeHelpEvent(social->Figures(), LifeRequest(reply.Payload).MsgId);
        co_return true;
    }
    auto* map = MapUIAnimationController::InstanceOrNull();
    // The waiting time is shown on the map, in seconds: a Time of 90,000 becomes 90. Without a map
    // this case falls through to the general message.
    if (reply.ErrorNo() == SocialError::HelpTooSoon && map)
        map->InformTeamLeaveAndRequestLimit(double(reply.Error->Time / 1000), userId);
    else if (reply.Error)
        SocialHelper::Say("Error_TryAgain");
    co_return false;
}

void LivesActions::PayHelp(const LifeRequest& helped)
{
    // Checked before anything is paid, so a reply without a helped user gives no coins.
    if (helped.FromId <= 0) throw std::invalid_argument("nobody was helped");
    const int coins = SalesData::Instance().SocialHelp.CostInCoins;
    InventoryHelper::Instance().AddItemAmount(InventoryItemType::Coins, coins, Sync::Soon);
    if (auto* map = MapUIAnimationController::InstanceOrNull())
        map->StartCoinCollectAnimationWithKey(coins, "LifeReq" + std::to_string(helped.FromId));
}

void LivesActions::TakeInboxItem(SocialHelper& social, const InboxMessage& item)
{
    LogManager::Debug(LogTags::SocialInboxMessage, "Performing: {0}", item.Type);
    if (item.Type == 0) return;
    SocialTeamModule& server = *social.CurrentSession()->TeamModule;
    const bool isLife = item.Type == InboxMessage::Life;
    if (isLife && item.MessageId.empty()) return ReportLifeWithoutId(social, item.FromNick);

    // What it gives and that it was given are stored together.
    Transaction taking;
    // The key is the type, the message id and then the sender of a life or the team that rejected
    // him. A life "m7" from user 42 gives its type number followed by "m7 42". Add has to run
    // inside the transaction: an id stored without its gift would make the gift look taken.
    const bool isNew = TakenItems::Add(std::to_string(item.Type) + " " + item.MessageId + " " +
                                       std::to_string(isLife ? item.FromId : item.RejectedToTeam));
    if (isNew && isLife) TakeLife(social, item);
    if (isNew && item.Type == InboxMessage::RejectedRequest)
        OnceDataHelper::Instance().Remove(JoinTeamAction::GenerateIsPendingKey(item.RejectedToTeam));
    if (isNew && item.Type == InboxMessage::Prize && item.CampaignType == InboxMessage::TeamPrize) TakePrize();
    taking.Commit();

    // Sent after the commit. If the game stops in between, the life comes again, is found among
    // the taken ids and is merely consumed. For that reason a repeated life is consumed as well.
    if (isLife) server.RequestConsumeInboxItem(item.MessageId, item.FromId);
    // A repeated item that isn't a life ends the chain here; otherwise the same item could be
    // fetched over and over.
    if (isNew || isLife) server.RequestNextInboxItem();
    // Told after the commit, when the pending mark is already removed, so that those who look it
    // up see the new state.
    if (isNew && item.Type == InboxMessage::RejectedRequest) {
        social.PendingChanged(item.RejectedToTeam);
        EventSender::SendJoinRequestResponseEvent(false, item.RejectedToTeam);
    }
}

}  // namespace game

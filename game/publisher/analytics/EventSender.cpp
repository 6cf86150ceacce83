/*
 * Turns what happens in the game into events for the queue. The `Send` calls go through `Report`,
 * which sets name, level and user id, lets a lambda complete the event and passes it to
 * `AddToQueue`. That step adds a default record where none is set, puts the league level in `L`
 * and hands the event to the queue in `Sending`. Records are completed on the calling thread
 * before that, since afterwards the queue's thread reads them. At the far end `Consume` or,
 * without one, `Log` receives the event.
 */
#include "game/publisher/analytics/EventSender.h"

#include <algorithm>
#include <array>
#include <string_view>

#include "game/board/level/LevelBuilder.h"
#include "game/board/level/LevelEndRecord.h"
#include "game/core/Service.h"
#include "game/core/logging/LogManager.h"
#include "game/core/outward/PlayerLink.h"
#include "game/core/outward/PurchaseLink.h"
#include "game/core/player/LifeHackHelper.h"
#include "game/playscreen/dialogs/start/PrelevelDialog.h"
#include "game/publisher/analytics/EventBuilding.h"
#include "game/publisher/analytics/WembaAnalytics.h"
#include "game/publisher/analytics/records/JsonLevelData.h"
#include "game/publisher/analytics/records/JsonPaymentData.h"
#include "game/publisher/analytics/records/JsonPlayerData.h"
#include "game/publisher/analytics/records/JsonRewardData.h"

namespace game {

namespace {

constexpr DebugLog<LogTags::EventSender> TellOfEvent;

// Works on a JSON copy, so leaving the transaction id out of the log doesn't change the event's
// own record. An event without a record has null as `data`, and erasing a key from null would
// throw, hence the `is_object` test.
void Log(const EventData& event)
{
    TellOfEvent("Consuming event > {0}", event.N);
    // The JSON is built only when the log is enabled.
    if (!LogManager::Enabled) return;
    Json told = event.AsJson();
    // A log is no place for what proves a purchase.
    if (Json& data = told["data"]; data.is_object()) data.erase("transaction_id");
    // Invalid UTF-8 in a text is replaced; the default handler would throw on it.
    TellOfEvent("{0}", told.dump(-1, ' ', false, Json::error_handler_t::replace));
}

// Runs while `Sending` is being built, so the choice between `Consume` and `Log` is made there and
// not for each event.
EventQueue::Receiver Receiver()
{
    const EventQueue::Receiver& consume = EventSender::Consume;
    return consume ? consume : Log;
}

struct Sending : Service<Sending> {
    EventQueue queue{Receiver()};
    bool didSendFriendStatus = false;
};

// Builds a record that needs nothing but the league data. It is returned as a pointer to const,
// the form in which the event holds it.
template <class Record>
std::shared_ptr<const JsonEventData> Filled()
{
    auto record = std::make_shared<Record>();
    record->FillChampionsLeagueData();
    return record;
}

/// The record of an event that came without one; none for most.
std::shared_ptr<const JsonEventData> DefaultRecord(std::string_view name)
{
    using Tags = AnalyticsTags;
    // Matters only for events that arrive without a record, as `AddToQueue` doesn't look here when
    // one is attached. A name that matches none of the cases keeps a null record, which `AsJson`
    // writes as null. So a new tag that goes through `SendEventThreaded` and needs the league data
    // has to be added to this list.
    static constexpr std::array Plain{Tags::SERVER_TIMEOUT,
                                      Tags::SERVER_ERROR,
                                      Tags::MUSIC_STATUS_CHANGED,
                                      Tags::SOUND_STATUS_CHANGED,
                                      Tags::CLOSED_TEAM_REQUEST,
                                      Tags::CLOSED_TEAM_RESPOND,
                                      Tags::CL_LEADERBOARD_OPEN,
                                      Tags::SUPPORTSENT,
                                      Tags::LIFE_USE,
                                      Tags::EPISODE_NAVIGATION_CLOSE,
                                      Tags::SUGGESTED_TEAM_FULL,
                                      Tags::FRIEND_STATUS,
                                      Tags::CONSENT_CLICK,
                                      Tags::FACEBOOK_CONNECT,
                                      Tags::SOCIAL_SEARCH,
                                      Tags::LIFE_INBOX_ERROR,
                                      Tags::AB_TEST_ENTER};
    if (name == Tags::LEVEL_START) return Filled<JsonStartLevel>();
    if (name == Tags::BOOSTER_USE) return Filled<JsonSessionDataWithInventory>();
    if (std::find(Plain.begin(), Plain.end(), name) != Plain.end()) return Filled<JsonBaseData>();
    return nullptr;
}

// Serves both purchase types through the fields they share. The balance goes out twice, as a
// number in `V` and as text in the record. The returned reference points into the record that
// `event` owns, so the caller may add to it until the event is queued.
template <class Purchase>
JsonPurchaseData& FillPurchase(EventData& event, const Purchase& purchase, int coinsBefore)
{
    event.L = EventSender::GetActiveLevelNo();
    event.V = coinsBefore;
    event.St2 = TextOf(purchase.price);
    event.St3 = purchase.currency;
    auto& data = Attach<JsonPurchaseData>(event);
    data.product_id = purchase.productId;
    data.hc_before_purchase = std::to_string(coinsBefore);
    return data;
}

// Three item types have fixed names here; the rest get whatever `TermOf` returns.
std::string NameOf(InventoryItemType type)
{
    switch (type) {
        case InventoryItemType::Coins:
            return "Coins";
        case InventoryItemType::Life:
            return "Life";
        case InventoryItemType::Dice:
            return "Dice";
        default:
            return TermOf(type);
    }
}

}  // namespace

void EventSender::Start()
{
    TellOfEvent("Event Sender is started.");
    Sending::Instance().queue.Start();
}

void EventSender::Dispose()
{
    TellOfEvent("Event Sender is disposed.");
    Sending::Instance().queue.Stop();
}

void EventSender::AddToQueue(EventData event)
{
    TellOfEvent("Adding new event to queue > {0}", event.N);
    if (!event.JsonData) event.JsonData = DefaultRecord(event.N);
    const LeaguePlace league = PlayerLink::championsLeague();
    // Replaces the level that the caller set, even that of a level start: with a league level of
    // 7, an `L` of 1200 becomes -7. An event whose `L` was cleared stays without one.
    if (event.L && league.Stage != 0) event.L = -league.Level;
    Sending::Instance().queue.Add(std::move(event));
}

void EventSender::SendEventThreaded(const std::string& name, std::optional<int> v, const std::string& st2,
                                    const std::string& st3)
{
    Report(name, [&](EventData& event) {
        event.V = v;
        event.St2 = st2;
        event.St3 = st3;
    });
}

// Looks first for a level on the board, then for a choice above 0 in the dialog, then takes the
// next one to win. With no active level, a choice of 0 and 41 as the highest level won, the result
// is 42.
int EventSender::GetActiveLevelNo()
{
    if (LevelBuilder::ActiveLevel()) return LevelBuilder::CurrentLevelNo;
    int chosen = PrelevelDialog::ChosenLevel;
    return chosen > 0 ? chosen : PlayersLevel();
}

// No record is attached, so `AddToQueue` supplies a `JsonStartLevel` by the event's name. `L` is
// set to the level that starts and `V` to the player's own, which differ when an old level is
// replayed.
void EventSender::SendLevelStartEvent(int levelNo, const std::string& levelStartType, const std::string& levelName)
{
    Report(AnalyticsTags::LEVEL_START, [&](EventData& event) {
        event.L = levelNo;
        event.V = PlayersLevel();
        event.St2 = levelStartType;
        event.St3 = levelName;
    });
    // Stands outside `Report`, so a fault while the event is built doesn't keep it from running.
    WembaAnalytics::Instance().SendRetentionEvents();
}

void EventSender::SendLevelEndEvent(const LevelEndRecord& record)
{
    // Goes out under the name `CUSTOM`, with the tag of the level end in `St1` in place of the
    // user's id.
    Report(AnalyticsTags::CUSTOM, [&](EventData& event) {
        // Being empty, it also keeps `AddToQueue` from writing the league level here.
        event.L = {};
        event.St1 = AnalyticsTags::LEVEL_END;
        event.JsonData = std::make_shared<JsonLevelEndData>(record);
    });
    if (record.LevelNo == WembaAnalytics::FirstDaysLevel) WembaAnalytics::Instance().SendD1Level25();
}

void EventSender::SendBoosterUse(const std::string& boosterName)
{
    Report(AnalyticsTags::BOOSTER_USE, [&](EventData& event) {
        event.L = LevelBuilder::CurrentLevelNo;
        event.V = PlayersLevel();
        event.St2 = boosterName;
        // Without an active level `St3` stays empty.
        if (const Level* level = LevelBuilder::ActiveLevel()) event.St3 = level->Name;
    });
}

// Success and failure differ only in the event's name. `V` carries the price, while the balance
// before it goes into the record as text.
void EventSender::SendSpendingData(const std::string& type, int coinsBeforePurchase, int costInCoins, bool success,
                                   const std::string& lifeRefillStatus)
{
    Report(success ? AnalyticsTags::SPENDING_SUCCESS : AnalyticsTags::SPENDING_FAIL, [&](EventData& event) {
        event.L = GetActiveLevelNo();
        event.V = costInCoins;
        event.St2 = type;
        auto& data = Attach<JsonSpendData>(event);
        data.hc_before_spending = std::to_string(coinsBeforePurchase);
        data.if_life_refill = lifeRefillStatus;
    });
}

void EventSender::SendBuyCoinsDialogOpenEvent(int coinsBeforePurchase, const std::string& triggerReason)
{
    Report(AnalyticsTags::BUY_COINS_OPENED, [&](EventData& event) {
        event.L = GetActiveLevelNo();
        event.V = coinsBeforePurchase;
        event.St3 = triggerReason;
        Attach<JsonBuyCoinsData>(event);
    });
}

void EventSender::SendPurchaseAnalyticsData(const CompletedPurchase& purchase)
{
    Report(AnalyticsTags::PURCHASE_SUCCESS, [&](EventData& event) {
        // Takes the cached balance to include the coins just bought: 1500 now with 500 bought
        // gives 1000 before.
        FillPurchase(event, purchase, Coins() - purchase.coins).transaction_id = purchase.transactionId;
    });
}

void EventSender::SendPurchaseAnalyticsData(const FailedPurchase& purchase)
{
    Report(AnalyticsTags::PURCHASE_FAIL, [&](EventData& event) {
        // No coins are subtracted here, so the present balance counts as the one before the
        // purchase.
        JsonPurchaseData& data = FillPurchase(event, purchase, Coins());
        // The store's code, without what it says about the buyer.
        constexpr std::string_view Code = "Code", About = "UserInfo";
        const std::string& reason = purchase.reason;
        // The kept text runs from the first `Code` through the last `UserInfo`, both words
        // included. In `Error Code=2 UserInfo={x}` they start at 6 and 13, so 13 + 8 - 6 = 15
        // characters remain: `Code=2 UserInfo`.
        std::size_t code = reason.find(Code), about = reason.rfind(About);
        // `error_code` is left unset when either word is missing or `UserInfo` begins before
        // `Code` has ended; with the words in reverse order the length below could wrap around.
        if (code != std::string::npos && about != std::string::npos && about >= code + Code.size())
            data.error_code = reason.substr(code, about + About.size() - code);
    });
}

void EventSender::SendZiboChestEvent(const RewardAmounts& rewards)
{
    Report(AnalyticsTags::ZIBO_CHEST, [&](EventData& event) { Attach<JsonLevelChest>(event, rewards); });
}

void EventSender::SendStarChestEvent(const RewardAmounts& rewards)
{
    Report(AnalyticsTags::STAR_CHEST, [&](EventData& event) { Attach<JsonLevelStarChest>(event, rewards); });
}

// The single reward is wrapped as a `RewardAmounts` with one entry, so the record is built in the
// same way as those of the chests.
void EventSender::SendDailyBonusEvent(InventoryItemType type, int amount)
{
    Report(AnalyticsTags::DAILY_BONUS_CLAIM, [&](EventData& event) {
        event.St3 = NameOf(type);
        Attach<JsonDailyBonus>(event, RewardAmounts{{type, amount}});
    });
}

void EventSender::SendCLRewardClaimEvent(const RewardAmounts& rewards)
{
    Report(AnalyticsTags::CL_REWARD_CLAIM, [&](EventData& event) { Attach<JsonLevelStarChest>(event, rewards); });
}

// The 64-bit event id travels as text, since `V` holds only an `int` and is taken by the rank.
void EventSender::SendStClaimEvent(std::int64_t eventId, int rank, const RewardAmounts& rewards)
{
    Report(AnalyticsTags::ST_CLAIM, [&](EventData& event) {
        event.V = rank;
        event.St2 = UserIdHelper::Instance().NickName();
        event.St3 = std::to_string(eventId);
        Attach<JsonLevelStarChest>(event, rewards);
    });
}

void EventSender::SendTtClaimEvent(std::int64_t eventId, int rank, int memberCount, const RewardAmounts& rewards)
{
    Report(AnalyticsTags::TT_CLAIM, [&](EventData& event) {
        event.V = rank;
        event.St2 = std::to_string(UserIdHelper::Instance().TeamId());
        event.St3 = std::to_string(eventId);
        auto& data = Attach<JsonTeamTournament>(event);
        data.member_count = memberCount;
        data.gifts = JsonTeamChestGifts(rewards);
        data.inventory.FillInventoryData();
    });
}

void EventSender::SendTeamChestEvent(std::int64_t teamId, std::int64_t eventId, int progress, int target,
                                     const RewardAmounts& rewards)
{
    Report(AnalyticsTags::TEAM_CHEST, [&](EventData& event) {
        // 1 for a chest with rewards and 0 for one without; `gifts` is filled only in the first
        // case.
        event.V = !rewards.empty();
        event.St2 = std::to_string(teamId);
        event.St3 = std::to_string(eventId);
        auto& data = Attach<JsonTeamChest>(event);
        data.star_count_goal = target;
        data.star_count_collected = progress;
        if (!rewards.empty()) data.gifts.emplace(rewards);
        data.inventory.FillInventoryData();
    });
}

void EventSender::SendChangeNameEvent(const std::string& oldName, const std::string& newName)
{
    Report(AnalyticsTags::CHANGE_NAME, [&](EventData& event) {
        auto& data = Attach<JsonChangeName>(event);
        data.old_name = oldName;
        data.new_name = newName;
    });
}

void EventSender::SendNickEvent(const std::string& nickName, CreateType type)
{
    Report(AnalyticsTags::NICKNAME, [&](EventData& event) {
        // `St1` already holds the user's id, because `Report` sets it before this lambda runs.
        LogManager::Debug(LogTags::BrelmAnalytics, "Event Triggered Nickname >UserId:{0} Nick:{1} CreateType:{2}",
                          event.St1, nickName, int(type));
        event.V = type;
        event.St3 = nickName;
        Attach<JsonSocialNickname>(event).inventory.HC = Coins();
    });
}

// Two inventories go into one record: `hacked_inventory` from the data passed in, and `inventory`
// filled at the time of this call.
void EventSender::SendLifeHackEvent(const LifeHackData& data, bool isRestored)
{
    Report(AnalyticsTags::LIFE_HACK_RESTORE, [&](EventData& event) {
        event.V = data.Level;
        event.St2 = isRestored ? "1" : "0";
        auto& record = Attach<JsonLifeHack>(event);
        record.hacked_cl_stage = data.Stage;
        record.hacked_inventory = JsonInventory(data.Inventory);
        record.inventory.FillInventoryData();
    });
}

void EventSender::SendFriendsAnalyticsEvent(int highestLevel, int count)
{
    // The flag is set before anything is sent, so a report that fails isn't tried again.
    // `exchange` returns the old value: false on the first call, true on later ones.
    if (std::exchange(Sending::Instance().didSendFriendStatus, true)) return;
    LogManager::Debug(LogTags::FBFriendsManager, "Sending FRIEND_STATUS Event. GameFriendCount:{0}", count);
    Report(AnalyticsTags::FRIEND_STATUS, [&](EventData& event) {
        // A negative level or count goes out as 0.
        event.V = std::max(0, highestLevel);
        event.St2 = std::to_string(std::max(0, count));
    });
}

void EventSender::SendFacebookConnectEvent(int maxLevelBefore, std::int64_t userIdBefore, const std::string& referrer)
{
    Report(AnalyticsTags::FACEBOOK_CONNECT, [&](EventData& event) {
        event.V = maxLevelBefore;
        event.St2 = UserIdHelper::Instance().FacebookId();
        event.St3 = std::to_string(userIdBefore);
        // `AttachPlain` doesn't fill in the league data. Because a record is now present,
        // `AddToQueue` doesn't add the default one listed for this name either.
        auto& data = AttachPlain<JsonFacebookConnectData>(event);
        // `V` has the level before and this the level at the time of the call, so a change of
        // progress shows only if it was applied earlier.
        data.max_level_after = PlayersLevel();
        data.connect_from = referrer;
    });
}

// The Facebook id comes from the caller, whereas the connect event reads it from `UserIdHelper`.
void EventSender::SendFacebookDisconnectEvent(int maxLevelBefore, const std::string& logoutFbId,
                                              std::int64_t userIdBefore)
{
    Report(AnalyticsTags::FACEBOOK_DISCONNECT, [&](EventData& event) {
        event.V = maxLevelBefore;
        event.St2 = logoutFbId;
        event.St3 = std::to_string(userIdBefore);
        auto& data = Attach<JsonFacebookDisconnectData>(event);
        data.discon_type = "UserDisconnect";
        data.max_level_after = PlayersLevel();
    });
}

}  // namespace game

/*
 * Keeps the team's chat as the server tells it and signals changes to whoever shows it. Both the
 * history in Fill and single messages in Add pass through Insert, which drops repeated ones and
 * folds help into the request it belongs to. `isNews` decides whether removals and changes are
 * signalled one by one; Fill passes false and sends Replaced at the end. BeginToJoin has to come
 * before Fill, because it notes the ids that belong to the time before.
 */
#include "game/social/chat/TeamChat.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Characters.h"
#include "engine/core/Clock.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/logging/LogManager.h"
#include "game/core/stores/FastPropertiesHelper.h"

namespace game {

namespace {

/// Seconds that a request is still seen after the last help.
constexpr double CompletedStays = 1;

}  // namespace

bool TeamChat::CanBeHelped(const ChatMessage& message)
{
    const std::int64_t user = UserIdHelper::Instance().UserId();
    const auto& request = message.LifeRequest;
    return request && request->FromId != user && !request->IsCompleted() && !request->IsHelpedBy(user);
}

int TeamChat::HelpableCount() const
{
    return int(std::ranges::count_if(messages, CanBeHelped));
}

void TeamChat::ClearAll()
{
    messages.clear();
    joinRequests.clear();
    // Texts still waiting go without Lost; to return them, GiveBackUnheard has to be called first.
    unheard.clear();
    known.clear();
    Replaced();
}

void TeamChat::BeginToJoin(bool isInTeam)
{
    known.clear();
    for (const ChatMessage& message : messages)
        known.insert(message.Id);
    if (!isInTeam) joinRequests.clear();
}

void TeamChat::Fill(const std::vector<ChatMessage>& newestFirst)
{
    const auto meanwhile = std::exchange(messages, {});
    for (std::size_t i = newestFirst.size(); i-- > 0;) {
        const ChatMessage& message = newestFirst[i];
        // Heard already, and not to be matched with waiting texts again: what is older than the
        // 300 newest, what was there before joining, and what Add has taken in since.
        const bool wasHeard = i >= MostMessages || known.contains(message.Id) ||
                              std::ranges::find(meanwhile, message.Id, &ChatMessage::Id) != meanwhile.end();
        if (!wasHeard) Heard(message);
        Insert(message, false);
        ForgetOldest(false);
    }
    // What came while the history was on its way goes after it; Insert leaves out what both
    // contain.
    for (const ChatMessage& message : meanwhile)
        if (!known.contains(message.Id)) Insert(message, false);
    Replaced();
}

void TeamChat::Add(ChatMessage message)
{
    if (!Insert(std::move(message), true)) return;
    Heard(messages.back());
    Added(messages.back());
    ForgetOldest(true);
}

void TeamChat::ForgetOldest(bool isNews)
{
    while (messages.size() > MostMessages) {
        // Requests for lives are passed over; only when nothing else is left does the oldest of
        // them go.
        auto oldest = std::ranges::find_if(messages, [](const ChatMessage& each) { return !each.LifeRequest; });
        if (oldest == messages.end()) oldest = messages.begin();
        const std::string id = oldest->Id;
        messages.erase(oldest);
        if (isNews) Removed(id);
    }
}

void TeamChat::Heard(const ChatMessage& message)
{
    if (message.Type != ChatMessageType::UserMessage || message.FromId != UserIdHelper::Instance().UserId()) return;
    // The server answers in order: if A, B and C wait and B is heard, A and B go and C waits on.
    auto said = std::ranges::find(unheard, message.Message);
    if (said == unheard.end()) said = unheard.begin();  // the server has altered it
    // What was said before it the server didn't want.
    if (said != unheard.end()) unheard.erase(unheard.begin(), said + 1);
}

void TeamChat::GiveBackUnheard()
{
    std::string text;
    for (const std::string& each : std::exchange(unheard, {}))
        text += (text.empty() ? "" : " ") + each;
    if (!text.empty()) Lost(text);
}

bool TeamChat::Insert(ChatMessage message, bool isNews)
{
    using enum ChatMessageType;
    // The members' list tells who is there.
    if (message.Type == Connected || message.Type == Disconnected) return false;
    // What is said while he joins comes with the history and by itself.
    auto isSame = [&](const ChatMessage& each) { return each.Id == message.Id && each.Type == message.Type; };
    // The type counts too, and messages without an id can't be compared, so they are let in.
    if (!message.Id.empty() && std::ranges::any_of(messages, isSame)) return false;
    if (message.Type == LeftRoom || message.Type == UserIsKicked)
        RemoveLifeRequest(message.EffectedSocialUser->Id, isNews);
    // Has to come before the next line, which would remove the very request the help belongs to.
    if (message.Type == HelpedToUser && CountHelp(message, isNews)) return false;
    if (message.LifeRequest) RemoveLifeRequest(message.LifeRequest->FromId, isNews);
    message.Message = FirstCharacters(message.Message, ChatMessage::MostCharacters);
    messages.push_back(std::move(message));
    return true;
}

bool TeamChat::CountHelp(const ChatMessage& help, bool isNews)
{
    const LifeRequest& request = *help.LifeRequest;
    auto asked = std::ranges::find_if(
        messages, [&](const ChatMessage& each) { return each.LifeRequest && each.Id == help.Dependant; });
    if (asked != messages.end()) {
        asked->LifeRequest = request;
        if (isNews) Changed(*asked);
        if (request.IsCompleted()) StartRoutine(RemoveCompleted(asked->Id));
        return true;
    }
    // He may have asked again since.
    const auto isLater = [&](const ChatMessage& each) {
        return each.LifeRequest && each.LifeRequest->FromId == request.FromId &&
               each.LifeRequest->MsgOrder() > request.MsgOrder();
    };
    // Help for an earlier request, say of order 5 while 9 is listed, is dropped without a row.
    if (std::ranges::any_of(messages, isLater)) return true;
    // An earlier help may stand for the message that asked.
    if (request.IsCompleted()) RemoveLifeRequest(request.FromId, isNews);
    // Unfinished help whose request isn't listed gets false and becomes a row itself, in place of
    // the request.
    return request.IsCompleted();
}

Routine TeamChat::RemoveCompleted(std::string messageId)
{
    // The id is held by value, and after the wait everything is checked again, as the message may
    // have gone meanwhile.
    co_await Seconds{CompletedStays};
    const auto isDone = [&](const ChatMessage& each) {
        return each.Id == messageId && each.LifeRequest && each.LifeRequest->IsCompleted();
    };
    if (std::erase_if(messages, isDone) > 0) Removed(messageId);
}

void TeamChat::RemoveLifeRequest(std::int64_t userId, bool isNews)
{
    auto isHis = [=](const ChatMessage& each) { return each.LifeRequest && each.LifeRequest->FromId == userId; };
    auto request = std::ranges::find_if(messages, isHis);
    if (request == messages.end()) return;
    const std::string id = request->Id;
    messages.erase(request);
    if (isNews) Removed(id);
}

void TeamChat::AddJoinRequest(const JoinRequest& request)
{
    if (std::ranges::find(joinRequests, request.Id, &JoinRequest::Id) != joinRequests.end())
        return LogManager::Error(LogTags::ChatTab, "Two join request should not exists from same user!");
    if (joinRequests.size() == MostJoinRequests) return;
    joinRequests.push_back(request);
    JoinRequestAdded(request);
}

void TeamChat::RemoveRequest(std::int64_t userId)
{
    if (std::erase_if(joinRequests, [=](const JoinRequest& each) { return each.Id == userId; }) > 0)
        JoinRequestRemoved(userId);
}

void TeamChat::SetAskLifeTime(std::int64_t serverTime, std::int64_t endTime)
{
    LogManager::Debug(LogTags::ChatTab, "Set Ask Life Time: ServerTime:{0} EndTime:{1}", serverTime, endTime);
    constexpr double Longest = 7 * 86400;  // longer makes no sense
    // Only the difference counts, so the device's clock needn't agree with the server's: 90500 ms
    // become 90 seconds, and an end already past becomes 0.
    const auto seconds = std::int64_t(std::clamp((double(endTime) - double(serverTime)) / 1000, 0., Longest));
    askLifeFrom = Clock::RealTime() + double(seconds);
    FastPropertiesHelper::Instance().UpdateAskLifeAvailableTime(std::int64_t(Clock::Utc()) + Clock::UtcOffset() +
                                                                seconds);
    AskLifeChanged();
}

int TeamChat::SecondsLeftForAskLife() const
{
    // Rounded up, so that 0.2 seconds still show as 1 and not as now.
    return askLifeFrom ? int(std::ceil(*askLifeFrom - Clock::RealTime())) : 0;
}

void TeamChat::Update()
{
    if (!askLifeFrom || Clock::RealTime() < *askLifeFrom) return;
    // Cleared before the signal, so that listeners already read 0.
    askLifeFrom.reset();
    AskLifeChanged();
}

}  // namespace game

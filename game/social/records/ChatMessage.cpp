/*
 * Turns the team server's JSON into chat messages, the data of a join and inbox messages. A
 * ChatMessage first settles its type, which decides how the body is read: as a player's text, a
 * user, a life request or a bare id. Events about users become finished sentences here, in the
 * language of the moment. JoinData runs its history through the same constructor, then drops what
 * the chat doesn't show and brings requests for help up to date from the team's own records.
 */
#include "game/social/records/ChatMessage.h"

#include <algorithm>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "engine/core/Clock.h"
#include "engine/files/Texts.h"
#include "game/Prelude.h"

namespace game {

namespace {

/// The server counts the kinds from 0.
ChatMessageType TypeOf(std::int64_t number)
{
    // Shifts the server's number by one, as Unknown takes 0 here: 0 becomes UserMessage and -1
    // Unknown. Clamping comes first so that a huge number can't overflow: 5000 becomes 99, then
    // 100, which has no name and ends as Unknown.
    const auto type = ChatMessageType(std::clamp<std::int64_t>(number, -1, 99) + 1);
    return *NameOf(type) ? type : ChatMessageType::Unknown;
}

}  // namespace

// An empty name marks a value outside the enum. TypeOf relies on that, so a new kind without a
// case here is read as Unknown.
const char* NameOf(ChatMessageType type)
{
    switch (type) {
        using enum ChatMessageType;
        case Unknown:
            return "Unknown";
        case UserMessage:
            return "UserMessage";
        case LeftRoom:
            return "LeftRoom";
        case JoinRoom:
            return "JoinRoom";
        case Disconnected:
            return "Disconnected";
        case HelpAsked:
            return "HelpAsked";
        case HelpedToUser:
            return "HelpedToUser";
        case Connected:
            return "Connected";
        case AcceptedToTeam:
            return "AcceptedToTeam";
        case NewManagerAssignedToTeam:
            return "NewManagerAssignedToTeam";
        case UserIsKicked:
            return "UserIsKicked";
    }
    return "";
}

ChatMessage::ChatMessage(const SocialJson& message)
    : Id(ComicJson::GetString("id", message)),
      Dependant(ComicJson::GetString("dependant", message)),
      FromId(ComicJson::GetLong("fid", message)),
      FromName(ComicJson::GetString("from", message)),
      ReceivedDate(double(std::max<std::int64_t>(0, ComicJson::GetLong("date", message))))
{
    // The -1 counts when the message is no object and gives Unknown. An object without a type
    // reads as 0 and so is a UserMessage.
    Type = TypeOf(ComicJson::GetLong("type", message, -1));
    const SocialJson& body = ComicJson::Get("msg", message);
    // For events whose body is the user himself. He is read first because the sentence needs his
    // nick.
    const auto tellOf = [&](const char* term) {
        EffectedSocialUser.emplace(body);
        Message = Texts::Get(term, {EffectedSocialUser->Nick});
    };
    switch (Type) {
        using enum ChatMessageType;
        case Unknown:
            break;
        case UserMessage:
            Message = ComicJson::GetString("msg", message);
            break;
        case LeftRoom:
            tellOf("Social_Left");
            break;
        case JoinRoom:
        case AcceptedToTeam:
            tellOf("Social_Join");
            break;
        case Disconnected:
            tellOf("Social_Offline");
            break;
        case Connected:
            tellOf("Social_Online");
            break;
        case HelpAsked:
            LifeRequest.emplace(body);
            break;
        case HelpedToUser:
            // Here the request lies one level deeper, beside the helper. FromName becomes the
            // helper's nick, while FromId stays as the message gave it.
            LifeRequest.emplace(ComicJson::Get("lifeRequest", body));
            FromName = ComicJson::GetString("helperNick", body);
            HelperId = ComicJson::GetLong("helper", body);
            break;
        case NewManagerAssignedToTeam:
            // The body is the new leader's id itself, not an object.
            HelperId = ComicJson::AsLong(body);
            break;
        case UserIsKicked:
            EffectedSocialUser.emplace(ComicJson::Get("user", body));
            Message = Texts::Get("Social_Kicked", {EffectedSocialUser->Nick, ComicJson::GetString("kickerName", body)});
            break;
    }
}

std::string ChatMessage::DateAsAgoText() const
{
    const auto seconds = std::int64_t(Clock::Utc() - ReceivedDate);
    // The cut to whole seconds makes 0.6 a 0, and a clock behind the server's gives a negative
    // number; both give no text. An unknown date would otherwise count from 1970.
    if (seconds <= 0 || ReceivedDate == 0) return "";
    struct Unit {
        std::int64_t count;
        const char* term;
    };
    // Each count is what the larger units leave over: 93784 seconds are 1 day, 2 hours, 3 minutes
    // and 4 seconds.
    const Unit units[] = {{seconds / 86400, "daysStr"},
                          {seconds % 86400 / 3600, "hoursStr"},
                          {seconds % 3600 / 60, "minutesStr"},
                          {seconds % 60, "secondsStr"}};
    // Finds one in every case, since at least one count is above 0 when seconds is.
    const Unit* first = std::ranges::find_if(units, [](const Unit& unit) { return unit.count > 0; });
    std::string ago;
    // Names the largest unit and the one right after it, if that isn't 0: 93784 gives days and
    // hours, but 3605 gives just the hour, as its minutes are 0.
    for (const Unit* unit = first; unit < std::min(first + 2, std::end(units)); ++unit)
        if (unit->count > 0) ago += Texts::Get("AgoUnit", {std::to_string(unit->count), Texts::Get(unit->term)});
    return Texts::Get("AgoText", {ago});
}

JoinData::JoinData(const SocialJson& data)
    : CurrentTeam(ComicJson::Get("team", data)), ServerTime(ComicJson::GetLong("serverTime", data))
{
    // A missing or unreadable id is 0, so this also catches an answer without a team.
    if (CurrentTeam.Id <= 0) throw std::invalid_argument("a join without a team");
    const SocialJson& history = ComicJson::Get("history", data);
    // A join without a history is still valid and leaves Messages empty.
    if (!history.is_array()) return;
    for (const SocialJson& each : history) {
        ChatMessage message(each);
        // As they are when they arrive one by one.
        if (message.Type == ChatMessageType::Unknown || message.Type == ChatMessageType::NewManagerAssignedToTeam)
            continue;
        if (message.Type == ChatMessageType::HelpAsked) {
            // Comes before the lookup, which goes by player: a finished request would otherwise
            // take over the data of a newer one by the same player and show as open.
            if (message.LifeRequest->IsCompleted()) continue;
            auto open = CurrentTeam.Helps.find(message.LifeRequest->FromId);
            if (open != CurrentTeam.Helps.end()) message.LifeRequest = open->second;
            // Checked again because the team's record can be further on: the message may list
            // three helpers where the record has all five.
            if (message.LifeRequest->IsCompleted()) continue;
        }
        Messages.push_back(std::move(message));
    }
}

InboxMessage::InboxMessage(const SocialJson& message)
    : Type(ComicJson::GetInt("mtype", message)),
      CampaignType(ComicJson::GetInt("ctype", message)),
      FromNick(ComicJson::GetString("from", message)),
      MessageId(ComicJson::GetString("id", message)),
      FromId(ComicJson::GetLong("fromId", message)),
      RejectedToTeam(ComicJson::GetLong("rejectedToTeam", message))
{
}

}  // namespace game

#pragma once
#include <optional>
#include <string>
#include <vector>

#include "game/social/records/Team.h"

namespace game {

enum class ChatMessageType {
    Unknown = 0,
    UserMessage = 1,
    LeftRoom = 2,
    JoinRoom = 3,
    Disconnected = 4,
    HelpAsked = 5,
    HelpedToUser = 6,
    Connected = 7,
    AcceptedToTeam = 8,
    NewManagerAssignedToTeam = 9,
    UserIsKicked = 10
};
const char* NameOf(ChatMessageType type);

/// Something that was said in the team's chat, or that has happened in the team.
struct ChatMessage {
    static constexpr int MostCharacters = 512;

    ChatMessage() = default;
    explicit ChatMessage(const SocialJson& message);

    ChatMessageType Type = ChatMessageType::Unknown;
    std::string Id;
    /// The id of the message that this one is about.
    std::string Dependant;
    std::int64_t FromId = 0;
    std::string FromName;
    /// Seconds since 1970; 0: not known.
    double ReceivedDate = 0;
    /// As players read it. A player's text is shown as it is, never as markup.
    std::string Message;
    /// Who came, went or was kicked.
    std::optional<SocialUser> EffectedSocialUser;
    /// With `HelpAsked` and `HelpedToUser`.
    std::optional<game::LifeRequest> LifeRequest;
    /// Who has helped, or leads the team now.
    std::int64_t HelperId = 0;

    /// How long ago it was; empty for less than a second.
    std::string DateAsAgoText() const;
};

/// What the player gets with the team that he joins.
struct JoinData {
    /// Throws when there is no team in it.
    explicit JoinData(const SocialJson& data);

    Team CurrentTeam;
    /// The newest first.
    std::vector<ChatMessage> Messages;
    /// Milliseconds since 1970.
    std::int64_t ServerTime = 0;
};

/// Something that waits for the player at the team's server.
struct InboxMessage {
    enum Kinds { Life = 1, RejectedRequest = 2, Prize = 3 };
    static constexpr int TeamPrize = 1;

    InboxMessage() = default;
    explicit InboxMessage(const SocialJson& message);

    int Type = 0;
    /// Of a `Prize`: `TeamPrize` is in coins.
    int CampaignType = 0;
    std::string FromNick, MessageId;
    std::int64_t FromId = 0;
    /// The team that doesn't want him.
    std::int64_t RejectedToTeam = 0;
};

}  // namespace game

#pragma once
#include <deque>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "engine/core/Signal.h"
#include "engine/scene/Component.h"
#include "game/Prelude.h"
#include "game/social/records/ChatMessage.h"

namespace game {

/// What the chat of the player's team shows, in its order: messages, what has happened, requests for lives that can
/// still be helped, and players who want to join. Lives beside its `SocialHelper`.
class TeamChat : public Component {
public:
    /// What came before is forgotten, except requests for lives.
    static constexpr std::size_t MostMessages = 300;
    /// The others come with a later login.
    static constexpr std::size_t MostJoinRequests = 100;

    /// The oldest first. Of each member there is at most one request for lives. Whether the player wants to see what
    /// others write is up to who shows it.
    const std::deque<ChatMessage>& Messages() const { return messages; }
    /// For the leader: who waits for his word.
    const std::vector<JoinRequest>& JoinRequests() const { return joinRequests; }
    /// Seconds until the player can ask for lives again; 0: now.
    int SecondsLeftForAskLife() const;
    /// How many requests for lives the player can help.
    int HelpableCount() const;
    static bool CanBeHelped(const ChatMessage& message);

    /// Everything is another one.
    Signal<> Replaced;
    /// The last one of `Messages` is new.
    Signal<ChatMessage> Added;
    /// Somebody has helped: the request, by its message's id, has another `LifeRequest`.
    Signal<ChatMessage> Changed;
    /// By the message's id.
    Signal<std::string> Removed;
    Signal<JoinRequest> JoinRequestAdded;
    /// By the player's id.
    Signal<std::int64_t> JoinRequestRemoved;
    /// What the player has said and nobody has heard: he can say it again.
    Signal<std::string> Lost;
    /// The wait for lives has begun or ended, or is another one.
    Signal<> AskLifeChanged;

    // For the connection.

    void ClearAll();
    /// The player asks for a team. What the server tells from now on may belong to it already. `isInTeam`: he is in
    /// one, and may stay there.
    void BeginToJoin(bool isInTeam);
    /// `newestFirst`: what was said there before.
    void Fill(const std::vector<ChatMessage>& newestFirst);
    void Add(ChatMessage message);
    /// The player says something. The server repeats what it has taken, in this order.
    void Said(std::string text) { unheard.push_back(std::move(text)); }
    /// Nothing more will be heard of it.
    void GiveBackUnheard();
    void AddJoinRequest(const JoinRequest& request);
    void RemoveRequest(std::int64_t userId);
    /// Both in milliseconds since 1970.
    void SetAskLifeTime(std::int64_t serverTime, std::int64_t endTime);

    void Update() override;

private:
    /// False when it only changes what is there.
    bool Insert(ChatMessage message, bool isNews);
    /// True when it doesn't belong to a row of its own.
    bool CountHelp(const ChatMessage& help, bool isNews);
    void RemoveLifeRequest(std::int64_t userId, bool isNews);
    void ForgetOldest(bool isNews);
    Routine RemoveCompleted(std::string messageId);
    void Heard(const ChatMessage& message);

    std::deque<ChatMessage> messages;
    std::vector<std::string> unheard;
    /// Ids of the messages that were there when he asked for a team.
    std::set<std::string> known;
    std::vector<JoinRequest> joinRequests;
    /// Real time since the start.
    std::optional<double> askLifeFrom;
};

}  // namespace game

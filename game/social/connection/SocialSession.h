#pragma once
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "engine/network/WebSocket.h"
#include "engine/scene/Component.h"
#include "game/Prelude.h"
#include "game/core/PerStart.h"
#include "game/core/device/Traceroute.h"
#include "game/social/connection/SocialRequests.h"
#include "game/social/records/ChatMessage.h"

namespace engine {
class SocketIo;
struct SocketIoError;
}  // namespace engine

namespace game {

class SocialChatModule;
class SocialHelper;
class SocialTeamModule;
class UserModule;

/// The connection to the team's server, and what is known as long as it lasts. It finds the server, connects again when
/// it is lost, and follows when the server sends the player elsewhere. Lives beside its `SocialHelper`.
class SocialSession : public Component {
public:
    /// Carries the messages. Tests put a server of their own in its place.
    static inline PerStart<WebSocket::Opener> transport = WebSocket::Open;

    bool IsConnected = false;
    /// The server knows who the player is.
    bool IsAuthenticated = false;
    /// Empty for who has no nickname yet.
    std::optional<SocialUser> CurrentSocialUser;
    std::optional<Team> JoinedTeam;
    /// Ids of the members who are there.
    std::set<std::int64_t> OnlineUsers;
    /// Null before the first connection.
    std::unique_ptr<UserModule> User;
    std::unique_ptr<SocialTeamModule> TeamModule;
    std::unique_ptr<SocialChatModule> ChatModule;
    /// The last one that the server has sent the player to.
    std::string LatestHost;
    SocialRequests Requests;

    SocialSession();
    ~SocialSession() override;

    /// To the server of the player's team.
    void ConnectSmart();
    /// Closes the connection first.
    void Reconnect();
    /// What the server says makes no sense: another login may. The first one follows at once, each further one waits
    /// longer, until one has led somewhere.
    void TryAgain();
    /// False when several logins have come of it already.
    bool TryAgainForAWhile();
    /// The player belongs on another server. What he has asked for goes on there, as soon as with `TryAgain`.
    /// False when it isn't safe there.
    bool ChangeHost(const std::string& host);
    /// The login has led to a team, or to those that can be joined.
    void HasArrived();
    void Close();
    /// Also while it is closed for maintenance, or tries to connect.
    bool HasSocket() const { return socket != nullptr; }
    /// The server that it was last connected to.
    std::string Host() const;

    /// Sends a request. It ends with the response of that name, or without an answer.
    Question<SocialReply> Ask(const char* request, std::vector<SocialJson> arguments, const char* response);
    void Tell(const char* event, std::vector<SocialJson> arguments);
    /// How often the connection was lost; a change of host doesn't count.
    int Losses() const { return losses; }

    bool IsMaintenance() const { return maintenance == Maintenance::Found; }
    /// The next connection that fails asks again.
    void ForgetMaintenance() { maintenance = Maintenance::Unknown; }

    // Who is in the team.

    void AddOnlineUser(const SocialUser& user);
    void RemoveOnlineUser(std::int64_t user);
    void AddUserToTeam(const SocialUser& user);
    void RemoveUserFromTeam(std::int64_t user);
    void CountHelp(std::int64_t helper, const LifeRequest& request);
    void SetManager(std::int64_t user);
    /// Members' scores in the champions league. Those of many who come and go are asked for together.
    void AskLeagueScores(const std::vector<std::int64_t>& users) { unscored.insert(users.begin(), users.end()); }

    void Update() override;
    void Destroyed() override;

private:
    enum class Maintenance { Unknown, Asked, Found };

    void Connect(const std::string& address);
    void Disconnect();
    /// The player sees that there is no way to the server.
    void GiveUp();
    void Forget();
    void FetchLeagueScores();
    double NextWait();
    /// Without an address to the server of the player's team.
    Routine ComeBack(double seconds, std::string address);
    SocialHelper& Owner() const;
    void Watch();
    Routine ConnectionMonitor();
    void CheckForMaintenance();
    void OnConnect();
    void OnDisconnect();
    void OnError(const SocketIoError& error);

    std::unique_ptr<SocketIo> socket;
    std::string address;
    /// Members whose league score is to be asked for, and when that may be.
    std::set<std::int64_t> unscored;
    double nextScores = 0;
    Run monitor, wayBack;
    Maintenance maintenance = Maintenance::Unknown;
    bool changingHost = false;
    int errors = 0;      ///< since the last connection was begun
    int reconnects = 0;  ///< since a server was last chosen by chance
    int losses = 0;
    int waysBack = 0;               ///< that have led nowhere
    std::optional<double> arrived;  ///< when this connection has
    Traceroute trace;
};

}  // namespace game

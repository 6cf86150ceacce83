#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "game/core/Service.h"
#include "game/core/stores/Stored.h"

namespace game {

/// Who the player is: the account at the backend, the social network, the team and this device. A text that is not
/// there is empty. Tokens are kept in the device's secret store and never logged.
class UserIdHelper : public Service<UserIdHelper> {
public:
    static constexpr const char* KeyUserId = "UserId";
    static constexpr const char* KeyUserToken = "UserToken";
    static constexpr const char* KeyFacebookId = "FBId";
    static constexpr const char* KeyFacebookToken = "FBToken";
    static constexpr const char* KeyFacebookName = "FBName";
    static constexpr const char* KeyTeamId = "TeamId";
    static constexpr const char* KeyTeamName = "TeamName";
    static constexpr const char* KeyTeamMemberCount = "TeamMemberCount";
    static constexpr const char* KeyNickName = "NickName";
    static constexpr const char* KeyOldUserId = "OldUserId";
    static constexpr const char* KeyOldUserToken = "OldUserToken";
    static constexpr const char* KeyDeviceId = "KeyDeviceId";

    bool IsPaidUser = false;

    UserIdHelper();

    /// Save and secrets can both be written now. Accounts change only then.
    static bool CanStoreAccount();

    /// 0: no account yet.
    std::int64_t UserId() { return Read().userId; }
    const std::string& Token() { return Read().token; }
    const std::string& FacebookId() { return Read().facebookId; }
    const std::string& FacebookToken() { return Read().facebookToken; }
    const std::string& FacebookName() { return Read().facebookName; }
    bool IsConnectedToFb() { return !Read().facebookId.empty(); }
    const std::string& NickName() { return Read().nickName; }
    const std::string& TeamName() { return Read().teamName; }
    /// 0: in no team.
    std::int64_t TeamId() { return Read().teamId; }
    int TeamMemberCount() { return Read().teamMemberCount; }

    // These are stored by the next `WriteToDb`.
    void SetUserId(std::int64_t id) { Read().userId = id; }
    void SetToken(const std::string& token) { Read().token = token; }
    void SetFacebookId(const std::string& id) { Read().facebookId = id; }
    void SetFacebookToken(const std::string& token) { Read().facebookToken = token; }
    void SetFacebookName(const std::string& name) { Read().facebookName = name; }
    void WriteToDb();
    void ReadFromDb();

    /// Every change of the player's team: `PlayerLink::teamChanged` tells of it. Another account brings its own team,
    /// of which that doesn't tell.
    void UpdateUserTeam(std::int64_t teamId, const std::string& teamName, int memberCount);
    void UpdateNickName(const std::string& name);

    /// The account that is set aside while others are tried, until the player is back in it.
    std::int64_t OldUserId() const { return oldUserId; }
    void SetOldUserId(std::int64_t id) { oldUserId = id; }
    std::string OldUserToken() const;
    /// After his id, in one transaction with it.
    void SetOldUserToken(const std::string& token);
    /// One that waits already has its turn after this one.
    void SaveCurrentUserIdAndToken();
    void LoadOldUser();
    /// The account that plays will be set aside even if another one waits, as long as nobody signs in to it.
    bool WaitsToo() const { return waitsToo; }
    void SetWaitsToo(bool waits) { waitsToo = waits; }

    /// 22 characters, made once for an installation.
    std::string DeviceId();
    std::int64_t DeviceIdInt();
    void InitDeviceId(bool deleteOld);

    /// The player is nobody again, on a new device.
    void Reset();

private:
    struct Identity {
        std::int64_t userId = 0, teamId = 0;
        std::string token, facebookId, facebookToken, facebookName, nickName, teamName;
        int teamMemberCount = 0;
    };
    Identity& Read();
    void ForgetOldUser();

    static inline Stored<std::int64_t> userId{KeyUserId}, teamId{KeyTeamId}, oldUserId{KeyOldUserId};
    static inline Stored<int> teamMemberCount{KeyTeamMemberCount};
    static inline Stored<std::string> facebookId{KeyFacebookId}, facebookName{KeyFacebookName}, teamName{KeyTeamName},
        nickName{KeyNickName}, deviceId{KeyDeviceId};
    /// Those that wait behind the old user, the next one first, each followed by a blank.
    static inline Stored<std::string> olderUserIds{"OlderUserIds"};
    static inline Stored<bool> waitsToo{"CameByLinking", false, ClearedBy::AccountChange};
    std::optional<Identity> identity;
};

}  // namespace game

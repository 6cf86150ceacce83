#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "game/backend/calls/Reply.h"
#include "game/core/Service.h"
#include "game/core/database/GenericDao.h"

namespace game {

/// The stars of a member, or of the whole team: then the user id is the event's, negated.
struct TeamChestEntity : Entity {
    std::int64_t UserId = 0;
    std::string NickName;
    /// As the player saw it last, and now.
    int LastStarCount = 0, CurrentStarCount = 0;
    /// Of the chest, or whether the member has opened it.
    int Status = 0;
};

/// What the server last told of the team's chest, with the stars that were won since.
class TeamChestDao : public Service<TeamChestDao>, public GenericDao<TeamChestEntity> {
public:
    TeamChestDao();

    std::optional<TeamChestEntity> GetTeamChestEntity(int eventId) const;
    /// The one with the most stars first.
    std::vector<TeamChestEntity> GetTeamChestMembers(int eventId) const;
    /// Replaces everything, but for what the player has seen of the team's stars.
    void UpdateAllFromBackend(const wire::TcStatusResponseMessage& status);
    /// The user's and the team's.
    void IncrementUserStarCount(std::int64_t userId, int eventId, int stars);
    void UpdateUserStatus(std::int64_t userId, int status);
    void UpdateNickName(std::int64_t userId, const std::string& name);
    void UpdateLastStarCountsWithCurrentOnes();
};

}  // namespace game

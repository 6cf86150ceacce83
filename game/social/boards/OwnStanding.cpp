#include "game/social/boards/OwnStanding.h"

#include "game/core/identity/UserIdHelper.h"
#include "game/core/outward/PlayerLink.h"
#include "game/core/player/LevelHelper.h"
#include "game/social/SocialHelper.h"

namespace game {

OwnStanding::OwnStanding()
    : Level(LevelHelper::Instance().GetHighestLevelUserWon()), LeagueScore(PlayerLink::championsLeague().Stage)
{
    UserIdHelper& user = UserIdHelper::Instance();
    UserId = user.UserId();
    FacebookId = user.FacebookId();
    Name = user.FacebookName();
    NickName = user.NickName();
    if (user.TeamId() == 0) return;
    TeamId = user.TeamId();
    TeamName = user.TeamName();
    const SocialHelper* social = SocialHelper::InstanceOrNull();
    const Team* team = social ? social->JoinedTeam() : nullptr;
    if (team && team->Id == TeamId) TeamBadge = team->Badge;
}

}  // namespace game

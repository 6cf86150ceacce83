/*
 * Keeps the stars of a team chest in one table, with a row for each member and one for the whole
 * team. UpdateAllFromBackend replaces the rows with the server's view; between two answers the
 * other updates carry on from there with won stars, statuses and names. Each row has the count
 * last seen beside the current one, and the difference is what can be shown as growth.
 */
#include "game/events/teamchest/TeamChestDao.h"

#include <algorithm>

namespace game {

namespace {

/// The row of the team.
std::int64_t TeamOf(int eventId)
{
    // Event 12 has row -12, beside the members' rows under their user ids.
    return -std::int64_t(eventId);
}

}  // namespace

TeamChestDao::TeamChestDao()
    : GenericDao("TeamChest",
                 {{"userId", "INTEGER NOT NULL", &TeamChestEntity::UserId},
                  {"nickName", "TEXT NOT NULL", &TeamChestEntity::NickName},
                  {"lastStarCount", "INTEGER NOT NULL", &TeamChestEntity::LastStarCount},
                  {"currentStarCount", "INTEGER NOT NULL", &TeamChestEntity::CurrentStarCount},
                  {"status", "INTEGER", &TeamChestEntity::Status}},
                 "INTEGER NOT NULL PRIMARY KEY")
{
}

std::optional<TeamChestEntity> TeamChestDao::GetTeamChestEntity(int eventId) const
{
    return CreateEntityFromSql("select * from TeamChest where userId = ?", {TeamOf(eventId)});
}

std::vector<TeamChestEntity> TeamChestDao::GetTeamChestMembers(int eventId) const
{
    return CreateEntitiesFromManyRows(
        "select * from TeamChest where userId != ? order by currentStarCount desc, userId", {TeamOf(eventId)});
}

void TeamChestDao::UpdateAllFromBackend(const wire::TcStatusResponseMessage& status)
{
    // Read before the table is emptied: with 40 seen and 55 now, the new row keeps 40 and 55.
    // Without a former row both are 55, and there is no growth to show.
    std::optional<TeamChestEntity> before = GetTeamChestEntity(status.eventid());
    std::vector<TeamChestEntity> rows{{{},
                                       TeamOf(status.eventid()),
                                       status.teaminfo().name(),
                                       before ? before->LastStarCount : status.progress(),
                                       status.progress(),
                                       status.status()}};
    // The team's list decides who gets a row: a member with no part in the chest gets 0 stars, and
    // someone in the chest but not in the team is left out.
    for (const auto& member : status.teammembers()) {
        auto part = std::ranges::find(status.chestmembers(), member.id(), &wire::TcMemberInfo::id);
        bool isIn = part != status.chestmembers().end();
        int stars = isIn ? part->progress() : 0;
        rows.push_back({{}, member.id(), member.nick(), stars, stars, isIn ? part->claimed() : 0});
    }
    // Removing and writing belong together: if one fails, the former rows stay.
    Transaction update;
    RemoveAll();
    CreateManyEntities(rows);
    update.Commit();
}

void TeamChestDao::IncrementUserStarCount(std::int64_t userId, int eventId, int stars)
{
    // For 3 stars of user 7 in event 12, rows 7 and -12 both grow by 3. The last counts stay
    // behind until they have been shown.
    Database().ExecuteUpdate(
        "update TeamChest set currentStarCount = currentStarCount + ? where userId = ? or userId = ?",
        {std::int64_t(stars), userId, TeamOf(eventId)});
}

void TeamChestDao::UpdateUserStatus(std::int64_t userId, int status)
{
    Database().ExecuteUpdate("update TeamChest set status = ? where userId = ?", {std::int64_t(status), userId});
}

void TeamChestDao::UpdateNickName(std::int64_t userId, const std::string& name)
{
    Database().ExecuteUpdate("update TeamChest set nickName = ? where userId = ?", {name, userId});
}

void TeamChestDao::UpdateLastStarCountsWithCurrentOnes()
{
    Database().ExecuteUpdate("update TeamChest set lastStarCount = currentStarCount");
}

}  // namespace game

/*
 * Moves a player between teams in two steps, leaving and then joining, with two stored team ids as
 * the memory between them. Run asks to leave and stores the ids on the way, GoOn joins the stored
 * target, and a refusal turns him round to his old team. GoOn reads its target from storage, not
 * from its caller, so a change begun earlier can be continued.
 */
#include "game/social/actions/ChangeTeamAction.h"

#include "engine/core/Clock.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/logging/LogManager.h"
#include "game/core/stores/Stored.h"
#include "game/social/SocialHelper.h"
#include "game/social/actions/LeaveTeamAction.h"
#include "game/social/connection/SocialReply.h"

namespace game {

namespace {

// From team 3 to team 7 the pair is (7, 3), on the way back (3, 0), and (0, 0) when no change is
// under way.
Stored<std::int64_t> changesTo{"TeamChangesTo", 0, ClearedBy::AccountChange},
    changesFrom{"TeamChangesFrom", 0, ClearedBy::AccountChange};

void Keep(std::int64_t to, std::int64_t from)
{
    changesTo = to;
    changesFrom = from;
}

/// Whether he has left his team although nobody said so. A new login tells, if it comes soon.
RoutineFor<bool> HasLeft(Ref<SocialHelper> social)
{
    const Ref<SocialSession> session = social->CurrentSession();
    if (!session) co_return false;
    // The present login may still name the old team, so a new one is begun. Without a login after
    // 10 seconds he counts as not having left.
    if (session->IsAuthenticated) session->TryAgain();
    const double latest = Clock::Time() + 10;
    co_await Until{[=] { return session->IsAuthenticated || Clock::Time() > latest; }};
    co_return session->IsAuthenticated && session->CurrentSocialUser && session->CurrentSocialUser->TeamId == 0;
}

}  // namespace

RoutineFor<bool> ChangeTeamAction::Run(Ref<SocialHelper> social, std::int64_t teamId, JoinOrigin origin)
{
    const std::int64_t former = UserIdHelper::Instance().TeamId();
    auto setOut = [=] { Keep(teamId, former); };
    if (former != 0 && IsOnTheWay()) setOut();  // since the last try he may be out already
    const bool isOut = former == 0 || co_await LeaveTeamAction::Run(social, SocialHelper::Wish::OfGame, setOut) ||
                       co_await HasLeft(social);
    if (isOut) co_return co_await GoOn(social, std::move(origin));
    SocialHelper::Say("Error_TryAgain");
    co_return false;
}

void ChangeTeamAction::TurnBack()
{
    // With a source of 0 he is going back already, and the swap would wipe his target.
    if (IsOnTheWay() && changesFrom != 0) Keep(changesFrom, 0);
}

bool ChangeTeamAction::IsOnTheWay()
{
    return changesTo != 0;
}

RoutineFor<bool> ChangeTeamAction::GoOn(Ref<SocialHelper> social, JoinOrigin origin)
{
    const std::int64_t teamId = changesTo;
    if (teamId == 0) co_return false;  // nobody takes him, or another account plays by now
    const bool isBack = changesFrom == 0;
    LogManager::Debug(LogTags::ChangeTeam, isBack ? "Joining old team: {0}" : "Joining new team: {0}", teamId);
    if (isBack) origin = {.From = JoinOrigin::REF_JOIN_BACK};
    origin.Type = JoinOrigin::CHANGE;
    // Try and not Run, which would forget the stored ids first.
    const SocialReply reply = co_await JoinTeamAction::Try(social, teamId, std::move(origin));
    // The ids may have changed during the wait, through TurnBack for instance; then this answer no
    // longer decides the way.
    if (reply.Ok() || changesTo != teamId) co_return reply.Ok();
    // When 7 refuses, (7, 3) becomes (3, 0) and the next round joins 3. If 3 refuses too, (0, 0)
    // ends the round after that at once.
    if (reply.ErrorNo() > 0 && reply.ErrorNo() != SocialError::OtherHost) Keep(changesFrom, 0);
    if (JoinTeamAction::IsRefused(reply)) co_return co_await GoOn(social, {});
    social->CurrentSession()->TryAgainForAWhile();  // he may be in it all the same: the next login tells, and goes on
    co_return false;
}

void ChangeTeamAction::Arrive(std::int64_t teamId)
{
    if (changesTo == teamId) Forget();
}

void ChangeTeamAction::Forget()
{
    if (IsOnTheWay()) Keep(0, 0);
}

}  // namespace game

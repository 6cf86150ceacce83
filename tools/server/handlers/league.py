"""The champions league, for those who have won the last level. Its one group carries the league's id."""
import pathlib

import wire
from handlers.social import rename
from players import LEVELS
from protocol import Refused, answers
from schedule import LEAGUE, Event
from world import chance, pick

_OPPONENTS = 29
_STAGES = 30
_MOST_STAGES = 1000  # who has won all begins again
_LEVELS = pathlib.Path(__file__).resolve().parents[3] / 'data/levels'


@answers('CL_STATUS_MSG', 'ClStatusMessage')
def league_status(call, body):
    """A league that the player is in stays until its reward is claimed."""
    league = call.player.league
    event = call.server.schedule.find(league['id']) if league else None
    if event and f'prize {event.id}' not in call.player.claims:
        status = 'CONNECTED' if call.now < event.end else 'FINISHED'
    else:
        event = call.server.schedule.current(LEAGUE)
        open_ = event and event.id != league.get('id') and body.maxLevel >= LEVELS
        status = 'OPEN' if open_ else 'CLOSED'
    if status == 'CLOSED':
        return wire.ClStatusResponseMessage(status=wire.league_status(status))
    return wire.ClStatusResponseMessage(
        status=wire.league_status(status), ClId=event.id, duration=int(max(0, event.end - call.now)),
        leaderboard=_group(call, event) if status != 'OPEN' else None, levels=_levels(event), rewards=event.data)


@answers('CL_JOIN_MSG', 'ClJoinMessage')
def join_league(call, body):
    player, event = call.player, call.server.schedule.current(LEAGUE)
    if not event or event.id != body.ClId:
        return wire.ClJoinResponseMessage(status=wire.join_status('FAILED'))
    if not player.nickname and not rename(call, body.nickname):
        return wire.ClJoinResponseMessage(status=wire.join_status('NO_NICKNAME'))
    if player.league.get('id') != event.id:
        player.league = {'id': event.id, 'joined': call.now, 'stage': 1}
    return wire.ClJoinResponseMessage(status=wire.join_status('SUCCESS'), leaderboard=_group(call, event))


@answers('CL_GET_LEADERBOARD_MSG', 'ClGetLeaderboardMessage')
def league_board(call, body):
    event = call.server.schedule.find(body.groupId)
    if not event or event.type != LEAGUE:
        raise Refused
    return wire.ClGetLeaderboardResponseMessage(leaderboard=_group(call, event))


@answers('CL_SYNC_LEVEL_MSG', 'ClSyncLevelMessage')
def sync_stage(call, body):
    """Stars of the league's levels count for the other events, once for each stage, by whatever way the stage became
    known."""
    league = call.player.league
    if not 1 <= body.index <= _MOST_STAGES:
        raise Refused
    if league.get('id') != body.ClId:
        return
    call.player.league_stage(body.ClId, body.index)
    stages = league['stage'] - league.get('counted', 1)
    call.player.earn_stars(min(body.star, 3 * stages), call.now)
    league['counted'] = league['stage']


@answers('CL_CLAIM_MSG', 'ClClaimMessage')
def claim_league(call, body):
    """The game reads the result code only."""
    event = call.server.schedule.find(body.ClId)
    if (not event or call.player.league.get('id') != event.id or call.now < event.end or
            not call.player.claim(f'prize {event.id}', call.device)):
        raise Refused
    return wire.ClClaimResponseMessage(success=1)


@answers('CL_USER_SCORES_MSG', 'ClUserScoresMessage')
def league_scores(call, body):
    wanted = set(body.idList)
    return wire.ClUserScoresResponseMessage(member=[
        wire.ClMember(id=str(person.id), nickname=person.nickname, score=person.league_score, enterDate=0)
        for person in call.server.society.everybody() if person.id in wanted])


def _group(call, event: Event):
    members = []
    for neighbour in call.server.world.group(_OPPONENTS, event.id):
        joined = event.start + (event.end - event.start) * 0.3 * chance('joined', neighbour.id, event.id)
        won = neighbour.stars(joined, min(call.now, event.end)) // 6 if call.now > joined else 0
        members.append((neighbour, joined, 1 + won))
    players = [call.player, *(player for player in call.server.players.all() if player.id != call.player.id)]
    members += [(player, player.league['joined'], player.league['stage'])
                for player in players if player.league.get('id') == event.id]
    return wire.ClLeaderboard(groupId=event.id, members=[
        wire.ClMember(id=str(of.id), nickname=of.nickname, score=stage, enterDate=int(joined))
        for of, joined, stage in sorted(members, key=lambda member: (-member[2], member[1]))])


def _levels(event: Event) -> str:
    """Levels of the map, with fewer moves or a few more."""
    numbers = sorted(int(path.stem) for path in _LEVELS.glob('*.txt') if path.stem.isdigit())
    hard = numbers[len(numbers) // 2:]
    return '\n'.join(f"{pick(hard, 'level', event.id, stage)},{pick((-2, -1, 0, 0, 1), 'moves', event.id, stage)}"
                     for stage in range(_STAGES))

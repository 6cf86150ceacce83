"""Finding a team, joining and leaving it."""
from chat.account import own_user, update_level
from chat.protocol import NOT_POSSIBLE, Refused, answers
from chat.records import JOINED, LEFT, NEW_LEADER, applicant, message, suggestion, team as record, user
from players import LEVELS
from teams import MOST_MEMBERS
from world import BADGES, chance

_FULL, _WAITS, REJECTED, KICKED_BEFORE, _LEVEL_TOO_LOW = 3003, 3004, 3005, 3006, 3015
_SUGGESTED, _FOUND = 15, 50
_WAY_BACK = 60  # seconds in which a leader who has left finds his team as it was: another one may not take him


@answers('suggest-team', int)
def suggest(call, level):
    """Others each hour; those that players have made come first."""
    def order(team):
        return -team.made, chance('suggested', team.id, call.player.id, int(call.now // 3600))
    counts = call.server.society.counts()
    fitting = [team for team in call.server.teams.all() if team.level <= level and counts[team.id] < MOST_MEMBERS]
    return [suggestion(call.server, team, counts[team.id]) for team in sorted(fitting, key=order)[:_SUGGESTED]]


@answers('search-team', dict)
def search(call, wanted):
    name, counts = str(wanted.get('name', '')).strip().casefold(), call.server.society.counts()
    found = [team for team in call.server.teams.all() if name and name in team.name.casefold()]
    return [suggestion(call.server, team, counts[team.id]) for team in found[:_FOUND]]


@answers('create-team', dict)
def create(call, wanted):
    """The player is in it at once, and joins as somebody who comes back."""
    name = str(wanted.get('name', '')).strip()
    if call.player.team or not call.player.nickname or not 1 <= len(name) <= 15:
        raise Refused(NOT_POSSIBLE, 'needs a nickname, a name for the team, and no other team')
    badge = wanted.get('badge')
    team = call.server.teams.make(call.player.id, name, badge if badge in BADGES else BADGES[0], *wishes(wanted))
    _enter(call, team)
    return team.id


def wishes(wanted: dict) -> tuple[str, int, int]:
    """What a leader decides: description, level needed to join, closed."""
    level = wanted.get('level')
    if not isinstance(level, int) or not 0 <= level <= LEVELS or wanted.get('closed') not in (0, 1):
        raise Refused(NOT_POSSIBLE, 'unknown level or type')
    return str(wanted.get('desc', ''))[:79], level, int(wanted['closed'])


@answers('join-team', int, int)
def join(call, id, level):
    """Also with each login, by who is a member already."""
    update_level(call, level)
    player = call.player
    leads = player.led == id and player.left(id, call.now - _WAY_BACK) is not None
    team = call.server.teams.get(id, even_over=leads)
    if not team or not player.nickname or player.team not in (0, id):
        raise Refused(NOT_POSSIBLE, 'no such team, no nickname, or in another team')
    if player.team != id:
        if leads:
            _set_leader(call, team, player)
        else:
            _check(call, team)
        _enter(call, team)
    if team.leader == player.id and (waiting := call.server.society.applicants(team)):
        call.then.append(('do-list-requests', [list(map(applicant, waiting))]))
    return {'team': record(call.server, team), 'history': call.server.news.history(team),
            'serverTime': call.server.clock.milliseconds()}


def _check(call, team) -> None:
    """Whether somebody new may come in."""
    player = call.player
    error, until = player.refused.get(str(team.id), (0, 0))
    if call.now < until:
        raise Refused(error, 'not wanted there')
    playing = call.server.society.person(player).level + 1
    if playing < team.level:
        raise Refused(_LEVEL_TOO_LOW, 'level too low', level=team.level)
    if call.server.society.counts()[team.id] >= MOST_MEMBERS:
        raise Refused(_FULL, 'team is full')
    if team.closed and team.id not in player.invited:
        if str(team.id) not in player.wants:
            player.wants[str(team.id)] = call.now
            call.tell({team.leader}, 'do-inform-new-request', applicant(player))
        raise Refused(_WAITS, 'the leader decides')


def _enter(call, team) -> None:
    call.player.change_team(team.id, call.now)
    call.server.players.save(call.player)
    news = message(JOINED, call.now, call.player.id, call.player.nickname, own_user(call))
    call.keep(team, news)
    call.tell_team(team, news, but=call.player.id)
    call.server.teams.save(team)


@answers('leave-team')
def leave(call):
    team = call.team()
    call.player.change_team(0, call.now)
    call.player.led = team.id if team.leader == call.player.id else 0
    call.server.players.save(call.player)
    news = message(LEFT, call.now, call.player.id, call.player.nickname, own_user(call))
    call.keep(team, news)
    call.tell_team(team, news)
    if team.leader == call.player.id:
        _find_leader(call, team)
    call.server.teams.save(team)
    return own_user(call)


def _find_leader(call, team) -> None:
    """The player who has been there longest; a neighbour when there is none."""
    members = sorted(call.server.society.members(team),
                     key=lambda member: (member.id in call.server.world.neighbours, member.team_since))
    if members:
        _set_leader(call, team, members[0])
    else:
        team.over = True


def _set_leader(call, team, member) -> None:
    team.leader, team.over = member.id, False
    call.tell_team(team, message(NEW_LEADER, call.now, member.id, member.nickname, member.id))


@answers('list-online')
def list_online(call):
    team = call.team()
    online = call.online | call.server.news.online(team, call.now)
    return {str(member.id): user(call.server, member) for member in call.server.society.members(team)
            if member.id in online}


@answers('team-members', int)
def list_members(call, id):
    team = call.server.teams.get(id)
    if not team:
        raise Refused(NOT_POSSIBLE, 'no such team', teamId=id)
    given = call.server.lives.given(team)
    return {'teamId': id, 'members': [user(call.server, member, given[member.id])
                                      for member in call.server.society.members(team)]}

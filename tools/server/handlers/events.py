"""Live events: their list, the star tournament, the team chest and the team tournament."""
import wire
from protocol import answers
from schedule import LEAGUE, STAR_TOURNAMENT, TEAM_CHEST, TEAM_TOURNAMENT, KINDS, Event
from world import chance

_EVERYBODY = 1 | 2 | 4 | 8  # paying or not, on either platform
_OPPONENTS = 49
_OPPOSING_TEAMS = 14


@answers('GET_EVENTS_MSG')
def events(call):
    """An end that no game could foresee is told with a duration below 0: where no other event of its kind runs, and to
    players who are still in a tournament. A game that has refused an event looks at it again in another version: there
    is one for those who have reached its first level."""
    schedule = call.server.schedule
    told = schedule.running()
    kinds = {event.type for event in told}
    told += [event for event in schedule.lately_over() if event.type not in kinds or _is_due(call.player, event)]
    return wire.GetEventsResponseMessage(events=[
        wire.EventData(id=event.id, type=event.type, duration=int(event.end - call.now),
                       minLevel=KINDS[event.type].first_level, maxLevel=0, filter=_EVERYBODY, data=event.data,
                       version=1 + _has_reached(call.player, event))
        for event in told if event.type != LEAGUE])


def _is_due(player, event: Event) -> bool:
    return (event.type in (STAR_TOURNAMENT, TEAM_TOURNAMENT) and _entered(player, event) and
            f'prize {event.id}' not in player.claims)


# Star tournament. Everybody who plays on this server meets in one group for each event, which carries the event's id.

_OPEN, _JOINED, _CLAIMED = 1, 2, 3


@answers('ST_STATUS_MSG', 'StStatusMessage')
def star_tournament_status(call, body):
    """Who wins a level takes part, and is in the list once he has a nickname."""
    schedule, player = call.server.schedule, call.player
    event = schedule.find(body.groupId) if body.groupId else schedule.current(STAR_TOURNAMENT)
    if not event or event.type != STAR_TOURNAMENT:
        return wire.StStatusResponseMessage(status=0, groupId=0, rank=0)
    if not _entered(player, event):
        return wire.StStatusResponseMessage(status=_OPEN, groupId=0, rank=0)
    members = _star_tournament_group(call, event)
    own = player.stars_between(event.start, event.end)
    rank = 1 + sum((-member.starCount, member.userId) < (-own, player.id) for member in members)
    return wire.StStatusResponseMessage(status=_CLAIMED if f'prize {event.id}' in player.claims else _JOINED,
                                        groupId=event.id, rank=rank, members=members if body.withList else [])


def _star_tournament_group(call, event: Event) -> list:
    """The best first."""
    society, world = call.server.society, call.server.world
    people = society.people(world.group(_OPPONENTS, event.id))
    people += [society.person(player) for player in [call.player, *_others(call)]
               if player.nickname and _entered(player, event)]
    rows = []
    for person in people:
        team = call.server.teams.get(person.team)
        rows.append(wire.StMemberInfo(userId=person.id, nickname=person.nickname, teamId=person.team,
                                      teamName=team.name if team else '', teamBadge=team.badge if team else '',
                                      starCount=person.stars(event.start, min(call.now, event.end))))
    return sorted(rows, key=lambda row: (-row.starCount, row.userId))


@answers('ST_CLAIM_MSG', 'StClaimMessage')
def claim_star_tournament(call, body):
    event = call.server.schedule.find(body.groupId)
    return wire.StClaimResponseMessage(
        success=_claim(call, event, STAR_TOURNAMENT))


# Team chest.

_CHEST_OPEN, _CHEST_FULL, _CHEST_FAILED, _CHEST_CLAIMED = 1, 2, 3, 4


@answers('TC_STATUS_MSG', 'TcStatusMessage')
def team_chest_status(call, body):
    society = call.server.society
    event, team = call.server.schedule.find(body.eventId), call.server.teams.get(call.player.team)
    if not event or event.type != TEAM_CHEST or not team or team.id != body.teamId:
        return wire.TcStatusResponseMessage(status=0, eventId=body.eventId, progress=0, target=0)
    members = _members(call, team)
    stars = [member.stars(event.start, min(call.now, event.end), team.id) for member in members]
    target = _chest_target(call, event, team)
    if f'prize {event.id}' in call.player.claims:
        status = _CHEST_CLAIMED
    elif sum(stars) >= target:
        status = _CHEST_FULL
    else:
        status = _CHEST_OPEN if call.now < event.end else _CHEST_FAILED
    return wire.TcStatusResponseMessage(
        status=status, eventId=event.id, progress=sum(stars), target=target, teamInfo=society.team_info(team, members),
        teamMembers=society.member_infos(team, members),
        chestMembers=[wire.TcMemberInfo(id=member.id, progress=count, claimed=member.id == call.player.id and
                                        status == _CHEST_CLAIMED) for member, count in zip(members, stars)])


def _chest_target(call, event: Event, team) -> int:
    """What the neighbours of the first hour win by themselves, or somewhat less, and a player's part on top."""
    members = call.server.teams.neighbours(team, max(event.start, team.made))
    alone = sum(call.server.world.neighbours[id].stars(event.start, event.end) for id in members)
    return 30 + int(alone * (0.7 + 0.3 * chance('target', event.id, team.id)) / 10) * 10


@answers('TC_CLAIM_MSG', 'TcClaimMessage')
def claim_team_chest(call, body):
    """The client has opened the chest already."""
    return wire.TcClaimResponseMessage(success=call.player.claim(f'prize {body.eventId}', call.device),
                                       eventId=body.eventId)


# Team tournament. A team meets a group of others, which carries the event's id, once the player has won a level for it.

_FINISHED = 3


@answers('TT_STATUS_MSG', 'TtStatusMessage')
def team_tournament_status(call, body):
    schedule, player = call.server.schedule, call.player
    event = schedule.find(body.eventId) if body.eventId else schedule.current(TEAM_TOURNAMENT)
    team = call.server.teams.get(player.team)
    if not event or event.type != TEAM_TOURNAMENT or not team:
        return wire.TtStatusResponseMessage(status=0, groupId=0, teamId=0, disabled=0, claimed=0, count=0)
    # Who leaves a team that takes part in the tournament is out of it.
    disabled = any(left == event.id and when < event.end for when, left in player.left_tournaments)
    people = _members(call, team)
    takes_part = _entered(player, event) and len(people) >= event.settings['userRewardLimit']
    player.tournament = event.id if takes_part else 0
    if not takes_part:
        return wire.TtStatusResponseMessage(status=_OPEN, groupId=0, teamId=team.id, disabled=disabled, claimed=0,
                                            count=0)
    members = [wire.TtMemberInfo(id=member.id, nick=member.nickname, disabled=member.id == player.id and disabled,
                                 progress=member.stars(event.start, min(call.now, event.end), team.id))
               for member in people]
    return wire.TtStatusResponseMessage(
        status=_JOINED if call.now < event.end else _FINISHED, groupId=event.id, teamId=team.id, disabled=disabled,
        claimed=f'prize {event.id}' in player.claims, count=sum(member.progress > 0 for member in members),
        teams=_team_tournament_group(call, event, team), members=members)


def _team_tournament_group(call, event: Event, own) -> list:
    others = [team for team in call.server.teams.all() if team.id != own.id]
    others.sort(key=lambda team: chance('group', team.id, event.id))
    rows = [wire.TtTeamInfo(teamId=team.id, teamName=team.name, teamBadge=team.badge,
                            starCount=sum(member.stars(event.start, min(call.now, event.end), team.id)
                                          for member in _members(call, team)))
            for team in [own, *others[:_OPPOSING_TEAMS]]]
    return sorted(rows, key=lambda row: (-row.starCount, row.teamId))


@answers('TT_CLAIM_MSG', 'TtClaimMessage')
def claim_team_tournament(call, body):
    return wire.TtClaimResponseMessage(success=_claim(call, call.server.schedule.find(body.eventId), TEAM_TOURNAMENT))


def _has_reached(player, event: Event) -> bool:
    return player.level + 1 >= KINDS[event.type].first_level


def _entered(player, event: Event) -> bool:
    return _has_reached(player, event) and player.stars_between(event.start, event.end) > 0


def _claim(call, event: Event | None, type: int) -> bool:
    return bool(event and event.type == type and call.now >= event.end and _entered(call.player, event) and
                call.player.claim(f'prize {event.id}', call.device))


def _members(call, team) -> list:
    """With the player as he is in this call: he may have joined or left with it."""
    society, player = call.server.society, call.player
    others = [member for member in society.members(team) if member.id != player.id]
    return others + [society.person(player)] * (player.team == team.id)


def _others(call) -> list:
    return [player for player in call.server.players.all() if player.id != call.player.id]

"""What a team's leader decides."""
from chat.membership import KICKED_BEFORE, REJECTED, wishes
from chat.protocol import NOT_POSSIBLE, Refused, answers
from chat.records import KICKED, LET_IN, message, user
from clock import DAY
from world import chance


@answers('edit-team-info', dict)
def edit(call, wanted):
    team = _led_team(call)
    team.description, level, closed = wishes(wanted)
    team.gates.append([call.now, level, closed])
    call.server.teams.save(team)
    return team.id


@answers('accept-req', int)
def accept(call, id):
    team = _led_team(call)
    if applicant := _applicant(call, team, id):
        _invite(call, applicant, team.id)
        call.server.players.save(applicant)
    else:
        team.let_in[str(id)] = [call.now, True]
        neighbour = call.server.society.member(team, id)
        news = message(LET_IN, call.now, id, neighbour.nickname, user(call.server, neighbour))
        call.keep(team, news)
        call.tell_team(team, news)
        call.server.teams.save(team)
    return id


def _invite(call, player, team: int) -> None:
    player.wants.pop(str(team), None)
    player.invited.append(team)
    call.tell({player.id}, 'do-inform-can-join', team)


def neighbours_decide(call) -> None:
    """Where somebody of the world leads, the player waits a few minutes."""
    for id, when in list(call.player.wants.items()):
        team = call.server.teams.get(int(id))
        if not team or team.leader not in call.server.world.neighbours:
            continue
        if call.now > when + 20 + 160 * chance('decides', when):
            if chance('lets in', when) < 0.8:
                _invite(call, call.player, team.id)
            else:
                call.player.reject(team.id, REJECTED, call.now + DAY)


@answers('deny-req', int)
def deny(call, id):
    team = _led_team(call)
    if applicant := _applicant(call, team, id):
        applicant.reject(team.id, REJECTED, call.now + DAY)
        call.server.players.save(applicant)
    else:
        team.let_in[str(id)] = [call.now, False]
        call.server.teams.save(team)
    return id


def _applicant(call, team, id: int):
    """The player who asks to join; None where it is a neighbour."""
    if all(each.id != id for each in call.server.society.applicants(team)):
        raise Refused(NOT_POSSIBLE, 'has not asked to join', userId=id)
    return call.server.players.get(id)


@answers('kick-user', int)
def kick(call, id):
    """The answer names the member as one of the team, the member hears that there is no team any more."""
    team = _led_team(call)
    member = call.server.society.member(team, id)
    if not member or id == call.player.id:
        raise Refused(NOT_POSSIBLE, 'not a member', userId=id)
    told = user(call.server, member)
    news = message(KICKED, call.now, id, member.nickname, {'user': told, 'kickerName': call.player.nickname})
    if player := call.server.players.get(id):
        if id not in call.online:
            player.tournament = 0  # he may go on in another team
        player.change_team(0, call.now)
        player.refused[str(team.id)] = [KICKED_BEFORE, call.now + 7 * DAY]
        call.server.players.save(player)
        call.tell({id}, 'do-be-kicked', told | {'teamId': 0})
    else:
        team.kicked[str(id)] = call.now
    call.keep(team, news)
    call.tell_team(team, news)
    call.server.teams.save(team)
    return told


def _led_team(call):
    team = call.team()
    if team.leader != call.player.id:
        raise Refused(NOT_POSSIBLE, 'only the leader may do that')
    return team

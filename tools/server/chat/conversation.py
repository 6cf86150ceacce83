"""Talking, lives for teammates, and the inbox."""
from chat.protocol import NOT_POSSIBLE, Refused, answers
from chat.records import ASKED, SAID, life_request, message
from lives import WAIT

_TOO_EARLY, _NOTHING_THERE, _NEW_IN_TEAM = 3009, 3010, 3016
_LONGEST = 512
_HELP_WAIT = 3600  # after leaving a team, before helping in the next


@answers('msg', str)
def say(call, text):
    team = call.team()
    news = message(SAID, call.now, call.player.id, call.player.nickname, text[:_LONGEST])
    call.keep(team, news)
    call.server.teams.save(team)
    call.tell_team(team, news)


@answers('ask-help')
def ask_for_lives(call):
    team = call.team()
    if last := _own_request(call, team):
        raise Refused(_TOO_EARLY, 'asked too recently', serverTime=call.server.clock.milliseconds(),
                      time=int((last.when + WAIT) * 1000))
    team.asked.append([call.now, call.player.id])
    call.server.teams.save(team)
    request = life_request(call.server, _own_request(call, team))
    call.tell_team(team, message(ASKED, call.now, call.player.id, call.player.nickname, request, id=request['msgId']))
    return request


@answers('show-my-help')
def show_own_request(call):
    request = _own_request(call, call.team())
    if not request:
        now = call.server.clock.milliseconds()
        raise Refused(_NOTHING_THERE, 'not asked for lives', serverTime=now, time=now)
    return life_request(call.server, request)


def _own_request(call, team):
    """While the player can't ask again."""
    return next((request for request in call.server.lives.requests(team, call.now - WAIT)
                 if request.asker == call.player.id), None)


@answers('help-user', int, str)
def help_teammate(call, id, _version):
    team, player = call.team(), call.player
    left = player.left_teams[-1][0] if player.left_teams else 0
    if call.now < left + _HELP_WAIT:
        raise Refused(_NEW_IN_TEAM, 'changed teams', userId=id, time=int((left + _HELP_WAIT - call.now) * 1000))
    request = next((each for each in call.server.lives.open(team) if each.asker == id), None)
    if not request or id == player.id or request.is_complete or any(helper == player.id for _, helper in request.helps):
        raise Refused(NOT_POSSIBLE, 'needs no help from this player', userId=id)
    team.helped.append([call.now, request.id, player.id])
    call.server.teams.save(team)
    helped = next(each for each in call.server.lives.requests(team, request.when - 1) if each.id == request.id)
    call.tell_team(team, call.server.news.help_message(helped, call.now, player.id))
    return life_request(call.server, helped)


@answers('read-inbox')
def read_inbox(call):
    """A life stays until it is confirmed. Games confirm nothing else: that has arrived when the same connection reads
    on."""
    player = call.player
    player.inbox = [item for item in player.inbox if item['id'] != call.connection.get('read')]
    if gift := next(call.server.lives.gifts(player), None):
        request, helper = gift
        return {'mtype': 1, 'id': request, 'fromId': helper, 'from': call.server.lives.name(helper)}
    if player.inbox:
        call.connection['read'] = player.inbox[0]['id']
        return player.inbox[0]
    return None


@answers('inbox-consumed', dict)
def take_life(call, item):
    taken = f'{item.get("messageId")} {item.get("fromId")}'
    if taken not in call.player.taken_lives:
        call.player.taken_lives = [*call.player.taken_lives, taken][-200:]

"""The shapes in which the chat tells of people, teams and what happened."""
from lives import WAIT, Request

SAID, LEFT, JOINED, OFFLINE, ASKED, HELPED, ONLINE, LET_IN, NEW_LEADER, KICKED = range(10)  # kinds of messages


def user(server, person, given: int = 0) -> dict:
    return {'id': person.id, 'nick': person.nickname, 'teamId': person.team, 'maxLevelReached': person.level + 1,
            'helpWeek': server.clock.week(), 'helpCount': given, 'country': _country(person.local), 'campaigns': 0,
            'orderNo': 0, 'kickedCount': 0}


def team(server, team) -> dict:
    """With its members and their requests for lives."""
    given = server.lives.given(team)
    members = server.society.members(team)
    return _facts(server, team) | {
        'country': _country(team.is_local), 'count': len(members), 'helpCount': sum(given.values()),
        'loadedUsers': {str(member.id): user(server, member, given[member.id]) for member in members},
        'loadedHelps': {str(request.asker): life_request(server, request) for request in server.lives.open(team)}}


def suggestion(server, team, count: int) -> dict:
    """A row of a list of teams."""
    return _facts(server, team) | {'count': count, 'helpCount': sum(server.lives.given(team).values())}


def _facts(server, team) -> dict:
    return {'id': team.id, 'name': team.name, 'desc': team.description, 'badge': team.badge, 'manager': team.leader,
            'level': team.level, 'closed': team.closed, 'helpWeek': server.clock.week()}


def life_request(server, request: Request) -> dict:
    helpers = [helper for _, helper in request.helps] + [0] * 5
    return {'id': request.asker, 'from': server.lives.name(request.asker), 'msgId': request.id,
            'nextTime': int((request.when + WAIT) * 1000), 'serverTime': server.clock.milliseconds(),
            **{f'rep{place}': helpers[place - 1] for place in range(1, 6)}}


def message(kind: int, when: float, sender: int, name: str, body, id: str = '', **more) -> dict:
    return {'id': id or f'{int(when * 1000)}_{sender}', 'type': kind, 'date': int(when), 'fid': sender, 'from': name,
            'msg': body, **more}


def order(message: dict) -> int:
    """Of messages in time."""
    return int(message['id'].partition('_')[0])


def applicant(person) -> dict:
    """Who asks to join."""
    return {'id': person.id, 'nick': person.nickname}


def _country(is_local: bool) -> str:
    return 'Local' if is_local else 'World'

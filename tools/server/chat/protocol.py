"""One event of a game's chat in, its answer and what others hear of it out."""
import logging
from dataclasses import dataclass, field

from chat.records import order
from players import Player

log = logging.getLogger('chat')

_requests = {}


class Refused(Exception):
    """Ends a request with an error number of the chat."""

    def __init__(self, number: int, message: str, **more):
        super().__init__(message)
        self.error = {'errNo': number, 'errorMsg': message, **more}


NOT_POSSIBLE = 1  # what the game has no answer of its own for


def answers(name: str, *types):
    """Registers a function for the event "request-NAME". It takes the call and the event's arguments, which have these
    types, and returns what "response-NAME" carries."""
    def register(function):
        _requests['request-' + name] = function, types
        return function
    return register


@dataclass
class Call:
    """What a request is answered from."""
    server: object
    player: Player
    online: set  # players who are connected
    now: float
    connection: dict  # what is remembered of the one that asks
    told: list = field(default_factory=list)  # (players, event, arguments), before the answer
    then: list = field(default_factory=list)  # the same to the one who asks, after it

    def tell(self, players, event: str, *arguments) -> None:
        self.told.append((players, event, arguments))

    def tell_team(self, team, message: dict, but: int = 0) -> None:
        """A message to all who are in a team now."""
        self.tell({player.id for player in self.server.players.all() if player.team == team.id} - {but},
                  'do-show-message', message)

    def keep(self, team, message: dict) -> None:
        """In the team's history, whose ids grow."""
        last = order(team.messages[-1]) if team.messages else 0
        message['id'] = f'{max(order(message), last + 1)}_{message["fid"]}'
        team.messages = [*team.messages, message][-200:]

    def team(self):
        """The player's own."""
        team = self.server.teams.get(self.player.team)
        if not team:
            raise Refused(NOT_POSSIBLE, 'not in a team')
        return team


def respond(call: Call, event: str, arguments: tuple) -> list:
    """What a request leads to, in the order in which it is told: (players, event, arguments), with None for the one who
    asks. All that it changes is stored, or nothing."""
    function, types = _requests[event]
    try:
        with call.server.store.transaction():
            try:
                if len(arguments) != len(types) or not all(map(_fits, arguments, types)):
                    raise Refused(NOT_POSSIBLE, 'wrong arguments')
                answer = None, function(call, *arguments)
            except Refused as refused:
                log.info('%s %s: %s', call.player.id, event, refused)
                answer = refused.error, None
            call.server.players.save(call.player)
    except Exception:
        log.exception('%s failed', event)
        return [(None, response(event), (Refused(NOT_POSSIBLE, 'failed').error, None))]
    if event in _SILENT:
        return call.told
    return [*call.told, (None, response(event), answer), *((None, *each) for each in call.then)]


def response(event: str) -> str:
    return event.replace('request', 'response', 1)


_SILENT = 'request-msg', 'request-inbox-consumed'


def knows(event: str) -> bool:
    return event in _requests


def _fits(value, type) -> bool:
    """Numbers have 64 bits."""
    return isinstance(value, type) and not isinstance(value, bool) and (type is not int or abs(value) < 2 ** 63)

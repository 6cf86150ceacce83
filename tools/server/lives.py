"""Lives that teammates ask for and give. What neighbours do follows from the time, as everything of theirs."""
import collections
import functools
from dataclasses import dataclass

from clock import DAY, Clock
from players import Players
from teams import Teams
from world import Team, World, chance

WAIT = 4 * 3600  # from one request to the next
MOST_HELPS = 5
_SHIFT = 2 * WAIT  # in which a neighbour asks once at most, in its first half


@dataclass(frozen=True)
class Request:
    when: float
    asker: int
    helps: tuple  # (when, helper), the first ones until now

    @property
    def id(self) -> str:
        return request_id(self.when, self.asker)

    @property
    def is_complete(self) -> bool:
        return len(self.helps) == MOST_HELPS


def request_id(when: float, asker: int) -> str:
    """The number in front orders requests."""
    return f'{int(when * 1000)}_{asker}'


class Lives:
    def __init__(self, players: Players, world: World, teams: Teams, clock: Clock):
        self._players, self._world, self._teams, self._clock = players, world, teams, clock

    def requests(self, team: Team, since: float) -> list[Request]:
        """Those made from some time until now, the oldest first."""
        now = self._clock.now()
        members = self._teams.neighbours(team, now)
        asked = [(when, id) for id, belonging in members.items()
                 for when in _requests_of(id, int(since // _SHIFT), int(now // _SHIFT)) if when > belonging.since]
        asked += map(tuple, team.asked)
        return [Request(when, asker, self._helps(team, when, asker, now, members))
                for when, asker in sorted(asked) if since < when <= now]

    def open(self, team: Team) -> list[Request]:
        """Each one's last request, while it is good for something: lives may come, or the wait isn't over."""
        now = self._clock.now()
        members = self._teams.neighbours(team, now)
        last = {request.asker: request for request in self.requests(team, now - _SHIFT)}
        return [request for id, request in last.items() if (not request.is_complete or now < request.when + WAIT) and
                (id in members or self._is_member(id, team))]

    def given(self, team: Team) -> collections.Counter:
        """The lives that each member has given this week."""
        start = self._clock.week_start()
        return collections.Counter(helper for request in self.requests(team, start - _SHIFT)
                                   for when, helper in request.helps if when >= start)

    def gifts(self, player):
        """(request, helper) for each life that the player's device hasn't got yet, of the last days."""
        now = self._clock.now()
        for team in self._teams.all():
            for request in self.requests(team, now - 3 * DAY) if player.id in dict(map(reversed, team.asked)) else ():
                if request.asker == player.id:
                    yield from ((request.id, helper) for _, helper in request.helps
                                if f'{request.id} {helper}' not in player.taken_lives)

    def name(self, id: int) -> str:
        neighbour = self._world.neighbours.get(id)
        return (neighbour or self._players.get(id)).nickname

    def _is_member(self, id: int, team: Team) -> bool:
        player = self._players.get(id)
        return bool(player and player.team == team.id)

    def _helps(self, team: Team, when: float, asker: int, now: float, members) -> tuple:
        id, end = request_id(when, asker), now
        helps = [(at, helper) for at, request, helper in team.helped if request == id]
        if asker not in self._world.neighbours:
            player = self._players.get(asker)
            end = player and player.left(team.id, when) or now
        for helper, belonging in members.items():
            delay = _help(id, helper, asker in self._world.neighbours)
            if delay and helper != asker and when + delay > belonging.since:
                helps.append((when + delay, helper))
        return tuple(sorted(help for help in helps if help[0] <= end)[:MOST_HELPS])


@functools.lru_cache(100_000)
def _requests_of(id: int, first: int, last: int) -> tuple:
    return tuple((shift + chance('rhythm', id) + chance('asks at', id, shift) / 2) * _SHIFT
                 for shift in range(first - 1, last + 1) if chance('asks', id, shift) < 0.2)


@functools.lru_cache(100_000)
def _help(request: str, helper: int, for_neighbour: bool) -> float | None:
    """How long a member takes to give a life, if ever. Some give often; players get theirs sooner."""
    if chance('gives', request, helper) > (0.5 if for_neighbour else 0.8) * chance('generous', helper) ** 0.5:
        return None
    luck = chance('gives at', request, helper)
    return 300 + 3 * 3600 * luck if for_neighbour else 40 + 5400 * luck ** 1.5

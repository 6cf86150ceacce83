"""The teams: those of the world, and those that players have made. One is stored once a player has done something in
it."""
import copy
import dataclasses
from dataclasses import dataclass

from clock import Clock
from store import Store
from world import FIRST_TEAM_LEVEL, Neighbour, Team, World, chance

MOST_MEMBERS = 50
_FIRST_MADE = 10_001
_FOLLOWERS = 18  # neighbours who come to a team that a player has made, as long as there are some without a team


@dataclass(frozen=True)
class Belonging:
    team: int
    since: float


class Teams:
    def __init__(self, store: Store, world: World, clock: Clock):
        self._store, self._world, self._clock = store, world, clock

    def all(self) -> list[Team]:
        stored = {body['id']: Team(**body) for body in self._store.all('team')}
        return [team for team in (self._world.teams | stored).values() if not team.over]

    def get(self, id: int, even_over: bool = False) -> Team | None:
        """One's own copy, to be saved after a change."""
        body = self._store.get('team', id)
        team = Team(**body) if body else copy.deepcopy(self._world.teams.get(id))
        return team if team and (even_over or not team.over) else None

    def save(self, team: Team) -> None:
        self._store.put('team', team.id, dataclasses.asdict(team))

    def make(self, leader: int, name: str, badge: str, description: str, level: int, closed: int) -> Team:
        now = self._clock.now()
        team = Team(self._store.next_id('team', _FIRST_MADE), name, badge, description, leader,
                    [[now, level, closed]], made=now)
        self.save(team)
        return team

    def neighbours(self, team: Team, now: float) -> dict[int, Belonging]:
        """Who of the world is in it at some time."""
        if team.made:
            found = {neighbour.id: joined for neighbour, arrived in self._followers(team)
                     if arrived <= now and (joined := _joined(team, neighbour, arrived)) and joined <= now}
        else:
            found = {neighbour.id: neighbour.joins_at for neighbour in self._world.members(team.id)
                     if neighbour.joins_at <= now}
        return {id: Belonging(team.id, since) for id, since in found.items()
                if not team.kicked.get(str(id), now + 1) <= now}

    def at_the_gate(self, team: Team, now: float) -> list[Neighbour]:
        """Those who wait for the leader to let them in."""
        return [neighbour for neighbour, arrived in self._followers(team)
                if arrived <= now and str(neighbour.id) not in team.let_in and _gate(team, arrived)[2] and
                _is_good_enough(team, neighbour, arrived)]

    def followers(self, now: float) -> dict[int, Belonging]:
        """All the neighbours who are in teams that players have made."""
        return {id: belonging for team in self.all() if team.made
                for id, belonging in self.neighbours(team, now).items()}

    def _followers(self, team: Team):
        """Who finds a new team, and when: soon at first, then more and more slowly."""
        if not team.made or team.over:
            return
        first = (team.id - _FIRST_MADE) * _FOLLOWERS
        for place, neighbour in enumerate(self._world.homeless[first:first + _FOLLOWERS]):
            yield neighbour, team.made + 90 * 1.8 ** (place + chance('arrives', team.id, neighbour.id))


def _gate(team: Team, now: float) -> list:
    return next((gate for gate in reversed(team.gates) if gate[0] <= now), team.gates[0])


def _is_good_enough(team: Team, neighbour: Neighbour, now: float) -> bool:
    return neighbour.level(now) >= max(FIRST_TEAM_LEVEL, _gate(team, now)[1] - 1)


def _joined(team: Team, neighbour: Neighbour, arrived: float) -> float | None:
    """When somebody who has found a team came into it, if ever."""
    if not _is_good_enough(team, neighbour, arrived):
        return None
    if not _gate(team, arrived)[2]:
        return arrived
    when, welcome = team.let_in.get(str(neighbour.id), (0, False))
    return when if welcome else None

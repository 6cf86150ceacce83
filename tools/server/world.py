"""The other players and their teams. Nothing of theirs is stored: names, levels and stars follow from an id and the
time, so the world goes on while nobody runs it, and every server tells the same of it."""
import functools
import hashlib
import math
from dataclasses import dataclass, field

from clock import DAY

LAST_LEVEL = 1700
FIRST_TEAM_LEVEL = 20  # nobody joins a team before that is won
_HORIZON = 1.03 * LAST_LEVEL  # everybody slows down on the way there; some arrive
BADGES = ('Anchor', 'Bee', 'Cactus', 'Comet', 'Crown', 'Dragon', 'Fox', 'Ghost', 'Leaf', 'Lion', 'Moon', 'Owl',
          'Rocket', 'Shark', 'Star', 'Wave')

_FIRST_PLAYER = 100_001
_PLAYERS = 2400
_FIRST_TEAM = 501
_TEAMS = 60
_OPENED = 1735689600  # 2025-01-01: when the first of them began to play

FIRST_NAMES = ('Ada Alma Anouk Arjun Bela Bo Carla Chen Clara Dario Dina Eli Elif Emil Enzo Esra Fay Finn Gita Goran '
          'Hana Hugo Ida Ines Ivo Jana Jonas Juna Kai Kira Lara Leo Lin Lotte Luca Mael Maja Malik Mara Mika '
          'Milo Mina Nael Nia Nils Noor Nuri Olga Oscar Otto Pia Quinn Rania Ravi Rosa Runa Sami Selma Sofia '
          'Taro Theo Tilda Uma Vera Vito Wanda Yara Yuki Zeno Zoe ').split()
_TEAM_FIRST = 'Lucky Sunny Mighty Sleepy Golden Jolly Cosmic Brave Sweet Wild'.split()
_TEAM_SECOND = 'Cubes Foxes Bakers Pirates Otters Comets'.split()
_MOTTOS = ('We help each other out.', 'Everybody is welcome here!', 'Active players only, please.', 'Lives for all.',
           'Play every day, give every day.', 'Say hello when you come in.', 'No stress, just cubes.',
           'Chest hunters since the first day.', 'Friendly, sleepy, always there.', 'We never leave a request empty.')


def chance(*of) -> float:
    """Always the same number from 0 to 1 for the same things."""
    digest = hashlib.blake2b(repr(of).encode(), digest_size=8).digest()
    return int.from_bytes(digest, 'big') / 2 ** 64


def pick(choices, *of):
    return choices[int(chance(*of) * len(choices))]


def team_level(id: int) -> int:
    """Needed to join one of the world's teams."""
    return pick((0, 20, 20, 50, 100), 'level', id)


@dataclass(frozen=True)
class Neighbour:
    """Somebody else who plays."""
    id: int
    nickname: str
    team: int  # from some time on
    local: bool  # from the player's own country
    began: float
    pace: float  # days in which two thirds of the map are won
    stars_a_day: float

    def level(self, now: float) -> int:
        """The highest level won."""
        days = max(0.0, now - self.began) / DAY
        return min(LAST_LEVEL, 1 + int(_HORIZON * -math.expm1(-days / self.pace)))

    def reached_at(self, now: float) -> float:
        """When that level was won."""
        return self.wins(self.level(now))

    def wins(self, level: int) -> float:
        """When a level is won."""
        return self.began - self.pace * DAY * math.log1p(-(level - 1) / _HORIZON)

    @functools.cached_property
    def joins_at(self) -> float:
        """When this player comes into the team: once the level suffices."""
        return self.wins(max(FIRST_TEAM_LEVEL, team_level(self.team)))

    def league_score(self, now: float) -> int:
        """Stages won in leagues by who has won the last level."""
        return self.stars(self.reached_at(now), now) // 30 if self.level(now) == LAST_LEVEL else 0

    def stars(self, start: float, end: float) -> int:
        """Won between two times. Most of them in the evening."""
        return max(0, int(self.stars_a_day * (self._played(end) - self._played(start))))

    def hour(self, now: float) -> float:
        """Of the day, where this player lives."""
        return (24 * self._days(now) + 8) % 24

    def is_online(self, now: float) -> bool:
        """For twenty minutes now and then, most likely in the evening."""
        days = self._days(now)
        likely = 0.15 * (1 - 0.9 * math.cos(2 * math.pi * days))
        return now > self.began and chance('online', self.id, int(72 * days)) < likely

    def _days(self, time: float) -> float:
        """Whole at the quietest hour of the night."""
        return time / DAY + chance('habit', self.id)

    def _played(self, time: float) -> float:
        days = self._days(time)
        return days - 0.9 * math.sin(2 * math.pi * days) / (2 * math.pi)


@dataclass
class Team:
    id: int
    name: str
    badge: str
    description: str
    leader: int
    gates: list  # [since when, level needed to join, closed], the newest last
    made: float = 0  # when a player has made it; 0: it was always there
    over: bool = False  # everybody has left it

    # What players have done in it.
    messages: list = field(default_factory=list)  # see chat/records.py
    asked: list = field(default_factory=list)  # [when, player]: for lives
    helped: list = field(default_factory=list)  # [when, request, player]
    let_in: dict = field(default_factory=dict)  # neighbour who has asked to join to [when, whether he may]
    kicked: dict = field(default_factory=dict)  # neighbour to when

    @property
    def level(self) -> int:
        return self.gates[-1][1]

    @property
    def closed(self) -> int:
        """1 or 0."""
        return self.gates[-1][2]

    @property
    def is_local(self) -> bool:
        """From the player's own country, as every fifth team and all that players have made."""
        return bool(self.made) or self.id % 5 == 0


class World:
    @functools.cached_property
    def neighbours(self) -> dict[int, Neighbour]:
        return {id: self._neighbour(id) for id in range(_FIRST_PLAYER, _FIRST_PLAYER + _PLAYERS)}

    @functools.cached_property
    def teams(self) -> dict[int, Team]:
        return {id: self._team(id) for id in range(_FIRST_TEAM, _FIRST_TEAM + _TEAMS)}

    @functools.cached_property
    def _members(self) -> dict[int, list[Neighbour]]:
        members = {id: [] for id in range(_FIRST_TEAM, _FIRST_TEAM + _TEAMS)}
        for neighbour in self.neighbours.values():
            if neighbour.team:
                members[neighbour.team].append(neighbour)
        return members

    def members(self, team: int) -> list[Neighbour]:
        return self._members.get(team, [])

    @functools.cached_property
    def homeless(self) -> list[Neighbour]:
        """Those without a team, in the order in which they find a new one."""
        return sorted((each for each in self.neighbours.values() if not each.team),
                      key=lambda neighbour: chance('finds', neighbour.id))

    def group(self, size: int, *of) -> list[Neighbour]:
        """Opponents, drawn anew for each occasion."""
        return sorted(self.neighbours.values(), key=lambda neighbour: chance('group', neighbour.id, *of))[:size]

    @staticmethod
    def _neighbour(id: int) -> Neighbour:
        name = pick(FIRST_NAMES, 'name', id)
        if chance('numbered', id) < 0.4:
            name += str(int(10 + 90 * chance('number', id)))
        # Teams differ in size, from a handful to a full one.
        team = _FIRST_TEAM + int(_TEAMS * chance('team', id) ** 1.15) if chance('joins', id) < 0.6 else 0
        return Neighbour(id, name, team, local=chance('country', id) < 0.2,
                         began=_OPENED + 900 * DAY * chance('began', id),
                         pace=60 * 100 ** chance('pace', id),
                         stars_a_day=60 * chance('stars', id) ** 3)

    def _team(self, id: int) -> Team:
        number = id - _FIRST_TEAM
        name = f'{_TEAM_FIRST[number % len(_TEAM_FIRST)]} {_TEAM_SECOND[number // len(_TEAM_FIRST)]}'
        founder = min(self.members(id), key=lambda neighbour: neighbour.joins_at)
        return Team(id, name, pick(BADGES, 'badge', id), pick(_MOTTOS, 'motto', id), founder.id,
                    [[0, team_level(id), int(chance('closed', id) < 0.2)]])

"""Which live events run, and when. They return by the clock; besides, one of each kind can be started or ended."""
import json
from dataclasses import asdict, dataclass, field

from clock import DAY, Clock
from store import Store

HOUR = 3600
CROWN_RUSH, TEAM_CHEST, STAR_TOURNAMENT, TEAM_TOURNAMENT, LEAGUE = 1, 3, 4, 6, 9
NAMES = {CROWN_RUSH: 'Crown rush', TEAM_CHEST: 'Team chest', STAR_TOURNAMENT: 'Star tournament',
         TEAM_TOURNAMENT: 'Team tournament', LEAGUE: 'Champions league'}

_COINS, _HAMMER, _ANVIL, _GLOVE, _ROCKET, _BOMB = 1, 2, 3, 4, 5, 6  # inventory items


def _prizes(*items) -> dict:
    """(item, amount) for each rank from the first on."""
    return {'rewards': [{'id': id, 'amount': amount, 'rank': rank} for rank, (id, amount) in enumerate(items, 1)]}


@dataclass(frozen=True)
class Kind:
    every: float  # seconds from one start to the next
    lasts: float
    first_level: int = 0  # the player's next level from which on it is offered
    settings: dict = field(default_factory=dict)  # told to the game as JSON


# The client offers a star tournament until 3 hours before its end, a team tournament until 25. A full team chest can
# be opened for three days after its end.
KINDS = {
    CROWN_RUSH: Kind(DAY, 20 * HOUR, 11),
    TEAM_CHEST: Kind(7 * DAY, 4 * DAY, 23),
    STAR_TOURNAMENT: Kind(2 * DAY, 44 * HOUR, 16, _prizes(
        (_COINS, 1000), (_COINS, 500), (_COINS, 250), (_ROCKET, 3), (_BOMB, 3), (_GLOVE, 2), (_ANVIL, 2), (_HAMMER, 2),
        (_HAMMER, 1), (_HAMMER, 1))),
    TEAM_TOURNAMENT: Kind(5 * DAY, 4 * DAY, 22, {'rewards': [5000, 3000, 2000, 1000, 500], 'userRewardLimit': 5}),
    LEAGUE: Kind(4 * DAY, 3.5 * DAY, settings=_prizes(
        (_COINS, 2000), (_COINS, 1000), (_COINS, 500), (_ROCKET, 5), (_BOMB, 5), (_GLOVE, 3), (_ANVIL, 3),
        (_HAMMER, 3))),
}

_ROUND = 200_000_000  # ids for each kind: the minutes since 1970, as games take the higher one for the later


def _id(type: int, start: float) -> int:
    return type * _ROUND + int(start // 60)


@dataclass(frozen=True)
class Event:
    id: int
    start: float
    end: float

    @property
    def type(self) -> int:
        return self.id // _ROUND

    @property
    def settings(self) -> dict:
        return KINDS[self.type].settings

    @property
    def data(self) -> str:
        return json.dumps(self.settings) if self.settings else ''


class Schedule:
    def __init__(self, store: Store, clock: Clock):
        self._store, self._clock = store, clock

    def current(self, type: int, when: float | None = None) -> Event | None:
        """The one that runs now, or at another time."""
        now = self._clock.now() if when is None else when
        candidates = [event for event in reversed(self._stored()) if event.type == type]
        candidates.append(self.find(_id(type, now // KINDS[type].every * KINDS[type].every)))
        return next((event for event in candidates if event.start <= now < event.end), None)

    def running(self) -> list[Event]:
        return [event for event in map(self.current, KINDS) if event]

    def find(self, id: int) -> Event | None:
        """Any event of the past or present."""
        kind, start = KINDS.get(id // _ROUND), id % _ROUND * 60
        if not kind:
            return None
        if stored := self._store.get('event', id):
            return Event(**stored)
        return Event(id, start, start + kind.lasts) if start % kind.every == 0 else None

    def lately_over(self) -> list[Event]:
        """Those of the last days that were started at will, or ended before their time."""
        now = self._clock.now()
        return [event for event in self._stored() if event.end <= now < event.end + 3 * DAY]

    def start(self, type: int, lasts: float) -> Event:
        """In place of the one that may be running."""
        self.end(type)
        now = self._clock.now()
        id = max([_id(type, now), *(event.id + 1 for event in self._stored() if event.type == type)])
        event = Event(id, now, now + lasts)
        self._store.put('event', id, asdict(event))
        return event

    def end(self, type: int) -> None:
        while event := self.current(type):
            self._store.put('event', event.id, asdict(event) | {'end': self._clock.now()})

    def _stored(self) -> list[Event]:
        """In the order of their ids. A state may be older than the program."""
        events = [Event(**body) for body in self._store.all('event')]
        return [event for event in events if event.type in KINDS]

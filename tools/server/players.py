"""The people who play on this server."""
import dataclasses
import hmac
import secrets
from dataclasses import dataclass, field

from store import Store

LEVELS = 1800  # of the whole map
MOST = 2 ** 31 - 1  # that an inventory can tell of anything

# The amounts of an inventory that devices add to and take from. The rest of it isn't a number of things.
COUNTS = ('coins', 'hammer', 'anvil', 'boxingGlove', 'rocket', 'bomb', 'discoBall', 'extra5Moves', 'shuffle', 'stars')


@dataclass
class Device:
    """What one device of a player has told, or been told, of the player's inventory."""
    counts: dict | None = None  # as it last reported them, and lives: all before that is in the player's own
    offered: dict | None = None  # what the last full sync answered; the device has it once it names `offered_sync`
    offered_sync: int = 0
    named_sync: int = 0  # the highest sync id that it has named
    is_outdated: bool = False  # it has named an older one since: an old save was put back


@dataclass
class Player:
    id: int
    token: str
    login_ids: list = field(default_factory=list)  # unique identifiers of the devices that log in as this player
    social_id: str = ''
    is_new_there: bool = False  # until a device has heard that the account is linked
    nickname: str = ''
    consented: bool = False
    deleted: bool = False

    sync_id: int = 1
    writer: str = ''  # the device whose reports replace what is here; others go through a full sync first
    devices: dict = field(default_factory=dict)

    levels: dict = field(default_factory=dict)  # level number (as text) to [score, stars]
    told_level: int = 0  # the highest won by what the chat was told, which may be ahead of the levels
    counts: dict = field(default_factory=dict)
    user_type: int = 0
    life: int = 5
    life_time: str = ''
    unlimited_until: float = 0
    chest: int = 0

    team: int = 0
    team_since: float = 0
    wants: dict = field(default_factory=dict)  # closed team to when the player has asked to join it
    invited: list = field(default_factory=list)  # closed teams that let the player in
    refused: dict = field(default_factory=dict)  # team to [the chat's error for it, until when]
    inbox: list = field(default_factory=list)  # what teams have sent, without lives
    sent: int = 0  # to the inbox so far
    taken_lives: list = field(default_factory=list)  # the lives of teammates that the device has
    stars: list = field(default_factory=list)  # [when, how many, for which team]: what tournaments and chests count
    left_teams: list = field(default_factory=list)  # [when, team]
    led: int = 0  # the team that the player has just left as its leader
    tournament: int = 0  # that the team takes part in, as the game knows
    left_tournaments: list = field(default_factory=list)  # [when, tournament]
    claims: dict = field(default_factory=dict)  # reward to the device that took it
    daily_bonus_taken: float = 0
    league: dict = field(default_factory=dict)  # id, joined, stage

    @property
    def level(self) -> int:
        """The highest level won."""
        return max(map(int, self.levels), default=0)

    def device(self, id: str) -> Device:
        return self.devices.setdefault(id, Device())

    def won(self, level: int, score: int, stars: int, now: float) -> None:
        """Takes over a level's result where it is better than the one known, and counts its new stars."""
        best = self.levels.get(str(level), [0, 0])
        self.levels[str(level)] = [max(best[0], score), max(best[1], stars)]
        self.earn_stars(stars - best[1], now)

    def league_stage(self, league: int, stage: int) -> None:
        """The stage that the player has reached in a league, if in it."""
        if self.league.get('id') == league:
            self.league['stage'] = max(self.league['stage'], stage)

    def earn_stars(self, count: int, now: float) -> None:
        if count > 0:
            self.stars.append([now, count, self.team])

    def stars_between(self, start: float, end: float, team: int | None = None) -> int:
        return sum(count for when, count, of in self.stars if start < when <= end and team in (None, of))

    def change_team(self, team: int, now: float) -> None:
        if self.team and self.team != team:
            self.left_teams.append([now, self.team])
            self.left_tournaments.append([now, self.tournament])
            self.tournament = 0
        if self.team != team:
            if not self.team and not self.left_teams:
                self.send({'mtype': 3, 'ctype': 1})  # the prize for a first team
            self.team, self.team_since = team, now
            self.wants, self.invited, self.led = {}, [], 0

    def reject(self, team: int, error: int, until: float) -> None:
        """The player's wish to join it."""
        self.wants.pop(str(team), None)
        self.refused[str(team)] = [error, until]
        self.send({'mtype': 2, 'rejectedToTeam': team})

    def send(self, item: dict) -> None:
        """To the inbox."""
        self.sent += 1
        self.inbox.append(item | {'id': f'{self.sent}_{self.id}'})

    def left(self, team: int, since: float) -> float | None:
        """When the player has left a team that he was in at some time."""
        return next((when for when, of in self.left_teams if of == team and when >= since), None)

    def claim(self, reward: str, device: str) -> bool:
        """A reward goes to one device, whose repeated claims are answered like the first."""
        return self.claims.setdefault(reward, device) == device


_FIELDS = {each.name for each in dataclasses.fields(Player)}


class Players:
    def __init__(self, store: Store):
        self._store = store

    def create(self, login_id: str = '', device: str = '') -> Player:
        player = Player(id=self._store.next_id('player', 1001), token=secrets.token_urlsafe(16), writer=device)
        if login_id:
            player.login_ids.append(login_id)
        self.save(player)
        return player

    def get(self, id: int) -> Player | None:
        body = self._store.get('player', id)
        return self._read(body) if body else None

    def all(self) -> list[Player]:
        players = [self._read(body) for body in self._store.all('player')]
        return [player for player in players if not player.deleted]

    def save(self, player: Player) -> None:
        self._store.put('player', player.id, dataclasses.asdict(player))

    def find(self, **wanted) -> Player | None:
        """The first player whose fields have these values."""
        return next((player for player in self.all()
                     if all(getattr(player, name) == value for name, value in wanted.items())), None)

    def with_login_id(self, login_id: str) -> Player | None:
        return next((player for player in self.all() if login_id in player.login_ids), None)

    @staticmethod
    def trusts(player: Player, token: str) -> bool:
        return hmac.compare_digest(player.token.encode(), token.encode())

    @staticmethod
    def _read(body: dict) -> Player:
        # A state may be older than the program.
        player = Player(**{name: value for name, value in body.items() if name in _FIELDS})
        player.devices = {id: Device(**device) for id, device in player.devices.items()}
        return player

"""What people and tests may do to the running server: POST /dev/NAME with a JSON object of the arguments.

    clock   now=SECONDS | advance=SECONDS    stops the server's clock at a Unix time; or moves it on and lets it run
    fault   kind=KIND count=1 seconds=12     spoils the next requests (see faults.py); kind='' ends that
            after=0                          but so many go well first
    event   type=TYPE lasts=SECONDS          starts a live event in place of the running one; 0 only ends that
    player  id=ID coins=N level=N delete=1   gives coins, sets the highest level won, or deletes the player; any of them
    prize   id=ID                            sends the player a prize for the team, into the chat's inbox
    logs                                     asks the next game that pings for its log files
    chat    cut=1 maintenance=0|1 single=0|1 cuts the chat's connections; closes it for maintenance or opens it again;
                                             tells games to use one address for all teams; any of them
    chat_fault  kind=KIND count=1 seconds=12 spoils what the chat is asked next (see faults.py); kind='' ends that
    network next=WHO expire=1                who signs in to the social network next: 'new', a person's id, or 'cancel'
                                             for nobody; makes all its access tokens invalid

GET /dev/state tells what there is.

Who plays on a clock of his own sends its Unix seconds with each request, in the header `Clock`.
"""
import sync
from clock import DAY
from players import LEVELS, MOST
from schedule import KINDS, NAMES


def clock(server, now: float | None = None, advance: float = 0) -> None:
    server.clock.pin(now) if now is not None else server.clock.advance(advance)


def fault(server, kind: str, count: int = 1, seconds: float = 12, after: int = 0) -> None:
    server.faults.set(kind, count, seconds, after)


def chat_fault(server, kind: str, count: int = 1, seconds: float = 12) -> None:
    server.chat.faults.set(kind, count, seconds)


def chat(server, cut: bool = False, maintenance: bool | None = None, single: bool | None = None) -> None:
    if maintenance is not None:
        server.chat.has_maintenance = bool(maintenance)
    if single is not None:
        server.has_single_chat = bool(single)
    if cut or maintenance:
        server.chat.cut()


def network(server, next: str = '', expire: bool = False) -> None:
    server.network.next = str(next)
    if expire:
        server.network.expire()


def event(server, type: int, lasts: float) -> None:
    if _whole(type) not in KINDS:
        raise ValueError(f'type is one of {", ".join(map(str, KINDS))}')
    if not 0 <= lasts <= 365 * DAY:
        raise ValueError('a year at most')
    if lasts > 0:
        server.schedule.start(type, lasts)
    else:
        server.schedule.end(type)


def player(server, id: int, coins: int = 0, level: int | None = None, delete: bool = False) -> None:
    player = _player(server, id)
    player.counts['coins'] = max(0, min(player.counts.get('coins', 0) + _whole(coins), MOST))
    if level is not None:
        if _whole(level) not in range(LEVELS + 1):
            raise ValueError(f'levels go up to {LEVELS}')
        player.levels = {number: result for number, result in player.levels.items() if int(number) < level}
        player.told_level = 0
        if level > 0:
            player.levels[str(level)] = [10_000, 3]
    player.deleted = player.deleted or bool(delete)
    sync.change_from_outside(player)
    server.players.save(player)


def prize(server, id: int) -> None:
    player = _player(server, id)
    player.send({'mtype': 3, 'ctype': 1})
    server.players.save(player)


def _player(server, id: int):
    player = server.players.get(_whole(id))
    if not player:
        raise ValueError(f'there is no player {id}')
    return player


def _whole(number) -> int:
    """50.0 is the same number, but would be stored as another one."""
    if type(number) is not int:
        raise ValueError(f'{number!r} is no whole number')
    return number


def logs(server) -> None:
    server.wants_logs = True


CALLS = {call.__name__: call for call in (clock, fault, event, player, prize, logs, chat, chat_fault, network)}


def _plan(faults) -> dict:
    return {'kinds': faults.kinds, 'kind': faults.kind if faults.count else '', 'count': faults.count}


def state(server) -> dict:
    now = server.clock.now()
    running = {event.type: event for event in server.schedule.running()}
    return {
        'now': now,
        'faults': _plan(server.faults),
        'chat': {'faults': _plan(server.chat.faults), 'maintenance': server.chat.has_maintenance,
                 'single': server.has_single_chat, 'connections': server.chat.count},
        'network': {'next': server.network.next, 'invited': server.network.invited,
                    'people': [{'id': str(person['id']), 'name': person['name'], 'signed_in': bool(person['tokens'])}
                               for person in server.network.people()]},
        'events': [{'type': type, 'name': name, 'id': running[type].id if type in running else 0,
                    'left': running[type].end - now if type in running else 0} for type, name in NAMES.items()],
        'partners': list(server.partners),
        'players': [{'id': player.id, 'nickname': player.nickname, 'level': player.level, 'life': player.life,
                     'counts': player.counts, 'team': player.team, 'league': player.league, 'claims': player.claims,
                     'sync_id': player.sync_id, 'writer': player.writer, 'chest': player.chest,
                     'stars': player.stars_between(0, now + 1)}
                    for player in server.players.all()],
    }

"""What people and tests may do to the running server: POST /dev/NAME with a JSON object of the arguments.

    clock   now=SECONDS | advance=SECONDS    stops the server's clock at a Unix time; or moves it on and lets it run
    fault   kind=KIND count=1 seconds=12     spoils the next requests (see faults.py); kind='' ends that
    event   type=TYPE lasts=SECONDS          starts a live event in place of the running one; 0 only ends that
    player  id=ID coins=N level=N delete=1   gives coins, sets the highest level won, or deletes the player; any of them
    logs                                     asks the next game that pings for its log files

GET /dev/state tells what there is.

Who plays on a clock of his own sends its Unix seconds with each request, in the header `Clock`.
"""
import sync
from faults import KINDS as FAULTS
from schedule import KINDS, NAMES


def clock(server, now: float | None = None, advance: float = 0) -> None:
    server.clock.pin(now) if now is not None else server.clock.advance(advance)


def fault(server, kind: str, count: int = 1, seconds: float = 12) -> None:
    server.faults.plan(kind, count, seconds)


def event(server, type: int, lasts: float) -> None:
    if type not in KINDS:
        raise ValueError(f'type is one of {", ".join(map(str, KINDS))}')
    if lasts > 0:
        server.schedule.start(type, lasts)
    else:
        server.schedule.end(type)


def player(server, id: int, coins: int = 0, level: int | None = None, delete: bool = False) -> None:
    player = server.players.get(id)
    if not player:
        raise ValueError(f'there is no player {id}')
    player.counts['coins'] = max(0, player.counts.get('coins', 0) + coins)
    if level is not None:
        player.levels = {number: result for number, result in player.levels.items() if int(number) < level}
        player.told_level = 0
        if level > 0:
            player.levels[str(level)] = [10_000, 3]
    player.deleted = player.deleted or bool(delete)
    sync.change_from_outside(player)
    server.players.save(player)


def logs(server) -> None:
    server.wants_logs = True


CALLS = {call.__name__: call for call in (clock, fault, event, player, logs)}


def state(server) -> dict:
    now = server.clock.now()
    running = {event.type: event for event in server.schedule.running()}
    return {
        'now': now,
        'fault': {'kind': server.faults.kind if server.faults.count else '', 'count': server.faults.count},
        'faults': FAULTS,
        'events': [{'type': type, 'name': name, 'id': running[type].id if type in running else 0,
                    'left': running[type].end - now if type in running else 0} for type, name in NAMES.items()],
        'partners': list(server.partners),
        'players': [{'id': player.id, 'nickname': player.nickname, 'level': player.level, 'life': player.life,
                     'counts': player.counts, 'team': player.team, 'league': player.league, 'claims': player.claims,
                     'sync_id': player.sync_id, 'writer': player.writer, 'chest': player.chest,
                     'stars': player.stars_between(0, now + 1)}
                    for player in server.players.all()],
    }

"""How several devices of one player share coins, boosters, lives and levels.

One device at a time is the player's writer: what it reports replaces what is stored. Any other device meets the player
in a full sync first: what it has earned and spent since it last reported is added to the player's own counts, and the
result is offered to it. The device becomes the writer with its next request, which names the sync id of that offer and
so shows that the offer has arrived. An answer that gets lost therefore costs nothing and doubles nothing, as long as
the device stores an answer's sync id in one step with what the answer changes. Lives add up in the same way, but for
those that come back with time.

A device that names an older sync id than before plays an old save. What that holds has been reported and spent long ago,
so it doesn't count; the device gets the player's own counts.
"""
from players import COUNTS, MOST, Player

LIVES, REFILL = 5, 1800  # at most; seconds until one comes back


class OutOfSync(Exception):
    """Another device has written since, or the device has missed several answers."""


def recognise(player: Player, device_id: str, sync_id: int, tells: bool) -> None:
    """With each request: a device that names the sync id of its offer has taken it. `tells`: of the player's progress.
    A question that names an older id may only have been on its way for long."""
    device = player.device(device_id)
    if tells and 0 < sync_id < device.named_sync:  # 0: it has got an empty answer
        device.is_outdated = True
        if player.writer == device_id:
            player.writer = ''
    # Of ids that haven't been given yet the device has heard from a server whose state was put back.
    device.named_sync = max(device.named_sync, min(sync_id, player.sync_id))
    if device.offered is None or sync_id != device.offered_sync:
        return
    device.counts, device.offered, device.is_outdated = device.offered, None, False
    if player.sync_id == sync_id:
        player.writer = device_id


def check_writer(player: Player, device_id: str, sync_id: int) -> None:
    """The writer may have missed the answer to its last report, but no more than that."""
    if player.writer != device_id or sync_id not in (player.sync_id, player.sync_id - 1):
        raise OutOfSync


def report(player: Player, device_id: str, inventory, now: float) -> None:
    """The writer's inventory."""
    player.counts = _counts(inventory)
    player.user_type = inventory.userType
    player.life, player.life_time = inventory.life, inventory.lifeTime
    player.device(device_id).counts = counts_of(player)
    if inventory.unlimitedLife:
        player.unlimited_until = now + max(0, inventory.unlimitedLife)


def meet(player: Player, device_id: str, told, now: float) -> bool:
    """A full sync with what a device tells, which may be nothing. True: what it has is what the player has."""
    device = player.device(device_id)
    if told is None and (device.offered, device.offered_sync) == (counts_of(player), player.sync_id):
        return False  # the same offer again: the device may have taken it while this question was on its way
    player.sync_id += 1
    if told is not None:
        further = max((level.levelNo for level in told.levelProgress), default=0) > player.level
        for level in told.levelProgress:
            player.won(level.levelNo, level.score, level.stars, now)
        player.chest = max(player.chest, told.chests.ziboChest)
        if not device.is_outdated:
            if player.writer == device_id or not player.counts or (device.counts is None and further):
                report(player, device_id, told.inventory, now)
                player.writer = device_id
                return True
            if device.counts is not None:
                _add_changes(player, device, told.inventory, now)
    device.offered, device.offered_sync = counts_of(player), player.sync_id
    player.writer = ''
    return False


def counts_of(player: Player) -> dict:
    """And lives. Until a device has reported any, those that the game gives a new player."""
    return {**(player.counts or {'coins': 200}), 'life': player.life, 'lifeTime': player.life_time}


def change_from_outside(player: Player) -> None:
    """Somebody else has changed the player: each device has to fetch that."""
    player.sync_id += 2
    player.writer = ''


def _add_changes(player: Player, device, inventory, now: float) -> None:
    counts = _counts(inventory) | {'life': inventory.life, 'lifeTime': inventory.lifeTime}
    for name in COUNTS:
        changed = player.counts.get(name, 0) + counts[name] - device.counts.get(name, 0)
        player.counts[name] = max(0, min(changed, MOST))
    _add_lives(player, counts, counts | device.counts, now)
    device.counts = counts
    player.user_type |= inventory.userType
    if inventory.unlimitedLife > 0:
        player.unlimited_until = max(player.unlimited_until, now + inventory.unlimitedLife)


def _counts(inventory) -> dict:
    return {name: getattr(inventory, name) for name in COUNTS}


def _add_lives(player: Player, told: dict, before: dict, now: float) -> None:
    """As if one device had spent them all: each life waits for those that were spent before it."""
    start = _refill_start(told['lifeTime']) if told['life'] < LIVES else now
    spent = LIVES - told['life'] - _missing(before, start)
    if spent <= 0:
        player.life = min(LIVES, player.life - spent)
        return
    (first, life_time, missing), (second, later_time, more) = sorted([
        (_refill_start(player.life_time), player.life_time, LIVES - player.life), (start, told['lifeTime'], spent)])
    if first + missing * REFILL <= second:  # they were back by then
        life_time, missing = later_time, 0
    player.life, player.life_time = max(0, LIVES - missing - more), life_time


def _missing(lives: dict, when: float) -> int:
    """Those that aren't back by then. One of the times may be by a clock that is a little ahead."""
    missing = LIVES - lives['life']
    return max(0, min(missing, missing - int((when + 60 - _refill_start(lives['lifeTime'])) // REFILL)))


def _refill_start(life_time: str) -> int:
    """When the next life began to come back: the server's time of it where the device knew that, else the device's."""
    times = [int(part) for part in life_time.split() if part.isdigit()]
    return next((time for time in times if time), 0)

"""The player's own progress, as devices report and fetch it."""
import sync
import wire
from players import LEVELS, MOST
from protocol import Refused, answers


@answers('SYNC_LEVEL_MSG', 'SyncLevelMessage', reports=True)
def sync_levels(call, body):
    _check(body.progress)
    for level in body.progress:
        call.player.won(level.levelNo, level.score, level.stars, call.now)


@answers('SYNC_INVENTORY_MSG', 'SyncInventoryMessage', reports=True)
def sync_inventory(call, body):
    sync.report(call.player, call.device, body.inventory, call.now)
    return wire.SyncInventoryResponseMessage(unlimitedLife=_unlimited_life(call),
                                             serverTime=call.server.clock.milliseconds())


@answers('SYNC_CHEST_MSG', 'SyncChestMessage', reports=True)
def sync_chest(call, body):
    call.player.chest = max(call.player.chest, body.chests.ziboChest)


@answers('SYNC_FULL_MSG', 'SyncFullMessage')
def sync_all(call, body):
    """A device that distrusts its own state sends none."""
    player = call.player
    _check(body.levelProgress)
    chosen = sync.meet(player, call.device, body if body.HasField('inventory') else None, call.now)
    call.sync_id = player.sync_id
    if body.clId:
        player.league_stage(body.clId, body.clLevel)
    return wire.SyncFullResponseMessage(
        levelProgress=[wire.UserLevelProgressMetaData(levelNo=int(number), score=score, stars=stars)
                       for number, (score, stars) in player.levels.items()],
        inventory=wire.InventoryMetaData(userType=player.user_type, unlimitedLife=_unlimited_life(call),
                                         **sync.counts_of(player)),
        chests=wire.ChestMetaData(ziboChest=player.chest),
        serverTime=call.server.clock.milliseconds(), clientChosen=chosen)


def _check(levels) -> None:
    """What can't be won isn't stored: everybody's boards would show it."""
    if not all(1 <= level.levelNo <= LEVELS and 0 <= level.stars <= 3 for level in levels):
        raise Refused


def _unlimited_life(call) -> int:
    return int(min(max(0, call.player.unlimited_until - call.now), MOST))

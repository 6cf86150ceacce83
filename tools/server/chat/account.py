"""Who somebody is in the chat."""
from chat.protocol import NOT_POSSIBLE, Refused, answers
from chat.records import user
from handlers.social import rename
from players import LEVELS


@answers('create-user', dict)
def create_user(call, wanted):
    if not rename(call, str(wanted.get('nick', ''))):
        raise Refused(NOT_POSSIBLE, 'this nickname is taken, too short or too long')
    if isinstance(level := wanted.get('level'), int):
        update_level(call, level)
    return own_user(call)


@answers('update-user-level', int)
def update_level(call, level):
    """The one that the player is at. The game may tell the chat before its progress is synced."""
    call.player.told_level = max(call.player.told_level, min(level - 1, LEVELS))


def own_user(call) -> dict:
    return user(call.server, call.server.society.person(call.player))

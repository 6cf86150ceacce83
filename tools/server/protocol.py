"""One request of the game in, one response out."""
import logging
from dataclasses import dataclass

from google.protobuf.message import DecodeError

import sync
import wire
from players import Player

log = logging.getLogger('server')


class Refused(Exception):
    """Ends one command with a result code of its own."""

    def __init__(self, result: str = 'FAIL_GENERIC'):
        super().__init__(result)
        self.result = result


@dataclass
class Command:
    answer: callable
    body: type | None
    reports: bool


_commands = {}


def answers(kind: str, body: str | None = None, reports: bool = False):
    """Registers a function for a kind of command. It takes the call and, where there is one, the command's body, and
    returns the reply's body or None. `reports`: the command replaces the player's progress, which only one device at a
    time may do."""
    def register(function):
        _commands[wire.kind(kind)] = Command(function, getattr(wire, body) if body else None, reports)
        return function
    return register


@dataclass
class Call:
    """What a command is answered from."""
    server: object
    player: Player | None
    device: str
    now: float
    sync_id: int  # that the answer will tell


def respond(server, data: bytes):
    """The answer to the bytes of a request. All that it changes is stored, or nothing."""
    try:
        request = wire.Request.FromString(data)
    except DecodeError:
        return wire.Response(resultCode=wire.result('FAIL_PARSE_ERROR'))
    log.info('%s: %s', request.user.userId or 'new', ', '.join(wire.kind_name(each.type) for each in request.messages))
    try:
        with server.store.transaction():
            return _respond(server, request)
    except Refused as refused:
        log.info('refused: %s', refused.result)
        return wire.Response(resultCode=wire.result(refused.result))
    except Exception:
        log.exception('request failed')
        return wire.Response(resultCode=wire.result('FAIL_GENERIC'))


def _respond(server, request):
    player = _authenticate(server, request)
    call = Call(server, player, request.deviceId, server.clock.now(), request.syncId)
    if player:
        if request.user.fbId == player.social_id:
            player.is_new_there = False
        kinds = {each.type for each in request.messages}
        reports = any(_commands[kind].reports for kind in kinds if kind in _commands)
        sync.recognise(player, call.device, request.syncId, reports or wire.kind('SYNC_FULL_MSG') in kinds)
        if reports:
            try:
                sync.check_writer(player, call.device, request.syncId)
            except sync.OutOfSync:
                server.players.save(player)
                return wire.Response(resultCode=wire.result('OUT_OF_SYNC'), syncId=player.sync_id,
                                     lastDeviceId=player.writer)
            player.sync_id += 1

    response = wire.Response()
    for message in request.messages:
        response.messages.append(_answer(call, message))
    if call.player:
        server.players.save(call.player)
        if call.player.writer == call.device:
            call.sync_id = call.player.sync_id
    response.syncId = call.sync_id
    return response


def _authenticate(server, request):
    if not request.HasField('user'):
        if any(each.type != wire.kind('LOGIN_MSG') for each in request.messages):
            raise Refused('NO_SUCH_USER')
        return None
    player = server.players.get(request.user.userId)
    if not player:
        raise Refused('NO_SUCH_USER')
    if not server.players.trusts(player, request.user.token):
        raise Refused('INVALID_TOKEN')
    if player.deleted:
        raise Refused('DELETED_USER')
    return player


def _answer(call, message):
    reply = wire.GenericMessage(type=message.type + 1, id=message.id)
    command = _commands.get(message.type)
    try:
        if not command:
            log.warning('no function in handlers/ answers %s', wire.kind_name(message.type))
            raise Refused
        arguments = [command.body.FromString(message.data)] if command.body else []
        body = command.answer(call, *arguments)
        if body is not None:
            reply.data = body.SerializeToString()
    except Refused as refused:
        reply.resultCode = wire.result(refused.result)
    except DecodeError:
        reply.resultCode = wire.result('FAIL_PARSE_ERROR')
    return reply

"""The team chat's end of the network: socket.io on the server's own port."""
import asyncio

import socketio
from aiohttp import web

from chat import account, conversation, leading, membership  # noqa: F401  they register themselves
from chat.protocol import NOT_POSSIBLE, Call, Refused, knows, log, respond, response
from chat.records import OFFLINE, ONLINE, applicant, message
from faults import CHAT_KINDS, Plan

_OTHER_HOST = 1000
_MOVABLE = 'request-join-team', 'request-leave-team'
_SPOILT = {  # answers
    'error': ({'errNo': 4711, 'errorMsg': 'planned'}, None),
    'nonsense': (None, {'id': [], 'team': 'none', 'members': 3.5, 'msgId': {}, 'nextTime': 'soon'}),
    'empty': (None, None),
}


class Chat:
    def __init__(self, server):
        self._server = server
        self._players = {}  # connection to player, once logged in
        self._memories = {}  # connection to what its requests remember
        self._heard = {}  # team to the time until which its players know what the others have done
        self._requests = {}  # connection to the one that opened it
        self.faults = Plan(CHAT_KINDS)
        self.has_maintenance = False
        self._socket = socketio.AsyncServer(async_mode='aiohttp', async_handlers=False, always_connect=True)
        self._socket.on('connect', self._connect)
        self._socket.on('disconnect', self._disconnect)
        self._socket.on('reply-Authenticate', self._log_in)
        self._socket.on('clock', self._set_clock)
        self._socket.on('*', self._answer)

    def routes(self) -> list:
        """With a single address for all teams, its path is a number."""
        return [web.get('/socket.io/', self._open), web.get(r'/{number:\d+}{end:/?}', self._open),
                web.get('/status/', self._status)]

    async def run(self) -> None:
        """Tells what the world's players do, while time passes by itself."""
        while True:
            await asyncio.sleep(1)
            if not self._server.clock.is_pinned:
                await self._tell_news()

    @property
    def count(self) -> int:
        """Of connections."""
        return len(self._requests)

    def cut(self) -> None:
        """Every connection, without a word."""
        for request in self._requests.values():
            if request.transport:
                request.transport.abort()

    async def _open(self, request: web.Request) -> web.StreamResponse:
        if self.has_maintenance:
            raise web.HTTPServiceUnavailable
        return await self._socket.handle_request(request)

    async def _status(self, _) -> web.Response:
        return web.Response(text='{"error":99}' if self.has_maintenance else '{"error":0}',
                            content_type='application/json')

    async def _connect(self, connection, environment, _login=None) -> None:
        self._requests[connection] = environment['aiohttp.request']
        await self._socket.emit('do-Authenticate', to=connection)

    async def _disconnect(self, connection) -> None:
        id = self._players.pop(connection, None)
        self._memories.pop(connection, None)
        self._requests.pop(connection, None)
        if id and id not in self._players.values():
            await self._tell_presence(self._server.players.get(id), OFFLINE)

    async def _log_in(self, connection, login=None, *_) -> None:
        player = self._recognise(login) if isinstance(login, dict) else None
        if not player:
            await self._socket.emit('do-Authenticate-Result', False, to=connection)
            return
        was_online = player.id in self._players.values()
        self._players[connection] = player.id
        self._heard.setdefault(player.team, self._server.clock.now())
        call = self._call(player)
        user = (account.own_user(call),) if player.nickname else ()
        await self._socket.emit('do-Authenticate-Result', (True, *user), to=connection)
        if not was_online:
            await self._tell_presence(player, ONLINE)
        for team in player.invited:
            await self._socket.emit('do-inform-can-join', team, to=connection)

    async def _set_clock(self, connection, seconds=None, *_) -> None:
        """For a game whose clock isn't the machine's. It knows all that has happened until then when this is
        confirmed."""
        try:
            self._server.clock.pin(seconds)
        except (TypeError, ValueError):
            log.warning('the clock was set to %r', seconds)
        await self._tell_news()

    async def _answer(self, event, connection, *arguments) -> None:
        if not knows(event):
            log.warning('nothing in chat/ answers %s', event)
            return
        await self._tell_news()
        player = self._server.players.get(self._players.get(connection, 0))
        if not player or player.deleted:
            refusal = Refused(NOT_POSSIBLE, 'not logged in').error
            await self._socket.emit(response(event), (refusal, None), to=connection)
            return
        log.info('%s: %s', player.id, event)
        fault = self.faults.next() if self.faults.kind != 'moved' or event in _MOVABLE else ''
        if fault == 'slow':
            await asyncio.sleep(self.faults.seconds)
        told = self._refuse(fault, connection, event)
        if told is None:
            told = _spoil(fault, respond(self._call(player, connection), event, arguments))
        self._heard.setdefault(player.team, self._server.clock.now())
        if fault in ('down', 'lost'):
            self._requests[connection].transport.abort()
        await self._tell(told, connection)

    def _refuse(self, fault: str, connection: str, event: str) -> list | None:
        """What is told instead of doing anything, where a fault wants that."""
        if fault == 'down':
            return []
        if fault == 'throttled':
            return [(None, 'throttled', ())]
        if fault == 'moved':
            error = Refused(_OTHER_HOST, 'on another host', host=self._other_host(connection)).error
            return [(None, response(event), (error, None))]
        return None

    def _other_host(self, connection: str) -> str:
        """The same server by the machine's other name."""
        address = self._requests[connection].url
        return f'{"localhost" if address.host == "127.0.0.1" else "127.0.0.1"}:{address.port}'

    async def _tell_presence(self, player, kind: int) -> None:
        """To the teammates."""
        if team := self._server.teams.get(player.team):
            call = self._call(player)
            call.tell_team(team, message(kind, call.now, player.id, player.nickname, account.own_user(call)), player.id)
            await self._tell(call.told)

    async def _tell_news(self) -> None:
        """What the world's players have done meanwhile."""
        players = [self._server.players.get(id) for id in set(self._players.values())]
        told = [each for player in players if player.wants for each in self._decide(player)]
        teams, now = {player.team for player in players if player.team}, self._server.clock.now()
        heard, self._heard = self._heard, {}
        for team in teams:
            until = heard.get(team, now)
            # Games whose clocks differ a little may ask by turns; more than that is a clock that was put back.
            self._heard[team] = until if now < until < now + 3600 else now
            if until < now:
                told += self._news(team, until)
        await self._tell(told)

    def _decide(self, player) -> list:
        """The leaders of teams that the player wants to join."""
        call = self._call(player)
        with self._server.store.transaction():
            leading.neighbours_decide(call)
            self._server.players.save(player)
        return call.told

    def _news(self, team: int, since: float) -> list:
        call, team = self._call(None), self._server.teams.get(team)
        for each in self._server.news.since(team, since):
            call.tell_team(team, each)
        before = self._server.teams.at_the_gate(team, since)
        for neighbour in self._server.teams.at_the_gate(team, call.now):
            if neighbour not in before:
                call.tell({team.leader}, 'do-inform-new-request', applicant(neighbour))
        return call.told

    async def _tell(self, told: list, asking: str = '') -> None:
        """(players, event, arguments) to all connections of these players; without players to the one that asks."""
        for players, event, arguments in told:
            for connection, id in list(self._players.items()):
                if connection == asking if players is None else id in players:
                    await self._socket.emit(event, tuple(arguments), to=connection)

    def _recognise(self, login: dict):
        id, token = str(login.get('userId')), str(login.get('token'))
        player = self._server.players.get(int(id)) if id.isdecimal() and len(id) < 19 else None
        return player if player and not player.deleted and self._server.players.trusts(player, token) else None

    def _call(self, player, connection: str = '') -> Call:
        memory = self._memories.setdefault(connection, {}) if connection else {}
        return Call(self._server, player, set(self._players.values()), self._server.clock.now(), memory)


def _spoil(fault: str, told: list) -> list:
    """What others hear stays as it is."""
    if fault in ('silent', 'lost'):
        return [each for each in told if each[0] is not None]
    if fault in _SPOILT:
        return [(players, event, arguments if players is not None else _SPOILT[fault])
                for players, event, arguments in told]
    return told

"""The game's server for development: on this machine only, with a page that shows and changes what is going on."""
import argparse
import asyncio
import collections
import logging
import pathlib
import signal
import sys

from aiohttp import web

import control
import protocol
import shop
from chat.connection import Chat
from chat.news import News
from clock import Clock
from faults import Faults
from handlers import events, league, progress, session, social, support  # noqa: F401  they register themselves
from lives import Lives
from network import Network, json_body
from players import Players
from schedule import Schedule
from society import Society
from store import Store
from teams import Teams
from world import World

_PAGE = pathlib.Path(__file__).parent / 'page.html'
_DATA = pathlib.Path(__file__).resolve().parents[2] / 'build/server'


class Server:
    """What all that answers shares."""

    def __init__(self, folder: pathlib.Path):
        folder.mkdir(parents=True, exist_ok=True)
        self.folder = folder
        self.store = Store(str(folder / 'server.db'))
        self.clock = Clock()
        self.faults = Faults()
        self.players = Players(self.store)
        self.world = World()
        self.schedule = Schedule(self.store, self.clock)
        self.teams = Teams(self.store, self.world, self.clock)
        self.lives = Lives(self.players, self.world, self.teams, self.clock)
        self.society = Society(self.players, self.world, self.teams, self.lives, self.clock)
        self.network = Network(self.store, self.players, self.world, self.clock)
        self.news = News(self)
        self.chat = Chat(self)
        self.tickets = {}  # of devices to be linked: (player, good until)
        self.wants_logs = False
        self.has_single_chat = False  # one address for the chats of all teams
        self.partners = collections.deque(maxlen=500)  # what the game tells other companies, the last first

    def routes(self) -> list:
        return [web.post('/command', self._command), web.post('/lcommand', self._command),
                web.post('/sales', self._sales), web.post('/partners/{partner}', self._partner),
                web.get('/', self._page), web.get('/dev/state', self._state), web.post('/dev/{call}', self._control),
                *self.chat.routes(), *self.network.routes()]

    @web.middleware
    async def receive(self, request: web.Request, handler) -> web.StreamResponse:
        # Pages of other sites can't call this server by its own name.
        if request.url.host not in ('127.0.0.1', 'localhost'):
            raise web.HTTPMisdirectedRequest
        if time := request.headers.get('Clock'):
            try:
                self.clock.pin(float(time))
            except ValueError as fault:
                raise web.HTTPBadRequest(text=f'{fault}\n')
        return await handler(request)

    async def _command(self, request: web.Request) -> web.Response:
        if request.content_type != 'application/x-protobuf':  # nor can they send this type
            raise web.HTTPUnsupportedMediaType
        data = await request.read()

        def respond():
            return web.Response(body=protocol.respond(self, data).SerializeToString(),
                                content_type='application/x-protobuf')
        return await self.faults.answer(request, respond)

    async def _sales(self, request: web.Request) -> web.Response:
        version = (await request.post()).get('version')

        def respond():
            if version == str(shop.VERSION):
                return web.Response(status=204)
            return web.Response(body=shop.catalogue().SerializeToString(), content_type='application/x-protobuf')
        return await self.faults.answer(request, respond)

    async def _partner(self, request: web.Request) -> web.Response:
        told = await json_body(request)
        if 'name' not in told or 'value' not in told:
            raise web.HTTPBadRequest
        self.partners.appendleft({'partner': request.match_info['partner'], 'name': str(told['name']),
                                  'value': told['value']})
        return web.Response(status=204)

    async def _page(self, _) -> web.Response:
        return web.FileResponse(_PAGE)

    async def _state(self, _) -> web.Response:
        return web.json_response(control.state(self))

    async def _control(self, request: web.Request) -> web.Response:
        call = control.CALLS.get(request.match_info['call'])
        if not call:
            raise web.HTTPNotFound
        arguments = await json_body(request)
        try:
            with self.store.transaction():
                call(self, **arguments)
        except (TypeError, ValueError, OverflowError) as fault:
            raise web.HTTPBadRequest(text=f'{fault}\n')
        return web.json_response(control.state(self))


async def serve(options) -> None:
    server = Server(options.data)
    application = web.Application(client_max_size=32 * 2 ** 20, middlewares=[server.receive])
    application.add_routes(server.routes())
    runner = web.AppRunner(application, access_log=None)
    await runner.setup()
    site = web.TCPSite(runner, '127.0.0.1', options.port)
    await site.start()
    print(f'http://127.0.0.1:{runner.addresses[0][1]}/', flush=True)

    ended = asyncio.Event()
    loop = asyncio.get_running_loop()
    for number in (signal.SIGINT, signal.SIGTERM):
        loop.add_signal_handler(number, ended.set)
    if options.until_eof:
        loop.add_reader(sys.stdin, lambda: sys.stdin.buffer.read1() or ended.set())
    talking = loop.create_task(server.chat.run())
    await ended.wait()
    talking.cancel()
    server.chat.cut()
    await runner.cleanup()


def main() -> None:
    parser = argparse.ArgumentParser(prog='tools/server/run', description=__doc__)
    parser.add_argument('--port', type=int, default=0, help='a free one unless given')
    parser.add_argument('--data', type=pathlib.Path, default=_DATA, metavar='FOLDER',
                        help='where its state is kept')
    parser.add_argument('--until-eof', action='store_true', help='end with whoever holds the standard input open')
    options = parser.parse_args()
    logging.basicConfig(format='%(asctime)s %(message)s', level=logging.INFO)
    asyncio.run(serve(options))


if __name__ == '__main__':
    main()

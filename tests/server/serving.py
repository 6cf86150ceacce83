"""A server as a process of its own, and games that talk to it."""
import json
import logging
import os
import pathlib
import subprocess
import sys
import tempfile
import urllib.request

ROOT = pathlib.Path(__file__).resolve().parents[2]
sys.path.insert(0, str(ROOT / 'tools/server'))

import socketio  # noqa: E402

import wire  # noqa: E402

logging.getLogger('asyncio').setLevel(logging.ERROR)  # it tells of each step that takes long


def processor_seconds(process: subprocess.Popen) -> float:
    """What it has worked so far, however busy the machine is."""
    with open(f'/proc/{process.pid}/stat') as file:
        return sum(map(int, file.read().rpartition(')')[2].split()[11:13])) / os.sysconf('SC_CLK_TCK')


class Running:
    """A server that somebody has started."""

    def __init__(self, address):
        self.address = address

    def get(self, path, **headers):
        with urllib.request.urlopen(urllib.request.Request(self.address + path, headers=headers)) as answer:
            return answer.read()

    def post(self, path, body, type='application/json', **headers):
        """Bytes, or an object to be sent as JSON."""
        data = body if isinstance(body, bytes) else json.dumps(body).encode()
        request = urllib.request.Request(self.address + path, data, {'Content-Type': type} | headers)
        with urllib.request.urlopen(request) as answer:
            return answer.read()

    def tell(self, call, **arguments) -> dict:
        """See tools/server/control.py."""
        return json.loads(self.post('dev/' + call, arguments))

    def ask(self, kind, body=None, reply=None, user=None, device='phone'):
        """The backend's answer to one command."""
        message = wire.GenericMessage(type=wire.kind(kind), data=body.SerializeToString() if body else None)
        request = wire.Request(deviceId=device, versionNo=3196, user=user, messages=[message])
        answer = self.post('command', request.SerializeToString(), 'application/x-protobuf')
        answer, = wire.Response.FromString(answer).messages
        assert not answer.resultCode, f'{kind}: {answer.resultCode}'
        return reply.FromString(answer.data) if reply else None

    def log_in(self, name):
        return self.ask('LOGIN_MSG', wire.LoginMessage(autoLoginId=name), wire.LoginResponseMessage, device=name).user


class Serving(Running):
    """Ends with the test."""

    def __init__(self, test):
        folder = tempfile.TemporaryDirectory()
        test.addCleanup(folder.cleanup)
        self.folder = folder.name
        test.addCleanup(self.stop)
        self.start()

    def start(self):
        self.process = subprocess.Popen([ROOT / 'tools/server/run', '--data', self.folder, '--until-eof'],
                                        stdin=subprocess.PIPE, stdout=subprocess.PIPE, stderr=subprocess.DEVNULL)
        super().__init__(self.process.stdout.readline().decode().strip())

    def stop(self) -> int:
        """Gives the exit status."""
        self.process.stdin.close()
        self.process.stdout.close()
        return self.process.wait(10)


class Game:
    """The chat of one game."""

    def __init__(self, server, name):
        self.server, self.name, self.user = server, name, server.log_in(name)
        self.heard = []  # (event, arguments), the last one last
        self.socket = None

    async def connect(self, address='', token=''):
        if self.socket:
            await self.close()
        self.socket = socketio.AsyncClient(reconnection=False)
        self.socket.on('do-Authenticate', self._authenticate)
        self.socket.on('*', self._hear)
        self.heard.clear()
        self._token = token or self.user.token
        await self.socket.connect(address or self.server.address, transports=['websocket'])
        while not self.last('do-Authenticate-Result'):
            await self.socket.sleep(0.01)
        return self

    async def close(self):
        await self.socket.disconnect()
        await self.socket.eio.http.close()

    async def _authenticate(self, *_):
        await self.socket.emit('reply-Authenticate', {'userId': str(self.user.userId), 'token': self._token,
                                                      'version': '3196'})

    async def _hear(self, event, *arguments):
        self.heard.append((event, arguments))

    async def tell(self, event, *arguments):
        """Returns when all has been heard that it led to."""
        await self.socket.call(event, arguments or None, timeout=60)

    async def ask(self, request, *arguments):
        """What the answer carries, or the number of the error."""
        await self.tell('request-' + request, *arguments)
        error, payload = self.last('response-' + request)
        return error['errNo'] if error else payload

    def last(self, event):
        return next((arguments for name, arguments in reversed(self.heard) if name == event), None)

    def messages(self, kind):
        """Those of one kind that were shown."""
        return [message for name, (message, *_) in self.heard if name == 'do-show-message' and message['type'] == kind]

    async def name_and_join(self, team):
        await self.ask('create-user', {'nick': self.name, 'level': 300})
        return await self.ask('join-team', team, 300)

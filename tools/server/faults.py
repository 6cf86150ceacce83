"""What goes wrong on purpose, for a number of requests."""
import asyncio

from aiohttp import web

KINDS = {
    'slow': 'answers late, by `seconds`',
    'down': 'closes the connection at once; nothing is done',
    'lost': 'does what was asked, then closes the connection',
    'error': 'answers 500',
    'nonsense': 'answers 200 with bytes that are no message',
    'empty': 'answers 200 without a body',
}

CHAT_KINDS = {
    'slow': 'answers late, by `seconds`',
    'down': 'closes the connection at once; nothing is done',
    'lost': 'does what was asked, then closes the connection',
    'silent': 'does what was asked and says nothing',
    'error': 'answers with an error that games know nothing of',
    'nonsense': 'answers with data of other kinds',
    'empty': 'answers without data',
    'throttled': 'refuses, as if too much was asked',
    'moved': 'sends who joins or leaves a team to another host',
}


class Plan:
    def __init__(self, kinds: dict):
        self.kinds = kinds
        self.kind, self.count, self.seconds, self.after = '', 0, 0.0, 0

    def set(self, kind: str, count: int = 1, seconds: float = 12, after: int = 0) -> None:
        """Replaces the plan before; '' ends it. `after`: so many requests go well first."""
        if kind and kind not in self.kinds:
            raise ValueError(f'kind is one of {", ".join(self.kinds)}')
        if not isinstance(count, int) or not 0 <= count < 2 ** 31 or not 0 <= seconds <= 3600:
            raise ValueError('a whole number that is not too high, and an hour at most')
        self.kind, self.count, self.seconds, self.after = kind, count, seconds, int(after)

    def next(self) -> str:
        if not self.count or not self.kind:
            return ''
        if self.after > 0:
            self.after -= 1
            return ''
        self.count -= 1
        return self.kind


class Faults(Plan):
    """Of answers to HTTP requests."""

    def __init__(self):
        super().__init__(KINDS)

    async def answer(self, request: web.Request, respond) -> web.Response:
        """`respond()`, or what the plan makes of it."""
        kind = self.next()
        if kind == 'slow':
            await asyncio.sleep(self.seconds)
        elif kind == 'error':
            raise web.HTTPInternalServerError
        elif kind == 'nonsense':
            return web.Response(body=b'\xff\xffnonsense')
        elif kind == 'empty':
            return web.Response()
        elif kind in ('down', 'lost'):
            if kind == 'lost':
                respond()
            request.transport.abort()
        return respond() if kind in ('', 'slow') else web.Response()

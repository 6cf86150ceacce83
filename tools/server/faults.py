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


class Faults:
    def __init__(self):
        self.kind, self.count, self.seconds = '', 0, 0.0

    def plan(self, kind: str, count: int = 1, seconds: float = 12) -> None:
        """Replaces the plan before; '' ends it."""
        if kind and kind not in KINDS:
            raise ValueError(f'kind is one of {", ".join(KINDS)}')
        self.kind, self.count, self.seconds = kind, count, seconds

    def _next(self) -> str:
        if not self.count or not self.kind:
            return ''
        self.count -= 1
        return self.kind

    async def answer(self, request: web.Request, respond) -> web.Response:
        """`respond()`, or what the plan makes of it."""
        kind = self._next()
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

"""A social network, as another company would run it: people with names, faces and friends. Some of them play."""
import json
import re
import secrets

from aiohttp import web

import faces
from clock import DAY, Clock
from players import Players
from store import Store
from world import FIRST_NAMES, World, chance, pick

_FIRST_PERSON = 4_000_000_001
_STRANGERS = range(7_000_000_001, 7_000_000_071)  # friends who don't play yet
_GOOD_FOR = 60 * DAY
_MOST_INVITED = 50

_SURNAMES = ('Abel Baker Costa Dubois Eriksen Fischer Garcia Haddad Ivanova Jansen Kaya Laine Moreau Novak Okafor '
             'Popov Quist Rossi Silva Tanaka Ueda Varga Weber Xu Yilmaz Zeman').split()
_FURTHER_NAMES = ('Анна Смирнова', 'Дмитрий Волков', '田中 太郎', '佐藤 さくら', '王小明', '李娜', 'Çağla Şahin',
                  'Łukasz Żak', 'José María Núñez', 'Søren Ågård', 'Maximiliana Throckmorton-Fitzgerald', 'Cher')

# What a player does when asked to sign in, other than by himself.
NEW, CANCEL = 'new', 'cancel'


class Network:
    def __init__(self, store: Store, players: Players, world: World, clock: Clock):
        self._store, self._players, self._world, self._clock = store, players, world, clock
        self.next = ''  # who signs in next: NEW, CANCEL or a person's id; otherwise whoever did on that device
        self.invited = []  # people's ids, the last ones first

    def routes(self) -> list:
        return [web.post('/network/sign-in', self._sign_in), web.post('/network/sign-out', self._sign_out),
                web.get('/network/me', self._me), web.get(r'/network/{person:\d+}/picture', self._picture),
                web.post('/network/requests', self._invite)]

    def people(self) -> list[dict]:
        """Those who have signed in here."""
        return self._store.all('person')

    def person(self, token: str) -> dict | None:
        """Whom an access token belongs to."""
        return next((person for person in self.people() if self._clock.now() < person['tokens'].get(token, 0)), None)

    def expire(self) -> None:
        """Every access token."""
        for person in self.people():
            self._store.put('person', person['id'], person | {'tokens': {}})

    async def _sign_in(self, request: web.Request) -> web.Response:
        device, wanted, self.next = str((await json_body(request)).get('device')), self.next, ''
        if wanted == CANCEL:
            raise web.HTTPForbidden(text='cancelled')
        with self._store.transaction():
            person = next((each for each in self.people()
                           if (str(each['id']) == wanted if wanted else device in each['devices'])), None)
            if not person:
                id = self._store.next_id('person', _FIRST_PERSON)
                person = {'id': id, 'name': self._name(id), 'devices': [], 'tokens': {}}
            token, until = secrets.token_urlsafe(24), int(self._clock.now() + _GOOD_FOR)
            for other in self.people():
                other['devices'] = [each for each in other['devices'] if each != device]
                self._store.put('person', other['id'], other)
            person['devices'] = [each for each in person['devices'] if each != device] + [device]
            person['tokens'][token] = until
            self._store.put('person', person['id'], person)
        return web.json_response({'token': token, 'expires': until, 'id': str(person['id'])})

    async def _sign_out(self, request: web.Request) -> web.Response:
        person = self._signed_in(request)
        del person['tokens'][_token(request)]
        self._store.put('person', person['id'], person)
        return web.Response(status=204)

    async def _me(self, request: web.Request) -> web.Response:
        person, fields = self._signed_in(request), request.query.get('fields', '')
        answer = {'id': str(person['id']), 'name': person['name']}
        if re.search(r'\binvitable_friends\b', fields):
            answer['invitable_friends'] = {'data': [self._profile(request, id) for id in _STRANGERS]}
        elif re.search(r'\bfriends\b', fields):
            answer['friends'] = {'data': [self._profile(request, id) for id in self._friends(person['id'])]}
        return web.json_response(answer)

    async def _picture(self, request: web.Request) -> web.Response:
        id = int(request.match_info['person'][:12])
        if not _has_picture(id):
            raise web.HTTPNotFound
        size = 200 if request.query.get('type') == 'large' else 100
        return web.Response(body=faces.face(str(id), size), content_type='image/png')

    async def _invite(self, request: web.Request) -> web.Response:
        self._signed_in(request)
        wanted, self.next = self.next, ''
        if wanted == CANCEL:
            raise web.HTTPForbidden(text='cancelled')
        people = (await json_body(request)).get('to')
        if not isinstance(people, list) or len(people) > _MOST_INVITED:
            raise web.HTTPBadRequest(text=f'{_MOST_INVITED} people at most')
        self.invited = [*map(str, people), *self.invited][:500]
        return web.json_response({'to': people})

    def _signed_in(self, request: web.Request) -> dict:
        if person := self.person(_token(request)):
            return person
        error = {'type': 'OAuthException', 'code': 190, 'message': 'The access token is not valid.'}
        raise web.HTTPBadRequest(content_type='application/json', text=json.dumps({'error': error}))

    def _friends(self, person: int) -> list[int]:
        """Some of the world's players, and all who play on this server."""
        playing = {player.social_id for player in self._players.all()}
        return ([other['id'] for other in self.people() if other['id'] != person and str(other['id']) in playing] +
                [id for id in self._world.neighbours if chance('friends', person, id) < 0.01])

    def _profile(self, request: web.Request, id: int) -> dict:
        """Not everybody shows a name or a picture."""
        known = next((person['name'] for person in self.people() if person['id'] == id), None)
        profile = {'id': str(id)}
        if known or chance('has a name', id) > 0.04:
            profile['name'] = known or self._name(id)
        if _has_picture(id):
            address = f'{request.scheme}://{request.host}/network/{id}/picture'
            profile['picture'] = {'data': {'url': address}}
        return profile

    def _name(self, id: int) -> str:
        if chance('further', id) < 0.25:
            return pick(_FURTHER_NAMES, 'name of', id)
        neighbour = self._world.neighbours.get(id)
        first = neighbour.nickname.rstrip('0123456789') if neighbour else pick(FIRST_NAMES, 'first name', id)
        return f'{first} {pick(_SURNAMES, "surname", id)}'


def _has_picture(id: int) -> bool:
    return chance('has a picture', id) > 0.08


def _token(request: web.Request) -> str:
    return request.headers.get('Authorization', '').removeprefix('Bearer ')


async def json_body(request: web.Request) -> dict:
    """An object, from the game or the server's page: pages of other sites can't send this type."""
    if request.content_type != 'application/json':
        raise web.HTTPUnsupportedMediaType
    try:
        body = await request.json()
    except (ValueError, RecursionError):  # the latter where it is deeply nested
        raise web.HTTPBadRequest
    if not isinstance(body, dict):
        raise web.HTTPBadRequest
    return body

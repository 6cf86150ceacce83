"""What the world's players say to each other and to those who play on this server. It follows from the time and from
what was said before, so a team has a past when somebody joins it."""
import collections
import functools
import pathlib
import re
from dataclasses import dataclass

from clock import DAY
from schedule import TEAM_CHEST, TEAM_TOURNAMENT
from world import LAST_LEVEL, Neighbour, chance, pick

_PAUSE = 40 * 60  # between the beginnings of two conversations
_LONGEST = 15 * 60  # from what somebody says or does to the last answer
_MANNERS = ('warm', 'warm', 'brief', 'brief', 'lively', 'lively', 'dry', 'dry', 'keen', 'keen', 'gentle', 'gentle',
            'spanish', 'german', 'russian')

_ANSWERS = {'hello': 'hello', 'morning': 'morning', 'night': 'night', 'won': 'praise', 'stuck': 'cheer', 'chat': 'nod',
            'event': 'nod'}

# What a player's words ask for, the first that fits.
_UNDERSTOOD = [(re.compile(words, re.IGNORECASE), answer) for words, answer in (
    (r'\b(thanks?|thx|ty|danke|gracias|merci|спасибо)\b', 'glad'),
    (r'\b(good night|gn|bye|sleep well|gute nacht|спокойной)\b', 'night'),
    (r'\b(good morning|morning|guten morgen|доброе утро)\b', 'morning'),
    (r'\b(hi+|hello|hey+|hola|hallo|привет|salut|ciao|merhaba)\b', 'hello'),
    (r'\b(stuck|hard|impossible|difficult|lost|help|tips?)\b', 'cheer'),
    (r'\b(won|done|finally|passed|beat|yes+)\b', 'praise'),
    (r'\?', 'unsure'),
    (r'', 'nod'))]


@dataclass(frozen=True)
class Line:
    when: float
    speaker: Neighbour
    text: str


class Talk:
    def __init__(self, world, teams, lives, schedule):
        self._world, self._teams, self._lives, self._schedule = world, teams, lives, schedule
        self._said = {}  # a conversation's or a message's key to the lines that it led to, which stay

    def between(self, team, start: float, end: float) -> list[Line]:
        """In the order of time."""
        lines = []
        for number in range(int((start - _LONGEST) // _PAUSE), int(end // _PAUSE) + 1):
            when = (number + 0.5 * chance('talk at', team.id, number)) * _PAUSE
            if when <= end:
                lines += self._once((team.id, number), self._conversation, team, number, when)
        for message in team.messages:
            if start - DAY <= message['date'] <= end:
                lines += self._once(message['id'], self._reactions, team, message)
        for request in self._lives.requests(team, start - DAY / 2):
            lines += self._about_lives(team, request)
        return sorted((line for line in lines if start < line.when <= end), key=lambda line: line.when)

    def _once(self, key, make, *of) -> list[Line]:
        if key not in self._said:
            self._said[key] = list(make(*of))
        return self._said[key]

    def _conversation(self, team, number: int, when: float) -> list[Line]:
        present = self._present(team, when)
        if not present or chance('talk', team.id, number) > 0.1 + 0.1 * len(present):
            return []
        speaker = pick(present, 'opens', team.id, number)
        topic = self._topic(speaker, when)
        lines = [self._line(when, speaker, topic)]
        others = [each for each in present if each != speaker]
        for place in range(int(4 * chance('answers', team.id, number))):
            if others:
                when += 10 + 100 * chance('answers at', team.id, number, place)
                other = others.pop(int(chance('who', team.id, number, place) * len(others)))
                line = self._line(when, other, _ANSWERS[topic])
                if all(line.text != said.text for said in lines):
                    lines.append(line)
        return lines

    def _topic(self, speaker: Neighbour, when: float) -> str:
        hour, mood = speaker.hour(when), chance('topic', speaker.id, when)
        if 5 < hour < 10 and mood < 0.6:
            return 'morning'
        if (hour > 22 or hour < 2) and mood < 0.6:
            return 'night'
        if speaker.level(when) > speaker.level(when - DAY / 4) and mood < 0.7:
            return 'won'
        if mood > 0.9 and any(self._schedule.current(type, when) for type in (TEAM_CHEST, TEAM_TOURNAMENT)):
            return 'event'
        return pick(('hello', 'stuck', 'chat', 'chat'), 'else', speaker.id, when)

    def _reactions(self, team, message: dict):
        """To what a player has said, or that one has come or gone."""
        id, date, kind, name = message['id'], message['date'], message['type'], message['from']
        if kind == 0:
            answer = next(answer for words, answer in _UNDERSTOOD if words.search(message['msg']))
            eager, most = (0.5 if answer == 'nod' else 0.95), 2
            if any(other['type'] == 0 and other['fid'] != message['fid'] and 0 <= date - other['date'] < 60
                   for other in team.messages):
                eager = 0.1  # players who talk with each other are left alone
        elif kind in (1, 2):
            answer, eager, most = ('bye', 0.6, 1) if kind == 1 else ('welcome', 1, 3)
        else:
            return
        if chance('reacts', id) < eager:
            there, present = date, self._present(team, date)
            if not present:
                there, present = self._next_present(team, date)
            for place in range(min(len(present), 1 + int(most * chance('how many', id) ** 2))):
                speaker = present.pop(int(chance('who', id, place) * len(present)))
                when = there + 5 + 40 * chance('reacts at', id, place) + 20 * place
                yield self._line(when, speaker, answer, name)

    def _about_lives(self, team, request):
        """Some ask with words, and most thank a player."""
        asker = self._world.neighbours.get(request.asker)
        if not asker:
            return
        if chance('asks with words', request.id) < 0.4:
            yield self._line(request.when + 8, asker, 'please')
        for when, helper in request.helps:
            if helper not in self._world.neighbours and chance('thanks', request.id, helper) < 0.8:
                yield self._line(when + 5 + 30 * chance('thanks at', request.id, helper), asker, 'thanks',
                                 self._lives.name(helper))

    def _present(self, team, when: float) -> list[Neighbour]:
        members = (self._world.neighbours[id] for id in self._teams.neighbours(team, when))
        return [member for member in members if member.is_online(when)]

    def _next_present(self, team, when: float) -> tuple[float, list[Neighbour]]:
        """Whoever comes first, and when. He may still have to join."""
        coming = [(self._comes(self._world.neighbours[id], max(when, belonging.since)), [self._world.neighbours[id]])
                  for id, belonging in self._teams.neighbours(team, when + _LONGEST).items()]
        return min(coming, key=lambda each: each[0], default=(when, []))

    @staticmethod
    def _comes(speaker: Neighbour, when: float) -> float:
        return next((when + wait for wait in range(0, int(DAY / 2), 300) if speaker.is_online(when + wait)), when + DAY)

    @staticmethod
    def _line(when: float, speaker: Neighbour, topic: str, name: str = '') -> Line:
        lines = _manners()[pick(_MANNERS, 'manner', speaker.id)][topic]
        level = min(speaker.level(when) + (topic == 'stuck'), LAST_LEVEL)
        return Line(when, speaker, pick(lines, 'line', speaker.id, when).format(level=level, name=name))


@functools.cache
def _manners() -> dict[str, dict[str, list[str]]]:
    """Lines by topic, for each manner."""
    manners = {}
    for line in (pathlib.Path(__file__).parent / 'talk.txt').read_text().splitlines():
        if line.startswith('['):
            name, _, lender = line.strip('[]').partition(': ')
            own = {}
            manners[name] = collections.ChainMap(own, manners.get(lender, {}))
        elif line and not line.startswith('#'):
            topic, text = line.split(maxsplit=1)
            own.setdefault(topic, []).append(text)
    return manners

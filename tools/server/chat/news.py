"""What happens in a team: the players' own doings, which are stored, and those of the others, which follow."""
from chat.records import ASKED, HELPED, JOINED, OFFLINE, ONLINE, SAID, life_request, message, order, user
from chat.talk import Talk
from clock import DAY
from teams import Belonging

_REMEMBERED = 2 * DAY
_LONGEST = 60


class News:
    def __init__(self, server):
        self._server = server
        self._talk = Talk(server.world, server.teams, server.lives, server.schedule)

    def history(self, team) -> list[dict]:
        """The newest first. Who has helped whom is told with the team."""
        now = self._server.clock.now()
        past = [each for each in team.messages if each['date'] > now - _REMEMBERED]
        past += self._said_and_asked(team, now - _REMEMBERED, now)
        past += [message(ASKED, request.when, request.asker, self._server.lives.name(request.asker),
                         life_request(self._server, request), id=request.id)
                 for request in self._server.lives.open(team) if request.asker not in self._server.world.neighbours]
        return sorted(past, key=order)[:-_LONGEST - 1:-1]

    def since(self, team, start: float) -> list[dict]:
        """What the world's players have done until now, of the last days."""
        now = self._server.clock.now()
        start = max(start, now - _REMEMBERED)
        news = self._said_and_asked(team, start, now)
        for request in self._server.lives.requests(team, start - DAY):
            news += [self.help_message(request, when, helper) for when, helper in request.helps
                     if when > start and helper in self._server.world.neighbours]
        before, after = self.online(team, start), self.online(team, now)
        news += [self._about(team, id, ONLINE, now) for id in after - before]
        news += [self._about(team, id, OFFLINE, now) for id in before - after]
        return sorted(news, key=order)[-_LONGEST:]

    def online(self, team, when: float) -> set[int]:
        """Of the world's players."""
        return {id for id in self._server.teams.neighbours(team, when)
                if self._server.world.neighbours[id].is_online(when)}

    def help_message(self, request, when: float, helper: int) -> dict:
        name = self._server.lives.name(helper)
        return message(HELPED, when, helper, name, dependant=request.id, body={
            'lifeRequest': life_request(self._server, request), 'helper': helper, 'helperNick': name})

    def _said_and_asked(self, team, start: float, end: float) -> list[dict]:
        news = [message(SAID, line.when, line.speaker.id, line.speaker.nickname, line.text)
                for line in self._talk.between(team, start, end)]
        news += [message(ASKED, request.when, request.asker, self._server.lives.name(request.asker),
                         life_request(self._server, request), id=request.id)
                 for request in self._server.lives.open(team)
                 if request.when > start and request.asker in self._server.world.neighbours]
        if team.made:
            news += [self._about(team, id, JOINED, belonging.since)
                     for id, belonging in self._server.teams.neighbours(team, end).items()
                     if belonging.since > start and str(id) not in team.let_in]
        return news

    def _about(self, team, id: int, kind: int, when: float) -> dict:
        neighbour = self._server.world.neighbours[id]
        return message(kind, when, id, neighbour.nickname,
                       user(self._server, self._server.society.person(neighbour, Belonging(team.id, when))))

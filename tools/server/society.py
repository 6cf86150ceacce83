"""The players of this server and their neighbours of the world, seen as one crowd."""
from dataclasses import dataclass

import wire
from clock import Clock
from players import Player, Players
from world import Neighbour, Team, World, chance


@dataclass(frozen=True)
class Person:
    id: int
    nickname: str
    social_id: str
    team: int
    local: bool
    level: int
    reached_at: float
    league_score: int
    of: Player | Neighbour

    @property
    def standing(self):
        """Sorts the best first."""
        return -self.level - self.league_score, self.reached_at

    def stars(self, start: float, end: float, team: int | None = None) -> int:
        """Won between two times, for a team where one is named."""
        if isinstance(self.of, Player):
            return self.of.stars_between(start, end, team)
        return self.of.stars(start, end)

    def score(self, level: int) -> int:
        """The best score on a level, 0 where it hasn't been won."""
        if isinstance(self.of, Player):
            return self.of.levels.get(str(level), [0])[0]
        return int(2000 + 15000 * chance('score', self.id, level)) if level <= self.level else 0


class Society:
    def __init__(self, players: Players, world: World, clock: Clock):
        self._players, self._world, self._clock = players, world, clock

    def everybody(self) -> list[Person]:
        now = self._clock.now()
        return ([self.person(player) for player in self._players.all()] +
                [self.person(neighbour, now) for neighbour in self._world.neighbours.values()])

    def person(self, of: Player | Neighbour, now: float | None = None) -> Person:
        if isinstance(of, Player):
            last_star = of.stars[-1][0] if of.stars else 0
            return Person(of.id, of.nickname, of.social_id, of.team, True, of.level, last_star,
                          of.league.get('stage', 0), of)
        now = now or self._clock.now()
        return Person(of.id, of.nickname, str(of.id), of.team, of.local, of.level(now), of.reached_at(now),
                      of.league_score(now), of)

    def by_social_id(self, ids) -> list[Person]:
        """In the order of the ids; unknown ones are left out."""
        people = {person.social_id: person for person in self.everybody() if person.social_id}
        return [people[id] for id in ids if id in people]

    def team(self, id: int) -> Team | None:
        return self._world.teams.get(id)

    def teams(self) -> list[Team]:
        return list(self._world.teams.values())

    def members(self, team: int) -> list[Person]:
        """The best first: the leader."""
        players = [self.person(player) for player in self._players.all() if player.team == team]
        neighbours = sorted((self.person(neighbour) for neighbour in self._world.members(team)),
                            key=lambda person: person.standing)
        return neighbours + players

    def team_info(self, team: Team, members: list[Person]):
        return wire.TeamInfo(id=team.id, manager=members[0].id, name=team.name, count=len(members), badge=team.badge,
                             description=team.description, isClosed=team.closed, level=team.level,
                             helpWeek=self._clock.week(), helpCount=sum(map(self._helps, members)))

    def member_info(self, person: Person):
        return wire.TeamMemberInfo(nick=person.nickname, maxLevelReached=person.level, helpWeek=self._clock.week(),
                                   helpCount=self._helps(person), Id=person.id, clScore=person.league_score)

    def _helps(self, person: Person) -> int:
        """The lives that somebody has given to the team this week."""
        if isinstance(person.of, Player):
            return 0
        return int(40 * chance('helps', person.id, self._clock.week()) ** 2 * self._clock.week_part())

"""The players of this server and their neighbours of the world, seen as one crowd."""
import collections
from dataclasses import dataclass

import wire
from clock import Clock
from lives import Lives
from players import Player, Players
from teams import Belonging, Teams
from world import Neighbour, Team, World, chance


@dataclass(frozen=True)
class Person:
    id: int
    nickname: str
    social_id: str
    team: int
    team_since: float
    local: bool
    level: int  # the highest won
    reached_at: float
    league_score: int
    of: Player | Neighbour

    @property
    def standing(self):
        """Sorts the best first."""
        return -self.score, self.reached_at

    @property
    def score(self) -> int:
        """What a player counts for on the boards and in a team."""
        return self.level + 1 + self.league_score

    def stars(self, start: float, end: float, team: int | None = None) -> int:
        """Won between two times, for a team where one is named."""
        if isinstance(self.of, Player):
            return self.of.stars_between(start, end, team)
        return self.of.stars(max(start, self.team_since) if team else start, end)

    def best_on(self, level: int) -> int:
        """The best score on a level, 0 where it hasn't been won."""
        if isinstance(self.of, Player):
            return self.of.levels.get(str(level), [0])[0]
        return int(2000 + 15000 * chance('score', self.id, level)) if level <= self.level else 0


class Society:
    def __init__(self, players: Players, world: World, teams: Teams, lives: Lives, clock: Clock):
        self._players, self._world, self._teams, self._lives, self._clock = players, world, teams, lives, clock

    def everybody(self) -> list[Person]:
        return [*map(self.person, self._players.all()), *self.people(self._world.neighbours.values())]

    def people(self, neighbours) -> list[Person]:
        followers = self._teams.followers(self._clock.now())
        return [self.person(neighbour, followers.get(neighbour.id)) for neighbour in neighbours]

    def person(self, of: Player | Neighbour, belonging: Belonging | None = None) -> Person:
        """`belonging`: of a neighbour who is in a team that a player has made."""
        if isinstance(of, Player):
            last_star = of.stars[-1][0] if of.stars else 0
            return Person(of.id, of.nickname, of.social_id, of.team, of.team_since, True,
                          max(of.level, of.told_level), last_star, of.league.get('stage', 0), of)
        now = self._clock.now()
        if not belonging:
            belonging = Belonging(of.team, of.joins_at) if of.joins_at <= now else Belonging(0, 0)
        return Person(of.id, of.nickname, str(of.id), belonging.team, belonging.since, of.local, of.level(now),
                      of.reached_at(now), of.league_score(now), of)

    def by_social_id(self, ids) -> list[Person]:
        """In the order of the ids; unknown ones are left out."""
        people = {person.social_id: person for person in self.everybody() if person.social_id}
        return [people[id] for id in ids if id in people]

    def members(self, team: Team) -> list[Person]:
        """The best first."""
        players = [self.person(player) for player in self._players.all() if player.team == team.id]
        neighbours = [self.person(self._world.neighbours[id], belonging)
                      for id, belonging in self._teams.neighbours(team, self._clock.now()).items()]
        return sorted(neighbours + players, key=lambda person: person.standing)

    def member(self, team: Team, id: int) -> Person | None:
        return next((member for member in self.members(team) if member.id == id), None)

    def counts(self) -> collections.Counter:
        """The members of each team."""
        counts = collections.Counter(player.team for player in self._players.all())
        for team in self._teams.all():
            counts[team.id] += len(self._teams.neighbours(team, self._clock.now()))
        return counts

    def applicants(self, team: Team) -> list[Player | Neighbour]:
        """Those who ask its leader to let them in."""
        return ([player for player in self._players.all() if str(team.id) in player.wants] +
                self._teams.at_the_gate(team, self._clock.now()))

    def team_info(self, team: Team, members: list[Person]):
        return wire.TeamInfo(id=team.id, manager=team.leader, name=team.name, count=len(members), badge=team.badge,
                             description=team.description, isClosed=team.closed, level=team.level,
                             helpWeek=self._clock.week(), helpCount=sum(self._lives.given(team).values()))

    def member_infos(self, team: Team, members: list[Person]) -> list:
        given = self._lives.given(team)
        return [wire.TeamMemberInfo(nick=person.nickname, maxLevelReached=person.level + 1,
                                    helpWeek=self._clock.week(), helpCount=given[person.id], Id=person.id,
                                    clScore=person.league_score) for person in members]

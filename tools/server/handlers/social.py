"""Nicknames, the social network's friends, leaderboards and teams."""
import collections

import wire
from handlers.session import log_in_as
from protocol import Refused, answers

_ROWS = 100


@answers('CREATE_SOCIAL_USER_MSG', 'CreateSocialUserMessage')
def create_social_user(call, body):
    return wire.CreateSocialUserResponseMessage(error=0 if rename(call, body.nickname) else 1)


@answers('CHANGE_NICKNAME_MSG', 'ChangeNicknameMessage')
def change_nickname(call, body):
    """2 leaves the player the one change that he has."""
    return wire.ChangeNicknameResponseMessage(error=0 if rename(call, body.nickname) else 2)


def rename(call, nickname: str) -> bool:
    nickname = nickname.strip()
    holder = call.server.players.find(nickname=nickname)
    if not 2 <= len(nickname) <= 15 or (holder and holder.id != call.player.id):
        return False
    call.player.nickname = nickname
    return True


@answers('FB_CONNECT_MSG', 'FacebookConnectMessage')
def connect(call, body):
    person = call.server.network.person(body.fbToken)
    if not person:
        raise Refused('INVALID_FB_CONNECT_SCENARIO')
    social_id = str(person['id'])
    has_it = call.player.social_id == social_id
    user, new = call.player if has_it else call.server.players.find(social_id=social_id), 0
    if not user:
        is_free = not call.player.social_id or call.player.is_new_there
        user = call.player if is_free else call.server.players.create(device=call.device)
        user.social_id, user.is_new_there = social_id, True
    if user.is_new_there:
        new = 1  # again, if the last answer got lost
    elif user.id != call.player.id:
        new = 2
    log_in_as(call, user, body.autoLoginId)
    if user.id != call.player.id:
        call.server.players.save(user)
    return wire.FacebookConnectResponseMessage(
        user=wire.UserMetaData(userId=user.id, token=user.token, fbId=social_id, fbToken=body.fbToken),
        newFBUser=new, consentAccepted=user.consented)


@answers('GET_FRIENDS_SCORES_MSG', 'GetFriendsScoresMessage')
def friends_scores(call, body):
    friends = call.server.society.by_social_id(body.friends)
    scores = {friend.social_id: friend.best_on(body.levelNo) for friend in friends}
    return wire.GetFriendsScoresResponseMessage(
        scores=[wire.FriendScore(facebookId=id, score=score) for id, score in scores.items() if score])


@answers('GET_FACEBOOK_LEADERBOARD_MSG', 'GetFacebookLeaderboardMessage')
def friends_board(call, body):
    return wire.GetFacebookLeaderboardResponseMessage(leaderboard=[
        wire.FacebookLeaderboardEntry(facebookId=friend.social_id, level=friend.level, score=friend.level,
                                      nickname=friend.nickname, clScore=friend.league_score,
                                      **_team_fields(call, friend, badge='badge'))
        for friend in call.server.society.by_social_id(body.facebookIdList)])


@answers('GET_ALL_LEADERBOARDS_MSG')
def all_boards(call):
    return wire.GetAllLeaderboardsResponseMessage(
        globalTeamLeaderboard=teams_board(call), localTeamLeaderboard=teams_board(call, local=True),
        globalPlayerLeaderboard=players_board(call), localPlayerLeaderboard=players_board(call, local=True),
        nativeName='Local')


@answers('GET_PLAYERS_LEADERBOARD_MSG')
def players_board(call, local: bool = False):
    people = [person for person in call.server.society.everybody() if person.nickname and person.local >= local]
    return wire.GetPlayersLeaderboardResponseMessage(leaderboard=[
        wire.PlayersLeaderboardEntry(score=person.level + 1, clScore=person.league_score, nickname=person.nickname,
                                     updateTime=int(person.reached_at), userId=person.id,
                                     **_team_fields(call, person, badge='teamBadge'))
        for person in sorted(people, key=lambda person: person.standing)[:_ROWS]])


@answers('GET_TEAM_LEADERBOARD_MSG')
def teams_board(call, local: bool = False):
    scores, counts = collections.Counter(), collections.Counter()
    for person in call.server.society.everybody():
        scores[person.team] += person.score
        counts[person.team] += 1
    teams = sorted((team for team in call.server.teams.all() if counts[team.id] and team.is_local >= local),
                   key=lambda team: -scores[team.id])
    return wire.GetTeamLeaderboardResponseMessage(teamList=[
        wire.TeamLeaderboardEntryData(id=team.id, name=team.name, count=counts[team.id], badge=team.badge,
                                      score=scores[team.id], order=order)
        for order, team in enumerate(teams[:_ROWS], 1)])


def _team_fields(call, person, badge: str) -> dict:
    team = call.server.teams.get(person.team)
    return {'teamId': person.team or -1, 'teamName': team.name if team else '', badge: team.badge if team else ''}


@answers('GET_TEAM_INFO_MSG', 'GetTeamInfoMessage')
def team_info(call, body):
    society = call.server.society
    team = call.server.teams.get(body.teamId)
    if not team:
        raise Refused
    members = society.members(team)
    return wire.GetTeamInfoResponseMessage(teamInfo=society.team_info(team, members),
                                           teamMembers=society.member_infos(team, members))


@answers('TEAM_CHANGE_MSG', 'TeamChangeMessage')
def change_team(call, body):
    """What the game has done in its team, oldest first. The chat knows all that went through it, so only the last
    change can be news: of a game that has joined without the chat."""
    joined, left = 1, 2
    player, own = call.player, [change for change in body.actionList if change.userId == call.player.id]
    if own and own[-1].action == joined and not player.team and call.server.teams.get(own[-1].teamId):
        player.change_team(own[-1].teamId, call.now)
    elif own and own[-1].action == left and player.team == own[-1].teamId:
        player.change_team(0, call.now)
    return wire.TeamChangeResponseMessage(success=1)

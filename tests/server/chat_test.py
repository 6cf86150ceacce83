"""The chat of the teams, played by games that talk, leave and lose their connections."""
import asyncio
import json
import unittest
import urllib.error

from serving import Game, Serving, processor_seconds

import wire
from chat.records import ASKED, HELPED, JOINED, KICKED, LEFT, NEW_LEADER, SAID

START = 1_800_000_000
HOUR, DAY = 3600, 24 * 3600
OPEN_TEAM, CLOSED_TEAM = 506, 501


class ChatTest(unittest.IsolatedAsyncioTestCase):
    def setUp(self):
        self.server = Serving(self)
        self.server.tell('clock', now=START)

    async def game(self, name, team=None):
        game = await Game(self.server, name).connect()
        self.addAsyncCleanup(game.close)
        if team:
            self.assertIn('team', await game.name_and_join(team))
        return game

    async def founder(self, name, closed=0):
        """A game, and the team that it has made."""
        game = await self.game(name)
        await game.ask('create-user', {'nick': name, 'level': 300})
        team = await game.ask('create-team', {'name': 'Own', 'desc': '', 'level': 0, 'badge': 'Owl', 'closed': closed})
        await game.ask('join-team', team, 300)
        return game, team

    def team_info(self, game, team):
        return self.server.ask('GET_TEAM_INFO_MSG', wire.GetTeamInfoMessage(teamId=team),
                               wire.GetTeamInfoResponseMessage, user=game.user)

    async def test_two_players_meet_talk_and_help(self):
        anna, ben = await self.game('Anna'), await self.game('Ben')
        self.assertEqual((True,), anna.last('do-Authenticate-Result'))
        await anna.ask('create-user', {'nick': 'Anna', 'level': 300})
        found = await anna.ask('search-team', {'name': ' jolly CUBES'})
        self.assertEqual([OPEN_TEAM], [team['id'] for team in found])
        self.assertEqual(found[0]['count'] + 1, (await anna.ask('join-team', OPEN_TEAM, 300))['team']['count'])
        await ben.name_and_join(OPEN_TEAM)
        self.assertEqual('Ben', anna.messages(JOINED)[-1]['msg']['nick'])
        self.assertLessEqual({str(anna.user.userId), str(ben.user.userId)}, set(await ben.ask('list-online')))

        await ben.tell('request-msg', 'Привет 🎉 <b>')
        await anna.tell('clock', START)
        self.assertEqual(['Привет 🎉 <b>'] * 2, [game.messages(SAID)[-1]['msg'] for game in (anna, ben)])

        asked = await anna.ask('ask-help')
        self.assertEqual(asked['msgId'], anna.messages(ASKED)[-1]['id'])
        self.assertEqual(3009, await anna.ask('ask-help'))
        helped = await ben.ask('help-user', anna.user.userId, '3196')
        self.assertEqual((asked['msgId'], ben.user.userId), (helped['msgId'], helped['rep1']))
        self.assertEqual(1, await ben.ask('help-user', anna.user.userId, '3196'), 'one life from each')
        self.assertEqual(asked['msgId'], ben.messages(HELPED)[-1]['dependant'])
        life = await anna.ask('read-inbox')
        self.assertEqual((1, 'Ben'), (life['mtype'], life['from']))
        self.assertEqual(life, await anna.ask('read-inbox'), 'not confirmed')
        await anna.tell('request-inbox-consumed', {'messageId': life['id'], 'fromId': str(life['fromId'])})
        self.assertEqual(3, (await anna.ask('read-inbox'))['mtype'], 'the prize for a first team')

        info = self.team_info(anna, OPEN_TEAM)
        self.assertEqual(1, next(member.helpCount for member in info.teamMembers if member.Id == ben.user.userId))
        await ben.ask('leave-team')
        await anna.tell('clock', START)
        self.assertEqual(ben.user.userId, anna.messages(LEFT)[-1]['msg']['id'])
        self.assertEqual(info.teamInfo.count - 1, self.team_info(anna, OPEN_TEAM).teamInfo.count)

    async def test_a_team_has_a_past_that_stays_and_teammates_who_answer(self):
        anna = await self.game('Anna', OPEN_TEAM)
        await anna.ask('ask-help')
        await anna.tell('request-msg', 'Hello, everybody!')
        for minute in range(0, 6 * 60, 5):
            await anna.tell('clock', START + 60 * minute)
        self.assertGreater(len(anna.messages(SAID)), 5)
        self.assertTrue(any('Anna' in message['msg'] for message in anna.messages(SAID)), 'welcomed')
        mine = [message['msg']['lifeRequest'] for message in anna.messages(HELPED)
                if message['msg']['lifeRequest']['id'] == anna.user.userId]
        self.assertTrue(all(mine[-1][f'rep{place}'] for place in range(1, 6)))
        live = {message['id'] for message in anna.messages(SAID)}

        self.server.stop()
        self.server.start()
        await anna.connect()
        await anna.tell('clock', START + 6 * HOUR)
        joined = await anna.ask('join-team', OPEN_TEAM, 300)
        past = [message for message in joined['history'] if message['type'] == SAID]
        self.assertLessEqual(live, {message['id'] for message in past})
        self.assertGreater(len(past), len(live), 'they talked before, too')
        self.assertEqual(sorted(past, key=lambda message: -message['date']), past)
        info = self.team_info(anna, OPEN_TEAM)
        self.assertEqual({int(id): user['helpCount'] for id, user in joined['team']['loadedUsers'].items()},
                         {member.Id: member.helpCount for member in info.teamMembers})
        self.assertEqual((joined['team']['helpCount'], joined['team']['manager']),
                         (info.teamInfo.helpCount, info.teamInfo.manager))

    async def test_nobody_talks_in_a_new_team_before_he_is_in_it(self):
        anna, team = await self.founder('Anna')
        await anna.tell('request-msg', 'Hello, everybody!')
        for minute in range(10):
            await anna.tell('clock', START + 60 * minute)
            members = {member['id'] for member in (await anna.ask('team-members', team))['members']}
            self.assertLessEqual({message['fid'] for message in anna.messages(SAID)}, members)
        self.assertNotEqual({anna.user.userId}, {message['fid'] for message in anna.messages(SAID)}, 'nobody answers')

    async def test_news_come_by_themselves_while_time_passes(self):
        anna = await self.game('Anna', OPEN_TEAM)
        self.server.tell('clock', advance=2 * HOUR)
        async with asyncio.timeout(10):
            while not anna.messages(SAID):
                await asyncio.sleep(0.05)

    async def test_after_years_only_the_last_days_are_told(self):
        anna = await self.game('Anna', OPEN_TEAM)
        before = processor_seconds(self.server.process)
        await anna.tell('clock', START + 3650 * DAY)
        self.assertLess(processor_seconds(self.server.process) - before, 3)
        self.assertGreater(len(anna.messages(SAID)), 0)
        self.assertGreater(min(message['date'] for message in anna.messages(SAID)), START + 3640 * DAY)

    async def test_who_leaves_a_team_in_the_tournament_is_out_of_it_unless_it_was_behind_his_back(self):
        self.server.tell('event', type=6, lasts=DAY)
        anna, team = await self.founder('Anna')
        ben, cleo, dora = [await self.game(name, team) for name in ('Ben', 'Cleo', 'Dora')]
        await anna.tell('clock', START + HOUR)  # others have come, too

        def status(game):
            return self.server.ask('TT_STATUS_MSG', wire.TtStatusMessage(), wire.TtStatusResponseMessage, game.user)
        for game in (ben, cleo):
            won = wire.SyncLevelMessage(progress=[wire.UserLevelProgressMetaData(levelNo=30, score=1000, stars=3)])
            self.server.ask('SYNC_LEVEL_MSG', won, user=game.user, device=game.name)
        self.assertEqual([2, 2, 1], [status(game).status for game in (ben, cleo, dora)])
        await cleo.close()
        for game in (ben, cleo, dora):
            await anna.ask('kick-user', game.user.userId)
        await cleo.connect()
        for game in (ben, cleo, dora):
            await game.ask('join-team', OPEN_TEAM, 300)
        self.assertEqual([1, 0, 0], [status(game).disabled for game in (ben, cleo, dora)])

    async def test_a_first_team_is_worth_a_prize_once(self):
        anna = await self.game('Anna', OPEN_TEAM)
        prize = await anna.ask('read-inbox')
        self.assertEqual((3, 1), (prize['mtype'], prize['ctype']))
        await anna.ask('leave-team')
        await anna.ask('join-team', OPEN_TEAM, 300)
        self.assertIsNone(await anna.ask('read-inbox'))

    async def test_a_leader_lets_in_sends_away_and_is_followed(self):
        anna, ben = await self.game('Anna'), await self.game('Ben')
        wishes = {'name': 'Own team', 'desc': 'Ours', 'level': 100, 'badge': 'Owl', 'closed': 1}
        self.assertEqual(1, await anna.ask('create-team', wishes), 'nobody without a name')
        await anna.ask('create-user', {'nick': 'Anna', 'level': 300})
        self.assertEqual(1, await anna.ask('create-team', wishes | {'name': ' '}))
        team = await anna.ask('create-team', wishes)
        self.assertEqual(1, (await anna.ask('join-team', team, 300))['team']['count'])

        self.assertEqual(3004, await ben.name_and_join(team))
        await anna.tell('clock', START)
        self.assertEqual({'id': ben.user.userId, 'nick': 'Ben'}, anna.last('do-inform-new-request')[0])
        self.assertEqual(ben.user.userId, await anna.ask('deny-req', ben.user.userId))
        self.assertEqual((3005, 2), (await ben.ask('join-team', team, 300), (await ben.ask('read-inbox'))['mtype']))
        self.assertIsNone(await ben.ask('read-inbox'), 'goes out once')
        await ben.tell('clock', START + 2 * DAY)
        self.assertEqual(3004, await ben.ask('join-team', team, 300))
        await anna.ask('accept-req', ben.user.userId)
        await ben.tell('clock', START + 2 * DAY)
        self.assertEqual((team,), ben.last('do-inform-can-join'))
        self.assertIn('team', await ben.ask('join-team', team, 300))
        self.assertEqual(1, await ben.ask('kick-user', anna.user.userId), 'only the leader may')

        waiting = {request['id'] for request in (await self.rejoin(anna, team))[0]}
        self.assertGreater(len(waiting), 3, 'others have found it')
        for id in waiting:
            await anna.ask('accept-req', id)
        joined = await anna.ask('join-team', team, 300)
        self.assertEqual({anna.user.userId, ben.user.userId} | waiting, set(map(int, joined['team']['loadedUsers'])))
        self.assertNotIn(ASKED, {message['type'] for message in joined['history']}, 'that was elsewhere')
        kicked = waiting.pop()
        for id in (kicked, ben.user.userId):
            self.assertEqual(team, (await anna.ask('kick-user', id))['teamId'])
        await ben.tell('clock', START + 2 * DAY)
        self.assertEqual((0, 3006), (ben.last('do-be-kicked')[0]['teamId'], await ben.ask('join-team', team, 300)))
        self.assertEqual('Anna', anna.messages(KICKED)[-1]['msg']['kickerName'])

        await anna.ask('leave-team')
        info = self.team_info(anna, team)
        self.assertEqual(waiting, {member.Id for member in info.teamMembers})
        self.assertIn(info.teamInfo.manager, waiting)
        self.assertEqual([], anna.messages(NEW_LEADER))

    async def test_a_leader_whom_no_other_team_takes_comes_back_as_one(self):
        (anna, team), ben = await self.founder('Anna', closed=1), await self.game('Ben')
        await anna.ask('leave-team')
        self.assertEqual(1, await ben.name_and_join(team), 'it was hers alone')
        self.assertEqual(anna.user.userId, (await anna.ask('join-team', team, 300))['team']['manager'])
        await ben.ask('join-team', team, 300)
        await anna.ask('accept-req', ben.user.userId)
        await ben.ask('join-team', team, 300)
        for time, leader in ((START + 50, anna), (START + 150, ben)):
            await anna.ask('leave-team')
            await anna.tell('clock', time)
            await anna.ask('join-team', team, 300)
            self.assertEqual(leader.user.userId, self.team_info(ben, team).teamInfo.manager)

    async def rejoin(self, game, team):
        await game.ask('join-team', team, 300)
        return game.last('do-list-requests')

    async def test_a_leader_of_the_world_decides_after_a_while(self):
        anna = await self.game('Anna')
        self.assertEqual(3004, await anna.name_and_join(CLOSED_TEAM))
        await anna.tell('clock', START + 10)
        self.assertIsNone(anna.last('do-inform-can-join'))
        await anna.tell('clock', START + HOUR)
        self.assertEqual((CLOSED_TEAM,), anna.last('do-inform-can-join'))
        self.assertIn('team', await anna.ask('join-team', CLOSED_TEAM, 300))

    async def test_strangers_and_nonsense_change_nothing(self):
        stranger = await Game(self.server, 'Eve').connect(token='guessed')
        self.assertEqual(((False,), 1), (stranger.last('do-Authenticate-Result'), await stranger.ask('leave-team')))
        await stranger.close()
        anna = await self.game('Anna', OPEN_TEAM)
        for request, *arguments in (('join-team',), ('join-team', 'x', 1), ('join-team', 2 ** 70, 1),
                                    ('join-team', OPEN_TEAM + 1, 300), ('help-user', 7, '3196'), ('kick-user', 100_001),
                                    ('create-team', {'name': []}), ('edit-team-info', {}), ('accept-req', 1),
                                    ('team-members', 3)):
            with self.subTest(request, arguments=arguments):
                self.assertEqual(1, await anna.ask(request, *arguments))
        for event, *arguments in (('request-msg', {}), ('request-inbox-consumed', {'messageId': {}}),
                                  ('clock', 'late')):
            await anna.tell(event, *arguments)
        self.assertEqual([], anna.messages(SAID))

    async def test_it_fails_as_planned(self):
        anna = await self.game('Anna')
        await anna.ask('create-user', {'nick': 'Anna', 'level': 300})
        self.server.tell('chat_fault', kind='moved')
        self.assertTrue(await anna.ask('suggest-team', 300))
        await anna.tell('request-join-team', OPEN_TEAM, 300)
        error, _ = anna.last('response-join-team')
        self.assertEqual(1000, error['errNo'])
        await anna.connect(f'http://{error["host"]}/')
        self.assertIn('team', await anna.ask('join-team', OPEN_TEAM, 300))

        self.server.tell('chat', cut=True)
        await anna.socket.wait()
        await anna.connect()
        self.assertEqual(OPEN_TEAM, anna.last('do-Authenticate-Result')[1]['teamId'])
        self.assertEqual(0, json.loads(self.server.get('status/'))['error'])
        self.server.tell('chat', maintenance=True)
        await anna.socket.wait()
        self.assertIn(b'"error":99', self.server.get('status/'))
        with self.assertRaises(urllib.error.HTTPError):
            self.server.get('socket.io/?EIO=4&transport=websocket')


if __name__ == '__main__':
    unittest.main()

"""The development server, played by devices that lose answers and get killed."""
import json
import pathlib
import random
import tempfile
import unittest
import urllib.error

from serving import Serving

import control
import protocol
import schedule
import wire
from clock import DAY
from server import Server

protocol.log.disabled = True


class Refusal(Exception):
    pass


class Device:
    """As much of the game as its server can tell from it. What a reply changes is kept together with its sync id."""

    def __init__(self, server, id):
        self.server, self.id = server, id
        self.user, self.sync_id = None, 0
        self.coins, self.level = 100, 0
        self.life, self.life_time = 5, ''

    def ask(self, *commands, lost=False):
        """(kind, body, type of the reply) for each command. Gives the replies' bodies."""
        request = wire.Request(deviceId=self.id, syncId=self.sync_id, versionNo=3196, user=self.user)
        for place, (kind, body, _) in enumerate(commands):
            request.messages.append(wire.GenericMessage(type=wire.kind(kind), id=place,
                                                        data=body.SerializeToString() if body else None))
        answer = protocol.respond(self.server, request.SerializeToString())
        response = wire.Response.FromString(answer.SerializeToString())
        if lost:
            raise Refusal('lost')
        if response.resultCode == wire.result('OUT_OF_SYNC'):
            if response.lastDeviceId != self.id:
                self.fetch()
                raise Refusal('out of sync')
            self.sync_id = response.syncId
            return self.ask(*commands)
        failed = [each.resultCode for each in [response, *response.messages] if each.resultCode]
        if failed:
            raise Refusal(*failed)
        self.sync_id = response.syncId
        bodies = [type.FromString(reply.data) if type else None
                  for reply, (_, _, type) in zip(response.messages, commands)]
        return bodies[0] if len(bodies) == 1 else bodies

    def log_in(self, login_id):
        reply = self.ask(('LOGIN_MSG', wire.LoginMessage(autoLoginId=login_id), wire.LoginResponseMessage))
        self.user = wire.UserMetaData(userId=reply.user.userId, token=reply.user.token)
        if reply.user.restore:
            self.fetch()
        return self

    def link(self, other):
        ticket = other.ask(('LINK_DEVICE_GENERATE_TICKET_MSG', None, wire.LinkDeviceGenerateTicketResponseMessage))
        result = self.ask(('LINK_DEVICE_LOGIN_MSG', wire.LinkDeviceLoginMessage(linkTicket=ticket.linkTicket),
                           wire.LinkDeviceLoginResponseMessage)).result
        _, id, token = result.split()
        self.user, self.sync_id, self.coins, self.level = wire.UserMetaData(userId=int(id), token=token), 0, 100, 0
        self.fetch()

    def _inventory(self):
        return wire.InventoryMetaData(coins=self.coins, life=self.life, lifeTime=self.life_time)

    def spend_life(self):
        now = int(self.server.clock.now())
        if self.life == 5:
            self.life_time = f'{now} {now}'
        self.life -= 1

    def fetch(self, lost=False):
        reply = self.ask(('SYNC_FULL_MSG', wire.SyncFullMessage(
            inventory=self._inventory(), levelProgress=self._levels()), wire.SyncFullResponseMessage), lost=lost)
        self.coins, self.life, self.life_time = reply.inventory.coins, reply.inventory.life, reply.inventory.lifeTime
        self.level = max((level.levelNo for level in reply.levelProgress), default=0)

    def report(self, lost=False):
        self.ask(('SYNC_LEVEL_MSG', wire.SyncLevelMessage(progress=self._levels()), None),
                 ('SYNC_INVENTORY_MSG', wire.SyncInventoryMessage(inventory=self._inventory()),
                  wire.SyncInventoryResponseMessage), lost=lost)

    def _levels(self):
        return [wire.UserLevelProgressMetaData(levelNo=self.level, score=1000, stars=3)] if self.level else []

    def ping(self):
        known = self.sync_id
        reply = self.ask(('PING_MSG', None, wire.PingResponseMessage))
        if reply.lastDeviceId != self.id or reply.syncId != known:
            self.sync_id = known
            self.fetch()


class ServerTest(unittest.TestCase):
    def setUp(self):
        folder = tempfile.TemporaryDirectory()
        self.addCleanup(folder.cleanup)
        self.server = Server(pathlib.Path(folder.name))
        self.server.clock.pin(1_800_000_000)

    def device(self, login_id='phone', level=0):
        device = Device(self.server, f'device of {login_id}').log_in(login_id)
        device.level = level
        device.report()
        return device

    def test_no_coin_is_lost_or_doubled_between_two_devices(self):
        for seed in range(60):
            chance = random.Random(seed)
            first = self.device(f'first {seed}')
            second = Device(self.server, f'second {seed}').log_in(f'second {seed}')
            second.link(first)
            coins, level = 100, 0
            for _ in range(30):
                device = chance.choice((first, second))
                for step in chance.sample((device.report, device.fetch, device.ping), 2):
                    change = chance.randint(-10, 30)
                    device.coins += change
                    coins += change
                    device.level += 1
                    level = max(level, device.level)
                    try:
                        step(**{} if step == device.ping else {'lost': chance.random() < 0.4})
                    except Refusal:
                        pass
            for device in (first, second, first):
                device.ping()
                device.fetch()
            self.assertEqual([(coins, level)] * 2, [(device.coins, device.level) for device in (first, second)], seed)

    def test_lives_that_are_spent_on_two_devices_add_up(self):
        first = self.device()
        second = Device(self.server, 'tablet').log_in('tablet')
        second.link(first)
        for spenders, left in ((first,), 4), ((first, second), 2), ((second,), 1), ((first, second), 0):
            for device in spenders:
                device.spend_life()
            for device in (second, first, second):
                device.fetch()
            self.assertEqual([left] * 2, [first.life, second.life])

    def test_lives_that_two_devices_spend_unheard_come_back_one_after_the_other(self):
        first = self.device()
        second = Device(self.server, 'tablet').log_in('tablet')
        second.link(first)
        first.spend_life()
        start = first.life_time
        self.server.clock.pin(self.server.clock.now() + 1700)
        second.spend_life()
        for device in (first, second, first):
            device.fetch()
        self.assertEqual([(3, start)] * 2, [(device.life, device.life_time) for device in (first, second)])

    def test_a_life_comes_back_once_although_the_devices_clock_is_ahead(self):
        first = self.device()
        second = Device(self.server, 'tablet').log_in('tablet')
        second.link(first)
        start, ahead = int(self.server.clock.now()), 5
        second.life, second.life_time = 3, f'0 {start + ahead}'  # spent without a connection
        for device in (second, first, second, first):
            device.fetch()
        self.server.clock.pin(start + 1900)
        second.life, second.life_time = 4, f'{start + 1800} {start + 1800 + ahead}'
        second.fetch()
        self.assertEqual((3, f'0 {start + ahead}'), (second.life, second.life_time))

    def test_a_refill_counts_although_the_devices_clock_is_ahead(self):
        first = self.device()
        second = Device(self.server, 'tablet').log_in('tablet')
        second.link(first)
        first.spend_life()
        for device in (first, second, first, first):
            device.fetch()
        second.life, second.life_time = 5, f'0 {int(self.server.clock.now()) + DAY}'  # by its own clock alone
        for device in (second, first):
            device.fetch()
        self.assertEqual([5] * 2, [first.life, second.life])

    def test_an_old_save_that_is_put_back_gets_what_the_player_has(self):
        for reports in (2, 5):  # after one, its answer may as well have been lost
            for first_step in (Device.ping, Device.report, Device.fetch):
                with self.subTest(reports=reports, first_step=first_step.__name__):
                    device = self.device(f'{reports} {first_step.__name__}', level=3)
                    old = device.sync_id, device.coins, device.level
                    for _ in range(reports):
                        device.coins += 50
                        device.level += 1
                        device.report()
                    device.sync_id, device.coins, device.level = old
                    try:
                        first_step(device)
                    except Refusal:
                        pass
                    device.ping()
                    self.assertEqual((100 + 50 * reports, 3 + reports), (device.coins, device.level))
                    device.coins += 7
                    device.report()
                    self.assertEqual(device.coins, self.server.players.get(device.user.userId).counts['coins'])
                    lost = Device(self.server, device.id).log_in(device.id.removeprefix('device of '))
                    self.assertEqual((device.coins, device.level), (lost.coins, lost.level))

    def test_a_question_that_arrives_late_costs_nothing(self):
        device = self.device()
        late = device.sync_id
        for _ in range(2):
            device.report()
        device.coins += 100
        device.sync_id, now = late, device.sync_id
        device.ask(('PING_MSG', None, wire.PingResponseMessage))
        device.sync_id = now
        device.report()
        self.assertEqual(device.coins, self.server.players.get(device.user.userId).counts['coins'])

    def test_a_new_device_keeps_its_offer_when_an_earlier_question_arrives_after_it(self):
        first = self.device()
        second = Device(self.server, 'tablet')
        second.user, second.sync_id = first.user, 0
        question = 'SYNC_FULL_MSG', None, wire.SyncFullResponseMessage
        second.coins = second.ask(question).inventory.coins + 1000
        second.sync_id, now = 0, second.sync_id
        second.ask(question)
        second.sync_id = now
        second.fetch()
        self.assertEqual(first.coins + 1000, second.coins)

    def test_a_player_of_whom_nothing_was_told_has_a_new_players_coins(self):
        device = Device(self.server, 'tablet')
        device.user = Device(self.server, 'phone').log_in('phone').user
        self.assertEqual(200, device.ask(('SYNC_FULL_MSG', None, wire.SyncFullResponseMessage)).inventory.coins)

    def test_a_server_that_was_put_back_agrees_with_its_devices_again(self):
        device = self.device()
        device.sync_id += 1000
        for _ in range(2):
            device.coins += 7
            device.report()
        self.assertEqual(device.coins, self.server.players.get(device.user.userId).counts['coins'])

    def test_a_player_comes_back_on_a_new_installation(self):
        self.device(level=40)
        again = Device(self.server, 'reinstalled').log_in('phone')
        self.assertEqual((100, 40), (again.coins, again.level))

    def test_only_the_player_is_let_in(self):
        device = self.device()
        ping = 'PING_MSG', None, wire.PingResponseMessage
        for change, result in (({'token': 'guessed'}, 'INVALID_TOKEN'), ({'userId': 77}, 'NO_SUCH_USER')):
            stranger = Device(self.server, 'stranger')
            stranger.user = wire.UserMetaData(userId=device.user.userId, token=device.user.token)
            stranger.user.MergeFrom(wire.UserMetaData(**change))
            with self.assertRaisesRegex(Refusal, str(wire.result(result))):
                stranger.ask(ping)
        control.player(self.server, device.user.userId, delete=True)
        with self.assertRaisesRegex(Refusal, str(wire.result('DELETED_USER'))):
            device.ask(ping)
        self.assertNotEqual(device.user.userId, Device(self.server, 'new').log_in('phone').user.userId)

    def test_a_request_is_done_whole_or_not_at_all(self):
        device = self.device()
        self.server.schedule = None  # so the second command fails
        with self.assertRaisesRegex(Refusal, str(wire.result('FAIL_GENERIC'))):
            device.ask(('CREATE_SOCIAL_USER_MSG', wire.CreateSocialUserMessage(nickname='Anna'), None),
                       ('GET_EVENTS_MSG', None, None))
        self.assertEqual('', self.server.players.get(device.user.userId).nickname)

    def test_events_always_run_and_others_play_on(self):
        device = self.device(level=100)
        counts = []
        for _ in range(40):
            self.server.clock.advance(DAY / 2)
            events = device.ask(('GET_EVENTS_MSG', None, wire.GetEventsResponseMessage)).events
            self.assertTrue(all(event.duration > 0 for event in events))
            counts.append(len(events))
        self.assertGreaterEqual(min(counts), 1)
        board = 'GET_PLAYERS_LEADERBOARD_MSG', None, wire.GetPlayersLeaderboardResponseMessage
        before = device.ask(board).leaderboard
        self.server.clock.advance(30 * DAY)
        self.assertLess(sum(row.score + row.clScore for row in before),
                        sum(row.score + row.clScore for row in device.ask(board).leaderboard))

    def test_an_event_is_offered_anew_to_who_reaches_its_first_level(self):
        device = self.device(level=schedule.KINDS[schedule.TEAM_CHEST].first_level - 2)
        self.server.schedule.start(schedule.TEAM_CHEST, DAY)

        def version():
            answer = device.ask(('GET_EVENTS_MSG', None, wire.GetEventsResponseMessage))
            return next(event.version for event in answer.events if event.type == schedule.TEAM_CHEST)
        before = version()
        self.assertEqual(before, version())
        device.level += 1
        device.report()
        self.assertNotEqual(before, version())

    def test_a_star_tournament_is_entered_won_and_paid_once(self):
        device = self.device(level=100)
        event = self.server.schedule.start(schedule.STAR_TOURNAMENT, DAY)
        status = 'ST_STATUS_MSG', wire.StStatusMessage(withList=1, groupId=0), wire.StStatusResponseMessage
        claim = 'ST_CLAIM_MSG', wire.StClaimMessage(groupId=event.id), wire.StClaimResponseMessage
        self.assertEqual(1, device.ask(status).status)
        self.server.clock.pin(event.start + 60)
        for _ in range(60):
            device.level += 1
            device.report()
        reply = device.ask(status)
        self.assertEqual((2, 1), (reply.status, reply.rank))
        self.assertNotIn(device.user.userId, [member.userId for member in reply.members])
        device.ask(('CREATE_SOCIAL_USER_MSG', wire.CreateSocialUserMessage(nickname='Anna'), None))
        reply = device.ask(status)
        self.assertEqual((1, 'Anna', 180), (reply.rank, reply.members[0].nickname, reply.members[0].starCount))
        self.assertEqual(0, device.ask(claim).success)
        self.server.clock.advance(DAY)
        second = Device(self.server, 'second').log_in('second')
        second.link(device)
        self.assertEqual([1, 1, 0], [each.ask(claim).success for each in (device, device, second)])

    def test_who_is_in_a_tournament_that_another_one_replaces_hears_of_its_end(self):
        inside, outside = self.device('inside', level=100), self.device('outside')
        first = self.server.schedule.start(schedule.STAR_TOURNAMENT, 2 * DAY)
        self.server.clock.pin(first.start + 60)
        inside.level += 1
        inside.report()

        def told(device):
            answer = device.ask(('GET_EVENTS_MSG', None, wire.GetEventsResponseMessage))
            return {event.id: event.duration for event in answer.events if event.type == schedule.STAR_TOURNAMENT}
        self.server.clock.pin(first.start + 120)
        second = self.server.schedule.start(schedule.STAR_TOURNAMENT, DAY)
        self.server.clock.pin(first.start + 180)
        self.assertEqual((-60, DAY - 60), (told(inside)[first.id], told(inside)[second.id]))
        self.assertEqual({second.id: DAY - 60}, told(outside))
        inside.ask(('ST_CLAIM_MSG', wire.StClaimMessage(groupId=first.id), wire.StClaimResponseMessage))
        self.assertNotIn(first.id, told(inside))
        for _ in range(10):
            self.server.clock.advance(DAY)
            later = self.server.schedule.current(schedule.STAR_TOURNAMENT)
            self.assertTrue(not later or later.id >= second.id, 'games take the higher one for the later')

    def test_a_team_fills_its_chest_and_meets_others(self):
        device = self.device(level=100)
        user = device.user.userId
        chest = self.server.schedule.start(schedule.TEAM_CHEST, 2 * DAY)
        tournament = self.server.schedule.start(schedule.TEAM_TOURNAMENT, 2 * DAY)
        join = wire.TeamChangeMessage(actionList=[wire.TeamChangeAction(action=1, userId=user, teamId=510)])
        device.ask(('TEAM_CHANGE_MSG', join, None))
        self.server.clock.pin(chest.start + 60)
        for _ in range(100):
            device.level += 1
            device.report()
        self.server.clock.advance(2 * DAY)
        state = device.ask(('TC_STATUS_MSG', wire.TcStatusMessage(eventId=chest.id, teamId=510),
                            wire.TcStatusResponseMessage))
        self.assertEqual((2, state.progress), (state.status, sum(member.progress for member in state.chestMembers)))
        self.assertIn((user, 300), [(member.id, member.progress) for member in state.chestMembers])
        asked = 'TT_STATUS_MSG', wire.TtStatusMessage(eventId=tournament.id, teamId=510), wire.TtStatusResponseMessage
        state = device.ask(asked)
        self.assertEqual((3, 510, 0), (state.status, state.teamId, state.claimed))
        self.assertEqual(sum(member.progress for member in state.members),
                         next(team.starCount for team in state.teams if team.teamId == 510))
        claim = 'TT_CLAIM_MSG', wire.TtClaimMessage(eventId=tournament.id, rank=1), wire.TtClaimResponseMessage
        self.assertEqual([1, 1], [device.ask(claim).success for _ in range(2)])
        self.assertEqual(1, device.ask(asked).claimed)

    def test_results_that_nobody_can_win_are_refused(self):
        device = self.device()
        for result in ({'levelNo': 0}, {'levelNo': 1801}, {'levelNo': 5, 'stars': 2 ** 31 - 1}):
            with self.assertRaises(Refusal):
                device.ask(('SYNC_LEVEL_MSG', wire.SyncLevelMessage(
                    progress=[wire.UserLevelProgressMetaData(**result)]), None))
        rich, other = 2 ** 31 - 1, Device(self.server, 'other').log_in('other')
        other.link(device)
        for each in (device, other, device):
            each.coins = rich
            each.fetch()
        self.assertEqual(rich, device.coins)

    def test_the_league_of_those_who_have_won_all(self):
        device = self.device(level=1800)
        league = self.server.schedule.start(schedule.LEAGUE, DAY).id
        status = 'CL_STATUS_MSG', wire.ClStatusMessage(maxLevel=1800), wire.ClStatusResponseMessage

        def join(**name):
            body = wire.ClJoinMessage(ClId=league, **name)
            return device.ask(('CL_JOIN_MSG', body, wire.ClJoinResponseMessage)).status
        self.assertEqual(wire.league_status('OPEN'), device.ask(status).status)
        self.assertEqual(wire.join_status('NO_NICKNAME'), join())
        self.assertEqual(wire.join_status('SUCCESS'), join(nickname='Anna'))
        stars = self.server.players.get(device.user.userId).stars_between(0, 2e9)
        device.ask(('SYNC_FULL_MSG', wire.SyncFullMessage(clId=league, clLevel=90), None))
        for _ in range(2):  # the first answer may be lost
            device.ask(('CL_SYNC_LEVEL_MSG', wire.ClSyncLevelMessage(index=90, levelId=20, ClId=league, star=3), None))
        self.assertEqual(stars + 3, self.server.players.get(device.user.userId).stars_between(0, 2e9))
        reply = device.ask(status)
        self.assertEqual((wire.league_status('CONNECTED'), str(device.user.userId), 90),
                         (reply.status, reply.leaderboard.members[0].id, reply.leaderboard.members[0].score))
        claim = 'CL_CLAIM_MSG', wire.ClClaimMessage(ClId=league), wire.ClClaimResponseMessage
        with self.assertRaises(Refusal):
            device.ask(claim)
        self.server.clock.advance(DAY)
        self.assertEqual(wire.league_status('FINISHED'), device.ask(status).status)
        self.assertEqual([1, 1], [device.ask(claim).success for _ in range(2)])
        self.assertNotEqual(wire.league_status('FINISHED'), device.ask(status).status)


class ProcessTest(unittest.TestCase):
    def setUp(self):
        self.server = Serving(self)

    def test_it_serves_fails_as_planned_and_ends_with_its_starter(self):
        def sales(version):
            return self.server.post('sales', f'version={version}'.encode(), 'application/x-www-form-urlencoded')
        self.assertGreater(len(wire.RemoteSaleData.FromString(sales(0)).coins), 0)
        self.assertEqual(b'', sales(1))
        for fault, error, players in (('error', urllib.error.HTTPError, 0), ('down', ConnectionError, 0),
                                      ('lost', ConnectionError, 1)):
            self.server.tell('fault', kind=fault)
            with self.assertRaises(error):
                self.server.log_in('')
            self.assertEqual(players, len(json.loads(self.server.get('dev/state'))['players']), fault)
        self.server.get('dev/state', Clock='2000000000.5')
        reply = self.server.ask('LOGIN_MSG', wire.LoginMessage(), wire.LoginResponseMessage)
        self.assertEqual(2_000_000_000_500, reply.serverTime)
        self.assertEqual(0, self.server.stop())

    def test_only_the_game_and_its_developer_are_answered(self):
        def refused(status, ask, *arguments, **more):
            with self.subTest(arguments=arguments, **more), self.assertRaisesRegex(urllib.error.HTTPError, str(status)):
                ask(*arguments, **more)
        refused(421, self.server.get, '', Host='other.example')
        refused(400, self.server.get, '', Clock='nan')
        for path in ('command', 'dev/logs', 'partners/any', 'network/sign-in'):
            refused(415, self.server.post, path, b'{}', 'text/plain')
        id = self.server.log_in('phone').userId
        for call, arguments in (('clock', {'now': float('nan')}), ('clock', {'advance': 1e300}),
                                ('clock', {'now': 'x'}), ('player', {'id': 10 ** 30}),
                                ('player', {'id': id, 'coins': float('inf')}),
                                ('player', {'id': id, 'level': 10 ** 10}), ('player', {'id': id, 'level': 50.0}),
                                ('player', {'id': id, 'level': True}), ('player', {'id': [id]}), ('prize', {'id': {}}),
                                ('fault', {'kind': 'slow', 'seconds': -1}),
                                ('event', {'type': 1, 'lasts': float('inf')})):
            refused(400, self.server.tell, call, **arguments)
        refused(400, self.server.post, 'dev/player', b'{"id":' + b'[' * 100_000 + b']' * 100_000 + b'}')
        self.server.tell('player', id=id, coins=10 ** 30)
        self.server.log_in('phone')


if __name__ == '__main__':
    unittest.main()

"""A new player signs in to the social network, finds a friend on the boards and below a level's dialog, invites others,
signs out, and in again as somebody else. The game is killed or answers get lost on the way: who sees that nothing came of
it tries again. Levels and coins stay with their accounts, and each is paid once for the network.

    friends_test.py DRIVE
"""
import sys

from devices import Player, Server, play_disturbed

FAULTS = '', 'killed', 'lost', 'down', 'error', 'nonsense'


class Friend(Player):
    moment = 0  # of the next kill, in tenths of a second after a tap

    def has(self):
        """Levels and coins."""
        player = self.phone.ask('player')
        return player['highestLevel'], player['coins']

    def close_dialogs(self):
        """And all that comes after them."""
        for _ in range(12):
            dialog = self.phone.dialog()
            if not dialog:
                return
            if dialog != 'ConsentDialog' or not self.tap('ConsentOkButton'):
                self.do('back')
            self.wait(3)
        raise AssertionError(f'{self.name} is never done with the {dialog}')

    def open_settings(self):
        while self.phone.dialog() != 'SettingsDialog':
            self.close_dialogs()
            self.do('tap object SettingsButton')
            self.wait(1)

    def disturb(self, fault):
        """What the player has just asked for."""
        if fault == 'killed':
            self.wait(self.moment / 10)
            self.moment = (self.moment + 3) % 10
            self.phone.ask('scene')  # so far it has come
            self.kill()
        self.wait(5)
        self.phone.ask('scene')

    def sign(self, way, fault=''):
        """`Connect` or `Disconnect`, until the settings offer the contrary."""
        for tries in range(3):
            self.open_settings()
            if tries > 0 and not self.find(way):
                return self.close_dialogs()
            if fault not in ('', 'killed') and tries == 0:
                self.test.server.tell('fault', kind=fault, count=1)
            self.tap(way)
            if way == 'Disconnect':
                self.wait(1)
                self.tap(way)
            self.disturb(fault if tries == 0 else '')
        raise AssertionError(f'{self.name} tries in vain to {way}, {fault}')


class FriendsTest:
    def __init__(self, folder, drive):
        self.folder, self.drive = folder, drive
        self.server = Server(f'{folder}/server')

    def network(self, **arguments):
        return self.server.tell('network', **arguments)['network']

    def play(self, fault):
        benno = Friend(self, 'Benno', 41, 1799)
        benno.sign('Connect')
        person, = self.network()['people']
        anna = Friend(self, 'Anna', 40)
        anna.sign('Connect', fault)
        assert anna.has() == (40, 300), anna.has()
        self.own = next(each['id'] for each in self.network()['people'] if each['id'] != person['id'])
        self.find_friend(anna, person['name'].split()[0])
        self.invite(anna, fault)

        self.play_as(anna, person['id'], benno.has(), fault)
        # Who has won nothing and is killed begins in a level, far from the settings.
        self.play_as(anna, 'new', (0, 300), '' if fault == 'killed' else fault)
        self.play_as_others(anna, person['id'])

    def play_as(self, player, person, has, fault):
        """And as himself again."""
        before = player.has()
        player.sign('Disconnect', fault)
        assert player.has() == before, player.has()
        self.network(next=person)
        player.sign('Connect', fault)
        assert player.has() == has, (person, player.has())
        player.sign('Disconnect', fault)
        assert player.has() == before, player.has()
        self.network(next=self.own)
        player.sign('Connect', fault)
        assert player.has() == before, player.has()

    def play_as_others(self, player, person):
        """One after the other, because the first one's sign-in expires. They don't keep the player from his own."""
        before = player.has()
        player.sign('Disconnect')
        self.network(next=person)
        player.sign('Connect')
        player.open_settings()
        self.network(next='new', expire=True)
        player.tap('InviteFriends')
        player.wait(6)
        assert player.has() == (0, 300), player.has()
        player.sign('Disconnect')
        assert player.has() == before, player.has()

    def find_friend(self, player, name):
        player.open('LeaderboardTab', 'LeaderboardPage')
        player.tap('Boards/TabButton/Area')
        player.wait(1)
        assert player.sees(name) and player.sees('1800'), player.phone.ask('texts')
        player.do('tap object MapTab', 1, 'tap object LevelButton')
        player.wait(2)
        for _ in range(10):
            if player.sees(name) and player.sees('10000'):
                return
            player.do('drag 600 1150 200 1150 0.3', 1)
        raise AssertionError(f'{name} is not among the friends who have won the level')

    def invite(self, player, fault):
        """Everybody, in two requests."""
        for each in (fault, ''):
            player.open_settings()
            player.tap('InviteFriends')
            player.wait(1)
            player.tap('Invite')
            player.disturb(each)
        invited = set(self.network()['invited'])
        assert len(invited) == 70, invited


if __name__ == '__main__':
    play_disturbed(FriendsTest, sys.argv[1], FAULTS)

"""A guest signs in as somebody else, signs out and links his old phone: while his disk is full, and while the server says
nothing for two minutes, in which he buys coins and is killed. Nobody loses an account or a coin.

    accounts_test.py DRIVE
"""
import shutil
import sys

from devices import Server, play_disturbed
from friends_test import Friend

FAULTS = '', 'full', 'silent', 'killed'


class Owner(Friend):
    def ticket(self):
        self.open_settings()
        for button in 'LinkDevice', 'OldDevice':
            self.tap(button)
            self.wait(2)
        return next(each['text'] for each in self.phone.ask('texts') if len(each['text']) == 6 and each['text'].isdigit())

    def prepare(self, way):
        """`Connect`, `Disconnect` or a ticket, up to the last tap. Gives its button."""
        self.open_settings()
        for button in {'Connect': [], 'Disconnect': [way]}.get(way, ['LinkDevice', 'NewDevice', 'Input/Text']):
            assert self.tap(button), button
            self.wait(1)
        if way.isdigit():
            self.do(f'type {way}')
        self.wait(6)  # until the server knows all
        self.phone.ask('scene')
        return 'Continue' if way.isdigit() else way

    def buy(self):
        """Gives the coins that it has brought."""
        self.close_dialogs()
        before = self.has()[1]
        self.open('ShopTab', 'ShopPage')
        self.do('tap 360 400', 2, 'tap object StoreBuy')
        self.wait(4)
        self.close_dialogs()
        self.open('MapTab', 'LevelButton')
        assert self.has()[1] > before
        return self.has()[1] - before


class AccountsTest:
    def __init__(self, folder, drive):
        self.folder, self.drive = folder, drive
        self.server = Server(f'{folder}/server')

    def play(self, fault):
        benno = Owner(self, 'Benno', 30)
        benno.sign('Connect')
        person, = self.server.tell('network')['network']['people']
        old_phone, anna = Owner(self, 'Old', 77), Owner(self, 'Anna', 1)
        self.accounts = {player.has()[0]: player.has()[1] for player in (benno, old_phone, anna)}
        for way, level in ('Connect', 30), ('link', 77), ('Connect', 30), ('Disconnect', 77):
            self.server.tell('network', next=person['id'])
            old_phone.wait_until(anna.time)
            self.change(anna, old_phone.ticket() if way == 'link' else way, level, fault)
            self.check(anna, level)
        if fault == 'silent':
            self.install_anew(anna, 77)

    def change(self, player, way, level, fault):
        """To the account with that level."""
        if fault == 'full':
            self.fail_to_change(player, way)
        button = player.prepare(way)
        if fault in ('silent', 'killed'):
            self.server.tell('fault', kind='down', count=1000, after=int(way != 'Disconnect'))
        player.tap(button)
        player.wait(6)
        if fault in ('silent', 'killed'):
            self.buy_in_silence(player, level, fault == 'killed')

    def fail_to_change(self, player, way):
        before = player.has()
        button = player.prepare(way)
        player.phone.fill_disk()
        player.tap(button)
        player.wait(4)
        assert 'Failed' in (player.phone.dialog() or '') or player.sees('Error'), player.phone.dialog()
        assert player.has() == before, player.has()
        player.phone.fill_disk(False)

    def buy_in_silence(self, player, level, is_killed):
        end = player.time + 120
        assert player.has() == (0, 200) and player.phone.ask('player')['lives'] == 5, player.phone.ask('player')
        self.accounts[level] += player.buy()
        if is_killed:
            player.phone.ask('scene')
            player.kill()
        player.wait_until(end)
        player.phone.ask('scene')
        self.server.tell('fault', kind='')
        player.wait(65)

    def install_anew(self, player, level):
        """And buy coins before the server has said whose the device is."""
        player.kill()  # a start tells the server
        player.phone.end()
        home = f'{self.folder}/{player.name}'
        shutil.move(home, f'{home}.before')
        shutil.copytree(f'{home}.before', home, ignore=lambda _, names: set(names) - {'device-id'})
        self.server.tell('fault', kind='down', count=1000)
        player.start('won 1')
        self.accounts[level] += player.buy()
        self.server.tell('fault', kind='')
        player.kill()
        self.check(player, level)

    def check(self, player, level):
        assert player.has() == (level, self.accounts[level]), (player.has(), self.accounts)
        stored = {each['level']: each['counts']['coins'] for each in self.server.players()}
        assert stored == self.accounts, (stored, self.accounts)


if __name__ == '__main__':
    play_disturbed(AccountsTest, sys.argv[1], sys.argv[2:] or FAULTS)

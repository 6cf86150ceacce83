"""A week of somebody who has won every level, with all live events at once: joined, followed, won, lost and claimed,
while the game gets killed and answers get lost. Each prize comes once, and the server knows what the player has.

    week_test.py DRIVE COMPILE_LEVELS [SEED [DAYS]]
"""
import collections
import os
import pathlib
import random
import subprocess
import sys

from devices import LATE, START, Phone, Server, stage

HOUR, DAY = 3600, 24 * 3600
LAST_LEVEL = 1800
TEAM = '501 40 Lucky Cubes'  # one that wins tournaments

# Every tap wins. The league takes up to two moves off.
LEVEL = 'name Easy\nmoves 3\ngoal redcubegoal 2\nstars 1 2 3\ngroup 1 : 2*1\nboard\n' + '2 2 2 2 2 2 2\n' * 7
ICONS = 'DailyBonusIcon', 'CrownRushIcon', 'StarTournamentIcon', 'TeamChestIcon', 'TeamTournamentIcon', 'CLRankIcon'


class Killed(Exception):
    pass


class Week:
    def __init__(self, folder, drive, compile_levels, seed):
        self.chance = random.Random(seed)
        self.danger = 0.0  # that a tap is the last one before the game dies
        self.seen = collections.Counter()
        self.drive, self.home = drive, folder / 'phone'
        self.server = Server(folder / 'server')
        self.now = START - 14 * DAY
        self.put_levels(folder, compile_levels)

    def put_levels(self, folder, compile_levels):
        source = folder / '001.txt'
        source.write_text(LEVEL)
        subprocess.run([compile_levels, folder / 'level', source], check=True)
        level, = (folder / 'level').iterdir()
        (self.home / 'ablevels').mkdir(parents=True)
        for number in range(1, LAST_LEVEL + 1):
            os.link(level, self.home / f'ablevels/{number:04}.txt')

    def start(self):
        self.now += 600  # longer than the game before has run
        return Phone([self.drive, '--home', self.home, '--utc', str(self.now), '--server', self.server.address,
                      '--size', '720x1280', '--seed', str(self.chance.getrandbits(32))])

    def begin(self):
        """A new player, who then wins all the other levels at once and joins a team."""
        phone = self.start()
        for _ in range(2):
            self.win(phone)
        self.answer(phone)
        phone.end()
        self.server.tell('player', id=self.server.player()['id'], level=LAST_LEVEL, coins=5000)
        self.now = START
        phone = self.start()
        phone.do(10, f'team {TEAM}', 5)
        coins, boosters = phone.purse()
        self.purse = coins + 100, boosters  # the first team's prize comes with its chat
        phone.end()

    def visit(self):
        """First things go wrong, then everything that still waits is taken, and some stages are played."""
        self.due = {}  # what each prize may be worth: least and most coins, least and most boosters
        self.danger = 0.5
        if self.chance.random() < 0.5:
            kind = self.chance.choice(('lost', 'down', 'error'))
            self.server.tell('fault', kind=kind, count=self.chance.randint(1, 4))
        for _ in range(self.chance.randint(1, 3)):
            phone = self.start()
            try:
                self.look_around(phone)
            except Killed:
                self.seen['killed'] += 1
            phone.end()
        self.server.tell('fault', kind='')
        self.danger = 0
        phone = self.start()
        self.look_around(phone)
        for _ in range(5):
            self.play(phone)
        phone.do(5)
        self.balance(phone)
        phone.end()

    def look_around(self, phone):
        phone.do(8)
        self.answer(phone)
        for icon in ICONS:
            if phone.tap(icon):
                phone.do(2)
                self.answer(phone)

    def play(self, phone):
        phone.tap('LevelButton')
        phone.do(2)
        if phone.dialog() == 'CLPrelevelDialog':
            phone.do('tap object Play')
            if self.chance.random() < 0.2:
                self.seen['lost'] += 1
                phone.do(6, 'back', 1, 'tap object Quit', 3, 'tap object Close', 4)
                return
            self.win(phone)
            if phone.tap('CloseAdvert'):
                phone.do(6)
        self.answer(phone)

    def win(self, phone):
        phone.do(6)
        for column in range(7):  # a cube may stand alone between gifts
            phone.do(f'tap cell {column} 0', 12)
            if phone.dialog() == 'WinDialog':
                break
        phone.do(4, 'tap object Continue', 8)

    def answer(self, phone):
        """Whatever the map shows, one after another."""
        shown = []
        while dialog := phone.dialog():
            shown.append(dialog)
            assert len(shown) < 20, shown
            self.seen[dialog] += 1
            phone.do(2)
            if dialog.endswith('RewardsDialog'):
                if prize := self.promised(phone):
                    self.due[dialog] = prize
                self.tap(phone, 'ClaimPrize', 6)
            elif dialog == 'DailyBonusDialog':
                self.due[dialog] = 0, 50, 0, 1
                phone.do(2)
                self.tap(phone, 'DailyBonusCard', 4)
                self.tap(phone, 'Claim', 5)
            elif dialog == 'TeamChestDialog':
                self.due[dialog] = 200, 250, 8, 8
                self.tap(phone, 'Open', 7)
                self.tap(phone, 'Claim', 5)
            elif dialog == 'NicknameDialog':
                phone.do('type Champion')
                self.tap(phone, 'Continue', 4)
            elif not (dialog == 'TeamChestInfoDialog' and self.tap(phone, 'Open', 2) or
                      dialog == 'ConsentDialog' and self.tap(phone, 'ConsentOkButton', 6) or
                      dialog == 'CLEnterenceDialog' and self.tap(phone, 'Join', 4)):
                phone.do('back', 2)

    def tap(self, phone, button, seconds):
        """In the open dialog. The game may die in the seconds after that."""
        found = phone.tap(phone.dialog() or '', button)
        if found and self.chance.random() < self.danger:
            phone.do(f'wait {self.chance.uniform(0, seconds + 3 * LATE)}', 'kill')
            raise Killed
        phone.do(seconds)
        return found

    @staticmethod
    def promised(phone):
        """What stands beside the player's place, until it was claimed."""
        texts = phone.ask('texts')
        shown = [text['text'] for text in texts]
        if 'Claim' not in shown:
            return None
        place = next(text for text in texts if text['text'].startswith('#') and text['height'] > 50)
        amount = next(text['text'] for text in texts if abs(text['y'] - place['y']) < 60 and
                      text['text'].lstrip('x').isdigit())
        number = int(amount.lstrip('x'))
        return (0, 0, number, number) if amount[0] == 'x' else (number, number, 0, 0)

    def balance(self, phone):
        coins, boosters = phone.purse()
        won = coins - self.purse[0], boosters - self.purse[1]
        least_coins, most_coins, least, most = map(sum, zip(*self.due.values(), (0, 0, 0, 0)))
        assert least_coins <= won[0] <= most_coins and least <= won[1] <= most, (won, self.due)
        counts = self.server.player()['counts']
        known = counts.pop('coins'), sum(count for name, count in counts.items() if name != 'stars')
        assert known == (coins, boosters), (known, coins, boosters)
        self.purse = coins, boosters
        print(f'{(self.now - START) / DAY:4.1f} days: {coins} coins, {boosters} boosters', self.due)


def main(drive, compile_levels, seed=1, days=7):
    with stage() as folder:
        week = Week(pathlib.Path(folder), drive, compile_levels, int(seed))
        week.begin()
        for hours in range(18, 24 * int(days) + 1, 18):
            week.now = START + hours * HOUR
            week.visit()
        print(dict(week.seen))
        missed = {'StarTournamentRewardsDialog', 'TeamTournamentRewardsDialog', 'CLRewardsDialog', 'TeamChestDialog',
                  'DailyBonusDialog', 'CrownRushInfoDialog', 'killed', 'lost'} - set(week.seen)
        assert not missed, missed


if __name__ == '__main__':
    main(*sys.argv[1:])

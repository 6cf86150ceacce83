"""A player in a hurry. By a seed he taps whatever is there, twice or two things at once, goes back, drags, pauses, turns
the window and is killed, at any moment, while all that comes from outside comes late. After each stretch the game has to
be playable, and to have what the server knows. Whose seed is even has two phones and plays on them by turns. Nothing that
comes or goes on one of them may be lost or doubled.

    hurry_test.py DRIVE [FIRST LAST [JOBS [FOLDER]]]  plays these seeds, so many at a time; the folder keeps the scripts
                                                      of those that fail
    hurry_test.py DRIVE SCRIPT                        plays such a script once more
"""
import collections
import contextlib
import json
import math
import multiprocessing
import pathlib
import random
import re
import sys
import textwrap

import devices
from devices import START, Phone, Server, stage
from week_test import LAST_LEVEL, LEVEL

CAREERS = 0, 9, 20, 40, 1800  # levels won
STRETCHES = 2
TEAM = 506
EASY = 'EASY/'  # where scripts have levels that every tap wins
SIZES = '720x1280', '720x1280', '960x1280', '600x1280'

# In the game's log.
CHANGE = re.compile(r'^InventoryHelper:(\d+) (added|decreased) and new balance is \d+ for (?:type )?(\w+)$', re.M)
USUAL = re.compile(r'[A-Z]\w*:|warning: |error: (Command|DownloadManager):')  # also while all is well

PAGES = {'ShopTab': 'ShopPage', 'LivesTab': 'LivesPage', 'TeamTab': 'TeamsPage', 'LeaderboardTab': 'LeaderboardPage',
         'MapTab': 'MapPage'}


class Trouble(Exception):
    """The game can't be played."""


class Recorded(Phone):
    """Keeps what it is told, and what time it is by then."""

    def __init__(self, test, name, time):
        self.test, self.name, self.time, self.answers = test, name, time, {}
        self.size = test.chance.choice(SIZES)
        options = '--utc', f'{time}', '--size', self.size, '--seed', f'{test.chance.randrange(10 ** 6)}'
        print('start', devices.LATE, *options, file=test.script)
        super().__init__([test.drive, *home(test.folder, name), '--server', test.server.address, '--log', *options],
                         stderr=test.log)

    def tell(self, command):
        print(command, file=self.test.script, flush=True)
        word, *rest = command.split()
        if word in ('wait', 'pause') and rest[0][0].isdigit():
            self.time += sum(map(float, rest))
        if word != 'print':
            self.answers.clear()
        super().tell(with_level(command, self.test.folder))

    def ask(self, subject):
        if subject not in self.answers:
            try:
                self.answers[subject] = super().ask(subject)
            except (json.JSONDecodeError, BrokenPipeError) as fault:
                raise EOFError from fault
        if subject == 'scene':
            self.time = self.answers['scene']['utc']
        return self.answers[subject]


def home(folder, name):
    """The option for a phone that belongs to the same player as all others in the folder."""
    path = pathlib.Path(folder, name)
    path.mkdir(exist_ok=True)
    (path / 'device-id').write_text('0' * 32)
    return '--home', str(path)


def with_level(commands, folder):
    """Puts the easy levels into the folder, where the commands then find them."""
    for name in re.findall(f'{EASY}(.*)', commands):
        pathlib.Path(folder, name).write_text(LEVEL)
    return commands.replace(EASY, f'{folder}/')


def give(server, coins):
    """To the player, whichever phone he takes next."""
    server.tell('player', id=server.player()['id'], coins=coins)


class HurryTest:
    def __init__(self, drive, folder, seed, script):
        self.drive, self.folder, self.script = drive, folder, script
        self.log = open(f'{folder}/log', 'a')
        self.chance = random.Random(seed)
        time = START + self.chance.randrange(7 * 24) * 3600
        self.server = Server(f'{folder}/server')
        self.other = 'tablet' if seed % 2 == 0 else ''  # phone that he has
        self.asleep = {}  # the other one by its name, unless it was killed
        self.given = 200  # coins, by the server
        won = CAREERS[seed % len(CAREERS)]
        devices.LATE = 0
        self.start('phone', time, *([f'won {won}'] if won else []))
        if self.other:
            self.do(10)  # the first one makes him known to the server
        if won > 0 and self.chance.random() < 0.7:
            self.settle()
            if won >= 20 and self.chance.random() < 0.7:
                self.join_team()
        devices.LATE = self.chance.choice((0.5, 2, 5))
        self.kill()  # all begins late, too

    def start(self, name, time, *first):
        self.phone = Recorded(self, name, time)
        self.do(*first)

    def do(self, *commands):
        self.phone.do(*commands)

    def come_back(self):
        """After the game has ended."""
        self.end()
        self.start(self.phone.name, self.phone.time + 60)

    def end(self):
        self.phone.end()
        if self.phone.game.returncode != 0:
            raise Trouble(f'the game ends with {self.phone.game.returncode}')

    def kill(self):
        self.do('kill')
        self.come_back()

    def change_phones(self):
        """This one sleeps or is killed. He may get coins before he takes the other one."""
        self.phone.ask('scene')  # so far it has come
        time = self.phone.time + self.chance.choice((1, 60, 600, 40000))
        name, self.other = self.other, self.phone.name
        if self.chance.random() < 0.7:
            self.asleep[self.other] = self.phone
        else:
            self.do('kill')
            self.end()
        if self.chance.random() < 0.5:
            self.given += 100
            give(self.server, 100)
            print('give 100', file=self.script)
        print('take', name, file=self.script)
        if name in self.asleep:
            self.phone = self.asleep.pop(name)
            self.do(f'pause {time - self.phone.time}')
        else:
            self.start(name, time)

    def join_team(self):
        self.do(f'chat join {TEAM}', 3)
        if self.phone.ask('scene')['hasKeyboard']:
            self.do('type Hurry', 'tap object Continue', 3)

    def screen(self):
        return tuple(map(int, self.phone.size.split('x')))

    def buttons(self, path=''):
        """On the screen, the front-most last."""
        width, height = self.screen()
        return [each for each in self.phone.ask('objects') if any('Button' in part for part in each['components'])
                and 0 < each['x'] < width and 0 < each['y'] < height and path in each['path']]

    # In a hurry

    def hurry(self):
        for _ in range(self.chance.randint(10, 50)):
            try:
                self.act()
                self.do(f'wait {self.chance.choice((0, 0, 0.05, 0.2, 0.5, 1, 3))}')
                self.phone.ask('scene')
            except EOFError:  # he has left it
                self.come_back()

    def act(self):
        acts = {'tap': 35, 'tap twice': 15, 'tap two': 15, 'back': 5, 'tap, back': 3, 'drag': 6, 'pause': 3, 'turn': 1,
                'type': 5, 'kill': 1, 'change phones': 25 if self.other else 0}
        act, = self.chance.choices(list(acts), acts.values())
        if act.startswith('tap'):
            tap = self.any_tap()
            self.do(tap)
            if act != 'tap':
                self.do({'tap twice': tap, 'tap two': self.any_tap(), 'tap, back': 'back'}[act])
        elif act == 'back':
            self.do('back')
        elif act == 'drag':
            places = [self.chance.randrange(side) for _ in range(2) for side in self.screen()]
            self.do(f'drag {" ".join(map(str, places))} {self.chance.choice((0.05, 0.2, 0.6))}')
        elif act == 'pause':
            self.do(f'pause {self.chance.choice((1, 30, 600, 40000))}')
        elif act == 'turn':
            self.phone.size = self.chance.choice(SIZES)
            self.do(f'resize {self.phone.size.replace("x", " ")}')
        elif act == 'type' and self.phone.ask('scene')['hasKeyboard']:
            self.do(f'type {self.chance.choice(("Hurry", "Jolly", "1"))}')
        elif act == 'kill':
            self.kill()
        elif act == 'change phones':
            self.change_phones()

    def any_tap(self):
        """Rather on what is in front."""
        buttons = self.buttons()
        if buttons and self.chance.random() < 0.7:
            chosen = buttons[max(self.chance.randrange(len(buttons)) for _ in range(2))]
            return f'tap {chosen["x"]} {chosen["y"]}'
        width, height = self.screen()
        return f'tap {self.chance.randrange(width)} {self.chance.randrange(height // 4, height * 3 // 4)}'

    # With patience

    def check(self):
        if not self.settle():
            return  # still in the first levels
        self.check_pages()
        self.check_chat()
        self.check_level()
        self.settle()
        self.check_purse()
        for _ in range(2 if self.other else 0):  # the other one tells what it has, then this one hears of it
            self.change_phones()
            self.settle()
            self.check_purse()
        self.check_sums()

    def until(self, seen):
        """What is to be seen, as soon as a slow phone has it."""
        for _ in range(int(10 + 5 * devices.LATE)):
            if found := seen():
                return found
            self.do('wait 1')
        return seen()

    def settle(self):
        """Up to the bare map. False where there is none yet."""
        calm = 0  # looks; at the first one the loading screen may still be there
        for _ in range(150):
            scene = self.phone.ask('scene')
            dialog = self.in_front()
            is_calm = False
            if dialog:
                self.answer(dialog)
            elif self.buttons('Tutorial'):
                self.follow_lesson()
            elif scene['scene'] == 'GamePlayScene':
                self.check_move()
                if max(each['level'] for each in self.server.players()) < 2:
                    return False
                self.do('back')
            else:
                is_calm = scene['scene'] == 'NewMapScene'
            calm = calm + 1 if is_calm else 0
            if calm == 3:
                return True
            self.do(5 if is_calm else 'wait 1')
        raise Trouble(f'there is no end to {dialog or scene["scene"]}')

    def shows(self, *components):
        """The name of an object with one of them."""
        objects = self.phone.ask('objects')
        return next((each['name'] for each in objects if set(components) & set(each['components'])), '')

    def in_front(self):
        """An advert, the store or a dialog."""
        return self.shows('AdvertCard', 'StoreSheet') or self.phone.dialog()

    def answer(self, dialog):
        buttons = self.buttons(dialog)
        if dialog == 'CLEnterenceDialog':
            buttons = self.buttons(f'{dialog}/Column/Join')
        if buttons and dialog != 'QuitDialog' and self.chance.random() < 0.7:
            self.tap_one(buttons)
        else:
            self.do('back')

    def follow_lesson(self):
        """Where hand or arrow point to, or anywhere."""
        objects = self.phone.ask('objects')
        pointers = [each for each in objects if each['name'] in ('Hand', 'Arrow')]
        buttons = self.buttons()
        if pointers and self.chance.random() < 0.7:
            x, y = pointers[-1]['x'], pointers[-1]['y']
            if pointers[-1]['name'] == 'Hand':
                return self.do(f'tap {x} {y}')
            buttons = sorted(buttons, key=lambda each: math.dist((x, y), (each['x'], each['y'])))[:4]
        self.tap_one(buttons)

    def tap_one(self, buttons):
        chosen = self.chance.choice(buttons)
        self.do(f'tap {chosen["x"]} {chosen["y"]}')

    def moves(self):
        """None where no level is played."""
        level = self.phone.ask('level') if self.shows('Cell') else {'state': ''}
        return level['moves'] if level['state'] == 'playing' else None

    def check_move(self):
        """A tap costs one, at the latest when he has done what a lesson asks for. False where no level is played."""
        before = self.moves()
        for _ in range(100):
            moves = self.moves()
            if moves is None or moves < before:
                return moves is not None
            if self.in_front():
                self.do('back')
            elif self.shows('Guide') and self.chance.random() < 0.8:
                self.follow_lesson()
            elif groups := self.groups():
                x, y = self.chance.choice(groups)
                self.do(f'tap cell {x} {y}')
            self.do('wait 1')
        raise Trouble('no tap costs a move')

    def groups(self):
        """Cells whose cubes have another one beside them."""
        cells = self.phone.ask('board')['cells']
        color = {(x, y): cell['color'] for y, row in enumerate(cells) for x, cell in enumerate(row)
                 if cell and 'SolidColor' in str(cell['item'])}
        return [(x, y) for x, y in color if color[x, y] in (color.get((x + 1, y)), color.get((x, y + 1)))]

    def check_pages(self):
        width, height = self.screen()

        def row():
            return next((each['y'] for each in self.phone.ask('objects')
                         if f'{page}/' in each['path'] and '/Rows/' in each['path']), None)

        for tab, page in PAGES.items():
            self.do(f'tap object {tab}')
            if not self.until(lambda: any(page in each['path'] and 0 < each['x'] < width
                                          for each in self.phone.ask('objects'))):
                raise Trouble(f'{tab} leads nowhere')
            self.do('wait 1')  # it still slides
            if boards := self.buttons('Boards/TabButton'):
                self.tap_one([min(boards, key=lambda each: each['x'])])  # friends may be too few to scroll
            if page in ('ShopPage', 'LeaderboardPage'):
                places = {self.until(row)}
                for start, end in (0.7, 0.5), (0.5, 0.7):
                    self.do('wait 1', f'drag {width // 2} {height * start} {width // 2} {height * end} 0.2', 'wait 1')
                    places.add(row())
                if len(places) == 1:
                    raise Trouble(f'the list of the {page} stands still')

    def check_chat(self):
        def state():
            chat = self.phone.ask('chat')
            return chat['state'] in ('JoinedToTeam', 'NotJoinedToAnyTeam', 'TooEarly') and not chat['waiting'] and chat

        chat = self.until(state)
        if not chat:
            raise Trouble(f'the chat is {self.phone.ask("chat")["state"]}')
        if chat['state'] == 'JoinedToTeam':
            text = f'hello {self.chance.randrange(10 ** 6)}'
            self.do(f'chat say {text}')
            if not self.until(lambda: text in str(self.phone.ask('chat')['messages'])):
                raise Trouble('no message arrives')

    def check_level(self):
        if self.phone.ask('player')['lives'] == 0:
            self.do('pause 10000')
            self.settle()
        self.do('tap object LevelButton')
        if self.until(lambda: self.phone.dialog()) == 'MoreLevelsDialog' and not self.is_in_league():
            return  # there is none, or he didn't want to join it
        if not self.until(lambda: self.buttons('Play')):
            raise Trouble('the level button leads nowhere')
        self.do(1, 'tap object Play', 'wait scene GamePlayScene')
        if not self.until(lambda: self.moves() and self.check_move()):
            raise Trouble('there is no level to play')

    def is_in_league(self):
        state = self.server.state()
        running = next(each['id'] for each in state['events'] if each['name'] == 'Champions league')
        return any(each['league'].get('id') == running for each in state['players'])

    def check_purse(self):
        """Level, coins, lives and boosters, as soon as the server has heard of them."""
        for _ in range(5):
            player = self.phone.ask('player')
            own = player['highestLevel'], player['coins'], player['lives'], sum(player['boosters'].values())
            known = []
            for each in self.server.players():
                boosters = sum(count for name, count in each['counts'].items() if name not in ('coins', 'stars'))
                known.append((each['level'], each['counts'].get('coins'), each['life'], boosters))
            if own in known:
                return
            self.do(15)
        raise Trouble(f'he has {own}, and the server knows {known}')

    def check_sums(self):
        """Coins and boosters: what came and went, by the log of any phone. What the server tells them isn't among it."""
        sums = collections.Counter(Coins=self.given)
        for amount, way, item in CHANGE.findall(pathlib.Path(self.log.name).read_text()):
            sums[item] += int(amount) if way == 'added' else -int(amount)
        del sums['Stars']  # a chest takes them
        expected = sums.pop('Coins'), sum(sums.values())
        if self.phone.purse() != expected:
            raise Trouble(f'he has {self.phone.purse()} instead of {expected}')

    def play(self):
        """The first stretch begins with the game, the next one on the map, or in a level that every tap wins."""
        for _ in range(STRETCHES):
            self.hurry()
            self.check()
            level = self.phone.ask('player')['highestLevel'] + 1
            if 2 < level <= LAST_LEVEL and self.chance.random() < 0.7:
                self.do(f'level {EASY}{level}.txt')
        self.phone.end()


def play(arguments):
    """What went wrong, and the script."""
    drive, seed = arguments
    with stage() as folder, open(f'{folder}/script', 'w+') as script:
        trouble = ''
        try:
            HurryTest(drive, folder, seed, script).play()
        except Trouble as fault:
            trouble = str(fault)
        except Exception as fault:  # it has ended, or lacks what is always there
            trouble = repr(fault)
        log = pathlib.Path(f'{folder}/log').read_text().splitlines()
        faults = [line for line in log if not USUAL.match(line)]
        script.seek(0)
        return seed, '\n'.join([trouble, *faults]).strip(), script.read()


def replay(drive, script):
    with stage() as folder:
        server, phones, name = Server(f'{folder}/server'), {}, 'phone'
        for line in script.read_text().splitlines():
            word, *rest = line.split() or '#'
            if word == 'take':
                name, = rest
            elif word == 'give':
                give(server, int(*rest))
            elif word == 'start':
                if name in phones:
                    phones[name].end()
                devices.LATE, *options = rest
                phones[name] = Phone([drive, *home(folder, name), '--server', server.address, *options])
            elif name in phones:
                with contextlib.suppress(BrokenPipeError):  # he has left it
                    phones[name].tell(with_level(line, folder))
                    if word == 'print':
                        phones[name].game.stdin.flush()
                        print(phones[name].game.stdout.readline(), end='', flush=True)
        for phone in phones.values():
            phone.end()


def main(drive, first=1, last=5, jobs=1, folder='.'):
    seeds = range(int(first), int(last) + 1)
    failed = False
    with multiprocessing.Pool(int(jobs)) as pool:
        for seed, trouble, script in pool.imap_unordered(play, [(drive, seed) for seed in seeds]):
            print(f'{seed}: {trouble or "well"}', flush=True)
            if trouble:
                failed = True
                pathlib.Path(folder, f'hurry-{seed}.txt').write_text(textwrap.indent(trouble, '# ') + f'\n{script}')
    sys.exit(failed)


if __name__ == '__main__':
    if len(sys.argv) == 3:
        replay(sys.argv[1], pathlib.Path(sys.argv[2]))
    else:
        main(*sys.argv[1:])

"""The development server, running games and who plays them, for tests that tell longer stories."""
import contextlib
import json
import os
import pathlib
import resource
import subprocess
import tempfile
import urllib.parse
import urllib.request

ROOT = pathlib.Path(__file__).resolve().parents[2]
START = 1767225600  # 2026-01-01, when such a story begins
LATE = float(os.environ.get('LATE', 0))  # by how many seconds things may come late; see `drive --late`
running = []


def run(options, **pipes):
    running.append(subprocess.Popen(options, stdin=subprocess.PIPE, stdout=subprocess.PIPE, text=True, **pipes))
    return running[-1]


@contextlib.contextmanager
def stage():
    """The folder of a story. Its games and servers end first: they would write into it while it goes."""
    with tempfile.TemporaryDirectory() as folder:
        try:
            yield folder
        finally:
            for process in running:
                process.kill()
                process.wait()
            running.clear()


class Server:
    def __init__(self, folder):
        self.folder = folder
        self.start(port=0)

    def start(self, port):
        self.process = run(['/usr/bin/python3', '-B', ROOT / 'tools/server/server.py', '--data', self.folder,
                            '--port', str(port), '--until-eof'], stderr=subprocess.DEVNULL)
        self.address = self.process.stdout.readline().strip()

    def tell(self, call, **arguments):
        """See tools/server/control.py."""
        request = urllib.request.Request(f'{self.address}dev/{call}', json.dumps(arguments).encode(),
                                         {'Content-Type': 'application/json'})
        return json.load(urllib.request.urlopen(request))

    def state(self):
        return json.load(urllib.request.urlopen(f'{self.address}dev/state'))

    def players(self):
        return self.state()['players']

    def player(self):
        return self.players()[0]

    def restart(self):
        """At the same address."""
        self.process.communicate()
        self.start(port=urllib.parse.urlsplit(self.address).port)


class Phone:
    """The running game."""

    def __init__(self, options, **pipes):
        # A file that can't grow doesn't kill it.
        self.game = run([*options, '--late', str(LATE)], restore_signals=False, **pipes)

    def do(self, *commands):
        """A number waits so many seconds, and longer while an answer and then its pictures are late."""
        for each in commands:
            self.tell(each if isinstance(each, str) else f'wait {each} {3 * LATE}')

    def tell(self, command):
        self.game.stdin.write(f'{command}\n')

    def ask(self, subject):
        self.do(f'print {subject}')
        self.game.stdin.flush()
        return json.loads(self.game.stdout.readline())

    def dialog(self):
        """The open one."""
        return next(iter(self.ask('scene')['dialogs']), None)

    def tap(self, *path):
        """The button under these objects. False where there is none."""
        for each in self.ask('objects'):
            if 'Collider' in each['components'] and 0 < each['x'] < 720 and all(name in each['path'] for name in path):
                self.do(f'tap {each["x"]} {each["y"]}')
                return True
        return False

    def purse(self):
        """Coins and boosters."""
        player = self.ask('player')
        return player['coins'], sum(player['boosters'].values())

    def fill_disk(self, is_full=True):
        self.ask('scene')  # so far it has come
        resource.prlimit(self.game.pid, resource.RLIMIT_FSIZE,
                         (0 if is_full else resource.RLIM_INFINITY, resource.RLIM_INFINITY))

    def end(self):
        self.game.communicate()

    def kill(self):
        self.game.kill()
        self.game.wait()


class Player:
    """Has won these levels. `test` has the server, a folder and the program that he plays with."""

    def __init__(self, test, name, *won):
        self.test, self.name, self.time = test, name, START
        self.start(*(f'won {level}' for level in won))
        self.do('tap object ConsentOkButton')
        self.wait(6)

    def start(self, *first):
        self.phone = Phone([self.test.drive, '--home', f'{self.test.folder}/{self.name}', '--utc', str(self.time),
                            '--server', self.test.server.address])
        self.do(*first, 'wait scene NewMapScene')
        self.wait(8)

    def kill(self):
        self.phone.kill()
        self.time += 60
        self.start()

    def do(self, *commands):
        self.phone.do(*commands)

    def wait(self, seconds):
        self.do(seconds)
        self.time = self.phone.ask('scene')['utc']

    def wait_until(self, time):
        if time > self.time:
            self.do(f'wait {time - self.time}')
            self.time = time

    def sees(self, text):
        return any(text in each['text'] for each in self.phone.ask('texts'))

    def find(self, path):
        """What can be touched there, the lowest last."""
        found = (each for each in self.phone.ask('objects') if each['path'].endswith(path))
        return sorted((each for each in found if 'Collider' in each['components'] and 0 < each['x'] < 720),
                      key=lambda each: each['y'])

    def tap(self, path):
        """The lowest one. False where there is none."""
        if found := self.find(path):
            self.do(f'tap {found[-1]["x"]} {found[-1]["y"]}')
        return bool(found)

    def open(self, tab, page):
        """Past whatever the map has to tell first."""
        for _ in range(10):
            self.do(f'tap object {tab}')
            self.wait(2)
            if any(page in each['path'] and 0 < each['x'] < 720 for each in self.phone.ask('objects')):
                return
        raise AssertionError(f'{self.name} never sees the {page}')


def play_disturbed(story, drive, faults):
    """A story from its beginning for each fault; the first one, '', is none."""
    for fault in faults:
        print(fault or 'undisturbed', flush=True)
        with stage() as folder:
            story(folder, drive).play(fault)

"""Players of one team who talk, ask for lives and help, while connections are cut, answers lost, the server restarted
and games killed. Whatever happens: every request ends, and soon all agree with the server.

    chat_test.py DRIVE [SEED [ROUNDS]]
"""
import random
import sys

from devices import START, Phone, Server, stage

OPEN_TEAM, OTHER_TEAM = 506, 507
FAULTS = 'down', 'lost', 'silent', 'error', 'nonsense', 'empty', 'throttled', 'moved'


class Player:
    def __init__(self, test, name):
        self.test, self.name = test, name
        self.start()
        self.phone.do('wait scene NewMapScene', 6, 'tap object ConsentOkButton', 6)
        self.phone.do('tap 360 570', 2)  # the map has shown something new
        self.phone.do(f'chat join {OPEN_TEAM}', 1, f'type {name}', 'tap object Continue', 3)
        assert self.chat()['state'] == 'JoinedToTeam', self.chat()

    def start(self):
        self.phone = Phone([self.test.drive, '--home', f'{self.test.folder}/{self.name}', '--utc', str(self.test.time),
                            '--server', self.test.server.address])
        self.phone.do('won 40')

    def chat(self):
        return self.phone.ask('chat')

    def kill(self):
        self.phone.kill()
        self.test.time += 600
        self.start()
        self.phone.do('wait scene NewMapScene', 8)


class ChatTest:
    def __init__(self, folder, drive, seed):
        self.folder, self.drive, self.chance = folder, drive, random.Random(seed)
        self.time = START
        self.server = Server(f'{folder}/server')
        self.players = [Player(self, name) for name in ('Anna', 'Benno')]

    def ids(self):
        return {player['nickname']: player for player in self.server.players()}

    def round(self, number):
        player = self.chance.choice(self.players)
        fault = self.chance.choice(FAULTS + ('cut', 'killed', 'restarted', ''))
        wish = self.chance.choice((f'join {OPEN_TEAM}', f'join {OTHER_TEAM}', 'leave', f'say round {number}', 'ask',
                                   f'help {self.ids()[self.chance.choice(self.players).name]["id"]}'))
        print(number, player.name, wish, fault, flush=True)
        if fault in FAULTS:
            self.server.tell('chat_fault', kind=fault, count=self.chance.randint(1, 3))
        player.phone.do(f'chat {wish}')
        player.phone.do(f'wait {self.chance.choice((0, 0.02, 0.2))}')
        if fault == 'killed':
            player.phone.ask('scene')
            player.kill()
        elif fault == 'cut':
            player.phone.ask('scene')
            self.server.tell('chat', cut=True)
        elif fault == 'restarted':
            player.phone.ask('scene')
            self.server.restart()
        player.phone.do(20)
        self.server.tell('chat_fault', kind='')
        self.check(player)

    def check(self, player):
        """What the game shows is what the server knows, and nothing turns for ever."""
        for each in self.players:
            each.phone.do(25)
            chat = each.chat()
            assert not chat['waiting'], (each.name, chat)
            team = self.ids()[each.name]['team']
            assert chat['state'] == ('JoinedToTeam' if team else 'NotJoinedToAnyTeam'), (each.name, team, chat)
            if team:
                assert each.name in chat['members'], (each.name, chat['members'])


def main():
    drive, seed, rounds = (sys.argv[1:] + ['1', '20'][len(sys.argv) - 2:])[:3]
    with stage() as folder:
        test = ChatTest(folder, drive, int(seed))
        for number in range(int(rounds)):
            test.round(number)


if __name__ == '__main__':
    main()

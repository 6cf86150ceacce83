"""Two players of one team who talk, ask for lives and give them on the game's pages, as players do. At each step the
connection is cut, answers get lost, the server is restarted or a game killed: who sees that nothing came of it tries
again. All is said once, and each life arrives once.

    talk_test.py DRIVE
"""
import sys

from devices import Player, Server, play_disturbed

TEAM, OPEN_TEAM = 'Jolly Cubes', 506
FAULTS = '', 'cut', 'restarted', 'killed', 'lost', 'silent', 'error', 'nonsense'
TEXT = 'Привет 😀 1 < 2'


class Member(Player):
    """Of the team."""

    def __init__(self, test, name):
        super().__init__(test, name, 40)
        self.open('TeamTab', 'TeamsPage')
        self.do('tap object Search')
        self.wait(1)
        self.tap('SearchTeamTab/Input/Text')
        self.do(f'type {TEAM}', 'tap object SearchTeamButton')
        self.wait(3)
        for each in ('Join', 'JoinTeam'):
            self.tap(each)
            self.wait(2)
        self.do(f'type {name}', 'tap object Continue')
        self.wait(4)
        assert self.chat()['state'] == 'JoinedToTeam', self.chat()

    def kill(self):
        super().kill()
        self.open('TeamTab', 'TeamsPage')

    def chat(self):
        return self.phone.ask('chat')


class TalkTest:
    def __init__(self, folder, drive):
        self.folder, self.drive = folder, drive
        self.server = Server(f'{folder}/server')
        self.anna, self.benno = Member(self, 'Anna'), Member(self, 'Benno')

    def disturb(self, player, fault):
        """While the server thinks about what the player has just asked."""
        player.phone.ask('scene')
        if fault == 'cut':
            self.server.tell('chat', cut=True)
        elif fault == 'restarted':
            self.server.restart()
        elif fault == 'killed':
            player.kill()

    def settle(self):
        """Everybody is there again, at the same time."""
        self.server.tell('chat_fault', kind='')
        now = max(self.anna.time, self.benno.time) + 30
        for player in (self.anna, self.benno):
            player.wait_until(now)
        for player in (self.anna, self.benno):
            chat = player.chat()
            assert chat['state'] == 'JoinedToTeam' and not chat['waiting'], (player.name, chat)

    def until(self, player, done, act, fault):
        """A player tries until he sees that it has worked; only the first time is disturbed."""
        for tries in range(3):
            if fault not in ('', 'cut', 'restarted', 'killed') and tries == 0:
                self.server.tell('chat_fault', kind=fault, count=1)
            act()
            if tries == 0:
                self.disturb(player, fault)
            self.settle()
            if done():
                return
        raise AssertionError(f'{player.name} tries in vain, {fault}')

    def say(self, player, text, fault):
        def write():
            player.tap('ChatInput')
            player.wait(0.5)
            player.do(f'type {text}')
            player.tap('SendMessage')

        self.until(player, lambda: player.sees(text), write, fault)
        other = self.benno if player is self.anna else self.anna
        assert other.sees(text), (other.name, text, other.chat())

    def play(self, fault):
        for player in (self.anna, self.benno):
            self.say(player, f'{player.name}: {TEXT}', fault)
        self.until(self.benno, lambda: not self.benno.find('AskForLives'),
                   lambda: self.benno.tap('AskForLives'), fault)

        def help():
            self.benno.wait_until(self.anna.time + 20)  # what she does is past for him
            self.benno.phone.ask('scene')
            self.anna.tap('Button/Help')

        self.until(self.anna, lambda: not self.anna.find('Button/Help'), help, fault)
        self.benno.open('LivesTab', 'LivesInbox')
        lives = [each['text'] for each in self.benno.phone.ask('texts')].count('Anna')
        assert lives == 1, (lives, fault)


if __name__ == '__main__':
    play_disturbed(TalkTest, sys.argv[1], FAULTS)

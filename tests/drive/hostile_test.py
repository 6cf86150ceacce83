"""Two players talk while a third member of their team sends whatever a program can send. Neither their games nor their talk
are held up.

    hostile_test.py DRIVE
"""
import asyncio
import os
import sys

from devices import LATE, stage
from talk_test import OPEN_TEAM, TalkTest

sys.path.append(f'{os.path.dirname(__file__)}/../server')
from serving import Game, Running, processor_seconds  # noqa: E402

MOST_WORK = 10 + 2 * LATE  # seconds of the processor, with sanitizers; longer waits have more frames
TEXTS = {
    'a chain of emoji': '\N{WOMAN}\N{ZERO WIDTH JOINER}' * 250,
    'a symbol that never ends': '\N{WAVING BLACK FLAG}' + '\N{TAG LATIN SMALL LETTER G}' * 511,
    'every symbol': ''.join(map(chr, range(0x1F300, 0x1F500))),
    'marks on one letter': 'a' + '\N{COMBINING ACUTE ACCENT}' * 511,
    'lines': 'a\n' * 256,
    'markup': '<size=9999><sprite name="x">' * 18,
    'no characters': '\0\ud800\x1b\N{RIGHT-TO-LEFT OVERRIDE}' * 128,
    'bad words, nearly': 'a1i!l|f u c ' * 42,
}


async def play(test):
    players = test.anna, test.benno
    mallory = await Game(Running(test.server.address), 'Mallory').connect()
    await mallory.name_and_join(OPEN_TEAM)

    async def check(what):
        # Beside Mallory's connection, which the server ends when it gets no sign of life.
        await asyncio.to_thread(test.say, test.anna, f'after {what}', '')
        for player in players:
            worked = processor_seconds(player.phone.game) - before[player]
            assert worked < MOST_WORK, (what, player.name, worked)

    for what, text in TEXTS.items():
        print(what, flush=True)
        before = {player: processor_seconds(player.phone.game) for player in players}
        await mallory.tell('request-msg', text)
        await check(what)
    print('a flood', flush=True)
    for number in range(500):
        await mallory.socket.emit('request-msg', f'{number} ' * 100)
    await mallory.tell('request-read-inbox')
    await check('a flood')
    await asyncio.to_thread(test.benno.kill)
    before[test.benno] = 0
    await check('a new start')
    await mallory.close()


if __name__ == '__main__':
    with stage() as folder:
        asyncio.run(play(TalkTest(folder, sys.argv[1])))

"""What the server remembers: documents by kind and id, in one SQLite file."""
import contextlib
import json
import sqlite3


class Store:
    def __init__(self, path: str):
        self._db = sqlite3.connect(path, isolation_level=None)
        # A development server need not survive a power cut, only a kill.
        self._db.executescript('''
            PRAGMA journal_mode = WAL;
            PRAGMA synchronous = OFF;
            CREATE TABLE IF NOT EXISTS documents (kind TEXT, id INTEGER, body TEXT, PRIMARY KEY (kind, id));
        ''')

    @contextlib.contextmanager
    def transaction(self):
        self._db.execute('BEGIN IMMEDIATE')
        try:
            yield
        except BaseException:
            self._db.execute('ROLLBACK')
            raise
        self._db.execute('COMMIT')

    def get(self, kind: str, id: int):
        row = self._db.execute('SELECT body FROM documents WHERE kind = ? AND id = ?', (kind, id)).fetchone()
        return json.loads(row[0]) if row else None

    def put(self, kind: str, id: int, body: dict) -> None:
        self._db.execute('INSERT OR REPLACE INTO documents VALUES (?, ?, ?)', (kind, id, json.dumps(body)))

    def all(self, kind: str) -> list:
        return [json.loads(body) for body, in
                self._db.execute('SELECT body FROM documents WHERE kind = ? ORDER BY id', (kind,))]

    def next_id(self, kind: str, first: int) -> int:
        last, = self._db.execute('SELECT max(id) FROM documents WHERE kind = ?', (kind,)).fetchone()
        return max(first, (last or 0) + 1)

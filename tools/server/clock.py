"""The server's time."""
import time

DAY = 24 * 3600
_FIRST_WEEK = 1451894400  # 2016-01-04 08:00 UTC: the weeks in which teams count their help
_LAST_TIME = 7258118400  # 2200-01-01


class Clock:
    """Runs with the machine's clock, unless somebody who plays on a clock of his own pins or shifts it."""

    def __init__(self):
        self._shift = 0.0
        self._pinned = None

    def now(self) -> float:
        """Unix seconds."""
        return time.time() + self._shift if self._pinned is None else self._pinned

    def milliseconds(self) -> int:
        return int(self.now() * 1000)

    def week(self) -> int:
        return int((self.now() - _FIRST_WEEK) // (7 * DAY))

    def week_start(self) -> float:
        return _FIRST_WEEK + self.week() * 7 * DAY

    @property
    def is_pinned(self) -> bool:
        return self._pinned is not None

    def pin(self, seconds: float) -> None:
        self._pinned = _checked(seconds)

    def advance(self, seconds: float) -> None:
        """Moves on, and runs by itself from there."""
        self._shift = _checked(self.now() + seconds) - time.time()
        self._pinned = None


def _checked(seconds: float) -> float:
    if not 0 <= seconds < _LAST_TIME:
        raise ValueError('no time between 1970 and 2200')
    return seconds

"""Pictures of people who don't exist."""
import functools
import math
import struct
import zlib

from world import chance, pick

_GROUNDS = ((126, 200, 227), (255, 205, 112), (168, 218, 141), (244, 166, 178), (190, 170, 230), (250, 236, 196))
_SKINS = ((255, 224, 196), (242, 194, 155), (214, 154, 110), (160, 104, 70), (110, 70, 48))
_HAIRS = ((60, 40, 30), (30, 28, 34), (150, 90, 45), (235, 190, 95), (200, 80, 40), (205, 205, 210))
_CLOTHES = ((228, 70, 76), (60, 130, 205), (70, 165, 95), (250, 175, 50), (140, 90, 185), (70, 80, 100))


@functools.lru_cache(500)
def face(person: str, size: int) -> bytes:
    """A PNG, as wide as high, always the same for the same person."""
    def choose(choices, what):
        return pick(choices, what, person)

    skin, hair = choose(_SKINS, 'skin'), choose(_HAIRS, 'hair')
    shade, dark = tuple(int(0.88 * part) for part in skin), (50, 40, 45)
    style = choose(('long', 'curls', 'short', 'short', 'parted', 'bald'), 'style')
    picture = _Picture(size, choose(_GROUNDS, 'ground'))
    draw = picture.ellipse

    if style == 'long':
        draw(0.5, 0.52, 0.31, 0.36, hair)
    draw(0.5, 1.02, 0.36, 0.24, choose(_CLOTHES, 'clothes'))
    draw(0.5, 0.74, 0.09, 0.13, shade)
    if style == 'curls':
        for step in range(9):
            angle = math.pi * (0.95 + step / 7.3)
            draw(0.5 + 0.25 * math.cos(angle), 0.42 + 0.24 * math.sin(angle), 0.1, 0.1, hair)
    elif style in ('short', 'parted'):
        draw(0.5, 0.4, 0.27, 0.27, hair)
    for side in (-1, 1):
        draw(0.5 + 0.24 * side, 0.52, 0.045, 0.06, shade)
    draw(0.5, 0.5, 0.235, 0.275, skin)
    if style == 'parted':
        draw(0.4, 0.29, 0.19, 0.09, hair)
        draw(0.64, 0.28, 0.11, 0.07, hair)
    elif style in ('short', 'long'):
        draw(0.5, 0.27, 0.2, 0.08, hair)

    for side in (-1, 1):
        x = 0.5 + 0.095 * side
        if choose((True, False, False), 'glasses'):
            draw(x, 0.49, 0.075, 0.07, dark)
            draw(x, 0.49, 0.06, 0.055, (245, 250, 255))
        draw(x, 0.49, 0.026, 0.034, dark)
        draw(x + 0.008, 0.478, 0.009, 0.011, (255, 255, 255))
        draw(x, 0.405, 0.05, 0.012, hair if style != 'bald' else dark)
        draw(0.5 + 0.15 * side, 0.59, 0.04, 0.028, tuple((part + wanted) // 2 for part, wanted in
                                                        zip(skin, (245, 130, 120))))
    if style in ('short', 'bald') and chance('beard', person) < 0.4:
        draw(0.5, 0.68, 0.15, 0.1, hair)
    draw(0.5, 0.555, 0.024, 0.02, shade)
    draw(0.5, 0.635, 0.085, 0.045, (150, 50, 60))
    draw(0.5, 0.612, 0.09, 0.034, (255, 255, 255) if chance('teeth', person) < 0.5 else skin)
    return picture.png()


class _Picture:
    def __init__(self, size: int, ground: tuple):
        self._size = size
        self._rows = [bytearray(ground * size) for _ in range(size)]

    def ellipse(self, x: float, y: float, width: float, height: float, colour: tuple) -> None:
        """All as parts of the picture's size, with a soft edge."""
        size = self._size
        soft = size * min(width, height)
        for row in range(max(0, int((y - height) * size)), min(size, int((y + height) * size) + 1)):
            line, up = self._rows[row], ((row + 0.5) / size - y) / height
            for column in range(max(0, int((x - width) * size)), min(size, int((x + width) * size) + 1)):
                cover = 0.5 + soft * (1 - math.hypot(((column + 0.5) / size - x) / width, up))
                if cover > 0:
                    cover, place = min(1.0, cover), 3 * column
                    for part in range(3):
                        line[place + part] += round(cover * (colour[part] - line[place + part]))

    def png(self) -> bytes:
        def chunk(kind: bytes, data: bytes) -> bytes:
            return struct.pack('>I', len(data)) + kind + data + struct.pack('>I', zlib.crc32(kind + data))
        return (b'\x89PNG\r\n\x1a\n' + chunk(b'IHDR', struct.pack('>IIBBBBB', self._size, self._size, 8, 2, 0, 0, 0)) +
                chunk(b'IDAT', zlib.compress(b''.join(b'\0' + row for row in self._rows))) + chunk(b'IEND', b''))

#!/usr/bin/env python3
"""Draws the portraits of the six lords that a player can be.

  tools/lords.py content/art/

Drawings are written as in signs.py.
"""
import math
import sys
from pathlib import Path

import signs
from signs import draw, save

SIZE = (440, 440)
signs.COLOURS.update(gold=0xe8c060, eye=0x2a2e3e)


def sides(*half):
    """A shape by the corners of its left half, from the top down."""
    return ' '.join(f'{x:.1f} {y:.1f}' for x, y in (*half, *((100 - x, y) for x, y in reversed(half))))


SHOULDERS = sides(*((38.6 - 27.2 * math.sin(turn), 99 - 31.7 * math.cos(turn)) for turn in (n * math.pi / 32 for n in range(17))))
LONG_HAIR = sides((42, 20), (36.4, 24), (34, 29), (33.4, 34), (33.4, 41), (30.5, 70))
FRINGE = sides((43, 24), (38.2, 27.8), (37, 30.1), (36.1, 32.4), (35.5, 35.8), (34.9, 40.5), (36.4, 38.1), (37.5, 36.9), (38.6, 35.8),
               (40.2, 34.6), (42.5, 33.5), (46.6, 32.4), (50, 32.2))
BEARD = sides((50, 53.1), (45.7, 52.6), (42.7, 51.5), (41.1, 50.3), (40, 49.2), (38.9, 48.1), (38.2, 46.9), (37.5, 45.8), (36.3, 42.5),
              (36.6, 47.5), (37, 51), (37.7, 55), (38.9, 58.3), (40, 60.6), (41.4, 62.8), (43.4, 65.1), (45, 66.2), (47.3, 67.4), (50, 68.2))
CROWN = 'gold 34.1 13.2 42.3 20 50 10 57.7 20 65.9 13.2 64.1 28 57.3 26.2 50 25.6 42.7 26.2 35.9 28;'
COLLAR = 'gold 40.4 75.8 43.2 72.4 50 79.2 56.8 72.4 59.6 75.8 50 85.5;'


def portrait(behind, coat, hair, skin, bearded):
    signs.COLOURS.update(behind=behind, coat=coat, hair=hair, skin=skin)
    return draw('behind - 13.2 7.6 7.6 92.4 7.6 92.4 92.4 7.6 92.4 7.6 7.6;behind 7.6 7.6 92.4 7.6 92.4 92.4 7.6 92.4;'
                + ('' if bearded else f'hair {LONG_HAIR};')
                + f'coat {SHOULDERS};skin - 12.8 50 55 50 66.6;skin o 50 41 14.1 18.8;hair {FRINGE};'
                + (f'hair {BEARD};' if bearded else '') + 'eye o 44.5 42.3 1.4 1.7;eye o 55.5 42.3 1.4 1.7;' + CROWN + COLLAR, *SIZE)


LORDS = [(0x3c5078, 0xa8464a, 0x5a3c2c, 0xe6be9c, True), (0x5a4a78, 0x3e7a8c, 0xb0683a, 0xf0cdb0, False),
         (0x3e6658, 0x7c5aa0, 0x2c2428, 0xc08a64, True), (0x7a5040, 0x4e74b4, 0x30242a, 0xa87450, False),
         (0x46586a, 0x5c8a50, 0xc8c4bc, 0xeacbae, True), (0x6a4658, 0xc08a3c, 0xe0bc74, 0xf2d4ba, False)]


def main(art):
    for number, looks in enumerate(LORDS, 1):
        pixels = portrait(*looks)
        for name in ('lingzhu', 'JS_LingZhu'):
            save(art / f'Textures/PlayerAllImage/{name}0{number}.png', pixels, *SIZE)


if __name__ == '__main__':
    main(Path(sys.argv[1]))

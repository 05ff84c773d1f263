#!/usr/bin/env python3
"""Draws the chat's faces and bubble, the mailbox's tiles and the paper that letters are written on.

  tools/social.py content/art/

The drawings are written as in signs.py.
"""
import itertools
import sys
from pathlib import Path

import signs

signs.COLOURS.update({'D': 0x252e45, 'p': 0xf1e4c6, 'P': 0xd6c39b, 'd': 0x4a3420, 'f': 0xf7cf54, 'F': 0xd9a232})

# Every face is one mouth, one pair of eyes and one ornament.
MOUTHS = ['d - 5 32 66 40 74 50 77 60 74 68 66', 'd 30 62 70 62 64 78 50 84 36 78;w 34 64 66 64 64 69 36 69',
          'd - 5 34 78 42 71 50 69 58 71 66 78', 'd - 5 36 73 64 73', 'd o 50 74 8 10',
          'R o 56 77 8 10;d - 5 34 68 50 71 68 66', 'd - 4 32 75 39 69 46 76 54 69 61 76 68 70']
EYES = ['d o 36 48 5 7;d o 64 48 5 7', 'd - 5 28 51 36 43 44 51;d - 5 56 51 64 43 72 51',
        'd o 36 48 5 7;d - 5 56 49 72 47', 'd o 37 51 5 5;d o 63 51 5 5;d - 5 27 37 44 45;d - 5 73 37 56 45',
        'k 20 41 80 41 77 55 57 57 50 46 43 57 23 55']
ORNAMENTS = ['', 'o 22 28 18 2 35 14 50 0 65 14 82 2 78 28;r o 50 19 4 4',
             'm 11 38 18 20 34 9 50 6 66 9 82 20 89 38 50 32;M - 4 50 8 50 31;r o 50 6 7 5']

TILE = '{0} o 50 50 49 49;'
TILES = {
    'Mail_01': TILE.format('g') + 'c o 42 42 26 19;c 24 52 36 58 20 70;C o 64 60 19 14;C 68 70 78 66 82 80',
    'Mail_02': TILE.format('b') + 'c - 5 32 18 32 84;r 34 20 78 20 68 37 78 54 34 54;Y o 50 37 7 7',
    'Mail_03': TILE.format('r') + 'Y 50 14 60 38 86 40 66 57 72 82 50 68 28 82 34 57 14 40 40 38',
    'Mail_04': TILE.format('K') + 'c 18 30 82 30 82 72 18 72;C - 3 19 31 50 55 81 31;r o 50 56 8 8',
    'Mail_05': TILE.format('r') + 'c - 7 28 72 74 24;c - 7 72 72 26 24;Y - 6 22 60 40 78;Y - 6 78 60 60 78',
    'Mail_06': TILE.format('o') + 't 30 82 20 56 38 34 62 34 80 56 70 82;t 34 18 66 18 58 34 42 34;Y - 5 38 34 62 34;'
                                  'Y o 50 60 9 9',
    'Mail_07': TILE.format('t') + 'c o 50 63 18 15;c o 26 46 7 10;c o 41 31 7 10;c o 59 31 7 10;c o 74 46 7 10',
    'Mail_08': TILE.format('b') + 'Y 32 22 68 22 64 48 50 58 36 48;Y - 6 50 56 50 72;Y - 7 36 76 64 76;'
                                  'Y - 4 33 28 22 30 26 42 36 46;Y - 4 67 28 78 30 74 42 64 46',
}

NOTE = '{0} o 36 70 12 10;{0} - 6 45 68 45 24 70 32'
HORN = '{0} 22 40 36 40 54 24 54 76 36 60 22 60;{0} - 5 66 36 72 50 66 64'
STRUCK = ';r - 7 22 78 78 22'


def rounded(letter, left, top, right, bottom, radius):
    x0, y0, x1, y1 = left + radius, top + radius, right - radius, bottom - radius
    corners = f'{x0} {y0} {x1} {y0} {x1} {y1} {x0} {y1}'
    return f'{letter} {corners};{letter} - {2 * radius} {corners} {x0} {y0};'


SIGNS = {
    **TILES,
    'Paper': rounded('P', 0, 0, 100, 100, 12) + rounded('p', 2, 2, 98, 98, 10),
    'TY_LiaoTianDikuang': rounded('p', 10, 0, 100, 100, 14) + 'p 0 26 12 16 12 36',
    'Translate': TILE.format('b') + 'w o 50 50 33 33;b o 50 50 28 28;w o 50 50 16 32;b o 50 50 11 28;w - 4 20 50 80 50',
    'Smile': 'F o 50 52 46 46;f o 50 50 43 43;' + MOUTHS[0] + ';' + EYES[0],
    'Dot': 'w o 50 50 46 46',
    'Pointer': 'b 0 0 100 0 50 100',
    'TY_YinYue': TILE.format('g') + NOTE.format('c'), 'TY_YinYue01': TILE.format('K') + NOTE.format('m') + STRUCK,
    'TY_YinXiao': TILE.format('g') + HORN.format('c'), 'TY_YinXiao01': TILE.format('K') + HORN.format('m') + STRUCK,
}


def main(art):
    for number, (ornament, eyes, mouth) in enumerate(itertools.product(ORNAMENTS, EYES, MOUTHS)):
        face = ';'.join(['F o 50 55 43 43;f o 50 53 40 40', mouth, eyes, ornament])
        signs.save(art / f'faces/#{number:03}.png', signs.draw(face, 64, 64), 64, 64)
    for name, shapes in SIGNS.items():
        side = 128 if name in TILES else 96
        signs.save(art / f'social/{name}.png', signs.draw(shapes, side, side), side, side)
    for name, colour, knob in ('TY_SwitchOn', 'g', 76), ('TY_SwitchOff', 'm', 24):
        shapes = f'{colour} - 46 24 24 76 24;w o {knob} 24 18 18'
        signs.save(art / f'social/{name}.png', signs.draw(shapes, 116, 56), 116, 56)
    (art / 'social/edges.txt').write_text('Paper 16 16 16 16\nTY_LiaoTianDikuang 28 40 18 18\n')


main(Path(sys.argv[1]))

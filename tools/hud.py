#!/usr/bin/env python3
"""Draws the main screen's buttons. signs.py says how a drawing is written.

  tools/hud.py content/art/
"""
import sys
from pathlib import Path

from icons import (BOLT, BOOK, BOX, CITY, CROWN, EYE, FLAG, GEM, GOLD, HAMMER, HELMET, ITEMS, SCROLL, SHIELD, STAR, SWORDS,
                   UP, marked, placed, ring)
from signs import draw, save

SIDE = 96


def boss(thing, ground='k', light='K'):
    """With a golden rim, to stand out from grass and roofs."""
    return f'X o 50 52 49 48;o o 50 50 47 47;Y o 50 48.5 46 45.5;{ground} o 50 50 42 42;{light} o 50 48 40 39;' + placed(thing, .66)


GIFT = ('{1} o 36 20 15 11;{1} o 64 20 15 11;{0} 16 46 84 46 84 90 16 90;{0} 10 28 90 28 90 48 10 48;X 16 48 84 48 84 54 16 54;'
        '{1} 42 26 58 26 58 90 42 90;')
CUP = (ring('o', 6, 14, 22, 32) + ring('o', 6, 14, 78, 32) +
       'o 44 56 56 56 58 80 42 80;y 24 10 76 10 73 42 60 60 40 60 27 42;Y 31 10 44 10 44 54 34 40;y 30 78 70 78 76 92 24 92;')
CHART = ('C 6 22 35 12 65 22 94 12 94 78 65 88 35 78 6 88;c 6 22 35 12 35 78 6 88;c 65 22 94 12 94 78 65 88;G o 26 42 13 11;'
         'B o 74 66 13 8;t - 3.5 18 70 38 60 52 62 62 48;r - 6 66 28 82 44;r - 6 82 28 66 44;')
LETTER = 'C 6 22 94 22 94 82 6 82;c 6 82 50 44 94 82;T 6 22 94 22 50 62;w 6 20 94 20 50 58;r o 50 56 11 11;R o 49 55 6 6;'
PACK = (ring('t', 6, 13, 50, 20) + 't 6 54 94 54 94 84 6 84;T o 50 40 33 24;T 17 40 83 40 83 92 17 92;t 17 40 83 40 78 60 22 60;'
        't o 50 39 33 20;y 42 52 58 52 58 70 42 70;k o 50 62 3 4;')
LIST = SCROLL + ''.join(f'g - 5 32 {y} 37 {y + 5} 46 {y - 6};m - 4 54 {y} 68 {y};' for y in (33, 51, 68))
BANNER = ('b 20 14 80 14 80 72 50 96 20 72;B 20 14 50 14 50 96 20 72;y - 7 12 12 88 12;y o 10 12 6 6;y o 90 12 6 6;' +
          placed(CROWN, .5, 50, 46))
LENS = 'T - 14 62 62 86 86;c o 42 42 33 33;B o 42 42 25 25;w o 33 33 7 7;'
SPEECH = 'c o 50 44 44 34;c 24 64 48 74 16 92;' + ''.join(f'k o {x} 44 6 6;' for x in (30, 50, 70))
ANVIL = 'M 4 46 92 46 92 60 68 68 68 78 82 92 26 92 40 78 40 66 20 62;w 4 46 92 46 92 51 10 51;' + placed(HAMMER, .6, 56, 20)
FIREWORK = ''.join(f'{colour} - 7 {50 + x * 20} {50 + y * 20} {50 + x * 44} {50 + y * 44};'
                   for colour, rays in (('Y', ((1, 0), (-1, 0), (0, 1), (0, -1))), ('c', ((.7, .7), (-.7, .7), (.7, -.7), (-.7, -.7))))
                   for x, y in rays) + placed(STAR, .42)

PICTURES = {
    # the bar below
    'TY_ChengwaiTuBiao': CHART, 'TY_ZhuChengTuBiao': placed(CITY, 1.2), 'Main_Tasks': LIST, 'Main_Packback': PACK, 'Main_Mail': LETTER,
    'Main_Alliance': BANNER, 'Main_Chat': SPEECH, 'TY_Might': SWORDS,
    # the strip of events
    'SC_Events': boss(CUP), 'SC_icon01': boss(GIFT.format('R', 'Y')), 'SC_icon05': boss(marked(GOLD, UP), 'g', 'g'),
    'SC_Shop': boss(BOX.format('t', 'T', 'y')), 'SC_icon03': boss(GIFT.format('c', 'y'), 'r', 'r'),
    'SC_icon06': boss(marked(HAMMER, BOLT), 'b', 'b'), 'SC_Mystery': boss(GEM.format('P', 'c'), 'p', 'p'),
    'SC_Festival': boss(FIREWORK, 'p', 'p'),
    # the edges
    'Main_Book': boss(placed(BOOK, 1.15)), 'Main_Search': boss(LENS), 'Main_Skill': boss(placed(BOLT, 1.15)), 'Main_War': boss(placed(SWORDS, 1.15), 'r', 'r'),
    'Main_RedWatch': boss(placed(EYE, 1.15), 'r', 'r'), 'Main_GreenReinforce': boss(placed(SHIELD, 1.15), 'g', 'g'), 'Main_Trials': boss(placed(HELMET, 1.15)),
    'Main_Map': boss(CHART), 'Main_Territory': boss(FLAG.format('R')), 'Main_Forge': boss(ANVIL), 'Main_Move': boss(ITEMS['MoveCity']),
}

if __name__ == '__main__':
    for name, shapes in PICTURES.items():
        save(Path(sys.argv[1]) / f'common/{name}.png', draw(shapes, SIDE, SIDE), SIDE, SIDE)

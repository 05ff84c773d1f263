#!/usr/bin/env python3
"""Draws the campaign's lands and emblems, and the pins and marks by which one finds the way in the kingdom.

  tools/campaign.py content/art/
"""
import math
import sys
from pathlib import Path

import signs
from kingdom import BLUE, RED, STONE, THATCH, camp, castle, crystal, moved, rock, shape, tent, tower, tree
from levels import WAY

signs.COLOURS.update(sea=0x35607f, wave=0x4a7a9b, sand=0xdcc890, heath=0x87995a, heathDark=0x7b8e52, snow=0xeef2f6,
                     ash=0x6d6478, marsh=0x5f8768, paper=0xd9c79a, paperDark=0xcfbb8a, shine=0xffe08c)
signs.CLEAR.update(shine=.35)


def star(colour, x, y, outer, inner=None, points=5):
    radii = outer, inner or outer * .45
    return shape(colour, *((x + radii[n % 2] * math.sin(n * math.pi / points), y - radii[n % 2] * math.cos(n * math.pi / points))
                           for n in range(2 * points)))


def cup(light, dark):
    return (f'{dark} - 6 28 22 12 24 16 42 32 50;{dark} - 6 72 22 88 24 84 42 68 50;{dark} 44 58 56 58 56 80 44 80;'
            f'{dark} 30 80 70 80 74 92 26 92;{light} 24 10 76 10 72 44 60 62 40 62 28 44;w - 3 35 18 37 40;')


def island(ground, *things):
    return ('wave o 50 52 49 22;soilDark o 50 52 44 19;sand o 50 48 44 19;' + f'{ground} o 50 46 39 16;' +
            ''.join(moved(thing, x, y, by) for thing, x, y, by in things))


def scattered(ground, mark):
    return f'{ground} -2 -2 102 -2 102 102 -2 102;' + ''.join(
        mark(x, y) for x, y in ((18, 14), (66, 24), (38, 48), (84, 62), (14, 74), (58, 86)))


def road():
    """Through the stages. The picture is 6 by 8 units of the scene, and its upper left corner lies at -3, 3.5."""
    places = ' '.join(f'{(x + 3) * 100 / 6:.1f} {(3.8 - y) * 100 / 6:.1f}' for x, y in WAY)
    return f'heathDark - 10 {places};soil - 7.6 {places};sand - 6.2 {places}'


TREE, ROCK = tree(0, 0, 30), rock(0, 0, 30)
PIN = 'k o 50 50 48 48;{0} o 50 50 39 39;'
SHIELD = 'k 16 12 84 12 84 54 50 94 16 54;{0} 22 18 78 18 78 52 50 85 22 52;'
SWORDS = 'M - 7 26 74 76 24;M - 7 74 74 24 24;o - 6 20 62 38 80;o - 6 80 62 62 80;'

SIGNS = {
    'Pin_Home': PIN.format('B') + 'w 50 22 76 48 68 48 68 72 32 72 32 48 24 48',
    'Pin_Leader': PIN.format('y') + 'w 26 68 24 32 39 48 50 26 61 48 76 32 74 68',
    'Pin_Member': PIN.format('G'),
    'Pin_Fortress': PIN.format('magic') + 'w 30 72 30 30 38 30 38 38 46 38 46 30 54 30 54 38 62 38 62 30 70 30 70 72',
    'Pin_View': 'w - 6 8 30 8 8 30 8;w - 6 70 8 92 8 92 30;w - 6 92 70 92 92 70 92;w - 6 30 92 8 92 8 70',
    'Pin_Arrow': 'k 30 2 70 2 70 42 96 42 50 98 4 42 30 42;y 36 8 64 8 64 48 83 48 50 89 17 48 36 48;Y 36 8 50 8 50 89 17 48 36 48',
    'SC_Zhongyao': star('o', 50, 54, 48) + star('Y', 50, 53, 39),
    'SC_Pengyou': SHIELD.format('g') + 'w - 8 34 46 46 60 67 32',
    'SC_Diren': SHIELD.format('r') + signs.scaled(SWORDS.rstrip(';'), .62),
    'TY_PveStar03': star('o', 50, 54, 50) + star('Y', 50, 53, 41),
    'TY_PveStar04': star('k', 50, 54, 50) + star('m', 50, 53, 41),
    'TY_JiangBei01': cup('Y', 'o'), 'TY_JiangBei02': cup('M', 'm'), 'TY_JiangBei03': cup('S', 't'),
    'Map_North': moved(tower(THATCH, 0, 0, 16, 44), 0, 6, 1), 'Map_West': moved(tower(('G', 'g'), 0, 0, 16, 44), 0, 6, 1),
    'Map_East': moved(tower(RED, 0, 0, 16, 44), 0, 6, 1), 'Map_South': moved(tower(BLUE, 0, 0, 16, 44), 0, 6, 1),
}

CAMPAIGN = {  # with width and height
    'Land1': (island('grass', (TREE, 8, 12, .42), (TREE, 52, 8, .42), (tent(RED, 0, 0, 24), 28, 14, .48)), 384, 288),
    'Land2': (island('marsh', (TREE, 6, 12, .44), (TREE, 54, 12, .44), (camp(12), 26, 10, .5)), 384, 288),
    'Land3': (island('snow', (ROCK, 6, 12, .46), (ROCK, 52, 12, .44), (tower(BLUE, 0, 0, 14, 44, STONE), 26, 12, .5)), 384, 288),
    'Land4': (island('ash', (ROCK, 2, 16, .4), (ROCK, 58, 16, .4), (castle(4), 24, 6, .54)), 384, 288),
    'Land5': (island('yard', (ROCK, 8, 14, .42), (crystal(('magicLight', 'magic'), 0, 0, 22), 30, 12, .5)), 384, 288),
    'Sea': (scattered('sea', lambda x, y: f'wave - 1 {x - 5} {y} {x - 2} {y - 1.5} {x + 1} {y} {x + 4} {y - 1.5};'), 256, 256),
    'Heath': (scattered('heath', lambda x, y: f'heathDark o {x} {y} 10 4;leafLight - .8 {x - 2} {y - 3} {x} {y} {x + 2} {y - 3};'), 256, 256),
    'Parchment': (scattered('paper', lambda x, y: f'paperDark o {x} {y} 11 6;'), 256, 256),
    'Mound': ('soilDark o 50 27 48 22;yard o 50 23 46 20', 160, 80),
    'Way': ('sand - 64 50 50 50 130', 16, 36),  # a dash of the ships' way from land to land
    'Road': (road(), 480, 640),
    'Step': ('soil - 20 30 16 70 50 30 84', 48, 48),
    'Glow': (star('shine', 50, 50, 50, 14, 10), 96, 96),
    'Victory': (star('shine', 50, 50, 50, 28, 14) + SWORDS + signs.scaled(SHIELD.format('b').rstrip(';'), .62) + ';' + star('Y', 50, 48, 14), 320, 320),
    'Defeat': (SHIELD.format('m') + 'k - 4 56 14 44 38 58 50 46 70 50 92', 320, 320),
}


def main(art):
    for name, shapes in SIGNS.items():
        signs.save(art / f'common/{name}.png', signs.draw(shapes, 96, 96), 96, 96)
    for name, (shapes, *size) in CAMPAIGN.items():
        signs.save(art / f'campaign/{name}.png', signs.draw(shapes, *size), *size)


if __name__ == '__main__':
    main(Path(sys.argv[1]))

#!/usr/bin/env python3
"""Draws what tasks, activities, gifts and the guide show: icons, chests, banners, the guide's people and its film.

  tools/events.py content/art/

Drawings are written as in signs.py.
"""
import math
import sys
from pathlib import Path

import signs
from offers import (BOLT, BREAD, CARD, CHEST, CLOCK, COIN, CROWN, HAMMER, KEY, LOGS, PARTS, PAW, PRESENT, SHIELD, STAR, moved,
                    tinted)
from signs import draw, save

signs.COLOURS.update(N=0x141a2b, f=0xf08a3c, d=0x3b6b4c, h=0x5a3d2b, u=0x3d5078, v=0x5b3a48, bough=0xcf86a3,
                     blossom=0xe9a3bd, petal=0xf7cddb)


def on(shapes, corner):
    """With a small sign at its lower right."""
    return moved(shapes, .84, 44, 44) + 'n o 75 75 24 24;' + moved(corner, .38, 75, 75)


def around(radius, count, x=50, y=50):
    return [(f'{x + radius * math.sin(2 * math.pi * i / count):.1f}', f'{y - radius * math.cos(2 * math.pi * i / count):.1f}')
            for i in range(count)]


def cup(dark, light):
    return tinted('a - 6 26 20 10 22 14 40 32 50;a - 6 74 20 90 22 86 40 68 50;a 44 56 56 56 58 80 42 80;t 28 78 72 78 74 94 26 94;'
                  'a 24 8 76 8 72 44 58 62 42 62 28 44;A 24 8 50 8 50 62 42 62 28 44', dark, light)


SWORD = tinted(PARTS['Weapon', 'WQ'], 'y', 'Y')
HELMET = tinted(PARTS['Helmet', 'TK'], 'r', 'R')
BOOK = 'b 6 24 50 30 94 24 94 84 50 90 6 84;c 12 16 48 24 48 82 12 76;C 88 16 52 24 52 82 88 76;m - 3 20 36 40 40;m - 3 20 50 40 54;'
CASTLE = ('m 24 50 76 50 76 92 24 92;M 6 36 28 36 28 92 6 92;M 72 36 94 36 94 92 72 92;M 36 30 64 30 64 92 36 92;r 2 38 17 14 32 38;'
          'r 68 38 83 14 98 38;r 31 32 50 2 69 32;k 43 92 43 72 50 65 57 72 57 92;')
TOWER = 'm 32 36 68 36 72 94 28 94;M 32 36 50 36 50 94 28 94;b 24 38 50 4 76 38;k 45 50 55 50 55 68 45 68;'
CALENDAR = 'c 10 18 90 18 90 90 10 90;r 10 16 90 16 90 36 10 36;k - 6 30 8 30 24;k - 6 70 8 70 24;g - 10 30 62 45 76 72 48;'
SCROLL = 'c 20 14 80 14 80 86 20 86;T - 12 16 14 84 14;T - 12 16 86 84 86;m - 4 32 36 68 36;m - 4 32 50 68 50;r o 60 68 8 8;'
MAP = 'C 6 20 36 12 64 20 94 12 94 80 64 88 36 80 6 88;c 36 12 64 20 64 88 36 80;r - 4 18 70 34 50 56 62 72 40;r o 76 34 7 7;'
PEOPLE = 'b o 70 80 24 24;S o 70 42 15 15;g o 34 76 28 22;s o 34 34 18 18;'
CROSS = 'c o 50 50 44 44;r - 20 50 28 50 72;r - 20 28 50 72 50;'
CRYSTAL = 'p 50 4 78 34 66 92 34 92 22 34;P 50 4 50 92 34 92 22 34;p 12 56 28 66 32 92 16 92;P 88 56 72 66 68 92 84 92;'
SWAP = 'G - 10 16 32 70 32;G 64 12 94 32 64 52;y - 10 84 68 30 68;y 36 48 6 68 36 88;'
SHARE = 'c - 7 74 22 26 50 74 78;B o 74 22 17 17;G o 26 50 17 17;y o 74 78 17 17;'
FIR = 't 44 80 56 80 56 96 44 96;g 50 32 90 84 10 84;G 50 12 78 56 22 56;r o 38 72 5 5;y o 60 46 5 5;' + moved(STAR, .26, 50, 13)
ROAD = 'T 42 30 58 30 90 94 10 94;c - 4 50 44 50 54;c - 5 50 68 50 84;t - 4 50 32 50 6;r 50 4 76 13 50 22;'
PICK = 'T - 10 22 88 64 26;M 24 14 58 10 82 28 94 60 72 36 52 22;'
INGOTS = signs.INGOTS.format('m', 'M') + ';'
WHEEL = ('o o 50 50 48 48;' + ''.join(f'{"rcbcgcpcrcec"[i]} 50 50 {" ".join(around(43, 12)[i])} {" ".join(around(43, 12)[(i + 1) % 12])};'
                                      for i in range(12))
         + ''.join(f'Y o {x} {y} 2 2;' for x, y in around(45, 12)) + 'o o 50 50 12 12;' + moved(STAR, .18, 50, 50))
TREE = ('d o 50 92 40 6;t 44 50 56 50 60 88 70 93 30 93 40 88;t - 4 50 66 32 48;t - 4 50 62 68 46;bough o 26 44 21 17;bough o 74 44 21 17;'
        'blossom o 50 32 34 26;petal o 38 24 16 11;petal o 66 32 11 8;'
        + ''.join(f'{c} - 1.6 {x} {y} {x} {y + 9};Y o {x} {y} 2.2 2.2;'
                  for c, x, y in (('r', 18, 52), ('y', 32, 54), ('R', 68, 55), ('r', 83, 51), ('R', 48, 36), ('r', 60, 18), ('y', 30, 32))))
CHEST_BOX = 't 10 54 90 54 86 90 14 90;y - 6 26 56 24 88;y - 6 74 56 76 88;y - 6 10 55 90 55;'
CHEST_LID = 'T 16 14 84 14 90 52 10 52;h 22 20 78 20 82 52 18 52;'
CHEST_EMPTY = CHEST_LID + CHEST_BOX + 'G - 9 36 70 47 81 68 60;'
CHEST_FULL = CHEST_LID + ''.join(moved(COIN, .32, x, y) for x, y in ((50, 36), (30, 47), (70, 47), (50, 50))) + CHEST_BOX

ICONS = {
    'Daily_Harvest': BREAD, 'Daily_Train': HELMET, 'Daily_Build': HAMMER, 'Daily_Research': BOOK, 'Daily_Hunt': PAW,
    'Daily_Gather': PICK, 'Daily_Wish': TREE, 'Daily_Help': PEOPLE, 'Daily_Campaign': MAP, 'Daily_Heal': CROSS,
    'Event_Deeds': cup('y', 'Y'), 'Event_SignIn': CALENDAR, 'Event_Might': SHIELD, 'Event_Towers': CASTLE, 'Event_Code': SCROLL,
    'Event_Friends': PEOPLE, 'Event_Road': ROAD, 'Event_Trials': MAP, 'Event_Magic': CRYSTAL, 'Event_Towers4': TOWER,
    'Event_Spend': COIN, 'Event_SpendGold': on(COIN, STAR), 'Event_SpendAll': on(CHEST, STAR), 'Event_SpendFood': on(BREAD, STAR),
    'Event_SpendWood': on(LOGS, STAR), 'Event_SpendIron': on(PICK, STAR), 'Event_SpendSilver': on(INGOTS, STAR),
    'Event_Haste': CLOCK, 'Event_HasteBuild': on(CLOCK, HAMMER), 'Event_HasteTech': on(CLOCK, BOOK), 'Event_HasteTrain': on(CLOCK, HELMET),
    'Event_Share': SHARE, 'Event_Swap': SWAP, 'Event_Stamina': BOLT, 'Event_Feast': FIR, 'Event_Wheel': WHEEL,
    **{f'Event_Swap{i + 1}': on(SWAP, ware) for i, ware in enumerate((KEY, HELMET, CHEST, INGOTS, BOLT))},
    'FreeGift1': on(tinted(PRESENT, 'b', 'B'), CLOCK), 'FreeGift2': on(tinted(PRESENT, 'g', 'G'), STAR),
    'FreeGift3': on(tinted(PRESENT, 'r', 'R'), CALENDAR), 'FreeGift4': tinted(CARD, 'p', 'P'),
    'FreeGift_Wrapped': tinted(PRESENT, 'b', 'B'),
    'FreeGift_Ready': tinted(PRESENT, 'r', 'R') + moved(STAR, .26, 12, 14) + moved(STAR, .2, 89, 16),
    'Rank_Crown': CROWN, 'Rank_Battle': SWORD, 'Rank_Castle': CASTLE, 'Rank_Exp': STAR, 'Rank_Map': MAP,
    'TY_JiangBei01': cup('y', 'Y'), 'TY_JiangBei02': cup('m', 'M'), 'TY_JiangBei03': cup('t', 'S'),
    'TY_HuoYueBXiang_01': CHEST_EMPTY, 'TY_HuoYueBXiang_02': CHEST_FULL, 'TY_HuoYueBXiang_03': CHEST,
    'Guide_Next': 'Y 10 22 90 22 50 86',
    'Guide_Finger': ''.join(f'{c} - {14 + rim} 52 46 30 88;{c} o 58 36 {21 + rim / 2} {20 + rim / 2};{c} - {13 + rim} 62 46 56 58;'
                            f'{c} - {13 + rim} 72 44 67 56;{c} - {12 + rim} 44 32 32 46;' for c, rim in (('k', 6), ('c', 0)))
                    + 'k - 17 52 11 80 25;b - 12 52 11 80 25;',
    'Guide_Frame': 'k - 9 6 6 94 6 94 94 6 94 6 6;Y - 5 6 6 94 6 94 94 6 94 6 6;',
}
# The great deeds count their chests the other way round.
DEEDS = {'TY_HuoYueBXiang_01': CHEST, 'TY_HuoYueBXiang_02': CHEST_FULL, 'TY_HuoYueBXiang_03': CHEST_EMPTY}


def fair(colour, left, middle, right):
    """A banner 29 units high; its lowest quarter is kept free for words."""
    flags = ''.join(f'{"ryGB"[i % 4]} {x} 0 {x + 5} 0 {x + 2.5} 3.4;' for i, x in enumerate(range(0, 100, 5)))
    return (f'{colour} -2 -2 102 -2 102 32 -2 32;X o 20 34 50 14;X o 85 36 45 14;' + flags + moved(left, .11, 28, 13)
            + moved(middle, .16, 50, 12.5) + moved(right, .11, 72, 13))


def portrait(coat, behind, head):
    return (behind + f'{coat} o 50 102 38 34;S 44 58 56 58 56 72 50 77 44 72;s o 50 43 17 20;'
            'k o 43.5 43 1.6 1.9;k o 56.5 43 1.6 1.9;r - 1.4 45 54 50 55.5 55 54;' + head)


PEOPLE_OF_THE_GUIDE = {
    'Npc_Steward': portrait('g', 'M o 50 17 9 8;M o 50 40 21 23;', 'M 31 40 38 24 50 20 62 24 69 40 56 31 50 27 44 31;'
                            'c 36 70 50 78 64 70 60 84 50 79 40 84;' + moved(KEY, .16, 50, 90)),
    'Npc_Captain': portrait('b', 'r - 7 50 16 58 7 72 10;', 'm 31 37 34 22 50 14 66 22 69 37;M 31 37 34 22 50 14 50 37;m - 3 50 34 50 46;'
                            'h - 3.4 41 54 50 50.5 59 54;M o 21 82 13 9;M o 79 82 13 9;' + moved(STAR, .14, 50, 89)),
    'Npc_Builder': portrait('C', '', 'o 33 48 42 53 50 51 58 53 67 48 63 66 50 74 37 66;r - 1.6 46 57 54 57;t 32 34 36 20 60 18 68 34;'
                            'h - 4 31 34 76 34;t 34 80 66 80 70 100 30 100;t - 3 36 80 38 71;t - 3 64 80 62 71;' + moved(HAMMER, .3, 82, 76)),
}


def dark(shapes, letter='N'):
    return ';'.join(letter + shape[1:] for shape in shapes.split(';') if shape) + ';'


def still(sky, scene):
    """Between the black bars of a film."""
    return f'{sky} -1 -1 101 -1 101 101 -1 101;' + scene + 'N -1 -1 101 -1 101 10 -1 10;N -1 90 101 90 101 101 -1 101;'


STARS = ''.join(f'c o {(37 * i) % 97} {12 + (23 * i) % 31} .3 .3;' for i in range(1, 24))
RIDER = 'N o 50 60 22 10;N - 9 66 56 76 38 86 44;N - 5 34 64 28 88;N - 5 64 64 72 88;N - 4 28 56 18 68;N - 11 48 52 48 32;N o 48 20 7 7;'
DRAGON = ('N - 5 4 62 22 54 44 56;N o 52 54 16 7;N - 6 62 52 76 44 86 48;N 80 42 98 52 82 53;N 78 44 74 34 83 43;'
          'N 42 52 14 16 36 24 44 8 54 24 64 18 60 52;N - 3 46 58 42 70;N - 3 60 58 62 70;')
FLAME = 'f 50 4 66 36 78 24 86 66 70 94 30 94 14 64 28 30 36 46;Y 50 44 66 72 58 94 42 94 34 72;'
FILM = {
    'North': still('u', STARS + 'c o 72 26 6 6;K -2 64 20 34 38 56 56 38 76 58 90 44 102 60 102 100 -2 100;c 20 34 26 41 20 39 15 41;'
                   'c 56 38 62 44 56 43 50 44;M o 40 98 90 34;C 54 64 57 64 48 92 18 92;'
                   + moved(RIDER + moved(CROWN, .16, 48, 10), .26, 43, 70)),
    'Silence': still('K', 'M o 30 28 5 5;K o 33 26 5 5;k o 20 84 50 26;k o 84 80 44 26;' + moved(dark(CASTLE, 'n'), .16, 24, 52)
                     + moved(dark(CASTLE, 'n'), .12, 78, 50) + 'n o 50 104 70 28;' + moved(dark(CASTLE), .3, 52, 66)
                     + 'N - .6 60 30 63 32 66 30;N - .6 68 24 70 26 73 24;'),
    'Fire': still('v', 'r o 50 80 70 38;R o 50 84 50 26;' + moved(DRAGON, .5, 38, 34) + 'f 63 35 80 64 66 68;Y 63 35 75 64 70 66;'
                  + ''.join(moved(FLAME, s, x, 70) for x, s in ((14, .16), (34, .12), (72, .22), (88, .14)))
                  + moved(dark(CASTLE), .24, 54, 68) + 'N o 50 102 80 26;'),
    'Gate': still('n', STARS + 'k -1 48 101 48 101 100 -1 100;' + ''.join(f'k {x} 44 {x + 5} 44 {x + 5} 49 {x} 49;' for x in range(0, 100, 9))
                  + 'K 22 30 38 30 38 82 22 82;K 62 30 78 30 78 82 62 82;r 19 31 30 15 41 31;r 59 31 70 15 81 31;N -1 80 101 80 101 100 -1 100;'
                  'Y o 50 60 9 9;Y 41 60 59 60 59 80 41 80;o 41 80 59 80 72 92 28 92;N o 50 67 1.8 1.8;N 47.5 69 52.5 69 54 80 46 80;'
                  'y 29 42 31 42 31 47 29 47;y 69 42 71 42 71 47 69 47;'),
}


def main(art):
    for folder, pictures, size in (
            ('common', ICONS, (128, 128)), ('deeds', DEEDS, (128, 128)), ('common', {'LuckyWheel': WHEEL}, (280, 280)),
            ('Textures/Activity', {'Banner': fair('u', CHEST, cup('y', 'Y'), tinted(PRESENT, 'r', 'R')),
                                   'picture05': fair('v', KEY, SWAP, CHEST)}, (688, 200)),
            ('Textures/Activity', {'WishTree': TREE}, (560, 560)), ('Textures/PlayerAllImage', PEOPLE_OF_THE_GUIDE, (440, 440)),
            ('Textures/Film', FILM, (720, 720)), ('Textures/Film', {'Night': 'N -50 -50 150 -50 150 150 -50 150'}, (4, 4))):
        for name, shapes in pictures.items():
            save(art / folder / f'{name}.png', draw(shapes, *size), *size)


if __name__ == '__main__':
    main(Path(sys.argv[1]))

#!/usr/bin/env python3
"""Draws the alliance's pictures: banners, grades, and the icons of its hub, its menu, its research and its log.

  tools/alliance.py content/art/

The shapes are written as in signs.py.
"""
import sys
from pathlib import Path

from signs import DIGITS, draw, save, scaled


def banner(dark, light, charge):
    return (f'{dark} 20 10 80 10 80 76 50 96 20 76;{light} 50 10 80 10 80 76 50 96;y - 2 24 14 24 74 50 91 76 74 76 14;'
            f't - 5 12 9 88 9;y o 11 9 5 5;y o 89 9 5 5;{charge}')


def grade(number, dark, light):
    points = [float(v) * 2.6 for v in DIGITS[number].split()]
    digit = ' '.join(f'{v + (27 if i % 2 else 37):.1f}' for i, v in enumerate(points))
    return f'c 50 2 92 22 92 74 50 98 8 74 8 22;{dark} 50 8 87 25 87 71 50 92 13 71 13 25;{light} 50 8 87 25 87 71 50 92;w - 8 {digit}'


def disc(shapes):
    return 'y o 50 50 48 48;k o 50 50 45 45;K o 50 48 41 41;' + shapes


def person(colour, x=50, by=1.0):
    return (f'{colour} o {x} {72 - 4 * (1 - by)} {19 * by} {13 * by};{colour} o {x} {64 - 4 * (1 - by)} {15 * by} {13 * by};'
            f's o {x} {38 + 20 * (1 - by)} {12 * by} {13 * by}')


CROWN = 'y 26 66 22 34 38 48 50 26 62 48 78 34 74 66;o 26 66 74 66 74 74 26 74;r o 50 56 4 4'
TOWER = 'M 32 76 34 42 28 42 28 26 38 26 38 32 45 32 45 26 55 26 55 32 62 32 62 26 72 26 72 42 66 42 68 76;k 44 76 44 60 50 54 56 60 56 76'
SWORDS = 'M - 6 28 26 66 66;M - 6 72 26 34 66;y - 5 58 72 72 58;y - 5 28 58 42 72;T - 6 67 67 75 75;T - 6 33 67 25 75'
STAR = 'Y 50 22 58 41 78 42 62 55 68 75 50 64 32 75 38 55 22 42 42 41'
SHEET = 'c 30 22 70 22 70 78 30 78;m - 3 38 36 62 36;m - 3 38 48 62 48;m - 3 38 60 54 60'
DOOR = 'T 24 24 52 24 52 78 24 78;t 28 28 48 28 48 78 28 78;y o 43 54 2.5 2.5;'
OUT, IN = '{0} - 7 56 51 72 51;{0} 68 38 84 51 68 64', '{0} - 7 66 51 80 51;{0} 70 38 54 51 70 64'
PLUS = 'G - 6 72 28 72 48;G - 6 62 38 82 38'
LETTER_A = 'c - 6 {0} 70 {1} 30 {2} 70;c - 5 {3} 58 {4} 58'

BANNERS = {
    'TY_QiZhi01': banner('r', 'R', scaled(CROWN, .7)),
    'TY_QiZhi02': banner('g', 'G', 't 47 56 53 56 54 72 46 72;Y o 50 38 13 13;Y o 41 49 10 10;Y o 59 49 10 10'),
    'TY_QiZhi03': banner('b', 'B', scaled(STAR, .75)),
    'TY_QiZhi04': banner('k', 'K', scaled(SWORDS, .75)),
}
ICONS = {
    **{f'Unionclass_{100 + n}': grade(n, *colours) for n, colours in enumerate(('tT', 'gG', 'bB', 'rR', 'oy'), 1)},
    'YuYan_English': 'B o 50 50 44 44;G 24 30 44 20 50 36 38 48 42 66 30 60;G 58 48 78 42 82 60 66 78',
    'Alliance_Power': scaled(SWORDS, 1.55),
    'Alliance_Points': 'b o 50 50 46 46;B o 50 48 39 39;' + STAR,
    **{name: disc(shapes) for name, shapes in {
        'Alliance_Gifts': 'r 28 46 72 46 72 76 28 76;R 24 36 76 36 76 48 24 48;y 45 36 55 36 55 76 45 76;y - 4 50 36 38 24 34 32 50 36 62 24 66 32 50 36',
        'Alliance_Shop': 'T 28 46 72 46 72 76 28 76;k 34 54 66 54 66 66 34 66;c 28 26 72 26 80 46 20 46;r 37 26 45 26 44 46 32 46;r 55 26 63 26 68 46 56 46',
        'Alliance_Help': 'R o 38 42 15 15;R o 62 42 15 15;R 25 50 50 42 75 50 50 78;w - 4 50 44 50 62;w - 4 41 53 59 53',
        'Alliance_War': SWORDS,
        'Alliance_Research': 'c 43 22 57 22 57 42 74 76 26 76 43 42;G 38 57 62 57 70 73 30 73;T - 5 41 22 59 22',
        'Alliance_Territory': TOWER,
        'Alliance_Mail': 'c 22 32 78 32 78 70 22 70;m - 3 24 34 50 55 76 34;r o 50 55 6 6',
        'Alliance_Members': person('g', 32, .75) + ';' + person('r', 68, .75) + ';' + person('B'),
        'Alliance_Manage': 'M - 11 50 24 50 76;M - 11 24 50 76 50;M - 11 32 32 68 68;M - 11 68 32 32 68;M o 50 50 21 21;K o 50 50 10 10',
        'TY_QudaiR5': CROWN,
        'TY_ZhuChu': DOOR + OUT.format('R'),
        'TY_TuiChu': DOOR + OUT.format('y'),
        'TY_JiaRu': DOOR + IN.format('G'),
        'TY_LianMengduizhan': SWORDS,
        'TY_LianMengWar': 'T - 5 32 22 32 80;r 34 24 76 24 66 38 76 52 34 52',
        'LMqizhi': scaled(BANNERS['TY_QiZhi01'], .66),
        'LMmingcheng': LETTER_A.format(34, 50, 66, 40, 60),
        'LMjiancheng': 'y - 4 28 30 20 30 20 70 28 70;y - 4 72 30 80 30 80 70 72 70;c o 36 52 4.5 4.5;c o 50 52 4.5 4.5;c o 64 52 4.5 4.5',
        'LMyaoqing': person('B', 42) + ';' + PLUS,
        'LMxuanyan': 'y 24 44 66 26 66 74 24 58;o o 68 50 7 25;o - 6 36 60 40 74',
        'LMxiugaigonggao': SHEET + ';r o 50 24 5 5',
        'LMyuyan': 'c o 50 46 28 21;c 36 60 52 64 32 78;m - 3 36 42 64 42;m - 3 36 52 56 52',
        'LMzhaomu': 'M o 50 46 26 24;M 24 46 76 46 76 76 24 76;t o 50 48 17 16;t 33 48 67 48 67 76 33 76;T - 2 50 33 50 75',
        'LMtuichu': DOOR + OUT.format('R'),
        'LMchengwei': 'r 36 20 50 20 54 46 44 46;b 64 20 50 20 46 46 56 46;y o 50 60 18 18;o o 50 60 11 11',
        'LMjiaru': person('B', 42) + ';G - 6 60 38 68 47 82 28',
        'LMquanxiang': 'y o 36 40 15 15;K o 36 40 6 6;y - 7 46 50 72 74;y - 6 60 63 68 55;y - 6 69 71 76 64',
        'LMjuanxian': 'M 22 52 40 52 40 74 22 74;y 41 34 59 34 59 74 41 74;T 60 58 78 58 78 74 60 74',
        'UnionTech_Harvest': 'o - 3 50 80 50 30;o - 3 50 80 32 40;o - 3 50 80 68 40;Y o 50 32 7 14;y o 32 41 7 12;y o 68 41 7 12;r - 5 43 67 57 67',
        'UnionTech_Building': 'r 24 62 49 62 49 76 24 76;R 51 62 76 62 76 76 51 76;r 37 46 63 46 63 60 37 60;T - 5 74 46 48 28;M - 10 41 35 52 21',
        'UnionTech_Learning': 'r 20 34 80 34 80 74 20 74;c 24 28 50 33 50 71 24 67;C 76 28 50 33 50 71 76 67;m - 2 30 41 44 44;m - 2 30 52 44 55;m - 2 56 44 70 41;m - 2 56 55 70 52',
        'UnionTech_Weapons': 'M 76 22 73 36 46 62 37 53 63 26;y - 6 30 50 50 70;T - 7 39 61 28 72;y o 26 74 5 5',
        'UnionTech_Shields': 'y 26 26 74 26 74 56 50 82 26 56;b 30 30 70 30 70 54 50 76 30 54;B 50 30 70 30 70 54 50 76;y o 50 48 7 7',
        'UnionTech_Marching': 'T 40 24 62 24 60 56 78 66 78 76 38 76;t 38 71 78 71 78 77 38 77;t 38 22 64 22 64 31 38 31;c - 3 20 42 32 42;c - 3 17 53 32 53;c - 3 22 64 31 64',
    }.items()},
}

for size, pictures in ((256, BANNERS), (128, ICONS)):
    for name, shapes in pictures.items():
        save(Path(sys.argv[1]) / 'common' / f'{name}.png', draw(shapes, size, size), size, size)

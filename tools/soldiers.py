#!/usr/bin/env python3
"""Draws the soldiers and traps, ten levels of each, their skills, and the wall. The shapes are those of signs.py.

  tools/soldiers.py content/art/
"""
import sys
from pathlib import Path

from signs import WORK, draw, save, scaled

# By rank: coat, its shade, and the metal of helmet and weapon.
RANKS = [('t', 'T', 'C', 'c'), ('g', 'G', 'm', 'M'), ('b', 'B', 'm', 'M'), ('r', 'R', 'm', 'M'), ('C', 'c', 'o', 'Y')]
BANNERS = 'oGBRy'
GROUND = 'X o 50 93 34 5;'
HATS = ['{0} o 50 22 12 7;{1} - 3 37 25 63 25',
        '{2} o 50 22 12 10;{3} 50 12 61 19 62 24 50 24;{2} - 3.5 35 25 65 25',
        '{2} 38 26 40 17 50 8 60 17 62 26;{3} 50 8 60 17 62 26 50 26;{2} - 2.6 50 25 50 33',
        'r - 6 50 12 56 5 65 7;{2} o 50 23 12 12;{3} 50 11 60 16 62 26 50 26;{2} 38 24 43 26 43 39 38 35;{3} 62 24 57 26 57 39 62 35',
        'r o 50 9 12 6;{2} 38 38 38 18 44 12 56 12 62 18 62 38 50 42;{3} 50 12 56 12 62 18 62 38 50 42;k - 2.6 42 27 58 27;k - 2 50 28 50 37']
LEGS = 't - 8 44 70 43 88;t - 8 56 70 57 88;k - 6 39 91 44 91;k - 6 56 91 61 91;'
CLOAK = 'r 35 42 65 42 74 84 26 84;'
BODY = ('{0} - 8 37 46 28 60;{1} - 8 63 46 73 57;s o 74 58 4 4;{0} 37 40 63 40 66 74 34 74;{1} 50 40 63 40 66 74 50 74;'
        'k - 3.5 37 62 63 62;y o 50 62 2.6 2.6;s o 50 29 10.5 11.5;k o 46 30 1.3 1.8;k o 54 30 1.3 1.8;')
PLATES = '{2} o 36 43 7 5;{3} o 64 43 7 5;'
BLADES = ['T - 5 74 60 79 32;T o 80 29 5 7', 't - 2.6 75 90 75 16;{3} 71 19 79 19 75 3', 't - 2.6 75 90 75 8;{3} 75 12 88 7 90 18 88 28 75 23',
          '{3} - 4.5 75 52 80 16;y - 3 68 53 81 55', 'c - 5.5 75 52 81 8;{3} - 4 67 52 83 55']
SHIELDS = ['T o 27 63 11 11;t o 27 63 3.5 3.5', '{2} o 27 63 13 13;{0} o 27 63 10.5 10.5;{3} o 27 63 3.5 3.5'] + \
          ['{3} 12 48 40 48 40 68 26 82 12 68;{0} 15 51 37 51 37 67 26 78 15 67;{3} - 3 26 55 26 72;{3} - 3 19 61 33 61'] * 3
BOW = 'T - 3.4 70 26 79 40 82 57 79 74 70 88;c - 1 70 26 70 88;{3} - 1.8 56 57 92 57;{3} 90 53 98 57 90 61'
QUIVER = 't - 7 30 30 40 56;c - 2 27 20 30 28;c - 2 23 23 27 30;c - 2 31 19 33 27;'
HORSE = ('k - 4 16 56 9 66 10 78;t - 6 24 68 19 80 22 91;t - 6 64 68 70 80 66 91;T o 45 63 30 13;T - 6.5 30 70 31 91;'
         'T - 6.5 58 70 57 91;T - 13 68 58 78 40;T - 10 80 37 91 47;T 76 34 77 24 83 32;k - 3.5 74 33 64 51;k o 83 38 1.5 1.5;')
WHEEL = 't o {x} 80 12 12;K o {x} 80 8.5 8.5;T - 2 {x} 71 {x} 89;T - 2 {left} 80 {right} 80;y o {x} 80 3 3'
WAGON = 't - 7 12 72 88 72;' + ';'.join(WHEEL.format(x=x, left=x - 9, right=x + 9) for x in (28, 72))
ENGINES = ['T 14 48 86 48 82 70 18 70;t - 2 16 58 84 58;C o 36 42 14 10;c o 60 41 16 11',
           'T - 4 26 68 32 40;T - 4 74 68 68 40;t - 10 8 56 84 56;{3} o 88 56 8 8;{0} 14 44 50 20 86 44;{1} 50 20 86 44 50 44',
           'T - 6 46 70 50 46;t - 5 16 56 80 34;{0} - 4 56 16 70 30 74 44 70 62;c - 1.2 56 16 30 51 70 62;{3} 80 27 96 28 84 41',
           'T - 5 40 70 58 40 76 70;t - 5 66 66 24 22;{0} o 21 20 11 7;{3} o 22 13 8 8;{1} - 6 52 40 64 40',
           'T - 4 30 70 50 28 70 70;T - 3 38 54 62 54;t - 4.5 72 40 14 8;{0} 62 40 84 40 86 62 60 62;{3} o 73 51 5 5;'
           'c - 1.2 14 8 10 32;M o 10 36 6 6']
EARTH = 't o 50 80 44 13;'
TRAPS = [';'.join(f'k o {x} {y + 6} 12 4;M - 4 {x - 11} {y + 5} {x} {y} {x + 11} {y + 5};c {x - 3} {y} {x} {y - 26} {x + 3} {y}'
                  for x, y in ((50, 62), (26, 74), (72, 78))),
         ';'.join(f'T {x - 6} 82 {x - 6} 44 {x} 22 {x + 6} 44 {x + 6} 82;c {x - 5} 42 {x} 22 {x + 5} 42' for x in (22, 41, 60, 79)) +
         ';t - 6 12 64 88 64',
         'k - 3 22 50 50 24 78 50;K o 50 60 30 22;k 20 50 80 50 74 62 26 62;o o 50 48 28 7;Y o 42 46 6 3;y o 58 40 4 4;r 34 90 42 76 50 84 58 74 66 90',
         'k o 50 72 34 10;M - 4 14 72 22 44 38 30;M - 4 86 72 78 44 62 30;y o 50 72 9 4;' +
         ';'.join(f'c {50 + s * a} {y} {50 + s * (a - 15)} {y + 9} {50 + s * (a + 2)} {y + 11}' for s in (-1, 1) for a, y in ((32, 54), (27, 42), (17, 31))),
         'm o 30 68 20 17;m o 70 70 19 15;M o 50 48 22 20;c o 43 41 7 5;M o 24 62 7 5;y - 4 10 86 50 72 90 86']


def man(rank, held, behind='', legs=LEGS):
    return (CLOAK if rank > 2 and legs else '') + behind + legs + BODY + (PLATES if rank > 1 else '') + HATS[rank] + ';' + held


def raised(shapes, by):
    def shift(shape):
        letter, *words = shape.split()
        places = {'o': [2], '-': range(3, len(words), 2)}.get(words[0], range(1, len(words), 2))
        return ' '.join([letter] + [f'{float(w) - by:.1f}' if i in places else w for i, w in enumerate(words)])
    return ';'.join(map(shift, shapes.split(';')))


def troop(kind, level):
    """Two levels share a rank. The higher one carries a banner."""
    rank, higher = divmod(level - 1, 2)
    x, top, foot = {'Cavalry': (27, 27, 56), 'Chariot': (95, 5, 72), 'Trap': (93, 5, 80)}.get(kind, (22, 27, 90))  # a level is written at the upper left
    banner = (f'T - 2.4 {x} {foot} {x} {top};{BANNERS[rank]} {x} {top} {x - 18} {top} {x - 13} {top + 9} {x - 18} {top + 18} {x} {top + 18};'
              f'c o {x - 7} {top + 9} 3.4 3.4;y o {x} {top - 1} 2.6 2.6;')
    return banner * higher + figure(kind, rank)


def figure(kind, rank):
    def dyed(shapes):
        return shapes.format(*RANKS[rank])
    if kind == 'Infantry':
        return GROUND + dyed(man(rank, BLADES[rank] + ';' + SHIELDS[rank]))
    if kind == 'Archer':
        return GROUND + dyed(man(rank, BOW, QUIVER))
    if kind == 'Cavalry':
        rider = raised(scaled(dyed(man(rank, BLADES[rank], legs='')), .62), 14)
        return GROUND + HORSE + dyed('{0} 32 51 60 51 60 74 32 74;{3} - 2 32 73 60 73;' if rank else '') + 't - 6 48 52 50 70;' + rider
    if kind == 'Chariot':
        return GROUND + dyed(ENGINES[rank]) + ';' + WAGON
    return EARTH + TRAPS[rank]


ARROW = 'T - 4 {0} 76 {1} 36;c {2} 40 {1} 20 {3} 40'
FLAME = 'r 50 16 70 46 72 66 60 80 40 80 28 66 32 44 40 52;Y 50 44 61 64 56 77 44 77 39 64'
SKILLS = {
    'Charge': 'R 22 28 36 28 56 50 36 72 22 72 42 50;Y 46 28 60 28 80 50 60 72 46 72 66 50',
    'Flank': 'R - 8 28 76 28 46 40 34 60 34;R 58 20 80 34 58 48;c o 62 66 10 10',
    'Pursuit': 'M - 8 34 74 28 46 36 30 50 25 64 30 72 46 66 74',
    'ShieldWall': ';'.join(f'c {x} 32 {x + 26} 32 {x + 26} 58 {x + 13} 72 {x} 58;b {x + 3} 35 {x + 23} 35 {x + 23} 57 {x + 13} 68 {x + 3} 57'
                           for x in (17, 57, 37)),
    'Pikes': ';'.join(f't - 3 {x} 78 {x + 16} 36;M {x + 10} 36 {x + 23} 18 {x + 21} 40' for x in (24, 38, 52)),
    'LastStand': 'T - 4 34 82 34 20;r 36 22 76 26 64 38 76 50 36 52',
    'Volley': ';'.join(ARROW.format(50 + d // 2, 50 + d, 43 + d, 57 + d) for d in (-20, 0, 20)),
    'FireArrows': 'T - 4 24 76 56 44;' + raised(scaled(FLAME, .6), 10),
    'Marksmen': 'c o 50 50 29 29;r o 50 50 21 21;c o 50 50 13 13;r o 50 50 6 6',
    'Breach': 'C 22 76 22 30 46 30 40 46 50 56 42 76;c 56 76 62 56 52 44 58 30 78 30 78 76',
    'Trample': scaled(raised(WHEEL.format(x=50, left=41, right=59), 30), 2.4),
    'Baggage': 'T o 50 60 25 20;T 38 24 62 24 55 42 45 42;y - 4 42 40 58 40',
    'Spikes': ';'.join(f'M {x - 9} 72 {x} 26 {x + 9} 72' for x in (30, 50, 70)),
    'BoilingOil': 'o o 50 60 20 20;o 32 52 50 18 68 52;Y o 43 60 5 8',
    'Landslide': 'm o 36 64 15 13;M o 58 42 15 14;C o 67 68 9 8',
}
TOWER = '{c} {0} 88 {0} 30 {1} 30 {1} 88;' + ''.join(f'{{c}} {{{i}}} 32 {{{i}}} 22 {{{i + 1}}} 22 {{{i + 1}}} 32;' for i in (2, 4, 6))
WALLS = ('X o 50 89 48 5;C 20 88 20 46 80 46 80 88;' + ''.join(f'C {x} 48 {x} 39 {x + 6} 39 {x + 6} 48;' for x in (31, 42, 52, 63)) +
         ''.join(TOWER.format(x, x + 22, x, x + 5, x + 8.5, x + 13.5, x + 17, x + 22, c='c') + f'k - 4 {x + 11} 44 {x + 11} 52;'
                 for x in (5, 73)) +
         'm o 50 68 14 14;m 36 68 64 68 64 88 36 88;t o 50 69 11 11;t 39 69 61 69 61 88 39 88;k - 1 50 58 50 88;'
         't - 1.2 16 22 16 6;b 16 6 29 10 16 14;t - 1.2 84 22 84 6;b 84 6 97 10 84 14')


def flame(x, y, size):
    tongues = ((0, -2.4), (.45, -1), (.8, -1.5), (1.1, -.1), (.6, .9), (-.6, .9), (-1.1, -.2), (-.7, -1.3), (-.4, -.8))
    return ';'.join(c + ''.join(f' {x + dx * r:.1f} {y + size * .9 + (dy - .9) * r:.1f}' for dx, dy in tongues)
                    for c, r in (('r', size), ('y', size * .7), ('Y', size * .4)))


def main(art):
    def put(name, shapes, side):
        save(art / (name + '.png'), draw(shapes, side, side), side, side)
    for kind in ('Cavalry', 'Infantry', 'Archer', 'Chariot', 'Trap'):
        for level in range(1, 11):
            put(f'common/Soldier_{kind}{level}', troop(kind, level), 128)
            put(f'UI/Atlas/Soldier/{kind}/{kind}/Picture_{kind}{level}', troop(kind, level), 380)
    for name, shapes in SKILLS.items():
        put(f'common/Skill_{name}', WORK + shapes, 96)
    put('common/Picture_Walls', WALLS, 400)
    put('common/Picture_Flames', ';'.join(flame(*at) for at in ((14, 66, 7), (33, 40, 6), (66, 42, 8), (86, 26, 6), (76, 80, 6))), 400)


if __name__ == '__main__':
    main(Path(sys.argv[1]))

#!/usr/bin/env python3
"""Draws the small signs of the city: level badges, icons of work, tips, locks, name plates; and the banner of glory.

  tools/signs.py content/art/

A drawing is a list of shapes from back to front, in a field 100 units wide. Each has a colour letter and
  o x y rx ry       an ellipse
  - width x y ...   a line with round ends
  x y x y ...       a shape by its corners
"""
import math
import struct
import sys
import zlib
from pathlib import Path

COLOURS = {'k': 0x33405c, 'K': 0x465679, 'c': 0xf6f0e2, 'C': 0xd9cdb6, 'y': 0xe9b954, 'Y': 0xf6d88c, 'o': 0xc08a35,
           'g': 0x4f9d66, 'G': 0x7cc08c, 'r': 0xbb5c4c, 'R': 0xd98672, 'b': 0x4d78a8, 'B': 0x7aa5d2, 't': 0x86674a,
           'T': 0xb08d66, 'm': 0x7d8797, 'M': 0xb4bdca, 's': 0xe3b995, 'S': 0xc99a75, 'w': 0xffffff,
           'x': 0x1d2539, 'X': 0x1d2539}
CLEAR = {'x': .022, 'X': .2}  # how little they cover

DIGITS = ['5 0 1.5 2 0 8 1.5 14 5 16 8.5 14 10 8 8.5 2 5 0', '2.5 3 6 0 6 16',
          '.5 4 2 1 5 0 8.5 1.2 9.5 4.5 8 8 .5 16 10 16',
          '.5 1.8 4 0 8 1 9.3 4 8 7 4.5 7.7 8.3 9 10 12 8.3 15 4.5 16 .5 14.3', '7.5 16 7.5 0 0 11.5 10 11.5',
          '9 0 1.5 0 1 7 5 6 8.8 7.5 10 11 8.5 14.8 4.5 16 .5 14.5',
          '8.5 1 5.5 0 2.5 2 .5 6.5 0 11 1.5 14.8 5 16 8.5 14.8 10 11 8.5 7.5 5 6.3 1.5 7.8 .2 11', '0 0 10 0 4 16',
          '5 7.5 1.5 6 .7 3.6 2 1 5 0 8 1 9.3 3.6 8.5 6 5 7.5 1.2 9.2 0 12 1.5 15 5 16 8.5 15 10 12 8.8 9.2 5 7.5',
          '1.5 15 4.5 16 7.5 14 9.5 9.5 10 5 8.5 1.2 5 0 1.5 1.2 0 5 1.5 8.5 5 9.7 8.5 8.2 9.8 5']

WORK = 'k o 50 50 48 48;K o 50 48 43 43;'  # behind the icon of what goes on
BUBBLE = '{0} o 50 44 42 42;{0} 30 76 70 76 50 98;{1} o 50 42 37 37;{1} 36 74 64 74 50 90'
COINS = '{0} o 38 66 27 18;{1} o 38 61 27 18;{0} o 38 61 18 11;{0} o 63 46 27 18;{1} o 63 41 27 18;{0} o 63 41 18 11'
INGOTS = '{0} 8 78 18 54 46 54 54 78;{1} 18 54 24 48 50 48 46 54;{0} 50 78 58 54 84 54 94 78;{1} 58 54 62 48 80 48 84 54;' \
         '{0} 28 50 38 26 64 26 74 50;{1} 38 26 44 20 60 20 64 26'


def scaled(shapes, by):
    def word(w):
        return f'{50 + (float(w) - 50) * by:.1f}' if w.replace('.', '').isdigit() else w
    drawn = []
    for shape in shapes.split(';'):
        letter, *rest = shape.split()
        lengths = {'o': (3, 4), '-': (1,)}.get(rest[0], ())  # these have no place
        drawn.append(' '.join([letter] + [f'{float(w) * by:.1f}' if i in lengths else word(w) for i, w in enumerate(rest)]))
    return ';'.join(drawn)


def jagged(x, y, outer, inner):
    """The corners of a mane, or of a circle."""
    return ' '.join(f'{x + r * math.sin(n * math.pi / 14):.1f} {y - r * math.cos(n * math.pi / 14):.1f}' for n, r in enumerate((outer, inner) * 14))


SHEET = {  # by place, see TipType
    30: WORK + 'c 26 26 50 18 74 26 72 54 50 80 28 54;b 33 32 50 26 50 70 34 51;B 50 26 67 32 66 51 50 70',
    31: WORK + 'c - 10 32 74 26 56 28 36 50 24 72 36 74 56 68 74;k o 32 58 2.5 2.5;k o 36 38 2.5 2.5;k o 64 38 2.5 2.5;'
               'k o 68 58 2.5 2.5',
    32: WORK + 'T - 7 32 22 58 30 70 50 72 74;c - 3 32 22 72 74;c - 5 22 76 68 32;y 76 24 60 28 72 40',
    33: WORK + 'T o 50 50 32 32;K o 50 50 24 24;c - 5 50 24 50 76;c - 5 24 50 76 50;c - 5 32 32 68 68;'
               'c - 5 68 32 32 68;y o 50 50 8 8',
    34: WORK + 'T - 9 32 78 56 44;M 38 30 50 18 78 44 66 56;c 42 30 50 22 74 44 66 50',
    35: WORK + 'G 50 18 80 50 62 50 62 80 38 80 38 50 20 50;w 50 24 72 47 50 47',
    36: WORK + 'r 18 32 50 38 82 32 82 72 50 78 18 72;c 23 28 50 35 50 72 23 66;C 77 28 50 35 50 72 77 66',
    37: WORK + 'c 40 22 60 22 60 40 78 40 78 60 60 60 60 78 40 78 40 60 22 60 22 40 40 40;r 44 26 56 26 56 44 74 44 74 56 '
               '56 56 56 74 44 74 44 56 26 56 26 44 44 44',
    38: WORK + 'T - 8 30 78 62 36;Y - 9 38 22 56 26 70 38 78 58',
    39: 'o - 5 50 92 50 30;' + ''.join(f'{c} {x} {y} {x + d * 22} {y - 22} {x + d * 20} {y - 2} {x + d * 4} {y + 10};'
                                       for y in (80, 62, 44) for x, d, c in ((48, -1, 'y'), (52, 1, 'Y'))) +
        'Y 50 4 60 20 50 36 40 20',
    40: 'T - 24 28 70 70 62;t - 3 44 72 72 67;s o 28 70 11 12;S o 28 70 6 7;T - 24 34 44 76 36;t - 3 50 46 78 41;s o 34 44 11 12;S o 34 44 6 7',
    41: INGOTS.format('m', 'M'),
    42: COINS.format('m', 'M'),
    43: 't o 38 64 30 23;t o 63 44 30 23;' + COINS.format('o', 'Y'),
    44: 's - 17 20 62 46 46;S - 17 80 62 56 46;s - 9 42 42 62 50;s - 8 44 52 60 60;s - 8 40 60 54 68;'
        'b 4 56 22 44 34 66 14 80;r 96 56 78 44 66 66 86 80',
    45: 'r - 12 50 10 50 30;M 20 80 20 48 30 30 50 22 50 80;m 80 80 80 48 70 30 50 22 50 80;k 26 50 74 50 74 58 56 58 56 82 '
        '44 82 44 58 26 58',
    46: 's - 10 36 58 32 26;s - 10 46 50 44 14;s - 10 57 50 58 16;s - 10 67 58 70 28;s o 51 64 22 20;S - 10 26 76 14 54;'
        's - 12 26 74 46 74;b 34 80 70 80 72 98 32 98',
    47: 'r 16 44 50 44 50 90 16 90;R 50 44 84 44 84 90 50 90;R 10 30 50 30 50 46 10 46;r 50 30 90 30 90 46 50 46;'
        'Y 43 30 57 30 57 90 43 90;Y - 7 50 28 32 12 24 24 50 28;Y - 7 50 28 68 12 76 24 50 28',
    48: 'o 50 6 63 36 96 40 71 62 78 95 50 78 22 95 29 62 4 40 37 36;Y 50 18 59 42 84 45 65 61 70 84 50 71 30 84 35 61 16 45 '
        '41 42',
    49: BUBBLE.format('C', 'c'),
    50: BUBBLE.format('g', 'G') + ';g - 12 30 47 45 61 71 28;w - 10 30 43 45 57 71 24',
    51: BUBBLE.format('g', 'G'),
    52: 'o 10 82 6 30 30 50 50 14 70 50 94 30 90 82;Y 16 76 12 40 32 58 50 24 68 58 88 40 84 76;r o 50 62 7 7;c o 28 66 5 5;'
        'c o 72 66 5 5',
}
SCENE = {
    'Sign_Upgrade': 'g 50 4 94 50 68 50 68 94 32 94 32 50 6 50;G 50 14 80 45 63 45 63 88 37 88 37 45 20 45',
    'Sign_Lock': 'k - 13 30 50 30 28 38 16 50 12 62 16 70 28 70 50;M - 7 30 50 30 28 38 16 50 12 62 16 70 28 70 50;'
                 'o 14 44 86 44 86 92 14 92;y 20 49 50 49 50 87 20 87;Y 50 49 80 49 80 87 50 87;k o 50 63 7 7;k 46 64 54 64 '
                 '57 80 43 80',
    'Sign_GoldLock': WORK + 'o o 50 50 30 30;Y o 50 48 30 30;o o 50 48 21 21;Y 50 32 62 48 50 64 38 48',
    'Sign_Name': 'k - 19 10 10 90 10;K - 16.5 10 10 90 10',
    'Sign_BarBack': 'k - 18 9 9 91 9;K - 13 9 9 91 9',
    'Sign_Bar': 'g - 13 6.5 6.5 93.5 6.5;G - 6 6.5 5 93.5 5',
}
# Flies over the city, to the right.
WINGS = {'Glide': ((62, 46), (48, 16), (26, 8), (30, 24), (18, 26), (27, 37), (20, 42), (40, 47)),
         'Fly': ((64, 46), (62, 8), (46, 0), (47, 17), (34, 13), (36, 30), (26, 32), (40, 47))}
DRAGON = ('r - 4 10 50 34 50;r 14 50 3 43 7 50 3 57;R o 50 50 21 6.5;R - 7 66 50 80 50;R o 85 50 8 5.5;'
          'c - 2 82 46 74 42;c - 2 82 54 74 58;c - 1.6 34 50 64 50')
for pose, wing in WINGS.items():
    sides = [' '.join(f'{x} {50 + side * (50 - y)}' for x, y in wing) for side in (-1, 1)]
    SCENE[f'Dragon_{pose}'] = f'r {sides[0]};r {sides[1]};' + DRAGON
# Behind the window of glory: a banner on a wall.
BANNER = ('{0} 0 0 100 0 100 141 0 141;{1} 3 3 97 3 97 138 3 138;{0} 6 6 94 6 94 135 6 135;'
          '{2} 24 0 76 0 76 50 50 62 24 50;{3} 27 0 73 0 73 48 50 58.5 27 48')
GLORY = {'RY_Beijing01': BANNER.format('k', 'K', 'o', 'b'), 'RY_Beijing02': BANNER.format('k', 'o', 'Y', 'r')}
RING = {  # buttons under a building; Ring_Button lies behind each
    'Ring_Button': 'k o 50 50 49 49;c o 50 50 47 47;K o 50 50 43.5 43.5',
    # Behind a ring that goes around something: its middle stays clear.
    'Ring_Halo': ';'.join(f'x - {width} ' + jagged(50, 50, 31, 31) + ' 50 19' for width in range(8, 38, 2)),
    'Ring_Title': 'k - 19 10 10 90 10;K - 16.5 10 10 90 10',
    'Ring_Shade': ';'.join(f'x o 50 21 {r:.1f} {r * .42:.1f}' for r in range(22, 51, 2)),
    'Button_Details': 'c o 50 26 7 7;c 42 42 57 42 57 72 64 72 64 80 38 80 38 72 45 72 45 50 42 50',
    'Button_Upgrade': SHEET[35].removeprefix(WORK),
    'Button_Hourglass': 'T - 6 30 20 70 20;T - 6 30 80 70 80;c 34 24 66 24 52 50 66 76 34 76 48 50;y 40 32 60 32 50 48;'
                        'y 36 74 64 74 50 60',
    'Button_Gold': scaled(SHEET[43], .62),
    'Button_Train': 'M - 7 28 26 64 68;T - 6 54 74 70 58;T - 8 66 70 74 78;M - 7 72 26 36 68;T - 6 46 74 30 58;T - 8 34 70 26 78',
    'Button_Heal': SHEET[37].removeprefix(WORK),
    'Button_Shield': SHEET[30].removeprefix(WORK),
    'Button_Research': SHEET[36].removeprefix(WORK),
    'Button_Forge': SHEET[34].removeprefix(WORK),
    'Button_Lion': f'o {jagged(50, 51, 37, 28)};Y o 35 33 6 6;Y o 65 33 6 6;Y o 50 52 21 21;k o 42 47 3 3;k o 58 47 3 3;k 44 56 56 56 50 62;'
                   'k - 3 50 60 50 66',
    'Button_Garrison': scaled(SHEET[45], .66),
    'Button_Trade': 'G 24 34 58 34 58 24 78 39 58 54 58 44 24 44;Y 76 58 42 58 42 48 22 63 42 78 42 68 76 68',
    'Button_Watch': 'c 16 50 32 34 50 28 68 34 84 50 68 66 50 72 32 66;b o 50 50 15 15;k o 50 50 7 7;c o 55 45 3 3',
    'Button_Tasks': 'C 28 20 72 20 72 82 28 82;c 31 23 69 23 69 79 31 79;g - 4 36 36 40 40 46 32;g - 4 36 52 40 56 46 48;'
                    'm - 4 51 37 63 37;m - 4 51 53 63 53;m - 4 38 68 63 68',
    'Button_Wish': scaled(SHEET[48], .64),
    'Button_Worker': 's o 50 46 15 17;y 30 42 32 30 42 22 58 22 68 30 70 42;o - 4 27 42 73 42;b 26 82 30 66 50 60 70 66 74 82',
    'Button_Boost': 'Y 56 14 26 54 46 54 40 86 74 42 52 42',
    'Button_Harvest': scaled(SHEET[39], .66),
    'Button_City': 'C 24 80 24 44 32 44 32 36 38 36 38 44 44 44 44 28 50 28 50 80;c 76 80 76 44 68 44 68 36 62 36 62 44 56 44 56 28 50 28 '
                   '50 80;k 44 80 44 66 50 60 56 66 56 80',
    'Button_Gain': 'g 24 78 24 58 36 58 36 78;G 44 78 44 44 56 44 56 78;Y 64 78 64 30 76 30 76 78;c - 4 24 42 46 26 64 18',
    'Button_Stores': 't 22 44 78 44 78 80 22 80;T 22 40 28 24 72 24 78 40;y 44 38 56 38 56 54 44 54;k o 50 46 3 3',
    'Button_Enter': 'T 34 82 34 32 50 18 66 32 66 82;k 40 82 40 36 50 27 60 36 60 82;c - 6 14 56 44 56;c 42 44 56 56 42 68',
    'Button_Steward': ';'.join(f'M - 11 50 50 {50 + 30 * math.sin(a):.1f} {50 + 30 * math.cos(a):.1f}'
                               for a in (n * math.pi / 4 for n in range(8))) + ';M o 50 50 23 23;K o 50 50 10 10',
    'Button_Tavern': 'c - 6 64 42 78 42 78 64 64 64;y 30 34 66 34 64 80 32 80;c o 38 32 10 8;c o 50 28 11 9;c o 60 33 9 8',
    'Button_Key': 'y o 34 40 17 17;K o 34 40 8 8;y - 8 46 50 76 76;y - 7 66 66 74 58;y - 7 74 74 82 66',
    'Button_Star': scaled(SHEET[52], .64),
    'Button_Glory': 'Y o 50 42 16 16;o o 50 42 10 10;r 38 52 50 60 44 84 36 76 26 78;R 62 52 50 60 56 84 64 76 74 78',
}

def person(coat, shade, hat, hold='', legs='t'):
    """Seen from the front and from behind."""
    body = (f'X o 50 93 22 5;{legs} - 9 44 74 44 89;{legs} - 9 56 74 56 89;{coat} - 9 37 50 30 65;{shade} - 9 63 50 70 65;'
            f'{coat} 36 43 64 43 70 80 30 80;{shade} 50 43 64 43 70 80 50 80;s o 50 31 13 14;')
    return [body + 'k o 45 33 1.7 2.2;k o 55 33 1.7 2.2;' + hat + ';' + hold, hold + body + 't o 50 30 13.5 14;' + hat]


HELMET = 'm o 50 26 15 13;M 50 13 64 24 65 28 50 28;m - 4 34 28 66 28'
CAP = 'y o 50 23 13 9;o - 5 30 27 70 27'
SPEAR = 't - 3 76 14 76 90;M 71 18 81 18 76 2;'
SACK = 'T o 50 52 24 17;t - 4 40 38 60 38;'
BOW = 'T - 4 74 34 84 50 84 62 74 78;c - 1.5 74 34 74 78;'
SHIELD = 'c 14 50 40 50 40 70 27 82 14 70;b 18 54 36 54 36 69 27 77 18 69;'


def ridden(rider, mount):
    """The rider's upper half over what carries him."""
    return [mount + ';' + scaled(shapes.split(';', 3)[3].strip(';'), .72).replace(';;', ';') for shapes in rider]


HORSE = 'X o 50 94 28 5;t - 8 38 66 38 92;t - 8 62 66 62 92;T o 50 68 20 20;t - 6 44 74 44 93;t - 6 56 74 56 93'
HEAD = ';t 40 54 44 46 47 56;t 60 54 56 46 53 56;T o 50 62 9 11;S o 50 76 7 7;k o 45 60 1.6 2;k o 55 60 1.6 2;k - 2 50 50 50 60'
CART = 'X o 50 94 40 5;t - 6 16 76 84 76;T 26 56 74 56 70 84 30 84;t 50 56 74 56 70 84 50 84;' + \
       ';'.join(f't o {x} 76 10 17;K o {x} 76 6 12;T o {x} 76 3 5' for x in (14, 86))
WALKERS = {  # and the same from behind
    'Villager': person('r', 'R', CAP),
    'PatrolMan': person('b', 'B', HELMET, SPEAR),
    'DepotWorker': [SACK + (carrier := person('g', 'G', CAP))[0], carrier[1] + ';' + SACK],
    'Infantry': person('b', 'B', HELMET, SHIELD, 'm'),
    'Archer': person('g', 'G', 'g o 50 25 14 11;G 50 14 63 22 64 28 50 27', BOW),
    'Cavalry': [(rider := ridden(person('r', 'R', HELMET), HORSE))[0] + HEAD, rider[1] + ';t - 5 50 66 50 86'],
    'Chariot': ridden(person('o', 'y', HELMET), CART),
}
LIONS_BODY = 'X o 50 92 36 6;y - 5 74 84 88 80 90 62;{0} o 90 58 6 8;Y o 50 72 25 20;y 50 56 74 66 76 84 50 92;Y - 12 38 74 38 88;y - 12 62 74 62 88;'
LIONS_MANE = (f"{{0}} {jagged(50, 39, 37, 29)};{{1}} {jagged(50, 39, 26, 30)};y o 34 22 6 6;y o 66 22 6 6;o o 34 22 3 3;o o 66 22 3 3;"
              'Y o 50 40 21 20;c o 50 50 12 9')
LION = LIONS_BODY + LIONS_MANE
EYES = 'k o 41 36 2.6 3.4;k o 59 36 2.6 3.4;k 45 43 55 43 50 48;'
FACES = {
    'Idel': EYES + 'k - 1.6 50 47 50 51 47 53.4 44 53 42 50.6;k - 1.6 50 51 53 53.4 56 53 58 50.6',
    'Leisure': 'k - 2 37 37 41 39 45 37;k - 2 55 37 59 39 63 37;k 45 43 55 43 50 48;k - 2 44 52 50 54 56 52',
    'Jump': EYES + 'r o 50 54 5 4',
    'Attack': EYES + 'k - 2.4 36 30 45 33;k - 2.4 64 30 55 33;k o 50 54 8 5;w 44 51 48 51 46 55;w 52 51 56 51 54 55',
    'Roar': 'k - 2.4 36 32 45 36;k - 2.4 64 32 55 36;k 45 42 55 42 50 46;k o 50 55 10 9;r o 50 59 6 4;w 43 49 47 49 45 54;'
            'w 53 49 57 49 55 54',
}
HAIR = ['t', 'k', 'o', 'm', 'y', 'r']
LORDS = [f'{WORK}{coat} 20 88 28 68 72 68 80 88;{hair} o 50 42 22 24;s o 50 47 16 19;k o 44 46 2 2.6;k o 56 46 2 2.6;'
         f'{hair} 32 40 38 24 62 24 68 40 56 34 44 36;' + ('Y 36 24 32 10 42 18 50 6 58 18 68 10 64 24' if n % 2 else
                                                         f'{hair} 36 54 64 54 60 70 50 76 40 70;S - 3 45 60 55 60')
         for n, (hair, coat) in enumerate(zip(HAIR, 'rbgotB'))]

SIZES = {'Ring_Title': (300, 60), 'Ring_Shade': (300, 126), 'Ring_Halo': (192, 192), 'Sign_Name': (340, 68), 'Sign_BarBack': (220, 40),
         'Sign_Bar': (208, 27), **dict.fromkeys(GLORY, (320, 450)),
         **dict.fromkeys([f'Dragon_{pose}' for pose in WINGS], (192, 192)),
         **dict.fromkeys([f'Lion_{name}' for name in [*FACES, 'Brave', 'Calm', 'Playful']], (320, 320))}


def level(number):
    digits = str(number)
    scale, step = (3.1, 46) if len(digits) == 1 else (2.3, 31)
    left = 50 - step * (len(digits) - 1) / 2 - 5 * scale
    drawn = 'c 50 2 94 14 90 66 50 98 10 66 6 14;k 50 8 88 18 84 63 50 91 16 63 12 18;K 50 8 88 18 84 63 50 91'
    for i, digit in enumerate(digits):
        points = [float(v) * scale for v in DIGITS[int(digit)].split()]
        placed = [f'{v + (47 - 8 * scale if odd else left + i * step):.1f}'
                  for v, odd in zip(points, [0, 1] * len(points))]
        drawn += f';w - {3.1 * scale:.1f} ' + ' '.join(placed)
    return drawn


def to_segment(x, y, ax, ay, bx, by):
    dx, dy = bx - ax, by - ay
    along = max(0, min(1, ((x - ax) * dx + (y - ay) * dy) / (dx * dx + dy * dy or 1)))
    return math.hypot(x - ax - along * dx, y - ay - along * dy)


def outline(words):
    """How far outside a point lies, and the shape's bounds."""
    if words[0] == 'o':
        mx, my, rx, ry = map(float, words[1:])
        return lambda x, y: (math.hypot((x - mx) / rx, (y - my) / ry) - 1) * min(rx, ry), (mx - rx, my - ry, mx + rx, my + ry)
    width = float(words[1]) / 2 if words[0] == '-' else 0
    v = [float(word) for word in words[2 if width else 0:]]
    points = list(zip(v[::2], v[1::2]))
    bounds = min(v[::2]) - width, min(v[1::2]) - width, max(v[::2]) + width, max(v[1::2]) + width
    if width:
        edges = list(zip(points, points[1:]))
        return lambda x, y: min(to_segment(x, y, *a, *b) for a, b in edges) - width, bounds
    edges = list(zip(points, points[1:] + points[:1]))

    def distance(x, y):
        inside = False
        for (ax, ay), (bx, by) in edges:
            if (ay > y) != (by > y) and x < (bx - ax) * (y - ay) / (by - ay) + ax:
                inside = not inside
        return min(to_segment(x, y, *a, *b) for a, b in edges) * (-1 if inside else 1)
    return distance, bounds


def draw(shapes, width, height):
    pixels = [[0.0] * 4] * (width * height)  # colours times their alpha
    unit = 100 / width
    for shape in filter(str.strip, shapes.split(';')):
        letter, *words = shape.split()
        distance, (left, top, right, bottom) = outline(words)
        colour = [COLOURS[letter] >> shift & 255 for shift in (16, 8, 0)] + [255]
        for row in range(max(0, int(top / unit) - 1), min(height, int(bottom / unit) + 2)):
            column, end = max(0, int(left / unit) - 1), min(width, int(right / unit) + 2)
            while column < end:
                outside = distance((column + .5) * unit, (row + .5) * unit) / unit
                alike = min(end - column, max(1, int(abs(outside) - .5)))  # far from the edge, the next pixels are the same
                cover = max(0, min(1, 0.5 - outside)) * CLEAR.get(letter, 1)
                for at in range(row * width + column, row * width + column + alike) if cover else ():
                    pixels[at] = colour if cover == 1 else [was * (1 - cover) + now * cover for was, now in zip(pixels[at], colour)]
                column += alike
    return pixels


def save(file, pixels, width, height):
    rows = bytearray()
    for row in range(height):
        rows += b'\0'
        for r, g, b, a in pixels[row * width:(row + 1) * width]:
            rows += bytes(round(min(255, v * 255 / a)) if a else 0 for v in (r, g, b)) + bytes([round(a)])

    def chunk(name, data):
        return struct.pack('>I', len(data)) + name + data + struct.pack('>I', zlib.crc32(name + data))
    file.parent.mkdir(parents=True, exist_ok=True)
    file.write_bytes(b'\x89PNG\r\n\x1a\n' + chunk(b'IHDR', struct.pack('>IIBBBBB', width, height, 8, 6, 0, 0, 0)) +
                     chunk(b'IDAT', zlib.compress(rows, 9)) + chunk(b'IEND', b''))


def main(art):
    pictures = {f'Prefabs/Scene/City/HUD/CityBuildHUD/{n}': shapes
                for n, shapes in {**{n - 1: level(n) for n in range(1, 31)}, **SHEET}.items()}
    pictures.update({f'scene/{name}': shapes for name, shapes in SCENE.items()})
    pictures.update({f'Textures/BuildGlory/{name}': shapes for name, shapes in GLORY.items()})
    pictures.update({f'city/{name}': shapes for name, shapes in RING.items()})
    pictures.update({f'Prefabs/Scene/City/Nav/LordIcon/{n}': shapes for n, shapes in enumerate(LORDS, 1)})
    pictures.update({f'scene/Lion_{name}': shapes for name, shapes in FACES.items()})
    pictures.update({f'Walkers/{name}/{side}': shapes for name, both in WALKERS.items()
                     for side, shapes in zip(('Front', 'Back'), both)})
    pictures.update({f'Textures/Lion/Lion_{name}': LION.format(*mane)
                     for name, mane in {'Brave': 'tT', 'Calm': 'mM', 'Playful': 'or'}.items()})
    for name, shapes in pictures.items():
        size = SIZES.get(name.rpartition('/')[2], (96, 96))
        save(art / (name + '.png'), draw(shapes, *size), *size)


if __name__ == '__main__':
    main(Path(sys.argv[1]))

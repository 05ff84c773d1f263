#!/usr/bin/env python3
"""Draws what stands on the kingdom's map, its marks, and the icons of its menu, in the shapes of signs.py.

  tools/kingdom.py content/art/

A building is put together from solids on its square of ground: u runs to the lower right and v to the lower left, both
from -50 to 50, and h is the height. Solids are listed from back to front.
"""
import math
import sys
from pathlib import Path

import signs
from signs import RING, SHEET, WORK, scaled

signs.COLOURS.update(stone=0xe4dcc8, stoneDark=0xb5ab95, soil=0xa3825a, soilDark=0x84663f, yard=0xc2b488, grass=0x93a862,
                     leaf=0x3f7d4e, leafLight=0x5c9c62, magic=0x8a62c9, magicLight=0xc3a5f2, rust=0x8c5a48,
                     fire=0xf08a3c, glow=0x9fdcff, veil=0x9fdcff, cell=0xffffff, night=0x10141f, water=0x4f8db8, shallow=0x74aed2)
signs.CLEAR.update(veil=.22, cell=.3)

# lit side, shaded side, top
STONE, WOOD, PLASTER, ROCK = ('stone', 'stoneDark', 'c'), ('T', 't', 'S'), ('c', 'C', 'w'), ('M', 'm', 'M')
RED, BLUE, GREEN, GOLD, THATCH = ('R', 'r'), ('B', 'b'), ('G', 'g'), ('Y', 'o'), ('y', 'o')


def at(u, v, h=0):
    return 50 + (u - v) / 2, 72 + (u + v) / 4 - h


def shape(colour, *points):
    return colour + ''.join(f' {x:.1f} {y:.1f}' for x, y in points) + ';'


def line(colour, width, *points):
    return shape(f'{colour} - {width}', *points)


def disc(colour, point, rx, ry=None):
    return f'{colour} o {point[0]:.1f} {point[1]:.1f} {rx:.1f} {ry or rx:.1f};'


def flat(colour, u, v, du, dv, h=0):
    return shape(colour, at(u - du, v - dv, h), at(u + du, v - dv, h), at(u + du, v + dv, h), at(u - du, v + dv, h))


def plot(colour, rim, size=46):
    return flat(rim, 2, 2, size, size) + flat(colour, 0, 0, size, size)


def box(paint, u, v, du, dv, top, base=0):
    left, front, right = (u - du, v + dv), (u + du, v + dv), (u + du, v - dv)
    return (shape(paint[1], at(*left, base), at(*front, base), at(*right, base), at(*right, top), at(*left, top)) +
            shape(paint[0], at(*left, base), at(*front, base), at(*front, top), at(*left, top)) +
            flat(paint[2], u, v, du, dv, top))


def pyramid(paint, u, v, d, base, top):
    left, front, right, tip = at(u - d, v + d, base), at(u + d, v + d, base), at(u + d, v - d, base), at(u, v, top)
    return shape(paint[1], left, front, right, tip) + shape(paint[0], left, front, tip)


def opening(u, v, half, base, top, colour='k'):
    """A door or a window in a wall that faces the lower left."""
    return shape(colour, at(u - half, v, base), at(u + half, v, base), at(u + half, v, top - 1.2), at(u, v, top),
                 at(u - half, v, top - 1.2))


def house(walls, roof, u, v, du, dv, height):
    ridge = height + dv * .7
    back, front = at(u - du - 2, v, ridge), at(u + du + 2, v, ridge)
    return (box(walls, u, v, du, dv, height) + opening(u, v + dv, 3, 0, height * .75) +
            shape(roof[1], back, front, at(u + du + 2, v - dv - 2, height), at(u - du - 2, v - dv - 2, height)) +
            shape(walls[1], at(u + du, v + dv, height), at(u + du, v - dv, height), at(u + du, v, ridge)) +
            shape(roof[0], back, front, at(u + du + 2, v + dv + 2, height - 1), at(u - du - 2, v + dv + 2, height - 1)))


def pennant(colour, u, v, h, length=8):
    x, y = at(u, v, h)
    return line('t', length / 9, (x, y), (x, y - length)) + \
        shape(colour, (x, y - length), (x + length * .9, y - length * .75), (x, y - length * .5))


def merlons(paint, u, v, d, h):
    return ''.join(box(paint, u + i * d * .72, v + j * d * .72, d * .28, d * .28, h + d / 4, h)
                   for i, j in ((-1, -1), (1, -1), (-1, 1), (1, 1)))


def tower(roof, u, v, d, height, paint=STONE, flag=None):
    drawn = box(paint, u, v, d, d, height) + opening(u, v + d, d / 4, height * .6, height * .82)
    if not roof:
        drawn += box(paint, u, v, d * 1.15, d * 1.15, height + 2, height - 1) + merlons(paint, u, v, d * 1.15, height + 2)
        return drawn + (pennant(flag, u, v, height + 2, 12) if flag else '')
    tip = height + d * 1.5 + 2
    return drawn + pyramid(roof, u, v, d * 1.25, height, tip) + (pennant(flag, u, v, tip - 1) if flag else '')


def walled(inside, height, corner, paint=STONE, reach=34):
    """Four walls with a gate around what is inside; corner(u, v) gives what stands where they meet."""
    def wall(u, v, du, dv):
        steps = range(-reach + 10, reach - 5, 8)
        return box(paint, u, v, du, dv, height) + ''.join(
            box(paint, u + s * (du > dv), v + s * (dv > du), 2.2, 2.2, height + 1.6, height) for s in steps)
    return (plot('yard', 'soil') + corner(-reach, -reach) + wall(0, -reach, reach, 2.5) + wall(-reach, 0, 2.5, reach) +
            corner(reach, -reach) + corner(-reach, reach) + inside + wall(reach, 0, 2.5, reach - 7) +
            wall(0, reach, reach - 7, 2.5) + box(paint, 0, reach + 1, 9, 4, height + 3) +
            opening(0, reach + 5, 5, 0, height + 1) + corner(reach, reach))


def castle(grade):
    if grade == 1:
        return walled(tower(THATCH, -12, -12, 10, 22, WOOD, 'r') + house(PLASTER, THATCH, 12, -14, 9, 8, 9) +
                      house(PLASTER, THATCH, -10, 14, 11, 8, 9), 6, lambda u, v: tower(None, u, v, 6, 9, WOOD), WOOD)
    roof = (RED, RED, BLUE, GOLD)[grade - 2]
    inside = ''.join(tower(roof, u, v, 6, 14 + 4 * grade) for u, v in ((6, -24), (-24, 6)) if grade > 3)
    inside += tower(roof, -8, -8, 10 + grade / 2, 14 + 4.5 * grade, flag='b' if roof == RED else 'r')
    inside += house(PLASTER, roof, 16, -8, 8, 8, 8 + grade) + house(PLASTER, roof, -6, 17, 10, 7, 8 + grade)
    return walled(inside, 5 + grade, lambda u, v: tower(roof if grade > 2 else None, u, v, 6.5, 8 + 2 * grade))


def union_castle(grade):
    inside = box(ROCK, -4, -4, 21, 21, 12 + 3 * grade) + merlons(ROCK, -4, -4, 21, 12 + 3 * grade)
    inside += ''.join(opening(u, 17, 3, 5, 10 + 3 * grade, 'g') for u in (-16, -4, 8))
    inside += box(STONE, -4, -4, 9, 9, 24 + 5 * grade, 12 + 3 * grade) + pyramid(GREEN, -4, -4, 12, 24 + 5 * grade, 38 + 6 * grade)
    return walled(inside + pennant('Y', -4, -4, 37 + 6 * grade, 10), 7,
                  lambda u, v: tower(GREEN if grade > 1 else None, u, v, 7, 9 + 3 * grade, ROCK), ROCK)


def ruin(size, height):
    stumps = ((-1, -1, 1), (1, -1, .55), (-1, 1, .7), (0, 0, .85), (1, 1, .3))
    return plot('soil', 'soilDark') + ''.join(box(ROCK, i * size, j * size, size * .45, size * .45, height * part)
                                              for i, j, part in stumps) + rock(26, 30, 5) + rock(36, -8, 6) + rock(-6, 36, 4)


def tree(u, v, size):
    x, y = at(u, v)
    drawn = line('t', size / 5, (x, y), (x, y - size / 2))
    for foot, half in ((.3, .55), (.8, .42)):
        tip, base = (x, y - size * (foot + .95)), y - size * foot
        drawn += shape('leaf', (x - size * half, base), (x + size * half, base), tip)
        drawn += shape('leafLight', (x - size * half, base), (x, base), tip)
    return drawn


def rock(u, v, size, paint=ROCK):
    x, y = at(u, v)
    points = [(x + dx * size, y + dy * size) for dx, dy in ((-1, 0), (-.7, -.8), (-.1, -1.3), (.6, -.9), (1, 0), (.15, .35))]
    return shape(paint[1], *points) + shape(paint[0], *points[:3], points[5])


def crops(u0, u1, v0, v1, step, height):
    drawn = flat('soilDark', (u0 + u1) / 2, (v0 + v1) / 2, (u1 - u0) / 2 + 4, (v1 - v0) / 2 + 4)
    for v in range(v0, v1 + 1, step):
        drawn += line('o', height, at(u0, v, 1), at(u1, v, 1)) + line('Y', height * .7, at(u0, v, 2.5), at(u1, v, 2.5))
    return drawn


def logs(u, v, width):
    return ''.join(line('t', width, at(u - 14, v + dv * width, h * width), at(u + 10, v + dv * width, h * width)) +
                   disc('S', at(u + 10, v + dv * width, h * width), width * .42)
                   for dv, h in ((-1, .4), (1, .4), (0, 1.2)))


def mine(paint, ore, size=1):
    x, y = at(0, 4)
    mouth = [(x - 11 * size, y + 1), (x - 10 * size, y - 15 * size), (x + 2 * size, y - 12 * size), (x + 2 * size, y + 6)]
    return (rock(-8, -34, 20 * size, paint) + rock(-10, -6, 30 * size, paint) + shape('k', *mouth) + line('T', 3 * size, *mouth) +
            rock(30, -8, 8 * size, ore) + rock(8, 36, 6 * size, ore) + rock(32, 24, 7 * size, ore))


def tent(paint, u, v, d, flag=None):
    return (pyramid(paint, u, v, d, 0, d * 1.35) + shape('k', at(u - d / 3, v + d), at(u + d / 3, v + d), at(u, v + d / 2, d * .66)) +
            (pennant(flag, u, v, d * 1.3, d * .55) if flag else ''))


def crystal(paint, u, v, size, base=0):
    x, y = at(u, v, base)
    left, tip, right = (x - size * .33, y - size * .85), (x, y - size * 1.4), (x + size * .33, y - size * .85)
    return shape(paint[1], (x - size * .16, y), left, tip, right, (x + size * .16, y)) + \
        shape(paint[0], (x - size * .16, y), left, tip, (x, y + size * .06))


def magic_mine(paint, size):
    drawn = plot('m', 'K') + box(ROCK, 0, 0, 26, 26, 5) + flat('K', 0, 0, 20, 20, 5)
    pillars = [box(STONE, u, v, 4, 4, 16) + pyramid(paint or ROCK, u, v, 4, 16, 22) for u, v in ((-34, -34), (34, -34), (-34, 34), (34, 34))]
    crystals = crystal(paint, 8, -12, size * .6, 5) + crystal(paint, 0, 0, size, 5) + crystal(paint, -6, 14, size * .5, 5) if size else ''
    return drawn + ''.join(pillars[:3]) + crystals + pillars[3]


def wolf(fur, dark, mouth=''):
    return (f'{dark} - 6 76 52 88 44 92 34;{dark} - 5 40 62 38 78;{dark} - 5 68 62 74 70 72 78;{fur} o 56 56 23 11;'
            f'{fur} - 6 46 62 46 81;{fur} - 6 64 60 66 70 63 81;{fur} o 38 52 13 14;{dark} 30 38 33 22 40 36;{fur} o 29 42 11 10;'
            f'{fur} 22 36 23 20 31 34;{fur} 24 38 8 45 9 50 26 51;c 30 52 42 56 36 66;k o 9 46 2.4 2.2;Y o 23 40 2.2 1.6;{mouth}')


def moved(shapes, dx, dy, by):
    def place(drawn):
        colour, *words = drawn.split()
        mark = words.pop(0) if words[0] in 'o-' else ''
        lengths = {'o': (2, 3), '-': (0,)}.get(mark, ())
        return ' '.join([colour, mark] + [f'{float(w) * by + (0 if i in lengths else (dx, dy)[(i + (mark == "-")) % 2]):.1f}'
                                          for i, w in enumerate(words)])
    return ''.join(place(drawn) + ';' for drawn in shapes.split(';') if drawn.strip())


def pack(mouth=''):
    return moved(wolf('m', 'K', mouth), 36, 18, .6) + moved(wolf('M', 'm', mouth), 4, 22, .76)


def camp(flame):
    stakes = ''.join(line('t', 3.5, at(u, v), at(u, v, 13)) for s in range(-40, 41, 10) for u, v in ((s, -40), (-40, s)))
    x, y = at(24, 24)
    return (plot('soil', 'soilDark') + stakes + tent(('T', 't'), 14, -18, 17) + tent(RED, -14, 8, 23, 'k') +
            line('t', 2.5, (x - 6, y + 2), (x + 6, y - 1)) + line('t', 2.5, (x - 6, y - 1), (x + 6, y + 2)) +
            shape('fire', (x - 5, y), (x, y - flame), (x + 5, y)) + shape('Y', (x - 2, y), (x, y - flame / 2), (x + 2, y)))


def resource_tower(roof, emblem):
    x, y = at(0, 0, 27)
    return (plot('yard', 'soil') + tower(roof, -30, -30, 6, 12) + tower(roof, 30, -30, 6, 12) + tower(roof, -30, 30, 6, 12) +
            box(STONE, 0, 0, 26, 26, 6) + box(STONE, 0, 0, 16, 16, 20, 6) + opening(0, 16, 5, 6, 17) +
            box(STONE, 0, 0, 12, 12, 44, 20) + pyramid(roof, 0, 0, 17, 44, 68) + disc('k', (x, y), 9) +
            moved(emblem, x - 7, y - 7, .14) + tower(roof, 30, 30, 6, 12))


def throne():
    inside = box(PLASTER, -2, -2, 25, 25, 5) + tower(GOLD, 16, -20, 4, 30, PLASTER) + tower(GOLD, -20, 16, 4, 30, PLASTER)
    inside += box(PLASTER, -2, -2, 16, 16, 22, 5) + ''.join(opening(u, 14, 2, 8, 18, 'r') for u in (-12, -2, 8))
    inside += pyramid(GOLD, -2, -2, 18, 22, 34) + box(PLASTER, -2, -2, 7, 7, 42, 28) + opening(-2, 5, 2, 33, 39)
    inside += pyramid(GOLD, -2, -2, 9, 42, 60) + pennant('r', -2, -2, 59) + tower(GOLD, 18, 18, 4, 18, PLASTER)
    return walled(inside, 7, lambda u, v: tower(RED, u, v, 5, 15, PLASTER, 'Y'), PLASTER, 38)


IRON, SILVER = ('K', 'k'), ('w', 'M')
HILL, PALE_HILL = ('R', 'rust'), ROCK
MAGIC, DULL = ('magicLight', 'magic'), ('M', 'm')
WORKS = house(PLASTER, GREEN, -24, 26, 13, 10, 13)
BUILDINGS = {  # by the tiles along a side
    1: {'Field_Food': plot('soil', 'soilDark') + house(PLASTER, THATCH, -12, -26, 16, 12, 15) + crops(-34, 34, 4, 36, 16, 6),
        'Field_Wood': plot('grass', 'soilDark') + tree(-24, -24, 27) + tree(16, -26, 22) + tree(-26, 18, 23) + logs(18, 20, 7),
        'Field_Iron': plot('soil', 'soilDark') + mine(HILL, IRON),
        'Field_Silver': plot('soil', 'soilDark') + mine(PALE_HILL, SILVER),
        'Monster_Wolves': pack(), 'Monster_WolvesBite': pack('r 9 50 22 49 12 57;w 12 50 15 50 13 54'),
        'Monster_Camp': camp(12), 'Monster_CampAlarm': camp(22),
        'Tent': disc('X', at(2, 2), 36, 16) + tent(PLASTER, 0, 0, 28, 'b'),
        'UnionTower': plot('yard', 'soil', 36) + tower(GREEN, 0, 0, 16, 34, ROCK, 'Y'),
        'UnionTowerRuin': ruin(13, 26),
        'ThroneGuard': plot('yard', 'soil', 36) + tower(None, 0, 0, 17, 38, PLASTER, 'r')},
    2: {**{f'Castle{grade}': castle(grade) for grade in range(1, 6)},
        **{f'UnionCastle{grade}': union_castle(grade) for grade in (1, 2, 3)},
        'UnionCastleRuin': ruin(22, 22),
        'MagicMine': magic_mine(MAGIC, 30), 'MagicMineBare': magic_mine(None, 0), 'MagicMineDull': magic_mine(DULL, 30),
        'MagicMineBright': magic_mine(('w', 'magicLight'), 38),
        'SuperFarm': plot('soil', 'soilDark') + tower(GREEN, -24, -24, 10, 26) + crops(2, 38, -38, 38, 8, 3) + WORKS,
        'SuperSawmill': plot('grass', 'soilDark') + ''.join(tree(u, v, 17) for u, v in ((-32, -32), (-8, -34), (-34, -8), (16, -34), (-10, -10))) +
        WORKS + logs(26, -6, 4) + logs(24, 26, 4),
        'SuperIronMine': plot('soil', 'soilDark') + mine(HILL, IRON, .85) + WORKS,
        'SuperSilverMine': plot('soil', 'soilDark') + mine(PALE_HILL, SILVER, .85) + WORKS},
    3: {f'Tower_{name}': resource_tower(roof, SHEET[39 + n])
        for n, (name, roof) in enumerate((('Food', THATCH), ('Wood', GREEN), ('Iron', RED), ('Silver', BLUE)))},
    5: {'Throne': throne()},
}


def banner(paint, emblem=''):
    return f't - 6 20 6 20 94;{paint[1]} 22 10 92 10 78 36 92 62 22 62;{paint[0]} 22 14 84 14 72 36 22 36;{emblem}'


def gatherer(paint):
    return f'{paint[1]} o 50 44 42 42;{paint[1]} 30 76 70 76 50 98;{paint[0]} o 50 42 37 37;' + moved(PICK, 6, -4, .9)


PICK = 't - 8 30 78 62 36;w - 9 38 22 56 26 70 38 78 58'
EYE = RING['Button_Watch']
CORNERS = [(50, 2), (96, 25), (50, 48), (4, 25)]
MARKS = {
    'Mark_Self': gatherer(BLUE), 'Mark_Ally': gatherer(GREEN), 'Mark_Enemy': gatherer(RED), 'Mark_Spy': WORK + EYE,
    'Mark_Level': 'c o 50 50 48 48;night o 50 50 42 42',
    **{f'Mark_Flag{n}': banner(paint, 'c o 48 36 10 10') for n, paint in enumerate(
        (RED, BLUE, GREEN, GOLD, MAGIC, DULL, IRON, ('T', 't'), ('fire', 'rust')), 1)},
}
WIDE = {  # with their pixels
    'Mark_Square': (shape('cell', *CORNERS) + line('w', 2.4, *CORNERS, CORNERS[0]), 256, 128),
    'Mark_Cell': (shape('w', *CORNERS), 128, 64),
    'Mark_Shield': (shape('veil', *[(50 + 48 * math.cos(a), 66 - (62 if math.sin(a) > 0 else 26) * math.sin(a))
                                    for a in (n * math.pi / 24 for n in range(48))]) +
                    line('glow', 1, *[(50 + 48 * math.cos(a), 66 - 62 * math.sin(a)) for a in (n * math.pi / 24 for n in range(25))]) +
                    'w - 1.6 18 34 24 24 33 16', 256, 256),
    'Mark_Plate': ('k - 19 10 10 90 10', 160, 32),
}

INFANTRY = RING['Button_Garrison']
PLUS = ';g o 70 68 14 14;w - 5 62 68 78 68;w - 5 70 60 70 76'
HAMMER = RING['Button_Forge']
ICONS = {  # on the ring's buttons
    'Occupy': moved(banner(BLUE), 20, 19, .62), 'Garrison': INFANTRY, 'Gather': RING['Button_Harvest'], 'Scout': EYE,
    'Attack': RING['Button_Train'], 'Trade': RING['Button_Trade'], 'City': RING['Button_City'], 'Gain': RING['Button_Gain'],
    'Rally': moved(banner(GOLD), 34, 14, .46) + moved(banner(RED), 16, 28, .54),
    'Lord': scaled(SHEET[52], .6), 'Details': RING['Button_Details'], 'Hourglass': RING['Button_Hourglass'],
    'About': 'c - 8 37 36 41 27 50 24 59 27 63 36 58 45 50 50 50 59;c o 50 74 5.5 5.5',
    'Move': moved(RING['Button_City'], 10, 2, .8) + 'G - 7 28 76 62 76;G 60 64 78 76 60 88',
    'Territory': 'g 50 46 86 64 50 82 14 64;G 50 50 78 64 50 78 22 64;' + moved(banner(GOLD), 40, 20, .46),
    'Recall': 'Y - 8 38 38 60 38 70 45 72 56 68 66 58 72 36 72;Y 42 22 42 54 20 38',
    'Troops': moved(INFANTRY, -2, 8, .76) + moved(INFANTRY, 24, 18, .8),
    'TearDown': HAMMER + ';r - 7 58 62 78 82;r - 7 78 62 58 82', 'Reinforce': INFANTRY + PLUS,
    'Build': HAMMER, 'Repair': HAMMER + PLUS, 'Invest': RING['Button_Gold'], 'Charge': RING['Button_Boost'],
    'Activate': RING['Button_Key'], 'Aid': RING['Button_Shield'] + PLUS, 'State': RING['Button_Tasks'],
    'Hall': 'c 18 40 50 20 82 40;C 20 72 80 72 80 79 20 79;' + ';'.join(f'c - 7 {x} 47 {x} 67' for x in (29, 43, 57, 71)),
    'Prospect': 'T - 9 58 58 76 76;c o 44 44 23 23;magic o 44 44 17 17;magicLight 44 30 53 44 44 58 35 44',
    'Tent': moved(tent(PLASTER, 0, 0, 28, 'b'), 0, -10, 1),
    'Mark': RING['Button_Wish'],
    'Share': 'c - 5 68 28 32 50 68 72;Y o 68 28 10 10;Y o 32 50 10 10;Y o 68 72 10 10',
}
POOLS = ((50, 25, 30, 15), (32, 26, 19, 9), (68, 24, 20, 9), (52, 32, 17, 10))
LAKE = ''.join(disc(colour, (x, y), rx + more, ry + more / 2) for colour, more in (('yard', 3), ('shallow', 0), ('water', -4))
               for x, y, rx, ry in POOLS) + 'shallow - 1 36 24 46 24;shallow - 1 54 29 66 29;shallow - 1 52 19 60 19'
COMPASS = 'k 1 25 24 3 24 47;k - 34 36 25 81 25;K - 29 36 25 81 25;Y 7 25 21 12 21 38'
ROAD = 'grass 0 0 100 0 100 36 0 36;yard - 3 14 28 34 24 52 26 66 22;'
MARCHING = [ROAD + ''.join(moved(signs.WALKERS[arm][0], x, y, .15) for arm, x, y in
                           (('Infantry', 4, 12), ('Archer', 15, 14), ('Cavalry', 27, 10))) + rest
            for rest in ('Y - 2.4 46 20 56 20;Y 55 16 61 20 55 24',
                         moved(RING['Button_Train'], 42, 8, .2) + moved(gatherer(RED), 86, 2, .11))]


def main(art):
    def write(name, shapes, width, height=None):
        size = width, height or width
        signs.save(art / f'{name}.png', signs.draw(shapes, *size), *size)

    for tiles, buildings in BUILDINGS.items():
        for name, shapes in buildings.items():
            write(f'kingdom/{name}', shapes, min(144 * tiles, 560))
            if not name.endswith(('Ruin', 'Bite', 'Alarm', 'Bare', 'Dull', 'Bright', 'Tent')):
                write(f'common/{name}', shapes, 128)
    write('common/UnionCastle', union_castle(1), 128)
    for name, shapes in MARKS.items():
        write(f'kingdom/{name}', shapes, 64)
    for name, (shapes, *size) in WIDE.items():
        write(f'kingdom/{name}', shapes, *size)
    for name, shapes in ICONS.items():
        write(f'common/Map_{name}', shapes, 96)
    for grade in range(1, 6):  # the city shows them larger
        write(f'scene/Build_Castle{grade}', castle(grade), 480)
    fields = {name: BUILDINGS[1][f'Field_{gives}'] for name, gives in
              (('Farm', 'Food'), ('Sawmill', 'Wood'), ('IronMine', 'Iron'), ('SilverMine', 'Silver'))}
    fields['GoldMine'] = plot('soil', 'soilDark') + mine(HILL, THATCH, .85) + WORKS
    for name, shapes in fields.items():
        write(f'scene/Build_{name}', shapes, 320)
        write(f'common/Build_{name}', shapes, 128)
    write('scene/Water_Lake', moved(LAKE, 0, 25, 1), 320)
    write('common/Map_Compass', COMPASS, 160, 80)
    for n, shapes in enumerate(MARCHING, 1):
        write(f'Textures/Map/YH_ShuoMing{n}', shapes, 560, 200)


if __name__ == '__main__':
    main(Path(sys.argv[1]))

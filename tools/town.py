#!/usr/bin/env python3
"""Draws the city's ground, its buildings and the land around it from the solids of kingdom.py.

  tools/town.py content/art/
"""
import math
import sys
from pathlib import Path

import signs
from icons import BOOK, BOW, HORSESHOE, SHIELD, STAR, SWORDS, WHEEL, placed
from kingdom import (BLUE, GOLD, GREEN, IRON, LAKE, MAGIC, PLASTER, RED, ROCK, STONE, THATCH, WOOD, at, box, castle, crystal, disc, flat, house,
                     line, logs, merlons, moved, opening, pennant, plot, pyramid, rock, ruin, shape, tent, tower, tree)
from signs import RING, WALKERS

signs.COLOURS.update(blossom=0xe9a3bd, blossomLight=0xf7cddb, paving=0xcfc5ac, pavingDark=0xb3a88e, undergrowth=0x6b9a58)

SLATE, BRICK, DARK, CANVAS = ('m', 'K'), ('R', 'rust', 'S'), ('m', 'K', 'M'), ('w', 'C')
YARD, PAVED, LAWN = plot('yard', 'soil'), plot('paving', 'pavingDark'), plot('grass', 'soilDark')


def thing(shapes, u, v, h, size):
    """A flat drawing that faces the viewer, with its middle there."""
    return placed(shapes, size / 100, *at(u, v, h))


def badge(shapes, u, v, h, size=17):
    return disc('Y', at(u, v, h), size * .6) + disc('k', at(u, v, h), size * .53) + thing(shapes, u, v, h, size * .85)


def cross(u, v, h, size):
    x, y = at(u, v, h)
    return disc('w', (x, y), size * 1.5) + line('r', size * .75, (x - size * .7, y), (x + size * .7, y)) + \
        line('r', size * .75, (x, y - size * .7), (x, y + size * .7))


def drum(paint, u, v, r, top, base=0):
    (x, low), high = at(u, v, base), at(u, v, top)[1]
    return (disc(paint[1], (x, low), r, r / 2) + shape(paint[1], (x - r, low), (x + r, low), (x + r, high), (x - r, high)) +
            shape(paint[0], (x - r, high), *arc(x, low, r, -r / 2, 180, 80), (x + r * .17, high)) + disc(paint[2], (x, high), r, r / 2))


def arc(x, y, rx, ry, first, last):
    return [(x + rx * math.cos(a), y - ry * math.sin(a)) for a in (math.radians(first + (last - first) * n / 10) for n in range(11))]


def dome(paint, u, v, r, base):
    x, y = at(u, v, base)
    return (shape(paint[1], *arc(x, y, r, r * 1.1, 0, 180), *arc(x, y, r, -r / 2, 180, 0)) +
            shape(paint[0], *arc(x, y, r, r * 1.1, 90, 180), *arc(x, y, r, -r / 2, 180, 80)))


def fence(*corners, height=6):
    drawn = ''
    for (u0, v0), (u1, v1) in zip(corners, corners[1:]):
        posts = [(u0 + (u1 - u0) * n / 4, v0 + (v1 - v0) * n / 4) for n in range(5)]
        drawn += ''.join(line('t', 1.5, at(*post), at(*post, height)) for post in posts)
        drawn += ''.join(line('S', 1.1, at(u0, v0, h), at(u1, v1, h)) for h in (height * .4, height * .85))
    return drawn


def windows(us, v, base, top, colour='k'):
    return ''.join(opening(u, v, 2.4, base, top, colour) for u in us)


def crate(u, v, d, base=0):
    return box(WOOD, u, v, d, d, base + d * 1.1, base) + line('t', .8, at(u - d, v + d, base), at(u + d, v + d, base + d * 1.1))


def barrel(u, v):
    return drum(WOOD, u, v, 4, 8) + line('k', .8, *arc(*at(u, v, 4), 4, -2, 180, 0))


def stall(colour, u, v, wares):
    drawn = box(WOOD, u, v + 4, 14, 7, 6) + ''.join(disc(wares, at(u + du, v + 7, 7), 2.4) for du in (-8, 0, 8))
    drawn += ''.join(line('t', 1.3, at(u + du, v + dv), at(u + du, v + dv, h)) for du, dv, h in ((15, -10, 23), (-15, 12, 16), (15, 12, 16)))
    for n in range(5):
        a, b = u - 17 + n * 6.8, u - 10.2 + n * 6.8
        drawn += shape('w' if n % 2 else colour, at(a, v - 12, 23), at(b, v - 12, 23), at(b, v + 14, 17), at(b, v + 14, 14), at(a, v + 14, 14),
                       at(a, v + 14, 17))
    return drawn


def target(u, v):
    x, y = at(u, v, 12)
    return (line('t', 1.6, (x - 5, y + 12), (x, y), (x + 5, y + 12)) +
            ''.join(disc(colour, (x, y), r * .88, r) for colour, r in (('o', 9), ('c', 8), ('r', 5.6), ('c', 3.4), ('r', 1.7))))


def standard(colour, u, v, height):
    x, y = at(u, v, height)
    return (line('t', 1.4, at(u, v), (x, y - 2)) + shape(colour, (x - 4, y), (x + 4, y), (x + 4, y + 15), (x, y + 12), (x - 4, y + 15)) +
            line('y', 1.4, (x - 5, y), (x + 5, y)) + disc('Y', (x, y + 6), 1.7))


def columns(us, v, base, top):
    return ''.join(line('w', 2.6, at(u, v, base + 1), at(u, v, top - 1)) for u in us)


def soldier(arm, u, v, size=20):
    return thing(WALKERS[arm][0], u, v, size * .42, size)


def catapult(u, v):
    return (box(WOOD, u, v, 17, 6, 7, 4) + line('t', 2, at(u - 6, v, 7), at(u + 2, v, 20), at(u + 10, v, 7)) +
            line('S', 2.4, at(u + 10, v, 9), at(u - 16, v, 34)) + disc('m', at(u - 17, v, 36), 4) +
            ''.join(disc('k', at(u + du, v + 8, 4), 4.2, 5) + disc('T', at(u + du, v + 8, 4), 2.4, 3) for du in (-11, 11)))


def crown_of_leaves(dark, light, blobs):
    return ''.join(disc(dark, (x, y), r, r * .88) + disc(light, (x - r * .18, y - r * .2), r * .72, r * .6) for x, y, r in blobs)


STEED = ('t - 7 26 56 24 88;t - 7 66 56 68 88;k - 6 78 44 88 54 88 70;T o 50 50 30 15;T - 8 34 58 36 92;T - 8 72 54 76 92;T - 16 30 46 20 22;'
         'T - 13 18 20 6 32;k - 6 24 12 36 34;T 14 14 16 2 24 12;r 42 35 60 35 60 56 42 56;k o 14 21 2 2')
BARS = ''.join(line('M', .9, at(u, 20, 0), at(u, 20, 15)) for u in (-10, -7, -4, -1, 2))

BUILDINGS = {
    'Infantry': YARD + house(STONE, BLUE, 2, -20, 32, 16, 20) + windows((-18, 22), -4, 8, 15) + tower(None, -28, 6, 11, 32, flag='b') +
    badge(SHIELD, 4, -8, 31) + ''.join(soldier('Infantry', u, 28) for u in (-6, 14, 34)),
    'Cavalry': LAWN + house(WOOD, THATCH, -2, -24, 36, 15, 17) + ''.join(opening(u, -9, 5, 0, 13) for u in (-24, -2, 20)) +
    badge(HORSESHOE, 0, -12, 28) + fence((-42, -6), (-42, 42)) + thing(STEED, 8, 18, 12, 32) + fence((-42, 42), (42, 42), (42, -6)),
    'Range': LAWN + house(WOOD, GREEN, -16, -22, 22, 17, 21) + badge(BOW, -14, -10, 33) + target(34, -18) + target(32, 22) +
    soldier('Archer', -22, 32, 24),
    'Chariot': YARD + house(WOOD, SLATE, -8, -22, 30, 18, 22) + opening(-8, -4, 13, 0, 17) + badge(WHEEL, -6, -10, 34) + logs(30, -2, 3) +
    catapult(12, 28),
    'HallOfWar': YARD + box(DARK, -8, -12, 26, 22, 22) + merlons(DARK, -8, -12, 24, 22) + opening(-8, 10, 7, 0, 15, 'fire') +
    drum(('K', 'k', 'fire'), -8, -12, 7, 32, 23) + shape('Y', at(-12, -8, 32), at(-8, -12, 43), at(-4, -16, 32)) + rock(36, -14, 7) +
    ''.join(line('t', 2.6, at(u, 32), at(u - 3, 42, 11)) + line('c', 1.4, at(u - 3, 42, 11), at(u - 4, 45, 14)) for u in range(-30, 41, 12)),
    'WarLobby': PAVED + standard('r', -40, 4, 44) + house(BRICK, IRON, -2, -10, 28, 24, 22) + opening(-2, 14, 7, 0, 16) +
    badge(SWORDS, 0, 2, 34, 20) + standard('r', 40, -16, 40) + standard('r', -26, 36, 26) + standard('r', 34, 36, 26),
    'University': PAVED + box(STONE, -2, -2, 32, 30, 3) + box(STONE, -4, -6, 27, 23, 23, 3) + opening(-4, 17, 18, 3, 21, 'stoneDark') +
    columns(range(-26, 23, 9), 23, 3, 22) + box(PLASTER, -4, -3, 29, 28, 25, 22) + drum(STONE, -4, -6, 15, 33, 25) + dome(BLUE, -4, -6, 16, 33) +
    line('y', 2.6, at(-2, -8, 46), at(8, -20, 53)) + badge(BOOK, 26, 0, 14, 16),
    'Hospital': LAWN + house(PLASTER, RED, 0, -18, 36, 16, 20) + windows((8, 20, 30), -2, 8, 15, 'b') + box(PLASTER, -18, 10, 16, 16, 36) +
    opening(-18, 26, 5, 0, 13) + pyramid(RED, -18, 10, 19, 36, 54) + cross(-16, 26, 25, 5.4) +
    ''.join(disc('leaf', at(u, 28, 2), 5, 4) + disc('blossom', at(u, 28, 4), 1.6) for u in (16, 34)),
    'MedicalTent': LAWN + tent(CANVAS, 14, -22, 19) + tent(CANVAS, -10, 8, 29, 'r') + cross(12, 6, 17, 5) + crate(34, 26, 5),
    'MilitaryTent': YARD + tent(BLUE, 16, -22, 19, 'r') + tent(BLUE, -14, 4, 26, 'r') + soldier('PatrolMan', 32, 26, 26),
    'Market': PAVED + stall('g', -22, -24, 'y') + stall('b', 24, -20, 'G') + barrel(-36, 26) + stall('r', 0, 22, 'fire') + crate(36, 22, 5),
    'Embassy': PAVED + box(PLASTER, 0, -14, 34, 18, 26) + windows((-26, -16, 16, 26), 4, 8, 20, 'b') + box(('G', 'g', 'G'), 0, -14, 36, 20, 29, 26) +
    box(PLASTER, 0, -4, 11, 14, 38) + opening(0, 10, 5, 0, 16, 't') + dome(GREEN, 0, -4, 11, 39) + pennant('Y', 0, -4, 50, 9) +
    ''.join(standard(colour, u, 38, 24) for colour, u in (('b', -34), ('y', -12), ('r', 18), ('magic', 40))),
    'Smithy': YARD + house(ROCK, IRON, -4, -12, 27, 20, 18) + opening(-10, 8, 10, 0, 14, 'fire') + opening(-10, 8, 5, 0, 8, 'Y') +
    box(BRICK, 26, -16, 8, 9, 44) + flat('k', 26, -16, 5, 6, 44) +
    ''.join(disc('M', at(26 + n * 3, -16 - n * 3, 49 + n * 6), 3 + n) for n in range(3)) + drum(WOOD, 18, 30, 6, 5) +
    thing('k 0 30 100 30 100 48 70 58 70 72 86 88 24 88 40 72 40 56 18 50;M 0 30 100 30 100 38 8 38', 18, 30, 13, 22) + barrel(-30, 32),
    'Depot': YARD + drum(STONE, 26, -26, 12, 32) + dome(THATCH, 26, -26, 13, 32) + house(WOOD, ('o', 'soilDark'), -12, -4, 26, 22, 22) +
    opening(-12, 18, 11, 0, 17, 'soilDark') + line('c', 1, at(-23, 18), at(-1, 18, 15)) + line('c', 1, at(-1, 18), at(-23, 18, 15)) +
    crate(32, 10, 7) + crate(32, 10, 5, 7.7) + crate(28, 32, 7) + barrel(6, 38),
    'WatchTower': plot('yard', 'soil', 34) + box(STONE, 0, 0, 17, 17, 10) + opening(0, 17, 4, 0, 8) + box(STONE, 0, 0, 11, 11, 42, 10) +
    windows((0,), 11, 22, 31) + box(WOOD, 0, 0, 17, 17, 47, 41) + box(('k', 'k', 'k'), 0, 0, 10, 10, 55, 47) + disc('Y', at(10, 10, 53), 3) +
    ''.join(line('t', 1.6, at(u, v, 47), at(u, v, 56)) for u, v in ((-15, 15), (15, -15))) + pyramid(RED, 0, 0, 19, 57, 71),
    'Prison': plot('m', 'K') + tower(None, 22, -26, 11, 36, DARK) + box(DARK, -4, -2, 28, 22, 22) + merlons(DARK, -4, -2, 23, 22) +
    opening(-4, 20, 8, 0, 16, 'night') + BARS + windows((-24, 16), 20, 11, 17, 'night') + tower(None, 28, 22, 9, 24, DARK),
    'LionThrone': PAVED + box(STONE, 0, 0, 36, 36, 4) + box(STONE, -2, -2, 28, 28, 8, 4) + flat('r', -2, 6, 10, 20, 8) + flat('r', -2, 31, 10, 5, 4) +
    box((*GOLD, 'y'), -2, -16, 16, 3, 40, 8) + opening(-2, -13, 11, 16, 37, 'r') + box((*GOLD, 'R'), -2, -3, 16, 10, 17, 8) +
    thing(RING['Button_Lion'], -2, -16, 45, 32) + ''.join(drum(STONE, u, 30, 3, 16, 4) + disc('fire', at(u, 30, 19), 2.6, 4) for u in (-30, 30)),
    'EventCenter': PAVED + drum(('c', 'C', 'c'), 0, 0, 29, 16) + shape('k', (42, 86), (50, 70), (58, 86)) +
    ''.join(shape('w' if n % 2 else 'magic', (50, 22), *arc(50, 56, 33, -15, 180 - n * 180 / 7, 180 - (n + 1) * 180 / 7)) for n in range(7)) +
    thing(STAR, 0, 0, 56, 20),
    'TroopDetails': YARD + box(WOOD, -24, -24, 15, 15, 7) + standard('b', -34, -12, 40) + standard('r', -12, -34, 40) + soldier('Cavalry', -20, -20, 34) +
    ''.join(soldier(arm, u, v, 22) for arm, u, v in (('Archer', 30, -24), ('Infantry', -24, 30), ('Archer', 30, 2), ('Infantry', 2, 30),
                                                     ('PatrolMan', 30, 30))),
    'WishingTree': disc('pavingDark', (50, 74), 34, 17) + disc('paving', (50, 72), 33, 16) + disc('shallow', (50, 72), 27, 12) +
    disc('grass', (50, 71), 14, 6) + 't 42 73 47 56 38 42 50 48 62 40 54 56 58 73;' +
    crown_of_leaves('blossom', 'blossomLight', ((50, 22, 17), (29, 35, 15), (71, 35, 15), (50, 38, 15))) +
    ''.join(line('r', 1.4, (x, y), (x, y + 7)) + disc('y', (x, y + 8), 2) for x, y in ((24, 45), (36, 48), (66, 47), (78, 43))),
    'Tavern': YARD + box(STONE, -4, -8, 24, 19, 14) + house(PLASTER, ('T', 't'), -4, -8, 26, 21, 27) + box(STONE, -4, -8, 26, 21, 12).rsplit(';', 2)[0] + ';' +
    ''.join(line('t', 1.2, at(u, 13, 12), at(u, 13, 25)) for u in (-30, -13, 5, 22)) + windows((-21, -4, 13), 13, 16, 23, 'y') +
    opening(-4, 13, 5, 0, 10, 't') + badge(RING['Button_Tavern'], 34, -12, 26, 20) + barrel(34, 16) + barrel(24, 34),
    'WonderLand': plot('K', 'k') + flat('magic', 0, 0, 30, 30) + ''.join(crystal(MAGIC, u, v, 17) for u, v in ((-34, 22), (24, -36))) +
    disc('m', (51, 47), 23, 29) + disc('M', (49, 47), 22, 28) + disc('magic', (49, 48), 16, 22) + disc('magicLight', (49, 48), 10, 15) +
    disc('w', (49, 48), 4, 7) + box(ROCK, 4, 4, 16, 16, 4) + crystal(MAGIC, 38, 12, 11) + crystal(MAGIC, 8, 38, 9),
    'HelpBar': plot('paving', 'pavingDark', 32) + ''.join(line('t', 3, at(u, 0), at(u, 0, 34)) for u in (-24, 24)) + box(WOOD, 0, 0, 25, 1.5, 32, 10) +
    ''.join(shape('c', at(u, 2, h), at(u + 11, 2, h), at(u + 11, 2, h + 13), at(u, 2, h + 13)) for u, h in ((-21, 15), (-6, 13), (9, 16))) +
    shape('B', at(-30, -4, 39), at(30, -4, 39), at(30, 10, 33), at(-30, 10, 33)) +
    badge('c - 13 30 30 36 16 50 12 64 16 70 30 62 43 50 52 50 63;c o 50 86 9 9', 0, 0, 46),
    'Merchant': plot('yard', 'soil', 42) + box(WOOD, 6, -10, 26, 13, 15, 7) + box(('magicLight', 'magic', 'magic'), 6, -10, 25, 12, 28, 15) +
    line('magicLight', 13, at(-15, -10, 29), at(25, -10, 29)) + disc('magic', at(30, -10, 28), 6.5, 8) + windows((-6, 14), 2, 17, 26, 'Y') +
    ''.join(disc('k', at(u, 5, 6), 6, 7.4) + disc('y', at(u, 5, 6), 4, 5.2) + disc('k', at(u, 5, 6), 1.4) for u in (-10, 22)) +
    flat('r', 6, 28, 22, 9) + crate(-8, 28, 4) + disc('y', at(8, 28, 2), 3) + disc('B', at(20, 28, 3), 2.6, 4) + soldier('Villager', -32, 22, 24),
}


def rampart():
    """A length of the wall that runs to the upper right."""
    return box(STONE, 0, 0, 7, 50, 20) + ''.join(box(STONE, 5, v, 2, 5.5, 25, 20) for v in range(-40, 41, 20))


GATE = ('X o 50 86 46 8;stoneDark 6 40 94 40 94 86 6 86;stone 6 40 94 40 94 50 6 50;' +
        ''.join(f'stone {x} 31 {x + 10} 31 {x + 10} 41 {x} 41;' for x in range(13, 80, 16)) +
        'stone o 50 68 21 17;stone 29 68 71 68 71 86 29 86;t o 50 69 17 14;t 33 69 67 69 67 86 33 86;k - 1 50 56 50 86;'
        'k - 1.4 34 70 66 70;k - 1.4 34 80 66 80;')
SITE = (''.join(line('t', 2, at(u, v), at(u, v, 38)) for u, v in ((-38, 38), (38, -38), (0, 38), (38, 0), (38, 38))) +
        ''.join(line('y', 2.4, at(-40, 38, h), at(38, 38, h), at(38, -40, h)) for h in (15, 31)) +
        line('T', 1.4, at(-38, 38), at(0, 38, 15), at(-38, 38, 31)) + line('T', 1.4, at(38, -38), at(38, 0, 15), at(38, -38, 31)))
COBBLES = 'pavingDark -9 -9 109 -9 109 109 -9 109;paving 6 -9 94 -9 94 109 6 109;' + ''.join(
    f'stone - 9 {x + (row % 2) * 10} {6.25 + row * 12.5} {x + 9 + (row % 2) * 10} {6.25 + row * 12.5};'
    for row in range(8) for x in (17, 40, 63) if (row * 3 + x) % 4)
SQUARE = (flat('pavingDark', 0, 0, 49.5, 49.5) + flat('paving', 0, 0, 47.5, 47.5) +
          ''.join(flat('stone', u, v, 3.4, 3.4) for u in range(-40, 41, 10) for v in range(-40, 41, 10) if (u + v) % 20 == 0))
PLOT = (flat('soil', 0, 0, 46, 46) + flat('yard', 0, 0, 42, 42) +
        ''.join(line('soil', 3, at(-du, -dv), at(du, dv)) for du, dv in ((15, 0), (0, 15))))
OAK = 'X o 50 87 24 7;t 46 60 54 60 56 88 44 88;' + crown_of_leaves('leaf', 'leafLight', ((50, 36, 21), (34, 54, 16), (65, 53, 17)))
FIR = ('X o 50 87 22 6;' + placed(tree(0, 0, 38), 1, 50, 65) + placed(STAR, .16, 50, 20) +
       ''.join(disc(colour, (x, y), 2.2) for colour, x, y in (('r', 44, 50), ('y', 55, 42), ('B', 58, 64), ('y', 40, 69), ('r', 52, 71))))
WOODS = ''.join(placed(OAK, .3, x, y) if n % 3 else placed(tree(0, 0, 38), .27, x, y + 4) for n, (x, y) in enumerate(
    ((50, 12), (37, 17), (63, 17), (24, 22), (50, 22), (76, 22), (12, 27), (37, 27), (63, 27), (88, 27), (25, 33), (50, 33), (75, 33),
     (38, 38), (62, 38), (50, 43))))
BOULDERS = 'X o 50 84 36 8;' + rock(4, 16, 22) + rock(44, 0, 12) + rock(0, 50, 9)
POND = moved(LAKE, 0, 25, 1) + ''.join(line('leaf', .6, (x, y), (x + lean, y - 4)) for x, y in ((18, 54), (80, 53), (60, 65)) for lean in (-1.5, 0, 1.5))


def peak(x, foot, half, height):
    tip, snow = (x, foot - height), foot - height * .7
    return (shape('m', (x - half, foot), tip, (x + half, foot), (x + half * .1, foot + half * .3)) +
            shape('M', (x - half, foot), tip, (x + half * .1, foot + half * .3)) +
            shape('c', tip, (x + half * .3, snow), (x + half * .1, snow - 2), (x - half * .04, snow + 2), (x - half * .16, snow - 2), (x - half * .3, snow)))


# The kingdom's landscape: the middle of the picture is the middle of its tiles.
HILL = (peak(30, 52, 20, 27) + peak(70, 52, 21, 31) + peak(50, 58, 26, 44) +
        ''.join(placed(tree(0, 0, 38), .16, x, y) for x, y in ((22, 55), (32, 61), (74, 58))))
GROVE = 'undergrowth o 50 50 39 18;' + ''.join(placed(OAK, .32, x, y - 5) if n % 3 == 1 else placed(tree(0, 0, 38), .34, x, y) for n, (x, y) in enumerate(
    ((50, 28), (35, 35), (65, 35), (19, 43), (50, 43), (81, 43), (34, 51), (66, 51), (50, 58))))
RUIN = placed(ruin(20, 40).split(';', 2)[2], .8, 50, 34)


def tuft(x, y, size):
    return ''.join(line('blade', size / 4, (x + lean * size * .35, y), (x + lean * size * .8, y - size * (1.4 - abs(lean) * .4))) for lean in (-1, 0, 1))


def flower(colour, x, y, size):
    return line('blade', size / 2, (x, y), (x, y - size * 2.4)) + disc(colour, (x, y - size * 2.6), size) + disc('o', (x, y - size * 2.6), size * .35)


signs.COLOURS.update(blade=0x57803f, lush=0xa9d884)
signs.CLEAR.update(lush=.07)
MEADOW = (''.join(f'lush o {x} {y} {r} {r / 2};' for x, y, r in ((34, 22, 32), (66, 28, 32), (52, 14, 22), (42, 36, 24), (50, 25, 20), (76, 20, 14))) +
          ''.join(tuft(8 + n * 37 % 85, 6 + n * n * 7 % 40, 1.2) for n in range(13)) +
          ''.join(flower('cY'[n % 2], 14 + n * 29 % 73, 10 + n * 13 % 33, .5) for n in range(8)))
FLAT = {  # with their pixels
    'Meadow': (MEADOW, 640, 320), 'Grass': (tuft(24, 34, 11) + tuft(72, 46, 9), 64, 32),
    'Flowers': (tuft(50, 44, 9) + flower('c', 18, 36, 5) + flower('Y', 36, 24, 4.5) + flower('R', 80, 40, 5), 64, 32),
    'Street': (COBBLES, 96, 96), 'Square': (placed(SQUARE, 1, 50, 3), 512, 256), 'Plot': (placed(PLOT, 1, 50, 3), 192, 96),
    'Forest': (WOODS, 480, 288),
}
SCENERY = {  # with their pixels across
    'Wall': (rampart(), 192), 'WallTower': (tower(RED, 0, 0, 19, 36), 192), 'Gate': (GATE, 192), 'Scaffold': (SITE, 160),
    'Rock': (BOULDERS, 160), 'Rock_Hill': (HILL, 400), 'Tree_Forest': (GROVE, 400), 'Tower_Ruin': (RUIN, 160), 'Pond': (POND, 400),
    'Tree': (OAK, 160), 'ChristmasTree': (FIR, 192),
}


def title():
    """Behind the login and the loading screen, 178 units high: a castle at dawn. Its lower part is dark and calm, for words."""
    signs.COLOURS.update({f'sky{n}': sum(round((a >> s & 255) + ((b >> s & 255) - (a >> s & 255)) * (n / 39) ** 1.6) << s for s in (0, 8, 16))
                          for a, b in [(0x27355a, 0xf0b078)] for n in range(40)},
                         far=0x6f6f96, near=0x4f5f82, hill=0x4f7d58, slope=0x35594a, dusk=0x1f2b3c)
    drawn = ''.join(f'sky{n} -1 {n * 1.8 - 1} 101 {n * 1.8 - 1} 101 {n * 1.8 + 12} -1 {n * 1.8 + 12};' for n in range(40))
    drawn += ''.join(disc('c', ((37 * n) % 97, 2 + (23 * n) % 29), .25) for n in range(1, 26)) + 'Y o 76 62 9 9;'
    drawn += 'far -2 66 12 52 24 63 38 55 56 68 70 63 90 54 102 62 102 90 -2 90;near -2 72 16 64 40 74 66 72 86 66 102 72 102 95 -2 95;'
    drawn += 'hill o 50 104 78 31;' + placed(castle(3), .56, 50, 65)
    drawn += ''.join(placed(tree(0, 0, 38), size, x, y) for x, y, size in ((14, 77, .16), (6, 81, .2), (86, 77, .17), (94, 82, .21), (19, 86, .2)))
    return drawn + 'slope o 10 122 80 28;slope o 100 122 60 28;dusk o 50 140 110 39;dusk -1 130 101 130 101 180 -1 180;'


def main(art):
    def write(name, shapes, side):
        signs.save(art / f'{name}.png', signs.draw(shapes, side, side), side, side)

    for name, shapes in BUILDINGS.items():
        write(f'scene/Build_{name}', shapes, 320)
        write(f'common/Build_{name}', placed(shapes, 1.05, 50, 47), 128)
    for name, (shapes, side) in SCENERY.items():
        write(f'scene/{name}', shapes, side)
    for name, (shapes, *size) in FLAT.items():
        signs.save(art / f'scene/{name}.png', signs.draw(shapes, *size), *size)
    signs.save(art / 'Textures/Scene/Dawn.png', signs.draw(title(), 720, 1280), 720, 1280)
    write('common/Build_Castle', castle(2), 128)
    write('common/Build_Walls', placed(GATE, .8) + ''.join(placed(SCENERY['WallTower'][0], .8, x, 56) for x in (20, 80)), 128)


if __name__ == '__main__':
    main(Path(sys.argv[1]))

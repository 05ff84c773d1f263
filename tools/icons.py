#!/usr/bin/env python3
"""Draws the icons of items, boosts, research, talents and the lion's skills. signs.py says how a drawing is written.

  tools/icons.py content/art/
"""
import math
import sys
from pathlib import Path

from signs import COINS, COLOURS, FACES, INGOTS, LIONS_MANE, RING, SHEET, WORK, draw, save

COLOURS.update(p=0x7d5fb0, P=0xb49be0)


def placed(shapes, by, x=50, y=50):
    """Smaller or larger, with its middle at x, y."""
    drawn = []
    for shape in filter(str.strip, shapes.split(';')):
        letter, *words = shape.split()
        kind = [words.pop(0)] if words[0] in 'o-' else []
        v = [float(word) for word in words]
        first, last = {'o': (0, 2), '-': (1, len(v))}.get(''.join(kind), (0, len(v)))  # the rest are lengths
        v = [(n - 50) * by + (x, y)[(i - first) % 2] if first <= i < last else n * by for i, n in enumerate(v)]
        drawn.append(' '.join([letter, *kind, *(f'{n:.2f}' for n in v)]))
    return ';'.join(drawn) + ';'


def ring(letter, width, radius, x=50, y=50):
    return f'{letter} - {width} ' + ' '.join(f'{x + radius * math.sin(n * math.pi / 16):.1f} {y + radius * math.cos(n * math.pi / 16):.1f}'
                                             for n in range(33)) + ';'


def sign(place):
    return placed(SHEET[place].removeprefix(WORK), 1.3)


def button(name):
    return placed(RING['Button_' + name], 1.25)


def marked(thing, mark):
    """The mark is at the upper right: an item's count covers the lower right."""
    return placed(thing, .9, 45, 54) + 'k o 76 25 23 23;' + placed(mark, .4, 76, 25)


def medal(thing, dark='k', light='K'):
    return f'{dark} o 50 50 48 48;{light} o 50 49 44 44;' + placed(thing, .7)


WHEAT, LOGS, IRON, SILVER, GOLD, STAR, CROWN, HELMET = (placed(SHEET[n], 1) for n in (39, 40, 41, 42, 43, 48, 52, 45))
LOGS = placed(LOGS, 1.15, 48, 46)
SHIELD, HORSESHOE, BOW, WHEEL, HAMMER, UP, BOOK, CROSS, PICK = (sign(n) for n in range(30, 39))
SWORDS, WORKER, BOLT, EYE, KEY, CITY, LIONS_HEAD, SWAP = map(button, 'Train Worker Boost Watch Key City Lion Trade'.split())
SWORD = 'M 86 10 84 28 44 66 32 54 70 14;w 86 10 70 14 32 54 38 60;y - 9 24 48 50 74;t - 10 34 64 18 80;y o 15 84 7 7;'
SACK = 'T 36 10 64 10 57 30 43 30;T o 50 60 36 33;S o 44 56 26 26;t - 6 39 29 61 29;'
CART = 'T 8 50 92 50 84 78 16 78;t - 4 12 63 88 63;' + ''.join(f't o {x} 80 13 13;C o {x} 80 5 5;' for x in (28, 72))
SCROLL = 'C 22 16 78 16 78 84 22 84;c 26 16 74 16 74 84 26 84;T - 12 18 14 82 14;T - 12 18 86 82 86;'
PAPER = SCROLL + 'm - 3 34 32 66 32;m - 3 34 44 66 44;m - 3 34 56 54 56;'
QUILL = 'B 90 8 84 36 52 64 44 56 62 22;w - 3 84 16 26 82;k 20 90 24 78 32 84;'
FLASK = 'M 40 14 60 14 60 40 40 40;M o 50 63 31 31;{0} o 50 64 26 26;{1} o 44 58 13 13;t 38 6 62 6 60 20 40 20;'
GLASS = 'B 26 16 74 16 72 30 55 50 72 70 74 84 26 84 28 70 45 50 28 30;y 32 28 68 28 50 49;y 30 84 70 84 50 62;T - 9 22 13 78 13;T - 9 22 87 78 87;'
GEM = '{0} 28 18 72 18 92 42 50 90 8 42;{1} 28 18 50 18 34 42 8 42;{1} 34 42 66 42 50 90;{1} 72 18 92 42 66 42;'
HIDE = '{0} 14 12 38 20 62 20 86 12 78 38 78 62 88 88 62 80 50 92 38 80 12 88 22 62 22 38;{1} o 50 50 20 24;'
BAR = '{0} 8 74 20 46 70 46 80 74;{1} 20 46 36 28 84 28 70 46;{2} 70 46 84 28 94 54 80 74;'
BOX = '{0} 10 46 90 46 90 86 10 86;{1} 10 44 18 18 82 18 90 44;{2} - 6 26 20 22 84;{2} - 6 74 20 78 84;y 41 38 59 38 59 60 41 60;k o 50 49 4 4;'
FLAG = 'T - 6 22 10 22 92;{0} 25 12 90 12 76 36 90 60 25 60;'
HORN = '{1} - 5 28 54 30 72 52 74 58 58;{0} 10 46 44 42 66 34 84 16 84 84 66 66 44 58 10 54;{1} - 6 8 43 8 57;{1} - 5 44 42 44 58;{1} o 84 50 10 35;k o 85 50 5 27;'
BACK = '{0} - 12 36 30 64 30 80 44 80 62 64 76 30 76;{0} 10 30 40 8 40 52;'
DIE = 'C 16 18 86 18 86 88 16 88;c 14 14 82 14 82 82 14 82;'
HEART = 'r o 32 36 22 22;r o 68 36 22 22;r 13 48 50 34 87 48 50 90;R o 29 32 10 9;'
PAW = '{0} o 50 66 23 19;{0} o 18 46 9 12;{0} o 38 24 10 14;{0} o 62 24 10 14;{0} o 82 46 9 12;'
BOOT = 't 30 12 62 12 62 54 90 68 90 86 30 86;T 26 10 66 10 66 26 26 26;k 30 80 90 80 90 88 30 88;c - 4 6 42 22 42;c - 4 10 58 22 58;'
DOVE = 'c 8 62 34 52 26 12 58 40 70 28 84 30 94 38 82 42 74 64 48 76 20 76;C 34 52 26 12 58 40 54 58;k o 78 35 2 2;G - 4 90 42 86 60;'
MASK = 'p 6 32 30 26 50 34 70 26 94 32 88 60 66 70 50 58 34 70 12 60;c o 30 47 11 7;c o 70 47 11 7;'
BREAD = 'o o 50 56 42 26;y o 50 50 39 22;' + ''.join(f'c - 4 {x} 56 {x + 10} 38;' for x in (28, 45, 62))
LEAF = 'g 16 84 16 44 44 18 88 12 82 56 56 84;G 16 84 16 44 44 18 88 12;c - 3 10 90 70 30;'
WALL = 'M 10 86 10 22 28 22 28 36 41 36 41 22 59 22 59 36 72 36 72 22 90 22 90 86;m - 3 12 54 88 54;m - 3 12 70 88 70;m - 3 50 54 50 70;m - 3 30 70 30 84;m - 3 70 70 70 84;'
STONE = '{0} 12 66 22 28 54 12 84 30 90 68 56 90;{1} 22 28 54 12 84 30 52 46;'
CROSSED = 'r - 16 20 20 80 80;r - 16 80 20 20 80;'
AXE = 'T - 9 22 90 64 16;M 48 22 62 34 70 62 92 44 90 22 66 18 58 10;w - 3 72 60 90 44 89 24;'
MANES = ('tT', 'mM', 'or')


def lion(mane):
    return placed(LIONS_MANE.format(*mane) + ';' + FACES['Idel'], 1.15, 50, 62)


ITEMS = {
    'default': BOX.format('m', 'M', 'k'), 'IdleWorkers': WORKER, 'BusyWorkers': marked(WORKER, HAMMER), 'Foreman': marked(WORKER, UP),
    'VipPoints': CROWN, 'VipToken': medal(CROWN, 'o', 'r'), 'VipDay': medal(CROWN, 'y', 'b'), 'VipWeek': medal(CROWN, 'y', 'p'),
    'Steel': BAR.format('b', 'B', 'K'), 'DiceOne': DIE + 'r o 48 48 11 11', 'DiceTwo': DIE + 'k o 33 33 8 8;k o 63 63 8 8',
    'LordExp': medal(STAR, 'B', 'b'), 'LionExp': medal(PAW.format('Y'), 'G', 'g'), 'CityDefense': WALL, 'Stamina': BOLT,
    'LionAttack': medal(PAW.format('c'), 'R', 'r'), 'LionDefence': medal(PAW.format('c'), 'B', 'b'), 'Attempts': SWORDS,
    'Glory': button('Glory'), 'WishStone': STONE.format('b', 'B') + placed(STAR, .45, 52, 58),
    'TrialStone': STONE.format('r', 'R') + placed(SWORDS, .5, 52, 58), 'LordTome': marked(BOOK, STAR), 'LionBook': marked(BOOK, PAW.format('Y')),
    'LionMeat': 'c - 10 50 52 80 80;c o 86 76 7 7;c o 78 87 7 7;r o 40 40 31 29;R o 34 34 18 15',
    'StaminaDraught': FLASK.format('o', 'y') + placed(BOLT, .4, 50, 64), 'Calming': FLASK.format('g', 'G'), 'LionTemper': marked(LIONS_HEAD, SWAP),
    'MarchSpur': BOOT, 'RallyHorn': HORN.format('c', 'y'), 'MarchWhistle': marked(HELMET, BACK.format('Y')),
    'RallyWhistle': marked(HORN.format('c', 'r'), BACK.format('Y')), 'Rations': BREAD, 'GatherFlag': FLAG.format('g') + placed(WHEAT, .42, 50, 36),
    'MarchBanner': FLAG.format('b') + placed(HELMET, .42, 50, 36), 'OakShield': SHIELD, 'Disguise': MASK, 'Patrol': EYE,
    'WarDrum': 'r o 50 72 36 16;r 14 42 86 42 86 72 14 72;y - 3 16 48 32 82 50 56 68 82 84 48;c o 50 42 36 15;T - 5 22 8 46 40;T - 5 80 8 56 38',
    'Truce8': medal(DOVE, 'B', 'b'), 'Truce24': medal(DOVE, 'y', 'p'), 'TruceScrap': 'c 18 16 70 12 62 32 84 44 70 58 80 84 20 88;m - 3 28 32 52 32;m - 3 28 46 62 46;r o 42 70 10 10',
    'MoveCity': marked(CITY, 'r o 50 36 32 32;r 22 52 78 52 50 98;c o 50 36 13 13'), 'MoveRandom': marked(CITY, DIE + 'r o 48 48 14 14'),
    'MoveAlliance': marked(CITY, FLAG.format('B')), 'LionName': marked(LIONS_HEAD, QUILL), 'LordName': PAPER + placed(QUILL, .8, 62, 48),
    'LionForget': marked(PAW.format('Y'), BACK.format('c')), 'LionForgetAll': marked(PAW.format('P'), CROSSED), 'TalentReset': marked(STAR, BACK.format('c')),
    'Portrait': 'o 14 8 86 8 86 92 14 92;b 21 15 79 15 79 85 21 85;r 26 85 32 66 68 66 74 85;t o 50 42 19 21;s o 50 47 14 17;k o 45 46 2 2;k o 55 46 2 2',
    'GoldCore': GEM.format('o', 'Y'), 'Axe': AXE, 'MagicShard': 'p 56 4 76 44 46 96 26 52;P 56 4 50 50 46 96 26 52',
    'Divining': 'o 24 92 34 70 66 70 76 92;p o 50 42 33 33;P o 45 37 22 22;w o 38 30 6 6',
    'WoodenBox': BOX.format('t', 'T', 'o'), 'IronBox': BOX.format('m', 'M', 'K'), 'FeastKey': KEY,
    'FeastBasket': 'T - 5 20 52 28 20 50 10 72 20 80 52;r o 38 48 13 13;y o 60 46 15 12;T 10 52 90 52 78 88 22 88;t - 3 16 64 84 64;t - 3 20 76 80 76',
    **{f'hourglass{n}': marked(GLASS, mark) for n, mark in enumerate((HAMMER, SWORDS, CROSS, BOOK), 1)}, 'hourglass0': GLASS,
    'RoughLeather': HIDE.format('t', 'T'), 'FineLeather': HIDE.format('T', 's'), 'RoyalLeather': HIDE.format('r', 'R'),
    'RoughIngot': BAR.format('m', 'M', 'K'), 'FineIngot': BAR.format('M', 'w', 'm'), 'RoyalIngot': BAR.format('y', 'Y', 'o'),
    'RoughGem': GEM.format('g', 'G'), 'FineGem': GEM.format('b', 'B'), 'RoyalGem': GEM.format('p', 'P'),
}
ITEMS['dafault'] = ITEMS['default']  # as some windows ask for it
for name, field, goods, cloth in (('food', 'Farm', WHEAT, 'g'), ('wood', 'Sawmill', LOGS, 'c'), ('iron', 'IronMine', IRON, 'r'),
                                  ('silver', 'SilverMine', SILVER, 'b'), ('gold', 'GoldMine', GOLD, 'p')):
    sack = f'{cloth} 34 8 66 8 57 28 43 28;{cloth} o 50 60 39 35;y - 6 39 26 61 26;'
    ITEMS |= {name: goods, name + '01': sack + placed(goods, .62, 50, 61), name + '03': goods, 'Boost' + field: marked(goods, UP)}
    if name != 'gold':
        ITEMS |= {name + '02': placed(goods, .68, 50, 33) + CART, 'Open' + name.title(): goods}

GAINS = {'Truce': DOVE, 'Attack': SWORD, 'Defence': SHIELD, 'MarchSize': ITEMS['MarchBanner'], 'Gather': ITEMS['GatherFlag'], 'Rations': BREAD,
         'Foreman': WORKER, 'Disguise': MASK, 'Patrol': EYE, 'Vip': CROWN}
TECHS = {'Archery': BOW, 'Carpentry': HAMMER, 'Farming': WHEAT, 'Foraging': ITEMS['FeastBasket'], 'Forestry': LOGS, 'Herbalism': LEAF,
         'Horsemanship': HORSESHOE, 'Logistics': BOOT, 'Masonry': WALL, 'Mining': PICK, 'Minting': SILVER, 'Packing': SACK, 'Scholarship': BOOK,
         'Pitfalls': 't 6 76 94 76 94 90 6 90;' + ''.join(f'M {x - 10} 76 {x} 20 {x + 10} 76;' for x in (22, 50, 78)), 'Siegecraft': WHEEL,
         'Snares': ring('T', 7, 26, 50, 62) + 'T - 7 50 6 50 34;t - 12 50 28 50 38', 'Storehouses': ITEMS['WoodenBox'], 'Surgery': CROSS,
         'Swordsmanship': SWORD}
TALENTS = {'BattleCry': ITEMS['RallyHorn'], 'Diligence': HAMMER, 'Endurance': HEART, 'HarvestHome': ITEMS['food02'], 'Haste': BOOT, 'Healing': CROSS,
           'Hospitality': button('Tavern'), 'Husbandry': WHEAT, 'Resolve': SHIELD, 'RichHarvest': ITEMS['FeastBasket'], 'SecondWind': BOLT,
           'SwiftReturn': BACK.format('Y'), 'Thrift': GOLD, 'Vigour': SWORD}
SKILLS = {'Hunt': ITEMS['LionMeat'], 'KeenNose': EYE, 'Roar': HORN.format('Y', 'r'), 'SoftPaws': PAW.format('Y'), 'StrongBack': SACK, 'ThickMane': SHIELD}

PICTURES = {
    **{'item_' + name: shapes for name, shapes in ITEMS.items()},
    **{f'{kind}_{name}': medal(shapes) for kind, all in (('Gain', GAINS), ('Tech', TECHS), ('Talent', TALENTS), ('LionSkill', SKILLS))
       for name, shapes in all.items()},
    **{f'tech_tree_icon_{n}': medal(shapes) for n, shapes in enumerate((CITY, WHEAT, WALL, SWORDS, LEAF), 2)},
    **{f'SZ_TX0{n}': 'k o 50 50 48 48;b o 50 49 44 44;' + lion(mane) for n, mane in enumerate(MANES, 1)},
    'SZ_jineng01': medal(PAW.format('m')),
    'JS_HeiMingDan': medal(ring('R', 12, 38) + 'R - 12 24 24 76 76'), 'JS_HeiMingDan2': medal('G - 14 16 52 40 76 86 26'),
    'TechRing': 'o o 50 50 49 49;Y o 50 49 47 47;k o 50 50 44 44',
    'LevelBadge': 'y 50 2 94 14 90 66 50 98 10 66 6 14;k 50 8 88 18 84 63 50 91 16 63 12 18;K 50 8 88 18 84 63 50 91',
    'TipPointer': 'y 0 0 100 0 50 60',
    'TY_KeJiXian': 'y -50 -50 150 -50 150 150 -50 150', 'TY_KeJiXian02': 'm -50 -50 150 -50 150 150 -50 150',
}
SIZES = {'TipPointer': (40, 24), 'TY_KeJiXian': (8, 8), 'TY_KeJiXian02': (8, 8), 'TechRing': (160, 160), 'LevelBadge': (160, 160),
         **{f'SZ_TX0{n}': (160, 160) for n in (1, 2, 3)}}
LIGHTS = {  # colour, and how bright it is at x, y between -1 and 1
    'RewardShine': ((255, 226, 140), lambda x, y: (1 - math.hypot(x, y)) * (1.3 + math.cos(10 * math.atan2(y, x)))),
    'EdgeGlow': ((255, 255, 255), lambda x, y: max(0, (x ** 6 + y ** 6) ** (1 / 6) - .3) ** 2 * 1.6),
    'SetGlow': ((255, 255, 255), lambda x, y: 1 - abs((x ** 8 + y ** 8) ** .125 - .84) * 7),
}


def main(art):
    for name, shapes in PICTURES.items():
        size = SIZES.get(name, (96, 96))
        save(art / f'common/{name}.png', draw(shapes, *size), *size)
    steps = [(n + .5) / 48 - 1 for n in range(96)]
    for name, (colour, light) in LIGHTS.items():
        covers = [max(0, min(1, light(x, y))) for y in steps for x in steps]
        save(art / f'common/{name}.png', [[v * cover for v in (*colour, 255)] for cover in covers], 96, 96)


if __name__ == '__main__':
    main(Path(sys.argv[1]))

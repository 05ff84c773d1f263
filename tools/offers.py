#!/usr/bin/env python3
"""Draws what the shop, the welfare centre and the forge show: banners, packs, cards, privileges, equipment.

  tools/offers.py content/art/

Drawings are written as in signs.py.
"""
import sys
from pathlib import Path

import signs
from signs import draw, save

signs.COLOURS.update(p=0x7a5aa6, P=0xa48bcb, e=0x3f8f8f, E=0x74bdb6, n=0x27314a)


def moved(shapes, by, x, y):
    """The same drawing, so many times as large, with its middle at x, y."""
    drawn = []
    for shape in filter(str.strip, shapes.split(';')):
        letter, *words = shape.split()
        kind = [words.pop(0)] if words[0] in ('o', '-') else []
        v = [float(word) for word in words]
        before, after = (v[:1], []) if kind == ['-'] else ([], v[2:] if kind else [])
        points = v[len(before):len(v) - len(after)]
        placed = [(y if i % 2 else x) + (n - 50) * by for i, n in enumerate(points)]
        drawn.append(' '.join([letter, *kind, *(f'{n:.2f}' for n in [*(n * by for n in before), *placed, *(n * by for n in after)])]))
    return ';'.join(drawn) + ';'


def tinted(shapes, dark, light):
    """With these colours in place of a and A."""
    return ';'.join({'a': dark, 'A': light}.get(shape[0], shape[0]) + shape[1:] for shape in shapes.split(';') if shape) + ';'


COIN = 'o o 50 53 40 40;y o 50 48 40 40;o o 50 48 29 29;Y o 50 48 26 26;o 50 30 63 48 50 66 37 48;'
PRESENT = ('a 16 44 84 44 84 90 16 90;A 10 32 90 32 90 48 10 48;y 44 32 56 32 56 90 44 90;'
           'Y - 7 50 30 34 14 24 22 34 31 66 31 76 22 66 14 50 30;')
OPENED = 'm 16 46 84 46 84 90 16 90;k 16 46 26 36 74 36 84 46;M 16 46 2 30 14 22 26 36;M 84 46 98 30 86 22 74 36;C 44 46 56 46 56 90 44 90;'
CHEST = ('t 10 48 90 48 86 88 14 88;T 10 48 14 28 26 18 74 18 86 28 90 48;y - 6 10 49 90 49;y - 6 26 20 24 86;y - 6 74 20 76 86;'
         'Y 42 42 58 42 58 64 42 64;k o 50 53 3 4;')
CARD = 'a 6 22 94 22 94 80 6 80;A 6 30 94 30 94 42 6 42;c - 4 16 58 46 58;c - 4 16 68 36 68;' + moved(COIN, .4, 72, 62)
CROWN = 'y 10 28 32 50 50 18 68 50 90 28 82 78 18 78;o 18 72 82 72 81 84 19 84;r o 50 58 6 6;Y o 10 26 6 6;Y o 50 16 6 6;Y o 90 26 6 6;'
CLOCK = 'e o 50 50 42 42;c o 50 50 34 34;k - 6 50 26 50 50 66 60;'
HAMMER = 'T - 11 24 86 62 34;m 38 24 56 6 92 36 76 56;M 38 24 56 6 66 14 48 33;'
SPROUT = 'g - 7 50 70 50 34;G o 32 32 19 11;g o 68 22 20 12;t 22 62 78 62 70 94 30 94;' + moved(COIN, .26, 50, 78)
KEY = 'y - 10 42 58 86 14;y - 9 72 28 84 40;y - 9 60 40 68 48;o o 30 70 23 23;Y o 30 68 22 22;r o 30 68 10 10;'
STAR = 'Y 50 6 62 37 95 38 69 58 78 91 50 72 22 91 31 58 5 38 38 37;'
BREAD = 'o o 50 56 44 27;y o 50 50 42 24;c - 5 30 54 38 38;c - 5 46 56 54 38;c - 5 62 56 70 42;'
LOGS = ''.join(f't o {x} {y} 21 21;T o {x} {y} 16 16;S o {x} {y} 7 7;' for x, y in ((28, 68), (72, 68), (50, 32)))
BOLT = 'Y 60 4 20 56 46 56 38 96 82 40 55 40;'
PAW = 'y o 50 66 24 20;y o 20 44 10 13;y o 39 26 10 14;y o 61 26 10 14;y o 80 44 10 13;'
SHIELD = 'M 50 4 90 16 86 62 50 96 14 62 10 16;b 50 12 82 22 79 59 50 87 21 59 18 22;' + moved(STAR, .45, 50, 46)
PHONE = 'k 28 4 72 4 72 96 28 96;B 33 12 67 12 67 82 33 82;c - 4 40 36 60 36;c - 4 40 48 54 48;'
BANK = 'A 6 34 50 8 94 34;a 6 82 94 82 94 94 6 94;' + ''.join(f'c - 10 {x} 42 {x} 76;' for x in (22, 50, 78))

# Helmet, armour, shoes, weapon, gloves, necklace: by the letters that their icons are named with.
PARTS = {
    ('Helmet', 'TK'): 'a - 12 50 20 56 8 72 8;m o 50 50 34 32;m 16 50 84 50 80 92 20 92;M 50 18 30 25 17 45 20 92 50 92;'
                      'n 26 50 74 50 74 60 56 62 56 92 44 92 44 62 26 60;A - 6 20 44 80 44',
    ('Armour', 'KJ'): 'm 32 12 50 22 68 12 94 26 86 48 74 44 72 90 28 90 26 44 14 48 6 26;M 32 12 50 22 50 90 28 90 26 44 14 48 6 26;'
                      'a 38 34 62 34 60 56 50 66 40 56;A - 8 29 78 71 78',
    ('Shoes', 'XZ'): 'T 26 12 62 12 60 56 88 70 92 86 24 86;t - 8 26 88 90 88;a 22 8 66 8 65 26 23 26;A - 5 46 42 60 42;A - 5 46 54 60 54',
    ('Weapon', 'WQ'): 'M 94 6 88 26 44 68 32 56 74 12;m 94 6 88 26 44 68 38 62;t - 9 36 64 16 84;a - 9 22 50 50 78;A o 13 87 8 8',
    ('Gloves', 'ST'): 'T 28 42 76 42 72 76 32 76;T - 11 33 44 31 18;T - 11 46 44 45 11;T - 11 59 44 59 13;T - 11 70 46 73 22;'
                      'T - 12 32 64 13 48;a 28 72 76 72 80 94 24 94;A o 52 56 8 8',
    ('Necklace', 'XL'): 'y - 5 30 8 18 22 20 42 34 56 50 62 66 56 80 42 82 22 70 8;Y 50 52 70 74 50 98 30 74;a 50 60 63 74 50 90 37 74',
}


def heap(coins):
    places = [(50, 72), (24, 74), (76, 74), (37, 52), (63, 52), (50, 30)][:coins]
    return moved(COIN, .7, 50, 50) if coins == 1 else ''.join(moved(COIN, .44, x, y) for x, y in reversed(places))


ICONS = {
    'Gold_1': heap(1), 'Gold_2': moved(COIN, .6, 36, 42) + moved(COIN, .6, 62, 60), 'Gold_3': heap(5), 'Gold_4': heap(6),
    'Gold_5': CHEST, 'Gold_6': moved(CHEST, .9, 50, 42) + ''.join(moved(COIN, .34, x, 82) for x in (18, 82, 39, 61)),
    'Card_Week': tinted(CARD, 'b', 'B'), 'Card_Month': tinted(CARD, 'p', 'P'),
    'Daily_Bread': BREAD, 'Daily_Timber': LOGS, 'Daily_Time': CLOCK, 'Daily_March': tinted(PARTS['Shoes', 'XZ'], 'g', 'G'),
    'Daily_Mystery': tinted(PRESENT, 'p', 'P') + moved(STAR, .36, 80, 76),
    'TY_SuoTou': signs.SCENE['Sign_Lock'], '7D_liwu01': tinted(PRESENT, 'r', 'R'), '7D_liwu02': OPENED, 'Feast_Key': KEY, 'PageDot': 'w o 50 50 46 46',
    'Welfare_Discount': tinted(PRESENT, 'g', 'G'), 'Welfare_Cards': tinted(CARD, 'p', 'P'), 'Welfare_First': CHEST,
    'Welfare_Fund': SPROUT, 'Welfare_GoldBack': heap(6), 'Welfare_PackBack': tinted(PRESENT, 'b', 'B'), 'Welfare_Builder': HAMMER,
    'Vip_Time': CLOCK, 'Vip_Food': BREAD, 'Vip_Wood': LOGS, 'Vip_Attack': tinted(PARTS['Weapon', 'WQ'], 'y', 'Y'), 'Vip_Stamina': BOLT,
    'Vip_Build': HAMMER, 'Vip_Gather': CHEST, 'Vip_Train': tinted(PARTS['Helmet', 'TK'], 'r', 'R'),
    'Google_Pay_Icon': tinted(CARD, 'g', 'G'), 'SMS_Icon': PHONE, 'Line_Pay_Icon': tinted(CARD, 'e', 'E'),
    'Vietnam_Bank_Icon': tinted(BANK, 'r', 'R'), 'Mandiri_Icon': tinted(BANK, 'y', 'Y'), 'Permata_Bank_Icon': tinted(BANK, 'g', 'G'),
    'Mandiri_Online_Icon': tinted(CARD, 'o', 'Y'), 'OTC_Icon': heap(5),
}
for (part, letters), shapes in PARTS.items():
    ICONS[f'Equip_Lionheart_{part}'] = tinted(shapes, 'r', 'Y')
    ICONS[f'Equip_Harvester_{part}'] = tinted(shapes, 'g', 'G')
    ICONS[f'ZB_{letters}Lv50'] = tinted(shapes, 'b', 'B')
    ICONS[f'ZB_{letters}0'] = ';'.join('K' + shape[1:] for shape in shapes.split(';'))

# Their colour, and what stands on the right; the left is kept free for words.
BANNERS = {
    'SC_Gold': ('p', CROWN), 'FLZX_shouchong': ('r', CHEST), 'FLZX_TeHui': ('g', ''),
    'Welfare_Discount': ('g', tinted(PRESENT, 'r', 'R')), 'Welfare_Cards': ('p', tinted(CARD, 'b', 'B')), 'Welfare_First': ('r', CHEST),
    'Welfare_Fund': ('e', SPROUT), 'Welfare_GoldBack': ('t', heap(6)), 'Welfare_PackBack': ('b', ''), 'Welfare_Builder': ('b', HAMMER),
    'Gift_Supplies': ('g', moved(LOGS, .7, 34, 40) + moved(BREAD, .7, 64, 72)), 'Gift_Arms': ('r', tinted(PARTS['Weapon', 'WQ'], 'y', 'Y')),
    'Gift_Lion': ('t', PAW), 'Gift_Boosts': ('e', SHIELD), 'Gift_Mine': ('o', heap(6)), 'Gift_Glory': ('p', CROWN),
}


def banner(colour, emblem):
    rays = ''.join(f'x 78 18 {x} {y} {x + dx} {y + dy};' for x, y, dx, dy in ((40, -2, 14, 0), (70, -2, 12, 0), (102, 0, 0, 12),
                                                                              (102, 28, -8, 12), (60, 38, 14, 0), (0, 14, 0, 16)))
    ground = f'{colour} -2 -2 102 -2 102 40 -2 40;X -2 -2 102 -2 102 40 -2 40;' + rays * 4 + 'X o 20 44 50 14;'
    return ground + moved(emblem, .24, 77, 17)


def main(art):
    for folder, pictures, size in (('common', ICONS, (128, 128)),
                                   ('Textures/Activity', {n: banner(*b) for n, b in BANNERS.items()}, (688, 240))):
        for name, shapes in pictures.items():
            save(art / folder / f'{name}.png', draw(shapes, *size), *size)


if __name__ == '__main__':
    main(Path(sys.argv[1]))

#!/usr/bin/env python3
"""Draws the signs of marches and rallies, in the way of signs.py.

  tools/marches.py content/art/
"""
import sys
from pathlib import Path

from signs import FACES, LION, WORK, draw, save, scaled

SWORD = 'M - 9 30 70 74 26;y - 7 24 56 44 76;T - 7 30 70 22 78'
SHIELD = 'M 26 24 74 24 74 54 50 82 26 54;{0} 32 30 68 30 68 52 50 74 32 52'
HAMMER = 'T - 8 30 76 58 40;M - 16 46 28 70 46'

# What a march is for, in the queue.
FLAGS = {
    'Gather': 'T o 50 60 24 20;T 40 44 34 26 66 26 60 44;y - 5 39 42 61 42;Y o 50 62 8 8',
    'Attack': SWORD,
    'Scout': 'c o 50 50 30 17;b o 50 50 14 14;k o 50 50 6 6',
    'Rally': 'T - 5 32 22 32 80;r 34 24 76 24 64 38 76 52 34 52',
    'Reinforce': SHIELD.format('g') + ';c - 6 50 38 50 60;c - 6 39 49 61 49',
    'Trade': 'Y o 50 40 17 13;T 22 42 78 42 72 64 28 64;c o 36 70 8 8;c o 64 70 8 8',
    'Occupy': 'c 18 74 50 24 82 74;t 40 74 50 50 60 74',
    'Garrison': 'M 30 78 30 26 40 26 40 34 46 34 46 26 54 26 54 34 60 34 60 26 70 26 70 78;k 43 78 43 58 57 58 57 78',
    'Invest': 'B 50 20 74 46 50 82 26 46;c 50 20 60 46 40 46',
    'Build': HAMMER,
    'TearDown': HAMMER + ';R - 6 56 58 78 80;R - 6 78 58 56 80',
}

SIGNS = {
    'Route': 'w 14 8 46 8 86 50 46 92 14 92 54 50',
    'Arrow': 't - 4 6 50 82 50;M 78 42 98 50 78 58;c 2 41 20 50 2 59',
    'Rock': 'm 10 44 34 12 72 14 94 52 70 90 26 86;M 34 12 72 14 60 44 24 46',
    'LionFrame': 'w o 50 42 41 41;w 32 74 68 74 50 98;k o 50 42 34 34;k o 88 78 12 12',
    'FoldRight': WORK + 'Y 38 26 72 50 38 74',
    'FoldDown': WORK + 'Y 26 38 74 38 50 72',
    'TY_TianJia': 'g o 50 50 46 46;w - 11 50 28 50 72;w - 11 28 50 72 50',
    'None': 'b o 50 50 46 46;w o 45 44 20 20;b o 45 44 13 13;w - 9 58 58 72 72',  # a rally that has left can only be looked at
    'TY_JinGongL': 'G 6 38 54 38 54 16 96 50 54 84 54 62 6 62',
    'TY_JinGongR': 'R 94 38 46 38 46 16 4 50 46 84 46 62 94 62',
    'TY_GreenDitiao': 'g -5 -5 105 -5 105 105 -5 105',
    'TY_Ditiaokuang': 'r -5 -5 105 -5 105 105 -5 105',
    'item_attack': WORK + SWORD,
    'item_defense': WORK + SHIELD.format('b'),
}


def main(art):
    pictures = {f'marches/{name}': shapes for name, shapes in SIGNS.items()}
    pictures.update({f'common/Flag_{name}': WORK + shapes for name, shapes in FLAGS.items()})
    pictures['Textures/PlayerAllImage/JJ_MoRen'] = WORK + 'm o 50 38 16 17;m 24 80 32 60 68 60 76 80 50 90'
    for number, (temper, mane) in enumerate({'Brave': 'tT', 'Calm': 'mM', 'Playful': 'or'}.items(), 1):
        portrait = WORK + scaled(LION.format(*mane) + ';' + FACES['Idel'], .82)
        pictures[f'marches/Lion_{temper}_Round'] = pictures[f'marches/SZ_TXY{number:02}'] = portrait
    for name, shapes in pictures.items():
        save(art / (name + '.png'), draw(shapes, 96, 96), 96, 96)


if __name__ == '__main__':
    main(Path(sys.argv[1]))

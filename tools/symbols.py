#!/usr/bin/env python3
"""Draws the symbols that many windows share, the kinds of letters, and the languages' flags. See signs.py for the shapes.

  tools/symbols.py content/art/
"""
import sys
from pathlib import Path

import signs
from campaign import star
from hud import BANNER, CUP, GIFT, LETTER, SPEECH, boss
from icons import (BOLT, BOOK, BOX, EYE, FLAG, GLASS, HEART, HELMET, HORN, KEY, LIONS_HEAD, PAW, PICK, SACK, SHIELD, SWAP,
                   SWORD, SWORDS, WHEAT, WORKER, button, marked, medal, placed, ring)
from kingdom import BLUE, tower
from signs import CART, WALKERS, draw, save

signs.COLOURS.update(flagRed=0xcf4038, flagBlue=0x2f55a0, flagGreen=0x2f9155, flagYellow=0xf4c93c, flagBlack=0x20222a, toast=0x161d2e)

FRIENDS = 'B o 68 80 26 18;B o 68 70 20 18;S o 68 38 14 15;G o 36 82 31 16;G o 36 72 25 20;s o 36 32 17 18;'
CLOCK = 'k o 50 50 47 47;c o 50 50 40 40;k - 8 50 24 50 52 70 62;'
SKULL = 'c o 50 42 36 34;c 30 62 70 62 68 90 32 90;k o 35 46 10 11;k o 65 46 10 11;k 50 56 56 68 44 68;k - 3 43 78 43 90;k - 3 57 78 57 90;'
TICK = 'k - 24 18 54 40 76 84 24;G - 15 18 54 40 76 84 24;'
PLUS = 'w - 15 20 50 80 50;w - 15 50 20 50 80;'
INFO = button('Details')
ASKING = 'c - 13 30 32 36 18 50 14 64 18 70 32 62 44 50 53 50 63;c o 50 85 9 9;'
CALENDAR = 'c 10 18 90 18 90 90 10 90;r 10 16 90 16 90 36 10 36;k - 6 30 8 30 24;k - 6 70 8 70 24;g - 10 30 62 45 76 72 48;'
GLOBE = 'B o 50 50 44 44;G 24 30 44 20 50 36 38 48 42 66 30 60;G 58 48 78 42 82 60 66 78;'
TRUMPET = HORN.format('Y', 'o')


def knob(thing):
    """A round button."""
    return 'K o 50 52 46 46;b o 50 48 46 45;' + placed(thing, .62, 50, 48)


def rounded(colour, inset):
    near, far, width = 16, 84, 32 - 2 * inset
    return f'{colour} - {width} {near} {near} {far} {near} {far} {far} {near} {far} {near} {near};{colour} {near} {near} {far} {near} {far} {far} {near} {far};'


SYMBOLS = {
    'icon_attack': SWORDS, 'icon_defense': SHIELD, 'icon_heart': HEART, 'icon_sword': SWORD, 'icon_speed': BOLT, 'icon_troops': HELMET,
    'icon_skull': SKULL, 'icon_alliance': BANNER, 'icon_mail': boss(LETTER), 'icon_friend': boss(marked(FRIENDS, PLUS)),
    'Icon_Check': TICK, 'Icon_Hourglass': GLASS, 'Icon_Gift': GIFT.format('R', 'Y'), 'Icon_Letter': boss(LETTER),
    'ToastBg': rounded('o', 0) + rounded('toast', 2),
    'item_attack': SWORDS, 'item_defense': SHIELD,
    'Icon_Up': button('Upgrade'), 'Icon_Right': 'Y 8 38 52 38 52 14 94 50 52 86 52 62 8 62',
    **{'Icon_' + name: boss(thing) for name, thing in {
        'Friends': FRIENDS, 'Key': KEY, 'Book': GLOBE, 'Horn': TRUMPET, 'Option': button('Steward'), 'Chat': SPEECH, 'Market': ASKING,
        'Ban': ring('R', 12, 38) + 'R - 12 24 24 76 76', 'Info': BOOK}.items()},
    # Kinds of account; the services' own marks are not ours to draw.
    'GooglePlay': medal(KEY, 'c', 'g'), 'GameCenter': medal(CUP, 'c', 'p'), 'fackbook': medal(FRIENDS, 'c', 'k'),
    'TY_About': knob(INFO), 'TY_Clock': CLOCK, 'TY_Workers': placed(WORKER, 1.15), 'Lion': LIONS_HEAD,
    'Soldier_Scout': WALKERS['Cavalry'][0], 'Soldier_Carter': placed(SACK, .62, 50, 40) + CART, 'Welfare_SignInDaily': CALENDAR,
    'TY_DiaoXiang': 'm 22 78 78 78 84 96 16 96;M 34 40 66 40 70 78 30 78;m 50 40 66 40 70 78 50 78;M o 50 26 13 14;M - 5 78 8 74 76;M - 8 62 46 74 52',
}
LETTERS = {
    'Alliance': (BANNER, 'k'), 'Defeat': (SKULL, 'm'), 'Gather': (WHEAT, 'g'), 'Gift': (GIFT.format('R', 'Y'), 'p'), 'Herald': (TRUMPET, 'b'),
    'Hunt': (PAW.format('c'), 't'), 'Letter': (LETTER, 'b'), 'Mine': (PICK, 'p'), 'Rally': (FLAG.format('Y'), 'r'), 'Scout': (EYE, 'k'),
    'Shield': (SHIELD, 'g'), 'Shop': (BOX.format('t', 'T', 'y'), 'k'), 'Tower': (placed(tower(BLUE, 0, 0, 18, 36), 1.2, 50, 56), 'g'),
    'Trade': (SWAP, 'k'), 'Victory': (CUP, 'r'),
}

HIGH = 68  # a flag is 100 wide


def band(colour, left, top, right, bottom):
    return f'{colour} {left} {top} {right} {top} {right} {bottom} {left} {bottom};'


def across(*colours):
    return ''.join(band(colour, 0, n * HIGH / len(colours), 100, HIGH) for n, colour in enumerate(colours))


def upright(*colours):
    return ''.join(band(colour, n * 100 / len(colours), 0, 100, HIGH) for n, colour in enumerate(colours))


FLAGS = {
    'en': across('flagBlue') + ''.join(f'{colour} - {width} 0 0 100 68;{colour} - {width} 0 68 100 0;' for colour, width in (('w', 13), ('flagRed', 4))) +
    ''.join(f'{colour} - {width} 50 0 50 68;{colour} - {width} 0 34 100 34;' for colour, width in (('w', 21), ('flagRed', 12))),
    'de': across('flagBlack', 'flagRed', 'flagYellow'), 'fr': upright('flagBlue', 'w', 'flagRed'), 'it': upright('flagGreen', 'w', 'flagRed'),
    'tr': across('flagRed') + 'w o 38 34 17 17;flagRed o 43 34 13.5 13.5;' + star('w', 60, 34, 8),
    'id': across('flagRed', 'w'), 'pl': across('w', 'flagRed'), 'ru': across('w', 'flagBlue', 'flagRed'),
    'tw': across('flagRed') + band('flagBlue', 0, 0, 50, 34) + star('w', 25, 17, 13, 7, 12),
    'cn': across('flagRed') + star('flagYellow', 18, 19, 11) + ''.join(star('flagYellow', *at, 3.6) for at in ((35, 7), (42, 15), (42, 25), (35, 33))),
    'es': across('flagRed', 'flagYellow', 'flagYellow', 'flagRed') + 'flagRed 23 26 37 26 37 38 30 43 23 38',
    'pt': upright('flagGreen', 'flagGreen', 'flagRed', 'flagRed', 'flagRed') + 'flagYellow o 40 34 15 15;flagRed o 40 34 10 10;w 35 28 45 28 45 37 40 41 35 37',
    'kr': across('w') + 'flagBlue o 50 34 16 16;flagRed 34 34 36 26 42 20 50 18 58 20 64 26 66 34;flagRed o 42 34 8 8;flagBlue o 58 34 8 8;' +
    ''.join(f'flagBlack - 2.4 {50 + i * (22 + n)} {34 + j * (22 + n * .7)} {50 + i * (30 + n)} {34 + j * (10 + n * .7)};'
            for i in (-1, 1) for j in (-1, 1) for n in (0, 4, 8)),
    'ar': across('flagGreen') + 'w - 5 58 15 50 11 42 16 43 25 52 29 60 27 44 35 39 46 45 55 62 56',  # a letter: many lands speak it
    'cz': across('w', 'flagRed') + 'flagBlue 0 0 50 34 0 68', 'ir': across('flagGreen', 'w', 'flagRed') + 'flagRed o 50 34 7 7',
}


def main(art):
    pictures = {**SYMBOLS, **{f'Mail_{name}': medal(thing, 'y', ground) for name, (thing, ground) in LETTERS.items()}}
    for name, shapes in pictures.items():
        save(art / f'common/{name}.png', draw(shapes, 96, 96), 96, 96)
    # Shown in its own size, and hung higher than a title bar's middle: the room above brings it down.
    save(art / 'common/AboutIcon.png', [[0] * 4] * 56 * 30 + draw(knob(ASKING), 56, 56), 56, 86)
    for name, shapes in FLAGS.items():  # on a square, as everything that stands for an icon
        cloth = draw(shapes, 96, 64)
        margin = [[0] * 4] * 96 * 16
        save(art / f'common/Flag_{name}.png', margin + cloth + margin, 96, 96)


if __name__ == '__main__':
    main(Path(sys.argv[1]))

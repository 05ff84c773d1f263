#!/usr/bin/env python3
"""Makes the README's sheet of the pictures that tests/scripts/showcase.txt leaves. Needs python3-pil.

  tools/showcase.py build/pictures docs/korv.png
"""
import sys

from PIL import Image

WIDTH, HEIGHT, GAP = 405, 720, 8

sheet = Image.new('RGB', (3 * WIDTH + 2 * GAP, 2 * HEIGHT + GAP), 'white')
for n in range(6):
    picture = Image.open(f'{sys.argv[1]}/showcase-{n + 1}.png').convert('RGB').resize((WIDTH, HEIGHT), Image.LANCZOS)
    sheet.paste(picture, (n % 3 * (WIDTH + GAP), n // 3 * (HEIGHT + GAP)))
sheet.save(sys.argv[2], optimize=True)

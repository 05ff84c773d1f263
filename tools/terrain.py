#!/usr/bin/env python3
"""The ground of the kingdom's map: terrain.py OUT writes what stands on every tile, and the models that stand there."""

import json
import random
import sys
import zlib
from pathlib import Path

SIDE = 1200  # tiles

# name of the picture, how often each of its sizes comes (1 by 1 tiles, 2 by 2 ...)
FOREST = ("Tree_Forest", (12, 6, 4))
ROCKS = ("Rock_Hill", (8, 5, 3))
LAKES = ("Water_Lake", (0, 4, 4))
RUINS = ("Tower_Ruin", (4, 0, 0))
KINDS = (FOREST, ROCKS, LAKES, RUINS)

# Where kingdoms build, and where the first lord settles, nothing is in the way.
CLEAR = [(x, y, 12) for x in (400, 796) for y in (400, 796)] + [(598, 598, 40), (436, 760, 5)]


def models():
    """(kind, tiles along a side) by number, from 1."""
    return [(kind, size) for kind in KINDS for size, count in enumerate(kind[1], 1) for _ in range(count)]


def template(number, kind, size):
    """One square picture, whose middle lies on the middle of its tiles."""
    side = round(size * 1.28 * (1.13 + number % 4 / 20), 2)
    high = int(side / 0.64)  # in tiles; the map lifts a model by half of them, and counts from its lowest tile
    pivot = 0.5 + (high - size) * 0.32 / side
    return f"plain CONPrefab picture sprite={kind[0]} extent={side:.2f},{side:.2f} pivot=0.5,{pivot:.3f} order=-2\n"


def landscape(rand, step):
    """Hills from 0 to 1, so many tiles apart, with smooth slopes between them."""
    count = SIDE // step + 2
    height = [[rand.random() for _ in range(count)] for _ in range(count)]
    ease = [(t / step) ** 2 * (3 - 2 * t / step) for t in range(step)]

    def at(x, y):
        (i, dx), (j, dy) = divmod(x, step), divmod(y, step)
        a, b = height[j], height[j + 1]
        low = a[i] + (a[i + 1] - a[i]) * ease[dx]
        return low + (b[i] + (b[i + 1] - b[i]) * ease[dx] - low) * ease[dy]

    return at


def ground(all_models):
    """Woods and rocks gather where their land is high; everything else is open."""
    rand = random.Random(7)
    wild, stony = landscape(rand, 24), landscape(rand, 60)
    tiles = [0] * (SIDE * SIDE)
    by_kind = {kind[0]: [n for n, (k, _) in enumerate(all_models, 1) if k is kind] for kind in KINDS}
    for _ in range(SIDE * SIDE // 8):
        x, y = int(rand.random() * SIDE), int(rand.random() * SIDE)
        if rand.random() > wild(x, y) ** 4 * 1.6 + 0.02:
            continue
        luck = rand.random()
        kind = LAKES if luck < 0.03 else RUINS if luck < 0.035 else ROCKS if stony(x, y) > 0.55 else FOREST
        numbers = by_kind[kind[0]]
        number = numbers[int(rand.random() * len(numbers))]
        size = all_models[number - 1][1]
        # It stands on its lowest tile and covers those behind.
        covered = [(x - i, y - j) for i in range(size) for j in range(size)]
        if min(x, y) < size or any(tiles[i + SIDE * j] for i, j in covered):
            continue
        if any(abs(x - i) < room and abs(y - j) < room for i, j, room in CLEAR):
            continue
        for i, j in covered:
            tiles[i + SIDE * j] = 100 + number
        tiles[x + SIDE * y] = number
    return tiles


def main(out):
    all_models = models()
    assert len(all_models) == 50
    folder = out / "prefabs/Scene/Map/TileObj"
    folder.mkdir(parents=True, exist_ok=True)
    for number, (kind, size) in enumerate(all_models, 1):
        (folder / str(number)).write_text(template(number, kind, size))
    tiles = ground(all_models)
    data = json.dumps({"Datas": tiles}, separators=(",", ":")).encode()
    folder = out / "texts/Prefabs/Scene/Map/MapData"
    folder.mkdir(parents=True, exist_ok=True)
    (folder / "Data.txt").write_bytes(zlib.compress(data, 9))
    # For the local server: one bit a tile, set where nothing can stand.
    bits = "".join("1" if tile else "0" for tile in reversed(tiles))
    (out / "Decorated.bits").write_bytes(int(bits, 2).to_bytes(len(tiles) // 8, "little"))


main(Path(sys.argv[1]))

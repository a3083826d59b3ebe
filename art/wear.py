"""What time does to a car's paint, as one picture that repeats: R and G how the sheet is bent, B where dirt and
rust begin, A scratches.

    python3 art/wear.py           writes assets/textures/carwear.png
"""
import math
import os
import random

from palette import TEXTURES, write_png

SIZE = 256


def blobs(cells, seed):
    """Smooth noise from 0 to 1 with so many cells across."""
    rng = random.Random(seed)
    grid = [[rng.random() for _ in range(cells)] for _ in range(cells)]

    def at(x, y):
        x, y = x * cells / SIZE, y * cells / SIZE
        i, j = int(x), int(y)
        u, v = ((1 - math.cos(math.pi * (t % 1))) / 2 for t in (x, y))
        row = [grid[(j + k) % cells][i % cells] * (1 - u) + grid[(j + k) % cells][(i + 1) % cells] * u for k in (0, 1)]
        return row[0] * (1 - v) + row[1] * v
    return [[at(x, y) for x in range(SIZE)] for y in range(SIZE)]


def layered(first, seed):
    layers = [blobs(first * 2 ** i, seed + i) for i in range(4)]
    return [[sum(layer[y][x] / 2 ** (i + 1) for i, layer in enumerate(layers)) / .9375 for x in range(SIZE)]
            for y in range(SIZE)]


def scratches(count, seed):
    """Thin lines, most of them along the car."""
    rng, field = random.Random(seed), [[0.0] * SIZE for _ in range(SIZE)]
    for _ in range(count):
        x, y = rng.uniform(0, SIZE), rng.uniform(0, SIZE)
        turn, length, depth = rng.gauss(0, .35), rng.randint(12, 90), rng.uniform(.3, 1)
        for step in range(length):
            x, y = x + math.cos(turn), y + math.sin(turn)
            fade = depth * math.sin(math.pi * step / length)
            row = field[int(y) % SIZE]
            row[int(x) % SIZE] = max(row[int(x) % SIZE], fade)
    return field


def write():
    dents, spots, lines = blobs(5, 1), layered(8, 7), scratches(70, 3)

    def slope(here, there):
        return max(0, min(255, round(127.5 + 127.5 * 14 * (here - there))))

    rows = []
    for y in range(SIZE):
        row = []
        for x in range(SIZE):
            row += (slope(dents[y][x - 1], dents[y][(x + 1) % SIZE]), slope(dents[y - 1][x], dents[(y + 1) % SIZE][x]),
                    max(0, min(255, round(255 * (.5 + 1.9 * (spots[y][x] - .5))))), round(255 * lines[y][x]))
        rows.append(row)
    write_png(os.path.join(TEXTURES, "carwear.png"), SIZE, SIZE, 4, rows)


if __name__ == "__main__":
    write()

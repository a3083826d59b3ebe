"""Prints for whole bodies: foil that covers the paint, or leaves it free.

    blender -b -P art/cars/prints.py          writes assets/textures/CarPrints
    blender -b -P art/cars/prints.py -- 4 5   these

Everything is drawn in the car's own space, so patterns run on from view to view of layout.py. The fourth channel is how
much of the paint shines through.
"""
import os
import sys

HERE = os.path.dirname(os.path.realpath(__file__))
sys.path[:0] = [HERE, os.path.dirname(HERE)]
import layout  # noqa: E402
import numpy as np  # noqa: E402
import wear  # noqa: E402
from wear import blend, cloudy, colour, step  # noqa: E402

wear.SIZE = SIZE = 1024
SOFT = .010                                           # metres over which an edge fades


def edge(x):
    """1 where x is above 0."""
    return step(-SOFT, SOFT, x)


class Sheet:
    def __init__(self):
        self.p, self.view = wear.places()
        names = list(layout.VIEWS)
        self.flat = self.view == names.index("top")
        self.ends = (self.view == names.index("front")) | (self.view == names.index("rear"))
        self.x, self.y, self.z = (self.p[..., k] for k in range(3))
        self.along = np.where(self.ends, np.where(self.x > 0, 1.9 + .5 * np.abs(self.y), -1.9 - .5 * np.abs(self.y)), self.x)
        self.image, self.paint = np.ones((SIZE, SIZE, 3)), np.ones((SIZE, SIZE))

    def put(self, text, amount):
        amount = np.clip(np.broadcast_to(amount, self.paint.shape), 0, 1) * (self.view >= 0)
        self.image = blend(self.image, colour(text), amount[..., None])
        self.paint = self.paint * (1 - amount)

    def save(self, number):
        wear.write("CarPrints/print%d.png" % number, np.concatenate([self.image, self.paint[..., None]], 2))


def slow_stripes(s):
    """Slanted bars that thin out towards the nose."""
    along = s.x + .45 * np.where(s.flat, np.abs(s.y), s.z)
    share = np.clip(.58 - .28 * (along + .9), 0, .58)
    bars = share - np.abs((along / .40) % 1 - .5) * 2
    s.put("#FBF1DC", step(-.10, -.06, bars) * (share > .01))
    s.put("#E67F3C", step(.02, .06, bars))


def sunday_flowers(s):
    """Flowers all over, no two neighbours alike."""
    v, u = np.mgrid[0:SIZE, 0:SIZE] / SIZE * layout.METRES
    row = np.floor(v / .46)
    column = np.floor((u + row % 2 * .23) / .46)
    x, y = (u + row % 2 * .23) % .46 - .23, v % .46 - .23
    turn = (column + row) % 3
    for k, (petals, heart) in enumerate((("#FBF1DC", "#E9A83A"), ("#E8877E", "#FBF1DC"), ("#F3C04B", "#8E4A3A"))):
        r, a = np.hypot(x, y), np.arctan2(y, x)
        s.put(petals, edge(.150 * (.80 + .20 * np.cos(8 * a)) - r) * (turn == k))
        s.put(heart, edge(.050 - r) * (turn == k))


def flames(s):
    """Warm colours lick back from the nose."""
    across = np.where(s.flat, np.abs(s.y) * 1.1 + .35, s.z)
    curl = across * 8.6 + .9 * np.sin(s.along * 2.6 + across * 3)
    tongue = 1.15 * np.abs(np.sin(curl)) ** .75 + .30 * np.sin(across * 3.1 + 1)
    for text, reach in (("#D8402A", .0), ("#F08A32", .20), ("#FFD257", .42)):
        s.put(text, edge(s.along - reach + tongue - 1.15 - .55 * s.flat))      # not on the roof


def cow(s):
    """Milk not included."""
    s.put("#F7F2E6", 1)
    p = np.stack([s.x, s.y, np.where(s.flat, 1.0, s.z)], -1)
    s.put("#2F2B2A", step(.515, .540, cloudy(p + 3, .52, 5, 2)))


def picnic(s):
    """A tablecloth with a car under it."""
    u = np.where(s.ends, s.y, s.x)
    v = np.where(s.flat, s.y, s.z)
    s.put("#FBF6EA", 1)
    for c in (u, v):
        s.image = s.image * blend(np.ones(3), colour("#E8705C"), edge(np.abs(c / .17 % 2 - 1) * .17 - .085)[..., None])


def seventies(s):
    """Four warm lines that climb up to the tail."""
    climb = .46 + .34 * step(-.3, -1.7, s.along)
    for k, text in enumerate(("#8A3B22", "#D9622B", "#F0A23A", "#F7D27C")):
        low = climb + .055 * k
        s.put(text, edge(s.z - low) * edge(low + .047 - s.z) * ~s.flat)
        wide = .30 + .055 * k
        s.put(text, edge(np.abs(s.y) - wide) * edge(wide + .047 - np.abs(s.y)) * s.flat)


def jumper(s):
    """Knitted by somebody's aunt: stars and zigzags, right round the car."""
    stitch = .022
    u = np.where(s.ends, s.y, s.x)
    v = np.where(s.flat, np.abs(s.y) + .2, s.z)
    a, b = np.round(u / stitch), np.round(v / stitch)
    s.put("#B8453A", 1)
    band = b % 30
    zig = np.abs(a % 12 - 6)
    light = ((np.abs(band - 4 - zig) < 1) | (np.abs(band - 24 + zig - 3) < 1) | (band == 0) | (band == 29))
    dx, dy = np.abs(a % 16 - 8), np.abs(band - 14)
    light |= ((dx == dy) & (dx < 5)) | ((dx + dy < 2)) | ((dx == 0) & (dy < 6)) | ((dy == 0) & (dx < 6))
    s.put("#FBF1DC", light.astype(float))
    v_shape = np.abs((u / stitch + .5) % 1 - .5) * 2
    s.image *= (1 - .16 * step(.62, .95, np.abs((v / stitch + .5 + .35 * v_shape) % 1 - .5) * 2))[..., None]


def high_tide(s):
    """Waves up to the door handles, and someone swims along."""
    u = np.where(s.ends, s.y * 1.0, s.x)
    sea = np.where(s.flat, -1, 1)
    for text, high, size, shift in (("#8ED0D2", .70, .055, 0), ("#4FA6B4", .56, .050, .3), ("#2F7893", .40, .045, .7)):
        s.put(text, edge(high + size * np.sin((u + shift) * 9.5) - s.z) * (sea > 0))
    fx, fz = (u + 10) % .78 - .39, s.z - .44 - .05 * np.sin(np.floor((u + 10) / .78) * 2)
    body = 1 - np.hypot(fx / .115, fz / .052)
    fin = edge(.052 - np.abs(fz) - np.abs(fx - .145) * .2) * edge(fx - .09) * \
               edge(.155 - fx) * edge(np.abs(fz) * 1.2 - (.13 - fx) * .6 + .02)
    s.put("#F6A23C", np.maximum(step(0, .1, body), fin) * (sea > 0))
    s.put("#FFFFFF", edge(.014 - np.hypot(fx + .065, fz - .010)) * (sea > 0))
    s.put("#23282C", edge(.006 - np.hypot(fx + .067, fz - .010)) * (sea > 0))


def meadow(s):
    """Grass along the sills, daisies above: parks anywhere in spring."""
    u = np.where(s.ends, s.y, s.x)
    for text, high, fine in (("#A9CB72", .60, 21), ("#7FB055", .48, 27), ("#55883F", .36, 33)):
        blade = np.abs((u * fine / 3.0 + .4 * np.sin(u * 5)) % 1 - .5) * 2
        s.put(text, edge(high + .10 * blade + .03 * np.sin(u * 7) - s.z) * ~s.flat)
    rng = np.random.RandomState(4)
    for k in range(30):
        cu, cz, size = -2.5 + 5 * k / 29 + rng.uniform(-.04, .04), rng.uniform(.60, .86), rng.uniform(.052, .075)
        du, dz = u - cu, s.z - cz
        r, a = np.hypot(du, dz), np.arctan2(dz, du)
        s.put("#4F8040", edge(.006 - np.abs(du - .01 * np.sin(dz * 30))) * edge(-dz) * edge(dz + .3) * ~s.flat)
        s.put(("#FFFFFF", "#F4A0AC", "#FFDF7E")[k % 3], edge(size * (.72 + .28 * np.cos(8 * a)) - r) * ~s.flat)
        s.put("#F3B533", edge(size * .36 - r) * ~s.flat)


def two_stripes(s):
    """Nose to tail, as the fast ones have them."""
    wide = np.where(s.flat | s.ends, np.abs(np.abs(s.y) - .19), 9)
    low = np.where(s.flat | s.ends, 9, np.abs(s.z - .37))
    for text, reach in (("#FBF1DC", .135), ("#D0432A", .112), ("#2F4C74", .090)):
        s.put(text, edge(reach - wide))
        s.put(text, edge(reach * .45 - low))


PRINTS = [("Slow Stripes", 1200, slow_stripes), ("Sunday Flowers", 1800, sunday_flowers), ("Two by Two", 1600, two_stripes),
          ("Good Old Seventy", 1900, seventies), ("Hot Lap", 2600, flames), ("Milk Run", 1500, cow), ("Picnic", 1400, picnic),
          ("Aunt's Jumper", 2200, jumper), ("High Tide", 2400, high_tide), ("Meadow", 2400, meadow)]


if __name__ == "__main__":
    wanted = sys.argv[sys.argv.index("--") + 1:] if "--" in sys.argv else []
    for number, (_, _, make) in enumerate(PRINTS):
        if not wanted or str(number) in wanted:
            sheet = Sheet()
            make(sheet)
            sheet.save(number)

"""Prints for whole bodies: they multiply the paint, so white leaves it as it is. They look best on light paint.

    blender -b -P art/cars/prints.py          writes assets/textures/CarPrints/print2.png and on

Everything is drawn in the car's own space, so patterns run on from view to view of layout.py.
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
        self.image = np.ones((SIZE, SIZE, 3))

    def put(self, text, amount):
        self.image = blend(self.image, colour(text), np.clip(amount, 0, 1)[..., None])
        return self

    def save(self, number):
        self.image[self.view < 0] = 1
        wear.write("CarPrints/print%d.png" % number, self.image)


def flames(s):
    """Warm colours lick back from the nose."""
    across = np.where(s.flat, np.abs(s.y) * 1.1 + .35, s.z)
    curl = across * 8.6 + .9 * np.sin(s.along * 2.6 + across * 3)
    tongue = 1.15 * np.abs(np.sin(curl)) ** .75 + .30 * np.sin(across * 3.1 + 1)
    for text, reach in (("#D8402A", .0), ("#F08A32", .20), ("#FFD257", .42)):
        s.put(text, edge(s.along - reach + tongue - 1.15))


def cow(s):
    """Milk not included."""
    p = np.stack([s.x, s.y, np.where(s.flat, 1.0, s.z)], -1)
    s.put("#2F2B2A", step(.515, .540, cloudy(p + 3, .52, 5, 2)))


def picnic(s):
    """A tablecloth with a car under it."""
    u = np.where(s.ends, s.y, s.x)
    v = np.where(s.flat, s.y, s.z)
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
    s.put("#B8453A", np.ones_like(u) * (s.view >= 0))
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
        s.put(("#FFFFFF", "#FFD9E0", "#FFFFFF")[k % 3], edge(size * (.72 + .28 * np.cos(8 * a)) - r) * ~s.flat)
        s.put("#F3B533", edge(size * .36 - r) * ~s.flat)


def two_stripes(s):
    """Nose to tail, as the fast ones have them."""
    wide = np.where(s.flat | s.ends, np.abs(np.abs(s.y) - .19), 9)
    s.put("#2F4C74", edge(.095 - wide))
    s.put("#D0432A", edge(.012 - np.abs(wide - .125)))
    s.put("#2F4C74", edge(.035 - np.abs(s.z - .36)) * ~s.flat * ~s.ends)
    s.put("#D0432A", edge(.008 - np.abs(s.z - .42)) * ~s.flat * ~s.ends)


PRINTS = [("Slow Stripes", 1200, None), ("Sunday Flowers", 1800, None), ("Two by Two", 1600, two_stripes), ("Good Old Seventy", 1900, seventies),
          ("Hot Lap", 2600, flames), ("Milk Run", 1500, cow), ("Picnic", 1400,
           picnic), ("Aunt's Jumper", 2200, jumper), ("High Tide", 2400, high_tide),
          ("Meadow", 2400, meadow)]


if __name__ == "__main__":
    wanted = sys.argv[sys.argv.index("--") + 1:] if "--" in sys.argv else []
    for number, (_, _, make) in enumerate(PRINTS):
        if make and (not wanted or str(number) in wanted):
            sheet = Sheet()
            make(sheet)
            sheet.save(number)

"""The fuel station's yard: a concrete floor with its drain, marks of tyres and oil, and the island between the lanes.

    blender -b -P art/town/forecourt.py                     writes assets/models/fuel/*.glb
    blender -b -P art/town/forecourt.py -- preview DIR      also draws them

The ground is drawn as on the map: its origin is the car's place at the pump, x runs east, y north.
"""
import math
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.realpath(__file__)))
from facade import blossom, chance, disc, quad  # noqa: E402
from fuel import ROOF, disc_roof  # noqa: E402
from kit import Shape, Vector, lerp, place  # noqa: E402
from models import write_models  # noqa: E402
from road import flat  # noqa: E402
from rooms import sheet  # noqa: E402

ISLAND = (-5.2, 3.4, 8.0, .62)                        # from and to along x, its middle, half its width


def ribbon(shape, points, wide=.26, z=.012):
    """What a tyre leaves: soft at its edges and at both ends."""
    rows, count = [], len(points) - 1
    for k, point in enumerate(points):
        along = Vector(points[min(k + 1, count)]) - Vector(points[max(k - 1, 0)])
        out = Vector((-along.y, along.x)).normalized() * wide / 2
        fade = .5 - .5 * max(0, 1 - 4 * min(k, count - k) / count)
        rows.append([shape.vertex((point[0] + side * out.x, point[1] + side * out.y, z), (0, 0, 1), (.5 + .5 * side, fade)) for side in (-1, 1)])
    for (a, b), (c, d) in zip(rows, rows[1:]):
        shape.facing([a, b, d, c], "Stain")


def track(shape, path, steps=16):
    """Both wheels of a car along a bend from a to c, drawn towards b."""
    a, b, c = map(Vector, path)
    points = [a.lerp(b, t).lerp(b.lerp(c, t), t) for t in (k / steps for k in range(steps + 1))]
    for side in (-.72, .72):
        line = []
        for k, point in enumerate(points):
            along = (points[min(k + 1, steps)] - points[max(k - 1, 0)]).normalized()
            line.append((point.x - along.y * side, point.y + along.x * side))
        ribbon(shape, line)


def spot(shape, x, y, half, z=.014):
    ids = [shape.vertex((x + a * half, y + b * half, z), (0, 0, 1), (a / 2 + .5, b / 2 + .5)) for a, b in ((-1, -1), (1, -1), (1, 1), (-1, 1))]
    shape.face(ids, "Stain")


def ground():
    shape, pick = Shape(), chance("forecourt")
    x0, x1, y0, y1 = -8.4, 9.0, -5.0, 6.4
    nx, ny = 5, 3
    for i in range(nx):                               # slabs that were poured one after the other
        for j in range(ny):
            a, b, c, d = lerp(x0, x1, i / nx), lerp(x0, x1, (i + 1) / nx), lerp(y0, y1, j / ny), lerp(y0, y1, (j + 1) / ny)
            sheet(shape, a + .02, b - .02, c + .02, d - .02, .004, pick.choice(("concrete", "concrete", "pewter cloth")), step=1.2)
    flat(shape, x0, x1, y0, y1, .001, "tar")
    for y in (y0 - .16, y1 + .16):                    # what drips there doesn't reach the brook
        flat(shape, x0, x1, y - .15, y + .15, .003, "steel")
        flat(shape, x0, x1, y - .11, y + .11, .005, "tar")
        for k in range(round((x1 - x0) / .16)):
            flat(shape, x0 + .16 * k, x0 + .16 * k + .07, y - .11, y + .11, .007, "iron")
    for x in (x0, x1):                                # a red line, as on the roof
        flat(shape, x - .14, x + .14, y0, y1, .006, "door red")

    a, b, middle, half = ISLAND
    for way, end in ((-1, a), (1, b)):                # stripes lead around the island
        tip = end + way * 3.6
        for side in (-1, 1):
            edge = [(end - way * .3, middle + side * (half + .28)), (tip, middle)]
            shape.polygon([(edge[0][0], edge[0][1] - .06, .008), (edge[1][0], edge[1][1] - .06, .008), (edge[1][0], edge[1][1] + .06, .008),
                           (edge[0][0], edge[0][1] + .06, .008)], "line", (0, 0, 1))
        for k in range(4):
            x, high = end + way * (.55 + .62 * k), (half + .28) * (1 - (.85 + .62 * k) / 3.9)
            shape.polygon([(x - .12, middle - high, .008), (x + .12, middle - high, .008), (x + .12 + way * high * .6, middle + high, .008),
                           (x - .12 + way * high * .6, middle + high, .008)], "line", (0, 0, 1))
    for k in range(9):                                # between those who drive through and those who park
        flat(shape, -12 + 3.4 * k, -10.2 + 3.4 * k, 14.0, 14.12, .008, "line")
    for turn, x, y in ((0, -11.4, 5.2), (180, 13.4, 4.4)):
        word = Shape().text("FUEL", 1.5, "line")
        shape.add(word, place((x, y, .009), turn - 90, -90))

    for path in (((-14, 11.6), (13, 12.4), (11, 3)), ((13, 5), (10, -.4), (1, 0)), ((-1, 0), (-10, .6), (-15, -4)), ((-15, 12.4), (-3, 10.6), (16, 11.4)),
                 ((12, 7), (6, 4.2), (-12, 4.4))) * 2:    # twice: rubber is darker than damp
        track(shape, path)
    for x, y, size in ((.4, .2, 1.1), (-.5, -.3, .7), (1.6, 4.2, .9), (-9.4, 7.6, .8), (-6.6, 5.2, .6), (7.4, 3.4, .8)):
        spot(shape, x, y, size)
    return shape


def island():
    """A kerb with round ends, flowers, and all that a car wants besides fuel. It looks towards the way in."""
    shape, pick = Shape(), chance("fuel island")
    a, b, _, r = ISLAND
    long = (b - a) / 2 - r
    outline = [(side * long + r * math.cos(t), r * math.sin(t)) for side, first in ((1, -90), (-1, 90))
               for t in (math.radians(first + 22.5 * k) for k in range(9))]
    for (x0, y0), (x1, y1) in zip(outline, outline[1:] + outline[:1]):
        out = (y1 - y0, x0 - x1, 0)
        shape.polygon([(x0, y0, 0), (x1, y1, 0), (x1, y1, .13), (x0, y0, .13)], "kerb", out)
        shape.polygon([(x0, y0, .13), (x1, y1, .13), (x1 * .97, y1 * .84, .16), (x0 * .97, y0 * .84, .16)], "kerb", (out[0], out[1], 6))
    shape.polygon([(x * .97, y * .84, .16) for x, y in outline], "paving", (0, 0, 1))
    for x in (-2.45, 2.45):                           # beds
        shape.box((x, 0, .32), (1.9, .66, .34), "stone", .03, skip="d")
        shape.box((x, 0, .47), (1.76, .52, .06), "earth", skip="d")
        for k in range(6):
            at = (x + .29 * (k - 2.5), pick.uniform(-.08, .08), .58)
            shape.ball(at, (.21, .22, .17), ("leaf", "leaf light", "leaf dark")[k % 3], 1, .2, k)
            for _ in range(4):
                blossom(shape, (at[0] + pick.uniform(-.15, .15), pick.uniform(-.2, .2), at[2] + pick.uniform(.11, .18)), .06,
                        ("petal red", "petal white", "petal yellow")[k % 3])
    shape.add(prices(), place((-1.05, 0, .14), -90))
    shape.add(air(), place((.30, 0, .14), 0))
    shape.add(air(), place((.30, 0, .14), 180))
    shape.lathe([(.13, .14), (.17, .44), (.15, .44), (.12, .2)], "sky", 10, place((1.1, -.1, 0)), sharp=(1, 2))
    return shape


def air():
    """One side of the column for tyres and water, 1.5 m high."""
    shape = Shape()
    shape.box((0, -.09, .62), (.52, .18, 1.24), "door red", .03, skip="db")
    shape.box((0, -.175, .50), (.40, .03, .62), "white", .01, skip="b")
    shape.text("AIR", .19, "door red", place((0, -.194, .66)), 1)
    shape.text("FREE", .12, "door navy", place((0, -.194, .47)), 1)
    shape.lathe([(.26, -.16), (.26, 0), (.22, .03)], "door red", 16, place((0, 0, 1.38), 0, 90), sharp=(1,))
    disc(shape, 0, 1.38, .44, .44, "sign lit", -.035, 16)
    for k in range(7):
        a = math.radians(-30 + 40 * k)
        shape.box((.17 * math.cos(a), -.037, 1.38 + .17 * math.sin(a)), (.025, .004, .025), "trim", skip="b")
    shape.polygon([(-.012, -.04, 1.36), (.012, -.04, 1.36), (.10, -.04, 1.50)], "petal red", (0, -1, 0))
    for k in range(3):                                # the hose, wound up on its hook
        ring = [(.31 + .03 * k, -.10 + .13 * math.cos(t), .86 + .20 * math.sin(t)) for t in (math.pi * i / 5 for i in range(11))]
        shape.tube(ring, .016, "trim", 4)
    return shape


def prices():
    """Read from the wheel, before one has decided."""
    shape = Shape()
    for turn in (0, 180):
        side = Shape()
        side.box((0, -.06, 1.12), (1.06, .12, 2.0), "door red", .05, skip="b")
        side.box((0, -.115, 1.02), (.92, .03, 1.36), "white", .02, skip="b")
        side.text("PRICES", .22, "sign lit", place((0, -.125, 1.90)), 1)
        for k, (what, price) in enumerate((("FUEL", "1.50"), ("COFFEE", "2.00"), ("AIR", "FREE"))):
            z = 1.46 - .42 * k
            side.text(what, .13, "door navy", place((0, -.134, z + .10)), 1)
            side.text(price, .24, "door red", place((0, -.134, z - .09)), 1)
            if k:
                quad(side, -.40, .40, z + .20, z + .212, -.133, "pewter cloth")
        shape.add(side, place(turn=turn))
    return shape


if __name__ == "__main__":
    roof = Shape()
    disc_roof(roof, 14, 4.5, ROOF, .62)
    write_models("fuel", [("ground", [ground()])], reach=80, lift=.05, ground=False, floor=None, above=40, roof=roof)
    write_models("fuel", [("island", [island()])], reach=.8)

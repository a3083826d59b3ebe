"""Dockyard Market: containers as walls, flags that spell CARS, sea on two sides.

    blender -b -P art/town/harbour.py                     writes assets/models/harbour/*.glb
    blender -b -P art/town/harbour.py -- preview DIR      also draws them
"""
import math
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.realpath(__file__)))
from facade import STREET, chance, disc, quad  # noqa: E402
from kit import Shape, Vector, lerp, place  # noqa: E402
from models import write_models  # noqa: E402
from plots import Plot  # noqa: E402

SLOTS = [("N1", -431, 180, -323.5), ("N2", -419, 180, -323.5), ("N3", -407, 180, -323.5), ("N4", -395, 180, -323.5),
         ("S1", -431, 0, -350.5), ("S2", -419, 0, -350.5), ("S3", -407, 0, -350.5), ("S4", -395, 0, -350.5),
         ("?", -385, 270, -337)]
LONG, WIDE, HIGH = 6.06, 2.44, 2.59


def container(paint, words="", ink="white", long=LONG):
    """Ribs as one zigzag along each side; doors at the left end."""
    def at(detail):
        shape = Shape()
        shape.box((0, 0, HIGH / 2), (long - .12, WIDE - .12, HIGH - .1), paint, skip="fb" if not detail else "")
        for x in (-long / 2 + .08, long / 2 - .08):
            for y in (-WIDE / 2 + .08, WIDE / 2 - .08):
                shape.box((x, y, HIGH / 2), (.16, .16, HIGH), paint, 0 if detail else .02)
        for y in (-WIDE / 2 + .06, WIDE / 2 - .06):
            for z in (.08, HIGH - .08):
                shape.box((0, y, z), (long - .2, .12, .16), paint)
        if detail:
            return shape
        count = round(long / .28)
        for turn in (0, 180):
            side = Shape()
            for k in range(count):
                a, b = lerp(-long / 2 + .16, long / 2 - .16, k / count), lerp(-long / 2 + .16, long / 2 - .16, (k + 1) / count)
                y0, y1 = -WIDE / 2 + (.05, .11)[k % 2], -WIDE / 2 + (.11, .05)[k % 2]
                flat = lerp(a, b, .55)
                side.polygon([(a, y0, .14), (flat, y0, .14), (flat, y0, HIGH - .14), (a, y0, HIGH - .14)], paint, STREET)
                side.polygon([(flat, y0, .14), (b, y1, .14), (b, y1, HIGH - .14), (flat, y0, HIGH - .14)], paint,
                             (y1 - y0, -(b - flat), 0))
            if words:
                side.text(words, 1.15, ink, place((0, -WIDE / 2 + .01, HIGH / 2)), 2)
            shape.add(side, place((0, 0, 0), turn))
        doors = Shape()
        for x in (-.56, .56):
            doors.box((x, -.02, HIGH / 2), (1.04, .06, HIGH - .3), paint, .015, skip="b")
            for dx in (-.22, .22):
                doors.tube([(x + dx, -.08, .15), (x + dx, -.08, HIGH - .15)], .022, "steel", 4)
        shape.add(doors, place((-long / 2 + .05, 0, 0), -90))
        return shape
    return [at(0), at(1)]


def kitchen(detail):
    """A container that opened its side: fish and chips, stools, a striped roof."""
    shape = container("door red")[1] if detail else Shape()
    if detail:
        return shape
    shape.box((0, .1, HIGH / 2), (LONG, WIDE - .2, HIGH), "door red", .03, skip="f")
    room = Shape()
    quad(room, -2.4, 2.4, .95, 2.25, .4, "wood")
    for points, n in (([(-2.4, -1.1, .95), (2.4, -1.1, .95), (2.4, .4, .95), (-2.4, .4, .95)], (0, 0, 1)),
                      ([(-2.4, -1.1, 2.25), (2.4, -1.1, 2.25), (2.4, .4, 2.25), (-2.4, .4, 2.25)], (0, 0, -1))):
        room.polygon(points, "plaster", n)
    for x, n in ((-2.4, 1), (2.4, -1)):
        room.polygon([(x, -1.1, .95), (x, .4, .95), (x, .4, 2.25), (x, -1.1, 2.25)], "plaster", (n, 0, 0))
    for k in range(4):
        room.lathe([(.16, .95), (.16, 1.35), (0, 1.35)], "chrome", 8, place((-1.6 + .5 * k, .05, 0)), sharp=(1,))
        room.box((.7 + .42 * k, .22, 1.6), (.30, .12, .42), ("cream cloth", "sky cloth", "brass cloth", "cream cloth")[k], .01)
    room.box((0, 0, 2.2), (3, .10, .05), "ceiling lit", skip="u")
    shape.add(room.indoors())
    for x in (-LONG / 2 + .04, LONG / 2 - .04):
        shape.box((x, -1.0, HIGH / 2), (.12, .3, HIGH), "door red")
    for x0, x1, z0, z1 in ((-LONG / 2, LONG / 2, 0, .95), (-LONG / 2, LONG / 2, 2.25, HIGH), (-LONG / 2, -2.4, .95, 2.25),
                           (2.4, LONG / 2, .95, 2.25)):
        quad(shape, x0, x1, z0, z1, -1.12, "door red")
    shape.box((0, -1.30, .96), (5.0, .46, .06), "wood pale", .015)
    for k in range(12):                               # the hatch, propped up, in stripes
        a, b = -2.5 + 5 * k / 12, -2.5 + 5 * (k + 1) / 12
        for n in (1, -1):
            shape.polygon([(a, -1.12, 2.30 - .01 * (n < 0)), (b, -1.12, 2.30 - .01 * (n < 0)), (b, -2.7, 2.62 - .01 * (n < 0)),
                           (a, -2.7, 2.62 - .01 * (n < 0))], ("sea cloth", "white cloth")[k % 2], (0, .3 * n, 1.6 * n))
    shape.box((0, -.9, HIGH + .95), (4.9, .12, .95), "door navy", .04)
    for x in (-2, 2):
        shape.box((x, -.85, HIGH + .3), (.10, .10, .7), "iron")
    shape.text("FISH & CHIPS", .68, "sign lit", place((0, -.97, HIGH + .95)))
    fish = [(-.55, .0), (-.1, -.26), (.42, -.05), (.75, -.28), (.68, 0), (.75, .28), (.42, .05), (-.1, .26)]
    shape.prism([(x * 1.15 + 3.4, z * 1.15 + HIGH + 1.0) for x, z in fish], .05, "brass", matrix=place((0, -.92, 0)))
    back = Shape()                                    # behind, for whoever comes from the water
    back.text("CATCH OF THE DAY", .62, "sign lit", place((0, -1.24, 2.1)), 1)
    back.prism([(x * 1.9, z * 1.9 + 1.05) for x, z in fish], .04, "petal yellow", matrix=place((0, -1.27, 0)))
    shape.add(back, place((0, 0, 0), 180))
    for k in range(4):
        x = -1.8 + 1.2 * k
        shape.lathe([(.19, 0), (.19, .03), (.03, .05), (.03, .66), (.17, .68), (.17, .74), (0, .75)],
                    ("door brass", "door sea")[k % 2], 9, place((x, -1.95, 0)), sharp=(1, 4, 5))
    return shape


def bollard(detail):
    n = (12, 6)[detail]
    return Shape().lathe([(.30, 0), (.30, .06), (.17, .12), (.16, .46), (.28, .54), (.27, .66), (0, .72)], "trim", n,
                         sharp=(1,)).lathe([(.175, .22), (.178, .36)], "crane yellow", n)


def quay_rail(detail):
    """4 m of railing between two bollards, a lifebuoy on every second."""
    shape = Shape()
    for x in (-2, 0, 2):
        shape.tube([(x, 0, 0), (x, 0, 1.0)], .035, "white", 5)
    for z in (.5, 1.0):
        shape.tube([(-2, 0, z), (2, 0, z)], .028, "white", 4)
    return shape


def mast(detail):
    """14 m of floodlight: by night the yard lies in four pools of light."""
    shape = Shape()
    shape.lathe([(.6, 0), (.6, .7), (0, .7)], "concrete", 8, sharp=(1,))
    shape.tube([(0, 0, .6), (0, 0, 13.6)], [.16, .09], "steel", 6)
    shape.box((0, 0, 13.5), (2.6, .12, .12), "steel")
    for x in (-1.05, -.35, .35, 1.05):
        part = Shape().box((0, 0, 0), (.52, .22, .42), "trim", .04)
        quad(part, -.21, .21, -.16, .16, -.115, "lamp lit")
        shape.add(part, place((x, -.12, 13.5), 0, 34))
    return shape


def flotsam(detail):
    """Pots, floats, a coil of rope: whoever works here left it for a minute."""
    shape = Shape()
    for k, (x, y, z) in enumerate(((-.8, 0, 0), (0, .1, 0), (-.4, .05, .46))):
        shape.box((x, y, z + .03), (.74, .52, .06), "wood pale")
        for i in range(4):
            t = i / 3 - .5
            hoop = [(x + .68 * t, y + .24 * math.cos(a), z + .05 + .38 * math.sin(a))
                    for a in (math.pi * j / 6 for j in range(7))]
            shape.tube(hoop, .016, "wood pale", 4)
        shape.box((x, y, z + .24), (.66, .40, .32), "leaf dark" if k % 2 else "door sea", .12)
    for r, z in ((.42, .06), (.40, .17), (.34, .27)):
        shape.tube([(1.0 + r * math.cos(a), -.1 + r * math.sin(a), z) for a in (math.pi * j / 7 for j in range(15))],
                   .055, "hay", 5)
    for k, paint in enumerate(("door red", "crane yellow", "door red", "white")):
        shape.ball((1.7 + .33 * (k % 2), .25 - .3 * (k // 2), .20), .20, paint, 1)
    return shape


def shed(detail, wide=26, deep=18, high=7.0):
    """Tarred boards, white trims, doors in one colour: the whole dock road is lined with them."""
    shape, rise = Shape(), 4.0
    paint = "Tar" if not detail else "tar"
    shape.box((0, deep / 2, high / 2), (wide, deep, high), paint, skip="ud")
    for y, n in ((0, -1), (deep, 1)):
        shape.polygon([(-wide / 2, y, high), (wide / 2, y, high), (0, y, high + rise)], paint, (0, n, 0))
    for way in (-1, 1):
        out = Vector((way * rise, 0, wide / 2)).normalized()
        edge = [Vector(p) for p in ((way * (wide / 2 + .5), -.5, high - .16), (way * (wide / 2 + .5), deep + .5, high - .16),
                                    (0, deep + .5, high + rise), (0, -.5, high + rise))]
        shape.polygon([p + out * .12 for p in edge], "rust", out)
        shape.tube([edge[0], edge[3]], .16, "white", 4)
    front = Shape()
    for x in (-7.5, 0, 7.5):
        if detail == 2:
            quad(shape, x - 2.4, x + 2.4, 0, 4.4, -.05, "door red")
        quad(front, x - 2.4, x + 2.4, 0, 4.4, -.05, "white")
        quad(front, x - 2.2, x + 2.2, 0, 4.2, -.08, "door red")
        for k in (-1, 1) if not detail else ():
            for z0, z1 in ((.2, 4.0), (4.0, .2)):
                front.tube([(x + k * 1.1 - 1.0, -.10, z0), (x + k * 1.1 + 1.0, -.10, z1)], .07, "white", 4)
    for x in (-3.7, 3.7):
        quad(front, x - .7, x + .7, 5.2, 6.6, -.05, "white")
        quad(front, x - .55, x + .55, 5.35, 6.45, -.08, "window lit")
    front.box((0, -.2, 8.6), (3.0, .3, 2.2), "white", .05)
    quad(front, -1.3, 1.3, 7.7, 9.5, -.37, "door red")
    front.tube([(0, 0, 10.3), (0, -1.9, 10.3)], .12, "white", 5)
    front.tube([(0, -1.8, 10.3), (0, -1.8, 8.2)], .03, "trim", 3)
    if detail < 2:
        shape.add(front)
        for turn, at, long in ((90, (wide / 2, deep / 2, 0), deep), (-90, (-wide / 2, deep / 2, 0), deep), (180, (0, deep, 0), wide)):
            shape.add(shed_side(long, high, detail), place(at, turn))
    return shape


def shed_side(long, high, detail):
    """No side is blank: windows, a small door, firewood, and the owner's name."""
    side = Shape()
    for x in (-long / 2 + .18, long / 2 - .18):
        quad(side, x - .18, x + .18, 0, high, -.04, "white")
    for k in range(round(long / 4.5)):
        x = long * ((k + .5) / round(long / 4.5) - .5)
        if k == 1:
            quad(side, x - .75, x + .75, 0, 2.5, -.05, "white")
            quad(side, x - .60, x + .60, 0, 2.35, -.08, "door red")
        else:
            quad(side, x - .65, x + .65, 1.5, 2.9, -.05, "white")
            for n in (-1, 1):
                quad(side, x + .28 * n - .23, x + .28 * n + .23, 1.62, 2.78, -.08, "window lit" if k % 2 else "window")
    if not detail:
        x = long * (2.5 / round(long / 4.5) - .5)
        side.box((x, -.35, .55), (2.4, .6, 1.1), "wood dark", skip="db")
        for row in range(4):
            for k in range(9):
                disc(side, x - 1.06 + .265 * k, .15 + .26 * row, .23, .23, ("wood pale", "wood")[(k + row) % 2], -.66, 6)
    side.text("MEADOW TRADING CO.", long * .075, "white", place((0, -.05, high * .70)), 1)
    return side


def boat(detail, hull="door sea"):
    """A fishing boat, 9 m; the sea lies at z = 0."""
    shape, half = Shape(), 4.5
    rings = []
    for t in (0, .15, .4, .7, .9, 1):
        y, keel, top = lerp(half, -half, t), lerp(-.5, -.3, t), 1.0 + .9 * t ** 2
        wide = 1.5 * (1 - max(0, (t - .35) / .65) ** 2.2) + .02
        rings.append([(Vector((s * wide * w, y, z)), Vector((s * (.4 + w), -.25 * t, .1))) for s, w, z in
                      ((-1, 1.05, top), (-1, 1.0, .45), (-1, .55, keel), (1, .55, keel), (1, 1.0, .45), (1, 1.05, top))])
    shape.rings(rings, hull, closed=False)
    for a, b in zip(rings, rings[1:]):
        for i in (0, -1):
            p, q = a[i][0], b[i][0]
            shape.tube([p, q], .07, "white", 4)
        shape.polygon([a[0][0] - Vector((0, 0, .35)), a[-1][0] - Vector((0, 0, .35)), b[-1][0] - Vector((0, 0, .35)),
                       b[0][0] - Vector((0, 0, .35))], "wood pale", (0, 0, 1))
    stern = [p for p, _ in rings[0]]
    shape.polygon(stern, hull, (0, 1, 0))
    shape.box((0, 1.3, 1.75), (1.7, 2.0, 1.9), "white", .08)
    shape.box((0, 1.2, 2.78), (2.0, 2.5, .12), "door red", .04)
    for turn in (0, 90, -90):
        quad(side := Shape(), -.62, .62, 1.85, 2.45, -1.03 if not turn else -.87, "window lit")
        shape.add(side, place((0, 1.3, 0), turn))
    shape.tube([(0, 2.5, 2.7), (0, 2.5, 5.6)], .05, "white", 5)
    shape.tube([(0, 2.5, 3.1), (0, -1.6, 4.6)], .04, "white", 4)
    shape.tube([(0, 2.5, 5.5), (0, -4.3, 2.0)], .012, "trim", 3)
    shape.polygon([(0, 2.5, 5.5), (0, 2.5, 5.0), (0, 3.3, 5.25)], "tomato cloth", (1, 0, 0))
    shape.polygon([(0, 2.5, 5.5), (0, 2.5, 5.0), (0, 3.3, 5.25)], "tomato cloth", (-1, 0, 0))
    for x in (-1.55, 1.55):
        shape.ball((x, -.2, .75), (.16, .2, .34), "crane yellow", 1)
    return shape


def on_trestles(detail, hull="door sea"):
    shape = Shape().add(boat(detail, hull), place((0, 0, 1.35)))
    for y in (-2.0, 1.6):
        for x in (-1.3, 1.3):
            shape.tube([(x * 1.25, y, 0), (x * .6, y, 1.25)], .10, "wood dark", 5)
        shape.box((0, y, .92), (2.5, .22, .26), "wood dark")
    return shape


def laid_up(hull):
    """Waits in the boatyard for its new paint; who paints it has left ladder and pots."""
    def at(detail):
        shape = on_trestles(detail, hull)
        for y in (-.2, .25):
            shape.tube([(2.3, y, 0), (1.62, y, 2.9)], .035, "wood pale", 4)
        for k in range(8):
            x, z = lerp(2.3, 1.62, k / 8 + .06), lerp(0, 2.9, k / 8 + .06)
            shape.tube([(x, -.2, z), (x, .25, z)], .022, "wood pale", 4)
        for x, y, paint in ((2.2, 1.1, hull), (2.55, 1.45, "white"), (2.1, 1.7, "crane yellow")):
            shape.lathe([(.16, 0), (.16, .30), (0, .30)], "steel", 6 if detail else 10, place((x, y, 0)), sharp=(1,))
            shape.lathe([(.13, .305), (0, .31)], paint, 6 if detail else 10, place((x, y, 0)))
        return shape
    return [at(0), at(1)]


def beached(detail):
    """A trawler on trestles: the yard's own landmark, and the bar of the market."""
    shape = on_trestles(detail)
    shape.box((1.75, .2, 1.05), (.62, 4.2, .08), "wood pale", .02)
    for k in range(4 if not detail else 0):
        shape.lathe([(.20, 0), (.20, .03), (.03, .05), (.03, .66), (.18, .68), (.18, .74), (0, .75)],
                    ("door brass", "door red")[k % 2], 9, place((2.55, -1.4 + 1.05 * k, 0)), sharp=(1, 4, 5))
        shape.lathe([(.03, 1.09), (.04, 1.24), (0, 1.22)], ("petal yellow", "white")[k % 2], 6, place((1.8, -1.5 + 1.1 * k, 0)))
    for turn, x in ((90, 1.62), (-90, 1.62)):
        side = Shape().text("LAST PENNY", .52, "sign lit", place((0, -x, 2.05)), 2 - detail)
        shape.add(side, place((0, 1.0, 0), turn))
    return shape


def drum_table(detail):
    """A cable drum, three crates to sit on, a lantern."""
    shape = Shape()
    for z0, z1, r in ((0, .08, .62), (.08, .70, .26), (.70, .78, .62)):
        shape.lathe([(r, z0), (r, z1), (0, z1)], "wood pale" if r > .5 else "wood", 14 if not detail else 7, sharp=(1,))
    shape.lathe([(.07, .78), (.09, .84), (.09, 1.02), (.04, 1.08), (0, 1.10)], "lamp lit", 6)
    for k in range(3):
        shape.box((1.05 * math.cos(2.1 * k), 1.05 * math.sin(2.1 * k), .22), (.46, .40, .44),
                  ("door sea", "wood", "door red")[k], .02, turn=120 * k + 15)
    return shape


def gull(detail):
    """They own the place."""
    shape = Shape()
    shape.ball((0, .04, .22), (.085, .20, .09), "white", 1)
    shape.ball((0, .08, .255), (.082, .19, .07), "pewter cloth", 1)
    shape.ball((0, -.17, .35), (.055, .065, .055), "white", 1)
    shape.lathe([(.02, 0), (0, .09)], "petal yellow", 4, place((0, -.22, .34), 0, 90))
    for x in (-.03, .03):
        shape.tube([(x, 0, 0), (x, .01, .15)], .008, "petal yellow", 3)
    return shape


def signal_flags(long=12, sag=.8):
    """What ships hoist: squares that wave, with bulbs between them."""
    def line(t):
        return Vector((long * (t - .5), 0, -sag * 4 * t * (1 - t)))

    def at(detail):
        shape, count = Shape(), round(long / .8)
        shape.tube([line(k / 10) for k in range(11)], .010, "trim", 3)
        pairs = (("tomato cloth", "white cloth"), ("brass cloth", "navy cloth"), ("white cloth", "navy cloth"),
                 ("tomato cloth", "brass cloth"))
        for k in range(count):
            p, q, one = line((k + .08) / count), line((k + .80) / count), pairs[k % 4]
            low = Vector((0, 0, -.50))
            m = (p + q) / 2
            for n in (-1, 1):
                for a, b, paint in ((p, m, one[0]), (m, q, one[1])):
                    ids = [shape.vertex(v, (0, n, 0), sway=s) for v, s in ((a, 0), (b, 0), (b + low, .35), (a + low, .35))]
                    shape.facing(ids, paint)
            shape.ball(line((k + .94) / count) - Vector((0, 0, .12)), (.05, .05, .07), "bulb lit", 1 - detail)
        return shape
    return [at(0), at(1)]


def sea(size=400, cells=14):
    """A few broad swells; the ripples are the shader's. The water's level is z = 0."""
    shape, pick = Shape(), chance("sea")
    step = size / cells

    def wave(x, y):
        return .10 * math.sin(x * .31 + y * .11) + .08 * math.sin(y * .47 - x * .13) + .05 * math.sin(x * .9 + y * .7)
    grid = {}
    for i in range(cells + 1):
        for j in range(cells + 1):
            x, y = size * (i / cells - .5) + pick.uniform(-.3, .3) * step, size * (j / cells - .5) + pick.uniform(-.3, .3) * step
            slope = Vector((pick.uniform(-.05, .05), pick.uniform(-.05, .05), 1))
            grid[i, j] = shape.vertex((x, y, wave(x, y)), slope)
    for i in range(cells):
        for j in range(cells):
            shape.face([grid[i, j], grid[i + 1, j], grid[i + 1, j + 1], grid[i, j + 1]], "Water")
    return shape


def ground():
    """Quay slabs, rails in the ground, yellow lines; edges of the quay drop 3 m to the seabed."""
    plot = Plot(-410, -337)
    edge = [(-464, -286), (-464, -384), (-352, -384), (-345, -372), (-345, -311), (-250, -311), (-250, -286)]
    plot.flat(edge, "Quay", 0)
    mole = [(-352, -384), (-345, -372), (-238, -388), (-220, -396), (-226, -408)]
    plot.flat(mole, "Quay", 0)
    pick = chance("mole")
    for (ax, az), (bx, bz) in zip(mole[1:], mole[2:] + mole[:1]):
        for k in range(round(math.dist((ax, az), (bx, bz)) / 2.6)):
            t = k * 2.6 / math.dist((ax, az), (bx, bz))
            size = pick.uniform(1.1, 1.9)
            plot.ball((plot.x - lerp(ax, bx, t), plot.z - lerp(az, bz, t), pick.uniform(-1.6, -.3)), size,
                      ("stone", "concrete", "pewter cloth")[k % 3], 1, .35, k)
    for (ax, az), (bx, bz) in zip(edge[:6], edge[1:6]):   # the quay's face, with a kerb on top
        a, b = (plot.x - ax, plot.z - az), (plot.x - bx, plot.z - bz)
        out = Vector((-(b[1] - a[1]), b[0] - a[0], 0)).normalized()
        for z0, z1, paint in ((-4, -.6, "concrete"), (-.6, .2, "stone")):
            plot.polygon([(*a, z0), (*b, z0), (*b, z1), (*a, z1)], paint, -out)
            plot.polygon([(*a, z0), (*b, z0), (*b, z1), (*a, z1)], paint, out)
        inner = out * .6
        for way in (1, -1):
            plot.polygon([(*a, .2), (*b, .2), (b[0] + way * inner.x, b[1] + way * inner.y, .2),
                          (a[0] + way * inner.x, a[1] + way * inner.y, .2)], "stone", (0, 0, 1))
    for z in (-375.2, -368.8):                        # the cranes' rails
        plot.area(-462, z - .22, -347, z + .22, "patch", 1)
        plot.area(-462, z - .05, -347, z + .05, "steel", 2)
    for z in (-330.6, -343.4):                        # the aisle
        for x in range(-438, -389, 4):
            plot.area(x, z - .08, x + 2.6, z + .08, "crane yellow", 2)
    for k in range(7):
        plot.flat([(-416.4 + k, -317.6), (-415.9 + k, -317.6), (-415.4 + k, -316.8), (-415.9 + k, -316.8)], "crane yellow", 2)
    for name, x, yaw, z in SLOTS:
        plot.slot(x, yaw, z, name, "line", "door navy", 2.7, 5.2)
        if name != "?":                               # big letters as on any yard
            f = 1 if yaw else -1
            mark = Shape().text(name, 2.0, "line", place((0, 0, 0), 0, -90), 1)
            plot.add(mark, plot.at(x, z + f * 4.9, yaw, 3))
    for k, (x, z, wide) in enumerate(((-424, -338, 5), (-400, -334, 3.4), (-390, -347, 4), (-436, -344, 3))):
        plot.blot(x, z, wide, wide * .5, "Puddle", k, 1)
    return plot


PAINTS = {"teal": ("teal", "MEADOW", "white"), "rust": ("rust", "", "white"), "navy": ("door navy", "SOUTH SEA", "white"),
          "yellow": ("crane yellow", "", "white"), "red": ("door red", "DOCK 7", "white"),
          "cream": ("plaster", "TEA", "door red")}


def main():
    def levels(build):
        return [build(0), build(1)]
    write_models("harbour", [("container_" + name, container(*look))
                             for name, look in PAINTS.items()] + [("kitchen", levels(kitchen)), ("bollard", levels(bollard)),
                                                                  ("quay_rail", levels(quay_rail)),
                                                                  ("mast", levels(mast), {"Light": (0, -4, 9)}),
                                                                  ("flotsam", levels(flotsam)), ("boat", levels(boat)),
                                                                  ("shed", [shed(detail) for detail in range(3)]),
                                                                  ("gate", container("crane yellow", "DOCKYARD MARKET",
                                                                                     "door navy", 12.19)),
                                                                                     ("beached", levels(beached)),
                                                                                     ("laid_up_red", laid_up("door red")),
                                                                                     ("laid_up_navy", laid_up("door navy")),
                                                                                     ("drum_table", levels(drum_table)),
                                                                                     ("gull", levels(gull))], reach=1.0)
    write_models("harbour", [("signal_flags_12m", signal_flags())], ground=False)
    write_models("harbour", [("ground", [ground()]), ("sea", [sea()])], reach=.3, ground=False)


if __name__ == "__main__":
    main()

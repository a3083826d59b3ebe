"""Village Town: whitewashed gables with a painted foot, yards full of somebody's things, a white church.

    blender -b -P art/town/village.py                     writes assets/models/village/*.glb
    blender -b -P art/town/village.py -- preview DIR      also draws them

No wall is blank: body() in houses.py takes openings for all four sides, and what grows or leans fills the rest.
"""
import math
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.realpath(__file__)))
import houses  # noqa: E402
import town  # noqa: E402
from facade import STREET, blossom, chance, disc, door, quad, window  # noqa: E402
from houses import House, body, crown, flat_window, simple_walls  # noqa: E402
from kit import Matrix, Shape, Vector, lerp, place  # noqa: E402
from models import write_models  # noqa: E402
from plots import Plot, scatter  # noqa: E402

COTTAGES = [  # a steep gable towards the street, and a lower wing at its right
    House("gable_navy", "white", 6.4, 8.8, 1, "Slate", "door navy", shutter="door navy", gable="front", rise=.62, verge=.2,
          ground=4.0, boxes=1),
    House("gable_red", "white", 6.0, 8.4, 1, "Slate", "door red", gable="front", rise=.66, verge=.2, ground=3.2, boxes=1),
    House("gable_sea", "white", 7.2, 8.8, 1, "Slate", "door sea", shutter="door sea", gable="front", rise=.58, verge=.2,
          ground=4.3, boxes=0),
    House("long_brass", "white", 12.0, 7.0, 1, "Slate", "door brass", shutter="door brass", rise=.52, verge=.2,
          boxes=1, dormers=2),
]
WING = 2.3


# --- what fills a side wall: x along it, the wall on y = 0, the garden at -y -------------------------

def climber(shape, x, wide, high, flower, seed=0, detail=0):
    """Roses on a trellis."""
    pick = chance("climber%d" % seed)
    for k in range(0, 13, 3) if detail else ():       # from afar a green shape on the wall
        t = k / 12
        shape.ball((x + wide * .26 * math.sin(k * 1.9) * (1.15 - .5 * t), -.12, high * (.05 + .95 * t)),
                   (lerp(.72, .50, t), .19, high * .17), ("leaf", "leaf dark", "leaf light")[k % 3], 0, .3, k)
    if detail:
        return
    for k in range(5):
        shape.box((x + wide * (k / 4 - .5), -.05, high / 2), (.035, .03, high), "wood pale", skip="bd")
    for k in range(13):
        t = k / 12
        px, pz = x + wide * .26 * math.sin(k * 1.9) * (1.15 - .5 * t), high * (.05 + .95 * t)
        size = lerp(.62, .40, t)
        shape.ball((px, -.12, pz), (size, .19, size * .72), ("leaf", "leaf dark", "leaf light")[k % 3], 1, .45, k + seed)
        for _ in range(2):
            blossom(shape, (px + pick.uniform(-.4, .4), -.30, pz + pick.uniform(-.25, .25)), .075, flower)


def logs(shape, x, long, high=1.2):
    """Firewood under a little roof."""
    for side in (-1, 1):
        shape.box((x + side * long / 2, -.30, high / 2 + .1), (.08, .55, high + .2), "wood dark", skip="d")
    rows = round(high / .17)
    for row in range(rows):
        for k in range(round(long / .18)):
            px = x - long / 2 + .14 + .18 * k + .06 * (row % 2)
            if px < x + long / 2 - .05:
                disc(shape, px, .10 + .165 * row, .16, .16,
                     ("wood pale", "hay", "wood pale", "cardboard")[(k + row) % 4], -.51, 6)
    quad(shape, x - long / 2, x + long / 2, .02, high + .04, -.50, "wood dark")
    shape.add(Shape().box((0, 0, 0), (long + .4, .85, .05), "slate", .01), place((x, -.36, high + .32), 0, 12))


def butt(shape, x):
    """A barrel under the downpipe."""
    shape.lathe([(.26, 0), (.31, .30), (.31, .55), (.26, .88), (.23, .88), (0, .82)], "wood", 12,
                place((x, -.42, 0)), sharp=(3, 4))
    for z in (.18, .68):
        shape.lathe([(.295, z), (.315, z + .03), (.30, z + .06)], "iron", 12, place((x, -.42, 0)))
    shape.tube([(x, -.06, 2.7), (x, -.08, 1.2), (x, -.30, .95)], .035, "iron", 5)


def lifebuoy(shape, x, z):
    ring = [(x + .33 * math.cos(a), -.07, z + .33 * math.sin(a)) for a in (2 * math.pi * k / 16 for k in range(17))]
    for k in range(4):
        shape.tube(ring[4 * k:4 * k + 5], .075, ("door red", "white")[k % 2], 6)


def ladder(shape, x, high, lean=12):
    part = Shape()
    for side in (-.2, .2):
        part.box((side, 0, high / 2), (.05, .035, high), "wood")
    for k in range(round(high / .3)):
        part.box((0, 0, .2 + .3 * k), (.36, .03, .035), "wood", skip="lr")
    shape.add(part, place((x, -.08 - math.sin(math.radians(lean)) * high, 0), 0, -lean))


def painted(shape, x, z, lines, ink, size=.62):
    """An old advert on the gable, a little faded."""
    for k, words in enumerate(lines):
        shape.text(words, size * (1, 1.35, .8)[k % 3], ink, place((x, -.012, z - .78 * size * 1.5 * k)), 1)


def pots(shape, x, count=3):
    for k in range(count):
        at = place((x + .42 * k, -.30 - .08 * (k % 2), 0))
        shape.lathe([(.11, 0), (.16, .26), (.17, .30), (.13, .30), (0, .27)], "roof", 8, at, sharp=(2,))
        shape.ball((x + .42 * k, -.30 - .08 * (k % 2), .42), (.19, .19, .16), "leaf", 1, .25, k)
        for j in range(4):
            blossom(shape, (x + .42 * k + .12 * math.cos(1.6 * j), -.38 + .10 * math.sin(1.6 * j), .54), .055,
                    ("petal red", "petal white", "petal rose")[k % 3])


LEFT = {   # the side wall that a passer-by sees first
    "gable_navy": lambda s: (climber(s, .2, 1.7, 3.3, "petal rose", 1), butt(s, 3.9)),
    "gable_red": lambda s: (logs(s, -.0, 2.2, 1.0), pots(s, 3.0, 2)),
    "gable_sea": lambda s: (lifebuoy(s, .2, 2.5), pots(s, -.4, 3), ladder(s, 3.4, 3.2)),
    "long_brass": lambda s: (painted(s, 0, 4.4, ("MEADOW", "MILK"), "door sky", .52), pots(s, -.5, 3)),
}
RIGHT = {  # along the wing
    "gable_navy": lambda s: logs(s, 1.2, 1.9, 1.0),
    "gable_red": lambda s: climber(s, 1.3, 1.3, 2.0, "petal white", 2),
    "gable_sea": lambda s: pots(s, .6, 4),
}


def cottage(house, detail):
    shape, pick, gabled = Shape(), chance(house.name), house.gable == "front"
    doors, windows = houses.layout(house)
    left = [(x, .95, .9, 1.1, .14) for x in (-1.6, 2.0)]
    back = [(-x, *rest) for x, *rest in windows]
    foot(shape, house, doors)
    if gabled:
        wing(shape, house, pick, detail)
        for x in (-1.05, 1.05) if house.ground > 3.5 else (0,):  # under the roof
            high = house.ground - .35 if house.ground > 3.5 else house.ground + .35
            flat_window(shape, x, high, .85, 1.15, pick.choice(("window lit", "curtain lit")), house.shutter, detail)
    if detail:
        simple_walls(shape, house, doors + windows if detail < 2 else ())
        for turn, at, openings in ((180, (0, house.deep, 0), back), (-90, (-house.wide / 2, house.deep / 2, 0), left)) if detail < 2 else ():
            wall = Shape()
            for x, z, wide, high, _ in openings:
                flat_window(wall, x, z, wide, high, "window lit", None, detail)
            if turn == -90 and house.name == "gable_navy":
                climber(wall, .2, 1.7, 3.3, None, 1, detail)
            shape.add(wall, place(at, turn))
        if detail < 2 and not gabled:
            right = Shape()
            climber(right, -1.9, 1.6, 2.9, None, 4, detail)
            shape.add(right, place((house.wide / 2, house.deep / 2, 0), 90))
        crown(shape, house, pick, detail)
        return shape
    body(shape, house, doors + windows, back, left=left)
    for turn, at, openings in ((0, (0, 0, 0), windows), (180, (0, house.deep, 0), back),
                               (-90, (-house.wide / 2, house.deep / 2, 0), left)):
        wall = Shape()
        for x, z, wide, high, _ in openings:
            window(wall, x, z, wide, high, pick, pick.random() < .6, "white", house.shutter if not turn else None,
                   not turn and pick.random() < house.boxes, not turn)
        if turn == -90:
            LEFT[house.name](wall)
        shape.add(wall, place(at, turn))
    if not gabled:
        right = Shape()
        climber(right, -1.9, 1.6, 2.9, "petal yellow", 4)
        butt(right, 2.9)
        shape.add(right, place((house.wide / 2, house.deep / 2, 0), 90))
    yard = Shape()
    for x, z, wide, high, _ in doors:
        door(shape, x, z, wide, high, house.door, "white")
        quad(yard, -x - .55, -x + .55, .05, 2.15, -.03, "white")
        quad(yard, -x - .45, -x + .45, .05, 2.05, -.05, house.door)
    if gabled:
        for x in (-1.5, 1.5):
            flat_window(yard, x, max(house.ground, 3.4) + .2, .8, 1.0, "curtain lit", house.shutter, 0)
        climber(yard, house.wide / 2 - .6, 1.1, 2.6, "petal rose", 5)
    shape.add(yard, place((0, house.deep, 0), 180))
    hollyhocks(shape, -house.wide / 2 + .5, doors[0][0] - 1.0, pick)
    crown(shape, house, pick, 0)
    return shape


def wing(shape, house, pick, detail):
    """A lower part at the right: kitchen, workshop, hen house."""
    x0, x1, y0, y1 = house.wide / 2, house.wide / 2 + WING, 1.7, 7.0
    high, low = min(house.ground - .2, 3.1), 2.25
    shape.polygon([(x0, y0, 0), (x1, y0, 0), (x1, y0, low), (x0, y0, high)], "white", STREET)
    shape.polygon([(x0, y1, 0), (x1, y1, 0), (x1, y1, low), (x0, y1, high)], "white", (0, 1, 0))
    shape.polygon([(x1, y0, 0), (x1, y1, 0), (x1, y1, low), (x1, y0, low)], "white", (1, 0, 0))
    slope = Vector((high - low, 0, WING)).normalized()
    top = [Vector(p) for p in ((x0, y0 - .2, high), (x1 + .25, y0 - .2, low - .1), (x1 + .25, y1 + .2, low - .1),
                               (x0, y1 + .2, high))]
    shape.polygon([p + slope * .10 for p in top], "Slate" if detail < 2 else "slate", slope)
    for y, n in ((y0 - .2, -1), (y1 + .2, 1)):
        shape.polygon([(x0, y, high - .02), (x1 + .25, y, low - .12), (x1 + .25, y, low), (x0, y, high + .10)],
                      "white", (0, n, 0))
    shape.polygon([(x1 + .25, y0 - .2, low - .12), (x1 + .25, y1 + .2, low - .12), (x1 + .25, y1 + .2, low),
                   (x1 + .25, y0 - .2, low)], "slate", (1, 0, 0))
    shape.box((x1 + .01, (y0 + y1) / 2, .22), (.05, y1 - y0 + .04, .44), house.door, skip="ldfb")
    if detail > 1:
        return
    front, side = Shape(), Shape()
    middle = (x0 + x1) / 2
    quad(front, middle - .5, middle + .5, .05, 1.95, -.03, house.door)   # a stable door: two leaves
    quad(front, middle - .5, middle + .5, 1.02, 1.06, -.04, "white")
    shape.add(front, place((0, y0, 0)))
    flat_window(side, -1.2, 1.0, .8, .8, "window lit", None, detail)
    if not detail:
        RIGHT[house.name](side)
    shape.add(side, place((x1, (y0 + y1) / 2, 0), 90))


def hollyhocks(shape, x0, x1, pick):
    """Tall flowers at the foot of the wall, where nobody walks."""
    for k in range(max(2, round((x1 - x0) / .42))):
        x, high = x0 + .42 * k + pick.uniform(-.08, .08), pick.uniform(.8, 1.5)
        shape.ball((x, -.24, .16), (.24, .16, .20), ("leaf", "leaf light")[k % 2], 1, .3, k)
        shape.tube([(x, -.22, .1), (x + .03, -.24, high)], .012, "leaf", 3)
        for j in range(3):
            blossom(shape, (x + .02, -.29, high - .17 * j), .062 + .008 * j,
                    ("petal rose", "petal white", "petal red", "petal violet")[k % 4])


def foot(shape, house, doors):
    """The foot is painted like the door: one knows each house by it."""
    w, d = house.wide, house.deep
    x, _, wide, _, _ = doors[0]
    for a, b in ((-w / 2 - .03, x - wide / 2 - .02), (x + wide / 2 + .02, w / 2 + .03)):
        if b > a + .05:
            shape.box(((a + b) / 2, -.01, .27), (b - a, .06, .54), house.door, .02, skip="bd")
    shape.box((0, d + .01, .27), (w + .06, .06, .54), house.door, .02, skip="fd")
    for side, skip in ((-1, "rdfb"), (1, "ldfb")):
        shape.box((side * (w / 2 + .01), d / 2, .27), (.06, d, .54), house.door, .02, skip=skip)


# --- gardens ----------------------------------------------------------------------------------

def white_wall(long):
    """A garden wall of whitewashed stone, 90 cm, with plants in its foot."""
    def at(detail):
        shape = Shape()
        shape.box((0, 0, .41), (long, .32, .82), "white", .05 if not detail else 0, skip="d")
        shape.box((0, 0, .86), (long, .42, .10), "slate", .03 if not detail else 0)
        for k in range(round(long / .5) if not detail else 0):
            x = long * ((k + .5) / round(long / .5) - .5)
            shape.ball((x, -.24 + .48 * (k % 3 == 0), .10), (.20, .14, .16), ("leaf", "leaf light")[k % 2], 1, .3, k)
            if k % 2:
                blossom(shape, (x, -.30, .25), .06, ("petal violet", "petal yellow", "petal white")[k % 3])
        return shape
    return [at(0), at(1)]


def washing_line(detail):
    """Monday."""
    shape, cloths = Shape(), ("white cloth", "sky cloth", "tomato cloth", "white cloth", "brass cloth", "rose cloth")
    for x in (-2.6, 2.6):
        shape.tube([(x, 0, 0), (x, 0, 2.0)], .045, "wood", 6)
        shape.box((x, 0, 1.92), (.06, 1.0, .06), "wood")
    for y in (-.42, .42):
        shape.tube([(-2.6, y, 1.95), (0, y, 1.86), (2.6, y, 1.95)], .008, "trim", 3)
    for k, paint in enumerate(cloths):
        x, y, wide, high = -2.0 + .78 * k, (-.42, .42)[k % 2], (.62, .5, .66)[k % 3], (.9, .55, .7)[k % 3]
        for n in (-1, 1):
            ids = [shape.vertex(p, (0, n, 0), sway=s) for p, s in
                   (((x, y, 1.87), 0), ((x + wide, y, 1.87), 0), ((x + wide, y + .05, 1.87 - high), .4),
                    ((x, y - .05, 1.87 - high), .4))]
            shape.facing(ids, paint)
    shape.box((.3, -1.0, .16), (.6, .4, .32), "wood pale", .03, (1.1, 1.1))
    shape.ball((.3, -1.0, .34), (.25, .17, .10), "white cloth", 1, .3)
    return shape


def kitchen_garden(detail):
    """4 by 5 m of cabbages, lettuce and beans, with a spade left in it."""
    shape = Shape()
    for row in range(4):
        x = -1.5 + row
        shape.box((x, 0, .06), (.72, 4.6, .12), "earth", .05, skip="d")
        for k in range(9 if not detail else 4):
            y = -2.0 + (.5 if not detail else 1.2) * k
            if row == 3:
                shape.tube([(x - .2, y, 0), (x, y, 1.7)], .014, "wood pale", 3)
                shape.ball((x - .08, y, .9), (.13, .18, .7), "leaf", 1, .25, k)
                blossom(shape, (x - .2, y + .1, 1.2), .05, "petal red")
            else:
                shape.ball((x, y, .20), (.21, .21, .15),
                           ("leaf light", "moss cloth", "aubergine")[row] if k % 4 else "leaf", 1, .3, k)
    if not detail:
        shape.tube([(.5, -1.2, .05), (.53, -1.2, 1.05)], .018, "wood", 5)
        shape.box((.5, -1.2, .10), (.20, .03, .26), "steel")
        shape.box((.53, -1.2, 1.07), (.13, .03, .03), "wood")
    return shape


def pump(detail):
    """The village pump on its step: where the street's news is told."""
    shape, n = Shape(), (12, 6)[detail]
    shape.lathe([(1.15, 0), (1.15, .14), (0, .14)], "stone", n + 4, sharp=(1,))
    shape.lathe([(.20, .14), (.20, .22), (.13, .28), (.12, 1.35), (.17, 1.40), (.17, 1.48), (.06, 1.62), (0, 1.66)], "door sea",
                n, sharp=(1,))
    shape.tube([(0, -.10, 1.12), (0, -.34, 1.12), (0, -.40, 1.02)], .045, "door sea", 6)
    shape.tube([(.10, 0, 1.40), (.34, 0, 1.50), (.52, 0, .95)], .022, "iron", 5)
    shape.box((0, -.62, .30), (.9, .5, .34), "stone", .04)
    shape.polygon([(x, -.62 + y, .475) for x, y in ((-.36, -.17), (.36, -.17), (.36, .17), (-.36, .17))], "lens")
    return shape


def church(detail):
    """The landmark: white, a slate spire and a brass cock at 28 m. Its front, the tower, looks towards -y."""
    shape, tower, high = Shape(), 5.0, 13.0
    nave = House("nave", "white", 9, 14, 1, "Slate", gable="front", rise=.62, ground=5.4, verge=.2)
    at = place((0, 3.0, 0))
    hall = Shape()
    simple_walls(hall, nave, ())
    crown(hall, nave, chance("nave"), max(detail, 2))
    for way in (1, -1):
        side = Shape()
        for k in range(4):                            # tall round-headed windows
            x = -4.8 + 3.2 * k
            quad(side, x - .55, x + .55, 1.4, 3.6, -.03, "stone")
            disc(side, x, 3.6, 1.1, 1.1, "stone", -.03, 10, 0, 180)
            quad(side, x - .40, x + .40, 1.55, 3.6, -.05, "window lit")
            disc(side, x, 3.6, .8, .8, "window lit", -.05, 10, 0, 180)
        hall.add(side, place((way * 4.5, 7, 0), 90 * way))
    shape.add(hall, at)
    shape.box((0, tower / 2 - 1, high / 2), (tower, tower, high), "white", .08, skip="d")
    shape.box((0, tower / 2 - 1, .5), (tower + .2, tower + .2, 1.0), "slate", .05, skip="d")
    for z in (8.6, high):
        shape.box((0, tower / 2 - 1, z), (tower + .34, tower + .34, .26), "stone", .06)
    for turn in (0, 90, 180, 270):
        side = Shape()
        disc(side, 0, 10.9, 2.1, 2.1, "door navy", -tower / 2 - .03, 20)
        disc(side, 0, 10.9, 1.8, 1.8, "sign lit", -tower / 2 - .05, 20)
        for a, long in ((62, .55), (-30, .78)):
            hand = Shape().box((0, 0, long / 2), (.09, .03, long), "trim")
            side.add(hand, place((0, -tower / 2 - .07, 10.9)) @ Matrix.Rotation(math.radians(a), 4, "Y"))
        quad(side, -.5, .5, 5.2, 6.9, -tower / 2 - .03, "slate")
        shape.add(side, place((0, tower / 2 - 1, 0), turn))
    quad(shape, -.75, .75, .1, 2.8, -1.03, "door navy")
    spire = place((0, tower / 2 - 1, high + .1), 22.5)
    shape.lathe([(3.0, 0), (2.2, 1.5), (.9, 7.2), (.06, 13.2)], "slate", 8, spire)
    shape.tube([(0, tower / 2 - 1, high + 13), (0, tower / 2 - 1, high + 14.6)], .05, "brass", 5)
    cock = [(-.55, .25), (-.15, .05), (.30, .10), (.45, .55), (.62, .62), (.42, .78), (.25, .50), (-.1, .35),
            (-.45, .80), (-.75, .60)]
    shape.prism(cock, .05, "brass", matrix=place((0, tower / 2 - 1, high + 14.3), 35))
    return shape


# --- the ground between bus stop and starter car --------------------------------------------------

SLOTS = [("A", 41.4, 180, -64.4), ("B", 91.0, 180, -62.9), ("C", 132.3, 180, -63.5), ("D", 151.8, 180, -63.0),
         ("I", 174.2, 180, -63.0), ("E", 35.6, 0, -88.5), ("F", 88.4, 0, -87.8), ("G", 114.0, 0, -88.0), ("H", 152.4, 0, -89.1),
         ("J", 61.5, 0, -88.5), ("W1", 21.8, 270, -25.5), ("W2", 24.5, 270, -131.5)]
PAVEMENT = {"W1": 4.3, "W2": 5.8}                     # how far ahead of the car it is; Village Street lies between the others


def drive(name, x, yaw, z):
    """Where a car is sold, open to the pavement."""
    car, street = {"x": x, "z": z, "yaw": yaw}, PAVEMENT.get(name, abs(z + 76) - 4.5)
    return [town.shifted(car, ahead, aside) for aside, ahead in (
        (3.9, street), (3.0, street - 5), (3.4, -4.5), (1.7, -5.8), (-2.0, -5.5), (-3.5, -4.3), (-3.1, street - 4), (-3.6, street))]


def ground():
    """Between bus stop and starter car. Gravel runs out into the grass; only the drives are open ground."""
    plot = Plot(80, -76)
    for slot in SLOTS:
        plot.flat(drive(*slot), "Gravel", 1)
    plot.flat([(115, -92.6), (117, -91.8), (123.6, -99), (131, -107), (133.4, -111), (133.4, -114), (130.6, -114),
               (130.4, -111), (121.4, -100.6)], "Gravel", 2)
    for name, x, yaw, z in SLOTS:
        plot.slot(x, yaw, z, name, "white", "door sea")
    scatter(plot, [(29, -97, 31.6, -81.8), (39.5, -97, 43.2, -81.8), (54, -97, 57.5, -82), (65.5, -97, 68.5, -82),
                   (93, -97, 109, -82), (118, -98, 124, -82), (112, -112, 122, -100), (134, -112, 150, -100),
                   (36, -70.4, 37.6, -56), (45.2, -70.4, 47.8, -56), (95, -70, 98, -56)], 620, "village")
    return plot


def main():
    write_models("village", [(house.name, [cottage(house, detail) for detail in range(3)]) for house in COTTAGES]
                 + [("church", [church(0), church(1)])], reach=1.6, lift=.05)
    write_models("village", [("white_wall_4m", white_wall(4)), ("washing_line", [washing_line(0), washing_line(1)]),
                             ("kitchen_garden", [kitchen_garden(0), kitchen_garden(1)]),
                             ("pump", [pump(0), pump(1)])], reach=.8)
    write_models("village", [("ground", [ground()])], reach=.3, ground=False)


if __name__ == "__main__":
    main()

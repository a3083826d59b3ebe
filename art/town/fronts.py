"""What makes a plain house in a street of shops somebody's: each has one thing that one remembers.

houses.py calls them with the front's shape, the house, and how far away it is seen. Windows of the ground floor that a front
replaces stand in ROOM: so many, from the left.
"""
import math
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.realpath(__file__)))
from facade import blossom, chance, disc, frame, glass, quad  # noqa: E402
from kit import Shape, Vector, place  # noqa: E402
from trees import cluster  # noqa: E402


def plate(shape, x, z, words, wide=.62, paint="brass", ink="trim"):
    """A brass plate beside a door."""
    shape.box((x, -.025, z), (wide, .04, .14 + .12 * len(words)), paint, .008, skip="b")
    for k, line in enumerate(words):
        shape.text(line, .105, ink, place((x, -.048, z + .06 * (len(words) - 1) - .125 * k)), 0)


def clipped(shape, x, y=-.42, paint="green", detail=0):
    """A ball of box in a tub."""
    shape.lathe([(.17, 0), (.21, .34), (.18, .34), (0, .31)], paint, 6 if detail else 10, place((x, y, 0)), sharp=(1, 2))
    shape.tube([(x, y, .3), (x, y, .75)], .022, "bark", 3 if detail else 5)
    shape.ball((x, y, 1.0), .29, "leaf", 1 if detail else 2, .08, 1)


def bay(shape, x, wide, paint, pick, detail, roof="slate"):
    """A window that steps out into the street, light on three sides."""
    slant, deep, low, top = .42, .62, .78, 2.42
    line = [(x - wide / 2, 0), (x - wide / 2 + slant, -deep), (x + wide / 2 - slant, -deep), (x + wide / 2, 0)]
    for k, (a, b) in enumerate(zip(line, line[1:])):
        long, side = math.dist(a, b), Shape()
        quad(side, -long / 2, long / 2, 0, low, 0, paint)
        quad(side, -long / 2, long / 2, top, top + .20, 0, "white")
        if detail:
            quad(side, -long / 2, long / 2, low, top, 0, "window lit")
        else:
            side.box((0, -.02, low * .52), (long * .72, .03, low * .6), paint, .012, skip="b")
            side.box((0, -.03, low), (long + .06, .12, .08), "white", .015, skip="b")
            frame(side, 0, low, long, top - low, .07, -.01, .06, "white")
            glass(side, -long / 2 + .07, long / 2 - .07, low + .07, top - .07, .03, True, pick)
            for m in (-1, 1) if k == 1 else ():
                side.box((m * long / 6, .0, (low + top) / 2), (.045, .04, top - low - .1), "white", skip="bud")
            side.box((0, 0, low + (top - low) * .70), (long - .1, .04, .045), "white", skip="blr")
        shape.add(side, place(((a[0] + b[0]) / 2, (a[1] + b[1]) / 2, 0), math.degrees(math.atan2(b[1] - a[1], b[0] - a[0]))))
    edge = [(x - wide / 2 - .08, -.0), (x - wide / 2 + slant - .05, -deep - .10), (x + wide / 2 - slant + .05, -deep - .10), (x + wide / 2 + .08, 0)]
    ridge = [(x - wide / 2 + .3, 0), (x + wide / 2 - .3, 0)]
    for a, b, c, d in ((edge[0], edge[1], ridge[0], ridge[0]), (edge[1], edge[2], ridge[1], ridge[0]), (edge[2], edge[3], ridge[1], ridge[1])):
        corners = [(*a, top + .18), (*b, top + .18), (*c, top + .56), *([(*d, top + .56)] if c != d else ())]
        shape.polygon(corners, roof, Vector(((a[0] + b[0]) / 2 - x, -1, 1.6)))


def hood(shape, x, paint, detail):
    """A little roof over the door, on two brackets."""
    shape.box((x, -.42, 2.72), (1.7, .9, .10), "white", 0 if detail else .02, skip="b")
    shape.polygon([(x - .85, -.87, 2.77), (x + .85, -.87, 2.77), (x + .85, 0, 3.0), (x - .85, 0, 3.0)], paint, (0, -.3, 1))
    for side in (-.74, .74) if not detail else ():
        shape.tube([(x + side, 0, 2.15), (x + side, -.25, 2.30), (x + side, -.62, 2.68)], .035, "white", 5)


def bench(shape, x, paint="door sea"):
    for z, y, high in ((.44, -.38, .04), (.66, -.14, .09), (.82, -.12, .09)):
        shape.box((x, y, z), (1.5, .42 if z < .5 else .035, high), paint, .012)
    for side in (-.62, .62):
        shape.box((x + side, -.34, .21), (.05, .40, .42), "iron", skip="d")


# --- fronts: the street's shape, the house, its door, dice, and how far away ---------------------------

def roses(shape, house, door, pick, detail):
    """An old rose has taken the wall, and the bench below it is the best seat in the street."""
    foot = door - .95
    ways = [[(foot, 0), (foot - .15, 1.3), (foot - .05, 2.35), (door - .35, 2.86), (door + .30, 2.92), (door + .72, 2.45)],
            [(foot - .15, 1.3), (foot - .45, 2.45), (foot - 1.3, 2.78), (foot - 2.3, 2.70), (foot - 3.2, 2.92), (foot - 3.75, 2.62)],
            [(foot - .1, 2.0), (foot - .45, 2.9), (foot - .76, 3.6), (foot - .72, 4.4), (foot - .80, 5.1)]]
    clumps, leaves = [], Shape()
    for k, way in enumerate(ways):
        if not detail:
            shape.tube([(x, -.07, z) for x, z in way], [.05, .045, .04, .03, .025, .02][:len(way)], "bark", 4)
        for (ax, az), (bx, bz) in zip(way[1:], way[2:]):
            for t in (.25, .75):
                r = pick.uniform(.26, .44) * (1.1 if k < 2 else .9)
                at = Vector((ax + (bx - ax) * t, -.08, az + (bz - az) * t + pick.uniform(-.16, .16)))
                clumps.append((at, Vector((r * 1.15, pick.uniform(.15, .24), r)), pick.choice(("leaf", "leaf", "leaf light", "leaf dark"))))
    cluster(leaves, clumps, Vector((foot - 1, 1.5, 2.6)), 2 - detail, .35)
    leaves.faces = [face for face in leaves.faces if min(leaves.points[i].y for i in face[0]) < -.02]     # the wall hides the others
    shape.add(leaves)
    outside = [point for point, normal in zip(leaves.points, leaves.normals) if point.y < -.12 and normal.y < -.3]
    for point in pick.sample(outside, min(160, len(outside))) if not detail else ():
        blossom(shape, point, pick.uniform(.07, .115), "petal white" if pick.random() < .2 else "petal rose")
    bench(shape, door - 2.9)


def doctor(shape, house, door, pick, detail):
    """A bay window, a brass plate, and two clipped trees: one brushes one's teeth before ringing."""
    bay(shape, -house.wide / 2 + 2.25, 3.0, "door navy", pick, detail)
    hood(shape, door, "slate", detail)
    for side in (-.95, .95):
        clipped(shape, door + side, detail=detail)
    if not detail:
        plate(shape, door - .86, 1.72, ("DR. A. MOLAR", "DENTIST"))


def music(shape, house, door, pick, detail):
    """Somebody wrote the first bars of the town's song across the wall; in the window stands a cello."""
    x, low, high, wide = -house.wide / 2 + 1.95, .62, 1.85, 2.7
    frame(shape, x, low, wide, high, .10, -.05, .05, "door moss")
    quad(shape, x - wide / 2 + .1, x + wide / 2 - .1, low + .1, low + high - .1, -.012, "window lit")
    base = 5.42
    for k in range(5):
        shape.box((0, -.02, base + .15 * k), (house.wide - .9, .025, .022), "iron", skip="b")
    for k, step in enumerate((2, 4, 5, 4, 6, 4, 2, 1)):          # all of them from the five notes that the town's sounds keep to
        at, z = -house.wide / 2 + 1.35 + (house.wide - 2.2) * k / 7.4, base - .075 + .075 * step
        disc(shape, at, z, .21, .15, "iron", -.045, 6 if detail else 10)
        quad(shape, at + .075, at + .105, z, z + .50, -.044, "iron")
    if detail:
        return
    for at, z, w, h in ((-.75, .36, .52, .44), (-.75, .66, .36, .30), (-.75, .80, .42, .34)):       # the cello
        disc(shape, x + at, low + z + .05, w, h, "wood", -.022 - .002 * z, 12)
    quad(shape, x - .79, x - .71, low + .90, low + 1.60, -.027, "wood dark")
    quad(shape, x + .02, x + 1.12, low + .12, low + .78, -.020, "trim")                             # the piano
    quad(shape, x - .04, x + 1.18, low + .78, low + .86, -.022, "trim")
    for k in range(14):
        quad(shape, x + .08 + .07 * k, x + .135 + .07 * k, low + .50, low + .57, -.026, "white")
    shape.text("MUSIC SCHOOL", .30, "green", place((x, -.02, 2.66)), 1)
    shape.box((x, -.09, low - .06), (wide + .2, .26, .10), "stone", .02, skip="b")
    clipped(shape, door - .95, paint="door moss")


def herald(shape, house, door, pick, detail):
    """The newspaper: today's pages hang in two cases, yesterday's wait in bundles."""
    shape.text("THE HERALD", .50, "sign lit", place((-.35, -.03, 3.30)), 1)
    left = -house.wide / 2
    for k in range(2):
        x = left + 1.05 + 1.75 * k
        shape.box((x, -.06, 1.62), (1.42, .12, 1.50), "green", 0 if detail else .025, skip="b")
        quad(shape, x - .62, x + .62, .97, 2.27, -.125, "sign lit")
        for page in (-.31, .31) if not detail else ():
            quad(shape, x + page - .26, x + page + .26, 2.02, 2.12, -.130, "trim")
            quad(shape, x + page - .26, x + page + .02, 1.56, 1.94, -.130, ("door sky", "door red", "door sea", "door brass")[2 * k + (page > 0)])
            for row in range(5):
                quad(shape, x + page + .06, x + page + .26, 1.90 - .075 * row, 1.925 - .075 * row, -.130, "pewter cloth")
            for row in range(6):
                quad(shape, x + page - .26, x + page + .26, 1.44 - .07 * row, 1.465 - .07 * row, -.130, "pewter cloth")
    if detail:
        return
    for k in range(5):
        shape.box((left + 1.0 + .03 * (k % 2), -.36, .07 + .13 * k), (.46, .34, .12), ("white", "sign")[k % 2], .01, turn=4 * (-1) ** k)
        shape.box((left + 1.0 + .03 * (k % 2), -.36, .07 + .13 * k), (.05, .35, .125), "door red", turn=4 * (-1) ** k)
    shape.box((left + 1.65, -.38, .10), (.46, .34, .18), "white", .01, turn=12)
    corner = left + .3                                # at the other end the neighbour's sign hangs
    for way in (1, -1):                               # a clock that is read from both ends of the street
        side = Shape()
        disc(side, 0, 0, .72, .72, "green", 0, 16)
        disc(side, 0, 0, .60, .60, "sign lit", -.006, 16)
        quad(side, -.018, .018, -.02, .22, -.012, "trim")
        side.polygon([(0, -.012, -.018), (.15, -.012, .07), (.14, -.012, .10), (-.02, -.012, .02)], "trim", (0, -1, 0))
        shape.add(side, place((corner + way * .07, -.62, 3.42), 90 * way))
    shape.lathe([(.36, -.07), (.36, .07)], "green", 16, place((corner, -.62, 3.42), 90, 90))
    shape.tube([(corner, 0, 3.9), (corner, -.62, 3.9), (corner, -.62, 3.76)], .025, "iron", 5)


ROOM = {"roses": 0, "doctor": 2, "music": 2, "herald": 2}
FRONTS = {"roses": roses, "doctor": doctor, "music": music, "herald": herald}


def add(shape, house, door, detail):
    FRONTS[house.front](shape, house, door, chance("front " + house.front), detail)
